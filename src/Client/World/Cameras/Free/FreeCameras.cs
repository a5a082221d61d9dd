/*
 * Several independent camera movers. CamCtrl collects input in OnFrame, and in OnFrameEnd limits
 * the angles and turns them and the distance into a pose. FlyCam steers through the static list
 * that WaypointCam components join when enabled and leave when disabled. The other two place their
 * object relative to another transform, either at the end of each frame or once per second.
 */
using Engine;
using WidgetKit;

// Free cameras, which are added by scenes or developers.

/// <summary>Orbits an object, controlled by mouse, mouse wheel or two fingers.</summary>
public class CamCtrl : Component
{
    /// <summary>
    /// PinchTilt times ySpeed is the change of pitch per pinch step: 70 * 0.01 = 0.7 degrees.
    /// Lowest is the smallest height that the camera may have.
    /// </summary>
    const float MouseShare = 0.02f, PinchTilt = 0.01f, Lowest = 0.5f;

    public SceneObject? CenterObject;
    public Vector3 CenterOffset = new(0f, 1f, 0f);
    public float DefaultPitch = 30f, DefaultRaw, DefaultDistance = 28f, MaxRaw = 90f, MinRaw = -90f, xSpeed, ySpeed = 70f, zSpeed = 0.6f;
    public float CurrentDistance = 28f, MinDistance = 10f, MaxDistance = 28f, MaxPitch = 30f, MinPitch = 9f;
    public bool Pause;
    float m_fRaw, m_fPitch;
    Vector2 m_vLastPosition1, m_vLastPosition2;

    public override void OnStart()
    {
        var angles = Transform.Euler;
        (m_fRaw, m_fPitch) = (angles.y, angles.x);
        if (Get<Body>().Lives(out var body)) body.FreezeRotation = true;
    }

    public override void OnFrame()
    {
        var player = ObjManager.Instance.PlayerCha;
        // Input is ignored during a pause, after the player's death and while a touch is on a
        // window. A missing player does not block it.
        if (Pause || player != null && player.isDie || IsOnWindow()) return;
        if (InputState.Button)
        {
            m_fRaw += InputState.Axis("Mouse X") * xSpeed * MouseShare;
            m_fPitch -= InputState.Axis("Mouse Y") * ySpeed * MouseShare;
        }
        var wheel = InputState.Axis("Mouse ScrollWheel");
        // The wheel changes only the distance, while a pinch also tilts the camera.
        if (wheel != 0f) Zoom(wheel > 0f, 0f);
        else if (InputState.Touches is [{ Phase: TouchPhase.Moved } first, { Phase: TouchPhase.Moved } second, ..])
        {
            // The comparison has to run before the stored positions are overwritten, since it
            // measures the fingers' distance against them.
            Zoom(isEnlarge(first.Position, second.Position), ySpeed * PinchTilt);
            (m_vLastPosition1, m_vLastPosition2) = (first.Position, second.Position);
        }
    }

    bool isEnlarge(Vector2 first, Vector2 second) => (first - second).Length > (m_vLastPosition1 - m_vLastPosition2).Length;

    void Zoom(bool nearer, float tilt)
    {
        // The pitch changes only together with the distance, so a pinch at the distance limit no
        // longer tilts the camera.
        if (nearer && CurrentDistance > MinDistance) (CurrentDistance, m_fPitch) = (CurrentDistance - zSpeed, m_fPitch - tilt);
        else if (!nearer && CurrentDistance < MaxDistance) (CurrentDistance, m_fPitch) = (CurrentDistance + zSpeed, m_fPitch + tilt);
    }

    static bool IsOnWindow()
    {
        // Without a UI camera there is no window to hit, and without touches the loop also ends in
        // false.
        if (!UIManager.Instance.Lives(out var windows) || !windows.UICamera.Lives(out var kit)) return false;
        foreach (var touch in InputState.Touches)
            if (Physics.Ray(kit.Camera.ScreenRay(touch.Position), out var hit) && (hit.Object.Tag is "UI" or "SubUI" || hit.Object.Layer == kit.Object.Layer)) return true;
        return false;
    }

