/*
 * Decodes the frames that a client sends and finds the handler for each message. TakeFrame checks
 * the head, parses the body into a pooled message, passes it to Answer and recycles it afterwards,
 * so handlers must not keep the message. Answer tries the topics, then AnswerPlayer, AnswerOwner,
 * AnswerTraveller and AnswerFighter, until one returns true. The later groups rely on checks made
 * on the way: a Figure must exist from AnswerOwner on, and a Fighter for AnswerFighter.
 */
using System.Buffers.Binary;
using Google.Protobuf;
using Server.Net;

namespace Server;

// Handles requests from the client and its scripts.
public sealed partial class Player
{
    /// <summary>
    /// The head consists of two bytes for the route and two for the message number.
    /// </summary>
    const int FrameHead = 4, HighestFightMode = 3;

    void TakeFrame(ReadOnlySpan<byte> frame)
    {
        // This frame is shorter than FrameHead, so it has to be recognised before the length check
        // drops it.
        if (frame.SequenceEqual<byte>([11, 23, 0]))
        {
            Arrive();
            return;
        }
        // The first bytes show whether the client or a script sent the packet, and whether it is for the game server or the ranking server. This
        // server acts as both.
        var isForSecond = frame is [0x00 or 0x01, 0x90, ..];
        // The && binds more tightly than the ||: short frames are dropped on either route, and the
        // second bytes are only compared if the frame is not for the ranking server.
        if (frame.Length < FrameHead || !isForSecond && frame is not [0xFE or 0xFD, 0, ..])
            return;

        // The number is big-endian here, although Messages.Record writes it in little-endian
        // order. The bytes 1 and 2 give 258.
        var id = (MessageID)BinaryPrimitives.ReadUInt16BigEndian(frame[2..]);
        // The ranking request must come by the second route, and nothing else may. A mismatch is
        // ignored, as is a number for which no message can be created.
        if (isForSecond != id is MessageID.PACKET_CG_REQUEST_RANKINGLIST || PacketDistributed.CreatePacket(id) is not { } message)
            return;
        try
        {
            message.ParseFrom(frame[FrameHead..]);
            Answer(message);
        }
        catch (InvalidProtocolBufferException e)
        {
            ServerLog.Info($"{account.Name} sent an invalid {id}: {e.Message}");
        }
        finally
        {
            // Runs even if a handler throws. Only invalid message data is caught above; other
            // exceptions reach the caller after the message is back in its pool.
            message.ResetAndRecycle();
        }
    }

    /// <summary>
    /// Passes the message to the first handler that accepts it. Messages that arrive too early, for example before the player is in a scene, are
    /// ignored.
    /// </summary>
    void Answer(PacketDistributed message)
    {
        // Pings are answered even before the player is playing. For the rest, each && goes on only
        // while no handler has accepted the message, so a chat line reaches Say even without a
        // Figure.
        if (message is CG_PING ping)
            Answer(ping);
        else if (IsPlaying && !Array.Exists(Topics, topic => topic.Answer(message)) && !AnswerPlayer(message)
            && Figure != null && !AnswerOwner(message) && !AnswerTraveller(message) && Fighter != null)
            AnswerFighter(message);
    }

    /// <summary>
    /// Returns true if the kind of message is known here, even if the request itself is then
    /// refused. The other groups that return a bool do the same.
    /// </summary>
    bool AnswerPlayer(PacketDistributed message)
    {
        switch (message)
        {
            case CG_CHAT line:
                Say(line);
                break;
            case CG_Group request:
                Answer(request);
                break;
            case CG_TongCommonOperation request:
                Answer(request);
                break;
            case CG_REQUEST_RANKINGLIST request:
                Answer(request);
                break;
            // Other view types do not match and fall through to false.
            case CG_ASK_OTHER_PLAYER_DATA { Viewtype: (int)CG_ASK_OTHER_PLAYER_DATA.ViewType.PLAYER } request:
                LookAt(request.CharID);
                break;
            case CG_JoinActive activity:
                Join(activity.ActiveIndex);
                break;
            // This request and the next one are answered with a fixed notice and change nothing.
            case CG_Revival:
                Notify(Notice.NoRebirth);
                break;
            case CG_ExtendItemSlot:
                Notify(Notice.LargestBag);
                break;
            default:
                return false;
        }
        return true;
    }

