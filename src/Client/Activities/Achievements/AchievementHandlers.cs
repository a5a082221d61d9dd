/*
 * Passes achievement packets on to AchievementDataManager; the handlers keep no state of their own
 * and leave result as it came. Single changes are forwarded field by field, while the full list is
 * first checked against its declared count and then applied with completion dates ahead of
 * counters.
 */
namespace SPacket.SocketInstance;

public sealed partial class GC_ACHIEVEMENT_ACTIVERSTHandler
{
    partial void Handle(GC_Achievement_ActiveRst packet, ref PACKET_EXE result)
    {
        if (packet.NState == 0) AchievementDataManager.Instance.ReciveAchievementComplete(packet.NID, packet.NCurrentschedule, packet.NTime);
    }
}

public sealed partial class GC_ISSUEDACHIEVEMENTPOINTHandler
{
    partial void Handle(GC_issuedAchievementPoint packet, ref PACKET_EXE result) => AchievementDataManager.Instance.ReciveAchievementPointChanged(packet.NNum);
}

public sealed partial class GC_ACHIEVEMENT_UPDATESCHEDULEHandler
{
    partial void Handle(GC_Achievement_UpdateSchedule packet, ref PACKET_EXE result) =>
        AchievementDataManager.Instance.ReciveAchievementValueChanged(packet.Ntype, packet.Nschedule);
}

/// <summary>Handles the progress and completion dates of all achievements.</summary>
public sealed partial class GC_ASKALLACHIEVEMENTINFOHandler
{
    partial void Handle(GC_AskallAchievementInfo packet, ref PACKET_EXE result)
    {
        // The declared count has to match the entries received. On a mismatch the whole list is
        // dropped before anything is stored.
        if (packet.Num != packet.AchievementInfoCount)
        {
            DebugLogger.LogError("AchievementInfoList count is not equal to packet.num");
            return;
        }
        var achievements = AchievementDataManager.Instance;
        // With no entries the loop below makes no pass, so the empty list is reported here.
        if (packet.Num < 1) achievements.ReciveAllAchievementInfo([]);
        // Set the completion date before updating the counters, which may complete the achievement without a date.
        foreach (var entry in packet.AchievementInfoList)
        {
            if (entry.FinshTime != 0) achievements.UpdateAchievementFinshTime(entry.NID, entry.NCurrentschedule, entry.FinshTime);
            achievements.ReciveAllAchievementInfo(packet.AchievementInfoList);
        }
    }
}
