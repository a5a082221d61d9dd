/*
 * Applies received packets about combat relations to characters in the scene: whom one targets,
 * whom it has hatred for, and which group it is in. Each handler looks up its character by the
 * packet's WID and sets result to PACKET_EXE_ERROR if that fails; on success it leaves result as
 * the caller set it. Both hatred handlers change the character's data first and then refresh the
 * other character's head display through the shared ShowOnPlate.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHANGE_TARGETHandler
{
    partial void Handle(GC_Change_Target packet, ref PACKET_EXE result)
    {
        if (ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha)) cha.SetTargetChaID((int)packet.NTargetID);
        else result = PACKET_EXE.PACKET_EXE_ERROR;
    }
}

/// <summary>Adds a player who can be attacked even in peace mode.</summary>
public sealed partial class GC_ADD_HATREDHandler
{
    partial void Handle(GC_ADD_HATRED packet, ref PACKET_EXE result)
    {
        // A character without client data counts as an error too, because the hatred entries are
        // kept there.
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha) || cha.GetClientCI() is not { } data)
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        data.AddHatred(packet.CharID);
        ShowOnPlate(packet.CharID);
    }

    /// <summary>
    /// Takes a character ID, not an object ID like WID. If that character is not in the scene,
    /// nothing happens and no error is reported.
    /// </summary>
    internal static void ShowOnPlate(long charID)
    {
        if (ObjManager.Instance.FindChaInSceneByCharID(charID).Lives(out var cha)) cha.headInfoHodler?.RefreshPkModel();
    }
}

public sealed partial class GC_REMOVE_HATREDHandler
{
    partial void Handle(GC_REMOVE_HATRED packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha) || cha.GetClientCI() is not { } data)
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        data.RemoveHatred(packet.CharID);
        GC_ADD_HATREDHandler.ShowOnPlate(packet.CharID);
    }
}

/// <summary>Changes a character's side.</summary>
public sealed partial class GC_AI_GROUPHandler
{
    partial void Handle(GC_AI_GROUP packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        cha.GetGroup = packet.GroupIndex;
        UIHeadInfoHolder.RefreshPKModel(cha);
    }
}
