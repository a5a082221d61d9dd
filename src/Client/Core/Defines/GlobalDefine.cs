using Rules;

/// <summary>
/// Codes, sizes and timings that the game shares with its server, tables and scripts. The enumerations are in the files next to this one, grouped by
/// topic. Times are in seconds, distances in metres and angles in degrees.
/// </summary>
public partial class GlobalDefine
{
    /// <summary>Whether characters take damage that was calculated locally. This can be changed in the test panel.</summary>
    public static bool enableDamage = true;

    /// <summary>The ID of the music in guild scenes while the player's guild is at war.</summary>
    public static int TongWarSoundID = 264;

    /// <summary>The ID of the music while the player's character has the flag YOUJIE.</summary>
    public static int YouJieSoundID = 854;

    /// <summary>A buff type. When the player gains or loses a buff of this type, the scene chooses its music again.</summary>
    public static int YouJieBuffID = 115;

    // Model mount points.
    public const string PlayerSkillEffectPos2 = "SkillEffectPos2";
    public const string PlayerSkillEffectPos0 = "SkillEffectPos0";
    public const string DAMAGE_POINT_NAME = "DamagePos";

    // AI group ID ranges.
    public const int GroupAI_EnemyBegin = 0, GroupAI_EnemyEnd = 5, GroupAI_InFightingBegin = 6, GroupAI_InFightingEnd = 9,
        GroupAI_NeutralBegin = 10, GroupAI_NeutralTalkSelf = 19, GroupAI_NeutralEnd = 19, GroupAI_PlayerBegin = 20,
        GroupAI_PlayerEnd = 255;

    // Player PK modes.
    public const int g_iPKMode_Peace = 0, g_iPKMode_Group = 1, g_iPKMode_Tong = 2, g_iPKMode_Free = 3, g_iPKMode_AllEnemy = 4,
        g_iPKMode_End = 4;

    // Scene PK modes.
    public const int g_iScenePKMode_Peace = 0, g_iScenePKMode_Group = 1, g_iScenePKMode_Tong = 2, g_iScenePKMode_Free = 3,
        g_iScenePKMode_AllEnemy = 4, g_iScenePKMode_AiGroup = 5, g_iScenePKMode_End = 5;

    // Skill data sizes.
    public const int TRIGGER_CONDITION_NUM = 5, TRIGGER_BYTEDATA_NUM = 3, TRIGGER_SHORTDATA_NUM = 6, TRIGGER_FLOATDATA_NUM = 12,
        TRIGGER_STRINGDATA_NUM = 2, METHODUNIT_SHORTDATA_NUM = 4, METHODUNIT_FLOATDATA_NUM = 8,
        METHODUNIT_STRINGDATA_NUM = 2, MAX_TARGET_NUM = 50, MAX_BUFF_NUM = BuffRules.MaxCount, MAX_COOLDOWN_TIMER_NUM = 16,
        MAX_SKILLNUM = 20, HIT_BUFF_NUM = 3;

    // Separator of list values in table text columns.
    public const string TABLE_SEPARATOR = "*";

    // Combat motion and timing.
    public const float ANIM_FPS = Timetable.FramesPerSecond, FRAME_TIME = 0f, FLOAT_GRAVITY_ACCEL = 20f, FLOAT_MAX_HEIGHT = 4.5f, FLOAT_LAYDOWN_TIME = 0.6f,
        HITDOWN_GROUND_TIME = Stance.KnockedDown, HITDOWN_STAND_TIME = Stance.GettingUp, FLOAT_STAND_TIME = Stance.GettingUp, QINGGONG_END_TIME = 0.5f,
        TRY_REUSE_SKILL_TIME = 0.1f, USESKILL_SCAN_DISTANCE = 15f, RETARGET_SCAN_DISTANCE = 6f, TARGET_SCAN_ANGLE = 180f,
        TARGET_CANCEL_SQRDISTANCE = 225f, CAN_DEF_ANGLE_HALF = 90f, INIT_PZBUFF_TIME = Stance.Unbalanced, INIT_FORCEFLOAT_PZBUFF_TIME = Stance.Launched,
        BREAK_DEF_BEHIT_TIME = Stance.GuardBroken, BEATTACKFLASH_COLOR_SCALE = 2.5f, NORMAL_COLOR_SCALE = 1f, BEATTACKFLASH_TIME = 0.2f,
        RANDOM_IDLE_INTERVAL = 0.5f, RANDOM_IDLE_COOLDOWN = 10f, SKILL_MOVE_SPEED_CENT_MIN = Dash.Slowest,
        SKILL_MOVE_SPEED_CENT_MAX = Dash.Fastest, DISSOLVE_TIME = 1.5f, DEAD_FLOAT_TIME = 1f, DEFAULT_DELETE_TIME = 1f,
        SPEECH_BUBBLE_NEAR_DIS = 8f;

    // Scene and model limits.
    public const int MAX_CHANGE_MODEL_NUM = 10, MAX_DYNAMIC_BLOCK_NUM = 30, MAX_SAFE_PLACE_NUM = 10, MAX_OTHERHANGING_NUM = 10;

    // Effect IDs.
    public const int DEF_LOOP_EFFECTID = 178, ICE_OVER_EFFECTID = 166, DEAD_ICE_EFFECTID = 167, DEAD_BREAK_UP_EFFECTID = 282,
        DEAD_BREAK_UP_RANDNUM = 50;

    // IDs and record sizes.
    public const int DEFAULT_TABLE_ID = 1, PlayerMaxAtbNum = 160, PlayerMaxBigAtbNum = 10, PlayerMaxFlagNum = 8192,
        WorldMaxFlagNum = 10240;
    public const ushort INVALID_ID2 = 65535;
    public const bool s_bUseSeekPathOptimize = true;

    // Revival costs.
    public const int ReviveCostReviveCoinNum = 1, ReviveCostYuanbaoNum = 10;

    // The maximum numbers of traits, flags and gems per item.
    public const int ItemMaxTraitNum = 24, ItemMaxFlagNum = 64, MaxBaseTraitNum = 3, MaxRefineTraitNum = 4, MaxRandomTraitNum = 4,
        GemSpiritMaxNum = 4;

    // Item IDs.
    public const int ItemID_TripodFragmentBegin = 31, ItemID_TripodFragmentEnd = 111, ItemID_ReviveCoin = 116, ItemID_GWPolish = 2400,
        ItemID_GWRecast = 2401, ItemType_RefineMaterial = 1203;
}
