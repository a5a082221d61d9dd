/*
 * Applies the server's answer to a ping, taking the calendar time and the clock sample
 * independently, as either may be absent.
 */
using AIToolkit;

namespace SPacket.SocketInstance;

public sealed partial class GC_RET_PINGHandler
{
    partial void Handle(GC_RET_PING packet, ref PACKET_EXE result)
    {
        var timer = GameTimer.instance;
        if (packet.HasNoparam)
        {
            timer.timesync.server_begin_time = packet.Noparam;
            timer.ServerTimeStamp = packet.Noparam;
            if (GameManager.gameManager != null && GameManager.gameManager.TongMgr != null)
                GameManager.gameManager.TongMgr.Servertime = GlobalFunction.LinuxTimeToDataTime((uint)packet.Noparam);
        }
        // SyncTime also cancels the pending SetHaveLag call, so an answer lacking either time
        // leaves that call scheduled.
        if (packet.HasRequest_time && packet.HasGlobal_time) timer.SyncTime((int)packet.Request_time, (int)packet.Global_time);
        ClientCI.ClearNetBreak();
    }
}