    public override void OnFrameEnd()
    {
        if (Pause) return;
        m_fPitch = ClampAngle(m_fPitch, MinPitch, MaxPitch);
        m_fRaw = Math.Clamp(m_fRaw, MinRaw, MaxRaw);
        Transform.Rotation = Quaternion.FromEuler(m_fPitch, m_fRaw, 0f);
        // The search is repeated for as long as no object is found; until then only the rotation
        // is applied.
        if (CenterObject == null) CenterObject = SceneObject.Find("MainPlayer");
        if (CenterObject == null) return;
        // Steps back from the object against the view direction. With no rotation and a distance
        // of 28, the camera is 28 behind the object, shifted by CenterOffset.
        var place = Transform.Rotation * new Vector3(0f, 0f, -CurrentDistance) + CenterObject.Transform.Position + CenterOffset;
        place.y = MathF.Max(place.y, Lowest);
        Transform.Position = place;
    }

    /// <summary>
    /// Removes at most one full turn before limiting the angle: with limits of 9 and 30, 370
    /// becomes 10, and 400 becomes 40 and then 30.
    /// </summary>
    static float ClampAngle(float angle, float min, float max) => Math.Clamp(angle < -360f ? angle + 360f : angle > 360f ? angle - 360f : angle, min, max);
}

/// <summary>Copies the position of another object.</summary>
public class followCamera : Component
{
    public Transform? head;

    /// <summary>
    /// Takes the position at once, so that the object is not at its old place until the first frame
    /// ends.
    /// </summary>
    public override void OnStart() => OnFrameEnd();

    public override void OnFrameEnd()
    {
        if (head != null) Transform.Position = head.Position;
    }
}

/// <summary>A waypoint for the <see cref="FlyCam"/>. Waypoints are visited in the order in which they were enabled.</summary>
public class WaypointCam : Component
{
    public static readonly List<Transform> waypoints = [];

    static WaypointCam() => GameStatics.EndWithGame(waypoints.Clear);

    public override void OnEnabled() => waypoints.Add(Transform);
    public override void OnDisabled() => waypoints.Remove(Transform);
}

/// <summary>Flies from waypoint to waypoint in a loop.</summary>
public class FlyCam : Component
{
    public int currentWaypoint;
    public float rotateSpeed = 1f, moveSpeed = 10f, magnitudeMax = 10f;

    public override void OnFrame()
    {
        if (WaypointCam.waypoints.Count == 0) return;
        // The list may have become shorter since the last frame. Index 3 with three waypoints left
        // becomes 0.
        currentWaypoint %= WaypointCam.waypoints.Count;
        var way = WaypointCam.waypoints[currentWaypoint].Position - Transform.Position;
        if (way != Vector3.Zero) Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Quaternion.Look(way), Maths.Clamp01(Clock.Delta * rotateSpeed));
        // Flies where it is facing and not straight at the waypoint, so its path is a curve.
        Transform.Position += Transform.Rotation * new Vector3(0f, 0f, moveSpeed * Clock.Delta);
        // A waypoint counts as reached within magnitudeMax. If that is too small for the speed and
        // the turning rate, the camera can circle the waypoint without getting there.
        if (way.Length < magnitudeMax) currentWaypoint = (currentWaypoint + 1) % WaypointCam.waypoints.Count;
    }
}

/// <summary>Once per second, moves its object to a position in front of the main camera.</summary>
public class UnderCamera : Component
{
    const float Before = 4f;

    public Transform? mainCameraTransform;
    float nextUpdateTime;

    public override void OnStart() => nextUpdateTime = Clock.Now + 1f;

    public override void OnFrame()
    {
        if (Clock.Now < nextUpdateTime) return;
        if (mainCameraTransform == null && Camera.Main.Lives(out var camera)) mainCameraTransform = camera.Transform;
        // nextUpdateTime stays unchanged here, so the search is repeated every frame until there
        // is a camera.
        if (mainCameraTransform == null) return;
        Transform.Position = mainCameraTransform.Position + mainCameraTransform.Rotation * new Vector3(0f, 0f, Before);
        nextUpdateTime = Clock.Now + 1f;
    }
}

public class MainCameraControlTest : Component;
