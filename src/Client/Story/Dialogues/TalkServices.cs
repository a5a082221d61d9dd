using Engine;
using static OptionData;

/// <summary>What people do for a player who asks them: one heals, another takes him somewhere. The server knows who does what.</summary>
static class TalkServices
{
    const int Service = 1;

    public static void Register()
    {
        foreach (var kind in (ReadOnlySpan<DialogEventType>)[DialogEventType.EVENT_RECOVER, DialogEventType.EVENT_PAOSHANG])
        {
            var option = new OptionData { type = kind };
            option.SetDel(Ask, null, static _ => { }, null);
            OptionDataManager.Instance.SetOptionData(option);
        }
    }

    static void Ask(object? _)
    {
        if (!NPCDialogManager.Instance.CareCha.Lives(out var talker)) return;
        var request = (CG_Option_Dialog)PacketDistributed.CreatePacket(MessageID.PACKET_CG_OPTION_DIALOG);
        request.WID = (uint)talker.objID;
        request.OptionId = 0;
        request.Chooseid = Service;
        request.SendPacket();
    }
}
