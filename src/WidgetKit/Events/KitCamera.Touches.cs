using Engine;

namespace WidgetKit;

public sealed partial class KitCamera
{
    /// <summary>The maximum time between the clicks of a double click, in seconds.</summary>
    const float DoubleClickTime = 0.35f;

    /// <summary>
    /// Clicks at most this many frames apart always count as a double click. Each press and each release takes a frame, so at a low frame rate no
    /// double click could meet the time limit.
    /// </summary>
    const int DoubleClickFrames = 2;

    /// <summary>The maximum time in seconds between a click and a press that counts as a second click.</summary>
    const float SecondClickTime = 0.5f;

    static readonly List<KitTouch> touches = [];
    static readonly List<TouchPoint> points = [];
    static SceneObject? lastClicked;
    static float lastClickTime = float.NegativeInfinity;
    static int lastClickFrame;
    static (Vector2 Place, float Time, int Frame)? lastTap;

    /// <summary>Gets how many pixels a finger can move before it counts as dragging. This grows with the window.</summary>
    public static float DragThreshold => MathF.Max(4f, GameWindow.Height * 0.015f);

    /// <summary>The maximum distance in pixels between a click and a press that counts as a second click. This is about the height of a button.</summary>
    static float SecondClickReach => GameWindow.Height / 16f;

    /// <summary>Processes touches and keys and runs their handlers. Called once per frame, before the frame callbacks of components.</summary>
    static void Process()
    {
        ForgetDestroyed();
        // Handlers can open message boxes that process events, so iterate over a copy.
        points.Clear();
        points.AddRange(InputState.Touches);
        for (var i = 0; i < points.Count; i++)
        {
            var point = points[i];
            if (point.FromWheel) continue;
            switch (point.Phase)
            {
                case TouchPhase.Began: Begin(point); break;
                case TouchPhase.Ended: End(point, cancelled: false); break;
                case TouchPhase.Cancelled: End(point, cancelled: true); break;
                default: Move(point); break;
            }
        }
        ProcessPointer();
        ProcessKeys();
    }

    /// <summary>Drops references to destroyed objects, which would keep their whole windows in memory.</summary>
    static void ForgetDestroyed()
    {
        if (hovered == null) hovered = null;
        if (selected == null) selected = null;
        if (lastClicked == null) lastClicked = null;
    }

    static void ProcessPointer()
    {
        if (InputState.Axis("Mouse X") != 0f || InputState.Axis("Mouse Y") != 0f) GameWindow.PointerVisible = true;
        else if (InputState.AnyKeyHeld && all.Exists(static c => c.AutoHideCursor)) GameWindow.PointerVisible = false;
        if (touches.Count > 0) return;
        KitCamera? camera = null;
        var over = Gui.Covers(InputState.Pointer) ? null : Hit(InputState.Pointer, out camera);
        Hovered = over;
        if (over == null) return;
        // The axis reports 0.1 for each notch of the wheel.
        var wheel = InputState.Axis("Mouse ScrollWheel") * 10f;
        if (wheel == 0f) return;
        CurrentCamera = camera;
        LastPosition = InputState.Pointer;
        Notify(over, "OnScroll", wheel);
    }

    static readonly int[] sentKeys = [Keys.Tab, Keys.Enter, Keys.Escape, Keys.Up, Keys.Down, Keys.Left, Keys.Right];

    static void ProcessKeys()
    {
        if (selected == null || !Shows(selected)) return;
        foreach (var key in sentKeys)
            if (InputState.KeyPressed(key) && selected != null) Notify(selected, "OnKey", key);
    }

    static void Begin(TouchPoint point)
    {
        touches.RemoveAll(t => t.Finger == point.Finger);
        var touch = new KitTouch
        {
            Finger = point.Finger, Position = point.Position, LastPosition = point.Position,
            PressTime = Clock.UnscaledNow, IsSecondClick = FollowsClick(point.Position),
        };
        touches.Add(touch);
        Find(touch);
        touch.Pressed = touch.Dragged = touch.Object;
        // Dragging across the game world turns the camera, so only a tap counts as a click there.
        if (touch.Object == FallThrough) touch.Click = ClickRule.UnlessDragged;
        Handle(touch, static t =>
        {
            Selected = t.Pressed != FallThrough ? t.Pressed : null;
            Press(t, true);
        });
    }

