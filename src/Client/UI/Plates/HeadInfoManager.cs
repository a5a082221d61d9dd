using Engine;
using WidgetKit;

/// <summary>
/// Manages all name plates. It creates one per frame, starting with the newest request, pools released plates, and positions each above its character
/// or object at the end of the frame. One unit is one pixel on the screen.
/// </summary>
public partial class HeadInfoManager : Component
{
    /// <summary>A request for a name plate.</summary>
    public record CallBackArgs(Transform targetTransform, Action<UIHeadInfo>? callBack, bool modelVisible);

    const float MaxScale = 2f;
    const int DpiSample = 10;

    static readonly Vector3 outOfSight = new(2000f, 2000f, 2000f);

    /// <summary>
    /// The ratio of the game window's height to its virtual height, up to 2. It keeps name plates in proportion to the rest of the interface.
    /// </summary>
    public static Vector2 ScaleVector = Vector2.One;
    public static float FontScale = 1f;
    public static float DPIPercent = 1f;
    public static Vector3 HalfScreenSize;

    public static EngineObject? HeadInfoPrefab;

    /// <summary>Whether the template has been requested.</summary>
    public static bool hasLoadItem;
    static bool loadFailed;

    static HeadInfoManager? m_instance;

    public Camera? CameraForNameBoard;
    public SceneObject? HeadInfoAttachPoint;
    public Transform VisiblePanel = null!, FirstPanel = null!, SecondPanel = null!, ThirdPanel = null!, FourthPanel = null!;
    public int MaxChildCount = 300;
    public int _maxChachedHeadInfoNum = 50;

    public readonly List<UIHeadInfo> _allHeadInfoLogic = [], _allCachedHeadInfoLogic = [], _allActiveHeadInfoLogic = [];
    public readonly List<CallBackArgs> waitEvents = [];
    public readonly Dictionary<Transform, int> childCount = [];
    public Camera? CachedMainCamera;

    public static HeadInfoManager? Instance => m_instance.Lives(out var manager) ? manager : null;

    static Games.Scene.ActiveScene? RunningScene => GameManager.gameManager != null ? GameManager.gameManager.ActiveScene : null;

