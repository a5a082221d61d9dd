/*
 * Turns the client's data frames into actions of the player. TakeFrame checks a frame's head,
 * parses the message and hands it to Answer, which picks a handler by message type and by the
 * player's state; what needs a fighter goes on to AnswerFighter. Movement reports pass through
 * Move, which tests them against the server's own knowledge of the figure before placing it. That
 * test rests on a credit of distance carried from report to report. Figure and scene stay null
 * until the client reports a loaded scene and Arrive runs, so handlers that use them depend on the
 * guards in Answer.
 */
using System.Buffers.Binary;
using System.Numerics;
using Google.Protobuf;
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server;

public sealed partial class Player
{
    /// <summary>
    /// A head is two bytes that tell the kind of frame and two with the message id, so the body
    /// starts at byte 4.
    /// </summary>
    const int FrameHead = 4, HighestFightMode = 3;

    /// <summary>Room for skills that carry one along and for delays on the way.</summary>
    const double Leeway = 12;

    /// <summary>
    /// Both are distances in the scene: below SamePlace a step counts as none, and up to Slip a
    /// held player's report is dropped without a pull-back.
    /// </summary>
    const double SamePlace = 0.05, Slip = 1.5;

    /// <summary>Gates take in who stands beside them; reports of steps come late.</summary>
    const double GateReach = 10;

    /// <summary>Where others last heard that the player is.</summary>
    (float X, float Z) told;

    /// <summary>
    /// The distance that reports may still cover. It was last topped up at strideAt, when the
    /// figure had run walkedAt by itself; Arrive sets walkedAt back to 0 because each new figure
    /// starts counting afresh.
    /// </summary>
    double stride = Leeway;
    double strideAt;
    double walkedAt;

    void TakeFrame(ReadOnlySpan<byte> frame)
    {
        // These three bytes report that the scene is loaded. They are shorter than a head, so this
        // test has to come before the one for length.
        if (frame.SequenceEqual<byte>([11, 23, 0]))
        {
            Arrive();
            return;
        }
        // The game's own frames and those of its scripts, to this server or to the second one, which it is too.
        var isForSecond = frame is [0x00 or 0x01, 0x90, ..];
        // && binds more tightly than ||: a frame is dropped if it is too short or if its first two
        // bytes fit neither kind. The length test also keeps the slices below within the frame.
        if (frame.Length < FrameHead || !isForSecond && frame is not [0xFE or 0xFD, 0, ..])
            return;

        var id = (MessageID)BinaryPrimitives.ReadUInt16BigEndian(frame[2..]);
        // Ids that are not listed are dropped before a message is created or parsed. A new case in
        // Answer therefore has no effect until its id is listed too.
        if (!(isForSecond ? IsAnsweredBySecond(id) : IsAnswered(id)))
            return;
        var message = PacketDistributed.CreatePacket(id);
        try
        {
            message.ParseFrom(frame[FrameHead..]);
            // The message is reset and recycled as soon as this returns or throws, so a handler
            // must copy what it needs later instead of keeping the message.
            Answer(message);
        }
        catch (InvalidProtocolBufferException e)
        {
            // Only this message is lost and the player stays connected. An InvalidDataException,
            // in contrast, passes through to Step, which closes the link.
            ServerLog.Info($"{account.Name} sends a damaged {id}: {e.Message}");
        }
        finally
        {
            message.ResetAndRecycle();
        }
    }

    static bool IsAnsweredBySecond(MessageID id) => id is MessageID.PACKET_CG_REQUEST_RANKINGLIST;

