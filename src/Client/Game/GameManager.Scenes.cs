using System.Collections;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A marker for objects in scenes. It has no behaviour.</summary>
public class Restart : Component;

// Scene changes in the running game, memory warnings and shutdown.
public partial class GameManager
{
    const int TutorialScene = (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE;
    const int LocalCopy = 1, MirrorCopy = 2;
    const float WaterSeconds = 5f;

    /// <summary>Pooled effects and lists are released at this warning level and above.</summary>
    const int SeriousMemoryWarning = 40;

    public void OnChangeScene(int iCurSceneID)
    {
        TickToAutoShowPlayerModel_LastTickTime = -1f;
        isChangeSceneFrame = true;
        var bar = SkillBarLogic.Instance();
        if (bar != null) bar.ResetQiBaoButton();
    }

    /// <summary>Sets up the level again for a scene that uses the same file, without loading the file again.</summary>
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

    /// <summary>Distorts the image as if seen through water. Used when entering or leaving a mirrored scene.</summary>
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
            // Packets are not processed until there is a SceneLogic, so reload the whole scene, which creates one.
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

    /// <summary>Sets whether the server, the client or both simulate the current scene.</summary>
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
        // The pools belong to the first instance, so a duplicate must not clear them when it is destroyed.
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
