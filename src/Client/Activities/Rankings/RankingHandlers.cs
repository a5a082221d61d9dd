using Assets.KRMain.KRScript.RankingList;

namespace SPacket.SocketInstance;

/// <summary>Handles a page of a ranking. It is ignored if the window has been closed.</summary>
public sealed partial class GC_RANKINGLISTHandler
{
    partial void Handle(GC_RANKINGLIST packet, ref PACKET_EXE result)
    {
        if (RankingListManager.CheckInstance()) RankingListManager.Instance.HandlePBPacket(packet);
    }
}
