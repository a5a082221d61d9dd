/*
 * Checks how buffs replace each other, act, end and are reported to clients. BuffTests runs an
 * arena with twelve invented buffs: its tests hand them to fighters through arena.Battle.Give, let
 * frames pass at 25 per second, and compare the fighter's values or the messages a client
 * received. BuffWatch replays one client's add and remove messages into a list, which the
 * visibility test compares with the server's list. Its entries are stamped with the time of
 * reading, so it has to be read while time passes and not just at the end.
 */
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server.Tests.Combat;

public class BuffTests
{
    /// <summary>
    /// These are the Ids in BuffTable below. Ended_buffs_leave_no_trace draws from the same range,
    /// 1 to 12, so a new row needs a wider range there as well.
    /// </summary>
    const int Poison = 1, Ice = 2, Roots = 3, Shield = 4, Beside = 5, OfGroup = 6, OfGroupToo = 7, Nothing = 8, Curse = 9, Haste = 10, Guard = 11, Hate = 12;

    /// <summary>
    /// The monster stands close enough to strike a player who has just entered, which the shield
    /// test relies on.
    /// </summary>
    static readonly WandererPlan Near = new(201, 50, 53, 0);

    /// <summary>
    /// AddType 2 keeps one buff of a kind, the one that lasts longer. AddType 1 lets buffs pile up,
    /// AddType 3 lets the newest replace those with the same GroupTag, and a row without AddType
    /// does nothing when given. A Time of -1 has no end. ValueTableID points to rows of BuffValue,
    /// which buffs can share, as Ids 2 and 3 share row 20.
    /// </summary>
    readonly Arena arena = new(Near)
    {
        ["BuffTable"] = """
            [{"Id": 1, "BuffType": 2, "AddType": 2, "Time": 4, "DeadOff": true, "ValueTableID": [10]},
             {"Id": 2, "BuffType": 2, "AddType": 2, "Time": 2, "DeadOff": true, "ExcludBuffIDs": [10], "ValueTableID": [20, 21]},
             {"Id": 3, "BuffType": 2, "AddType": 2, "Time": 2, "ValueTableID": [20]},
             {"Id": 4, "BuffType": 1, "AddType": 2, "Time": 9, "ValueTableID": [40]},
             {"Id": 5, "BuffType": 1, "AddType": 1, "Time": -1, "ValueTableID": [50, 51, 52]},
             {"Id": 6, "BuffType": 1, "AddType": 3, "GroupTag": 1, "Time": 3}, {"Id": 7, "BuffType": 1, "AddType": 3, "GroupTag": 1, "Time": 3},
             {"Id": 8, "BuffType": 1, "Time": 3},
             {"Id": 9, "BuffType": 2, "AddType": 2, "Time": 5, "ChangeSceneOff": true, "RemoveByBeAttack": true, "ValueTableID": [90, 21]},
             {"Id": 10, "BuffType": 1, "AddType": 2, "Time": 30, "RemoveByAttack": true, "ValueTableID": [100]},
             {"Id": 11, "BuffType": 1, "AddType": 2, "Time": 5, "ValueTableID": [110]},
             {"Id": 12, "BuffType": 1, "AddType": 2, "Time": 5, "ValueTableID": [120, 121]}]
            """,
        ["BuffValue"] = """
            [{"Id": 10, "ValueType": 16, "Value": -100, "IsCent": true, "Time": 1},
             {"Id": 20, "ValueType": 1004}, {"Id": 21, "ValueType": 1016},
             {"Id": 40, "ValueType": 4101, "Value": 50},
             {"Id": 50, "ValueType": 1004, "Value": 1}, {"Id": 51, "ValueType": 1007}, {"Id": 52, "ValueType": 24, "Value": 7},
             {"Id": 90, "ValueType": 28, "Value": -500, "IsCent": true},
             {"Id": 100, "ValueType": 28, "Value": 200, "IsCent": true},
             {"Id": 110, "ValueType": 1024, "Value": 1},
             {"Id": 120, "ValueType": 4001, "Value": 5, "AppendValue": 201}, {"Id": 121, "ValueType": 4001, "Value": 50, "IsCent": true, "AppendValue": 201}]
            """,
    };

    /// <summary>
    /// Looked up on each use, because the visibility test logs ada in again and then needs the
    /// current fighter.
    /// </summary>
    Fighter Ada => arena.FighterOf("ada");

