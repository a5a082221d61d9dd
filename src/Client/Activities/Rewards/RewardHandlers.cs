/*
 * Copies packet fields into the reward managers, or into the object whose VIP level changed. The
 * three reward handlers share one order: store the values, have the manager rebuild its item list
 * from them, then send the scripts a page number through NotifyScripts. A value missing from a
 * packet is stored as 0 or false.
 */
using Engine;
using Games.KRReward;

namespace SPacket.SocketInstance;

/// <summary>Handles the player's daily rewards for the current month.</summary>
public sealed partial class GC_REWARD_SIGN_INHandler
{
    const int SignInPage = 1;

    partial void Handle(GC_REWARD_SIGN_IN packet, ref PACKET_EXE result)
    {
        var month = RewardSignInItemManager.Instance;
        month.SignInCounts = packet.HasSignInCount ? (int)packet.SignInCount : 0;
        month.LeftAddSignInCounts = packet.HasLeftAddSignInCount ? (int)packet.LeftAddSignInCount : 0;
        month.SignInMonth = packet.HasSignInMonth ? (int)packet.SignInMonth : 0;
        month.IsTodaySigned = packet.HasTodaySigned && packet.TodaySigned != 0;
        // InitMonthData reads SignInMonth and SignInCounts, so both must be set by now. A count of
        // 3 marks the entries for days 0, 1 and 2 as claimed.
        month.InitMonthData();
        GCGame.Utils.SetTodaySigned(month.IsTodaySigned);
        NotifyScripts(SignInPage);
    }

    /// <summary>Notifies the scripts, which decide whether to open the page.</summary>
    internal static void NotifyScripts(int page)
    {
        if (LuaManager.GetInstance().Lives(out var scripts)) scripts.SendEvent("ShowRewardUI", page);
    }
}

public sealed partial class GC_REWARD_ONLINEHandler
{
    const int OnlinePage = 3;

    partial void Handle(GC_REWARD_ONLINE packet, ref PACKET_EXE result)
    {
        var online = RewardOnlieItemManager.Instance;
        (online.OnlineTimes, online.RewardIds) = (packet.HasOnlinetime ? packet.Onlinetime : 0, packet.HasRewardIds ? packet.RewardIds : 0);
        online.InitData();
        GC_REWARD_SIGN_INHandler.NotifyScripts(OnlinePage);
    }
}

public sealed partial class GC_REWARD_LEVELHandler
{
    const int LevelPage = 4;

    partial void Handle(GC_REWARD_LEVEL packet, ref PACKET_EXE result)
    {
        RewardLevelItemManager.Instance.RewardIds = packet.HasRewardIds ? packet.RewardIds : 0;
        // The mask is read only while the list is built, so it must be set first. With 5, binary
        // 101, rows 1 and 3 are marked as claimed.
        RewardLevelItemManager.Instance.InitData();
        GC_REWARD_SIGN_INHandler.NotifyScripts(LevelPage);
    }
}

public sealed partial class GC_REFRESHVIPHandler
{
    partial void Handle(GC_RefreshVIP packet, ref PACKET_EXE result)
    {
        var level = packet.HasVipLevel ? (int)packet.VipLevel : 0;
        // Without an object ID, or when the lookup finds no living object, the packet changes
        // nothing.
        if (!packet.HasObjID || !ObjManager.Instance.GetObj((int)packet.ObjID).Lives(out var somebody)) return;
        somebody.vipLevel = level;
        somebody.headInfoHodler?.RefreshVIP(level, true);
    }
}
