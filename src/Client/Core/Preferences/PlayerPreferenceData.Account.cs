using System.Globalization;

// Data about the last login and the first start.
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

    /// <summary>The address of the last server selected. It is used to log in again when the player returns to character selection.</summary>
    public static string LastServerIP { get => GetText(keyLastServerIP, ""); set => Set(keyLastServerIP, value); }
    public static string LastServerName { get => GetText(keyLastServerName, ""); set => Set(keyLastServerName, value); }

    /// <summary>
    /// The password for returning to character selection. It is stored encrypted. If an older version or a script has saved it as plain text, it
    /// is encrypted as soon as it is read.
    /// </summary>
    public static string LastPsw
    {
        get
        {
            var stored = GetText(keyPsw, "");
            if (stored.Length == 0 || PasswordEncryption.IsEncrypted(stored)) return PasswordEncryption.Decrypt(stored);
            LastPsw = stored;
            return stored;
        }
        set => Set(keyPsw, PasswordEncryption.Encrypt(value));
    }

    /// <summary>The platform's user ID. The game never reads it, and only saves it for other programs.</summary>
    public static string UserID
    {
        set
        {
            Set(keyUserID, value, flush: false);
            Set(keyZELKUserID, value);
        }
    }

    /// <summary>The last character selected or created, as an index in the account's list.</summary>
    public static ulong LastRoleGUID
    {
        get => ulong.TryParse(GetText(keyLastRoleID, ""), NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;
        set => Set(keyLastRoleID, value.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>True until the login scene has applied the default settings.</summary>
    public static bool IsAppFirstRun { get => GetBool(keyAppFirstRun, true); set => Set(keyAppFirstRun, value); }

    /// <summary>True until the initial graphics quality has been chosen for this device.</summary>
    public static bool needSystemDetection { get => GetBool(keyNeedSystemDetection, true); set => Set(keyNeedSystemDetection, value); }

    /// <summary>Whether the account platform provides the server list.</summary>
    public static bool SDKServerList { get => GetBool(keySDKServerList, false); set => Set(keySDKServerList, value, flush: false); }

    /// <summary>The server last selected in the list, or -1 if there is none.</summary>
    public static int LastServer { get => GetInt(keyLastServerID, -1); set => Set(keyLastServerID, value); }

    /// <summary>The account of the last login.</summary>
    public static string LastAccount { get => GetText(keyAccount, ""); set => Set(keyAccount, value); }
}
