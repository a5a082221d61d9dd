using Engine;
using GCGame.Table;

namespace SPacket.SocketInstance;

/// <summary>Announces a world boss. Players who are in a city and have the required level are asked whether they want to join the fight.</summary>
public sealed partial class GC_WORLDBOSSOPENMESSAGEHandler
{
    const int Question = 6463, City = 1;

    /// <summary>The last boss that was announced.</summary>
    public int m_bossID;

    partial void Handle(GC_WorldBossOpenMessage packet, ref PACKET_EXE result)
    {
        if (!packet.HasBossID) return;
        var boss = m_bossID = packet.BossID;
        if (TableManager.GetWorldBossByID(boss, 0) is not { } row || TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is not { } scene
            || TableManager.GetActiveValueByID(row.ActivityId, 0) is not { } activity || ClientCI.GetClientCI() is not { } player) return;
        if (player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level) < activity.InvolveLevel || scene.CityType != City) return;
        // The question may have to wait, for example until a dialogue ends, and another boss may have been announced by then.
        if (MainUILogic.Instance().Lives(out var screen)) screen.Ask(boss, AutomaticWindow.Box(Ask, () => Join(boss)));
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
