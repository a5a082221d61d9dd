/*
 * Starts runs of AutoSearchManager in a simulated open area and compares where the main player
 * stops with what the arrival callback received. The constructor supplies the scene table, the
 * current scene, an online connection and an idle player before a run can begin. A test usually
 * places characters, calls Go or SearchToTarget, advances time with Run, and then reads the
 * position, the recorded messages and the found list. That list holds the character reached, or
 * null if the run ended at the place itself, and it stays empty if a run is cut off. The managers
 * are singletons, so disposing the world clears the characters and the map for the next test.
 */
using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for auto-navigation to places and characters.</summary>
public sealed class AutoSearchTests : IDisposable
{
    const int Here = 101, Elsewhere = 102, Keeper = 30;

    /// <summary>
    /// Field initializers run in textual order, so the world exists before the next line reads the
    /// singleton.
    /// </summary>
    readonly MovementWorld world = new();
    readonly AutoSearchManager search = AutoSearchManager.instance!;
    readonly List<ObjWLP?> found = [];

    public AutoSearchTests()
    {
        // The table text is replaced before the reset, so that tables read afterwards come from
        // it.
        world.Game.Tables["SceneInfo"] = """[{ "Id": 101 }, { "Id": 102 }]""";
        TableManager.Reset();
        GameManager.gameManager.RunningScene = Here;
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        world.Player.InitStateManager((int)RoleState.STATE_IDLE, 0f);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Scene 0 stands for the current scene, and -1 for obj or kind means that no character is
    /// sought. The result tells whether the run was accepted: it is false if the same run is
    /// already active.
    /// </summary>
    bool Go(Vector3 to, int obj = -1, int kind = -1, float radius = 1f, bool stopsEarly = false, int scene = 0) =>
        search.SearchToTarget(scene, to, 0, obj, kind, ObjType.OBJTYPE_CHA, radius, stopsEarly, (target, _, _) => found.Add(target), null, null);

    /// <summary>
    /// Thirty frames count as one second and fractions of a frame are cut off, so Run(0.5f) steps
    /// 15 frames.
    /// </summary>
    void Run(float seconds) => world.Game.Step((int)(seconds * 30f));

    [Fact]
    public void The_player_arrives_and_continues_after_an_interruption()
    {
        // The way is about 10.5 units long and takes 2.1 seconds at 5 units a second. StopRun
        // interrupts it after half a second, which must neither count as an arrival nor end the
        // search.
        Assert.True(Go(new Vector3(60f, 0f, 55f)));
        Assert.False(Go(new Vector3(60f, 0f, 55f)));
        Run(0.5f);
        world.Player.StopRun();
        Assert.Empty(found);
        Run(5f);
        Assert.Equal((60, 55), ((int)MathF.Round(world.At.x), (int)MathF.Round(world.At.z)));
        Assert.Equal([null], found);
        Assert.False(search.isAutoSearching);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_run_ends_as_soon_as_the_target_character_is_near(bool stopsEarly)
    {
        // The kind is compared with objAttrID. The character with 8 stands nearer to the start and
        // must be passed. With stopsEarly the run ends before x 55 and reports the keeper;
        // otherwise it goes on to x 70 and reports null, because the keeper is far behind by then.
        var keeper = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 55f, 50.5f);
        keeper.objAttrID = 7;
        MovementWorld.Create(Keeper + 1, ClientChaType.ClientCha_NPC, 52f, 50.5f).objAttrID = 8;
        Assert.True(Go(new Vector3(70f, 0f, 50.5f), kind: 7, stopsEarly: stopsEarly));
        Run(6f);
        Assert.Equal([stopsEarly ? keeper : null], found);
        Assert.InRange(world.At.x, stopsEarly ? 50f : 69f, stopsEarly ? 55f : 71f);
    }

    [Fact]
    public void A_player_who_is_already_there_has_arrived()
    {
        var far = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 90f, 90f);
        // No frame is stepped after this call, so the callback has to run inside it. It still
        // receives the requested character, although that one stands far away.
        Assert.True(Go(world.At, obj: Keeper, radius: -1f));
        Assert.Equal([far], found);
    }

