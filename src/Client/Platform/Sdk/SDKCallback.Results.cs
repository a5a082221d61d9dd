/*
 * Decides what happens after each platform reply. Route picks a handler by result code, and the
 * login, logout and shop handlers are in the other parts of this class. Startup takes two steps:
 * InitCallback stores the outcome and starts the splash screen, then SplashScreenEnd acts on it
 * and goes on to the version check or the request for the server's address. Permission replies
 * depend on m_moduleType, which tells which feature the permission was for.
 */
using System.Text.Json.Nodes;
using Engine;
using TvSdk;

// Handles the platform's replies by result code.
public partial class SDKCallback
{
    /// <summary>
    /// Compared with the names in the platform's replies, so they must match Android's permission
    /// names exactly.
    /// </summary>
    const string Camera = "android.permission.CAMERA", Microphone = "android.permission.RECORD_AUDIO", Overlay = "android.permission.SYSTEM_ALERT_WINDOW";

    void Route(int code, string message, JsonObject result, string json)
    {
        switch (code)
        {
            case ResultCode.PAY_SUCCESS or ResultCode.PAY_FAILED or ResultCode.PAY_CANCEL:
                PayCallback(code, result);
                break;
            // This range and the next rely on the numeric order of the codes. A code added between
            // the two ends would also go to OnCode.
            case >= ResultCode.PAY_GET_QR_SUCCESS and <= ResultCode.PAY_QR_ERROR:
                OnCode(code, result, ResultCode.PAY_GET_QR_SUCCESS, UIInfo.PCPayScanUI, "UIPCPayScan.SetData");
                break;
            case >= ResultCode.LOGIN_GET_QR_SUCCESS and <= ResultCode.LOGIN_QR_ERROR:
                OnCode(code, result, ResultCode.LOGIN_GET_QR_SUCCESS, UIInfo.PCLoginScanUI, "UIPCLoginScan.SetData");
                break;
            case ResultCode.LOGOUT:
                LoginOutCallback(code, message);
                break;
            case ResultCode.LOGIN_SUCCESS or ResultCode.LOGIN_FAILED or ResultCode.LOGIN_CANCEL:
                LoginCallback(code, message, result);
                break;
            case ResultCode.INIT_SUCCESS or ResultCode.INIT_FAILED:
                InitCallback(code, message, json);
                break;
            case ResultCode.EXIT_GAME:
                Game.killGame();
                break;
            case ResultCode.EXIT_GAME_DIALOG:
                PhoneCalls.Static(PLATFORM_CLASS, "processKeyDown");
                break;
            case ResultCode.SWITCH_USER_SUCCESS or ResultCode.SWITCH_USER_FAILED:
                SwitchUserCallback(code, message, result);
                break;
            case ResultCode.GOODS_SUCCESS or ResultCode.GOODS_FAILED:
                GetGoodsListCallBack(code, message, result);
                break;
            case ResultCode.HOST_SUCCESS:
                OnHost(result);
                break;
            case ResultCode.HOST_FAILED:
                OnHostFailed(message);
                break;
            case ResultCode.AUTH_SUCCESS or ResultCode.PLUGIN_RESULT:
                Log.Info(Masked(json));
                break;
            case ResultCode.PERMISSION_SUCCESS or ResultCode.PERMISSION_SUCCESS_PART:
                // After a partial success, only the permissions listed as granted start their
                // feature.
                foreach (var permission in Permissions(result, "grantedJson")) OnGranted(permission);
                break;
            case ResultCode.PERMISSION_FAILED:
                // Show the message a second time if the camera permission is among those denied.
                foreach (var permission in Permissions(result, "denied"))
                    if (permission == Camera) Game.showToast(message);
                Game.showToast(message);
                break;
            case ResultCode.PERMISSION_FAILED_ISFOREVER:
                Game.showToast(message);
                break;
            case ResultCode.PERMISSION_FAILED_CANCEL:
                Game.showToast(message);
                // Closes the window only if the request was for the overlay permission and that
                // permission is among those denied.
                if (m_moduleType == ModuleType.SystemAlertWindow && Permissions(result, "deniedJson").Contains(Overlay)) CloseShown(UIInfo.HouGongGao);
                break;
            case ResultCode.SHAREFACEBOOK_SUCCESS or ResultCode.SHAREFACEBOOKPICTURE_SUCCESS:
                GameManager.ShareManager.ShareResult(0);
                break;
            case ResultCode.SHAREFACEBOOK_FAILED or ResultCode.SHAREFACEBOOKPICTURE_FAILED:
                GameManager.ShareManager.ShareResult(1);
                break;
            default:
                Log.Error(message);
                break;
        }
    }

    /// <summary>
    /// Stores the outcome without judging it, since SplashScreenEnd reports success or failure. The
    /// fields must be set before SplashScreen is called, because SplashScreenEnd reads them.
    /// </summary>
    void InitCallback(int code, string message, string json)
    {
        (m_InitJsonParam, m_InitMessage, m_InitSuccess) = (json, message, code == ResultCode.INIT_SUCCESS);
        if (LoginUILogic.Instance().Lives(out var login)) login.SplashScreen();
    }