    static bool IsAnswered(MessageID id) => id is MessageID.PACKET_CG_PING or MessageID.PACKET_CG_CLIENT_OBJ_MOVE
        or MessageID.PACKET_CG_CHANGESCENE or MessageID.PACKET_CG_CLIENTCOPYSCENE or MessageID.PACKET_CG_TELEPORT_TRIGGER or MessageID.PACKET_CG_CHANGE_ROTATION or MessageID.PACKET_CG_OBJPKMODE
        or MessageID.PACKET_CG_USE_SKILL or MessageID.PACKET_CG_CHANGE_TARGET or MessageID.PACKET_CG_CHAR_REVIVE_REQ or MessageID.PACKET_CG_NORMALACTION
        or MessageID.PACKET_CG_SKILL_LEARN or MessageID.PACKET_CG_SKILL_LEARN_ALL or MessageID.PACKET_CG_SKILL_LEARN_DATA or MessageID.PACKET_CG_SKILL_CHANGETALENT
        or MessageID.PACKET_CG_MOUNT or MessageID.PACKET_CG_INTERACTNPC or MessageID.PACKET_CG_OPTION_DIALOG or MessageID.PACKET_CG_PICKUPITEM
        or MessageID.PACKET_CG_ITEM_OPERATE_REQ or MessageID.PACKET_CG_ITEMSHOP_BUG or MessageID.PACKET_CG_MISSSION_UPDATE or MessageID.PACKET_CG_EXTENDITEMSLOT
        or MessageID.PACKET_CG_PARTNER or MessageID.PACKET_CG_ITEMCOMBINE or MessageID.PACKET_CG_CARD_OPERATION
        or MessageID.PACKET_CG_ASKALLACHIEVEMENTINFO or MessageID.PACKET_CG_ASKTITLE or MessageID.PACKET_CG_ASKALLHEADTITLE or MessageID.PACKET_CG_CHANGETITLE
        or MessageID.PACKET_CG_LEVELUP_TITLE_BYID or MessageID.PACKET_CG_REWARD_GET or MessageID.PACKET_CG_JOINACTIVE
        or MessageID.PACKET_CG_CHAT or MessageID.PACKET_CG_GROUP
        or MessageID.PACKET_CG_MAIL or MessageID.PACKET_CG_ASK_OTHER_PLAYER_DATA or MessageID.PACKET_CG_TONGCOMMONOPERATION or MessageID.PACKET_CG_SETAUTODRINK or MessageID.PACKET_CG_REVIVAL;

    /// <summary>
    /// Cases are tried from top to bottom, and one whose guard fails doesn't end the search. A chat
    /// line sent before entering the game, for example, falls through to the default case, which
    /// drops it because IsPlaying is false.
    /// </summary>
    void Answer(PacketDistributed message)
    {
        switch (message)
        {
            case CG_PING ping:
                Answer(ping);
                break;
            case CG_CHAT line when IsPlaying:
                Say(line);
                break;
            case CG_Group request when IsPlaying:
                Answer(request);
                break;
            case CG_Mail request when IsPlaying:
                Answer(request);
                break;
            case CG_ASK_OTHER_PLAYER_DATA { Viewtype: (int)CG_ASK_OTHER_PLAYER_DATA.ViewType.PLAYER } request when IsPlaying:
                LookAt(request.CharID);
                break;
            case CG_TongCommonOperation request when IsPlaying:
                Answer(request);
                break;
            case CG_Revival:
                Tell(Social.Notice.NoOtherLife);
                break;
            case CG_SetAutoDrink wish when Figure != null:
                DrinkBelow(wish.NSetAutoDrinkHP, wish.NSetAutoDrinkMP);
                break;
            case CG_Client_Obj_Move move when Figure != null:
                Move(move);
                break;
            // This has to precede the other scene changes, which would otherwise take the request
            // by its scene id. Unlike them, it is open to the dead.
            case CG_ChangeScene { NType: (int)CG_ChangeScene.TYPE.ExitFB } when scene is { Plan.IsPrivate: true }:
                GoBack();
                break;
            case CG_ClientCopyScene { NType: Victory }:
                Win();
                break;
            // Without a fighter this case still applies, whereas the next two require a living
            // one. An id that FindScene doesn't know moves on to them.
            case CG_ChangeScene change when scene != null && Fighter is not { IsDead: true } && server.FindScene(change.NSceneID) is { } next:
                GoTo(next);
                break;
            // The guard itself does the work: if WatchAt returns true, nothing is left to do, and
            // if it returns false, the dungeon case below is tried.
            case CG_ChangeScene change when Fighter is { IsDead: false } && WatchAt(change.NSceneID):
                break;
            case CG_ChangeScene change when scene != null && Dungeon == null && Fighter is { IsDead: false } && IsSentInto(change.NSceneID):
                EnterDungeon(change.NSceneID);
                break;
            case CG_Teleport_Trigger trigger when scene != null && Fighter is not { IsDead: true }:
                TakeTeleport(trigger.TeleportID);
                break;
            case CG_Change_Rotation turn when Figure != null:
                // Thousandths of a radian become degrees from 0 to 360. 7000 gives 401.07 and then
                // 41.07; adding 360 before the second remainder makes negative angles positive.
                Figure.Yaw = (float)((turn.FDirRad / 1000.0 * 180 / Math.PI % 360 + 360) % 360);
                scene!.Tell(Figure, Messages.Turn(Figure, turn.FDirRad), this);
                break;
            case CG_ObjPKMode { PkMode: >= 0 and <= HighestFightMode } mode when Figure != null:
                ChooseMode(mode.PkMode);
                break;
            case CG_PickUpItem request when Figure != null:
                PickUp((uint)request.WID);
                break;
            case CG_Item_Operate_Req order when Figure != null:
                Obey(order);
                break;
            case CG_ItemShop_bug order when Figure != null:
                Buy(order);
                break;
            case CG_REQUEST_RANKINGLIST request when IsPlaying:
                Answer(request);
                break;
            case CG_Card_Operation wish when IsPlaying:
                Answer(wish);
                break;
            case CG_ItemCombine order when Figure != null:
                Combine(order);
                break;
            case CG_Partner order when Figure != null:
                Call(order);
                break;
            case CG_ExtendItemSlot:
                Tell(Social.Notice.LargestBag);
                break;
            case CG_Change_Target target when Figure != null:
                scene!.Tell(Figure, Messages.Target(Figure, target.NTargetID), this);
                break;
            default:
                // AnswerHonour is asked first and returns true for what it has handled. Only the
                // rest needs a fighter.
                if (IsPlaying && !AnswerHonour(message) && Fighter != null)
                    AnswerFighter(message);
                break;
        }
    }