    /// <summary>
    /// The times that are left tell which buff survived: Poison for 5 and then 6 seconds leaves 6,
    /// for 5 and then 4 it leaves 5. An endless -1 beats 5. Within a group the newcomer wins even
    /// with a shorter time. Guard keeps Poison away, and the unknown Id 999 changes nothing.
    /// </summary>
    [Theory]
    [InlineData(Poison, 5, Poison, 4, new[] { 5 })]
    [InlineData(Poison, 5, Poison, 5, new[] { 5 })]
    [InlineData(Poison, 5, Poison, 6, new[] { 6 })]
    [InlineData(Poison, 5, Poison, -1, new[] { -1 })]
    [InlineData(Beside, 5, Beside, 4, new[] { 5, 4 })]
    [InlineData(OfGroup, 5, OfGroupToo, 4, new[] { 4 })]
    [InlineData(Poison, 5, Nothing, 6, new[] { 5 })]
    [InlineData(Haste, 5, Ice, 6, new[] { 6 })]       // Ice ends haste.
    [InlineData(Ice, 5, Haste, 6, new[] { 5 })]       // Ice prevents haste.
    [InlineData(Guard, 5, Poison, 6, new[] { 5 })]
    [InlineData(Poison, 5, 999, 6, new[] { 5 })]
    public void The_buff_table_defines_which_buffs_replace_others(int first, float firstTime, int second, float secondTime, int[] left)
    {
        arena.Enter("ada");
        arena.Battle.Give(Ada, first, Ada, firstTime);
        arena.Battle.Give(Ada, second, Ada, secondTime);
        // No frame passes after giving, so Left still holds the given time.
        Assert.Equal(left, Ada.Buffs.Select(static buff => (int)buff.Left));
    }

    [Fact]
    public void The_number_of_buffs_is_limited()
    {
        arena.Enter("ada");
        // Beside piles up and has no end, so nothing but the limit stops the list from growing.
        // The 5000 rounds must stay above that limit, or the test proves nothing.
        for (var i = 0; i < 5000; i++)
            arena.Battle.Give(Ada, Beside, Ada);
        Assert.Equal(BuffRules.MaxCount + 1, Ada.Buffs.Count);
    }

    /// <summary>Everyone who sees the bearer must have the same list of buffs as the server, no matter when and how they came into view.</summary>
    [Fact]
    public void Everyone_in_view_knows_the_remaining_time_of_buffs()
    {
        // The test moves this clock by hand, which controls when bea's client library reconnects.
        var clock = new HandClock();
        GameClient ada = arena.Enter("ada"), bea = new GameClient(arena.Server, clock).Enter(arena.Server, "bea");
        Arena.Put(arena.Monster!, 99, 99);
        arena.Pass(10);
        var lists = new Dictionary<GameClient, BuffWatch> { [ada] = new(ada), [bea] = new(bea) };
        arena.Battle.Give(Ada, Haste, Ada, 20);
        arena.Battle.Give(Ada, Poison, arena.Monster!, 12); // The monster that causes the poison is out of sight.
        Compare();
        Pass(60);
        Compare();

        var cid = arena.Enter("cid"); // This player arrives while the buffs are already active.
        lists[cid] = new(cid);
        // The messages for cid must carry the time that is left, not the full 20 and 12 seconds,
        // or the comparison is off by more than a second.
        Compare();
        Pass(10);
        Compare();

        bea.Transport.Newest!.Close(); // Loses the connection for two seconds, during which a buff begins.
        arena.Battle.Give(Ada, Shield, Ada, 9);
        Pass(50);
        // Each round advances bea's clock, has the library send a request and gives the server
        // time to answer. Afterwards bea must also know of the shield that began in the meantime.
        for (var i = 0; i < 3; i++)
        {
            clock.Pass(0.1);
            bea.Library.RequestSlotStatus();
            Pass(5);
        }
        Compare();

        // Curse has ChangeSceneOff, so the scene change must end it while the other three
        // continue.
        arena.Battle.Give(Ada, Curse, Ada);
        var change = new CG_ChangeScene();
        change.SetNSceneID(1);
        ada.Send(change, MessageID.PACKET_CG_CHANGESCENE);
        Pass(1);
        // The change is complete once the client reports its arrival with this command.
        ada.Library.SendCmd([11, 23, 0], 3);
        Pass(10);
        Assert.Equal([Haste, Poison, Shield], Ada.Buffs.Select(static buff => buff.Kind.Id));
        Compare();

        ada.Library.ReleaseNetWork(); // Leaves and logs in again.
        // The old client receives nothing more, so its outdated list would fail the comparison.
        // The new login starts with an empty list and must be told of the running buffs again.
        lists.Remove(ada);
        Pass(5);
        ada = arena.Enter("ada");
        lists[ada] = new(ada);
        Compare();
        Pass(10);
        Assert.Equal([Haste, Poison, Shield], Ada.Buffs.Select(static buff => buff.Kind.Id));
        Compare();

        // Clients process messages in the frame in which they are sent.
        void Pass(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // Reading after each step keeps the time stamps close to the moment of sending. A
                // late reading would make buffs seem to last longer than they do.
                arena.Pass(0.5);
                foreach (var list in lists.Values)
                    list.Read(arena.Battle);
            }
        }

