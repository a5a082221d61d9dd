/*
 * Reacts to the server's answer about entering the hall: 0, or a packet without an answer, changes
 * the scene, 1 and 2 show a notice, and other answers are ignored.
 */
using static CG_ChangeScene;

namespace SPacket.SocketInstance;

/// <summary>Handles the reply to a request to enter the hall of the Wolf King.</summary>
public sealed partial class GC_COPYSCENE_CSLANGWANG_ENTERHandler
{
    const int Hall = 31, Refused = 5857;

    partial void Handle(GC_CopyScene_CSLangWang_Enter packet, ref PACKET_EXE result)
    {
        var answer = packet.HasResault ? packet.Resault : 0;
        if (answer == 0) ClientCI.GetClientCI()?.SendChangeScene(TYPE.ChangSceneOrLine, Hall, 0, -1, true);
        else if (answer is 1 or 2) CentreNoticeLogic.AddNotice("Debug: {0}", GCGame.Utils.GetDicByID(Refused + answer));
    }
}

public sealed partial class GC_SCN_SETTLEMENT_CSLWHandler
{
    partial void Handle(GC_Scn_Settlement_cslw packet, ref PACKET_EXE result) => packet.IsInitialized();
}
