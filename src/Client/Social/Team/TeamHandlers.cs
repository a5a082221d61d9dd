/*
 * Applies two team messages to local objects. The first handler copies the leader's scene,
 * position and target into the shared GroupFollowData and hands it to the player's AI entity, but
 * only while auto-follow is on. The second stores a character's new team ID and refreshes the
 * display above its head.
 */
using AIToolkit;
using Engine;
using GCGame.Table;

namespace SPacket.SocketInstance;

/// <summary>Updates where the team leader is, for players who follow the leader automatically. Scripts handle all other messages about the team.</summary>
public sealed partial class GC_GROUPHandler
{
    /// <summary>
    /// Coordinates arrive multiplied by this, so 125000 becomes 12.5.
    /// </summary>
    const float PositionUnit = 10_000f;

    partial void Handle(GC_Group packet, ref PACKET_EXE result)
    {
        if (packet.NFlag != (uint)GC_Group.TYPE.UpdateFollowData)
        {
            Log.Warning($"Ignored team message {packet.NFlag}, which scripts should handle.");
            return;
        }
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || ClientCI.GetClientCI() is not { isAutoFollowing: true } || !player.aiEntity.Lives(out var entity)) return;
        var follow = Singleton<GroupFollowData>.Instance;
        var scene = packet.HasNData1 ? packet.NData1 : 0;
        // Compares with the previous message's scene, so this must run before the ID is
        // overwritten. A scene without a table row gets no auto-fight and range 0.
        if (follow.iScnTableID != scene)
        {
            var row = TableManager.GetSceneInfoByID((int)scene, 0);
            (follow.bAutoFollowFight, follow.fAutoFollowFightDis) = (row?.AiGroup == 1, row?.AiGroupRange ?? 0);
        }
        follow.iScnTableID = scene;
        // Absent fields become 0, so no value from an earlier message survives.
        follow.iCapTainObjID = packet.HasNData2 ? packet.NData2 : 0;
        follow.iScnUniqueID = packet.HasNData5 ? packet.NData5 : 0;
        follow.iLogicServerID = packet.HasNData6 ? packet.NData6 : 0;
        follow.iTargetID = packet.HasNHairColor ? packet.NHairColor : 0;
        follow.CaptainPos = new Vector3((packet.HasNData3 ? packet.NData3 : 0) / PositionUnit, 0f, (packet.HasNData4 ? packet.NData4 : 0) / PositionUnit);
        entity.SetGroupFollowData(follow);
    }
}

/// <summary>Handles changes to a character's team and leadership.</summary>
public sealed partial class GC_GROUPDATA_CHANGEDHandler
{
    partial void Handle(GC_GroupData_Changed packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        cha.headInfoHodler?.RefreshCaption(packet.BIsCaptain == 1);
        var former = cha.GetGroupID;
        cha.GetGroupID = packet.NGroupID;
        // Runs after the new ID is stored, and only if it differs.
        if (former != packet.NGroupID) UIHeadInfoHolder.RefreshPKModel(cha);
    }
}