        void Compare()
        {
            foreach (var list in lists.Values)
            {
                var known = list.Read(arena.Battle).Where(buff => buff.WID == Ada.Figure.Id).ToList();
                // Numbers, kinds and order must match. The pairing by position in the next check
                // depends on this.
                Assert.Equal(Ada.Buffs.Select(static buff => (buff.Number, buff.Kind.Id)), known.Select(static buff => (buff.IBuffGUID, buff.WBuffID)));
                // With 9 seconds left on the server, a client may believe in anything from 8.9 to
                // 10.
                Assert.All(known.Zip(Ada.Buffs), pair => Assert.InRange(list.LeftOf(pair.First, arena.Battle) - pair.Second.Left, -0.1, 1));
            }
        }
    }

    [Fact]
    public void Ice_stops_a_walking_player_until_it_ends()
    {
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        Arena.Put(arena.Monster!, 99, 99);
        arena.Pass(10);
        var x = Ada.Figure.X;
        Arena.Use(ada, 1);
        arena.Pass(1);
        arena.Battle.Give(Ada, Ice, Ada);
        // Give itself ends the running skill, since no frame has passed yet.
        Assert.Null(Ada.Run);
        ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);
        ada.Walk(x + 0.5f, Ada.Figure.Z); // This report was sent before the client was notified.
        arena.Pass(1);
        // A late step of half a unit is ignored without an answer. The step of 3 units and the
        // skill that follow get a single correction between them.
        Assert.Empty(ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
        ada.Walk(x + 3, Ada.Figure.Z);
        Arena.Use(ada, 1);
        arena.Pass(1);
        Assert.Equal(20u, ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single().MoveType);
        Assert.Equal((x, null), (Ada.Figure.X, Ada.Run));
        ada.Walk(x + 3, Ada.Figure.Z, type: MoveType.Confirm); // Clients send this after reconnecting, and wait for the answer.
        arena.Pass(1);
        var place = ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single();
        // The answer repeats the Confirm type but carries the server's x, so the client returns to
        // where the ice holds it.
        Assert.Equal(((uint)MoveType.Confirm, Messages.ToWire(x), x), (place.MoveType, place.Posx, Ada.Figure.X));

        // Ice lasts 2 seconds, which is 50 frames, and a few have already passed.
        arena.Pass(50);
        Assert.Equal(BuffEnd.TimeUp, (BuffEnd)bea.Take<GC_Server_Obj_RemoveBuff>(MessageID.PACKET_GC_SERVER_OBJ_REMOVEBUFF).Single().IRemoveBuffReason);
        ada.Walk(x + 3, Ada.Figure.Z);
        Arena.Use(ada, 1);
        arena.Pass(1);
        Assert.Equal(x + 3, Ada.Figure.X, 0.01);
        Assert.NotNull(Ada.Run);
    }

    /// <summary>The server moves runners in a straight line, while their clients run around the wall at z = 60.</summary>
    [Theory]
    [InlineData("held")]
    [InlineData("sent back")]
    [InlineData("logged in again")]
    public void A_stopped_runner_is_never_left_inside_a_wall(string how)
    {
        var ada = arena.Enter("ada");
        Arena.Put(Ada, 30, 58);
        ada.Walk(30, 70, type: MoveType.RunTo);
        // 12 frames at speed 5 are 12 / 25 * 5 = 2.4 units, which puts the runner at about z =
        // 60.4, inside the wall.
        arena.Pass(12);
        Assert.InRange(Ada.Figure.Z, 60, 61);
        switch (how)
        {
            case "held":
                arena.Battle.Give(Ada, Ice, Ada);
                break;
            case "sent back":
                // This place is 60 units away, so the server refuses it and has to find a valid
                // one itself.
                ada.Walk(90, 58, stands: true);
                break;
            case "logged in again":
                ada.Library.LeaveGame();
                arena.Pass(0);
                ada.Enter(arena.Server, "ada");
                break;
        }
        arena.Pass(0);
        // However the run ended, the target must be gone and the player set down beside the wall.
        // Returning to the start at z = 58 would be 2.5 units from the wall's middle and fail the
        // last check.
        Assert.Null(Ada.Figure.Target);
        Assert.NotInRange(Ada.Figure.Z, 60, 61);
        Assert.InRange(Ada.Figure.DistanceTo(30, 60.5f), 0, 1);
    }

    /// <summary>The roots hold the monster in place. It attacks the player when they end.</summary>
    [Fact]
    public void A_rooted_monster_cannot_approach_players()
    {
        arena.Enter("ada");
        var monster = arena.Monster!;
        Arena.Put(Ada, 50, 45);
        // The roots last 100 frames. The first check comes at frame 90, and the second at 180
        // leaves the monster 3.2 seconds to cover the 8 units and strike.
        arena.Battle.Give(monster, Roots, Ada, 4);
        var place = monster.Place;
        arena.Pass(90);
        Assert.Equal((place, 600), (monster.Place, Ada.Atbs[Atb.Health]));
        arena.Pass(90);
        Assert.True(Ada.Atbs[Atb.Health] < 600);
    }

    /// <summary>
    /// The monster's blow does 150 damage: 600 - 150 = 450 without help, 500 if the shield takes 50
    /// of it, and 600 under Guard.
    /// </summary>
    [Theory]
    [InlineData(0, 450)]
    [InlineData(Shield, 500)]
    [InlineData(Guard, 600)]
    public void Shields_absorb_damage_first(int buff, int health)
    {
        arena.Enter("ada");
        if (buff != 0)
            arena.Battle.Give(Ada, buff, Ada);
        arena.Battle.Give(Ada, Curse, Ada);
        arena.Pass(60);
        Assert.Equal(health, Ada.Atbs[Atb.Health]);
        // Only 2.4 seconds have passed, so none of these buffs has run out. Shield is gone because
        // its 50 points are spent, while Guard outlasts the blow. Curse was ended by the blow or
        // kept away by Guard.
        Assert.Equal((false, buff == Guard), (Ada.Carries(Shield), Ada.Carries(Guard)));
        Assert.False(Ada.Carries(Curse));
    }

    /// <summary>The hit does 20 damage, plus bonuses of 50% and 5 points.</summary>
    [Fact]
    public void All_damage_bonuses_of_a_buff_are_added()
    {
        var ada = arena.Enter("ada");
        var monster = arena.Monster!;
        Arena.Put(monster, 50, 51.5f);
        Arena.Put(Ada, 50, 50);
        arena.Battle.Give(monster, Ice, Ada);
        arena.Battle.Give(Ada, Hate, Ada);
        arena.Battle.Give(Ada, Haste, Ada);
        Arena.Use(ada, 1);
        arena.Pass(12);
        // 20 + 10 + 5 = 35. Haste adds no damage, and RemoveByAttack ends it long before its 30
        // seconds are over.
        Assert.Equal(100 - 35, monster.Atbs[Atb.Health]);
        Assert.False(Ada.Carries(Haste));
    }

    [Fact]
    public void Poison_does_damage_every_second_and_can_kill()
    {
        var ada = arena.Enter("ada");
        var monster = arena.Monster!;
        Arena.Put(monster, 60, 55);
        arena.Pass(10);
        arena.Battle.Give(monster, Poison, Ada);
        arena.Battle.Give(monster, Ice, Ada, 9);
        // The first damage comes as soon as the poison is given: a tenth of 100. A second later it
        // is a tenth of the remaining 90, so 9.
        Assert.Equal(90, monster.Atbs[Atb.Health]);
        arena.Pass(26);
        Assert.Equal(81, monster.Atbs[Atb.Health]);
        // A tenth of 1 must still cost a full point, or poison could never kill.
        monster.Atbs[Atb.Health] = 1;
        arena.Pass(26);
        Assert.Null(arena.Monster);
        // The arena no longer has the monster, but the variable still knows its id. Death by
        // poison is sent as type 2, unlike the 7 for a monster that was struck down.
        Assert.Equal(2u, ada.Take<GC_Destroy_Obj>(MessageID.PACKET_GC_DESTROY_OBJ).Single(gone => gone.WID == monster.Figure.Id).NType);
        Assert.All(ada.Take<GC_Server_Obj_RemoveBuff>(MessageID.PACKET_GC_SERVER_OBJ_REMOVEBUFF), static end => Assert.Equal(BuffEnd.Death, (BuffEnd)end.IRemoveBuffReason));
    }

    [Fact]
    public void Ended_buffs_leave_no_trace()
    {
        var ada = arena.Enter("ada");
        arena.Monster!.HelplessUntil = double.PositiveInfinity;
        arena.Pass(25);
        var before = Ada.Atbs.ToArray();
        // The fixed seed repeats the same course in each run.
        var dice = new Random(7);
        for (var i = 0; i < 500; i++)
        {
            arena.Battle.Give(Ada, dice.Next(1, 13), Ada, dice.Next(-1, 4));
            // The Id is drawn again for each buff that is examined, so one call can end several
            // kinds or none.
            if (dice.Next(3) == 0)
                arena.Battle.EndBuffs(Ada, buff => buff.Kind.Id == dice.Next(1, 13), BuffEnd.Ended);
            if (dice.Next(40) == 0)
            {
                ada.Walk(Ada.Figure.X, Ada.Figure.Z, stands: true); // Silent players are disconnected after a minute.
                arena.Battle.Kill(Ada);
                Ada.Recover();
            }
            // 500 rounds of 0 to 7 frames are about 70 seconds, enough for short buffs to run out
            // by themselves between the forced endings and deaths.
            arena.Pass(dice.Next(8));
        }
        arena.Battle.EndBuffs(Ada, static _ => true, BuffEnd.Ended);
        // Recover fills health and mana, so these two are raised to their maximum in the snapshot
        // as well. The other values must be exactly as before.
        Ada.Recover();
        (before[Atb.Health], before[Atb.Mana]) = (before[Atb.MaxHealth], before[Atb.MaxMana]);
        Assert.Equal(before, Ada.Atbs);
        Assert.Equal(5, Ada.Figure.Speed);
        // Flags 1001 to 1029 include the ValueTypes 1004 to 1024 that the buffs above use.
        Assert.All(Enumerable.Range(1001, 29), flag => Assert.Equal(RoleFlag.IsOnByDefault(flag), Ada.Has(flag)));
    }
}

