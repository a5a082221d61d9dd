using System.Collections;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>The first window of the game, with the selected server, the login and the list of all servers.</summary>
public class ServerChooseController : UIControllerBase<ServerChooseController>
{
    /// <summary>The windows in <see cref="UIControllerBase{T}.childWindows"/>.</summary>
    public enum Window { ServerTop = 0, ServerList = 1 }

    const int LoginMusic = 1, ConnectingText = 1003;
    const float ConnectPause = 3f, ConnectPatience = 20f;

    // Messages that request permission to use the camera.
    const int CameraTitle = 15432, CameraMessage = 15433, CameraSettings = 15434, CameraCancel = 15436;

    /// <summary>The address of the notices that explain why a server is closed. Each server has its own text file.</summary>
    public static string ServerNoticeAddress = "http://127.0.0.1:3180";

    public ServerTopWindow? m_ServerTopWindow;
    public SceneObject? m_ForceEnterTip, m_RegisterSDK, m_ScanObj, m_Account, m_Help;
    public Label? m_VersionString;

    float m_connnectTimer;
    bool m_bShowConnectResult;
    bool bHasReqToShowNotice;

    public override void OnWake()
    {
        SetInstance(this);
        m_Account.SetShown(true);
        m_Help.SetShown(true);
        m_ScanObj.SetShown(false);
        // The scan button is hidden, so move the others up to fill the gap.
        if (m_Help != null && m_Account != null) m_Help.Transform.LocalPosition = m_Account.Transform.LocalPosition;
        if (m_Account != null && m_ScanObj != null) m_Account.Transform.LocalPosition = m_ScanObj.Transform.LocalPosition;
    }

    public override void OnStart()
    {
        if (LuaManager.GetInstance().Lives(out var scripts)) scripts.CallFunction("ServerDataManager.SetServerData");
        SwitchWindow((int)Window.ServerTop);
        Utils.PlaySceneMusic(LoginMusic);
        m_VersionString.SetText(GameManager.AppVersion.GetVersionDescription());
        if (!LoginUILogic.Instance().Lives(out var login)) return;
        login.LoginSceneInit();
        login.ShowLoadingBar(false);
    }

    public override void OnEnabled() => m_connnectTimer = 0f;

    public override void OnFrame()
    {
        if (m_connnectTimer > 0f) m_connnectTimer -= Clock.Delta;
    }

    public void RepeatRequestServerList()
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.SDKGetHost();
    }

    public void EnterAccountScn()
    {
        if (LoginUILogic.Instance().Lives(out var login)) login.EnterAccount();
    }

    public void SelectServerListItem(LoginData.ServerListData entry)
    {
        SwitchWindow((int)Window.ServerTop);
        if (m_ServerTopWindow != null) m_ServerTopWindow.SetCurServerInfo(entry);
    }

    public void ShowForceEnterTip(bool show) => m_ForceEnterTip.SetShown(show);
    public void OnForceLogin() => ShowForceEnterTip(false);
    public void OnBtnLoginClick() => m_RegisterSDK.SetShown(false);

    /// <summary>Switches to another account. This cancels any login of the previous account that is still waiting.</summary>
    public void AccountBtnHandle()
    {
        ClientNetMng.OnClickCancelQueue();
        QueueUpUIMessageController.CloseQueueUpUI();
        SDKCallback.ForgetPurpose();
        TvSdk.PlatformGame.game().switchUser();
    }

    public void HelpBtnHandle() => TVSDK.Instance.ServiceCenter();

    /// <summary>Requests permission to use the camera. The scan starts when the platform confirms it.</summary>
    public void MobileScan() => Utils.PermissionRequestUtil(SDKCallback.ModuleType.LoginCamera, CameraTitle, CameraMessage, CameraCancel, CameraSettings, false,
        ["android.permission.CAMERA"]);

    public void NoticeBtnHandle()
    {
        if (bHasReqToShowNotice || !UIManager.Instance.Lives(out var windows) || windows.IsUILoading(UIInfo.UpdateNotice.name)
            || windows.IsUIShow(UIInfo.UpdateNotice)) return;
        bHasReqToShowNotice = true;
        StartTask(ShowNotice());
    }

    IEnumerator ShowNotice()
    {
        yield return UpdateNoticeDataHodler.LoadUpdateNoticeData();
        UIManager.ShowUI(UIInfo.UpdateNotice);
        bHasReqToShowNotice = false;
    }

    public void ConnectToServer(string ip, int port)
    {
        if (m_connnectTimer > 0f) return;
        m_bShowConnectResult = false;
        m_connnectTimer = ConnectPause;
        MessageBoxLogic.OpenWaitBox(ConnectingText, ConnectPatience, 0f, OnConnectTimeOut);
    }

    public void OnConnectTimeOut()
    {
        if (!m_bShowConnectResult)
        {
            m_bShowConnectResult = true;
            StartTask(RequestServerState(PlayerPreferenceData.LastServer));
        }
        Log.Warning("connect fail");
        m_connnectTimer = 0f;
    }

    public IEnumerator RequestServerState(int serverID)
    {
        using var request = new WebRequest("GET", DownloadHelper.AddTimestampToUrl($"{ServerNoticeAddress}/conf/notice/{serverID}.txt"));
        request.Send();
        yield return request;
        if (request.Error.Length == 0 && request.Text is not ("" or "None")) MessageBoxLogic.OpenOKBox(request.Text);
    }
}