    [Fact]
    public void The_joystick_ends_the_run_in_the_same_frame()
    {
        Go(new Vector3(60f, 0f, 55f));
        Run(0.3f);
        Run(0f);
        search.StopSearch();
        // Both the search and the path finder must be idle without another frame; otherwise the
        // player would go on walking against the joystick.
        Assert.Equal((false, false), (search.isAutoSearching, world.Player.PathFinderIns.IsAutoPath()));
        // While this flag is set, a new run is refused.
        world.Player.EnableFlag(RoleFlagType.YOUJIE, true);
        Assert.False(Go(new Vector3(60f, 0f, 55f)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_is_moved_elsewhere_has_not_arrived(bool byServer)
    {
        Go(new Vector3(60f, 0f, 55f));
        Run(0.5f);
        if (byServer)
        {
            var order = new GC_JieYiMoveToPoint();
            // Coordinates are sent in hundredths of a unit: 4500 and 4800 are x 45 and z 48, the
            // same place as in the other branch.
            foreach (var value in (int[])[4500, 0, 4800, 0, 1]) order.AddPointInfo(value);
            new GC_JIEYIMOVETOPOINTHandler().Execute(order);
        }
        else
        {
            var point = new SceneObject("flight").Add<KRQingGongPoint>();
            point.Transform.Position = new Vector3(45f, 0f, 48f);
            UIEventDefaultHandler.Instance!.HandleClickOnObj(point.Object);
        }
        Run(6f);
        Assert.Equal((45, 48), ((int)MathF.Round(world.At.x), (int)MathF.Round(world.At.z)));
        // The player was taken off the route, so the callback must not report an arrival even
        // though the movement has ended.
        Assert.Empty(found);
    }

    [Fact]
    public void A_run_to_another_scene_requests_a_scene_change()
    {
        Assert.True(Go(new Vector3(60f, 0f, 55f), scene: Elsewhere));
        // The request must go out during the call itself, as no frame has passed yet.
        Assert.Equal([Elsewhere], world.Take<CG_ChangeScene>(MessageID.PACKET_CG_CHANGESCENE).Select(static c => c.NSceneID));
        // The run continues automatically in the new scene.
        GameManager.gameManager.RunningScene = Elsewhere;
        // No server answers here, so the test sets the new scene by hand and then signals that the
        // player is ready.
        search.OnMainPlayerReady();
        Run(4f);
        Assert.Single(found);
    }

    /// <summary>Players who run to the same place must not stop inside each other.</summary>
    [Theory]
    [InlineData(Here, true, 62.4f)]
    [InlineData(Here, false, 60f)]
    [InlineData(Elsewhere, true, 62.4f)]
    public void Each_player_stops_on_a_different_side_if_there_is_room(int scene, bool hasRoom, float x)
    {
        // The ID decides the side. For 9 it is the side of higher x, where the player stops two
        // distances away: 60 + 2 * 1.2 = 62.4. If the cell at x 61 is blocked, the player stops at
        // the requested place instead.
        world.Player.objID = 9;
        SceneMng.Instance.SetGridWalkable(61, 55, hasRoom);
        Assert.True(Search());
        GameManager.gameManager.RunningScene = scene;
        search.OnMainPlayerReady();
        // The repeated request names the original place, not the shifted one, and must still be
        // recognized as the active run, also after a change of scene.
        Assert.False(Search());
        Run(4f);
        Assert.Equal((x, 55f), (MathF.Round(world.At.x, 1), MathF.Round(world.At.z, 1)));

        bool Search() => search.SearchToTarget(scene, new Vector3(60f, 0f, 55f), 0, -1, -1, ObjType.OBJTYPE_INVALID, 1f, true, null, null, null, apart: 1.2f);
    }

    /// <summary>
    /// The run ends as soon as the player is close enough to talk to the character. Players who arrive from the same direction must still stop beside
    /// each other.
    /// </summary>
    [Theory]
    [InlineData(70f, 50.5f)]
    [InlineData(50.5f, 70f)]
    [InlineData(40f, 35f)]
    public void Players_who_run_to_the_same_character_stop_at_different_places(float x, float z)
    {
        var start = world.At;
        MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, x, z).objAttrID = 7;
        List<Vector3> places = [];
        foreach (var number in (int[])[10, 11, 12, 13, 14])
        {
            // Each pass starts at the same position, so only the ID can lead to a different place.
            world.Player.SetPositionWLP(start.x, start.z);
            world.Player.objID = number;
            search.SearchToTarget(Here, new Vector3(x, 0f, z), 0, -1, 7, ObjType.OBJTYPE_CHA, 1f, true, (who, _, _) => found.Add(who), null, null, Rules.Sides.AtHand);
            Run(8f);
            places.Add(world.At);
        }
        Assert.Equal(5, found.Count(static who => who != null));
        // Zip pairs each place with the next one, which compares IDs 10 and 11, 11 and 12, and so
        // on. The upper limit keeps neighbours from being sent far apart.
        Assert.All(places.Zip(places.Skip(1)), static pair => Assert.InRange(GlobalFunction.GetDistance2D(pair.First, pair.Second), 0.45f, 2f));
    }

    /// <summary>
    /// Players who cross a bridge arrive from the same direction. If two of them arrive together, the one with the lower ID keeps the position.
    /// </summary>
    [Theory]
    [InlineData(MovementWorld.PlayerId + 1, false, true)]
    [InlineData(MovementWorld.PlayerId - 1, true, true)]
    [InlineData(MovementWorld.PlayerId + 1, true, false)]
    public void The_player_steps_aside_if_another_one_stands_in_front_of_the_character(int number, bool arrives, bool isAside)
    {
        var keeper = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 60f, 50.5f);
        // The main player has ID 7. A friend who already stands at x 57 blocks the direct way
        // whatever the ID. A friend who is still running takes precedence only with the lower ID
        // 6; against ID 8 the main player keeps the straight line.
        var friend = MovementWorld.Create(number, ClientChaType.ClientCha_OtherPlayer, arrives ? 50f : 57f, 50.5f);
        if (arrives) friend.SureRunToPosition(keeper.Transform.Position);
        Go(keeper.Transform.Position, obj: Keeper, stopsEarly: true);
        Run(5f);
        Assert.Equal([keeper], found);
        Assert.Equal(isAside, MathF.Abs(world.At.z - 50.5f) > 0.5f);
    }

    [Fact]
    public void The_player_avoids_the_side_that_another_player_is_running_to()
    {
        var keeper = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 60f, 50.5f);
        var first = MovementWorld.Create(1, ClientChaType.ClientCha_OtherPlayer, 58.2f, 50.5f);
        var second = MovementWorld.Create(2, ClientChaType.ClientCha_OtherPlayer, 50.5f, 50.5f);
        foreach (var one in (ClientCha[])[keeper, first, second, world.Player]) one.SetRadius(0.45f);
        second.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        // The first player occupies the direct way, and the second one runs to the side of lower
        // z. Only a place clear of both passes, so avoiding the standing player alone is not
        // enough.
        second.SureRunToPosition(new Vector3(58.8f, 0f, 49.8f));
        Go(keeper.Transform.Position, obj: Keeper, stopsEarly: true);
        Run(5f);
        Assert.Equal([keeper], found);
        Assert.All([first, second], friend => Assert.InRange(GlobalFunction.GetDistance2D(world.At, friend.Transform.Position), 0.6f, 3f));
    }

