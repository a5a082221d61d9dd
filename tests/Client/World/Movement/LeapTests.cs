/*
 * Checks leaps along chains of points, first with an invented table in an open area and then with
 * the real points in the real scenes. In the first class, tests start a leap directly or place a
 * trigger near the player, and step frames until the landing. The second class lets the points
 * start the leaps and also compares the position on the server. Several frame rates are used
 * because a leap must end at the same place whatever the length of a frame.
 */
using Benchmarks;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Tests for leaps along a chain of points, and for the points that start them.</summary>
public sealed class LeapTests : IDisposable
{
    const int First = 1, Last = 3, Unending = 4, Falling = 5;
    const float Ground = 2f;

    readonly MovementWorld world = new();

    public LeapTests()
    {
        // Points 1, 2 and 3 form a chain that can be followed in both directions. A leap is
        // described by a height or by a time; point 4 has neither, the gravity of point 5 is
        // positive, and point 6 has no neighbour.
        world.Game.Tables["QingGongPoint"] = """
            [{ "Id": 1, "PointSceneID": 101, "SrcPosX": 50, "SrcPosY": 2, "SrcPosZ": 50, "PrePointID": -1, "NextPointID": 2, "Height": 6, "Gravity": -9.8 },
             { "Id": 2, "PointSceneID": 101, "SrcPosX": 70, "SrcPosY": 4, "SrcPosZ": 55, "PrePointID": 1, "NextPointID": 3, "Time": 1.2, "Gravity": -20 },
             { "Id": 3, "PointSceneID": 101, "SrcPosX": 75, "SrcPosY": 2, "SrcPosZ": 80, "PrePointID": 2, "NextPointID": -1, "Height": 2, "Gravity": -9.8 },
             { "Id": 4, "PrePointID": -1, "NextPointID": 3, "Gravity": -9.8 }, { "Id": 5, "PrePointID": -1, "NextPointID": 3, "Height": 5, "Gravity": 9.8 },
             { "Id": 6, "PrePointID": -1, "NextPointID": -1 }]
            """;
        TableManager.Reset();
        world.Control.bIsInUse = false;
        world.Player.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        // This is exactly the position of point 1. The world itself places the player at 50.5.
        world.Player.SetPositionWLP(50f, 50f);
    }

    public void Dispose() => world.Dispose();

    ClientCha Player => world.Player;

    [Theory]
    [InlineData(First, 20, 75f, 80f)]
    [InlineData(First, 144, 75f, 80f)]
    [InlineData(Last, 20, 50f, 50f)]
    [InlineData(Last, 60, 50f, 50f)]
    public void A_leap_ends_at_the_last_point_of_its_chain(int from, int framesPerSecond, float x, float z)
    {
        var landings = 0;
        // Counting the calls, instead of setting a flag, reveals a landing that is reported twice.
        Player.OnPlayerQiongGongEnded = () => landings++;
        var start = TableManager.GetQingGongPointByID(from, 0)!;
        Player.SetPositionWLP(start.SrcPosX, start.SrcPosZ);
        Assert.True(Player.BeginQingGong(from));
        var highest = 0f;
        // The loop ends with the landing or after five simulated seconds, whatever the frame rate.
        for (var frames = 5 * framesPerSecond; frames > 0 && landings == 0; frames--)
        {
            world.Game.Step(1, 1f / framesPerSecond);
            highest = MathF.Max(highest, world.At.y);
        }
        Assert.InRange(Vector3.Distance(world.At, new Vector3(x, Ground, z)), 0f, 0.3f);
        // The ground is at 2, so a peak of at least 3 proves that the player flew and did not
        // slide to the goal.
        Assert.InRange(highest, 3f, 9f);
        // The extra frames give a second landing time to show up and let the player return to idle
        // with movement enabled.
        world.Game.Step(20);
        Assert.Equal((1, RoleState.STATE_IDLE, true), (landings, Player.GetCurrStateType(), Player.IsEnbleFlag(RoleFlagType.MOVE)));
    }

    /// <summary>If the leap had no duration, or if gravity pointed upwards, the player would never land.</summary>
    [Theory]
    [InlineData(Unending)]
    [InlineData(Falling)]
    [InlineData(6)]
    [InlineData(99)]
    public void Invalid_leaps_do_not_move_the_player(int point)
    {
        // The result is not checked, only that position and state stay as they were. Point 99 is
        // missing from the table.
        Player.BeginQingGong(point);
        world.Game.Step(10);
        Assert.Equal((50f, 50f, RoleState.STATE_IDLE), (world.At.x, world.At.z, Player.GetCurrStateType()));
    }

