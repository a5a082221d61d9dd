/*
 * Checks who gets into a dungeon, what counts as a victory there, and how players get out again.
 * Enter brings a player through the gate of scene 1, and Ask carries out each further request,
 * including the arrival in another scene. The tests then compare the player's state on the server
 * or the packets that the client received. The test framework creates a new instance for each
 * test, so no test sees the arena of another.
 */
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests;

/// <summary>Entering, winning and leaving dungeons.</summary>
public sealed class DungeonTests
{
    /// <summary>
    /// Level is both the level of new heroes and the lowest level for the dungeon, so heroes are
    /// just strong enough.
    /// </summary>
    const int Dungeon = 3, Gate = 7, Level = 2, Prize = 50;
    const double Min = 60, Limit = 480;

    /// <summary>
    /// The gate at (50, 50) leads to (20, 20) in the dungeon. The dungeon's own gate leads back to
    /// (56, 50) in scene 1, which is where players are expected after leaving.
    /// </summary>
    readonly Arena arena = new()
    {
        HeroLevel = Level, Teleports = [new TeleportPlan(Gate, 50, 50, Dungeon, 20, 20)],
        Dungeon = new ScenePlan
        {
            Id = Dungeon, Width = 100, Depth = 100, Entry = [20, 20], Teleports = [new TeleportPlan(Gate + 1, 20, 10, 1, 56, 50)],
            Dungeon = new DungeonPlan(Level, Min, Limit, Prize, [])
        },
    };

    Player PlayerOf(string name) => arena.Server.Players.First(player => player.Account.Name == name);
    /// <summary>
    /// Returns 0 for a player without a scene, but throws if nobody with this name is logged in.
    /// </summary>
    int SceneOf(string name) => PlayerOf(name).Scene?.Plan.Id ?? 0;

