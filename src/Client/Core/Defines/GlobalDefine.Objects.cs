// Objects and events. Messages, tables and scripts use the same numbers.
public partial class GlobalDefine
{
    /// <summary>
    /// Invalid is -1 because 0 is a real type. A field that is never assigned therefore reads as
    /// OBJTYPE_CHA, not as invalid.
    /// </summary>
    public enum ObjType { OBJTYPE_INVALID = -1, OBJTYPE_CHA = 0, OBJTYPE_ITEM = 1, OBJTYPE_COLLECT = 2 }

    public enum ClientChaType
    {
        ClientCha_MainPlayer = 0, ClientCha_OtherPlayer = 1, ClientCha_NPC = 2, ClientCha_CutScene_Actor = 3,
    }

    /// <summary>
    /// Separate bits, so one player can have several relations: Friend and Tong together are 3.
    /// </summary>
    public enum ClientRelationType { Friend = 1, Tong = 2, Marry = 4, Sworn = 8 }

    /// <summary>
    /// Here 0 is the invalid value, so an unassigned field reads as invalid.
    /// </summary>
    public enum ObjDestroyType
    {
        ObjDestroyType_Invalid = 0, ObjDestroyType_Vanish = 1, ObjDestroyType_DelayVanish = 2, ObjDestroyType_Nomal = 3,
        ObjDestroyType_WaitVanish = 4, ObjDestroyType_Prison = 5, ObjDestroyType_OutPrison = 6, ObjDestroyType_DeadFloat = 7,
        ObjDestroyType_Suicide = 8, ObjDestroyType_BreakUp = 9,
    }

    public enum EventType
    {
        EVENT_TYPE_MOVE = 0, EVENT_TYPE_STOP = 1, EVENT_TYPE_USESKILL = 2, EVENT_TYPE_BEHIT = 3, EVENT_TYPE_TRANS = 4,
        EVENT_TYPE_DIE = 5, EVENT_TYPE_DEFINE = 6,
    }
}
