/*
 * Turns touches into camera tilt and zoom. ReadTouches runs at the end of a frame, before the
 * camera follows its target, and ignores input while the camera is taken over, a window is in the
 * way or the joystick is held. One moving finger changes m_fPitch, two change CurrentDistance.
 * BackOutWhileMounted runs on a timer and shares m_minDistance with the pinch.
 */
using Engine;

public partial class MainCameraControl
{
    const float MountDistance = 4f, AxisThreshold = 2f, LongestRay = 1000f;

    Vector2 m_vLastPosition1, m_vLastPosition2;

    void ReadTouches()
    {
        if (!player.Lives(out var own)) return;
        if (mainCamera == null || IsCameraZoomIn)
        {
            if (own.IsDie()) SetCameraZoomin(false);
            return;
        }
        // Comes before the input checks, so that mounting and dismounting are noticed even behind
        // a window or with the joystick held.
        WatchMount(own);
        if (own.IsDie() || !isCameraFollow || ClientCI.GetClientCI() is { isRecording: true } || IsBehindWindow() || JoyStickLogic.OnPressing) return;
        var touches = InputState.Touches;
        foreach (var touch in touches)
            if (HitsWindow(touch.Position)) return;
        if (touches is [{ Phase: TouchPhase.Moved }]) Tilt();
        else if (touches.Count >= 2) Pinch(touches[0], touches[1]);
    }

    /// <summary>If the camera comes close to a mounted player, increases the minimum distance until the player dismounts.</summary>
    void WatchMount(ClientCha own)
    {
        var mounted = own.IsOnMount();
        if (mounted && !IsOnMount && CurrentDistance < MinDistance + MountDistance)
        {
            // Without this flag, 4 would be added again on each frame spent below the threshold.
            // With a MinDistance of 4, a camera at 5 gets a limit of 8, but one at 10 keeps 4
            // until it is zoomed in below 8.
            IsOnMount = true;
            m_minDistance += MountDistance;
        }
        else if (!mounted && IsOnMount)
        {
            IsOnMount = false;
            m_minDistance = MinDistance;
        }
    }

    static bool IsBehindWindow() => UIManager.Instance.Lives(out var windows) && windows.IsPopUIShow() && !windows.IsUIShow(UIInfo.CameraUI);

    bool HitsWindow(Vector2 position) =>
        UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var camera)
        && Physics.Ray(camera.Camera.ScreenRay(position), out _, LongestRay, rayLayerMask);

    void Tilt()
    {
        ReleaseStick();
        // The axis only selects the direction: at a ySpeed of 100 the pitch changes by 2 per call,
        // or not at all between -2 and 2.
        var axis = InputState.Axis("Mouse Y");
        if (axis > AxisThreshold) m_fPitch -= ySpeed * 0.02f;
        else if (axis < -AxisThreshold) m_fPitch += ySpeed * 0.02f;
    }

    void Pinch(TouchPoint first, TouchPoint second)
    {
        ReleaseStick();
        if (first.Phase != TouchPhase.Moved || second.Phase != TouchPhase.Moved) return;
        Vector2 old1 = m_vLastPosition1, old2 = m_vLastPosition2, new1 = first.Position, new2 = second.Position;
        (m_vLastPosition1, m_vLastPosition2) = (new1, new2);
        // Before the first pinch both stored positions are zero, so that call only records a
        // starting point.
        if (old1 == old2) return;
        if (isEnlarge(old1, old2, new1, new2) && CurrentDistance >= m_minDistance) CurrentDistance -= 2f * zSpeed;
        else if (isEnlarge(new1, new2, old1, old2) && CurrentDistance <= MaxDistance) CurrentDistance += 2f * zSpeed;
        else return;
        SetDOFParams();
    }

    /// <summary>Whether the fingers have moved apart.</summary>
    public static bool isEnlarge(Vector2 old1, Vector2 old2, Vector2 new1, Vector2 new2) => Vector2.Distance(new1, new2) > Vector2.Distance(old1, old2);

    static void ReleaseStick()
    {
        if (UIJoyStick.Instance.Lives(out var stick)) stick.ResetJoyStick();
        if (!JoyStickLogic.Instance.Lives(out var joystick)) return;
        joystick.ReleaseJoyStick();
        joystick.JoyStickEndMove();
    }

    /// <summary>
    /// After mounting, gradually moves the camera back to the minimum distance for riders and changes its pitch. Never exceeds the scene's maximum
    /// distance.
    /// </summary>
    void BackOutWhileMounted()
    {
        if (!player.Lives(out var own) || !own.IsOnMount() || !isCameraFollow) return;
        var limit = MathF.Min(m_minDistance, MaxDistance);
        // The pitch only changes while the distance still grows. From 5 to a limit of 8 with a
        // zSpeed of 1, that takes about 30 calls.
        if (CurrentDistance >= limit || zSpeed <= 0f) return;
        CurrentDistance = MathF.Min(CurrentDistance + zSpeed / 10f, limit);
        m_fPitch += ySpeed * 0.001f;
    }
}