    /// <summary>
    /// Relies on the caller having checked that there is a fighter. Messages without a case here
    /// are ignored.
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
            case CG_Misssion_Update request:
                Answer(request);
                break;
            case CG_Mount wish:
                Answer(wish);
                break;
            case CG_Char_Revive_Req request:
                GetUp(request.NType);
                break;
            case CG_NormalAction wish:
                Act(wish);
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

    /// <summary>
    /// Each part is answered only if it was asked for. The client's own time goes back unchanged
    /// beside the server's.
    /// </summary>
    void Answer(CG_PING ping)
    {
        var answer = Messages.New<GC_RET_PING>(MessageID.PACKET_GC_RET_PING);
        if (ping.HasNoparam)
            answer.SetNoparam(server.CalendarTime);
        if (ping.HasLocaltime)
        {
            answer.SetRequest_time(ping.Localtime);
            answer.SetGlobal_time(server.Milliseconds);
        }
        Send(Messages.Record(answer));
    }

    void TakeTeleport(int id)
    {
        // An unknown id, or a figure more than GateReach away from the gate, gets no answer. A
        // target that is no scene of the server is taken for a dungeon.
        if (scene!.Plan.Teleports.FirstOrDefault(teleport => teleport.Id == id) is not { } way || Figure!.DistanceTo(way.AtX, way.AtZ) > GateReach)
            return;
        if (server.FindScene(way.To) is { } next)
            GoTo(next, way.X, way.Z);
        else
            EnterDungeon(way.To);
    }

    void Move(CG_Client_Obj_Move report)
    {
        // Positions arrive in hundredths: 1234 means 12.34.
        float x = (int)report.Posx / 100f, z = (int)report.Posz / 100f;
        // In a dungeon, Follow alone deals with the report, and none of the checks below apply.
        if (Dungeon != null)
        {
            Follow(x, z);
            return;
        }
        // The dead don't walk, and whoever is carried hears of it later than he reports.
        if (Fighter is { IsDead: true } or { Leap: not null } || Fighter?.IsCarriedPast(new Vector2(x, z), scene!.Battle!.Now) == true)
            return;
        if (Fighter is { } fighter && !MayGo(fighter, report, x, z))
            return;
        switch ((MoveType)report.MoveType)
        {
            // CanHaveReached spends credit when it returns true, so it must run only once per
            // report. If it returns false, the next case pulls the player back.
            case MoveType.Step or MoveType.Teleport when CanHaveReached(x, z):
                Figure!.Target = null;
                // Here FDirRad holds hundredths of a degree, so 9000 means 90, unlike the
                // thousandths of a radian in CG_Change_Rotation.
                Place(x, z, report.FDirRad / 100f);
                if (report.MoveType == (uint)MoveType.Step)
                {
                    // Has to follow Place, which sets the pace to zero and the yaw that PaceOf may
                    // read.
                    Fighter?.Walk(PaceOf(report));
                    RelayStep(report);
                }
                break;
            case MoveType.Step or MoveType.Teleport:
                // Own steps only correct the place; a pull-back also ends a run.
                Send(Messages.Move(Figure!, MoveType.PullBack, (Figure!.X, Figure.Z)));
                break;
            // The goal only has to lie within the scene, however far away, because the figure runs
            // there by itself. Other goals are ignored.
            case MoveType.RunTo when scene!.Contains(x, z):
                Figure!.Target = (x, z);
                Fighter?.Walk(Vector2.Zero);
                scene.Tell(Figure, Messages.Relay(Figure, report), this);
                break;
            case MoveType.Leap:
                TakeOff((int)report.FDirRad, x, z);
                break;
            case MoveType.StopRun:
                Figure!.Target = null;
                break;
            case MoveType.Confirm:
                // The answer carries the figure's place either way, so a client whose report was
                // refused learns where the server has it.
                if (CanHaveReached(x, z))
                    Place(x, z, Figure!.Yaw);
                Send(Messages.Move(Figure!, MoveType.Confirm, (Figure!.X, Figure.Z)));
                scene!.Tell(Figure, Messages.Move(Figure, MoveType.Stop, (Figure.X, Figure.Z)), this);
                break;
        }
    }