    [Fact]
    public void Players_who_die_in_the_air_drop_to_the_ground()
    {
        Player.BeginQingGong(First);
        world.Game.Step(20);
        // This makes sure that the player is really in the air; otherwise the drop below would
        // prove nothing.
        Assert.True(world.At.y > Ground + 1f);
        Player.isDie = true;
        world.Game.Step(3);
        // Three frames must be enough to reach the ground exactly, and the leap must stop
        // updating, or it would lift the body again.
        Assert.Equal((Ground, false), (world.At.y, Player.Get<QingGongControl>()!.bUpdating));
    }

    /// <summary>If the player were moved to the confirmed position, they would fall into the lake or be pulled back.</summary>
    [Theory]
    [InlineData("leap")]
    [InlineData("dash")]
    [InlineData("dungeon")]
    public void A_confirmed_position_is_ignored_while_the_client_moves_the_player(string movement)
    {
        if (movement == "leap") Player.BeginQingGong(First);
        else if (movement == "dash") Player.SetForceMove(new Vector2(5f, 0f), 1f, false, ForceMoveLevel.FORCEMOVELEVEL_MAX, true, 0f);
        else SceneMng.Instance.bLocalCopyScn = true;
        world.Game.Step(5);
        var at = world.At;
        ClientCI.OnNetBreak();
        // The position is in hundredths of a unit and means x 45, z 50, well away from the player
        // in all three cases.
        var confirmed = new GC_Server_Obj_Move { WID = MovementWorld.PlayerId, MoveType = (uint)PathFinder.MoveStatus.CurPosition, Posx = 4500, Posz = 5000 };
        new SPacket.SocketInstance.GC_SERVER_OBJ_MOVEHandler().Execute(confirmed);
        // No frame is stepped after the position is read, so it must match exactly. The message is
        // not applied, but the client must not be left waiting for a server position either.
        Assert.Equal((at, false), (world.At, ClientCI.bWaitingServerPosition));
    }

    [Theory]
    [InlineData(ClientNetConnectType.Client_Local, true)]
    [InlineData(ClientNetConnectType.OnLine, false)]
    public void A_player_who_comes_near_a_leap_point_leaps_once(ClientNetConnectType net, bool leaps)
    {
        GameManager.gameManager.ClientNetType = net;
        Player.animationController = AnimationController.CreateAnimationController(Player.Object, null, true);
        var place = new SceneObject("point");
        place.Transform.Position = new Vector3(52f, Ground, 50f);
        place.Add<KRQingGongPoint>().RefreshInfo(TableManager.GetQingGongPointByID(First, 0)!, 3);
        // Earlier moves are discarded, so that only messages caused by the leap point are
        // compared.
        world.TakeMoves();
        world.Game.Step(12);
        // Without a server the leap starts at once. Online, the client only asks for it and stays
        // on the ground until there is an answer.
        Assert.Equal(leaps, Player.IsQingGongState());
        // The fields for the direction contain the ID of the point and the height.
        var requests = world.TakeMoves().Select(static m => (m.MoveType, m.FDirRad, m.Posx, m.Dx));
        // Exactly one request is expected in 12 frames, although the player stays near the point.
        // It carries point 1, x 50 as 5000 and height 2 as 200.
        Assert.Equal(leaps ? [] : [((uint)PathFinder.MoveStatus.QingGongStatus, 1u, 5000u, 200)], requests);
    }

    [Theory]
    [InlineData(ClientNetConnectType.Client_Local)]
    [InlineData(ClientNetConnectType.OnLine, 3)]
    public void Gates_need_a_server(ClientNetConnectType net, params int[] requests)
    {
        world.Game.Tables["Teleport"] = """[{ "Id": 3 }]""";
        TableManager.Reset();
        GameManager.gameManager.ClientNetType = net;
        var gate = new SceneObject("gate").Add<KRTelePortPoint>();
        // The gate is one unit away on the ground but 7 units higher than the player, so it must
        // react to the horizontal distance alone.
        gate.Transform.Position = new Vector3(51f, 9f, 50f);
        gate.portalData = TableManager.GetTeleportByID(3, 0);
        world.Game.Step(12);
        // The expected list is empty for the local case, because its test data has no further
        // values.
        Assert.Equal(requests, world.Take<CG_Teleport_Trigger>(MessageID.PACKET_CG_TELEPORT_TRIGGER).Select(static m => m.TeleportID));
        // After sending a request, the gate is inactive for three seconds.
        Assert.Equal(requests.Length == 0, gate.m_bValid);
        world.Game.TakeErrors();
    }
}

