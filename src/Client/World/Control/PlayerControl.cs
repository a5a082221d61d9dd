using Engine;
using static GlobalDefine;

/// <summary>
/// Controls the main character. Moves it relative to the camera with the joystick or keyboard, reports its position to the server, and uses the
/// skills on the skill bar.
/// </summary>
public partial class PlayerControl : Component
{
    const float NoInput = 0.01f;
    const float SyncSeconds = 0.5f, ProbeSeconds = 0.6f;
    const int NoFrame = -1, BlockedFrame = 1;

    static PlayerControl? instance;

    public Camera mainCamera = null!;
    public ClientCha clientCha = null!;
    public bool defButtonPressed;

    /// <summary>The earliest time of the next regular position report.</summary>
    public float updatePosTime;
    public float CitySyncTime = SyncSeconds;
    public bool isJoySticking;
    /// <summary>Whether to use fixed keys and the character's own skill list instead of the skill bar.</summary>
    public bool isInTestScnen;
    public bool bIsInUse = true;

    public static PlayerControl? Instance => instance;

    public override void OnWake() => instance = this;
    public override void OnStart() => ReUsePlayerControl();

    public override void OnDestroyed()
    {
        if (targetEffect != null && targetEffectParticle != null) Destroy(targetEffect);
        if (ReferenceEquals(instance, this)) instance = null;
    }

    /// <summary>Connects the control to its character. Also called when the same character enters another scene.</summary>
    public void ReUsePlayerControl()
    {
        mainCamera = GameManager.gameManager.ActiveScene.MainCamera!;
        if (MainCameraControl.Instance().Lives(out var control)) control.SetFollowTarget(Transform);
        clientCha = Get<ClientCha>()!;
        lastKeyBoardTime = Clock.Now;
        if (clientCha != null) PrepareScans();
        LoadTargetEffect();
        if (control != null) control.ForceCameraToLookAtTarget();
        if (clientCha != null) SeedSendDirection();
    }

    /// <summary>Resets the input and hides the target ring while the character is between scenes.</summary>
    public void ClearState()
    {
        defButtonPressed = isJoySticking = isInTestScnen = false;
        lastKeyBoardTime = updatePosTime = 0f;
        CitySyncTime = SyncSeconds;
        ForgetPress();
        HideTargetEffect();
    }

    public override void OnFrame()
    {
        if (!bIsInUse || clientCha == null) return;
        UpdateTargetEffect();
        UpdateMission();
    }

    public override void OnFrameEnd()
    {
        if (bIsInUse) UpdateMove();
    }

    public override void OnFixedStep()
    {
        if (!bIsInUse) return;
        UpdateReuseSkill(Clock.FixedDelta);
        UpdateAsynFrame();
    }

    /// <summary>Advances the frame counter for move messages.</summary>
    static void UpdateAsynFrame() => ClientCha.frame += (float)(Clock.UnscaledDelta * 25f * 2f);

    public bool IsJoySticking() => isJoySticking;
    public bool IsTimeToSendMove() => Clock.Now > updatePosTime;

    /// <summary>Returns the input direction in the world, or zero if there is no input. The joystick takes priority over the keyboard.</summary>
    public Vector3 GetPlayerMoveDirection()
    {
        float h = 0f, v = 0f;
        if (isInTestScnen) ReadTestKeys(ref h, ref v);
        else KeyBoardManager.Instance().GetPlayerMoveDirection(GCGame.Utils.DetectSkillMoveKey(), ref h, ref v);
        var input = new Vector3(h, 0f, v);
        if (JoyStickLogic.Instance.Lives(out var stick) && stick.getPosition() is { Length: > 0f } offset) input = new Vector3(offset.x, 0f, offset.y);
        return CameraToWorldSpace(input).Normalised;
    }

    /// <summary>Converts an input direction to world space. Up means away from the camera.</summary>
    public Vector3 CameraToWorldSpace(Vector3 direction)
    {
        if (mainCamera == null) return Vector3.Zero;
        var forward = mainCamera.Transform.Forward;
        forward = new Vector3(forward.x, 0f, forward.z).Normalised;
        return direction.z * forward + direction.x * new Vector3(forward.z, 0f, -forward.x).Normalised;
    }

