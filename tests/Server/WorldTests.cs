/*
 * Tests how players enter, see each other, move and change scenes, using clients that talk to a
 * server in the same process. Each test has its own server, while the world plan is shared and
 * only read. Time passes only in server.Step, so a test sends packets, steps and then looks at
 * what has arrived; Step(0) handles packets without letting time pass. Take also removes the
 * messages that it returns, so tests call it to discard old ones before they check for new ones.
 */
using Connection;
using ContentBuilder.Tables;
using Server.Net;
using Server.World;

namespace Server.Tests;

public class WorldTests
{
    /// <summary>
    /// Gate 5 is 5 away from the entry at (20, 30), and gate 6 is 130 away. Both lead to (11, 12)
    /// in scene 102, so only the distance can explain why one works and the other doesn't.
    /// </summary>
    static readonly WorldPlan World = new()
    {
        Start = 101,
        Scenes =
        [
            new ScenePlan
            {
                Id = 101, Width = 200, Depth = 100, Entry = [20, 30],
                Teleports = [new TeleportPlan(5, 25, 30, 102, 11, 12), new TeleportPlan(6, 150, 30, 102, 11, 12)]
            },
            new ScenePlan { Id = 102, Width = 50, Depth = 50, Entry = [9, 9], Wanderers = [new WandererPlan(201, 10, 10, 4)] }
        ]
    };

    /// <summary>
    /// The lowest number of proof rounds keeps the many logins quick, and the fixed seed makes
    /// random choices repeatable.
    /// </summary>
    readonly GameServer server = new(new ServerSettings { ProofRounds = Credentials.MinRounds }, World, seed: 1);

    [Fact]
    public void A_scene_is_entered_in_the_order_that_the_client_needs()
    {
        var client = new GameClient(server);
        client.Login("ada");
        client.Library.CreateReq(0, 1, 2, "ada"u8.ToArray(), 3);
        server.Step(0);
        client.Library.SelectReq(0);
        server.Step(0);
        // The answers to the login and the character creation are taken away first, so that the
        // checks below see only what EnterGame causes.
        client.TakeAnswers();

        Assert.Equal(0, client.Library.EnterGame());
        client.Receive();
        // The order matters: two packets that start with 0xFB, and packet 34 with the scene last.
        Assert.Equal([0xFB, 0xFB, 34], client.Packets.Select(packet => (int)packet[0]));
        Assert.Equal(37, client.Packets[^1].Length);
        // The scene id is at byte 5, the character id at 9 and the position at 29 and 33. The last
        // float ends at 33 + 4 = 37, the length checked above.
        Assert.Equal((101, 10_001L, 20f, 30f), (
            BitConverter.ToUInt16(client.Packets[^1], 5), BitConverter.ToInt64(client.Packets[^1], 9),
            BitConverter.ToSingle(client.Packets[^1], 29), BitConverter.ToSingle(client.Packets[^1], 33)));
        Assert.Equal(10_001, client.Take<GC_Init_ClientCI>(MessageID.PACKET_GC_INIT_CLIENTCI).Single().NCharID);

        server.Step(1);
        // Even after a whole second, no figures are sent until the client has sent the command
        // below.
        Assert.Empty(client.Take<GC_Create_Obj>(MessageID.PACKET_GC_CREATE_OBJ));
        client.Library.SendCmd([11, 23, 0], 3);
        server.Step(0.1);
        var self = client.Take<GC_Create_Obj>(MessageID.PACKET_GC_CREATE_OBJ).Single();
        // Positions travel in hundredths, so the entry (20, 30) becomes 2000 and 3000.
        Assert.Equal((10_001ul, 2000u, 3000u, 12), (self.CharID, self.FPosX, self.FPosY, self.nCharAtbCount));
    }

    [Fact]
    public void Players_who_travel_together_arrive_next_to_each_other()
    {
        GameClient[] both = [new GameClient(server).Enter(server, "ada"), new GameClient(server).Enter(server, "bea")];
        foreach (var client in both)
            client.Send(new CG_ChangeScene { NSceneID = 102 }, MessageID.PACKET_CG_CHANGESCENE);
        server.Step(0.1);
        foreach (var client in both)
            client.Library.SendCmd([11, 23, 0], 3);
        server.Step(0.1);
        var places = server.Players.Select(static player => new System.Numerics.Vector2(player.Figure!.X, player.Figure.Z)).ToArray();
        // At least 1 apart, so that they don't stand inside each other, and at most 2, so that
        // they are still together.
        Assert.InRange(System.Numerics.Vector2.Distance(places[0], places[1]), 1, 2);
    }

