using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A callback that is called when a cutscene reaches a certain time.</summary>
public class DramaTimeCallBack
{
    public float time;
    public CutscenePlayer.CustomAction? callback;
    public bool triggerAnyway = true;
}

/// <summary>
/// Plays cutscenes from bundles, and animations of a separate camera. Each one ends exactly once, whatever happens, and restores the previous state.
/// </summary>
public partial class DramaAnimManager : Component
{
    public enum DramaType { None = 0, Story = 1, Camera = 2 }
    public enum CutSceneBlackScreenType { BeforeAndAfter = 0, NoBlackScreen = 1, BeforeCutScene = 2, AfterCutScene = 3 }

    const int None = -1, OwnPlace = 110, LeaveTo = 2, FirstNight = 14, Wadang = 15, ByCalling = 1, Finished = 1, HandIn = 1;
    const float FadeSeconds = 1f, SceneSeconds = 10f;

    /// <summary>The window layers that are hidden during a cutscene.</summary>
    internal static readonly UIPathData.UIType[] screenLayers =
    [
        UIPathData.UIType.TYPE_BASE, UIPathData.UIType.TYPE_TIP, UIPathData.UIType.TYPE_POP, UIPathData.UIType.TYPE_KITUI, UIPathData.UIType.TYPE_MENUPOP,
        UIPathData.UIType.TYPE_MESSAGE,
    ];
    static readonly UIPathData.UIType[] closingLayers = [UIPathData.UIType.TYPE_TIP, UIPathData.UIType.TYPE_POP, UIPathData.UIType.TYPE_KITUI, UIPathData.UIType.TYPE_MENUPOP];

    public static DramaAnimManager? Instance { get; private set; }
    public static bool isPlayingCutscene;

    /// <summary>
    /// Callbacks for the end of a cutscene or camera animation. Each is called once and then cleared. Callers set them after starting the playback.
    /// </summary>
    public Action? OnCutSceneEnded, OnSetDramaAnimEnded;
    public DramaType cutSceneType;
    public string cutScenePath = "";
    public ClientNetConnectType oldClientNetType = ClientNetConnectType.OnLine;
    CutSceneBlackScreenType cutSceneBlackScreenType;
    SceneObject? m_bundleCutSceneObj;
    CutsceneInit? cutScnInit;
    DramaTimeCallBack? timeCallBack;
    int MissionID = None, m_CutSceneId = None, request;
    float startBefore;
    bool isScreenTaken, isAwaited, isReplaced;

    /// <summary>Whether a cutscene has ended without playing and the caller has not been notified yet.</summary>
    bool isCallerWaiting;
    FadeScreenEffect? fadeEffect;

    static DramaAnimManager() => GameStatics.EndWithGame(static () => (Instance, isPlayingCutscene) = (null, false));

    public FadeScreenEffect FadeEffect
    {
        get
        {
            if (fadeEffect != null) return fadeEffect;
            // Throw an exception if this manager has been destroyed. Scripts may still hold it, and nothing would remove its black screen.
            _ = Object;
            return fadeEffect = new SceneObject("fade").Add<FadeScreenEffect>();
        }
    }

    public static ClientCha? PlayerCha => ObjManager.Instance.PlayerCha;
    static GameManager Game => GameManager.gameManager;
    static Tab_SceneInfo? Place => TableManager.GetSceneInfoByID(Game.RunningScene, 0);
    public int GetCutSceneID() => m_CutSceneId;

    public override void OnWake()
    {
        Instance = this;
        CameraPathAnimator.GroundHeight = static at => PathFinder.GetHeight(at.x, at.z);
        DramaCamera.SetShown(false);
    }

    public void StartPlayCutScene(int cutSceneId, int nMissionID)
    {
        if (UIManager.Instance.Lives(out var windows)) windows.CloseAllScreenUI();
        Request(cutSceneId, nMissionID, null);
    }

    public void StartPlayCutSceneWithTimeCallBack(int cutSceneId, DramaTimeCallBack callback) => Request(cutSceneId, None, callback);

    void Request(int cutscene, int mission, DramaTimeCallBack? callback)
    {
        var mine = EndCurrent();
        (m_CutSceneId, MissionID, timeCallBack, cutScenePath) = (cutscene, mission, callback, "");
        if (ClientCI.GetClientCI() is null || Place is null || TableManager.GetCutScenePathByID(cutscene, 0) is not { } row)
        {
            DebugLogger.LogError($"There is no cutscene {cutscene}.");
            EndWithoutPlaying();
            return;
        }
        (cutScenePath, cutSceneBlackScreenType) = (row.Path, (CutSceneBlackScreenType)row.BlackScreenType);
        SetCutSceneParam();
        if (row.CutSceneType == ByCalling) cutScenePath += ((Profession)GCGame.Utils.GetProfessionID(Game.PlayerDataPool.currentRoleData.ModelVisualID)).ToString().ToLowerInvariant();
        oldClientNetType = Game.ClientNetType;
        (startBefore, isAwaited) = (Clock.RealNow + SceneSeconds, true);
        TravelTo(row.SceneID);
        if (BundlePreLoadManager.Instance.GetCutSceneObj(cutscene).Lives(out var ready)) m_bundleCutSceneObj = ready;
        else BundleManager.LoadCutsceneInQueue(cutScenePath, false, LoadFinishedHandler, mine);
    }

