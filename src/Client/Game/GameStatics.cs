using Games.GlobeDefine;
using GCGame.Table;

/// <summary>
/// The game keeps much of its state for the life of the process. This forgets it, so that a second game in the same process
/// begins like the first one.
/// </summary>
public static class GameStatics
{
    /// <summary>Called when no game runs any more.</summary>
    public static void Forget()
    {
        Singletons.DropAll();
        UserConfigData.Forget();
        ClientSaveManager.Forget();
        PlayerPreferenceData.ForgetCaches();
        GCGame.Utils.SetTodaySigned(false);
        EngineEffectsInterface.Forget();
        ListPool.Instance.Clear();
        TableManager.Reset();
        TableManager.Host = null;
        MessagePools.Install(null);
        ClientNetMng.Forget();
        BundleManager.Forget();
        BundlePreLoadManager.Forget();
        UIManager.Forget();
        ClientCha.Forget();
        ClientCI.Forget();
        UIEventDefaultHandler.Forget();
        SoundManager.Forget();
        AdaptiveUILogic.Forget();
        HeadInfoManager.Forget();
        ZhuYaoYingDiLogic.Forget();
        ForgetLaunch();
        GlobeVar.s_FirstInitGame = true;
        GameManager.IsLoadInThread = true;
    }

    static void ForgetLaunch()
    {
        LoginUILogic.Forget();
        LoginData.Forget();
        LoginMessage.Forget();
        ServerTopWindow.Forget();
        UpdateHelper.Forget();
        UpdateTips.Forget();
        UpdateNoticeDataHodler.Forget();
        ClientVersion.Forget();
        SDKCallback.Forget();
        PlatformHelper.Forget();
        PlatformSettings.Forget();
        DeviceNative.DeviceNativeManager.Forget();
    }
}
