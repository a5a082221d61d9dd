// Graphics, sound and auto-combat settings. Some changes only take effect once the key's handler in ConfigGameSetting has run.
public static partial class PlayerPreferenceData
{
    /// <summary>
    /// MaxPlayerNum keeps a cached copy of this value. Code that writes the key directly must call
    /// RefreshMaxPlayerNum, or a copy that is already loaded stays in use. The setter limits the
    /// number to 1 to 50, so 80 is saved as 50 and 0 as 1.
    /// </summary>
    public const string keyMaxPlayerNum = "MaxPlayerNum";
    public const string keyGameQualityLevel = "GameQualityLevel";
    /// <summary>
    /// This key, keyHidePlayerEffect, keyCloseBGMSound and keyCloseEffectSound have cached copies
    /// that can be overridden without saving. After a direct write, the matching Valid method must
    /// reload the copy before the property shows the new value.
    /// </summary>
    public const string keyHideSceneEffect = "HideSceneEffect";
    public const string keyHidePlayerEffect = "HidePlayerEffect";
    public const string keyHideSelfEffect = "HideSelfEffect";
    public const string keyCloseBGMSound = "CloseBGMSound";
    public const string keyCloseEffectSound = "CloseEffectSound";
    public const string keyHidePlayerTongFlag = "HidePlayerTongFlag";
    public const string keyHidePlayerTitle = "HidePlayerTitle";
    public const string keyDonotFastFriendRequest = "keyDonotFastFriendRequest";
    public const string keyReplayKit = "EnableReplayKit";
    public const string keyAutoFightRange = "AutoFightRange";
    public const string keyAutoFightUseSkill = "AutoFightUseSkill";
    public const string keyAutoFightUseEX = "AutoFightUseEX";

    const string keySystemSoundEffect = "SystemSoundEffect";
    const string keySystemTableau = "SystemTableau";
    const string keySystemFloodlight = "SystemFloodlight";
    const string keySystemWallVision = "SystemWallVision";
    const string keySystemNameBoard = "SystemNameBoard";
    const string keySystemMusic = "SystemMusic";
    /// <summary>
    /// Saved values are found by this exact spelling. Changing it would make SystemScreenMove
    /// ignore what players have saved and return its default of 1.
    /// </summary>
    const string keySystemScreenMove = "SystemScreenMovet";
    /// <summary>
    /// Holds a number, not a switch: SystemShowOtherPlayerCount reads and writes it as a count.
    /// </summary>
    const string keySystemHideOtherPlayer = "SystemHideOtherPlayer";
    const string keySystemDamageBoard = "SystemDamageBoard";
    const string keySystemIsPushRestaurant = "SystemIsPushRestaurant";
    const string keyDeathPushSetting = "keyDeathPushSetting";
    const string keyKillNpcExpSetting = "keyKillNpcExpSetting";
    const string keyRefuseAllAddFriend = "keyRefuseAllAddFriend";
    const string keyShowFashion = "ShowFashion";

    public static string keyAutoOpenPowerSaving = "AutoOpenPowerSaving";
    public static string keyClickFindPath => "ClickFindPath";

    /// <summary>Whether to save power after a few idle minutes.</summary>
    public static bool AutoOpenPowerSaving { get => GetBool(keyAutoOpenPowerSaving, true); set => Set(keyAutoOpenPowerSaving, value); }

    /// <summary>Whether clicking the ground makes the character walk there.</summary>
    public static bool ClickFindPath => GetBool(keyClickFindPath, true);

    /// <summary>From 0 (very low) to 3 (high).</summary>
    public static int GameQualityLevel { get => GetInt(keyGameQualityLevel, 1); set => Set(keyGameQualityLevel, value, flush: false); }

    /// <summary>Whether to hide the effects of the player's own character.</summary>
    public static bool HideSelfEffect { get => GetBool(keyHideSelfEffect, false); set => Set(keyHideSelfEffect, value, flush: false); }
    /// <summary>
    /// Without a flush, the new value only reaches the disk with a later save, such as the one made
    /// by the next setter here that flushes.
    /// </summary>
    public static bool HidePlayerTongFlag { get => GetBool(keyHidePlayerTongFlag, false); set => Set(keyHidePlayerTongFlag, value, flush: false); }
    public static bool HidePlayerTitle { get => GetBool(keyHidePlayerTitle, false); set => Set(keyHidePlayerTitle, value, flush: false); }

