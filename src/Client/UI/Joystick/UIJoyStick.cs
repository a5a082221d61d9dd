using System.Collections;
using Engine;
using WidgetKit;

/// <summary>A joystick that uses widget events. Scripts read its direction and strength. A double click on it performs a sidestep.</summary>
public class UIJoyStick : Component, INewBieGuide
{
    public enum NewPlayerGuideEnum { Invald = 0, JoyStickMove = 1, SlideWay = 2 }

    const int NoFinger = -1, EaseOut = 2;
    const float ClickPause = 0.1f;

    public Transform targetStick = null!;
    public SceneObject targetSprites = null!;
    /// <summary>The maximum distance of the stick from the centre, and the radius of the dead zone, in pixels.</summary>
    public float radius = 50f, deadZone = 2f;
    /// <summary>Whether the ring moves to the finger when the player presses the joystick.</summary>
    public bool centerToPress;
    public float fadeOutDelay = 1f, fadeOutAlpha = 0.2f, fadeOutDuration = 0.5f;

    /// <summary>The current direction. Its length is the strength, up to 1.</summary>
    public Vector2 position;
    public bool bPressed;
    public SceneObject? WayPointer;
    public int NewPlayerGuide_Step;

    // World positions: the point from which the offset is measured, its previous value, and the last position of the finger.
    Vector3 currentCenterPoint, oldCenterPoint, lastTouchWpos;
    bool mbPress;
    int m_FingerID = NoFinger;
    float lastResetTime;

    public static UIJoyStick? Instance { get; private set; }
    public int FingerID => m_FingerID;

