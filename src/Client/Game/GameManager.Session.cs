using Engine;
using Games.KRReward;

// Switching between logins and characters. Services, pools, tables and scripts are kept, and the data of the login is cleared.
public partial class GameManager
{
    const int LoginScene = 0;
    const int LoginMusic = 1, RoleChoiceMusic = 268;
    const int LoginPort = 3100;

    /// <summary>Returns to the login screen and closes the connection.</summary>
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

    /// <summary>Returns to character selection, logging in again with the same account. The login scene shows the result of the login.</summary>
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

    /// <summary>Clears the data of the current login, including received packets that have not been handled yet.</summary>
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

    /// <summary>Clears the data of the previous character. Called when a character is selected.</summary>
    public void PlayerStateChange()
    {
        m_PlayerDataPool.CleanUp();
        isSDKGameStart = false;
        PushNotification.ClearPushNotificationInfo();
    }
}
