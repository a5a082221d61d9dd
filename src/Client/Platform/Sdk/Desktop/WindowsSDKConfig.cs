using Engine;

namespace TvSdk;

/// <summary>Addresses and keys of the services for desktop computers. The platform issues them. If any are missing, nothing is sent.</summary>
public static class WindowsSDKConfig
{
    public const string PRODUCT_LIST = "/trvn/goods/goodslist.json", ORDER_LIST = "/trvn/order/query.json", GET_HOST = "/trvn/serverlist/query.json",
        CREATE_ORDER_QR = "/trvn/order/qrcode/create.json", ORDER_STATUS = "/trvn/order/qrcode/status.json", CREATE_LOGIN_QR = "/qrlogin/generateQRCode4Login",
        LOGIN_STATUS = "/qrlogin/qrcodeLoginCheck", SDK_VERSION = "1.3";

    const string Gateway = "DesktopGateway", QrLogin = "DesktopQrLogin", DesKey = "DesktopDesKey", Upload = "DesktopUpload", Project = "DesktopProject";

    /// <summary>The settings required for the gateway, for a login and for an upload.</summary>
    internal static readonly string[] ForGateway = [Gateway, "DesktopAppKey", "DesktopAppSecret", "DesktopLogChannel"],
        ForLogin = [QrLogin, DesKey, "DesktopAppKey", "DesktopLogChannel"], ForUpload = [Upload, Project, "DesktopAppKey", "DesktopLogChannel"];

    public static string T_GATEWAY => PlatformSettings.Get(Gateway);
    public static string GATEWAY => PlatformSettings.Get("DesktopGatewayLive");
    public static string QR_LOGIN_URL => PlatformSettings.Get(QrLogin);
    public static string POST_FILE_URL => PlatformSettings.Get(Upload);
    public static string PROJECT_NAME => PlatformSettings.Get(Project);
    public static string DES_KEY => PlatformSettings.Get(DesKey);

    /// <summary>Returns whether all of the settings have a value. If one is missing, it is logged.</summary>
    internal static bool Has(string[] settings)
    {
        if (Array.Find(settings, static name => PlatformSettings.Get(name).Length == 0) is not { } missing) return true;
        Log.Error($"Nothing is sent to the account platform, because the setting {missing} is missing.");
        return false;
    }
}

/// <summary>The current player, for the event log.</summary>
public class TvUserInfo
{
    public string GameUid { get; set; } = "";
    public string ChannelOid { get; set; } = "";
    public string AccessToken { get; set; } = "";
    public string ServerId { get; set; } = "";
    public string ServerName { get; set; } = "";
    public string RoleId { get; set; } = "";
    public string RoleName { get; set; } = "";
    public string RoleLevel { get; set; } = "";
    public string PartyName { get; set; } = "";
    public string Balance { get; set; } = "";
    public string VipLevel { get; set; } = "";
    public string RoleCreateTime { get; set; } = "";

    public void Clear()
    {
        GameUid = ChannelOid = AccessToken = ServerId = ServerName = "";
        RoleId = RoleName = RoleLevel = PartyName = Balance = VipLevel = RoleCreateTime = "";
    }
}

/// <summary>The application's channel and version, as returned by a login by QR code.</summary>
public static class ClientGameInfo
{
    public static string channelId = "", version = "";
    static ClientGameInfo() => GameStatics.EndWithGame(static () => channelId = version = "");
}
