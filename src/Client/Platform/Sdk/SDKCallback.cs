using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using TvSdk;

/// <summary>Sends all requests to the account platform and handles its replies, which are JSON objects with "state_code", "message" and "data".</summary>
public partial class SDKCallback
{
    /// <summary>The feature that requested a permission.</summary>
    public enum ModuleType
    {
        UNKNOWN = 0, LoginCamera = 1, SystemCamera = 2, PersonalSpaceMainCamera = 3, PersonalSpaceMoodCamera = 4, SystemAlertWindow = 5, ChatMainUIVoice = 6,
        PersonalSpaceVoice = 7, ChatWindowVoice = 8,
    }

    public const string PLATFORM_CLASS = AndroidHelper.PLATFORM_CLASS;

    const int HostTries = 3, PlatformFailedText = 9547;

    static SDKCallback? m_instance;

    int nTryGetHostTime = HostTries;
    string? m_GameUID;
    string? m_Token;
    string m_Opcode = "", m_ChannelId = "", m_ValidateInfo = "";
    ModuleType m_moduleType;
    bool m_InitSuccess, isAskingForHost;

    /// <summary>The result of the platform's initialisation, kept until the splash screen ends.</summary>
    string m_InitJsonParam = "", m_InitMessage = "";

    public static SDKCallback Instance() => m_instance ??= new SDKCallback();

    static SDKCallback() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        (m_instance, LoginErrMsg) = (null, "");
        ForgetPurpose();
    }

    static GameInterface Game => PlatformGame.game();

    /// <summary>The account of the last login, which may have been in an earlier session.</summary>
    public string gameUID
    {
        get => string.IsNullOrEmpty(m_GameUID) ? m_GameUID = PlayerPreferenceData.LastAccount : m_GameUID;
        set => m_GameUID = value;
    }

    /// <summary>Null while the player is not logged in to the platform.</summary>
    public string? token { get => m_Token; set => m_Token = value; }
    public string opcode { get => m_Opcode; set => m_Opcode = value; }
    public string channelId { get => m_ChannelId; set => m_ChannelId = value; }
    public string validateInfo { get => m_ValidateInfo; set => m_ValidateInfo = value; }
    public ModuleType moduleType { get => m_moduleType; set => m_moduleType = value; }

    public bool IsInitSuccess() => m_InitSuccess;
    public bool isTokenNull() => m_Token is null;

    public void Init()
    {
        Log.Info("Sdkcallback Init!");
        nTryGetHostTime = HostTries;
        Game.initSDK(onResult);
    }

    public void GetHost()
    {
        isAskingForHost = true;
        ClientNetMng.EnsureServer();
        Game.getHost();
    }

    public void GetGoodsList() => Game.goodsData();
    public bool ApiAvailable(int type) => Game.apiAvailable(type);
    public void UserCenter() => Game.userCenter();
    public void ScanInGame() => Game.scan();
    public void OpenForum() => Game.channelExtend(PlatformGame.config().channelId(), "");
    public void ShareOversea(string jsonShareContent) => Game.shareOversea(jsonShareContent);
    public string GetDeiveId() => TVSDK.Instance.GetDeviceId();
    public string GetAppKey() => TVSDK.Instance.GetAppKey();
    public string GetAppVersionName() => TVSDK.Instance.GetAppVersionName();
    public bool IsSwitchLogOutApiAvailable() => true;
    public void LogCallback(string jsonParam) => Log.Info(Masked(jsonParam));
    public void OnOKUnconnect() => App.Quit();

    public void Exit()
    {
        if (m_InitSuccess) Game.exit();
    }

    public void permissionReRequest(ModuleType moduleType, string viewTitle, string viewMessage, string viewCancel, string viewSetting, bool constantRequest,
        string[] permissions)
    {
        m_moduleType = moduleType;
        Game.permissionReRequest(viewTitle, viewMessage, viewCancel, viewSetting, constantRequest, permissions);
    }

    public void gameEvent(UserBehaviorDefine.EnumIndex eventId) => Game.gameEvent(string.Create(CultureInfo.InvariantCulture, $"1{(int)eventId:D4}"));

    /// <summary>Reports an event by its name. Unknown names are reported as event 0.</summary>
    public void gameEventWithSymbol(string symbol) =>
        gameEvent(Array.Find(Enum.GetValues<UserBehaviorDefine.EnumIndex>(), value => value.ToString() == symbol));

    /// <summary>Handles a reply. One that is invalid or incomplete is logged and otherwise ignored.</summary>
    public void onResult(string jsonParam)
    {
        var code = 0;
        try
        {
            var result = JsonText.Read(jsonParam) as JsonObject ?? throw new FormatException("The reply is not a JSON object.");
            code = result["state_code"]?.GetValue<int>() ?? throw new FormatException("The reply has no state_code.");
            if (code is ResultCode.HOST_SUCCESS or ResultCode.HOST_FAILED) isAskingForHost = false;
            var message = result["message"]?.ToString() ?? "";
            Log.Info($"Reply from the account platform: {code} {message}");
            Route(code, message, result, jsonParam);
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException or KeyNotFoundException)
        {
            Log.Warning($"Cannot handle the account platform's reply with code {code}: {e.Message}");
            // If this may be the host reply that the launch is waiting for, treat it as a failure so that the launch does not hang.
            if (code != ResultCode.HOST_SUCCESS && (code != 0 || !isAskingForHost)) return;
            isAskingForHost = false;
            OnHostFailed("");
        }
    }

    static JsonNode Data(JsonNode result, string key) =>
        (result["data"] as JsonObject)?[key] ?? throw new FormatException($"The reply's data has no {key}.");

    static string DataText(JsonNode result, string key) => Data(result, key).ToString();

    static readonly string[] secrets = ["validateInfo", "token", "accessToken", "access_token", "password", "opcode", "tvsid", "qrcode"];

    /// <summary>Returns the JSON text with all secrets masked, for the log.</summary>
    internal static string Masked(string json)
    {
        try
        {
            var node = JsonText.Read(json);
            Mask(node);
            return node?.ToJsonString() ?? "";
        }
        catch (JsonException)
        {
            return $"({json.Length} characters)";
        }
    }

    static void Mask(JsonNode? node)
    {
        if (node is JsonArray list)
            foreach (var entry in list) Mask(entry);
        if (node is not JsonObject fields) return;
        foreach (var (key, value) in fields.ToArray())
            if (secrets.Contains(key)) fields[key] = "***";
            else Mask(value);
    }
}
