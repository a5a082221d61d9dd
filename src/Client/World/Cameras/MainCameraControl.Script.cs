/*
 * Takes the camera out of its normal follow movement for close-ups, scripted moves, fixed poses
 * and shakes. MoveCamera, ShakeCamera and SetCameraTransformFixed only store what is wanted, and
 * the private steps MoveOn, Shake and ApplyFixedPose then write it to the main camera.
 * CarryForwardCamera sets its pose directly and hides the player until SetCameraZoomin(false) or
 * BringPlayerBack. The flags exclude each other in part: MoveCamera refuses to start during a
 * close-up, a fixed pose or a cutscene.
 */
using Engine;
using GCGame.Table;

public partial class MainCameraControl
{
    const float CloseUpDistance = 3f, CloseUpHeight = 1.5f;

    /// <summary>Called once, when the next scripted movement ends.</summary>
    public Action? OnMoveCameraEnded;
    public Transform? target;

    /// <summary>
    /// The layer of each part of the player before hiding, written by HidePlayer and read by
    /// BringPlayerBack.
    /// </summary>
    readonly Dictionary<SceneObject, int> formerLayers = [];
    SceneObject? hiddenPlayer;
    Vector3 cameraFixedPosition, startPosition, endPosition, cameraShakeDirection;
    Quaternion cameraFixedRotation, startQuat, endQuat;
    float moveCameraTime, moveCameraTotalTime, moveCameraCurrTime, cameraShakeCurrTime, cameraShakeTotalTime;

    /// <summary>Shows a close-up of the NPC that the player is talking to, and hides the player.</summary>
    public void CarryForwardCamera()
    {
        if (!player.Lives(out var own) || mainCamera == null || !own.targetNPC.Lives(out var npc)) return;
        target = npc.Transform;
        IsCameraZoomIn = true;
        var model = TableManager.GetRoleModelByID(npc.objModelID, 0);
        var eye = mainCamera.Transform;
        // Stands in front of the NPC and looks back at it. Without a table entry for the model,
        // the distance is 3 and the height 1.5.
        eye.Position = target.Position + target.Forward * (model?.CameraDistance ?? CloseUpDistance) + new Vector3(0f, model?.CameraHeightOffset ?? CloseUpHeight, 0f);
        eye.Rotation = Quaternion.Look(-target.Forward);
        HidePlayer();
    }

    public void HidePlayer()
    {
        // A second call must not record the layers again, because it would store the hide layer as
        // the former one.
        if (hiddenPlayer != null || !player.Lives(out var own)) return;
        hiddenPlayer = own.Object;
        formerLayers.Clear();
        foreach (var part in hiddenPlayer.GetAllInTree<Transform>(true)) formerLayers[part.Object] = part.Object.Layer;
        hiddenPlayer.SetLayer(Layers.Number("HideLayer"), true);
        Tell(own, false);
    }

    /// <summary>Restores the layer of each part of the player. Parts that were added in the meantime use the layer of their parent.</summary>
    public void BringPlayerBack()
    {
        if (!hiddenPlayer.Lives(out var tree)) return;
        hiddenPlayer = null;
        // Relies on parents being listed before their children, so that an added part takes a
        // layer that is already restored.
        foreach (var part in tree.GetAllInTree<Transform>(true))
            part.Object.Layer = formerLayers.TryGetValue(part.Object, out var layer) ? layer : part.Parent!.Object.Layer;
        if (tree.Get<ClientCha>().Lives(out var own)) Tell(own, true);
    }

    static void Tell(ClientCha own, bool shown)
    {
        ClientCha_NPC.ShowPlates(own, shown);
        own.onShowStateChanged?.Invoke(own, own.GetModelState());
    }

    public void SetCameraZoomin(bool bZoom)
    {
        IsCameraZoomIn = bZoom;
        // Only the end of a close-up is handled fully here. Passing true sets the flag but neither
        // moves the camera nor hides the player.
        if (!bZoom) BringPlayerBack();
    }

    /// <summary>Moves the camera between two poses relative to the target, and holds the second one until the total time is up.</summary>
    public bool MoveCamera(Vector3 startPos, Quaternion startQuat, Vector3 endPos, Quaternion endQuat, float moveTime, float totalTime)
    {
        if (IsCameraZoomIn || isCameraFixed || DramaAnimManager.isPlayingCutscene) return false;
        // The facing is taken once, at the start. Turning the view later does not change the path,
        // although MoveOn still follows the target's position.
        var facing = Quaternion.FromEuler(areaPitchAngle, m_fYaw + areaRawAngle, 0f);
        (startPosition, endPosition) = (facing * startPos, facing * endPos);
        (this.startQuat, this.endQuat) = (facing * startQuat, facing * endQuat);
        // The movement cannot outlast the total time. A move time of 1 and a total of 3 leave two
        // seconds in the end pose.
        moveCameraTime = MathF.Min(moveTime, totalTime);
        moveCameraTotalTime = totalTime;
        moveCameraCurrTime = 0f;
        return moveCameraStarted = true;
    }

