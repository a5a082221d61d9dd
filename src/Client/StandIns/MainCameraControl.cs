/*
 * Accepts requests to follow, zoom and tint without acting on them. Instance() returns null, so
 * callers must check it first.
 */
using Engine;

// Stand-in: the main camera is not controlled.
public class MainCameraControl : Component
{
    public static MainCameraControl? Instance() => null;
    public void ResetFollow() { }
    /// <summary>
    /// Changed only from outside; SetCameraZoomin doesn't touch IsCameraZoomIn.
    /// </summary>
    public bool IsCameraZoomIn, moveCameraStarted;
    public void SetCameraZoomin(bool bZoom) { }
    public void EnableGreySceneEffect(bool enable) { }
    public void SetFollowTarget(Transform target) { }
    public void ForceCameraToLookAtTarget() { }
    public void EnableWaterEffect() { }
    public void SetWaterEffect(float waterTime) { }
}
