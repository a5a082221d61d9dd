using Engine;
using GCGame.Table;

namespace SPacket.SocketInstance;

/// <summary>A great beast has come. Who stands in a city and is strong enough may go there.</summary>
public sealed partial class GC_WORLDBOSSOPENMESSAGEHandler
{
    const int Question = 6463, City = 1;

    /// <summary>The one that was announced last.</summary>
    public int m_bossID;

    partial void Handle(GC_WorldBossOpenMessage packet, ref PACKET_EXE result)
    {
        if (!packet.HasBossID) return;
        var boss = m_bossID = packet.BossID;
        if (TableManager.GetWorldBossByID(boss, 0) is not { } row || TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is not { } scene
            || TableManager.GetActiveValueByID(row.ActivityId, 0) is not { } activity || ClientCI.GetClientCI() is not { } player) return;
        if (player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level) < activity.InvolveLevel || scene.CityType != City) return;
        // It waits for the end of a talk, say, and another beast may have come by then.
        if (MainUILogic.Instance().Lives(out var screen)) screen.Ask(boss, UncalledWindow.Box(Ask, () => Join(boss)));
    }

    static void Ask(Action join) => MessageBoxLogic.OpenOKCancelBox(StrDictionary.GetClientDictionaryString($"#{{{Question}}}"), "", join);

    public void OnJoinWorldBoss() => Join(m_bossID);

    static void Join(int boss)
    {
        if (TableManager.GetWorldBossByID(boss, 0) is not { } row) return;
        var request = CG_JoinActive.Take();
        request.ActiveIndex = row.ActivityId;
        request.SendPacket();
    }
}