/// <summary>Keeps a list of buffs from the messages that a client receives, as the client does.</summary>
sealed class BuffWatch(GameClient client)
{
    /// <summary>
    /// A message about a buff that is already listed adds a second entry, so a server that reports
    /// a buff twice fails the comparison.
    /// </summary>
    readonly List<(GC_Server_Obj_AddBuff Buff, double At)> known = [];

    /// <summary>
    /// Handles the packets that came since the last call and clears them, so that none counts
    /// twice. This happens even if the caller ignores the result. The result is a live view of the
    /// list, so copy it before reading again.
    /// </summary>
    public IEnumerable<GC_Server_Obj_AddBuff> Read(Battle battle)
    {
        client.Receive();
        foreach (var packet in client.Packets)
        {
            // Packets that start with 0xFB have their message id in bytes 2 and 3, low byte first:
            // 0x34, 0x12 is 0x1234. The content starts at byte 4. Others get 0 and are skipped.
            var id = packet[0] == 0xFB ? (MessageID)(packet[2] | packet[3] << 8) : 0;
            if (id == MessageID.PACKET_GC_SERVER_OBJ_ADDBUFF)
                known.Add(((GC_Server_Obj_AddBuff)new GC_Server_Obj_AddBuff().ParseFrom(packet.AsSpan(4)), battle.Now));
            else if (id == MessageID.PACKET_GC_SERVER_OBJ_REMOVEBUFF)
            {
                var end = (GC_Server_Obj_RemoveBuff)new GC_Server_Obj_RemoveBuff().ParseFrom(packet.AsSpan(4));
                known.RemoveAll(buff => buff.Buff.IBuffGUID == end.IBuffGUID);
            }
        }
        client.Packets.Clear();
        return known.Select(static buff => buff.Buff);
    }

    /// <summary>
    /// A buff received with 12 seconds at time 100 has 12 - (103 - 100) = 9 left at time 103. The
    /// buff must come from this list, as its time of arrival is looked up there.
    /// </summary>
    public double LeftOf(GC_Server_Obj_AddBuff buff, Battle battle) => buff.FDuration - (battle.Now - known.Find(one => one.Buff == buff).At);
}