    static void Move(TouchPoint point)
    {
        var touch = touches.Find(t => t.Finger == point.Finger);
        if (touch is null) return;
        touch.LastPosition = touch.Position;
        touch.Position = point.Position;
        touch.Delta = touch.Position - touch.LastPosition;
        if (touch.Delta.x == 0f && touch.Delta.y == 0f) return;
        touch.TotalDelta += touch.Delta;
        Find(touch);
        Handle(touch, static t =>
        {
            if (!t.IsDragging)
            {
                if (t.TotalDelta.Length < DragThreshold) return;
                t.IsDragging = true;
                if (t.Dragged != null) Notify(t.Dragged, "OnDragStart");
                t.Over = t.Dragged;
            }
            if (t.Over != t.Object)
            {
                if (t.Over != null) Notify(t.Over, "OnDragOut", t.Dragged);
                t.Over = t.Object;
                if (t.Over != null) Notify(t.Over, "OnDragOver", t.Dragged);
            }
            if (t.Dragged != null) Notify(t.Dragged, "OnDrag", t.Delta);
        });
    }

    static void End(TouchPoint point, bool cancelled)
    {
        var touch = touches.Find(t => t.Finger == point.Finger);
        if (touch is null) return;
        if (!cancelled) Move(point);
        touches.Remove(touch);
        Handle(touch, cancelled ? static t => Release(t, false) : static t => Release(t, true));
    }

    static void Release(KitTouch t, bool mayClick)
    {
        Press(t, false);
        if (t.IsDragging)
        {
            if (t.Object != null && t.Object != t.Dragged) Notify(t.Object, "OnDrop", t.Dragged);
            if (t.Dragged != null) Notify(t.Dragged, "OnDragEnd");
        }
        if (!mayClick || t.Pressed == null || t.Object != t.Pressed) return;
        if (t.Click == ClickRule.None || t.Click == ClickRule.UnlessDragged && t.IsDragging) return;
        // Remember ignored clicks as well so that rapid clicking stays ignored.
        lastTap = (t.Position, Clock.UnscaledNow, Clock.Frame);
        if (t.Pressed.Get<Button>().Lives(out var button) && button.Ignores(t)) return;
        Click(t.Pressed);
    }

    static bool FollowsClick(Vector2 place) => lastTap is { } last && (place - last.Place).Length <= SecondClickReach
        && (Clock.UnscaledNow - last.Time < SecondClickTime || Clock.Frame - last.Frame <= DoubleClickFrames);

    static void Press(KitTouch t, bool down)
    {
        if (t.Pressed == null) return;
        NotifyListener(OnPress, t.Pressed, down);
        if (t.Pressed != null) Notify(t.Pressed, "OnPress", down);
    }

    /// <summary>Clicks an object as if the player had touched it.</summary>
    public static void Click(SceneObject o)
    {
        var twice = lastClicked == o && (Clock.UnscaledNow - lastClickTime < DoubleClickTime || Clock.Frame - lastClickFrame <= DoubleClickFrames);
        lastClicked = twice ? null : o;
        (lastClickTime, lastClickFrame) = (Clock.UnscaledNow, Clock.Frame);
        Listeners.Notify(OnClick, told => told(o));
        Notify(o, "OnClick");
        if (twice) Notify(o, "OnDoubleClick");
    }

    static void NotifyListener(Action<SceneObject, bool>? listener, SceneObject o, bool down)
    {
        try { listener?.Invoke(o, down); }
        catch (Exception e) { Log.Exception(e); }
    }

    static void Handle(KitTouch touch, Action<KitTouch> handler)
    {
        var (outer, outerCamera) = (Current, CurrentCamera);
        (Current, CurrentCamera, LastPosition) = (touch, touch.Camera, touch.Position);
        try { handler(touch); }
        catch (Exception e) { Log.Exception(e); }
        finally { (Current, CurrentCamera) = (outer, outerCamera); }
    }

    static void Find(KitTouch touch)
    {
        touch.Object = Hit(touch.Position, out var camera);
        if (touch.Object == null) touch.Object = FallThrough;
        if (camera != null) touch.Camera = camera;
    }
}
