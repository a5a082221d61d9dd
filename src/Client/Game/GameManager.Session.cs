using Engine;
using Games.KRReward;

// Leaving one login for the next. Services, pools, tables and scripts stay; the data of the login go.
public partial class GameManager
{
    const int LoginScene = 0;
    const int LoginMusic = 1, RoleChoiceMusic = 268;
    const int LoginPort = 3100;

    /// <summary>Back to the login window, over a new connection.</summary>
    public void ReLogin()
    {
        CleanUp();
        var net = ClientNetMng.GetInstance();
        if (net != null) net.OnApplicationQuit();
        ClientNetMng.EnterScene(LoginScene);
        LoginUILogic.LoginSelectType = LoginUILogic.LoginSelect.ReLogin;
        GCGame.Utils.PlaySceneMusic(LoginMusic);
        Scripts.Call("ReLogin");
    }

    /// <summary>Back to the choice of roles, with the account that is logged in. The login scene shows what the new login came to.</summary>
    public void ReChooseRole()
    {
        Scripts.Call("ReChooseRole");
        CleanUp();
        ClientNetMng.EnterScene(LoginScene);
        LoginUILogic.LoginSelectType = LoginUILogic.LoginSelect.RoleChoose;
        var address = PlayerPreferenceData.LastServerIP;
        if (address.Length > 0)
            ClientNetMng.SendLogin(PlayerPreferenceData.LastAccount, PlayerPreferenceData.LastPsw, address, LoginPort, AppVersion.GetServerVersion());
        GCGame.Utils.PlaySceneMusic(RoleChoiceMusic);
    }

    /// <summary>Clears the data of the login, with the records of it that still wait.</summary>
    public void CleanUp()
    {
        ClientNetRecvBuf.GetInstance().Clear();
        var group = ClientGroupManager.Instance;
        group.GroupUnitList.Clear();
        group.GroupMsgUnitList.Clear();
        m_TongMgr.ClearUp();
        ClientMailManager.Instance.m_List.Clear();
        RewardOnlieItemManager.Instance.Clear();
        AchievementDataManager.Instance = null;
        m_MissionManager?.ClearUpMissionData();
        if (m_PlayerDataPool != null) m_PlayerDataPool.IsInModelStory = false;
        Scripts.CallModule("MissionManager", "ClearUpMissionData");
        Scripts.CallModule("ArenaManager", "CleanUpArenaData");
        var net = ClientNetMng.GetInstance();
        if (net != null) net.clientCI?.ClearNeedFastUseItem();
        FastUseItemManager.ShowUI(false);
        ItemTipsManager.CloseUI();
        m_SearchManager.StopSearch();
        m_PlayerDataPool?.CleanUp();
        Navigation.GameEnd();
        GameStatics.ForgetLogin();
    }

    /// <summary>Another role was logged in.</summary>
    public void PlayerStateChange()
    {
        m_PlayerDataPool.CleanUp();
        isSDKGameStart = false;
        PushNotification.ClearPushNotificationInfo();
    }
}
