/*
 * Carries out the server's orders to remove objects, and switches the root of the teleport points
 * on or off. The destroy handler first looks the object up: an ID with no character behind it is
 * removed at once, a player goes to RemovePlayer, and other characters go to RemoveOther, where
 * the destroy type decides how they die and how long the body stays.
 */
using Engine;
using static GlobalDefine;

namespace SPacket.SocketInstance;

public sealed partial class GC_DESTROY_OBJHandler
{
    partial void Handle(GC_Destroy_Obj packet, ref PACKET_EXE result)
    {
        var id = (int)packet.WID;
        if (!ObjManager.Instance.GetObj(id).Lives(out var cha)) ObjManager.Instance.RemoveObj(id, 0f);
        else if (cha.IsPlayer()) RemovePlayer(cha, (ObjDestroyType)packet.NType);
        else RemoveOther(cha, packet);
    }

    static void RemovePlayer(ClientCha cha, ObjDestroyType type)
    {
        // Nomal only kills the player and leaves the object in place; Vanish removes it. Other
        // types change nothing here.
        if (type == ObjDestroyType.ObjDestroyType_Nomal) Kill(cha);
        if (type != ObjDestroyType.ObjDestroyType_Vanish) return;
        // Read before the link is cleared, because the partner has to be removed after its owner.
        var partner = cha.myPartner;
        cha.myPartner = null;
        ObjManager.Instance.RemoveObj(cha.objID, 0f);
        if (partner == null) return;
        partner.myOwner = null;
        ObjManager.Instance.RemoveObj(partner.objID, 0f);
    }

    static void RemoveOther(ClientCha cha, GC_Destroy_Obj packet)
    {
        // A type set on the character itself overrides the packet's; Invalid means that none was
        // set.
        var type = cha.clientDestroyType != ObjDestroyType.ObjDestroyType_Invalid ? cha.clientDestroyType : (ObjDestroyType)packet.NType;
        switch (type)
        {
            case ObjDestroyType.ObjDestroyType_DelayVanish:
                Kill(cha);
                ObjManager.Instance.RemoveObj(cha.objID, cha.GetDestroyDelayTime());
                break;
            case ObjDestroyType.ObjDestroyType_WaitVanish:
                Kill(cha);
                break;
            case ObjDestroyType.ObjDestroyType_DeadFloat:
                Kill(cha);
                ObjManager.Instance.RemoveObj(cha.objID, cha.GetDestroyDelayTime());
                Throw(cha, packet);
                break;
            case ObjDestroyType.ObjDestroyType_BreakUp:
                cha.HandleDeadBreakUp();
                ObjManager.Instance.RemoveObj(cha.objID, 0f);
                break;
            default:
                ObjManager.Instance.RemoveObj(cha.objID, 0f);
                break;
        }
    }

    static void Kill(ClientCha cha)
    {
        // A character that is already dead isn't killed a second time.
        if (!cha.IsDie()) cha.SetDie(true, false);
    }

    /// <summary>Throws the body in the direction of the final hit. If it cannot be thrown, turns it towards the attacker so that it falls backwards.</summary>
    static void Throw(ClientCha cha, GC_Destroy_Obj packet)
    {
        if (!packet.HasNAttackDirection || !packet.HasNMethodID) return;
        if (GameManager.gameManager.MethodManager?.GetModelMethodMainByID((int)packet.NMethodID) is not { } blow) return;
        // The direction arrives in thousandths of a radian: 1571 is 1.571 radians, or about 90
        // degrees.
        var way = Quaternion.FromEuler(0f, packet.NAttackDirection / 1000f * Maths.RadToDeg, 0f) * Vector3.Forward;
        cha.HandleDeadFloat(blow, way);
        if (!cha.isDeadFloating) cha.chaRotation = Quaternion.Look(-way);
    }
}

public sealed partial class GC_HIDECLIENTOBJHandler
{
    partial void Handle(GC_HideClientObj packet, ref PACKET_EXE result)
    {
        if (packet.EHide_Type == (int)GC_HideClientObj.Hide_Type.Teleport && KRTelePortPoint.telePortRoot.Lives(out var teleports))
            teleports.Active = packet.IPara1 == 1;
    }
}
