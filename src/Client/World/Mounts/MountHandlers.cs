using Engine;

namespace SPacket.SocketInstance;

/// <summary>Makes a character mount or dismount.</summary>
public sealed partial class GC_MOUNTHandler
{
    partial void Handle(GC_Mount packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        cha.InitMountManager();
        cha.mountManager!.MountHorse(packet.MountID);
    }
}

/// <summary>Updates the level of the player's mount.</summary>
public sealed partial class GC_MOUNT_DATAHandler
{
    partial void Handle(GC_Mount_Data packet, ref PACKET_EXE result) =>
        GameManager.gameManager.MountDataMgr.UpdateMountData(packet.CurDevelopMount, packet.CurStarLevel, packet.CurMountExp);
}