/// <summary>Tests for the leaps in the real scenes, confirmed by the server.</summary>
public sealed class LakeLeapTests : IDisposable
{
    const int Village = 101, Pass = 102;

    static readonly Vector3[] directions = [Vector3.Forward, Vector3.Right, -Vector3.Forward, -Vector3.Right];

    readonly Play play = new(draws: false);

    public void Dispose() => play.Dispose();

    void Stand(Vector3 place)
    {
        (play.Server.Players[0].Figure!.X, play.Server.Players[0].Figure!.Z) = (place.x, place.z);
        Play.Self!.SetPositionWLP(place.x, place.z);
    }

    void Wait(float seconds, int framesPerSecond, Func<bool>? until = null)
    {
        // The condition is checked before each frame. Without one, the comparison with true keeps
        // the loop running for the full time: Wait(4f, 20) steps 80 frames.
        for (var frames = (int)(seconds * framesPerSecond); frames > 0 && until?.Invoke() != true; frames--) play.Step(1f / framesPerSecond);
    }

    /// <summary>Set LEAPS=100 to test 100 leaps in each direction at each frame rate.</summary>
    [Theory]
    [InlineData(Village, 1, 3)]
    [InlineData(Pass, 4, 5)]
    public void Leaps_end_where_players_can_walk(int scene, int first, int last)
    {
        play.Enter("ada");
        if (scene != Village) ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, scene, 0, -1, true);
        play.Until("the scene", () => GameManager.gameManager.RunningScene == scene && Play.Self.Lives(out var self) && self.GetIsModelShow());
        var away = Play.Self!.Transform.Position;
        // The fixed seed makes the starting offsets repeatable.
        var dice = new Random(3);
        // One round has six leaps: three frame rates in two directions.
        for (var left = int.Parse(Environment.GetEnvironmentVariable("LEAPS") ?? "1"); left > 0; left--)
            foreach (var framesPerSecond in new[] { 20, 60, 144 })
                foreach (var (from, to) in new[] { (first, last), (last, first) })
                {
                    Tab_QingGongPoint start = TableManager.GetQingGongPointByID(from, 0)!, end = TableManager.GetQingGongPointByID(to, 0)!;
                    // Some points define a separate landing place. If LandingX is not positive,
                    // the leap ends at the point itself.
                    var goal = end.LandingX > 0f ? new Vector3(end.LandingX, end.LandingY, end.LandingZ) : new Vector3(end.SrcPosX, end.SrcPosY, end.SrcPosZ);
                    // The way back starts at the point where the previous leap ended, so the
                    // player first spends four seconds away from it.
                    Stand(away);
                    Wait(4f, 20);
                    // The start varies by up to half a unit on both axes, as players do not step
                    // on the exact centre.
                    Stand(new Vector3(start.SrcPosX + dice.NextSingle() - 0.5f, 0f, start.SrcPosZ + dice.NextSingle() - 0.5f));
                    Wait(4f, framesPerSecond, static () => Play.Self!.IsQingGongState());
                    Assert.True(Play.Self!.IsQingGongState(), $"No leap starts at {from}.");
                    Wait(20f, framesPerSecond, static () => !Play.Self!.IsQingGongState());
                    var landed = Play.Self!.Transform.Position;
                    Assert.True(Vector3.Distance(landed, goal) < 0.3f, $"{landed} instead of {goal} with {framesPerSecond} frames a second.");
                    // One free direction is enough, since points may lie at the edge of the
                    // walkable area.
                    Assert.True(directions.Any(direction => PathFinder.GetWalkablePos(landed, landed + direction, out _)), $"The player cannot walk at {landed}.");
                    Wait(0.5f, framesPerSecond);
                    // After half a second the server must have the player at the same goal, or
                    // later moves would start from a different place.
                    Assert.InRange(play.Server.Players[0].Figure!.DistanceTo(goal.x, goal.z), 0, 0.3);
                }
    }
}
