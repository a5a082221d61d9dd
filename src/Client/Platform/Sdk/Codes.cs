/*
 * Defines the numbers and names used to interpret the account platform's answers, and reads the
 * desktop application's keys. The codes are plain constants shared with the platform, so they must
 * keep their values. GameConfig instead looks up its keys in PlatformSettings on each access.
 */
namespace TvSdk;

/// <summary>Result codes of the account platform.</summary>
public static class ResultCode
{
    /// <summary>
    /// Payment codes from 100 to 107 run parallel to the login codes from 300 to 307: success,
    /// failure, cancellation and then the QR steps in the same order.
    /// </summary>
    public const int PAY_SUCCESS = 100, PAY_FAILED = 101, PAY_CANCEL = 102, PAY_GET_QR_SUCCESS = 103, PAY_SCANNED_OVER = 104, PAY_CONFIRMED = 105,
        PAY_SCAN_EXPIRED = 106, PAY_QR_ERROR = 107;
    public const int LOGOUT = 200;
    public const int LOGIN_SUCCESS = 300, LOGIN_FAILED = 301, LOGIN_CANCEL = 302, LOGIN_GET_QR_SUCCESS = 303, LOGIN_SCANNED_OVER = 304, LOGIN_CONFIRMED = 305,
        LOGIN_SCAN_EXPIRED = 306, LOGIN_QR_ERROR = 307;
    /// <summary>
    /// The network error has four digits and lies outside the 400 range, so a range check on 400 to
    /// 499 would miss it.
    /// </summary>
    public const int INIT_SUCCESS = 400, INIT_FAILED = 401, INIT_FAILED_INITNETWORKERROR = 4013;
    public const int EXIT_GAME = 500, EXIT_GAME_DIALOG = 501;
    public const int SWITCH_USER_SUCCESS = 600, SWITCH_USER_FAILED = 601;
    public const int PAY_HISTORY_SUCCESS = 700, PAY_HISTORY_FAILED = 701;
    public const int GOODS_SUCCESS = 800, GOODS_FAILED = 801;
    public const int HOST_SUCCESS = 1101, HOST_FAILED = 1102, AUTH_SUCCESS = 1103, PLUGIN_RESULT = 1107;
    public const int PERMISSION_SUCCESS = 1201, PERMISSION_SUCCESS_PART = 1202, PERMISSION_FAILED = 1203, PERMISSION_FAILED_ISFOREVER = 1204,
        PERMISSION_FAILED_CANCEL = 1205;
    public const int SHAREFACEBOOK_SUCCESS = 9000, SHAREFACEBOOK_FAILED = 9001, SHAREFACEBOOKPICTURE_SUCCESS = 9002, SHAREFACEBOOKPICTURE_FAILED = 9003;
    /// <summary>
    /// Modes, not results. ConfigInterface.mode returns them, and they are numbered from 0
    /// independently of the codes above.
    /// </summary>
    public const int MODE_RELEASE = 0, MODE_DEBUG = 1, MODE_PRERELEAS = 2;
}

/// <summary>Features that can be checked with <see cref="GameInterface.apiAvailable"/>.</summary>
public static class ApiCode
{
    /// <summary>
    /// The numbering has gaps at 1 and 4, so these values cannot be replaced by a simple running
    /// count.
    /// </summary>
    public const int LOGOUT = 0, USER_CENTER = 2, SWITCH_USER = 3, SERVICE_CENTER = 5;
}

/// <summary>Results of the platform's plug-ins.</summary>
public static class PluginCode
{
    /// <summary>
    /// Each value is the constant's own name, so BIND_SUCESS holds "BIND_SUCESS". Correcting the
    /// spelling of a name would also change the text that is compared.
    /// </summary>
    public const string BIND_SUCESS = nameof(BIND_SUCESS), CLOSE = nameof(CLOSE), COMPLAINT_SUCESS = nameof(COMPLAINT_SUCESS),
        FEEDBACK_SUCESS = nameof(FEEDBACK_SUCESS), TIMEOUT = nameof(TIMEOUT), UNBIND_SUCESS = nameof(UNBIND_SUCESS), GET_PLAYER_INFO = nameof(GET_PLAYER_INFO),
        RECEIVE_MESSAGES = nameof(RECEIVE_MESSAGES), SHOW_ICON = nameof(SHOW_ICON);
}

/// <summary>Keys that the platform issued for the desktop application, read from the settings.</summary>
public static class GameConfig
{
    /// <summary>
    /// The built-in defaults have no entry for this name, so it is empty until a settings file or
    /// PlatformSettings.Set provides one.
    /// </summary>
    public static string APP_KEY => PlatformSettings.Get("DesktopAppKey");
    public static string APP_SECRET => PlatformSettings.Get("DesktopAppSecret");
    public static string ZELK_CHANNEL_ID => PlatformSettings.Get("DesktopLogChannel");
    public const bool DEBUG = true;
}