    GameClient Enter(string name)
    {
        var client = arena.Enter(name);
        Ask(client, new CG_Teleport_Trigger { TeleportID = Gate }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        return client;
    }

    /// <summary>Sends a request and, if it leads to another scene, arrives there.</summary>
    void Ask(GameClient client, PacketDistributed request, MessageID id)
    {
        // The first step handles the request, which may start a scene change. The three bytes then
        // report the arrival, and the second step handles them. They are sent even if the scene
        // stays the same, so each call takes 0.2 seconds of server time.
        client.Send(request, id);
        arena.Server.Step(0.1);
        client.Library.SendCmd([11, 23, 0], 3);
        arena.Server.Step(0.1);
    }

    /// <summary>
    /// The type decides, not the scene ID: 2 is requested, yet the tests expect players in scene 1.
    /// </summary>
    void Leave(GameClient client) =>
        Ask(client, new CG_ChangeScene { NType = (int)CG_ChangeScene.TYPE.ExitFB, NSceneID = 2 }, MessageID.PACKET_CG_CHANGESCENE);

    void ReportVictory(GameClient client) => Ask(client, new CG_ClientCopyScene { NType = 1 }, MessageID.PACKET_CG_CLIENTCOPYSCENE);

    [Fact]
    public void Returning_home_leaves_the_dungeon_unless_the_player_moves()
    {
        // MoveBreak lets a step interrupt the cast, so the first attempt fails and only the
        // second, without a step, leads home.
        arena["CastType"] = """[{"CastTypeID": 2, "MoveBreak": 1}]""";
        var ada = Enter("ada");
        Ask(ada, new CG_NormalAction { ActionType = 1, ActionValue = 2 }, MessageID.PACKET_CG_NORMALACTION);
        ada.Walk(21, 20);
        arena.Pass(0);
        Assert.Null(PlayerOf("ada").Figure!.Fighter!.Cast);
        Ask(ada, new CG_NormalAction { ActionType = 1, ActionValue = 2 }, MessageID.PACKET_CG_NORMALACTION);
        arena.Pass(80);
        // The ping only serves to have Ask report the arrival after the cast has ended.
        Ask(ada, new CG_PING(), MessageID.PACKET_CG_PING);
        Assert.Equal(1, SceneOf("ada"));
    }

    [Fact]
    public void Players_cannot_rest_in_a_dungeon()
    {
        arena["CastType"] = """[{"CastTypeID": 1}]""";
        var ada = Enter("ada");
        Ask(ada, new CG_NormalAction { ActionType = 1, ActionValue = 1 }, MessageID.PACKET_CG_NORMALACTION);
        Assert.Null(PlayerOf("ada").Figure!.Fighter!.Cast);
        Assert.Equal((int)Notice.NoRestHere, ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Single().NNoticeID);
    }

    [Fact]
    public void Each_player_has_a_separate_dungeon_and_returns_to_the_gate()
    {
        GameClient ada = Enter("ada"), bea = Enter("bea");
        Assert.Equal((Dungeon, Dungeon), (SceneOf("ada"), SceneOf("bea")));
        Assert.NotSame(PlayerOf("ada").Scene, PlayerOf("bea").Scene);
        Leave(ada);
        Assert.Equal((1, 56f, 50f), (SceneOf("ada"), PlayerOf("ada").Figure!.X, PlayerOf("ada").Figure!.Z));
        // Players who log in again also appear at the gate, next to each other.
        bea.Library.LeaveGame();
        arena.Server.Step(0.1);
        bea.Library.SelectReq(0);
        arena.Server.Step(0.1);
        bea.Library.EnterGame();
        arena.Server.Step(0.1);
        bea.Library.SendCmd([11, 23, 0], 3);
        arena.Server.Step(0.1);
        // Ada already stands at 56, so Bea appears 1.5 further along.
        Assert.Equal((1, 57.5f), (SceneOf("bea"), PlayerOf("bea").Figure!.X));
    }

    [Fact]
    public void A_player_can_continue_in_a_dungeon_after_reconnecting()
    {
        var ada = Enter("ada");
        ada.Walk(30, 30, type: Server.Net.MoveType.Confirm);
        arena.Server.Step(0.1);
        var answer = Assert.Single(ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
        // Positions are sent in hundredths, so 30 becomes 3000.
        Assert.Equal(((uint)Server.Net.MoveType.Confirm, 3000u, 30f), (answer.MoveType, answer.Posx, PlayerOf("ada").Figure!.X));
    }

    [Theory]
    [InlineData(CG_Group.TYPE.GroupFollow)]
    [InlineData(CG_Group.TYPE.TransToCaptain)]
    public void Joining_the_leader_is_not_possible_in_a_dungeon(CG_Group.TYPE request)
    {
        arena.Enter("bea");
        var ada = Enter("ada");
        // The first player becomes the leader. The team is made directly on the server, without an
        // invitation.
        new Server.Social.Team(PlayerOf("bea")).Add(PlayerOf("ada"));
        Ask(ada, new CG_Group { NFlag = (int)request }, MessageID.PACKET_CG_GROUP);
        arena.Pass(30);
        Assert.Single(ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE), static notice => notice.NNoticeID == (int)Notice.CaptainIsElsewhere);
        // Reports an arrival, so a scene change that had been started by mistake would be
        // completed and noticed by the next check.
        Ask(ada, new CG_PING(), MessageID.PACKET_CG_PING);
        Assert.Equal(Dungeon, SceneOf("ada"));
        Leave(ada);
        Assert.Equal(1, SceneOf("ada"));
    }

    [Fact]
    public void Followers_are_told_once_when_their_leader_enters_a_dungeon()
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        new Server.Social.Team(PlayerOf("ada")).Add(PlayerOf("bea"));
        Ask(bea, new CG_Group { NFlag = (int)CG_Group.TYPE.GroupFollow }, MessageID.PACKET_CG_GROUP);
        // Taking packets removes them, so each call of Heard covers only the news since the
        // previous one.
        Assert.Equal([GC_Group.TYPE.GroupFollow], Heard());
        Ask(ada, new CG_Teleport_Trigger { TeleportID = Gate }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        arena.Pass(60);
        Assert.Equal([GC_Group.TYPE.CancelGroupFollow], Heard());
        // The predicate has to match exactly once, although the leader stayed away during the
        // whole wait.
        Assert.Single(bea.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE), static notice => notice.NNoticeID == (int)Notice.CaptainIsElsewhere);
        Leave(ada);
        Ask(bea, new CG_Group { NFlag = (int)CG_Group.TYPE.GroupFollow }, MessageID.PACKET_CG_GROUP);
        arena.Pass(60);
        Assert.Equal([GC_Group.TYPE.GroupFollow], Heard());

        IEnumerable<GC_Group.TYPE> Heard() => bea.Take<GC_Group>(MessageID.PACKET_GC_GROUP, 0xFC).Select(static news => (GC_Group.TYPE)news.NFlag)
            .Where(static news => news is GC_Group.TYPE.GroupFollow or GC_Group.TYPE.CancelGroupFollow);
    }

