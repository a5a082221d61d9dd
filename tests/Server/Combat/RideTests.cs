/*
 * Checks riding, the growth of mounts, and leaps along chains of points. Ada is the player under
 * test and is reached through Self, while Bea and Carl show what other clients are told. Press and
 * Leap send requests, and the server acts on them when the arena passes frames. Press passes one
 * frame itself, but after Leap the test has to do so. xUnit creates a new instance for each case,
 * so the arena and its tables are not shared between tests.
 */
using Rules;
using Server.Combat;
using Server.Net;

namespace Server.Tests.Combat;

public class RideTests
{
    /// <summary>
    /// Horse is the MountID of the first row in MountDevelop, not its Id. Clients are told 0 when a
    /// rider dismounts.
    /// </summary>
    const int Horse = 7, OnFoot = 0;
    /// <summary>
    /// One test replaces the text "CanMount": 1 in this string. If the spacing here changes, the
    /// replacement finds nothing and the scene still allows mounts.
    /// </summary>
    const string Scene = """[{"Id": 1, "ScenePkMode": 4, "FileName": "arena", "CanMount": 1}]""";

    /// <summary>
    /// Points 1, 2 and 3 form a chain that can be leapt from either end: from 1 at x = 50 to 3 at x
    /// = 75, or back. Points 4 and 5 resemble point 1, but each has one flaw: 4 lies in scene 2,
    /// and 5 has neither Height nor Time. A MovingSpeed of 800 becomes a speed of 8.
    /// </summary>
    readonly Arena arena = new()
    {
        ["SceneInfo"] = Scene,
        ["MountDevelop"] = """
            [{"Id": 1, "MountID": 7, "MovingSpeed": 800, "Money": 30, "EXP": [20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20]},
             {"Id": 2, "MountID": 8, "MovingSpeed": 900, "Money": 400, "EXP": [20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20]}]
            """,
        ["CastType"] = """[{"CastTypeID": 1}, {"CastTypeID": 2}]""",
        ["BuffTable"] = """[{"Id": 3, "BuffType": 2, "AddType": 2, "Time": 2, "ValueTableID": [20]}]""",
        ["BuffValue"] = """[{"Id": 20, "ValueType": 1004}]""",
        ["QingGongPoint"] = """
            [{"Id": 1, "PointSceneID": 1, "SrcPosX": 50, "SrcPosZ": 50, "PrePointID": -1, "NextPointID": 2, "Height": 9.8, "Gravity": -9.8},
             {"Id": 2, "PointSceneID": 1, "SrcPosX": 60, "SrcPosZ": 55, "PrePointID": 1, "NextPointID": 3, "Time": 1, "Gravity": -9.8},
             {"Id": 3, "PointSceneID": 1, "SrcPosX": 75, "SrcPosZ": 50, "PrePointID": 2, "NextPointID": -1, "Height": 9.8, "Gravity": -9.8},
             {"Id": 4, "PointSceneID": 2, "SrcPosX": 50, "SrcPosZ": 50, "PrePointID": -1, "NextPointID": 2, "Height": 9.8, "Gravity": -9.8},
             {"Id": 5, "PointSceneID": 1, "SrcPosX": 50, "SrcPosZ": 50, "PrePointID": -1, "NextPointID": 2, "Gravity": -9.8}]
            """,
    };

    /// <summary>
    /// Looked up anew at each use, so it also finds the right fighter after Ada has left and
    /// entered again.
    /// </summary>
    Fighter Self => arena.FighterOf("ada");

    void Press(GameClient client, int type = 1)
    {
        var request = new CG_Mount();
        request.SetType(type);
        request.SetAdvanceType(0);
        client.Send(request, MessageID.PACKET_CG_MOUNT);
        arena.Pass(1);
    }

    /// <summary>
    /// Take removes what it returns, so each call lists only the mount messages since the previous
    /// one.
    /// </summary>
    static int[] Rides(GameClient seen) => [.. seen.Take<GC_Mount>(MessageID.PACKET_GC_MOUNT).Select(static ride => ride.MountID)];

