using System.Globalization;

// Hints that the player has seen, and the state of windows.
public static partial class PlayerPreferenceData
{
    public const string keySkipNewBieCopyScene = "SkipNewBieCopyScene";
    public const string keyHasAutoShowedUpdateNotice = "HasAutoShowedUpdateNotice";
    public const string keyFirstPersonalSpace = "keyFirstPersonalSpace";

    const string keyLeftTabControl = "LeftTabControl";
    const string keyLeftTabChoose = "LeftTabChoose";
    const string keyDailyMissionGuideFlag = "DailyMissionGuideFlag";
    const string keySkillGears = "keySkillGears";
    const string keyNewPlayerGuideClose = "keyNewPlayerGuideClose";
    const string keyXPNewPlayerGuide = "keyXPNewPlayerGuide";
    const string keyBelleActiveTip = "keyBelleActiveTip";
    const string keyBelleMatrixTipLevel = "BelleMatrixTipLevel";

    /// <summary>The key for the current character. It contains the account and character that were saved last.</summary>
    public static string keyHasGuideFlag => $"keyHasGuideFlag{LastAccount}_{LastRoleGUID}";
    public static string keyShowHouGongGaoOnceInDay => "ShowHouGongGaoOnceInDay" + ServerId;
    public static string keyShowHouGongGaoOnceTime => "ShowHouGongGaoOnceTime" + ServerId;

    static string ServerId => GameManager.gameManager != null ? GameManager.gameManager.PlayerDataPool.GetCurrentServerID() : "-1";

    /// <summary>The guides that this character has seen, such as "&amp;1&amp;5".</summary>
    public static string GuideFlag { get => GetText(keyHasGuideFlag, ""); set => Set(keyHasGuideFlag, value); }

    /// <summary>Whether the announcement after login is shown at most once a day.</summary>
    public static bool ShowHouGongGaoOnceInDay
    {
        get => GetInt(keyShowHouGongGaoOnceInDay, 0) == 1;
        set => Set(keyShowHouGongGaoOnceInDay, value);
    }

    /// <summary>The format of stored dates, which is the same on every device.</summary>
    public const string DayFormat = "yyyy-MM-dd";

    /// <summary>The most recent date on which the announcement was shown, or yesterday's date if it has never been shown.</summary>
    public static string ShowHouGongGaoOnceTime
    {
        get => GetText(keyShowHouGongGaoOnceTime, DateTime.Now.AddDays(-1).ToString(DayFormat, CultureInfo.InvariantCulture));
        set => Set(keyShowHouGongGaoOnceTime, value);
    }

    /// <summary>Always true, whatever was stored, so that new characters go straight into the game.</summary>
    public static bool SkipNewBieCopyScene { get => true; set => Set(keySkipNewBieCopyScene, value, flush: false); }

    public static int LeftTabControl { get => GetInt(keyLeftTabControl, 0); set => Set(keyLeftTabControl, value); }
    public static int LeftTabChoose { get => GetInt(keyLeftTabChoose, 0); set => Set(keyLeftTabChoose, value); }
    public static int DailyMissionGuideFlag { get => GetInt(keyDailyMissionGuideFlag, 0); set => Set(keyDailyMissionGuideFlag, value); }
    public static int SkillGears { get => GetInt(keySkillGears, 0); set => Set(keySkillGears, value); }
    public static bool NewPlayerGuideClose { get => GetBool(keyNewPlayerGuideClose, false); set => Set(keyNewPlayerGuideClose, value, flush: false); }
    public static bool XPNewPlayerGuideFlag { get => GetBool(keyXPNewPlayerGuide, false); set => Set(keyXPNewPlayerGuide, value); }
    public static bool HasAutoShowedUpdateNotice { get => GetBool(keyHasAutoShowedUpdateNotice, false); set => Set(keyHasAutoShowedUpdateNotice, value); }
    public static bool FirstPersonalSpace { get => GetBool(keyFirstPersonalSpace, false); set => Set(keyFirstPersonalSpace, value); }
    public static int BelleActiveTipCount { get => GetInt(keyBelleActiveTip, 0); set => Set(keyBelleActiveTip, value); }
    public static int BelleMatrixTipLevel { get => GetInt(keyBelleMatrixTipLevel, 1); set => Set(keyBelleMatrixTipLevel, value); }
}