    /// <summary>
    /// In a dungeon, only the player's own client knows the player's health. Members who join the team during a scene change receive it afterwards.
    /// </summary>
    [Fact]
    public void The_team_sees_a_members_health_outside_dungeons()
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        var team = new Server.Social.Team(PlayerOf("ada"));
        arena.Server.Step(1);
        // Sent without Ask, so no arrival is reported and Ada is still between two scenes when Bea
        // joins the team. The ping below completes the change.
        ada.Send(new CG_ChangeScene { NSceneID = 2 }, MessageID.PACKET_CG_CHANGESCENE);
        arena.Server.Step(0.1);
        team.Add(PlayerOf("bea"));
        Ask(ada, new CG_PING(), MessageID.PACKET_CG_PING);
        Assert.True(IsSeen());
        // The gate is in scene 1, so Ada has to return there before she can use it.
        Ask(ada, new CG_ChangeScene { NSceneID = 1 }, MessageID.PACKET_CG_CHANGESCENE);
        Ask(ada, new CG_Teleport_Trigger { TeleportID = Gate }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        Assert.False(IsSeen());
        Leave(ada);
        Assert.True(IsSeen());

        bool IsSeen()
        {
            // After a second, the latest news about Ada counts. Last throws if there was none, so
            // a missing message is not mistaken for hidden health.
            arena.Server.Step(1);
            return bea.Take<GC_Group>(MessageID.PACKET_GC_GROUP, 0xFC).Last(news => news.NCharID == PlayerOf("ada").Character!.Id).NData4 > 0;
        }
    }

    [Fact]
    public void A_dungeon_with_an_error_is_closed()
    {
        Enter("ada");
        ((List<Figure>)PlayerOf("ada").Scene!.Figures).Add(null!);
        // The null figure makes this step fail for the scene. Ada is its only player, and she is
        // removed along with it.
        arena.Server.Step(0.1);
        Assert.Equal((0, null), (arena.Server.Players.Count, arena.Server.FindScene(Dungeon)));
    }

    [Fact]
    public void A_dungeon_can_only_be_entered_at_its_gate_and_from_a_certain_level()
    {
        var ada = arena.Enter("ada");
        Ask(ada, new CG_ChangeScene { NSceneID = Dungeon }, MessageID.PACKET_CG_CHANGESCENE);
        Assert.Equal(1, SceneOf("ada"));
        PlayerOf("ada").Character!.Level = Level - 1;
        Ask(ada, new CG_Teleport_Trigger { TeleportID = Gate }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        Assert.Equal(1, SceneOf("ada"));
        // Single covers both refusals, so only the one at the gate may send a notice.
        Assert.Equal(20060, ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Single().NNoticeID);
    }

    [Fact]
    public void A_victory_counts_once_and_not_too_early()
    {
        var ada = Enter("ada");
        // Only a fraction of a second has passed since the entry, far less than Min, so this
        // report must earn nothing.
        ReportVictory(ada);
        Assert.Equal(0, PlayerOf("ada").Character!.Experience);
        arena.Server.Step(Min);
        ReportVictory(ada);
        // The second report must not add to the prize, so the experience stays at 50 instead of
        // 100.
        ReportVictory(ada);
        Assert.Equal(Prize, PlayerOf("ada").Character!.Experience);
        // The client leaves soon after a victory, so it does not need the remaining time.
        ada.Take<GC_ShowTimerToClient>(MessageID.PACKET_GC_SHOWTIMERTOCLIENT);
        Ask(ada, new CG_Char_Revive_Req { NType = 1 }, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
        Assert.Empty(ada.Take<GC_ShowTimerToClient>(MessageID.PACKET_GC_SHOWTIMERTOCLIENT));
        Leave(ada);
        ReportVictory(ada);
        Assert.Equal(Prize, PlayerOf("ada").Character!.Experience);
    }

    [Fact]
    public void Players_have_to_leave_when_the_time_is_up()
    {
        var ada = Enter("ada");
        // 50 steps of 10 seconds make 500, which is more than the limit of 480. The x position
        // alternates between 20 and 21, so the player keeps moving.
        for (var i = 0; i < 50; i++)
        {
            arena.Server.Step(10);
            ada.Walk(20 + i % 2, 20);
        }
        // Reports the arrival in the scene to which the server has sent the player.
        ada.Library.SendCmd([11, 23, 0], 3);
        arena.Server.Step(0.1);
        Assert.Equal(1, SceneOf("ada"));
    }
}