    static Camera? WindowCamera => UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var kit) ? kit.Camera : null;
    bool IsComplete => targetStick != null && targetSprites != null;

    public Vector2 getPosition() => position;
    public bool isPress() => bPressed;

    /// <summary>Whether a click may make the player walk. Letting go of the stick must not count as a click on the ground.</summary>
    public bool IsCanClickPath() => Clock.Now - lastResetTime > ClickPause;

    public override void OnWake()
    {
        Instance = this;
        // If there is also a JoyStickLogic, the tutorial points at that one, because its stick moves with the finger.
        if (JoyStickLogic.Instance == null) this.RegisterNewBieGuide(NewBieGuideManager.JoyStick);
    }

    public override void OnStart()
    {
        WayPointer.SetShown(false);
    }

    public override void OnDestroyed() => this.UnRegisterNewBieGuide(NewBieGuideManager.JoyStick);

    public void HideWayMarker()
    {
        WayPointer.SetShown(false);
    }

    public void ResetJoyStick()
    {
        if (targetStick != null) targetStick.LocalPosition = Vector3.Zero;
        bPressed = false;
        position = default;
        lastResetTime = Clock.Now;
        m_FingerID = NoFinger;
    }

    public void OnPress(bool down)
    {
        mbPress = down;
        if (!down)
        {
            ResetJoyStick();
            return;
        }
        var camera = WindowCamera;
        if (!IsComplete || camera == null) return;
        if (NewPlayerGuide_Step == (int)NewPlayerGuideEnum.JoyStickMove) FinishGuide();
        StopAllTasks();
        bPressed = true;
        m_FingerID = Nearest(camera.WorldToScreen(targetStick.Position))?.Finger ?? NoFinger;
        Tint(static _ => Colour.White);
        var pressed = WorldPoint(KitCamera.CurrentCamera.Lives(out var kit) ? kit.Camera : camera, KitCamera.LastPosition);
        currentCenterPoint = pressed;
        if (centerToPress) targetSprites.Transform.Position = pressed;
        else oldCenterPoint = pressed;
        lastTouchWpos = pressed;
    }

    public override void OnFrame()
    {
        var camera = WindowCamera;
        if (!mbPress || !IsComplete || camera == null) return;
        if (Tracked() is not { } touch)
        {
            if (Nearest(camera.WorldToScreen(targetSprites.Transform.Position)) is not { } near) return;
            m_FingerID = near.Finger;
            touch = near;
        }
        var offset = Shorten(touch.Position - (Vector2)camera.WorldToScreen(currentCenterPoint));
        var finger = WorldPoint(camera, touch.Position);
        if (offset.Length >= radius - 0.001f) MoveCentre(finger);
        lastTouchWpos = finger;
        if (offset.Length < deadZone) offset = default;
        targetStick.LocalPosition = offset;
        position = offset.Normalised * Strength(offset);
    }

    /// <summary>When the finger leaves the ring, moves the point from which its offset is measured, but never past the middle of the ring.</summary>
    void MoveCentre(Vector3 finger)
    {
        var ring = targetSprites.Transform.Position;
        Vector3 way = finger - lastTouchWpos, next = currentCenterPoint + way;
        if (finger.x > ring.x && way.x >= 0f || finger.x < ring.x && way.x <= 0f)
            currentCenterPoint.x = Axis(next.x, currentCenterPoint.x, ring.x, oldCenterPoint.x);
        if (finger.y > ring.y && way.y <= 0f || finger.y < ring.y && way.y >= 0f)
            currentCenterPoint.y = Axis(next.y, currentCenterPoint.y, ring.y, oldCenterPoint.y);
        oldCenterPoint = currentCenterPoint;

        static float Axis(float next, float now, float ring, float old) =>
            (next - ring) * (now - ring) > 0f ? Maths.Clamp(next, Math.Min(ring, old), Math.Max(ring, old)) : ring;
    }

    /// <summary>Performs a sidestep in the direction of the click. A click in the centre uses the player's current direction.</summary>
    public void OnDoubleClick()
    {
        var camera = WindowCamera;
        if (targetSprites == null || camera == null || !PlayerControl.Instance.Lives(out var player)) return;
        var offset = Shorten(KitCamera.LastPosition - (Vector2)camera.WorldToScreen(targetSprites.Transform.Position));
        if (offset.Length < deadZone) offset = default;
        var reading = offset.Normalised * Strength(offset);
        player.OnDodgeSkillButton(player.CameraToWorldSpace(new Vector3(reading.x, 0f, reading.y)));
        if (NewPlayerGuide_Step == (int)NewPlayerGuideEnum.SlideWay) FinishGuide();
    }

    void FinishGuide()
    {
        var step = NewPlayerGuide_Step;
        NewPlayerGuide_Step = 0;
        NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.JoyStick, step);
    }

    Vector2 Shorten(Vector2 offset) => offset.Length > radius ? offset.Normalised * radius : offset;
    float Strength(Vector2 offset) => Maths.Clamp01((offset.Length - deadZone) / (radius - deadZone));
    static Vector3 WorldPoint(Camera camera, Vector2 at) => camera.ScreenToWorld(new Vector3(at.x, at.y, 0f));

    TouchPoint? Tracked()
    {
        foreach (var touch in InputState.Touches)
            if (touch.Finger == m_FingerID) return touch;
        return null;
    }

    static TouchPoint? Nearest(Vector3 screenPoint)
    {
        TouchPoint? nearest = null;
        foreach (var touch in InputState.Touches)
            if (nearest is not { } best || Vector2.Distance(touch.Position, screenPoint) < Vector2.Distance(best.Position, screenPoint)) nearest = touch;
        return nearest;
    }

    /// <summary>Fades out an unused stick. Only scripts call this.</summary>
    public IEnumerator FadeOut()
    {
        yield return Wait.Seconds(fadeOutDelay);
        Tint(widget => widget.Colour with { a = fadeOutAlpha });
    }

    void Tint(Func<Widget, Colour> colour)
    {
        ListPool.Instance.Get(out List<Widget> widgets, 20);
        targetSprites.GetAllInTree(false, widgets);
        foreach (var widget in widgets) TweenColour.Begin(widget.Object, fadeOutDuration, colour(widget)).Easing = EaseOut;
        ListPool.Instance.Remove(widgets);
    }

    public SceneObject? GetGuideObj(int nIndex)
    {
        if (!Enum.IsDefined((NewPlayerGuideEnum)nIndex)) return null;
        NewPlayerGuide_Step = nIndex;
        return targetSprites;
    }

    public void SkipPlayerGuide(object? guide) { }
}
