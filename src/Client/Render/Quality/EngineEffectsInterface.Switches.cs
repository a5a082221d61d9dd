/*
 * Builds the table of quality settings, with one row per setting and one column per level, and
 * lets a configuration file replace rows. Quality fills its table from the defaults on first use,
 * and InitEffectQualityConfig then overwrites rows in that table through Override, FindSwitch and
 * ReadLevels. Later sections win over earlier ones, so the order of the calls sets their priority.
 * Overrides do not adjust components that are already registered; that takes a call to
 * SetQualityLevelRunTimeData.
 */
using System.Globalization;
using Engine;
using static SingleEffectQualityConf;

// The default values of the quality settings, and the configuration file that can override them for all or for some devices.
public static partial class EngineEffectsInterface
{
    public const string defaultConfig = "DefaultConfig", lowMemConfig = "LowMemConfig", mediumMemConfig = "MediumMemConfig", playerPref = "PlayerPref";

    const string ConfigName = "RenderConfigAndroid";
    const int Levels = 4;

    public readonly struct SingleEffectQualityDefaultConf(int veryLow, int low, int medium, int high)
    {
        /// <summary>
        /// Indexed by QualityLevel, so the order must stay from VeryLow to High. GetConfValues
        /// hands out this same array as a read-only list.
        /// </summary>
        public readonly int[] conf = [veryLow, low, medium, high];
    }

    /// <summary>
    /// The rows may be in any order, because InitDefaultEngineEffectConfig places them by enum
    /// value. Each setting below Sum needs a row: without one its conf stays null and reading the
    /// setting throws. As an example, ShowActorCountEnable gives 15 at Medium.
    /// </summary>
    static readonly (SingleEffectQualityConf Switch, int VeryLow, int Low, int Medium, int High)[] defaults =
    [
        (ShadowEnable, 0, 1, 2, 3),
        (ScreenWaterWaveEnable, 0, 0, 1, 1),
        (ScreenColorEnable, 0, 0, 0, 1),
        (RealTimeShadow, 1, 1, 1, 1),
        (ShowActorCountEnable, 1, 10, 15, 20),
        (RagdollEnable, 0, 0, 1, 1),
        (TODSystemEnable, 1, 1, 2, 2),
        (DLSSystemEnable, 0, 0, 0, 1),
        (SkillEffectEnable, 0, 1, 2, 3),
        (SingleEffectQualityConf.VegetationCollision, 0, 1, 2, 3),
        (WaterAreaEnable, 0, 0, 1, 1),
        (TerrainEffectEnable, 0, 0, 1, 2),
        (ActorNameBoardCount, 100, 150, 200, 250),
        (ShaderLODLevel, 900, 900, 999, 999),
        (ActorShaderLevel, 0, 0, 1, 1),
        (ActorEffectLevel, 0, 1, 2, 2),
        (PhysicsClothEnable, 0, 0, 0, 1),
        (SceneSmallObjDisable, 1, 2, 2, 2),
        (OccTransparentEnable, 0, 1, 1, 1),
        (BlendWeight, 0, 0, 1, 1),
        (ModelLODLevel, 0, 0, 1, 1),
        (ShowMonsterCount, 5, 10, 15, 20),
        (MonsterNameBoardCount, 5, 10, 15, 20),
        (SkillEffectMaxCount, 5, 10, 15, 20),
        (ScreenRadialBlurEnable, 0, 0, 1, 1),
        (ScreenDepthOfFieldEnable, 0, 0, 1, 1),
        (ScreenBlurEnable, 0, 0, 1, 1),
        (EnablePostEffect, 1, 1, 1, 1),
        (SceneSoundEnable, 0, 0, 1, 1),
        (ScreenGrayEnable, 0, 0, 1, 1),
        (ScreenBloomEnable, 0, 0, 0, 1),
        (ReduceUpdateRate, 0, 0, 1, 1),
        (SunShaftEffect, 0, 0, 0, 1),
        (EffectPoolMaxCount, 30, 40, 50, 50),
        (UIPoolMaxCount, 0, 0, 0, 0),
        (NPCPoolMaxCacheNum, 5, 5, 5, 5),
        (NPCPoolMaxCacheType, 8, 8, 8, 8),
        (HDREffectEnable, 0, 0, 0, 0),
        (AsyncLoadAssetEnable, 1, 1, 1, 1),
        (LoginRoleSceneLoadCount, 4, 4, 4, 4),
    ];

