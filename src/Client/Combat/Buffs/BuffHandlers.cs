/*
 * Carries out server messages that add or remove buffs or play an effect at a place. Both add
 * handlers call ServerBuffs.TryCreate, fill in what their message has in addition, and only then
 * pass the buff to the character's buff manager. Removal finds the buff by the ID that TryCreate
 * assigned.
 */
using Engine;

namespace SPacket.SocketInstance;

/// <summary>Creates buffs that the server adds. Both the character that gets the buff and the one that caused it must be in view.</summary>
static class ServerBuffs
{
    /// <summary>
    /// Use cha and buff only if the result is true. In that case cha.buffManager is not null, which
    /// the callers rely on.
    /// </summary>
    public static bool TryCreate(int bearer, int source, int buffType, int seconds, int id, out ClientCha cha, out Buff buff)
    {
        buff = null!;
        // These checks come before CreateBuff, so a rejected message takes nothing from the pools.
        if (!ObjManager.Instance.GetObj(bearer).Lives(out cha!) || cha.buffManager is null || !ObjManager.Instance.GetObj(source).Lives(out var from)) return false;
        buff = BuffFactory.CreateBuff(buffType, from, seconds);
        if (buff.buffTable is null)
        {
            // No manager will ever own this buff, so it has to go back to the pool here.
            buff.Store();
            return false;
        }
        buff.SetBuffGUID(id);
        buff.bCreatedFromServer = true;
        return true;
    }
}

public sealed partial class GC_SERVER_OBJ_ADDBUFFHandler
{
    partial void Handle(GC_Server_Obj_AddBuff packet, ref PACKET_EXE result)
    {
        if (!ServerBuffs.TryCreate(packet.WID, packet.ISrcID, packet.WBuffID, packet.FDuration, packet.IBuffGUID, out var cha, out var buff)) return;
        // Set before AddBuff, so that the value is there when the buff starts.
        buff.buff_runtime_value = packet.IValue;
        cha.buffManager!.AddBuff(buff);
    }
}

public sealed partial class GC_SERVER_OBJ_ADDBUFFWITHVALUECHANGEHANDLERFORRUNTIMEHandler
{
    partial void Handle(GC_Server_Obj_AddBuffWithValueChangeHandlerForRuntime packet, ref PACKET_EXE result)
    {
        if (!ServerBuffs.TryCreate(packet.WID, packet.ISrcID, packet.WBuffID, packet.FDuration, packet.IBuffGUID, out var cha, out var buff)) return;
        // Taken only after the buff exists, since otherwise nothing would return it to its pool.
        // From the assignment below on, the buff owns it and stores it in Reset.
        var change = BuffFactory.ChangeValueHandlerPool.New();
        (change.valueType, change.value, change.isCent, change.fInterval) = (packet.IValueType, packet.FValue, packet.BIsCent != 0, packet.FInterval);
        buff.valueChangeHandlerForRunTime = change;
        cha.buffManager!.AddBuff(buff);
    }
}

public sealed partial class GC_SERVER_OBJ_REMOVEBUFFHandler
{
    partial void Handle(GC_Server_Obj_RemoveBuff packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha)) return;
        // A message without a reason counts as NormalRemove, not as the enum's zero value
        // JustClientRemove. The difference is visible: IceEffectHandler plays its burst for the
        // first but not for the second.
        cha.buffManager?.RemoveBuffByBuffGUID(packet.IBuffGUID, packet.HasIRemoveBuffReason ? (BuffRemoveType)packet.IRemoveBuffReason : BuffRemoveType.NormalRemove);
    }
}

public sealed partial class GC_ADDEFFECTHandler
{
    partial void Handle(GC_AddEffect packet, ref PACKET_EXE result)
    {
        // The message has only ground coordinates, so its Y becomes Z and the height is looked up.
        // Position 10, 20 becomes (10, height, 20).
        var place = new Vector3(packet.PosX, PathFinder.GetHeight(packet.PosX, packet.PosY), packet.PosY);
        if (GameManager.gameManager.EffectManager.Lives(out var effects)) effects.PlayEffect(packet.EffectID, null, place, Quaternion.Identity, packet.Time, out _);
    }
}