    static HeadInfoManager() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        m_instance = null;
        HeadInfoPrefab = null;
        (FontScale, DPIPercent, ScaleVector, HalfScreenSize) = (1f, 1f, Vector2.One, Vector3.Zero);
        hasLoadItem = loadFailed = bForceHideNameBoardForMainCameraReason = false;
        bNeedHideWhenClearState = NoRequest;
    }

    public override void OnWake()
    {
        m_instance = this;
        GameWindow.Resized += HandleScreenResize;
        HandleScreenResize();
        foreach (var panel in AllPanels) childCount[panel] = 0;
    }

    // Runs after all components have moved their objects and the camera, and before anything is drawn.
    public override void OnEnabled() => FrameLoop.Hook(FramePhase.Draw, PlaceAndCreate, order: -2);
    public override void OnDisabled() => FrameLoop.Unhook(FramePhase.Draw, PlaceAndCreate);

    public override void OnDestroyed()
    {
        ClearAllHeadInfo();
        GameWindow.Resized -= HandleScreenResize;
        if (ReferenceEquals(m_instance, this)) m_instance = null;
        bForceHideNameBoardForMainCameraReason = false;
        bNeedHideWhenClearState = NoRequest;
    }

    public void HandleScreenResize()
    {
        HalfScreenSize = new Vector3(GameWindow.Width / 2, GameWindow.Height / 2, 0f);
        UpdateScale();
    }

    public void UpdateScale()
    {
        if (RunningScene is not { } scene || scene.UIRoot == null || !scene.UIRootComponent.Lives(out var root)) return;
        var scale = MathF.Min((float)GameWindow.Height / root.manualHeight, MaxScale);
        DPIPercent = KitRoot.AdjustByDpi(DpiSample) / DpiSample;
        if (scale == FontScale) return;
        FontScale = scale;
        ScaleVector = new Vector2(scale, scale);
        UIHeadInfo.cachedFontStyleArgs.Clear();
        foreach (var plate in _allActiveHeadInfoLogic) plate.Resize();
        foreach (var actor in ObjManager.Instance.allClientChaIdInScene.Values)
            if (actor is ClientCha { headInfoHodler: { } holder } && holder.headInfoLogic != null) holder.RefreshClientChaNameBoard();
    }

    /// <summary>Requests a plate, which is passed to the callback at the end of a later frame.</summary>
    public void CreateHeadInfo(Transform target, Action<UIHeadInfo>? callBack, bool isVisibleModel)
    {
        waitEvents.Add(new CallBackArgs(target, callBack, isVisibleModel));
        if (HeadInfoPrefab != null || hasLoadItem) return;
        hasLoadItem = true;
        UIManager.LoadItem(UIInfo.HeadInfoItem, static (template, _) => TakeTemplate(template), null, false);
    }

    internal static void TakeTemplate(EngineObject? template)
    {
        if (template != null) HeadInfoPrefab = template;
        loadFailed = template == null;
    }

    /// <summary>Allows another attempt to load the template if the last one failed.</summary>
    internal static void OnChangeScene()
    {
        if (loadFailed) hasLoadItem = loadFailed = false;
    }

    public int GetCreatedNameBoardCount() => _allActiveHeadInfoLogic.Count + waitEvents.Count;

    void PlaceAndCreate()
    {
        if (!FindCamera(out var camera)) return;
        // Update the scale every frame, because each login creates a new interface root, which may only set its virtual height after the game window
        // has been resized.
        UpdateScale();
        FindBoards();
        foreach (var plate in _allActiveHeadInfoLogic)
        {
            if (!plate._target.Lives(out var target)) continue;
            if (IsLeftOutOfPhoto(target)) plate.CachedTranform.LocalPosition = outOfSight;
            else Place(plate, camera, target.Position + Vector3.Up * plate.deltHeight);
            FadeBehindBoards(plate);
        }
        if (waitEvents.Count == 0 || HeadInfoPrefab == null) return;
        var newest = waitEvents[^1];
        waitEvents.RemoveAt(waitEvents.Count - 1);
        if (newest.targetTransform == null || newest.callBack is null) return;
        if (CreateOneHeadInfo(newest.targetTransform, newest.modelVisible).Lives(out var made)) newest.callBack(made);
    }

    /// <summary>
    /// Whether to hide the name of a character that is not drawn. In a crowd, such characters still have names, but in a photo these would float in
    /// the air.
    /// </summary>
    static bool IsLeftOutOfPhoto(Transform target) => target.Object.Layer == ModelObjWLP.HideLayer && GameManager.Photographer is { inPose: true };

    bool FindCamera([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Camera? camera)
    {
        if (CachedMainCamera == null) CachedMainCamera = RunningScene?.MainCamera;
        return CachedMainCamera.Lives(out camera);
    }

    static void Place(UIHeadInfo plate, Camera camera, Vector3 at)
    {
        var seen = camera.WorldToScreen(at);
        plate.CachedTranform.LocalPosition = seen.z < 0f ? outOfSight : seen - HalfScreenSize;
    }

    public void UpdateHeadInfoPosition(UIHeadInfo headInfo)
    {
        if (FindCamera(out var camera) && headInfo._target.Lives(out var target)) Place(headInfo, camera, target.Position);
    }

    /// <summary>Positions the plates for the camera of a cutscene.</summary>
    public void ChangeShowModelToDramaAnimation(Camera dramaCamera)
    {
        CachedMainCamera = dramaCamera;
        PlaceAndCreate();
    }

    public void ChangeShowModelToNormalState()
    {
        if (RunningScene is { } scene) CachedMainCamera = scene.MainCamera;
        PlaceAndCreate();
    }
}
