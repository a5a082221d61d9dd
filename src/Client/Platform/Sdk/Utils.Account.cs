namespace GCGame;

// The account platform and the server logged into.
public partial class Utils
{
    public static void SDKLoginOut(bool isClearToken) => SDKCallback.Instance().LogOutFromGameInner(isClearToken, false);
    public static bool IsSwitchLogOutApiAvailable() => SDKCallback.Instance().IsSwitchLogOutApiAvailable();

    public static string GetLoginUserId()
    {
        var id = SDKCallback.Instance().gameUID;
        return string.IsNullOrEmpty(id) ? ServerTopWindow.LoginUserName : id;
    }

    /// <summary>The server last logged into; "1" before the first.</summary>
    public static string GetServerID()
    {
        var id = ConverUtil.gbkToUtf8String(ClientNetMng.serverID);
        return string.IsNullOrEmpty(id) ? "1" : id;
    }

    public static bool IsTVChannel() => SDKCallback.Instance().channelId is "2001" or "4001";
    public static bool IsCoolpadChannel() => SDKCallback.Instance().channelId == "3040";

    /// <summary>Login by scanning a code is off.</summary>
    public static bool IsScanLogin() => false;
}