    bool AnswerOwner(PacketDistributed message)
    {
        switch (message)
        {
            case CG_PickUpItem request:
                PickUp((uint)request.WID);
                break;
            case CG_Item_Operate_Req order:
                Execute(order);
                break;
            case CG_ItemShop_bug order:
                Buy(order);
                break;
            case CG_ItemCombine order:
                Combine(order);
                break;
            case CG_Partner order:
                Call(order);
                break;
            case CG_SetAutoDrink request:
                DrinkBelow(request.NSetAutoDrinkHP, request.NSetAutoDrinkMP);
                break;
            default:
                return false;
        }
        return true;
    }

    bool AnswerTraveller(PacketDistributed message)
    {
        switch (message)
        {
            case CG_Client_Obj_Move move:
                Move(move);
                break;
            case CG_Change_Rotation turn:
                // The message counts thousandths of a radian. As % keeps the sign, 360 is added
                // before the second %, which brings the result into the range from 0 to below 360:
                // -1571 gives about -90 and then 270 degrees.
                Figure!.Yaw = (float)((turn.FDirRad / 1000.0 * 180 / Math.PI % 360 + 360) % 360);
                // Passes on the received number, not the converted Yaw, so no rounding is added.
                scene!.Broadcast(Figure, Messages.Turn(Figure, turn.FDirRad), this);
                break;
            case CG_ChangeScene change:
                ChangeScene(change);
                break;
            // Also matches without a Fighter. A dead one's trigger falls through to false, and
            // AnswerFighter has no case for it, so it is ignored.
            case CG_Teleport_Trigger trigger when Fighter is not { IsDead: true }:
                TakeTeleport(trigger.TeleportID);
                break;
            case CG_ClientCopyScene { NType: Victory }:
                Win();
                break;
            // Modes outside 0 to 3 do not match and are ignored.
            case CG_ObjPKMode { PkMode: >= 0 and <= HighestFightMode } mode:
                ChooseMode(mode.PkMode);
                break;
            case CG_Change_Target target:
                scene!.Broadcast(Figure!, Messages.Target(Figure!, target.NTargetID), this);
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>
    /// The last group, so it returns nothing and unknown messages end here. Dead fighters are not
    /// held back, since Revive is called from here too.
    /// </summary>
    void AnswerFighter(PacketDistributed message)
    {
        switch (message)
        {
            case CG_Use_Skill request:
                UseSkill(request);
                break;
            case CG_InteractNPC request:
                Approach((uint)request.WID);
                break;
            case CG_Option_Dialog answer:
                Ask(answer.WID, answer.Chooseid);
                break;
            case CG_Mount request:
                Answer(request);
                break;
            case CG_Char_Revive_Req request:
                Revive(request.NType);
                break;
            case CG_NormalAction request:
                Act(request);
                break;
            case CG_Skill_learn request:
                Learn((int)request.NSkillID);
                break;
            case CG_Skill_Learn_All:
                LearnAll();
                break;
            case CG_Skill_learn_data:
                SendSkills();
                break;
            case CG_Skill_ChangeTalent request:
                ChangeTalent(request.NSkillID, request.NTalent);
                break;
        }
    }

    void Answer(CG_PING ping)
    {
        // Each part is answered only if the ping has it. The client's own time goes back unchanged
        // beside the server's milliseconds. An empty ping still gets an empty answer.
        var answer = GC_RET_PING.Take();
        if (ping.HasNoparam)
            answer.SetNoparam(server.CalendarTime);
        if (ping.HasLocaltime)
        {
            answer.SetRequest_time(ping.Localtime);
            answer.SetGlobal_time(server.Milliseconds);
        }
        Send(Messages.Record(answer));
    }
}
