/*
 * Runs the life of a scene from waking to its regular updates. OnWake makes sure that a
 * GameManager exists, registers this component with it and calls ResetInit, which rebuilds
 * navigation, clears what the last scene left on the map and starts the entry sequence. OnStart
 * then begins the music and sends a ping, while OnFrame and OnFixedStep advance pathfinding and
 * the copies of the server's time. The static properties read through GameManager, so they can be
 * used only once it exists.
 */
using Engine;
using Games.GlobeDefine;
using GCGame.Table;

namespace Games.Scene;

/// <summary>Completes the change to its scene, then controls everything that concerns the scene as a whole.</summary>
public partial class SceneLogic : Component
{
    const int Login = 0, Loading = -1;

    /// <summary>Whether models have shadows below them. Set in the scene.</summary>
    public bool useShadow = true;

    SceneObject? monsterGenerator;
    /// <summary>
    /// False means that focus was lost and the HouGongGao window is still to be closed. OnFixedStep
    /// does that and sets it back to true.
    /// </summary>
    bool isFouse = true;

    static int RunningScene => GameManager.gameManager.RunningScene;
    static GlobalDefine.SCENE_DEFINE Place => (GlobalDefine.SCENE_DEFINE)RunningScene;
    static bool InGameScene => RunningScene is not (Login or Loading);
    static SceneMng Map => SceneMng.Instance;

    public override void OnWake()
    {
        if (GameManager.gameManager == null)
        {
            AssetStore.ClearCache();
            SceneObject.Copy(BuiltIn.Load("Prefab/Logic/GameManager"), name: "GameManagerObject");
        }
        AddHelper("AndroidHelper");
        // Copying the template is expected to set GameManager.gameManager. If that has not
        // happened, nothing below can run.
        if (GameManager.gameManager == null)
        {
            DebugLogger.LogError("Cannot start the game because the game manager's template is missing.");
            return;
        }
        // Must come before ResetInit, which can complete the entry at once, and the completion
        // finds the camera setup through this property.
        GameManager.gameManager.SceneLogic = this;
        ResetInit(true);
        DebugHelper.CreateDebugHelper();
        GameManager.gameManager.ActiveScene.Init();
        BundlePreLoadManager.Instance.OnEnterScenToInitSceneNpcObjPos();
    }

    /// <summary>Creates a helper object, if there is a template for it.</summary>
    static void AddHelper(string name)
    {
        if (SceneObject.Find(name) == null && BuiltIn.Load("Prefab/Logic/" + name).Lives(out var template)) SceneObject.Copy(template, name: name);
    }

    /// <summary>Resets all managers for the start of a scene. <paramref name="bChangeScene"/> is false if the same scene file is used again.</summary>
    public void ResetInit(bool bChangeScene)
    {
        var game = GameManager.gameManager;
        game.RunningScnFrameNumber = 0;
        game.ActiveScene.PreInit();
        AIToolkit.GameTimer.instance.Init();
        Recreate<AIToolkit.GameUpdater>();
        if (!bChangeScene) Map.InitSceneMapData(RunningScene);
        Map.DeleteAllDynamicBlock();
        Map.DeleteAllSafePlace();
        // Each removed unit and group is also stored for reuse, so no skill from the previous
        // scene goes on running in this one.
        Map.RemoveAllMethodUnit();
        Map.RemoveAllMethodMainGroup();
        // A map without width has nothing to navigate, so the existing Navigation component is
        // then left alone.
        if (Map.MapWidth > 0)
        {
            Navigation.GameEnd();
            Recreate<Navigation>();
        }
        if (RunningScene > 0 && TableManager.GetSceneInfoByID(RunningScene, 0) is { } scene) SetUpPlay(game, scene);
        if (UIJoyStick.Instance.Lives(out var joystick)) joystick.HideWayMarker();
        // Has to precede the entry handling below, because InitMainCameraPositionForEnterScene
        // sets up following only if the camera already has this control.
        if (Camera.Main.Lives(out var camera) && camera.Get<MainCameraControl>() == null) camera.Object.Add<MainCameraControl>();
        if (RunningScene > 0) ResetWindows();
        ClientCI.bFindPathClientOnly = ClientCI.bWaitingServerPosition = false;
        // Chooses the reason that the next call acts on, so the two must stay in this order.
        JugeNeedDelayEnterScene(RunningScene);
        // This returns while an entry animation is still playing, so the steps below do not wait
        // for its end.
        HandleLogicBeforEnterLogicScene();
        if (RunningScene > 0)
        {
            KRTelePortPoint.InitTeleports(RunningScene);
            KRQingGongPoint.InitTeleports(RunningScene);
        }
        UIEventDefaultHandler.OnLoadNewScene();
        ClientCI.GetClientCI()?.DestroyScreenFlash();
    }