    void UpdateMove()
    {
        if (clientCha == null) return;
        if (!MainCameraControl.Instance().Lives(out var camera) || camera.IsCameraZoomIn
            || !clientCha.IsEnbleFlag(RoleFlagType.MOVE) || !clientCha.IsEnbleFlag(RoleFlagType.NOOPERATIONJOY))
        {
            clientCha.OnJoyStickReset();
            return;
        }
        var wanted = GetPlayerMoveDirection();
        var data = ClientCI.GetClientCI();
        var following = data is { isAutoFollowing: true, isHalfFollowing: false };
        if (following && wanted.Length > NoInput && !isJoySticking) StartHalfFollow();
        if (wanted.Length <= NoInput)
        {
            EndInput();
            return;
        }
        if (clientCha.IsMainPlayer()) EndAutomation(data);

        var force = !clientCha.IsMoving;
        clientCha.IsMoving = true;
        isJoySticking = true;
        if (following) return;
        SeedSendDirection();
        // Ignore small turns and keep the direction that was last sent to the server.
        var held = wanted;
        if (data != null && data.lastWantDirection != Vector3.Zero && Turn(clientCha.lastSendDirection, wanted) <= GameManager.gameManager.MinJoyStickRotation)
            held = new Vector3(data.lastWantDirection.x, wanted.y, data.lastWantDirection.z);
        var moved = clientCha.MoveDirection(held, out var real, false);
        if (GameManager.gameManager.bEnableLocalDirSmooth) clientCha.SetChaRotation(Quaternion.Look(wanted), false, false);
        if (!moved) return;
        if (Turn(clientCha.lastSendDirection, real) >= GameManager.gameManager.MinJoyStickRotation)
        {
            clientCha.lastFace = real;
            force = true;
        }
        if (clientCha.lastFace == Vector3.Zero) clientCha.lastFace = real;
        SendMoveToServer(true, force, held, real);
    }

    void EndInput()
    {
        if (!clientCha.PathFinderIns.IsAutoPath())
        {
            clientCha.PlayerStoped(clientCha.IsMoving);
            clientCha.IsMoving = false;
            clientCha.OnJoyStickReset();
        }
        isJoySticking = false;
    }

    /// <summary>Stops automatic movement and actions when the player takes control.</summary>
    void EndAutomation(ClientCI? data)
    {
        if (AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
        if (clientCha.IsDoingAI && data != null)
        {
            if (data.isAutoFighting) data.StopAutoFight();
            if (data.isAutoMining) data.StopAutoMining();
        }
        clientCha.StopAIAction();
        if (data != null && clientCha.PathFinderIns.IsAutoPath()) clientCha.StopRun();
    }

    internal static void StartHalfFollow() => Scripts.RaiseUIEvent("GroupManager", "StartHalfFollow");

    void SeedSendDirection()
    {
        if (clientCha.lastSendDirection == Vector3.Zero) clientCha.lastSendDirection = Facing;
    }

    Vector3 Facing => (clientCha.chaRotation * Vector3.Forward).Normalised;

    /// <summary>Returns the angle between two directions on the ground, in degrees.</summary>
    static float Turn(Vector3 a, Vector3 b) => Vector3.Angle(new Vector3(a.x, 0f, a.z), new Vector3(b.x, 0f, b.z));

    /// <summary>
    /// Reports a move to the server, immediately or at regular intervals. The server continues the movement by itself, so the report includes whether
    /// there is an obstacle ahead.
    /// </summary>
    public void SendMoveToServer(bool bMoved, bool bNeedSendForce, Vector3 wantDirection, Vector3 realDirection)
    {
        if (!bMoved || !bNeedSendForce && !IsTimeToSendMove()) return;
        updatePosTime = Clock.Now + CitySyncTime;
        if (realDirection == Vector3.Zero && wantDirection.Length > NoInput) realDirection = Facing;
        var from = clientCha.transCached.Position;
        var ahead = from + wantDirection.Normalised * (clientCha.GetSpeed() * ProbeSeconds);
        var free = PathFinder.GetWalkablePos(from, ahead, out var reachable) && GlobalFunction.GetDistance2D(ahead, reachable) <= NoInput;
        clientCha.SendChaMove(from, clientCha.chaRotation, PathFinder.MoveStatus.JoyStickMove,
            free && realDirection == wantDirection ? Vector3.Zero : realDirection, free ? NoFrame : BlockedFrame);
        clientCha.lastSendDirection = realDirection;
        if (ClientCI.GetClientCI() is { } data) data.lastWantDirection = wantDirection;
        CitySyncTime = SyncSeconds;
    }
}
