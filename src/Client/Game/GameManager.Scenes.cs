using System.Collections;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>Marks an object of scenes; it does nothing.</summary>
public class Restart : Component;

// Changes of scene while the game runs, and the end.
public partial class GameManager
{
    const int TutorialScene = (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE;
    const int LocalCopy = 1, MirrorCopy = 2;
    const float WaterSeconds = 5f;

    /// <summary>From this warning on, pooled effects and lists are let go.</summary>
    const int SeriousMemoryWarning = 40;

    /// <summary>Called after every change of scene.</summary>
    public void OnChangeScene(int iCurSceneID)
    {
        TickToAutoShowPlayerModel_LastTickTime = -1f;
        isChangeSceneFrame = true;
        var bar = SkillBarLogic.Instance();
        if (bar != null) bar.ResetQiBaoButton();
    }

    /// <summary>Sets up the level again for a scene that uses the same file, without loading it.</summary>
    public void ReloadLevelWithoutReloadScn(int iCurSceneID)
    {
        var scene = TableManager.GetSceneInfoByID(iCurSceneID, 0);
        if (scene == null && iCurSceneID > 0) return;
        CloseUIBeforeEnterJingXiang();
        if (iCurSceneID == 1 && scene != null) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.EnterJuejiScene);
        if (scene is { LocalCopyScn: MirrorCopy }) ShowWater();
        ClientNetMng.GetInstance().SetLoadingScn(true);
        var characters = m_ActiveScene.ClientChaRoot;
        var model = characters != null ? characters.Transform.Find("MainPlayerFakeModel") : null;
        if (model != null) Destroy(model.Object);
        Destroy(SceneObject.Find("MainPlayerShadowProjector"));
        ObjManager.Instance.RemoveAllObj();
        if (m_SoundManager != null) m_SoundManager.StopAllSoundEffect();
        AssetStore.ReleaseUnused();
        StartTask(ReStartThisLevel());
    }

    /// <summary>Lets the picture waver as through water, on the way into or out of a mirrored scene.</summary>
    public static void ShowWater()
    {
        var camera = MainCameraControl.Instance();
        if (camera == null || DramaAnimManager.isPlayingCutscene) return;
        if (EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ScreenWaterWaveEnable) <= 0) return;
        camera.EnableWaterEffect();
        camera.SetWaterEffect(WaterSeconds);
    }

    IEnumerator ReStartThisLevel()
    {
        yield return Wait.FrameEnd;
        if (m_SceneLogic != null)
        {
            m_SceneLogic.ResetInit(false);
        }
        else
        {
            DebugLogger.LogError("ReStartThisLevel sceneLogic is null, will not call resetinit function");
            // Only a scene logic lets packets through again: load the scene in full, which brings one.
            ClientNetMng.EnterScene(m_RunningScene);
        }
        m_isLevelRestartOk = true;
    }

    public void CloseUIBeforeEnterJingXiang() => Close(UIInfo.ArenaUI, UIInfo.HouGongGao, UIInfo.SceneMapRoot, UIInfo.WorldMapWindow,
        UIInfo.WorldMapMessageWindow, UIInfo.ChangeLineUI, UIInfo.CameraUI);

    public void CloseUIAfterExitJingXiang() => Close(UIInfo.SkillPlayerGuide, UIInfo.NewPlayerMainUI, UIInfo.ArenaUI, UIInfo.CameraUI);

    static void Close(params ReadOnlySpan<UIPathData> windows)
    {
        foreach (var window in windows) UIManager.CloseUI(window);
    }

    /// <summary>Decides from the running scene who moves its world.</summary>
    public void ValidClientNetType()
    {
        if (TableManager.GetSceneInfoByID(m_RunningScene, 0) is not { } scene) return;
        ClientNetType = scene.LocalCopyScn != LocalCopy ? GlobalDefine.ClientNetConnectType.OnLine
            : scene.Id == TutorialScene ? GlobalDefine.ClientNetConnectType.Client_Local
            : GlobalDefine.ClientNetConnectType.HalfOnLine;
    }

    public void OnLowMemoryWarning(int level)
    {
        if (level < SeriousMemoryWarning || m_EffectManager == null) return;
        m_EffectManager.RemoveAllEffectFromPool(false);
        ListPool.Instance.Clear();
    }

    public void CleanAllNotification() => StartTask(LocalPushNotification.IOSCleanNotification());

    public override void OnDestroyed()
    {
        // A second one that gave way never owned any of this.
        if (!ReferenceEquals(gameManager, this)) return;
        CustomTick<KitRect>.UIRectInstace.ClearAllScript();
        ListPool.Instance.Clear();
        m_ObjPool?.Destroy();
    }

    static void Forget()
    {
        TableManager.Reset();
        TableManager.Host = null;
        TableManager.bHasCopyTableToPersistentFolder = false;
        MessagePools.Install(null);
        m_ShaderForStealth = null;
        IsLoadInThread = true;
    }
}
