/*
 * Applies server messages about a character's state, the player's battle status and a character's
 * PK mode. Handlers that look up a character by ID report an error if the lookup fails.
 */
using Engine;
using static GlobalDefine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHANGE_STATEHandler
{
    partial void Handle(GC_Change_State packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        // The time arrives in milliseconds, so 1500 becomes 1.5 seconds.
        var (state, time) = ((RoleState)packet.NStateType, packet.NStateTime / 1000f);
        // Forced, so neither level nor OnCanChangeState can refuse it, though a negative time
        // still does. The state and time are also stored on the character, even when it has no
        // state manager.
        cha.stateManager?.ChangeState(state, time, true);
        (cha.stateBeforeInit, cha.stateTimeBeforeInit) = (state, time);
    }
}

public sealed partial class GC_IN_OUT_BATTLE_STATUSHandler
{
    const float BattleSeconds = 180f;
    const int BattleOver = 5321;

    partial void Handle(GC_IN_OUT_BATTLE_STATUS packet, ref PACKET_EXE result)
    {
        if (ClientCI.GetClientCI() is not { } data) return;
        // Read before the overwrite, so that the notice appears only when a battle ends. Each
        // status of 1 sets the countdown back to 180.
        var fought = data.IsInBattleStatus;
        data.IsInBattleStatus = packet.Status == 1;
        if (data.IsInBattleStatus) data.LeftBattleStatusTimes = BattleSeconds;
        else if (fought) CentreNoticeLogic.AddNotice(BattleOver, []);
    }
}

public sealed partial class GC_OBJPKMODEHandler
{
    partial void Handle(GC_ObjPKMode packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        cha.GetPKMode = packet.PkMode;
        UIHeadInfoHolder.RefreshPKModel(cha);
        // Refresh the displayed mode, because the server may have refused the player's choice.
        if (cha.IsMainPlayer() && PlayerFrameLogic.Instance().Lives(out var frame)) frame.UpdateCoutine();
    }
}

public sealed partial class GC_SET_DEFHandler
{
    partial void Handle(GC_Set_Def packet, ref PACKET_EXE result)
    {
        // Only checks that the object exists; the packet changes nothing on it.
        if (ObjManager.Instance.GetObj(packet.ObjID) == null) result = PACKET_EXE.PACKET_EXE_ERROR;
    }
}
