using System.Collections;
using Engine;
using GCGame.Table;
using static UserBehaviorDefine;

public partial class LoadingWindow
{
    const int Login = 0, Loading = -1, Tutorial = 14, LoadingScenes = 5;

    /// <summary>Incremented at each scene change. Tasks that belong to an earlier change stop.</summary>
    static int changeCount;
    /// <summary>The ID of the previous scene. It changes to that of the current scene once the player's character has appeared.</summary>
    public static int oldSceneID = -1;

    static int nextSceneID = -1, loadingSceneCount;
    static string nextSceneName = "";
    static bool bhasCallPreLoadAsset, bhasPreLoadComplete;
    static Bundle? m_lastSceneBundle;
    static SceneObject? m_UICamera;

    static LoadingWindow() => GameStatics.EndWithGame(static () =>
    {
        changeCount = loadingSceneCount = 0;
        oldSceneID = nextSceneID = -1;
        nextSceneName = "";
        bhasCallPreLoadAsset = bhasPreLoadComplete = false;
        (m_lastSceneBundle, m_UICamera) = (null, null);
    });

    /// <summary>The scene that was requested last.</summary>
    public static int NextSceneID => nextSceneID;

    /// <summary>Starts a scene change. Scene 0 is the login.</summary>
    public static void LoadScene(int iSceneID)
    {
        changeCount++;
        CloseSceneBundle();
        UIPathData[] fullScreen = [UIInfo.ArenaUI, UIInfo.HouGongGao, UIInfo.SceneMapRoot, UIInfo.WorldMapWindow, UIInfo.WorldMapMessageWindow,
            UIInfo.ChangeLineUI, UIInfo.CameraUI];
        foreach (var window in fullScreen) UIManager.CloseUI(window);

        var game = GameManager.gameManager;
        ValidGameQualityByChangeScene(game.RunningScene, iSceneID);
        if (iSceneID != Login) GoToGameScene(game, iSceneID);
        else GoToLogin(game);
        if (TableManager.GetSceneInfoByID(iSceneID, 0) is { } scene && game.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(scene.LoadingSounds, 1f);
    }

    /// <summary>Applies the player's graphics quality when the player enters the world. The login and the tutorial use the highest quality.</summary>
    public static void ValidGameQualityByChangeScene(int from, int to)
    {
        if (to > Login && to != Tutorial && from is Tutorial or <= Login) EngineEffectsInterface.ValidSavedQualityToRunTimeData();
    }

    static void GoToGameScene(GameManager game, int sceneId)
    {
        if (++loadingSceneCount == 1) SDKCallback.Instance().gameEvent(EnumIndex.EnterSceneStart);
        bhasCallPreLoadAsset = bhasPreLoadComplete = false;
        game.RunningScene = Loading;
        nextSceneID = sceneId;
        Scenes.Load("LoadingScene_" + Dice.Range(1, LoadingScenes + 1));
        ObjManager.Instance.OnLeaveSceneAndGoGameScene();
    }

    static void GoToLogin(GameManager game)
    {
        if (UIManager.Instance.Lives(out var windows))
        {
            windows.ReleaseAllCacheUI();
            DestroyNow(windows.Object);
        }
        BundlePreLoadManager.Instance.ReleaseBundle_ReturnToLoginType();
        ChangeSceneUnloadAsset(true);
        BundleManager.ReturnLoginUIBundleHandle();
        game.RunningScene = Login;
        ObjManager.Instance.OnLeaveSceneAndGoLoginScene();
        Scenes.Load("Login");
    }

    /// <summary>Returns to the login screen and shows an error, because the scene could not be loaded.</summary>
    static void ReturnAfterFailure()
    {
        var network = ClientNetMng.GetInstance();
        if (network != null) network.SetLoadingScn(false);
        GameManager.gameManager.ReLogin();
        GameManager.gameManager.StartTask(ShowFailure());
    }

    /// <summary>Shows the error once the login's windows have been created. Those of the old scene no longer exist.</summary>
    static IEnumerator ShowFailure()
    {
        var told = changeCount;
        while (UIManager.Instance == null && told == changeCount) yield return Wait.Frame;
        if (told == changeCount) MessageBoxLogic.OpenOKBox("This area could not be loaded. Please log in again.", "", null, MessageBoxLogic.PASSWORD.SERVER);
    }

    static void CloseSceneBundle()
    {
        if (m_lastSceneBundle != null) m_lastSceneBundle.Close(false);
        m_lastSceneBundle = null;
    }

    static void ChangeSceneUnloadAsset(bool isNextLogin)
    {
        if ((isNextLogin || EngineEffectsInterface.GetMemoryLevel() == 0) && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.OnChangeScene();
        EngineEffectsInterface.CloseScene();
        BundlePreLoadManager.Instance.ReleaseBundle_ChangeSceneType();
        BundleManager.ReleaseSingleBundle();
        BundleManager.CleanBundleLoadQueue();
        BundleManager.ChangSceneReleaseUIBundle();
        BundleManager.ClearSyncLoadTextureCache();
    }
}
