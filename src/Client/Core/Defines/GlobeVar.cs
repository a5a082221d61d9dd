/*
 * Holds shared IDs, limits and display values that callers read directly, and looks up the member
 * limit of a guild. The lookup turns a level that starts at 1 into an array index, so level 3
 * reads index 2 and gives 120. The static constructor registers a reset with GameStatics, which
 * sets the first-start flag to true again when the data of the whole game is forgotten. The
 * arrays, the vector and the colour are not part of that reset, so a change to them lasts for the
 * rest of the process.
 */
using Engine;

namespace Games.GlobeDefine;

/// <summary>IDs and limits that are used throughout the game.</summary>
public class GlobeVar
{
    /// <summary>True until the game's services have been created. After that, <c>InitGameThread</c> does nothing.</summary>
    public static bool s_FirstInitGame = true;

    /// <summary>
    /// Runs before the first use of a static field or method, so the reset is registered before
    /// anyone can clear the flag. Reading only constants does not trigger it. ForgetLogin leaves
    /// the flag alone, because the reset is registered for the game and not for the login.
    /// </summary>
    static GlobeVar() => GameStatics.EndWithGame(static () => s_FirstInitGame = true);

    /// <summary>
    /// Valid indexes are 0 to 4. ItemQuality runs up to 7, so its values cannot all be used as
    /// indexes here.
    /// </summary>
    public static string[] QualityColorGrid = ["QualityGrey", "QualityGreen", "QualityBlue", "QualityPurple", "QualityYellow"];

    /// <summary>The maximum number of members for each guild level, starting with level 1.</summary>
    public static int[] GUILD_MAX_MEMBER = [80, 100, 120, 140, 160, 180, 220, 260, 300];
    public static string[] GUILD_JOB_NAME = ["#{1737}", "#{3307}", "#{3308}", "#{3309}"];

    /// <summary>The position of pooled scene objects that are not in use.</summary>
    public static Vector3 INFINITY_FAR = new(-1000f, -1000f, -1000f);
    /// <summary>
    /// The last component is 0.005 and not 0, so this colour does not equal one that is fully
    /// transparent.
    /// </summary>
    public static Colour TRANSPARENT_COLOR = new(1f, 1f, 1f, 0.005f);

    /// <summary>
    /// INVALID_ID is -1 because 0 is in use as an ID, for example by DEFAULT_VISUAL_ID, so compare
    /// with INVALID_ID rather than testing for 0. The COMBAT_LEVEL values rise with their number,
    /// but the COMBAT_EFFECT values jump from 171 to 241, so an effect cannot be calculated from
    /// the first one.
    /// </summary>
    public const int INVALID_ID = -1, MAX_TEAM_MEMBER = 4, MAX_LAST_SPEAKERS = 99, MAX_FRIEND_NUM = 99, MAX_BLACK_NUM = 99,
        FrontierPass_HeroAni = 86, FrontierPass_HeroScreenShake = 54, FrontierPass_BossAni = 85,
        FrontierPass_BeforeQingGongStoryID = 14, FrontierPass_BossStory1ID = 55, FrontierPass_BossStory2ID = 15,
        FrontierPass_ModelStoryID = 0, FrontierPass_QingGongID_Over = 2, EmotionTiger_Num = 35, PosionForgDataID = 44,
        QianLiChuanYinDataID = 4031, MAX_FASHION_SIZE = 20, MARRY_PARADE_STORY = 60, POOL_MAX_CAPACITY = 256,
        CREATE_GUILD_LEVEL = 40, JOIN_GUILD_LEVEL = 20, MAX_GUILD_NAME = 12, MAX_GUILD_NOTICE = 80, DEFAULT_VISUAL_ID = 0,
        NewButtonEffect = 65, MAX_MASTER_NAME = 12, MAX_MASTER_NOTICE = 64, CREATE_MASTER_LEVEL = 60,
        MAX_MASTER_MEMBER_NUM = 100, MAX_MASTER_SKILL_NAME = 12, MAX_STAMINA = 100, STAMINA_BUYVALUE = 100,
        EQUIP_ENCHANCE_MAX_LEVEL = 60, MARRY_SKILL_1 = 90103, MARRY_SKILL_2 = 90104, MARRY_SKILL_3 = 90105,
        COMBAT_LEVEL_1 = 300000, COMBAT_LEVEL_2 = 500000, COMBAT_LEVEL_3 = 1000000, COMBAT_LEVEL_4 = 2000000,
        COMBAT_LEVEL_5 = 3000000, COMBAT_EFFECT_1 = 169, COMBAT_EFFECT_2 = 170, COMBAT_EFFECT_3 = 171, COMBAT_EFFECT_4 = 241,
        COMBAT_EFFECT_5 = 242, SKILLLEVUPEFFECTID = 193, WuYingXunZongDataID = 59, BIND_CHILDREN_MAX = 4,
        BLACKMAKETDATAID_SHUZHOU = 909, BLACKMAKETDATAID_ERHAI = 911, GUILDDATAID_SUZHOU = 214, CANGKU1_SHUZHOU = 910,
        CANGKU2_SHUZHOU = 216, USE_AUTOFIGHT_VIPLEVEL = 2, MARRY_NPCID = 848, DIVORCE_NPCID = 849, PARADE_NPCID = 933,
        PARADE_BUSID = 934, MARRY_RING_ITEMID = 50, PARTNER_GAIN_TIPS_LEVEL = 32, AWARD_NPCID = 12, MAX_AUTOEQUIT_LIVE = 25,
        RECOVERNPC_DATAID = 996, PAOSHANG_ACCEPTNPC_DATAID = 210, PAOSHANG_MISSIONID_H = 244, PAOSHANG_MISSIONID_L = 243,
        QINGGONG_EFFECT = 62, LIGHT_SKILL_EFFECT = 240, LIGHT_SKILL_TAIL = 243, MAIL_GUILDMAIL_ORIGIN = 40044,
        MOUNT_VESTREL_ID = 13;
    /// <summary>
    /// The three colour parts are fractions of 1. Multiplied by 255, they are about 53, 144 and
    /// 189.
    /// </summary>
    public const float BLUEMATERIAL_R = 0.208f, BLUEMATERIAL_G = 0.565f, BLUEMATERIAL_B = 0.741f, LIGHT_SKILL_CD = 5f;
    public const string characTorPath = "";
    /// <summary>
    /// The largest ulong, with all 64 bits set. It does not fit into a long, where the same bits
    /// read as -1.
    /// </summary>
    public const ulong INVALID_GUID = 18446744073709551615;

    /// <summary>Returns 0 if there is no such guild level.</summary>
    public static int GetGuildMemberMax(int nLevel) =>
        nLevel >= 1 && nLevel <= GUILD_MAX_MEMBER.Length ? GUILD_MAX_MEMBER[nLevel - 1] : 0;
}
