using Engine;
using GCGame;
using GCGame.Table;

/// <summary>
/// Keeps the main camera behind and above its target. Players can change the pitch and the distance. Story sequences, skills and tutorials can take
/// control of the camera temporarily.
/// </summary>
public partial class MainCameraControl : Component
{
    const float Up = 1f;

    static readonly string[] windowLayers = ["UIKit", "UIBase", "UIPop", "UIStory", "UITip", "UIMenuPop", "UIMessage", "UIDeath"];
    static MainCameraControl? m_Instance;
    /// <summary>The audio listener. It is near the player and rotated like the camera.</summary>
    public static SceneObject? audioListenerObj;

    public Camera? mainCamera;
    public Transform? followTarget;
    public Vector3 CenterOffset = new(0f, Up, 0f);
    public float DefaultPitch = 100f, DefaultRaw, DefaultDistance = 22f;
    public float MaxYaw = 90f, MinYaw = -90f, MaxPitch = 50f, MinPitch = 20f;
    public float xSpeed, ySpeed = 100f, zSpeed;
    public float CurrentDistance = 15f, MinDistance = 4f, MaxDistance = 22f, FOV = 28f, SmoothFollowValue = 6f;
    public bool bEnableLerpFollowTarget = true, Pause, IsCameraZoomIn, moveCameraStarted, bRecoverAfterMove = true;
    /// <summary>Additional angles from the camera areas that the player is in.</summary>
    public float areaRawAngle, areaPitchAngle;
    public int rayLayerMask;

    /// <summary>Not used by the camera, but available to scripts.</summary>
    public float distance = 10f, height = 5f, heightDamping = 2f, rotationDamping = 3f, minFov = 15f, maxFov = 90f, sensitivity = 10f;

    ClientCha? mPlayer;
    Vector3 lastFollowPos;
    float m_fYaw, m_fPitch, m_minDistance;
    bool isCameraFixed, IsOnMount;

    public static MainCameraControl? Instance() => m_Instance;

    /// <summary>Gets the main player, or null if there is none.</summary>
    public ClientCha? player
    {
        get
        {
            if (mPlayer == null) mPlayer = ObjManager.Instance.PlayerCha;
            return mPlayer != null ? mPlayer : null;
        }
    }

    public bool isCameraFollow => !Pause && !IsCameraZoomIn && !moveCameraStarted && !isCameraFixed && !DramaAnimManager.isPlayingCutscene;

    public override void OnWake()
    {
        m_Instance = this;
        rayLayerMask = Layers.Mask(windowLayers);
    }

    public override void OnStart()
    {
        mainCamera = Get<Camera>();
        if (mainCamera == null) DebugLogger.LogError("MainCameraControl script is not attach to main camera");
        else mainCamera.CullingMask &= ~(Layers.Mask("DramaActor", "HideLayer") | rayLayerMask);
        InitCamera();
        InitAudioListener();
        InitGreySceneEffects();
    }

    public void InitCamera()
    {
        ReadSceneParameters();
        InvalidMainCameraParam();
        InitBlackScreen();
        if (!IsCallPending(nameof(BackOutWhileMounted))) CallRepeatedly(nameof(BackOutWhileMounted), 0f, 0.01f);
        CheckNamePlates();
    }

    void ReadSceneParameters()
    {
        if (GameManager.gameManager == null || TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is not { } scene) return;
        Pause = scene.Pause;
        DefaultPitch = CrossLogicSceneData.MainCamera_DefaultPitch ?? scene.DefaultPitch;
        CurrentDistance = DefaultDistance = CrossLogicSceneData.MainCamera_DefaultDistance ?? scene.DefaultDistance;
        DefaultRaw = scene.DefaultRaw;
        (xSpeed, ySpeed, zSpeed) = (scene.XSpeed, scene.YSpeed, scene.ZSpeed);
        (MinYaw, MaxYaw, MinPitch, MaxPitch) = (scene.MinRaw, scene.MaxRaw, scene.MinPitch, scene.MaxPitch);
        (MinDistance, m_minDistance, MaxDistance, FOV) = (scene.MinDistance, scene.MinDistance, scene.MaxDistance, scene.FOV);
    }

    /// <summary>Resets the camera to the scene's default view.</summary>
    public void InvalidMainCameraParam()
    {
        if (mainCamera == null) return;
        mainCamera.Transform.Rotation = Quaternion.FromEuler(DefaultPitch, DefaultRaw, 0f);
        mainCamera.FieldOfView = FOV;
        mainCamera.Background = Colour.Black;
        lastFollowPos = mainCamera.Transform.Position;
        (m_fYaw, m_fPitch) = (DefaultRaw, DefaultPitch);
        if (Get<Body>().Lives(out var body)) body.FreezeRotation = true;
    }

    /// <summary>Points the camera at a height that suits the character's model.</summary>
    public void SetCameraOffset()
    {
        if (GameManager.gameManager == null || GameManager.gameManager.RunningScene < 1) return;
        var role = GameManager.gameManager.PlayerDataPool.currentRoleData;
        if (TableManager.GetRoleModelByID(Utils.GetRoleModelIdFromRoleAttrId(role.ModelVisualID), 0) is { } model)
            CenterOffset = new Vector3(0f, model.ModelHeight, 0f);
    }

    public void SetFollowTarget(Transform? target) => followTarget = target;

    /// <summary>Continues from the camera's current position after something else has moved it.</summary>
    public void UpdateFollowTargetPos()
    {
        if (mainCamera != null) lastFollowPos = mainCamera.Transform.Position;
    }

    void InitAudioListener()
    {
        if (audioListenerObj != null) return;
        if (Get<AudioListener>().Lives(out var own)) Destroy(own);
        audioListenerObj = new SceneObject("ListenerObject");
        audioListenerObj.Add<AudioListener>();
    }

    public override void OnFrame()
    {
        UpdateBlackScreen(Clock.Delta);
        PlaceListener();
        UpdateWaterEffect(Clock.Delta);
    }

    void PlaceListener()
    {
        if (audioListenerObj == null || mainCamera == null) return;
        var eye = mainCamera.Transform.Position;
        var ears = audioListenerObj.Transform;
        if (followTarget == null || DramaAnimManager.isPlayingCutscene)
        {
            ears.Position = eye;
        }
        else
        {
            ears.Rotation = mainCamera.Transform.Rotation;
            ears.Position = followTarget.Position + (eye - followTarget.Position).Normalised * 2f;
        }
        EngineEffectsInterface.SetNewAudioListener(ears);
    }

    public override void OnFrameEnd()
    {
        ReadTouches();
        Follow();
        ApplyFixedPose();
        Shake();
        MoveOn();
    }

    public override void OnDestroyed()
    {
        // The player's character may be reused in the next scene, so it must not stay hidden.
        BringPlayerBack();
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }
}
