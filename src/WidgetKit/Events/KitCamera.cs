using Engine;

namespace WidgetKit;

/// <summary>Lets the widgets that a camera draws take part in touches, mouse and keys.</summary>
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

    /// <summary>Layers that get events; they must be in the camera's own mask too.</summary>
    public int EventMask { get; set; } = -1;
    /// <summary>Hides the mouse pointer while keys are used.</summary>
    public bool AutoHideCursor { get; set; }

    public Camera Camera
    {
        get
        {
            if (cachedCamera == null) cachedCamera = Get<Camera>();
            return cachedCamera != null ? cachedCamera : throw new InvalidOperationException($"{Name} has a kit camera but no camera.");
        }
    }

    /// <summary>The touch whose event is being handled; none at any other time.</summary>
    public static KitTouch? Current { get; internal set; }
    /// <summary>The camera through which the current event's object is seen.</summary>
    public static KitCamera? CurrentCamera { get; internal set; }
    /// <summary>Where the last event happened.</summary>
    public static Vector2 LastPosition { get; internal set; }

    /// <summary>Gets the events of touches that meet no widget.</summary>
    public static SceneObject? FallThrough { get; set; }

    /// <summary>Told of every click before the object itself, in the order of adding.</summary>
    public static Action<SceneObject>? OnClick;
    /// <summary>Told of every press and release before the object itself.</summary>
    public static Action<SceneObject, bool>? OnPress;

    public static int TouchCount => touches.Count;
    public static KitTouch TouchAt(int index) => touches[index];

    /// <summary>Below the mouse pointer.</summary>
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

    /// <summary>The object that was touched last and gets the keys.</summary>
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

    /// <summary>The first one that draws a layer.</summary>
    public static KitCamera? ForLayer(int layer)
    {
        foreach (var c in all)
            if ((c.Camera.CullingMask & 1 << layer) != 0) return c;
        return null;
    }

    /// <summary>Sends an event by name to every component of the object that takes it.</summary>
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

    /// <summary>Runs handlers bound to a widget after all components of its object had the event that is being sent.</summary>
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
