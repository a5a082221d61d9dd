namespace SPacket.SocketInstance;

/// <summary>Handles changes to the player's cards, active cards and shop.</summary>
public sealed partial class GC_CARD_DATAHandler
{
    partial void Handle(GC_Card_Data packet, ref PACKET_EXE result) => CardManager.Mine?.OnCardDataChange(packet);
}

public sealed partial class GC_CARD_GETHandler
{
    partial void Handle(GC_Card_Get packet, ref PACKET_EXE result) => CardGetUILogic.ShowCardGet(packet.aCardsList);
}
