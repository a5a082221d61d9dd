using Engine;

namespace SPacket.SocketInstance;

/// <summary>Handles the server's message that an NPC is ready to talk to the player.</summary>
public sealed partial class GC_INTERACTNPCHandler
{
    partial void Handle(GC_InteractNPC packet, ref PACKET_EXE result)
    {
        if (ObjManager.Instance.PlayerCha.Lives(out var player)) player.InteractToNpc(packet.WID, (GC_InteractNPC.Interact_Msg_Type)packet.Msg_Type, packet.OptionDialogID);
        else result = PACKET_EXE.PACKET_EXE_ERROR;
    }
}
