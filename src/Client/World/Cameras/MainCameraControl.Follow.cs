using Engine;

public partial class MainCameraControl
{
    /// <summary>If the camera is further away from its destination than this, it jumps there instead of moving smoothly.</summary>
    const float LongestGlide = 20f;
    const float LowestEye = 0.5f, PlateDistance = 6f;

    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle < -360f) angle += 360f;
        if (angle > 360f) angle -= 360f;
        return Maths.Clamp(angle, min, max);
    }

    void ClampView()
    {
        m_fPitch = ClampAngle(m_fPitch, MinPitch, MaxPitch);
        m_fYaw = Maths.Clamp(m_fYaw, MinYaw, MaxYaw);
        CurrentDistance = Maths.Clamp(CurrentDistance, MinDistance, MaxDistance);
    }

    void Follow()
    {
        if (!isCameraFollow || followTarget == null || mainCamera == null) return;
        ClampView();
        (CrossLogicSceneData.MainCamera_DefaultPitch, CrossLogicSceneData.MainCamera_DefaultDistance) = (m_fPitch, CurrentDistance);
        var eye = mainCamera.Transform;
        // An obstacle that cannot be made transparent limits the distance while it is in the way.
        var distance = OccTransparent.IsEdgeValid ? Maths.Clamp(OccTransparent.EdgeValidDis, MinDistance, MaxDistance) : CurrentDistance;
        var back = new Vector3(0f, 0f, -distance);
        var turned = Quaternion.FromEuler(ClampAngle(m_fPitch + areaPitchAngle, MinPitch, MaxPitch), Maths.Clamp(m_fYaw + areaRawAngle, MinYaw, MaxYaw), 0f);

        // Rotate around the point that the camera was looking at, and then move towards the target.
        var pivot = lastFollowPos - eye.Rotation * back;
        eye.Rotation = turned;
        lastFollowPos = turned * back + pivot;
        var wanted = turned * back + followTarget.Position + CenterOffset;
        wanted.y = MathF.Max(wanted.y, LowestEye);
        eye.Position = bEnableLerpFollowTarget && Vector3.Distance(wanted, eye.Position) <= LongestGlide
            ? Vector3.Lerp(lastFollowPos, wanted, SmoothFollowValue * Clock.Delta)
            : wanted;
        lastFollowPos = eye.Position;
        CheckNamePlates();
    }

    /// <summary>Hides name plates when the camera is low or close, and otherwise shows them again, except in photo mode.</summary>
    void CheckNamePlates()
    {
        if (GameManager.gameManager == null) return;
        var wide = CurrentDistance > MinDistance + PlateDistance && m_fPitch > (MinPitch + MaxPitch) / 2f;
        if (!wide && MinDistance + PlateDistance <= MaxDistance) HeadInfoManager.SetForceHideNameBoardForMainCamera();
        else if (!(GameManager.Photographer.Lives(out var photographer) && photographer.inPose)) HeadInfoManager.ClearForceHideNameBoardState();
    }
}
