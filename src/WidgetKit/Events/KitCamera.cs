using Engine;

namespace WidgetKit;

/// <summary>Sends touch, mouse and key events to the widgets that a camera draws.</summary>
public sealed partial class KitCamera : Component
{
    static readonly List<KitCamera> all = [];
    static SceneObject? hovered, selected;
    Camera? cachedCamera;

    static KitCamera() => FrameLoop.Ended += static () =>
    {
        OnClick = null;
        OnPress = null;
        FallThrough = null;
        lastClicked = selected = null;
        lastTap = null;
    };

    public static IReadOnlyList<KitCamera> All => all;

    /// <summary>Gets or sets the layers that receive events. The camera also has to draw them.</summary>
    public int EventMask { get; set; } = -1;
    /// <summary>Whether to hide the mouse pointer while the keyboard is in use.</summary>
    public bool AutoHideCursor { get; set; }

    public Camera Camera
    {
        get
        {
            if (cachedCamera == null) cachedCamera = Get<Camera>();
            return cachedCamera != null ? cachedCamera : throw new InvalidOperationException($"{Name} has a {nameof(KitCamera)} but no {nameof(Camera)}.");
        }
    }

    /// <summary>Gets the touch whose event is being handled, or null at any other time.</summary>
    public static KitTouch? Current { get; internal set; }
    /// <summary>Gets the camera that draws the object of the current event.</summary>
    public static KitCamera? CurrentCamera { get; internal set; }
    /// <summary>Gets the screen position of the last event.</summary>
    public static Vector2 LastPosition { get; internal set; }

    /// <summary>Gets or sets the object that receives touches that hit no widget.</summary>
    public static SceneObject? FallThrough { get; set; }

    /// <summary>Called for every click, before the clicked object is notified.</summary>
    public static Action<SceneObject>? OnClick;
    /// <summary>Called for every press and release, before the object is notified.</summary>
    public static Action<SceneObject, bool>? OnPress;

    public static int TouchCount => touches.Count;
    public static KitTouch TouchAt(int index) => touches[index];

    /// <summary>Gets or sets the object under the mouse pointer.</summary>
    public static SceneObject? Hovered
    {
        get => hovered != null ? hovered : null;
        set
        {
            if (hovered == value) return;
            var old = hovered;
            hovered = value;
            if (old != null) Notify(old, "OnHover", false);
            if (value != null && hovered == value) Notify(value, "OnHover", true);
        }
    }

    /// <summary>Gets or sets the object that was touched last. It receives key events.</summary>
    public static SceneObject? Selected
    {
        get => selected != null ? selected : null;
        set
        {
            if (selected == value) return;
            var old = selected;
            selected = value;
            if (old != null) Notify(old, "OnSelect", false);
            if (value != null && selected == value) Notify(value, "OnSelect", true);
        }
    }

    /// <summary>Returns the first camera that draws a layer.</summary>
    public static KitCamera? ForLayer(int layer)
    {
        foreach (var c in all)
            if ((c.Camera.CullingMask & 1 << layer) != 0) return c;
        return null;
    }

    /// <summary>Sends an event to all components of an object that have a method of this name.</summary>
    public static void Notify(SceneObject o, string method, object? arg = null)
    {
        if (o == null) return;
        var outer = sending;
        sending = o;
        var waitingFrom = boundLists.Count;
        try
        {
            o.Send(method, arg, needReceiver: false);
        }
        finally
        {
            sending = outer;
        }
        while (boundLists.Count > waitingFrom)
        {
            var run = boundLists[waitingFrom];
            boundLists.RemoveAt(waitingFrom);
            run();
        }
    }

    /// <summary>Runs handlers bound to a widget after all components of its object have received the current event.</summary>
    internal static void AfterComponents(SceneObject o, Action run)
    {
        if (sending == o && o != null) boundLists.Add(run);
        else run();
    }

    static SceneObject? sending;
    static readonly List<Action> boundLists = [];

    public override void OnEnabled()
    {
        all.Add(this);
        FrameLoop.Unhook(FramePhase.Widgets, Process);
        FrameLoop.Hook(FramePhase.Widgets, Process);
    }

    public override void OnDisabled()
    {
        all.Remove(this);
        if (all.Count > 0) return;
        FrameLoop.Unhook(FramePhase.Widgets, Process);
        touches.Clear();
        hovered = null;
    }
}
