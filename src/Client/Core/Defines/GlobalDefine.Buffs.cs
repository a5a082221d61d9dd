// Buffs. Messages, tables and scripts use the same numbers.
public partial class GlobalDefine
{
    public enum BuffFiltType { BUFF_FILT_TYPE_ALLY = 0, BUFF_FILT_TYPE_ENEMY = 1 }

    /// <summary>
    /// Start and End enclose the handlers' numbers, so a new handler needs a free one between 4000
    /// and 5000.
    /// </summary>
    public enum BuffRecordLogicHandlerEnum
    {
        BuffRecordHandler_Start = 4000, BuffRecordHandler_Damage = 4001, BuffRecordHandler_DefenseFarDamage = 4002,
        BuffRecordHandler_End = 5000,
    }

    public enum BuffAddType { Independent = 1, Replace = 2, ReplaceForwardGroup = 3 }

    /// <summary>
    /// The numbers have gaps and 0 has no name, so a BuffType left at its default equals no member.
    /// Give new members an explicit number.
    /// </summary>
    public enum BuffType
    {
        BUFFTYPE_INVINCIBLE = 1, BUFFTYPE_PZ = 2, BUFFTYPE_ADDHP = 3, BUFFTYPE_DEF_SPEEDDOWN = 4, BUFFTYPE_NPCCANNOTDEAD = 5,
        BUFFTYPE_GROUPTRANS = 6, BUFFTYPE_FROZEN = 7, BUFFTYPE_VERTIGO = 8, BUFFTYPE_MEDITATION = 16,
        BUFFTYPE_INVINCIBLE_DEFEND = 65, BUFFTYPE_FORCEFLOAT_PZ = 108, BUFFTYPE_CANNOT_CHANGEMODE = 151,
        BUFFTYPE_GETHERSPIRIT = 304,
    }

    public enum BuffClass { BuffCLASS_NONE = 0, BUFFCLASS_BUFF = 1, BUFFCLASS_DEBUFF = 2 }

    /// <summary>
    /// Here 0 is a real effect: a field left at its default means RimLightEffect, not the absence
    /// of one.
    /// </summary>
    public enum BuffEffectEnum
    {
        RimLightEffect = 0, RimLightTwoColorEffect = 1, FootEffect = 2, IceEffect = 3, AnimStopEffect = 4,
        ChangeStateEffect = 5, ObjectAttachFirstPointEffect = 6, ObjectAttachSecondPointEffect = 7, ChangeModelEffect = 8,
        DuelStartEffect = 9, GoldEffect = 10, HighLightEffect = 11,
    }
}
