/*
 * Handles the server's mount messages: one gives a character its mount ID, the other passes the
 * player's mount level, stars and experience to MountDataManager, which also refreshes an open
 * window.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_MOUNTHandler
{
    partial void Handle(GC_Mount packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        // MountHorse is called on mountManager, so that must exist first.
        cha.InitMountManager();
        cha.mountManager!.MountHorse(packet.MountID);
    }
}

public sealed partial class GC_MOUNT_DATAHandler
{
    partial void Handle(GC_Mount_Data packet, ref PACKET_EXE result) =>
        GameManager.gameManager.MountDataMgr.UpdateMountData(packet.CurDevelopMount, packet.CurStarLevel, packet.CurMountExp);
}