    void Recreate<T>() where T : Component, new()
    {
        // The old component is destroyed immediately, before its replacement is added, so that the
        // two do not exist side by side.
        if (Get<T>().Lives(out var old)) DestroyNow(old);
        Object.Add<T>();
    }

    /// <summary>Applies the scene's rules. In scenes that the client simulates itself, it also creates the monsters.</summary>
    void SetUpPlay(GameManager game, Tab_SceneInfo scene)
    {
        // When the scene restarts in place, this component lives on, and without this step its old
        // generator would remain beside the new one.
        if (monsterGenerator != null) Destroy(monsterGenerator);
        monsterGenerator = null;
        // Called before ClientNetType is read, because the type decides whether this client
        // creates the monsters.
        game.ValidClientNetType();
        if (game.ClientNetType != GlobalDefine.ClientNetConnectType.OnLine)
        {
            monsterGenerator = new SceneObject("MonsterGenerator");
            monsterGenerator.Add<MonsterGenerator>().Init(RunningScene);
        }
        Map.iScnPKMode = scene.ScenePkMode;
    }

    static void ResetWindows()
    {
        Scripts.Call("NeedCloseModuleUI");
        foreach (var window in (UIPathData[])[UIInfo.TargetFrameRoot, UIInfo.MultiBloodBar, UIInfo.MissionInfoController, UIInfo.HouGongGao]) UIManager.CloseUI(window);
        Scripts.Call("NeedUpdateModuleData");
    }

    public override void OnStart()
    {
        EngineEffectsInterface.OpenNewScene();
        UIEventDefaultHandler.OnLoadNewScene();
        // The login scene gets neither music nor a ping. The loading state skips only the
        // billboard buffer.
        if (RunningScene == Login) return;
        if (RunningScene != Loading) GPUBillboardBuffer.Init();
        PlaySceneMusic();
        var ping = CG_PING.Take();
        ping.SetNoparam(1);
        ping.SendPacket();
    }

    public override void OnFrame()
    {
        if (GameManager.gameManager == null) return;
        if (InGameScene)
        {
            GPUBillboardBuffer.Update();
            EngineEffectsInterface.UpdateLogic();
        }
        // With a separate pathfinding thread, neither the navigation tick nor the frame number is
        // advanced here.
        if (GameManager.gameManager.bUsePathFinderThread) return;
        Navigation.UpdateTick(Clock.Delta);
        GameManager.gameManager.RunningScnFrameNumber++;
    }

    public override void OnFixedStep()
    {
        if (GameManager.gameManager == null) return;
        var guild = GameManager.gameManager.TongMgr;
        // FixedDelta is in seconds: a step of 0.02 adds 20 milliseconds here, but 0.02 to the
        // timer's stamp below.
        if (guild != null) guild.Servertime = guild.Servertime.AddMilliseconds(Clock.FixedDelta * 1000f);
        AIToolkit.GameTimer.instance.ServerTimeStamp += Clock.FixedDelta;
        // If the window is not showing, the flag stays false, so the window is closed when it next
        // appears.
        if (isFouse || !UIManager.Instance.Lives(out var windows) || !windows.IsUIShow(UIInfo.HouGongGao)) return;
        DebugLogger.Log("*************isFouse*************");
        UIManager.CloseUI(UIInfo.HouGongGao);
        isFouse = true;
    }

    public override void OnFocus(bool focused)
    {
        // Regaining focus does not reset the flag; only OnFixedStep does. In the RealOpen state,
        // losing focus leaves the window open.
        if (focused || HouGongGaoActivityWatcher.isRealOpen == HouGongGaoOpenState.RealOpen) return;
        isFouse = false;
        DebugLogger.Log("*************isFouse*************" + isFouse);
    }

    public override void OnPause(bool paused)
    {
        if (GlobeVar.s_FirstInitGame) return;
        if (!paused)
        {
            LocalPushNotification.CleanAllNotification();
            return;
        }
        // Runs only on pausing. Resuming takes the branch above, which clears the notifications.
        Scripts.Call("LoadPushNotifications");
        var player = ObjManager.Instance.PlayerCha;
        if (player != null) player.StopRun();
    }
}
