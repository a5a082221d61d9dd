using System.Collections;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>
/// Changes from one scene to the next. This component belongs to the loading scene that is shown in between. It releases the old scene's resources,
/// loads those of the new scene and then activates it. If several changes are requested, only the last one is completed.
/// </summary>
public partial class LoadingWindow : Component
{
    public enum ChangeSceneStepEnum
    {
        UnLoadPreviewSceneResource = 20, PreLoadSceneMapData = 30, PreLoadTargetSceneResource = 50, LoadTargetSceneFile = 95, ShowTargetScene = 100,
    }

    const float ActivationProgress = 0.8f, LongestPreload = 30f;

    public KRClipSlider? slider;
    public BackgroundFader? fader;
    public Label? tipLabel;

    SceneLoad? m_curAsync;
    AmplifyColorGreyScene? grey;
    int change;
    float preloadTime;

    public override void OnStart()
    {
        change = changeCount;
        if (m_UICamera == null) m_UICamera = SceneObject.Find("Camera-UI");
        m_UICamera.SetShown(false);
        grey = Camera.Main.Lives(out var main) ? main.Get<AmplifyColorGreyScene>() : null;
        if (grey != null && EngineEffectsInterface.GetMemoryLevel() != 0)
        {
            grey.Enabled = true;
            grey.BlendAmount = 1f;
        }
        StartTask(LoadTarget());
        AutoHideChaHandler.Instance.OnChangeScene();
    }

    IEnumerator LoadTarget()
    {
        StartProgress(ChangeSceneStepEnum.UnLoadPreviewSceneResource);
        ChangeSceneUnloadAsset(nextSceneID == 0);
        ShowTip();
        CollectScriptsIfAsked(nextSceneID);
        if (nextSceneID != 0)
        {
            BundleManager.ReleaseLoginBundle();
            yield return AssetStore.ReleaseUnused();
        }
        yield return RunToEnd(BundleManager.LoadUI(UIInfo.JoyStickRoot, null, null, null, false));
        yield return RunToEnd(BundleManager.LoadMainUI());
        HeadInfoManager.OnChangeScene();
        if (!HeadInfoManager.hasLoadItem && HeadInfoManager.HeadInfoPrefab == null) yield return RunToEnd(LoadPlate());
        SetProgress(ChangeSceneStepEnum.UnLoadPreviewSceneResource);
        yield return RunToEnd(BundleManager.LoadSceneBundle(TableManager.GetSceneInfoByID(nextSceneID, 0)?.FileName ?? "", LoadSceneFinish));
    }

    /// <summary>
    /// Runs a load to the end, even if another scene change closes this window. Otherwise, other code that needs the same bundle would wait forever.
    /// </summary>
    static TaskHandle RunToEnd(IEnumerator load) => GameManager.gameManager.StartTask(load);

    static IEnumerator LoadPlate()
    {
        HeadInfoManager.hasLoadItem = true;
        yield return BundleManager.LoadUI(UIInfo.HeadInfoItem, static (_, template, _, _) => HeadInfoManager.TakeTemplate(template), null, null, false);
    }

    /// <summary>Shows a random tip. The last row of the table is never chosen.</summary>
    void ShowTip()
    {
        if (tipLabel == null) return;
        var row = Dice.Range(1, TableManager.GetLoadingTips().Count);
        if (TableManager.GetLoadingTipsByID(row, 0) is { } tip) tipLabel.Text = tip.Tips;
    }

    static void CollectScriptsIfAsked(int sceneId)
    {
        if (TableManager.GetConfigForClientAndServerByID(64, 0) is not { } limit || Device.Memory <= limit.Value) return;
        if (Scripts.Call("IsNeedCallGC", sceneId) is [IConvertible answer, ..] && answer.ToInt32(null) != 0) LuaManager.GetInstance().LuaGC();
    }

    void LoadSceneFinish(string? sceneName, Bundle? bundle)
    {
        if (change != changeCount)
        {
            if (bundle != null) bundle.Close(true);
            return;
        }
        if (string.IsNullOrEmpty(sceneName) || bundle == null)
        {
            DebugLogger.LogError("load scene fail");
            ReturnAfterFailure();
            return;
        }
        m_lastSceneBundle = bundle;
        nextSceneName = sceneName;
        StartProgress(ChangeSceneStepEnum.PreLoadSceneMapData);
        SceneMng.Instance.InitSceneMapData(nextSceneID);
        SetProgress(ChangeSceneStepEnum.PreLoadSceneMapData);
        StartProgress(ChangeSceneStepEnum.PreLoadTargetSceneResource);
        if (BundlePreLoadManager.Instance.PreLoadBundle_ChangeSceneType(nextSceneID))
        {
            if (slider != null) slider.CurSpeed *= 0.5f;
            bhasCallPreLoadAsset = true;
        }
        else
        {
            StartSceneFile();
        }
    }

    public override void OnFixedStep()
    {
        if (bhasCallPreLoadAsset && !bhasPreLoadComplete && HasPreloaded())
        {
            if (slider != null) slider.CurSpeed *= 2f;
            bhasPreLoadComplete = true;
            StartSceneFile();
        }
        if (m_curAsync is not { } loading) return;
        if (fader != null) fader.SetNextProgress(loading.Progress);
        if (loading.AllowActivation || loading.Progress < ActivationProgress) return;
        loading.AllowActivation = true;
        SetProgress(ChangeSceneStepEnum.ShowTargetScene);
        KRTelePortPoint.DealPortalSounds();
    }

    bool HasPreloaded()
    {
        if (BundlePreLoadManager.Instance.HasLoadComplete()) return true;
        preloadTime += Clock.FixedDelta;
        if (preloadTime < LongestPreload) return false;
        DebugLogger.LogError($"Some preloaded characters of scene {nextSceneID} are still loading. The scene is opened without them.");
        return true;
    }

    void StartSceneFile()
    {
        SetProgress(ChangeSceneStepEnum.PreLoadTargetSceneResource);
        StartProgress(ChangeSceneStepEnum.LoadTargetSceneFile);
        // Started on the game manager, because the task must continue after the loading scene has ended.
        if (!string.IsNullOrEmpty(nextSceneName)) GameManager.gameManager.StartTask(LoadSceneFile(nextSceneName));
    }

    IEnumerator LoadSceneFile(string sceneName)
    {
        if (change != changeCount) yield break;
        GameManager.gameManager.RunningScene = nextSceneID;
        var loading = Scenes.LoadAsync(sceneName);
        loading.AllowActivation = false;
        m_curAsync = loading;
        if (loadingSceneCount == 1) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.EnterSceneEnd);
        yield return loading;
        if (loading.Scene is null && change == changeCount) ReturnAfterFailure();
    }

    public override void OnFrameEnd()
    {
        if (grey != null && slider != null) grey.BlendAmount = 1f - MathF.Min(2f * slider.m_curProgressValue, 1f);
    }

    public override void OnDestroyed()
    {
        if (slider != null) slider.SetProgress(1f, true);
        if (fader != null) fader.SetProgress(1f);
        m_curAsync = null;
        if (change == changeCount)
        {
            bhasPreLoadComplete = false;
            CloseSceneBundle();
        }
        m_UICamera.SetShown(true);
    }

    void SetProgress(ChangeSceneStepEnum step)
    {
        if (slider != null) slider.SetProgress((int)step / 100f, true);
    }

    void StartProgress(ChangeSceneStepEnum step)
    {
        if (slider != null) slider.SetNextProgress((int)step / 100f);
    }
}
