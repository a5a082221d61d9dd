using Engine;

/// <summary>
/// The options that the client saves between sessions. The settings windows are scripts, which write the same keys to the preferences themselves.
/// They then refresh the cached options and run the key's handler.
/// </summary>
public static partial class PlayerPreferenceData
{
    const int NotLoaded = -1;
    public const int PlayerNum_Min = 1, PlayerNum_Max = 50;

    // Cached options that are read often. Power saving overrides four of them without changing the player's settings.
    static int currentPlayerNum = NotLoaded;
    static int _HideSceneEffect = NotLoaded;
    static int _HidePlayerEffect = NotLoaded;
    static int _CloseBGMCache = NotLoaded;
    static int _CloseEffectSoundCache = NotLoaded;
    static int _donotFastFriendRequest = NotLoaded;

    /// <summary>Whether floating numbers and notices are shown. This is never saved.</summary>
    public static bool BShowNoticeUI = true;

    /// <summary>The maximum number of other players shown.</summary>
    public static int MaxPlayerNum
    {
        get
        {
            if (currentPlayerNum == NotLoaded) RefreshMaxPlayerNum();
            return currentPlayerNum;
        }
        set
        {
            currentPlayerNum = Maths.Clamp(value, PlayerNum_Min, PlayerNum_Max);
            Set(keyMaxPlayerNum, currentPlayerNum, flush: false);
        }
    }

    public static void RefreshMaxPlayerNum() => currentPlayerNum = GetInt(keyMaxPlayerNum, PlayerNum_Max);

    public static bool HideSceneEffect { get => Cached(ref _HideSceneEffect, keyHideSceneEffect); set => Store(ref _HideSceneEffect, keyHideSceneEffect, value); }

    /// <summary>Whether to hide the effects of other players.</summary>
    public static bool HidePlayerEffect { get => Cached(ref _HidePlayerEffect, keyHidePlayerEffect); set => Store(ref _HidePlayerEffect, keyHidePlayerEffect, value); }

    /// <summary>Whether the music is turned off.</summary>
    public static bool CloseBGMSound { get => Cached(ref _CloseBGMCache, keyCloseBGMSound); set => Store(ref _CloseBGMCache, keyCloseBGMSound, value); }
    public static bool CloseEffectSound { get => Cached(ref _CloseEffectSoundCache, keyCloseEffectSound); set => Store(ref _CloseEffectSoundCache, keyCloseEffectSound, value); }
    public static bool DonotFastFriendRequest
    {
        get => Cached(ref _donotFastFriendRequest, keyDonotFastFriendRequest);
        set => Store(ref _donotFastFriendRequest, keyDonotFastFriendRequest, value);
    }

    public static void SetHideSceneEffectCache(bool value) => _HideSceneEffect = value ? 1 : 0;
    public static void SetHidePlayerEffectCache(bool value) => _HidePlayerEffect = value ? 1 : 0;
    public static void SetCloseBGMCacheValue(bool value) => _CloseBGMCache = value ? 1 : 0;
    public static void SetCloseEffectSoundCache(bool value) => _CloseEffectSoundCache = value ? 1 : 0;

    public static void ValidHideSceneEffectCache() => _HideSceneEffect = GetInt(keyHideSceneEffect, 0);
    public static void ValidHidePlayerEffectCache() => _HidePlayerEffect = GetInt(keyHidePlayerEffect, 0);
    public static void ValidCloseBGMCacheValue() => _CloseBGMCache = GetInt(keyCloseBGMSound, 0);
    public static void ValidCloseEffectSoundCache() => _CloseEffectSoundCache = GetInt(keyCloseEffectSound, 0);

    static PlayerPreferenceData() => GameStatics.EndWithGame(Forget);

    /// <summary>Clears the cache for another game in the same process.</summary>
    static void Forget()
    {
        currentPlayerNum = _HideSceneEffect = _HidePlayerEffect = _CloseBGMCache = _CloseEffectSoundCache = _donotFastFriendRequest = NotLoaded;
        BShowNoticeUI = true;
    }

    static bool Cached(ref int cache, string key)
    {
        if (cache == NotLoaded) cache = GetInt(key, 0);
        return cache > 0;
    }

    static void Store(ref int cache, string key, bool value)
    {
        cache = value ? 1 : 0;
        Set(key, cache);
    }

    static int GetInt(string key, int otherwise) => Preferences.GetInt(key, otherwise);
    static bool GetBool(string key, bool otherwise) => GetInt(key, otherwise ? 1 : 0) > 0;
    static string GetText(string key, string otherwise) => Preferences.GetText(key, otherwise);

    static void Set(string key, bool value, bool flush = true) => Set(key, value ? 1 : 0, flush);

    /// <param name="flush">Whether to write all pending changes to the disk immediately.</param>
    static void Set(string key, int value, bool flush = true)
    {
        Preferences.Set(key, value);
        if (flush) Preferences.Save();
    }

    static void Set(string key, string value, bool flush = true)
    {
        Preferences.Set(key, value);
        if (flush) Preferences.Save();
    }
}