    /// <summary>
    /// Another player with a lower ID is still on the way and will also find the intended position taken. The nearest free position is left to that
    /// player.
    /// </summary>
    [Theory]
    [InlineData(false, -1)]
    [InlineData(true, 1)]
    public void The_nearest_free_place_is_left_to_the_player_with_the_lower_ID(bool isAnotherComing, int side)
    {
        var keeper = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 60f, 50.5f);
        var first = MovementWorld.Create(1, ClientChaType.ClientCha_OtherPlayer, 58.2f, 50.5f);
        var second = MovementWorld.Create(2, ClientChaType.ClientCha_OtherPlayer, 48.5f, 50.5f);
        foreach (var one in (ClientCha[])[keeper, first, second, world.Player]) one.SetRadius(0.45f);
        // If the second player stays at x 48.5, the main player may take the nearest free place,
        // at lower z. Once that player runs, its ID 2 precedes 7, and the main player has to use
        // the other side.
        if (isAnotherComing) second.SureRunToPosition(keeper.Transform.Position);
        Go(keeper.Transform.Position, obj: Keeper, stopsEarly: true);
        while (search.isAutoSearching) Run(0.1f);
        // Rounding to one decimal turns a deviation below 0.05 into 0, which matches neither side
        // and fails.
        Assert.Equal(side, MathF.Sign(MathF.Round(world.At.z - 50.5f, 1)));
    }

    /// <summary>The other player is also running to a position beside the character, but will stop earlier, as soon as the character is near enough.</summary>
    [Fact]
    public void The_player_moves_on_from_where_another_one_will_stop()
    {
        // The goal is 1.4 units beside the character. The friend's straight line from x 48.5
        // passes the stop position, which is about 1.8 units from the character, so the friend
        // never gets as far as the goal. The main player must keep clear of that position and not
        // only of the goal.
        Vector3 side = new(60f, 0f, 51.9f), stop = new(58.6f, 0f, 51.7f);
        var keeper = MovementWorld.Create(Keeper, ClientChaType.ClientCha_NPC, 60f, 50.5f);
        var friend = MovementWorld.Create(1, ClientChaType.ClientCha_OtherPlayer, 48.5f, 50.5f);
        foreach (var one in (ClientCha[])[keeper, friend, world.Player]) one.SetRadius(0.45f);
        friend.SureRunToPosition(side);
        Go(side, obj: Keeper, stopsEarly: true);
        while (search.isAutoSearching) Run(0.1f);
        Assert.InRange(GlobalFunction.GetDistance2D(world.At, stop), 0.6f, 3f);
    }

    [Fact]
    public void The_run_ends_if_the_other_scene_cannot_be_entered()
    {
        Go(new Vector3(60f, 0f, 55f), scene: Elsewhere);
        Run(10f);
        Assert.False(search.isAutoSearching);
        // The first request is sent by Go and the others are repeats. The upper limit rules out a
        // request in every frame, which would make 300.
        Assert.InRange(world.Take<CG_ChangeScene>(MessageID.PACKET_CG_CHANGESCENE).Count(), 2, 10);
    }
}
