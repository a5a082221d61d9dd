/*
 * Reacts to three server packets that concern other players: looking somebody up, the answer to a
 * friend request, and the walk to a place in a ceremony. The first two end in a notice or a
 * window. The third either makes the player run straight to the point or starts an automatic
 * search, whose callback reports the arrival to the server.
 */
using Engine;
using static GlobalDefine;

namespace SPacket.SocketInstance;

/// <summary>Opens the window that shows another player's data. A script fills it.</summary>
public sealed partial class GC_OTHER_PLAYER_DATAHandler
{
    const int NobodyThere = 4948;

    partial void Handle(GC_OTHER_PLAYER_DATA packet, ref PACKET_EXE result)
    {
        // An empty name is taken to mean that no such player was found.
        if (packet.Name.IsEmpty) CentreNoticeLogic.AddNotice(GCGame.Utils.GetDicByID(NobodyThere));
        else UIManager.ShowUI(UIInfo.OtherPlayerMenu);
    }
}

/// <summary>Shows the result of a friend request.</summary>
public sealed partial class GC_SRS_ADDFRIEND_RSTHandler
{
    const int IsFriendNow = 4719;

    partial void Handle(GC_SRS_AddFriend_Rst packet, ref PACKET_EXE result)
    {
        if (packet.Rst == 0)
        {
            CentreNoticeLogic.AddNotice(GCGame.Utils.GetDicByID(IsFriendNow, ConverUtil.gbkToUtf8String(packet.SzName.ToByteArray())));
            return;
        }
        // A code without its own entry, such as -4, gets the general text 4715.
        CentreNoticeLogic.AddNotice(packet.Rst switch
        {
            -1 => 4712,
            -2 => 4713,
            -3 => 4714,
            -5 => 4718,
            -6 => 4716,
            -10 => 4717,
            _ => 4715,
        });
    }
}

/// <summary>Moves the player to their place in the sworn brothers ceremony. With automatic travel, the server is notified when the player arrives.</summary>
public sealed partial class GC_JIEYIMOVETOPOINTHandler
{
    const int Hundredths = 100, Straight = 1, Any = -1;
    const float Near = 1f;

    partial void Handle(GC_JieYiMoveToPoint packet, ref PACKET_EXE result)
    {
        // Fewer than three values are not a point, so the order is ignored.
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || packet.PointInfoList is not [var x, var y, var z, ..] order) return;
        // Coordinates arrive in hundredths, so 1200 becomes 12.
        var point = new Vector3(x / Hundredths, y / Hundredths, z / Hundredths);
        // A fifth value selects the direct run, which needs the value 1 and a player who is free
        // to move. No arrival message is sent for it.
        if (order.Count > 4)
        {
            if (order[4] != Straight || !player.IsEnbleFlag(RoleFlagType.MOVE)) return;
            // Cancel the walk to any earlier destination.
            if (AutoSearchManager.instance.Lives(out var earlier)) earlier.StopSearch();
            player.RunTo(point);
        }
        else if (AutoSearchManager.instance.Lives(out var search))
        {
            // The fourth value is the direction, also in hundredths, or 0 if it was not sent. It
            // is boxed as an int, which the cast in the callback relies on.
            object place = order.Count > 3 ? order[3] / Hundredths : 0;
            search.SearchToTarget(GameManager.gameManager.RunningScene, point, Any, Any, Any, ObjType.OBJTYPE_CHA, Near, true, JieYiRunToPointComplete, place, null);
        }
    }

    /// <summary>
    /// Runs when the search is complete. param1 is the direction that Handle passed to
    /// SearchToTarget, and a null there would make the cast throw.
    /// </summary>
    void JieYiRunToPointComplete(ObjWLP? targetObj, object? param1, object? param2)
    {
        var message = CG_JieYiRunToPointComplete.Take();
        message.SetDir((int)param1!);
        message.SendPacket();
    }
}