    [Fact]
    public void Everyone_sees_a_rider_and_a_double_press_counts_once()
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        var pace = Self.Figure.Speed;
        Press(ada);
        // This press comes one frame after the first. If it counted, it would dismount her again.
        // The press after 20 more frames does count.
        Press(ada);
        Assert.Equal((Horse, 8f), (Self.Figure.Mount, Self.Figure.Speed));
        Assert.Equal([Horse], Rides(bea));
        // Carl was not there when Ada mounted, so he must be told about it on arrival.
        Assert.Equal([Horse], Rides(arena.Enter("carl")));
        arena.Pass(20);
        Press(ada);
        Assert.Equal((OnFoot, pace), (Self.Figure.Mount, Self.Figure.Speed));
        Assert.Equal([OnFoot], Rides(bea));
    }

    [Theory]
    [InlineData("skill")]
    [InlineData("cast")]
    [InlineData("death")]
    [InlineData("leap")]
    public void Actions_that_are_impossible_while_riding_dismount_the_player(string what)
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        Press(ada);
        // Discards the message about mounting, so that the check at the end finds only the
        // dismount.
        Rides(bea);
        if (what == "skill") Arena.Use(ada, 1);
        else if (what == "cast") arena.Battle.BeginCast(Self, 1, 5, static () => false);
        else if (what == "death") arena.Battle.Kill(Self);
        else Leap(ada, 1);
        arena.Pass(1);
        Assert.Equal([OnFoot], Rides(bea));
    }

    [Theory]
    [InlineData("fight")]
    [InlineData("death")]
    [InlineData("scene")]
    [InlineData("develop")]
    [InlineData("nonsense")]
    public void Some_conditions_prevent_mounting(string why)
    {
        // The table has to change before Ada enters.
        if (why == "scene") arena["SceneInfo"] = Scene.Replace("\"CanMount\": 1", "\"CanMount\": 0", StringComparison.Ordinal);
        var ada = arena.Enter("ada");
        arena.Pass(1);
        if (why == "fight") Self.FoughtAt = arena.Battle.Now;
        if (why == "death") arena.Battle.Kill(Self);
        // Only "develop" and "nonsense" send a different type. In the other cases the request is
        // the normal one, and just the prepared condition can stop it.
        Press(ada, why == "develop" ? 2 : why == "nonsense" ? -7 : 1);
        Assert.Equal(OnFoot, Self.Figure.Mount);
    }

    [Theory]
    [InlineData(29, 1, 1, 0, 0)] // Not enough money.
    [InlineData(35, 2, 1, 1, 10)]
    [InlineData(240, 8, 2, 1, 0)]
    [InlineData(1040, 12, 2, 10, 0)] // A fully grown mount costs nothing more.
    public void A_mount_grows_when_the_player_pays(int coins, int presses, int stage, int stars, int experience)
    {
        var ada = arena.Enter("ada");
        var hero = arena.Server.Accounts.Find("ada")!.Characters[0];
        hero.Goods.Money = coins;
        Press(ada);
        // A payment of 30 coins brings 30 experience, and each star takes 20. With 35 coins, the
        // first press gives one star and 10 experience, and the second cannot be paid. With 240
        // coins, eight presses give 240 experience: 220 for the eleven steps of stage 1, and 20
        // for the first star of stage 2.
        for (var i = 0; i < presses; i++) Press(ada, (int)CG_Mount.OPERATE_TYPE.DEVELOP);
        var told = ada.Take<GC_Mount_Data>(MessageID.PACKET_GC_MOUNT_DATA).Last();
        Assert.Equal((stage, stars, experience), (told.CurDevelopMount, told.CurStarLevel, told.CurMountExp));
        // Ada is still riding, so the speed of the new stage must apply at once.
        Assert.Equal((stage, stage == 1 ? 8f : 9f), (hero.Mount.Stage, Self.Figure.Speed));
        // In the last row, 800 coins remain when stage 2 begins. One payment of 400 is enough to
        // fill it, and further presses must not push the money below zero.
        Assert.InRange(hero.Goods.Money, 0, 400);
    }

    /// <summary>
    /// A leap request carries the number of the point in the direction field. The position is what
    /// the client claims, so tests pass the place where the fighter really stands.
    /// </summary>
    static void Leap(GameClient client, uint point, float x = 50, float z = 50)
    {
        var report = new CG_Client_Obj_Move();
        report.SetMoveType((uint)MoveType.Leap);
        report.SetPosx(Server.Net.Messages.ToWire(x));
        report.SetPosz(Server.Net.Messages.ToWire(z));
        report.SetFDirRad(point);
        client.Send(report, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
    }

    static GC_Server_Obj_Move[] Leaps(GameClient seen) =>
        [.. seen.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Where(static move => move.MoveType == (uint)MoveType.Leap)];

    [Theory]
    [InlineData(1u, 50, 75)]
    [InlineData(3u, 75, 50)]
    public void A_leap_ends_at_the_end_of_its_chain(uint point, float from, float to)
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        Arena.Put(Self, from, 50);
        Leap(ada, point, from);
        arena.Pass(1);
        // Others receive one message with the first point only, not one for each part of the
        // chain.
        Assert.Equal(point, Assert.Single(Leaps(bea)).FDirRad);
        Assert.False(arena.Battle.AreEnemies(arena.FighterOf("bea"), Self));
        // This request was sent before the leap began. An answer would make the character stand in mid-air.
        Arena.Use(ada, 1);
        arena.Pass(15);
        // Players who arrive now see the rest of the leap.
        var joined = Assert.Single(Leaps(arena.Enter("carl")));
        // Frame holds the elapsed time in units of 1/10,000 s. Together with a position at least 2
        // m from both ends, it shows that Carl joins in the middle of the leap and not at its
        // start.
        Assert.InRange(joined.Frame / 10_000f, 0.3f, 1.2f);
        Assert.InRange(joined.Posx / 100f, Math.Min(from, to) + 2, Math.Max(from, to) - 2);
        arena.Pass(100);
        Assert.True(Self.Leap == null);
        Assert.InRange(Self.Figure.DistanceTo(to, 50), 0, 0.05);
        // The skill requested during the leap must not even be refused with a state message.
        Assert.Empty(ada.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE));
    }

    /// <summary>The client sends no moves until its position is confirmed.</summary>
    [Theory]
    [InlineData("leap")]
    [InlineData("dash")]
    [InlineData("death")]
    public void A_position_is_confirmed_even_if_the_player_cannot_walk(string why)
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        if (why == "leap") Leap(ada, 1);
        else if (why == "dash") arena.Battle.Carry(Self, new(3, 0), 1, 0, true);
        else arena.Battle.Kill(Self);
        arena.Pass(5);
        // Both clients drop the moves caused by the leap, dash or death, so that only the answer
        // to the confirmation is counted below.
        ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);
        bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);
        var x = Self.Figure.X;
        // The client claims a place 4 m away. The server has to answer with its own position and
        // must not adopt the claim. Bea gets nothing, as nobody has moved.
        ada.Walk(x - 4, 50, type: MoveType.Confirm);
        arena.Server.Step(0);
        var answer = Assert.Single(ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
        Assert.Equal(((uint)MoveType.Confirm, Server.Net.Messages.ToWire(x), x), (answer.MoveType, answer.Posx, Self.Figure.X));
        Assert.Empty(bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
    }

    [Theory]
    [InlineData(1u, 50, 75)]
    [InlineData(3u, 75, 50)]
    public void A_player_who_leaves_during_a_leap_returns_at_its_end(uint point, float from, float to)
    {
        var ada = arena.Enter("ada");
        Arena.Put(Self, from, 50);
        Leap(ada, point, from);
        arena.Pass(5);
        ada.Library.LeaveGame();
        arena.Pass(1);
        // The account holds the end of the chain, although Ada left in mid-air. A position between
        // the points could be a place where nobody can stand.
        var hero = arena.Server.Accounts.Find("ada")!.Characters[0];
        Assert.Equal((to, 50f), (MathF.Round(hero.X, 2), MathF.Round(hero.Z, 2)));
        // The leap point reacts within 3 m, and would carry the player off immediately.
        ada.Enter(arena.Server, "ada");
        Assert.InRange(Self.Figure.DistanceTo(to, 50), 3.1, 6);
    }

    [Theory]
    [InlineData(4u, 50)] // In another scene.
    [InlineData(5u, 50)] // This point has neither a height nor a duration for the leap.
    [InlineData(99u, 50)]
    [InlineData(1u, 80)] // Too far away.
    public void A_leap_requires_a_valid_point_nearby(uint point, float x)
    {
        var ada = arena.Enter("ada");
        // Ada really stands where the client says she does. In the row with x = 80 it is therefore
        // the distance of 30 m to the point that counts, not a false claim.
        Arena.Put(Self, x, 50);
        Leap(ada, point, x);
        arena.Pass(5);
        Assert.True(Self.Leap == null);
        Assert.Equal(x, Self.Figure.X);
        Assert.Empty(Leaps(ada));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("roots", false)]
    [InlineData("death", false)]
    public void Followers_leap_after_their_leader_unless_something_prevents_it(string why, bool leaps)
    {
        // Bea enters first, so ids[0] is hers and ids[1] is Ada's. Here Bea leads, and Self is the
        // follower.
        GameClient bea = arena.Enter("bea"), ada = arena.Enter("ada");
        var ids = arena.Server.Players.Select(static player => player.Character!.Id).ToArray();
        Ask(bea, new CG_Group { NFlag = (int)CG_Group.TYPE.Invite, NCharID = ids[1] });
        Ask(ada, new CG_Group { NFlag = (int)CG_Group.TYPE.Accept, NCharID = ids[0], NData = 0 });
        Ask(ada, new CG_Group { NFlag = (int)CG_Group.TYPE.GroupFollow });
        if (why == "roots") arena.Battle.Give(Self, 3, Self);
        if (why == "death") arena.Battle.Kill(Self);
        Leap(bea, 1);
        // The follower starts after the leader, so this must be long enough for her to begin and
        // short enough that she is still in the air.
        arena.Pass(15);
        Assert.Equal(leaps, Self.Leap != null);

        void Ask(GameClient who, CG_Group request)
        {
            // The invitation, the acceptance and the wish to follow build on each other, so each
            // is handled before the next is sent.
            who.Send(request, MessageID.PACKET_CG_GROUP);
            arena.Pass(1);
        }
    }
}