    [Fact]
    public void Two_players_see_each_other_arrive_walk_and_leave()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        // Each client gets its own figure first and then the other one.
        Assert.Equal(["ada", "bea"], Names(ada));
        Assert.Equal(["bea", "ada"], Names(bea));
        var id = server.Players[0].Figure!.Id;
        // The second player is placed 1.5 beside the first instead of on the same spot.
        Assert.Equal([(20f, 30f), (21.5f, 30f)], server.Players.Select(player => (player.Figure!.X, player.Figure.Z)));

        server.Step(1);
        ada.Walk(24, 30, 90);
        server.Step(0.1);
        var seen = bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single();
        // Position and direction are both multiplied by 100: x = 24 becomes 2400 and 90 degrees
        // become 9000.
        Assert.Equal((id, 16u, 2400u, 3000u, 9000u, false), (seen.WID, seen.MoveType, seen.Posx, seen.Posz, seen.FDirRad, seen.HasFrame));
        // The walker isn't told about her own movement. She only gets such a message when she is
        // sent back.
        Assert.Empty(ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));

        server.Players[0].Wear(3, 77);
        // No step is needed here, because Wear tells the others at once.
        var look = bea.Take<GC_Change_Equip>(MessageID.PACKET_GC_CHANGE_EQUIP).Single();
        Assert.Equal((id, 13, 77), ((uint)look.NID, look.nVisualIDCount, look.GetNVisualID(3)));

        // Only mode 3 is accepted. Single below would fail if 4 or -1 were passed on as well.
        // Unlike a movement, the change is also sent to the player who asked for it.
        foreach (var asked in (int[])[3, 4, -1])
        {
            var mode = new CG_ObjPKMode();
            mode.SetPkMode(asked);
            ada.Send(mode, MessageID.PACKET_CG_OBJPKMODE);
        }
        server.Step(0.1);
        foreach (var client in (GameClient[])[ada, bea])
            Assert.Equal((id, 3), client.Take<GC_ObjPKMode>(MessageID.PACKET_GC_OBJPKMODE).Select(mode => ((uint)mode.WID, mode.PkMode)).Single());

        ada.Library.LeaveGame();
        server.Step(0.2);
        Assert.Equal(id, bea.Take<GC_Destroy_Obj>(MessageID.PACKET_GC_DESTROY_OBJ).Single().WID);
    }

    [Fact]
    public void A_player_disappears_out_of_view_and_reappears()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        // Discards the first appearance of ada, so that the last check sees only her return.
        Names(bea);
        var walker = server.Players[0].Figure!;
        // The target is set on the server's figure, so no client report has to be accepted. At x =
        // 90 ada is 68.5 away from bea, who stands at 21.5, and disappears. At x = 60 she is 38.5
        // away and is shown again.
        walker.Target = (90, 30);
        server.Step(20);
        Assert.Equal(walker.Id, bea.Take<GC_Destroy_Obj>(MessageID.PACKET_GC_DESTROY_OBJ).Single().WID);
        walker.Target = (60, 30);
        server.Step(20);
        Assert.Equal(["ada"], Names(bea));
    }

    /// <summary>
    /// The first place is inside the scene but 130 away, the second is beyond its left edge, and
    /// the third is far beyond its depth of 100.
    /// </summary>
    [Theory]
    [InlineData(150, 30)]
    [InlineData(-3, 30)]
    [InlineData(20, 3000)]
    public void A_player_who_moves_impossibly_far_is_sent_back(float x, float z)
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        ada.Walk(x, z, stands: true);
        server.Step(0.1);
        var back = ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single();
        // She is sent back to where the server still has her. Bea gets nothing, because for her
        // ada never moved.
        Assert.Equal((20u, 2000u, 3000u), (back.MoveType, back.Posx, back.Posz));
        Assert.Empty(bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
    }

    [Fact]
    public void Others_see_a_runner_stop_when_sent_back()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        ada.Walk(60, 30, type: MoveType.RunTo);
        server.Step(1);
        // Discards the start of the run, so that only the stop is left to find.
        bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);
        ada.Walk(150, 30, stands: true);
        // No time passes, so the figure's position is still the one at which it was stopped.
        server.Step(0);
        var stop = bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single();
        Assert.Equal(((uint)MoveType.Stop, Messages.ToWire(server.Players[0].Figure!.X)), (stop.MoveType, stop.Posx));
    }

    /// <summary>Clients report the duration of a step in whole frames, but expect the steps of others in ten-thousandths of a frame.</summary>
    [Fact]
    public void Others_see_a_step_along_a_wall_as_a_movement()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        var step = new CG_Client_Obj_Move { MoveType = (uint)MoveType.Step, Posx = 2100, Posz = 3000, FDirRad = 9000, Frame = 1, Dx = 0, Dy = 10_000 };
        ada.Send(step, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
        server.Step(0.1);
        // One whole frame from the client becomes 10,000 for the others.
        Assert.Equal(10_000u, bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Single().Frame);
    }

    [Fact]
    public void Combining_runs_and_steps_is_no_faster_than_steps_alone()
    {
        var ada = new GameClient(server).Enter(server, "ada");
        var figure = server.Players[0].Figure!;
        // Each round runs for 0.1 seconds, which is 0.75 at a speed of 7.5, and then claims
        // another 0.75 without any time passing. If all claims were accepted, 100 rounds would
        // lead to 20 + 150 = 170. The upper limit is 20 + 75 + 24 = 119, and the lower one proves
        // that she isn't simply held back.
        for (var i = 0; i < 100; i++)
        {
            var run = new CG_Client_Obj_Move { MoveType = (uint)MoveType.RunTo, Posx = 19_000, Posz = 3000, FDirRad = 9000 };
            ada.Send(run, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
            server.Step(0.1);
            ada.Walk(figure.X + 0.75f, 30, 90);
            server.Step(0);
        }
        Assert.InRange(figure.X, 60, 20 + 10 * 7.5f + 24);
    }

    [Fact]
    public void A_gate_only_works_for_players_next_to_it()
    {
        var ada = new GameClient(server).Enter(server, "ada");
        var trigger = new CG_Teleport_Trigger();
        trigger.SetTeleportID(6);
        ada.Send(trigger, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        server.Step(0.1);
        Assert.Equal(101, server.Players[0].Scene?.Plan.Id);
    }

    [Fact]
    public void A_gate_leads_to_the_next_scene_with_its_villagers()
    {
        // This server hides the field of the same name, because the villager needs a role. All
        // tables except RoleAttr are empty.
        var server = new GameServer(new ServerSettings { ProofRounds = Credentials.MinRounds }, World, seed: 1, new GameContent(static file =>
            TableWriter.Write(file[..file.IndexOf('.')], file.StartsWith("RoleAttr.") ? """[{"Id": 201, "Name": "Hopper", "Group": 10, "WalkSpeed": 200}]""" : "[]")));
        var ada = new GameClient(server).Enter(server, "ada");
        ada.Receive();
        // Entering the first scene has already brought a packet 34, which would make Single fail
        // below.
        ada.Packets.Clear();
        var trigger = new CG_Teleport_Trigger();
        trigger.SetTeleportID(5);
        ada.Send(trigger, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        server.Step(0.1);
        ada.Receive();
        Assert.Equal(102, BitConverter.ToUInt16(ada.Packets.Single(packet => packet[0] == 34), 5));

        ada.Library.SendCmd([11, 23, 0], 3);
        server.Step(0.1);
        Assert.Equal(["ada", "Hopper"], Names(ada));
        server.Step(2);
        Assert.Equal(18u, ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).First().MoveType);
    }

    [Fact]
    public void Damaged_packets_are_ignored()
    {
        var ada = new GameClient(server).Enter(server, "ada");
        var random = new Random(5);
        for (var i = 0; i < 20_000; i++)
        {
            // The upper bound is exclusive, so frames have 1 to 39 bytes. The fixed seed repeats
            // the same frames in each run.
            var frame = new byte[random.Next(1, 40)];
            random.NextBytes(frame);
            // Half of the rounds get a plausible start if the frame has at least 5 bytes, so that
            // they get further than pure noise would. The fourth byte is 3 in about half of these
            // cases, and otherwise 0 to 79.
            if (i % 2 == 0 && frame.Length > 4)
                (frame[0], frame[1], frame[2], frame[3]) = (0xFE, 0, 0, (byte)(random.Next(2) == 0 ? 3 : random.Next(80)));
            ada.Library.SendCmd(frame, frame.Length);
        }
        server.Step(0.1);
        // The connection must survive all of this.
        Assert.Equal(SlotStatus.Connected, ada.Library.RequestSlotStatus());
    }

    /// <summary>
    /// Returns the names in the order of arrival and uses up the messages, so a second call lists
    /// only figures that have appeared since.
    /// </summary>
    static List<string> Names(GameClient client) =>
        client.Take<GC_Create_Obj>(MessageID.PACKET_GC_CREATE_OBJ).Select(figure => LegacyPackets.Gbk.GetString(figure.BytesStrName.Span)).ToList();
}