    public void SplashScreenEnd()
    {
        Log.Info("---------------Sdk Init Result:" + m_InitMessage);
        var login = LoginUILogic.Instance();
        if (!m_InitSuccess)
        {
            Log.Error("-------------DoInitCallback Sdk Init Fail!");
            if (login != null) login.TVSDKInitFailedUI(PlatformFailedText);
            return;
        }
        Log.Info("---------------Sdk Init Suc!");
        // Set even if the login screen is gone. DoLogin later replaces it with the channel ID from
        // the login reply.
        m_ChannelId = PlatformGame.config().channelId();
        if (login == null) return;
        login.SDKInitSucc();
        // Login by QR code goes straight to the version check here, without requesting the
        // server's address.
        if (GCGame.Utils.IsScanLogin()) login.StartCheckAppVersion();
        else login.SDKGetHost();
    }

    static void OnHost(JsonObject result)
    {
        var login = LoginUILogic.Instance();
        var status = Data(result, "status").GetValue<int>();
        // A status of -1 means that the reply carries a message to show instead of an address, so
        // serverRegionData stays unchanged.
        if (status == -1)
        {
            if (login != null) login.TVSDKMessageUI(DataText(result, "desp"));
            return;
        }
        // Stored before SDKGetHostCallback, so that the login screen continues with the new
        // address data.
        LoginData.serverRegionData = new LoginData.ServerRegionData(DataText(result, "host"), DataText(result, "port"), status, DataText(result, "resource_url"),
            DataText(result, "serverlist_url"));
        if (login != null) login.SDKGetHostCallback();
    }

    /// <summary>
    /// Called when the server's address could not be requested. Tries again after each of the first three failures, and shows an error from the third
    /// one on.
    /// </summary>
    void OnHostFailed(string message)
    {
        var login = LoginUILogic.Instance();
        // The counter holds the retries left. Starting from 3, the first two failures retry
        // silently and leave 2 and 1. The third retries, reaches 0 and goes on to the error. A
        // fourth skips this block and only shows the error. The counter also drops if there is no
        // login screen to retry with.
        if (nTryGetHostTime >= 1)
        {
            if (login != null) login.SDKGetHost();
            if (--nTryGetHostTime > 0) return;
        }
        Game.showToast(message);
        if (login != null) login.TVSDKGetHostFailedUI(PlatformFailedText);
    }

    /// <summary>Handles QR codes for login and payment. The result codes of both have the same order.</summary>
    static void OnCode(int code, JsonObject result, int first, UIPathData window, string function)
    {
        // Subtracting the first code of the group gives the same steps for login and payment: 0 is
        // a new QR code, 2 closes the login window, 3 is an expired code, and anything from 4 on
        // is an error.
        switch (code - first)
        {
            case 0:
                var data = result["data"]?.ToString() ?? "";
                // An open window gets the new code directly. Otherwise the script call is passed
                // to ShowUI as a callback, so that it does not run before there is a window to
                // fill.
                if (IsShown(window)) Scripts.Call(function, code, data);
                else UIManager.ShowUI(window, (_, _) => Scripts.Call(function, code, data));
                break;
            case 1:
                break;
            case 2:
                // Only the login window is closed here. For a payment, this step changes nothing.
                if (first == ResultCode.LOGIN_GET_QR_SUCCESS) CloseShown(window);
                break;
            case 3:
                // The script function gets no data argument this time, so it must accept a call
                // with the code alone.
                if (IsShown(window)) Scripts.Call(function, code);
                Game.showToast(Captions.Of("二維碼已過期，請刷新后重新掃描"));
                break;
            default:
                Game.showToast(Captions.Of("二維碼錯誤，請刷新后重新掃描"));
                break;
        }
    }

    void OnGranted(string permission)
    {
        Log.Info("***********permission******" + permission);
        // Both values must match. A microphone grant while m_moduleType is LoginCamera, for
        // example, is logged and then ignored.
        switch (permission, m_moduleType)
        {
            case (Camera, ModuleType.LoginCamera): Scan(); break;
            case (Camera, ModuleType.SystemCamera): ScanInGame(); break;
            case (Camera, ModuleType.PersonalSpaceMainCamera): Scripts.Call("GlobalFunction.PersonalSpaceMainUITakePhoto"); break;
            case (Camera, ModuleType.PersonalSpaceMoodCamera): Scripts.Call("GlobalFunction.PersonalSpaceMoodUITakePhoto"); break;
            case (Microphone, ModuleType.PersonalSpaceVoice): Scripts.Call("GlobalFunction.PersonalSpaceVoiceFunc"); break;
            case (Microphone, ModuleType.ChatMainUIVoice) when LuaManager.GetInstance().Lives(out var scripts):
                // The script's own table is passed as the argument, as the function is called by
                // name and not on an object.
                scripts.CallFunction("ChatMainUILogic.UIVoicePanelFunc", [scripts.GetLuaTable("ChatMainUILogic")]);
                break;
        }
    }

    /// <summary>
    /// Gives an empty sequence if data is not an object or the key holds no array, so callers can
    /// loop without checks. A null entry becomes an empty text, which matches no permission.
    /// </summary>
    static IEnumerable<string> Permissions(JsonObject result, string key) =>
        (result["data"] as JsonObject)?[key] is JsonArray list ? list.Select(static entry => entry?.ToString() ?? "") : [];

    /// <summary>
    /// Also false if there is no UIManager, which lets CloseShown do nothing in that case.
    /// </summary>
    static bool IsShown(UIPathData window) => UIManager.Instance.Lives(out var windows) && windows.IsUIShow(window);

    static void CloseShown(UIPathData window)
    {
        if (IsShown(window)) UIManager.CloseUI(window);
    }
}