    /// <summary>Sends back whose feet are held, and ends what nobody does on his way.</summary>
    bool MayGo(Fighter fighter, CG_Client_Obj_Move report, float x, float z)
    {
        var type = (MoveType)report.MoveType;
        // These two pass even when the feet are held, and they don't break a cast.
        if (type is MoveType.Confirm or MoveType.StopRun)
            return true;
        if (!fighter.Has(RoleFlag.Move))
        {
            // A few steps were on their way when it happened.
            if (Figure!.DistanceTo(x, z) > Slip)
                Send(Messages.Move(Figure!, MoveType.PullBack, (Figure.X, Figure.Z)));
            return false;
        }
        // A step without pace leaves the cast alone. Only zero or not matters here, as the yaw of
        // this report hasn't been placed yet.
        if ((type != MoveType.Step || PaceOf(report) != Vector2.Zero) && fighter.Cast is { Kind.MoveBreak: not 0 })
            scene!.Battle!.BreakCast(fighter);
        return true;
    }

    /// <summary>Along a wall the way differs from the one that the figure faces.</summary>
    Vector2 PaceOf(CG_Client_Obj_Move report)
    {
        // A frame of 0 means standing, whatever direction is given.
        if (report.HasFrame && report.Frame == 0)
            return Vector2.Zero;
        var way = report.HasDx ? new Vector2((int)report.Dx, (int)report.Dy) : Battle.Ahead(Figure!.Yaw);
        // Only the direction is the client's; the speed is the figure's. Dx 30 and Dy 40 give
        // (0.6, 0.8) times Speed. Normalizing a zero vector would yield NaN.
        return way == Vector2.Zero ? way : Vector2.Normalize(way) * Figure!.Speed;
    }

    /// <summary>
    /// Others walk to the place of each step. One that leads nowhere yet, as at the start of a walk, would let them run on the spot.
    /// </summary>
    void RelayStep(CG_Client_Obj_Move report)
    {
        // The place is compared with the last one relayed, not the last one reported, so tiny
        // steps add up: of three steps of 0.02 in one direction, the third is relayed.
        if (!report.HasFrame && Figure!.DistanceTo(told.X, told.Z) < SamePlace)
            return;
        told = (Figure!.X, Figure.Z);
        scene!.Tell(Figure, Messages.Relay(Figure, report), this);
    }

    /// <summary>
    /// Whether the way since the last report fits the time it took. The credit that builds up while standing is limited, so
    /// that nobody can save up for a leap across the map. What the figure ran by itself meanwhile is a part of the way.
    /// </summary>
    bool CanHaveReached(float x, float z)
    {
        // At speed 5, half a second adds 3.75 to a credit of 12, making 15.75; a figure that ran
        // 2.5 by itself meanwhile gains only 1.25. The top-up stays even if the report is refused,
        // so time and way must be noted along with it, or they would count twice.
        stride = Math.Min(stride + (server.Now - strideAt) * Figure!.Speed * 1.5 - (Figure.Walked - walkedAt), 2 * Leeway);
        (strideAt, walkedAt) = (server.Now, Figure.Walked);
        var distance = Figure.DistanceTo(x, z);
        if (!scene!.Contains(x, z) || distance > stride)
            return false;
        // Only an accepted way is paid for; a refused one leaves the credit as it is.
        stride -= distance;
        return true;
    }

    /// <summary>
    /// Needs a figure in a scene. It also stops the fighter's pace, so callers set a new one
    /// afterwards, and KeepPlace copies the place to the character unless the scene is private.
    /// </summary>
    void Place(float x, float z, float yaw)
    {
        (Figure!.X, Figure.Z, Figure.Yaw) = (x, z, yaw % 360);
        Fighter?.Walk(Vector2.Zero);
        KeepPlace();
    }
}
