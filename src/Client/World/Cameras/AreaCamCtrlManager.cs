/*
 * Turns the target's position into extra angles for the main camera. Each frame the manager
 * weights the listed areas by how deep the target is inside their borders, mixes in the default
 * angles, eases towards the result and writes it to MainCameraControl, which adds it to its own
 * yaw and pitch. The areas only supply data.
 */
using AreaTOD;
using Engine;

/// <summary>An area with its own camera angles.</summary>
public class AreaCamCtrl : Component
{
    public float CameraRawDegree, CameraPitchDegree;
    public AreaShape? shape;

    public override void OnWake() => shape = Get<AreaShape>();
}

/// <summary>Blends the angles of the areas around the player and passes them to the main camera.</summary>
public class AreaCamCtrlManager : Component
{
    static AreaCamCtrlManager? m_Instance;

    public float defaultRaw, defaultPitch, followSpeed = 2f;
    public List<AreaCamCtrl> areaCamCtrls = [];
    public Transform? targetObject;

    float areaRawAngleFollow, areaPitchAngleFollow;
    bool m_bFirstIn = true;

    public static AreaCamCtrlManager? Instance => m_Instance;

    public override void OnWake()
    {
        if (m_Instance != null) DebugLogger.LogError("Two AreaCamCtrlManager exist in one scene!");
        m_Instance = this;
    }

    public override void OnDestroyed()
    {
        // Clears the offsets, or the camera would keep the last blended angles after this manager
        // is gone.
        Hand(0f, 0f);
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public void SetTarget(Transform? target) => targetObject = target;

    public override void OnFrame()
    {
        if (targetObject == null || MainCameraControl.Instance() == null) return;
        float sum = 0f, raw = 0f, pitch = 0f;
        foreach (var area in areaCamCtrls)
        {
            if (area == null || !area.shape.Lives(out var shape)) continue;
            var weight = Weight(shape, targetObject.Position);
            sum += weight;
            raw += weight * area.CameraRawDegree;
            pitch += weight * area.CameraPitchDegree;
        }
        // The default angles fill the weight that the areas leave, and overlapping areas are
        // averaged once their sum exceeds 1. Weights 0.5 and 0.25 leave 0.25 for the default;
        // weights 1 and 1 give each area half.
        var rest = MathF.Max(1f - sum, 0f);
        var share = MathF.Max(sum, 1f);
        (raw, pitch) = (rest * defaultRaw + raw / share, rest * defaultPitch + pitch / share);
        // The first blend uses a step of 1 to jump straight to the angles; later frames close only
        // part of the gap.
        var step = m_bFirstIn ? 1f : followSpeed * Clock.Delta;
        m_bFirstIn = false;
        areaRawAngleFollow += (raw - areaRawAngleFollow) * step;
        areaPitchAngleFollow += (pitch - areaPitchAngleFollow) * step;
        Hand(areaRawAngleFollow, areaPitchAngleFollow);
    }

    /// <summary>Returns 1 inside the area, falling to 0 at the outer edge of its border.</summary>
    static float Weight(AreaShape shape, Vector3 point) =>
        shape.isNearAreaFast(point) ? MathF.Max(1f - shape.PointDistance(point) / shape.GradientDistance, 0f) : 0f;

    static void Hand(float raw, float pitch)
    {
        if (MainCameraControl.Instance().Lives(out var camera)) (camera.areaRawAngle, camera.areaPitchAngle) = (raw, pitch);
    }
}
