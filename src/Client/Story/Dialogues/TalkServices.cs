using Engine;
using static OptionData;

/// <summary>Services that NPCs offer in dialogues, such as healing, travel and storage.</summary>
static class TalkServices
{
    const int Service = 1;

    public static void Register()
    {
        Register(DialogEventType.EVENT_RECOVER, Ask);
        Register(DialogEventType.EVENT_PAOSHANG, Ask);
        Register(DialogEventType.EVENT_CANGKU, static _ => Scripts.RaiseUIEvent("BackPackManager", "ShowUI", (int)GlobalDefine.BackPackActiveFuncType.WareHouse));
    }

    /// <summary>Registers a service. The first answer requests it, and the second one only ends the dialogue.</summary>
    static void Register(DialogEventType kind, OptionHandlerDel service)
    {
        var option = new OptionData { type = kind };
        option.SetDel(service, null, static _ => { }, null);
        OptionDataManager.Instance.SetOptionData(option);
    }

    static void Ask(object? _)
    {
        if (!NPCDialogManager.Instance.CareCha.Lives(out var talker)) return;
        var request = CG_Option_Dialog.Take();
        request.WID = (uint)talker.objID;
        request.OptionId = 0;
        request.Chooseid = Service;
        request.SendPacket();
    }
}