    /// <summary>Whether to offer screen recording.</summary>
    public static bool EnableReplayKit { get => GetBool(keyReplayKit, false); set => Set(keyReplayKit, value); }

    /// <summary>0 turns off the sounds that are placed in scenes.</summary>
    public static int SystemSoundEffect { get => GetInt(keySystemSoundEffect, 1); set => Set(keySystemSoundEffect, value); }
    /// <summary>
    /// Returns 0 when nothing has been saved, while SystemFloodlight, SystemNameBoard and
    /// SystemMusic start at 1.
    /// </summary>
    public static int SystemTableau { get => GetInt(keySystemTableau, 0); set => Set(keySystemTableau, value); }
    public static int SystemFloodlight { get => GetInt(keySystemFloodlight, 1); set => Set(keySystemFloodlight, value); }
    /// <summary>
    /// Switches are saved as 1 or 0, but any number above 0 reads as true. A script that writes 2
    /// therefore turns this on, and one that writes -1 turns it off.
    /// </summary>
    public static bool SystemWallVisionEnable { get => GetBool(keySystemWallVision, true); set => Set(keySystemWallVision, value); }
    public static int SystemNameBoard { get => GetInt(keySystemNameBoard, 1); set => Set(keySystemNameBoard, value); }
    /// <summary>
    /// Separate from CloseBGMSound, which has its own key and cache: setting one leaves the other
    /// unchanged.
    /// </summary>
    public static int SystemMusic { get => GetInt(keySystemMusic, 1); set => Set(keySystemMusic, value); }
    public static int SystemScreenMove { get => GetInt(keySystemScreenMove, 1); set => Set(keySystemScreenMove, value); }
    /// <summary>
    /// Returns 30 when nothing has been saved. It is independent of MaxPlayerNum, which has its own
    /// key, defaults to 50 and is clamped when set.
    /// </summary>
    public static int SystemShowOtherPlayerCount { get => GetInt(keySystemHideOtherPlayer, 30); set => Set(keySystemHideOtherPlayer, value); }
    public static bool SystemDamageBoardEnable { get => GetBool(keySystemDamageBoard, true); set => Set(keySystemDamageBoard, value); }
    public static bool SystemIsPushRestaurant { get => GetBool(keySystemIsPushRestaurant, true); set => Set(keySystemIsPushRestaurant, value); }
    /// <summary>
    /// True stands for off here: a saved 1, or no saved value at all, means disabled. In
    /// SystemIsPushRestaurant, 1 has the opposite sense.
    /// </summary>
    public static bool DeathPushDisable { get => GetBool(keyDeathPushSetting, true); set => Set(keyDeathPushSetting, value); }
    public static bool KillNpcExp { get => GetBool(keyKillNpcExpSetting, true); set => Set(keyKillNpcExpSetting, value); }
    public static bool RefuseAllAddFriend { get => GetBool(keyRefuseAllAddFriend, false); set => Set(keyRefuseAllAddFriend, value); }
    public static bool ShowFashion { get => GetBool(keyShowFashion, false); set => Set(keyShowFashion, value); }

    /// <summary>The range of auto-combat in metres. A negative value means that there is no limit.</summary>
    public static int AutoFightRange { get => GetInt(keyAutoFightRange, -1); set => Set(keyAutoFightRange, value, flush: false); }
    /// <summary>
    /// Not flushed by itself, but setting AutoFightUseEX saves to the disk, which also writes a
    /// pending change to this value or to AutoFightRange.
    /// </summary>
    public static bool AutoFightUseSkill { get => GetBool(keyAutoFightUseSkill, true); set => Set(keyAutoFightUseSkill, value, flush: false); }

    /// <summary>Whether auto-combat can use the most powerful skills.</summary>
    public static bool AutoFightUseEX { get => GetBool(keyAutoFightUseEX, false); set => Set(keyAutoFightUseEX, value); }
}
