namespace SPacket.SocketInstance;

/// <summary>Cards, battle order and shop, as far as they changed.</summary>
public sealed partial class GC_CARD_DATAHandler
{
    partial void Handle(GC_Card_Data packet, ref PACKET_EXE result) => CardManager.Mine?.OnCardDataChange(packet);
}

/// <summary>What was drawn.</summary>
public sealed partial class GC_CARD_GETHandler
{
    partial void Handle(GC_Card_Get packet, ref PACKET_EXE result) => CardGetUILogic.ShowCardGet(packet.aCardsList);
}
