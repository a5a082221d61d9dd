// Character states and actions. Messages, tables and scripts use the same numbers.
public partial class GlobalDefine
{
    /// <summary>
    /// STATE_COUNT is the number of states from 0 to 19, without STATE_INVALID. A new state takes
    /// the number 20, and STATE_COUNT must then rise to 21.
    /// </summary>
    public enum RoleState
    {
        STATE_INVALID = -1, STATE_IDLE = 0, STATE_RUN = 1, STATE_SKILL = 2, STATE_BEHIT = 3, STATE_DEF_BEHIT = 4,
        STATE_TRUE_BEHIT = 5, STATE_FLOAT = 6, STATE_GROUND_STANDUP = 7, STATE_HITDOWN = 8, STATE_HITBACK = 9,
        STATE_DRAG = 10, STATE_DIE = 11, STATE_PREPARE_SKILL = 12, STATE_CAST = 13, STATE_IDLE02 = 14, STATE_PLAY_ACT = 15,
        STATE_QINGGONG_BEGIN = 16, STATE_QINGGONG_END = 17, STATE_PLAY_POSE = 18, STATE_END_SKILL = 19, STATE_COUNT = 20,
    }

    /// <summary>
    /// Starts at 21, above the highest RoleState value, so that no number belongs to both enums.
    /// Raising STATE_COUNT past 20 would end that.
    /// </summary>
    public enum RoleActionState
    {
        ACTION_STATE_IDLE = 21, ACTION_STATE_PATROL = 22, ACTION_STATE_FIGHTING = 23, ACTION_STATE_GOTOATTACK = 24,
        ACTION_STATE_EMPTY = 25, ACTION_STATE_DEF = 26, ACTION_STATE_MOVETOWARD = 27, ACTION_STATE_BLOCK = 28,
        ACTION_STATE_MOVETOPOSTION = 29,
    }

    public enum PlayActType
    {
        PlayAct_Invalid = 0, PlayAct_Dizzy = 1, PlayAct_DuelStart = 2, PlayAct_DuelWin = 3, PlayAct_DuelJieBai = 4,
        PlayAct_JieHun1 = 5, PlayAct_JieHun2 = 6,
    }

    public enum MountCrossfade_Type { down = -1, normal = 0, up = 1 }

    /// <summary>
    /// These are consecutive numbers, not bits, so they cannot be combined with |: HITDOWN | FLOAT
    /// is 1001 | 1002 = 1003, which is ROTATION. Start and End enclose the flags, which run from
    /// 1001 to 1029. Enemy_Filter rejects a pair if either character has INSAFEPLACE.
    /// </summary>
    public enum RoleFlagType
    {
        RoleFlagTypeStart = 1000, HITDOWN = 1001, FLOAT = 1002, ROTATION = 1003, MOVE = 1004, DEFEND = 1005,
        CHANGE_PZ_POINT = 1006, INVINCIBLE = 1007, ATTACKBAN = 1008, SCALE = 1009, GRAYNAME = 1010, PINKNAME = 1011,
        ATTACK_FORCE_MOVE = 1012, NPCCanNotDead = 1013, SHAKE = 1014, CHANGE_DANDER_POINT = 1015, USESKILL = 1016,
        MOUNT = 1017, ESCORT = 1018, CANHAVEDEBUFF = 1019, INSAFEPLACE = 1020, NOOPERATIONJOY = 1021, FORCE_MOVE = 1022,
        NOTACCEPTCLICKGROUND = 1023, INVINCIBLE_DEFEND = 1024, CANCAST = 1025, FSBANGBEHIT = 1026, YOUJIE = 1027,
        HIDEWEAPON = 1028, SKILL_FORCE_MOVE = 1029, RoleFlagTypeEnd = 1030,
    }

    /// <summary>
    /// The numbers rise but are not consecutive: 3 to 9 have no name, so a level cannot be found by
    /// adding 1 to another.
    /// </summary>
    public enum ForceMoveLevel
    {
        FORCEMOVELEVEL_NONE = 0, FORCEMOVELEVEL_PREDICTION = 1, FORCEMOVELEVEL_BEATTACK = 2, FORCEMOVELEVEL_SKILL = 10,
        FORCEMOVELEVEL_MAX = 15,
    }

    public enum AnimationEventType { ANIMATIONEVENTTYPE_FOOTSTEP = 0 }

    public enum CastAnimationType
    {
        CAST_ANIMATION_TYPE_MINE = 0, CAST_ANIMATION_TYPE_REPAIR = 1, CAST_ANIMATION_TYPE_CUTWOOD = 2,
        CAST_ANIMATION_TYPE_COLLECT = 3, CAST_ANIMATION_TYPE_MEDITATION = 4,
    }

    public enum CollectType { COLLECT_TYPE_NORMAL = 0, COLLECT_TYPE_TONGMINE = 1 }

    /// <summary>
    /// Unlike RoleFlagType, each value except 0 is a single bit, so traits can be combined and
    /// tested with &amp;: MoveLine | NoAttack is 128 | 1024 = 1152. A new trait needs an unused
    /// power of two.
    /// </summary>
    public enum ChaAICharacter
    {
        ChaAICharacter_Nothing = 0, ChaAICharacter_MoveLine = 128, ChaAICharacter_NoAttack = 1024,
        ChaAICharacter_FitDynamicWall = 4096,
    }

    /// <summary>
    /// Starts at 1, so a default value of 0 is none of these states.
    /// </summary>
    public enum RolePicState { Normal = 1, CreateHightLight = 2, ChooseHightLight = 3 }
}
