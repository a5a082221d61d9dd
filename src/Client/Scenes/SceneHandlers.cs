/*
 * Acts on the server's scene notices according to NotifyType: it replaces the list of scene lines,
 * opens a message box, or updates the red point and music of an activity. Other types do nothing,
 * nor does an activity notice without an ActivityType.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_SCENENOTIFYHandler
{
    const int LineList = 0, NoticeBox = 1, ActivityState = 2, ActivityTrack = 81;

    partial void Handle(GC_SceneNotify packet, ref PACKET_EXE result)
    {
        switch (packet.NotifyType)
        {
            case LineList:
                var lines = SceneLineInfoData.Instance;
                lines.LineMax = packet.lineIndexCount;
                lines.IsTongDeno = packet.IsTongDeno;
                // Cleared before filling, so that a packet replaces the previous lines instead of
                // adding to them.
                lines.UniqLineId.Clear();
                lines.LineIndex.Clear();
                for (var i = 0; i < packet.lineUniqIDCount; i++) lines.UniqLineId.Add(packet.GetLineUniqID(i));
                for (var i = 0; i < packet.lineIndexCount; i++) lines.LineIndex.Add(packet.GetLineIndex(i));
                break;
            case NoticeBox:
                MessageBoxLogic.OpenOKBox(5586, 1000);
                break;
            case ActivityState when packet.HasActivityType:
                // Type 1 shows the point and changes the music, type 2 only shows the point, and
                // type 0 hides it but leaves the music playing.
                FunctionRootLogic.ShowRedPoint(packet.ActivityType != 0);
                if (packet.ActivityType == 1 && GameManager.gameManager.SceneLogic.Lives(out var scene)) scene.PlaySceneBGMusicByID(ActivityTrack);
                break;
        }
    }
}