    void MoveOn()
    {
        if (!moveCameraStarted || mainCamera == null || followTarget == null) return;
        if (moveCameraCurrTime > moveCameraTotalTime)
        {
            ForceStopMoveCamera();
            return;
        }
        // A move time of 0 goes straight to the end pose and avoids a division by zero.
        var way = moveCameraTime > 0f ? moveCameraCurrTime / moveCameraTime : 1f;
        mainCamera.Transform.Position = followTarget.Position + Vector3.Lerp(startPosition, endPosition, way);
        mainCamera.Transform.Rotation = Quaternion.Slerp(startQuat, endQuat, way);
        moveCameraCurrTime += Clock.Delta;
    }

    public void ForceStopMoveCamera()
    {
        moveCameraCurrTime = 0f;
        moveCameraStarted = false;
        if (mainCamera != null && followTarget != null)
        {
            ClampView();
            var eye = mainCamera.Transform;
            eye.Rotation = Quaternion.FromEuler(m_fPitch + areaPitchAngle, m_fYaw + areaRawAngle, 0f);
            // Storing the position in lastFollowPos as well lets the follow step continue from
            // here, and not from where the camera was before the move.
            eye.Position = lastFollowPos = eye.Rotation * new Vector3(0f, 0f, -CurrentDistance) + followTarget.Position + CenterOffset;
        }
        var ended = OnMoveCameraEnded;
        // Cleared before the call, so that a listener can start another move and register for its
        // end without losing the registration.
        OnMoveCameraEnded = null;
        Listeners.Notify(ended, static told => told());
    }

    public void ShakeCamera(Vector3 shakeDirection, float shakeTime)
    {
        if (DramaAnimManager.isPlayingCutscene) return;
        cameraShakeDirection = shakeDirection;
        // A new shake replaces the running one, and equal times make it start at full strength.
        cameraShakeCurrTime = cameraShakeTotalTime = shakeTime;
    }

    public bool IsCameraShaking() => cameraShakeCurrTime > 0f;
    public void ForceStopCameraShake() => cameraShakeCurrTime = cameraShakeTotalTime = 0f;

    /// <summary>Shakes the camera. The follow step has already stored the position without the shake, so the offsets do not add up.</summary>
    void Shake()
    {
        // While the game's time stands still, the shake neither moves the camera nor runs down,
        // and it continues afterwards.
        if (Clock.Scale <= 0f || mainCamera == null) return;
        if (cameraShakeCurrTime <= 0f || cameraShakeTotalTime <= 0f)
        {
            ForceStopCameraShake();
            return;
        }
        // Falls from 1 towards 0. With 0.5 of 2 seconds left, an amplitude of 4 shrinks to 1, so
        // the offset lies between -1 and 1.
        var strength = cameraShakeCurrTime / cameraShakeTotalTime;
        var offset = new Vector3(Spread(cameraShakeDirection.x), Spread(cameraShakeDirection.y), Spread(cameraShakeDirection.z));
        // CarryForwardCamera sets the close-up pose just once, so offsets would add up there. The
        // shake's time still runs down.
        if (!IsCameraZoomIn) mainCamera.Transform.Position += offset;
        cameraShakeCurrTime -= Clock.Delta;

        float Spread(float amplitude)
        {
            amplitude = MathF.Abs(amplitude) * strength;
            return Dice.Range(-amplitude, amplitude);
        }
    }

    public void SetCameraTransformFixed(Vector3 position, Quaternion rotation)
    {
        (cameraFixedPosition, cameraFixedRotation) = (position, rotation);
        isCameraFixed = true;
    }

    public void SetCameraTransformFree() => isCameraFixed = false;

    void ApplyFixedPose()
    {
        // Writes the stored pose again on each call, which overrides any movement made by steps
        // before it.
        if (!isCameraFixed || mainCamera == null) return;
        mainCamera.Transform.Position = cameraFixedPosition;
        mainCamera.Transform.Rotation = cameraFixedRotation;
    }

    public void ForceCameraToLookAtTarget()
    {
        if (mainCamera == null) return;
        // Without smoothing, Follow puts the camera straight at its destination. Smoothing is on
        // afterwards, whatever it was before the call.
        bEnableLerpFollowTarget = false;
        OnFrameEnd();
        bEnableLerpFollowTarget = true;
    }
}