    /// <summary>Ends any cutscene that is playing, starting or ending, and returns the number of the new request.</summary>
    int EndCurrent()
    {
        isReplaced = true;
        Skip();
        // End any cutscene that a callback has just requested.
        if (isAwaited) EndWithoutPlaying();
        isReplaced = false;
        NotifyCaller();
        FadeEffect.StopAllFadingEffect();
        if (cutSceneType != DramaType.None) EndState();
        return ++request;
    }

    public void SetCutSceneParam()
    {
        (isPlayingCutscene, cutSceneType) = (true, DramaType.Story);
        if (cutSceneBlackScreenType is CutSceneBlackScreenType.BeforeAndAfter or CutSceneBlackScreenType.BeforeCutScene) EnableBlackScreen(false);
        HideScreen();
        StopCamera();
    }

    void HideScreen()
    {
        isScreenTaken = true;
        if (!UIManager.Instance.Lives(out var windows)) return;
        windows.HandleLayerFunction(LayerFunctionType.HideLayer, screenLayers);
        windows.HandleLayerFunction(LayerFunctionType.CloseAllUI, closingLayers);
        HeadInfoManager.ShowOrHideNameBoard(false);
        ShowModelCamera(false);
    }

    void RestoreScreen()
    {
        if (!isScreenTaken) return;
        isScreenTaken = false;
        HeadInfoManager.ShowOrHideNameBoard(true);
        ShowModelCamera(true);
        // If the player has logged out, the windows may already have been destroyed, so there is nothing to restore.
        if (!UIManager.Instance.Lives(out var windows)) return;
        UIManager.CloseUI(UIInfo.CutSceneSkip);
        windows.HandleLayerFunction(LayerFunctionType.ShowLayer, screenLayers);
    }

    static void ShowModelCamera(bool isShown)
    {
        if (FakeModelObj.GetFakeModelCamera().Lives(out var models)) models.Object.Active = isShown;
    }

    static void StopCamera()
    {
        if (!MainCameraControl.Instance().Lives(out var camera)) return;
        camera.ForceStopBlackScreen();
        camera.ForceStopCameraShake();
        camera.ForceStopMoveCamera();
    }

    void LoadFinishedHandler(string sceneName, EngineObject? cutSceneObj, object? asked, object? param2, object? param3)
    {
        // Ignore the cutscene if another one was requested while it was loading.
        if (asked is not int mine || mine != request || cutSceneType != DramaType.Story) return;
        m_bundleCutSceneObj = cutSceneObj != null ? SceneObject.Copy(cutSceneObj) : null;
        if (m_bundleCutSceneObj == null) EndWithoutPlaying();
        else CanPlayCutScene();
    }

    /// <summary>Starts the cutscene once it has loaded and the player is at its location. After a time limit, it ends without playing.</summary>
    void CanPlayCutScene()
    {
        if (cutSceneType != DramaType.Story || m_CutSceneId == None || !isAwaited) return;
        if (IsOnStage() && m_bundleCutSceneObj != null)
        {
            var scene = m_bundleCutSceneObj;
            m_bundleCutSceneObj = null;
            Game.m_isLevelRestartOk = isAwaited = isOnWay = false;
            if (!scene.Get<CutsceneInit>().Lives(out var init) || !scene.Get<Cutscene>().Lives(out var player))
            {
                DebugLogger.LogError($"Cannot play the cutscene {cutScenePath}, because it has no CutsceneInit or Cutscene component.");
                Destroy(scene);
                EndWithoutPlaying();
                return;
            }
            cutScnInit = init;
            init.Enabled = true;
            init.Init();
            scene.Active = true;
            init.CutSceneDelegateHandler += CutSceneStopHandler;
            scene.Transform.SetParent(Transform, false);
            (scene.Transform.LocalScale, scene.Name) = (Vector3.One, "cutScnInit");
            if (timeCallBack is { } callback) player.SetArriveTimeCallBack(callback.time, callback.callback, callback.triggerAnyway);
            timeCallBack = null;
            init.Play();
        }
        else if (Clock.RealNow > startBefore)
        {
            DebugLogger.LogError($"Cannot play the cutscene {cutScenePath}, because its scene or its file did not load in time.");
            isOnWay = false;
            EndWithoutPlaying();
        }
    }

    public override void OnFrame()
    {
        CanPlayCutScene();
        UpdateDrama();
        LeaveUnusedStage();
    }

    /// <summary>Ends the current cutscene, because the scene can change while it is playing.</summary>
    public override void OnDestroyed()
    {
        if (cutSceneType == DramaType.Camera) OnDramaCameraEnded();
        else if (cutSceneType == DramaType.Story)
        {
            // Stop the tracks, because the cutscene's windows and weather would otherwise remain.
            if (cutScnInit != null && cutScnInit.Get<Cutscene>().Lives(out var player))
            {
                foreach (var group in player.TrackGroups) group.Stop();
                if (player.arrTimeCallBackTriggerOnStop) player.TriggerArriveTimeCallBack();
            }
            CutsceneInit.Restore(Game.RunningScene);
            Game.ClientNetType = oldClientNetType;
            RestoreScreen();
            EndState();
            isCallerWaiting = true;
        }
        NotifyCaller();
        CallOnce(ref OnSetDramaAnimEnded);
        // Destroy the effect explicitly. It may be attached to the window camera, which is not destroyed.
        if (fadeEffect != null) Destroy(fadeEffect.Object);
        if (ReferenceEquals(Instance, this)) Instance = null;
    }
}
