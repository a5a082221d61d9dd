namespace GCGame;

// The account platform and the current server.
public partial class Utils
{
    public static void SDKLoginOut(bool isClearToken) => SDKCallback.Instance().LogOutFromGameInner(isClearToken, false);
    public static bool IsSwitchLogOutApiAvailable() => SDKCallback.Instance().IsSwitchLogOutApiAvailable();

    public static string GetLoginUserId()
    {
        var id = SDKCallback.Instance().gameUID;
        return string.IsNullOrEmpty(id) ? ServerTopWindow.LoginUserName : id;
    }

    /// <summary>Returns the ID of the last server that the player logged in to, or "1" if there is none.</summary>
    public static string GetServerID()
    {
        var id = ConverUtil.gbkToUtf8String(ClientNetMng.serverID);
        return string.IsNullOrEmpty(id) ? "1" : id;
    }

    public static bool IsTVChannel() => SDKCallback.Instance().channelId is "2001" or "4001";
    public static bool IsCoolpadChannel() => SDKCallback.Instance().channelId == "3040";

    /// <summary>Always false, because login by QR code is turned off.</summary>
    public static bool IsScanLogin() => false;
}
