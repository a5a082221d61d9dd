/*
 * Applies mission, timer and target packets to the client. Mission updates go to the shared
 * MissionManager, which changes its list and may start moving the player. The other two handlers
 * pass times to the script module FunctionRootLogic, and the last one first gives the player's AI
 * a position.
 */
using Engine;
using Games.Mission;
using GCGame.Table;

namespace SPacket.SocketInstance;

public sealed partial class GC_MISSION_UPDATEHandler
{
    const uint Doing = 2, Complete = 3, Submit = 4;

    partial void Handle(GC_Mission_Update packet, ref PACKET_EXE result)
    {
        var book = GameManager.gameManager.MissionManager;
        var (mission, num) = ((int)packet.MissionID, (int)packet.Num);
        switch (packet.State)
        {
            case Doing:
                // A mission already held keeps its state here and only gets new progress, so a
                // collection mission sends the player on after each update until it is completed.
                book.AddMissionToUser(mission, num, (byte)MissionState.Mission_Accepted);
                if (TableManager.GetMissionDictionaryByID(mission, 0) is not { } text) result = PACKET_EXE.PACKET_EXE_ERROR;
                else if (book.GetMissionState(mission) != (byte)MissionState.Mission_Completed && text.MissionType == (int)TableType.Table_CollectItem)
                    book.MissionPathFinder(mission, false);
                break;
            case Submit:
                if (TableManager.GetMissionBaseNewByID(mission, 0) is { GroupID: > 0 }) book.bCanAutoDoNextMission = false;
                book.CompleteMissionOver(mission);
                break;
            case Complete:
                // For a mission already held, AddMissionToUser stores num and returns false, so
                // the status still has to be set.
                if (!book.AddMissionToUser(mission, num, (byte)MissionState.Mission_Completed)) book.SetMissionState(mission, (byte)MissionState.Mission_Completed, num);
                break;
        }
    }
}

public sealed partial class GC_SHOWTIMERTOCLIENTHandler
{
    const int Opens = 5246, Closes = 5247;

    partial void Handle(GC_ShowTimerToClient packet, ref PACKET_EXE result)
    {
        if (packet.TimerType is 1 or 2)
            Scripts.CallModule("FunctionRootLogic", "SetExitTimeData", packet.HasTimeLefted ? packet.TimeLefted : 0, packet.TimerType == 2 ? Closes : Opens);
    }
}

public sealed partial class GC_FB_TARGETINFOHandler
{
    partial void Handle(GC_FB_TargetInfo packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var player)) return;
        // The packet's Y becomes the scene's Z, and a missing coordinate counts as 0.
        if (player.aiEntity.Lives(out var entity))
            entity.SetTargetPosition(new Vector3(packet.HasTarposX ? packet.TarposX : 0, 0f, packet.HasTarposY ? packet.TarposY : 0));
        Scripts.CallModule("FunctionRootLogic", "SetExitTimeData", 0, packet.HasTimeLefted ? packet.TimeLefted : 0, packet.HasStrid ? packet.Strid : 0);
    }
}