    /// <summary>
    /// FindSwitch uses a position in this array as the enum value, so the values must run from 0 to
    /// Sum without gaps or aliases.
    /// </summary>
    static readonly string[] switchNames = Enum.GetNames<SingleEffectQualityConf>()[..(int)Sum];

    /// <summary>
    /// Creates new arrays on each call, so overrides never reach the defaults, and a Quality
    /// created after Forget starts without them.
    /// </summary>
    static SingleEffectQualityDefaultConf[] InitDefaultEngineEffectConfig()
    {
        var rows = new SingleEffectQualityDefaultConf[(int)Sum];
        foreach (var (seqc, veryLow, low, medium, high) in defaults) rows[(int)seqc] = new SingleEffectQualityDefaultConf(veryLow, low, medium, high);
        return rows;
    }

    /// <summary>
    /// The limits themselves belong to the lower level: 1536 is Low, 1537 and 2536 are Medium, 2537
    /// is High.
    /// </summary>
    public static MemoryLevel GenerateMemoryLevel(int megabytes) => megabytes switch
    {
        > 2536 => MemoryLevel.High,
        > 1536 => MemoryLevel.Medium,
        _ => MemoryLevel.Low,
    };

    /// <summary>
    /// Applies the overrides from the configuration file: first those for all devices, then those for the device's memory, graphics chip and model.
    /// Also saves any player preferences that the file contains.
    /// </summary>
    public static void InitEffectQualityConfig()
    {
        var config = new ConfigParaser();
        config.InitConfig(ConfigName);
        Override(config.GetConfigDic(defaultConfig, false));
        // Devices with high memory have no section of their own and keep the values for all
        // devices.
        if (GetMemoryLevel() == MemoryLevel.Low) Override(config.GetConfigDic(lowMemConfig, false));
        if (GetMemoryLevel() == MemoryLevel.Medium) Override(config.GetConfigDic(mediumMemConfig, false));
        Override(config.GetConfigListForFuzzy(Device.Graphics));
        Override(config.GetConfigList(Device.Model, fuzzy: true, keyToUpper: false));
        // Covers both a missing and an empty section, so that nothing is saved needlessly.
        if (config.GetConfigDic(playerPref, false) is not { Count: > 0 } preferences) return;
        // Each run writes these values over whatever the player has stored under the same keys.
        foreach (var (key, value) in preferences) Preferences.Set(key, value);
        Preferences.Save();
    }

    static void Override(Dictionary<string, string>? section)
    {
        // A missing section counts as empty.
        foreach (var (key, text) in section ?? [])
        {
            // An entry replaces the whole row or nothing. A bad one is logged, the row keeps its
            // earlier values, and the remaining entries are still read.
            if (FindSwitch(key) is { } index && ReadLevels(text) is { } row) Now.mEffectQualityDefaultConfArray[index] = row;
            else Log.Warning($"Ignored \"{key} = {text}\" in {ConfigName}: it must be a quality setting with {Levels} whole numbers, separated by commas.");
        }
    }

    static int? FindSwitch(string key)
    {
        // A key of digits is taken as the enum value. NumberStyles.None accepts no sign, so the
        // number cannot be negative; "-1" falls through to the name search and finds nothing.
        if (int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out var number)) return number < (int)Sum ? number : null;
        // Names must match exactly, including case.
        return Array.IndexOf(switchNames, key) is >= 0 and var index ? index : null;
    }

    /// <summary>
    /// Spaces around the numbers are allowed and parts after the fourth are ignored: "0, 1, 2, 3,
    /// 9" gives 0, 1, 2, 3. Too few parts, as in "0,1,2", or one that is not a number make the
    /// result null.
    /// </summary>
    static SingleEffectQualityDefaultConf? ReadLevels(string text)
    {
        var parts = text.Split(',');
        if (parts.Length < Levels) return null;
        var row = new int[Levels];
        for (var i = 0; i < Levels; i++)
            if (!int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out row[i])) return null;
        return new SingleEffectQualityDefaultConf(row[0], row[1], row[2], row[3]);
    }
}
