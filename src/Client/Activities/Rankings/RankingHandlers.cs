using Assets.KRMain.KRScript.RankingList;

namespace SPacket.SocketInstance;

/// <summary>A page of a ranking. Without a window nobody waits for it.</summary>
public sealed partial class GC_RANKINGLISTHandler
{
    partial void Handle(GC_RANKINGLIST packet, ref PACKET_EXE result)
    {
        if (RankingListManager.CheckInstance()) RankingListManager.Instance.HandlePBPacket(packet);
    }
}
