/*
 * Gives scripts static access to per-character preferences, login and server details, the
 * clipboard and platform checks. The four preference functions pass their key through OwnKey,
 * which puts the character's ID in front of it or returns null. A null key turns a write into no
 * action and a read into the caller's default. The other functions forward to the object that
 * holds the data and keep no copy here.
 */
using Engine;

public static partial class UtilsForLua
{
    /// <summary>
    /// Nothing is returned, so the script cannot tell a stored value from one that was skipped
    /// because OwnKey returned null.
    /// </summary>
    public static void SetCurrentChaPlayerPreference(string key, int value)
    {
        if (OwnKey(key, nameof(SetCurrentChaPlayerPreference)) is not { } own) return;
        Preferences.Set(own, value);
        Preferences.Save();
    }

    /// <summary>
    /// Builds the same key as the integer overload, so a setting name should be used with one type
    /// only.
    /// </summary>
    public static void SetCurrentChaPlayerPreference(string key, string value)
    {
        if (OwnKey(key, nameof(SetCurrentChaPlayerPreference)) is not { } own) return;
        Preferences.Set(own, value);
        Preferences.Save();
    }

    public static int GetCurrentChaPlayerPreference(string key, int defaultValue) =>
        OwnKey(key, nameof(GetCurrentChaPlayerPreference)) is { } own ? Preferences.GetInt(own, defaultValue) : defaultValue;

    public static string GetCurrentChaPlayerPreference(string key, string defaultValue) =>
        OwnKey(key, nameof(GetCurrentChaPlayerPreference)) is { } own ? Preferences.GetText(own, defaultValue) : defaultValue;

    /// <summary>Returns the key of a setting for the current character, or null in the tutorial, where settings are not stored.</summary>
    static string? OwnKey(string key, string caller)
    {
        // Without a character there is no ID to build a key from. This case is logged, unlike the
        // tutorial below.
        if (ClientCI.GetClientCI() is not { } player)
        {
            Log.Error($"{caller} clientCI is null");
            return null;
        }
        // Character 42 and key "Volume" give "42__Volume", which keeps the settings of characters
        // on one device apart.
        return GameManager.gameManager.RunningScene == (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE ? null : $"{player.GetCharID()}__{key}";
    }

    public static void UpdateClientChaNum() => PlayerPreferenceData.RefreshMaxPlayerNum();

    public static void UpdatePlayerPreferenceCacheData()
    {
        PlayerPreferenceData.ValidCloseBGMCacheValue();
        PlayerPreferenceData.ValidCloseEffectSoundCache();
        PlayerPreferenceData.ValidHidePlayerEffectCache();
        PlayerPreferenceData.ValidHideSceneEffectCache();
    }

    public static string GetCurServerName() => PlayerPreferenceData.LastServerName;
    public static void SetLoginData_Name(string name) => LoginData.m_sRoleName = name;
    public static string GetServerID() => GameManager.gameManager.PlayerDataPool.GetCurrentServerID();
    public static string GetClientVersionDescription() => ClientVersion.GetClientVersionDescription();

    public static string GetChannelID() => SDKCallback.Instance().channelId is { Length: > 0 } channel ? channel : TVSDK.Instance.GetChannelId();

    /// <summary>Requests the account's characters on all servers. The reply is passed to the script function ServerDataManager.SetServerRoleData.</summary>
    public static int GetRoleServerList()
    {
        // The request is only made while the server window exists. The result is 0 either way, so
        // it does not show whether a request was made.
        if (ServerTopWindow.Instance() != null) SDKCallback.Instance().DoRequireRole();
        return 0;
    }

    public static void CopyDataToClipBoard(string data) => PlatformHelper.Instance().SetClipboardData(data);

    public static int GetPlatform() => (int)App.Kind;
    public static bool IsAndroidPlatform() => App.Kind == PlatformKind.Phone11;
    public static bool IsIosPlatform() => App.Kind == PlatformKind.Phone8;
    /// <summary>
    /// The editor counts as Windows here.
    /// </summary>
    public static bool IsWindowsPlatform() => App.Kind is PlatformKind.DesktopPlayer or PlatformKind.Editor;

    /// <summary>
    /// Accepts the same kinds as the three checks above combined. CheckCanShowHouGongGao tests this
    /// before it looks at the date.
    /// </summary>
    public static bool CheckCanShowHouGongGaoByPlatform() =>
        App.Kind is PlatformKind.Phone8 or PlatformKind.Phone11 or PlatformKind.Editor or PlatformKind.DesktopPlayer;
}
