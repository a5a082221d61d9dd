using System.Globalization;

// The last login and the first start.
public static partial class PlayerPreferenceData
{
    public const string keyAppFirstRun = "AppFirstRun";
    public const string keyNeedSystemDetection = "NeedSystemDetection";
    public const string keySDKServerList = "SDKServerList";

    const string keyLastServerID = "LastServerID";
    const string keyAccount = "UserAccount";
    internal const string keyPsw = "UserPsw";
    const string keyUserID = "userid";
    const string keyZELKUserID = "TVQN_KEY_userid";
    const string keyLastRoleID = "LastRoleID";

    public static string keyLastServerIP => "keyLastServerIP";
    public static string keyLastServerName => "keyLastServerName";

    /// <summary>The address last chosen; a return to the role choice logs in there again.</summary>
    public static string LastServerIP { get => GetText(keyLastServerIP, ""); set => Set(keyLastServerIP, value); }
    public static string LastServerName { get => GetText(keyLastServerName, ""); set => Set(keyLastServerName, value); }

    /// <summary>
    /// The password for a return to the role choice. It is stored sealed; one that an older store or a script left in plain is
    /// sealed as soon as it is read.
    /// </summary>
    public static string LastPsw
    {
        get
        {
            var stored = GetText(keyPsw, "");
            if (stored.Length == 0 || PasswordSeal.IsSealed(stored)) return PasswordSeal.Open(stored);
            LastPsw = stored;
            return stored;
        }
        set => Set(keyPsw, PasswordSeal.Close(value));
    }

    /// <summary>The platform's user id, for others to read.</summary>
    public static string UserID
    {
        set
        {
            Set(keyUserID, value, flush: false);
            Set(keyZELKUserID, value);
        }
    }

    /// <summary>The role last chosen or made.</summary>
    public static ulong LastRoleGUID
    {
        get => ulong.TryParse(GetText(keyLastRoleID, ""), NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;
        set => Set(keyLastRoleID, value.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Until the login scene has applied the defaults of the first run.</summary>
    public static bool IsAppFirstRun { get => GetBool(keyAppFirstRun, true); set => Set(keyAppFirstRun, value); }

    /// <summary>Until the device was examined once.</summary>
    public static bool needSystemDetection { get => GetBool(keyNeedSystemDetection, true); set => Set(keyNeedSystemDetection, value); }

    /// <summary>The platform gives the list of servers.</summary>
    public static bool SDKServerList { get => GetBool(keySDKServerList, false); set => Set(keySDKServerList, value, flush: false); }

    /// <summary>The server last picked in the list; -1 for none.</summary>
    public static int LastServer { get => GetInt(keyLastServerID, -1); set => Set(keyLastServerID, value); }

    /// <summary>The account of the last login.</summary>
    public static string LastAccount { get => GetText(keyAccount, ""); set => Set(keyAccount, value); }
}
