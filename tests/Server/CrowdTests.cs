/*
 * Lets five named players act at random against one in-process server until 5000 acts are done or
 * the server logs an error. Each act picks a name, finds its player on the server and lets that
 * player's client log in, break off, fight, trade, travel or send a generated request; the server
 * then steps only now and then. The constructor redirects the log before it creates the server, so
 * errors at startup count as well. One generator with a fixed seed makes all the choices, so
 * adding or removing a single draw changes everything that follows it.
 */
using System.Buffers.Binary;
using Connection;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Rules;
using Server.Net;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests;

/// <summary>Several players send random requests all over the demo world, while their connections break.</summary>
[Collection(nameof(LogTests))]
public sealed class CrowdTests : IDisposable
{
    /// <summary>
    /// Acts is an upper limit, as the loop ends at the first error. Monster is compared with the
    /// role of a figure.
    /// </summary>
    const int Acts = 5000, Monster = 201;

    static readonly string[] names = ["ann", "ben", "cleo", "dora", "emil"];

    /// <summary>Every message that the server handles.</summary>
    static readonly (MessageID Id, MessageDescriptor Type)[] requests =
    [
        .. ((string[])
        [
            "CG_PING", "CG_CHAT", "CG_Group", "CG_Mail", "CG_TongCommonOperation", "CG_Card_Operation", "CG_REQUEST_RANKINGLIST", "CG_ASK_OTHER_PLAYER_DATA",
            "CG_Revival", "CG_ExtendItemSlot", "CG_AskallAchievementInfo", "CG_AskTitle", "CG_AskAllHeadTitle", "CG_ChangeTitle", "CG_Levelup_Title_ByID",
            "CG_REWARD_GET", "CG_JoinActive", "CG_PickUpItem", "CG_Item_Operate_Req", "CG_ItemShop_bug", "CG_ItemCombine", "CG_Partner", "CG_SetAutoDrink",
            "CG_Client_Obj_Move", "CG_Change_Rotation", "CG_ChangeScene", "CG_Teleport_Trigger", "CG_ClientCopyScene", "CG_ObjPKMode", "CG_Change_Target",
            "CG_Use_Skill", "CG_InteractNPC", "CG_Option_Dialog", "CG_Misssion_Update", "CG_Mount", "CG_Char_Revive_Req", "CG_NormalAction", "CG_Skill_learn",
            "CG_Skill_Learn_All", "CG_Skill_learn_data", "CG_Skill_ChangeTalent"
        ]).Select(static name => (Enum.Parse<MessageID>("PACKET_" + name, ignoreCase: true), MessageDescriptors.Of(name)))
    ];

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Random random = new(4);
    readonly HandClock clock = new();
    /// <summary>
    /// Holds the latest client of each name. A new login replaces the entry without closing the
    /// earlier client.
    /// </summary>
    readonly Dictionary<string, GameClient> clients = [];
    readonly List<string> errors = [];
    /// <summary>
    /// Field initializers run before the constructor body, so this keeps the delegate that was in
    /// place before the redirection.
    /// </summary>
    readonly Action<string> log = ServerLog.Write;
    readonly GameServer server;
    /// <summary>
    /// A pool of existing IDs of scenes, items, missions and skills, mixed on purpose-free terms: a
    /// field may get an ID of the wrong kind.
    /// </summary>
    readonly int[] numbers;

    public CrowdTests()
    {
        // The log is shared by the whole process, so lines from other threads are left out.
        var thread = Environment.CurrentManagedThreadId;
        ServerLog.Write = line =>
        {
            if (Environment.CurrentManagedThreadId == thread && line.StartsWith("Error", StringComparison.Ordinal))
                errors.Add(line);
        };
        var content = DemoTables.Read();
        var settings = new ServerSettings { ProofRounds = Credentials.MinRounds, HeroLevel = 12, DataFile = folder + "/accounts.db" };
        server = new GameServer(settings, WorldPlan.Load(null), seed: 2, content);
        numbers = [.. server.World.Scenes.Select(static scene => scene.Id), .. content.Items.Keys, .. content.Missions.All.Select(static plan => plan.Id), .. content.Skills.Keys];
    }

    public void Dispose()
    {
        // The log is restored first, so it is back in place even if deleting the folder throws.
        ServerLog.Write = log;
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Random_requests_cause_no_errors()
    {
        for (var i = 0; i < Acts && errors.Count == 0; i++)
        {
            var name = names[random.Next(names.Length)];
            Act(name, server.Players.FirstOrDefault(player => player.Account.Name == name));
            // About three acts pass between two of these steps, so requests of several players can
            // be waiting together. One step in twenty lasts 5 seconds, the others less than 0.3.
            if (random.Next(3) == 0)
                server.Step(random.Next(20) == 0 ? 5 : 0.3 * random.NextDouble());
            // Set anew after each act, so a true value only reaches the steps of the following
            // act.
            server.SpawnsWorldBoss = random.Next(1000) == 0;
        }
        // Stopping comes before the check so that errors logged during the shutdown also fail the
        // test.
        server.Stop();
        Assert.Empty(errors);
    }

    void Act(string name, Player? player)
    {
        // The player was looked up before this login and is not looked up again. After a first
        // login it is still null, so Come can only send a random request or try to create a
        // character, even if the account has one.
        if (player == null || random.Next(300) == 0)
            (clients[name] = new GameClient(server, clock)).Login(name);
        var client = clients[name];
        // The answers are thrown away because only the log decides the result.
        client.Receive();
        client.Packets.Clear();
        // The clock moves nowhere else, so a client that is reconnecting sees time pass only here,
        // by 0 to 2 seconds per act.
        if (client.Library.RequestSlotStatus() == SlotStatus.Reconnecting)
            clock.Pass(random.Next(3));
        // The order of the branches matters because they share one draw from 0 to 99. A dead
        // fighter asks to be revived on 3 to 14 and fights on 15 to 19, while a living one falls
        // through and fights on 3 to 19. From 28 upwards, 72 of 100 draws, a generated request is
        // sent.
        if (player?.Figure == null)
            Come(client, player);
        else if (random.Next(100) is var choice && choice < 2)
            (choice == 0 ? client.Transport.Newest : player.Session.Link)?.Close();
        else if (choice < 3)
            client.Library.LeaveGame();
        else if (player.Figure.Fighter is { IsDead: true } && choice < 15)
            client.Send(new CG_Char_Revive_Req { NType = 1 + random.Next(2) }, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
        else if (choice < 20)
            Fight(client, player);
        else if (choice < 23)
            Serve(client, player);
        else if (choice < 25)
            Give(player);
        else if (choice < 28)
            Travel(client, player);
        else
            SendRequest(client, player);
    }

    /// <summary>
    /// Takes the next step towards entering the game, or sends a request that is too early. The request to enter is often sent twice, as by a double
    /// click.
    /// </summary>
    void Come(GameClient client, Player? player)
    {
        // Next(3) gives 0 to 2 and zero still counts, so the body runs one to three times.
        for (var i = random.Next(3); i >= 0; i--)
        {
            if (random.Next(4) == 0)
                SendRequest(client, player);
            else if (player is { IsPlaying: true })
                client.Library.SendCmd([11, 23, 0], 3);
            else if (player?.Character != null)
            {
                client.Library.EnterGame();
                if (random.Next(2) == 0)
                    client.Library.EnterGame();
            }
            else if (player?.Account.Characters.Count > 0)
                client.Library.SelectReq(random.Next(player.Account.Characters.Count));
            else
                client.Library.CreateReq(0, 1, 1 + random.Next(Professions.Count), [(byte)('a' + random.Next(26)), (byte)('a' + random.Next(26))], 2);
        }
    }

    /// <summary>Walks up to another character and attacks it. About half of the time, all players choose the same monster.</summary>
    void Fight(GameClient client, Player player)
    {
        var others = player.Scene!.Figures.Where(figure => figure.Fighter != null && figure != player.Figure).ToList();
        // Without a group there would be nothing to index below.
        if (others.Count == 0 || player.Figure!.Fighter is not { Groups.Length: > 0 } fighter)
            return;
        // False sorts before true, so MinBy returns the first figure with the monster's role, or
        // simply the first figure if there is none.
        var other = random.Next(2) == 0 ? others[random.Next(others.Count)] : others.MinBy(static figure => figure.Role != Monster)!;
        (player.Figure.X, player.Figure.Z) = (other.X, other.Z + 1);
        if (random.Next(3) == 0)
            other.Fighter![Rules.Atb.Health] = 1;
        // The product favours the first group: with four groups, index 0 has a chance of 5/8 and
        // each other index 1/8.
        Arena.Use(client, fighter.Groups[random.Next(2) * random.Next(fighter.Groups.Length)], 180, other.Id);
        server.Step(0.6);
    }

    /// <summary>Goes to the villager who gives or completes a mission. If the mission is in progress, its objective is marked as complete.</summary>
    void Serve(GameClient client, Player player)
    {
        var plan = server.Content!.Missions.All.ElementAt(random.Next(server.Content.Missions.All.Count()));
        var errand = player.Character!.Missions!.Own.GetValueOrDefault(plan.Id);
        // Changed directly in the server's state, so the mission can be completed without reaching
        // its objective.
        if (errand != null)
            errand.IsComplete = true;
        var role = errand == null ? plan.Text.AcceptNpcDataID : plan.Text.CompleteNpcDataID;
        // If the villager is not in this scene, the player stays put and the request is sent from
        // the wrong place.
        if (player.Scene!.Figures.FirstOrDefault(figure => figure.Role == role) is { } person)
            (player.Figure!.X, player.Figure.Z) = (person.X + 1, person.Z);
        client.Send(new CG_Misssion_Update { MissionID = (uint)plan.Id, Type = errand == null ? 0u : 1 }, MessageID.PACKET_CG_MISSSION_UPDATE);
    }

    /// <summary>Uses a gate, or requests a scene as scripts do to watch a cutscene or leave a dungeon.</summary>
    void Travel(GameClient client, Player player)
    {
        if (player.Scene!.Plan.Teleports is { Length: > 0 } gates && random.Next(2) == 0)
        {
            var gate = gates[random.Next(gates.Length)];
            (player.Figure!.X, player.Figure.Z) = (gate.AtX, gate.AtZ);
            client.Send(new CG_Teleport_Trigger { TeleportID = gate.Id }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
        }
        else
        {
            var request = new CG_ChangeScene { NSceneID = server.World.Scenes[random.Next(server.World.Scenes.Length)].Id };
            // The random scene ID is still sent along with the request to exit.
            if (player.Scene.Plan.IsPrivate)
                request.NType = (int)CG_ChangeScene.TYPE.ExitFB;
            client.Send(request, MessageID.PACKET_CG_CHANGESCENE);
        }
    }

    /// <summary>
    /// Changes the goods on the server without any request. This gives Number item IDs that the
    /// player really owns.
    /// </summary>
    void Give(Player player)
    {
        var goods = player.Character!.Goods;
        goods.Earn(random.Next(1000), random.Next(500));
        var items = server.Content!.Items.Values;
        goods.Add(items.ElementAt(random.Next(items.Count)), 1 + random.Next(5));
    }

    void SendRequest(GameClient client, Player? player)
    {
        var (id, type) = requests[random.Next(requests.Length)];
        // The frame is two routing bytes, the ID with its high byte first, and the body. An ID of
        // 0x0123 is therefore sent as 01 23, and an empty body leaves a frame of four bytes.
        byte[] body = Write(type, player), frame = new byte[4 + body.Length];
        (frame[0], frame[1]) = id == MessageID.PACKET_CG_REQUEST_RANKINGLIST ? ((byte)0, (byte)0x90) : ((byte)0xFE, (byte)0);
        BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(2), (ushort)id);
        body.CopyTo(frame, 4);
        client.Library.SendCmd(frame, frame.Length);
    }

    byte[] Write(MessageDescriptor type, Player? player)
    {
        using var body = new MemoryStream();
        // The output stream buffers, so it has to be disposed before ToArray, and leaveOpen keeps
        // the memory stream usable until then.
        using (var output = new CodedOutputStream(body, leaveOpen: true))
        {
            // Required fields are always written, others three times out of four. Each chosen
            // field is written once, so a repeated field has at most one element.
            foreach (var field in type.Fields.InFieldNumberOrder().Where(field => field.IsRequired || random.Next(4) > 0))
                Write(output, field, player);
        }
        return body.ToArray();
    }

    void Write(CodedOutputStream output, FieldDescriptor field, Player? player)
    {
        var isNumber = field.FieldType is not (FieldType.Message or FieldType.Bytes or FieldType.String);
        // The tag joins the field number and the wire type: field 3 gives 24 as a number (3 * 8 +
        // 0) and 26 with a length (3 * 8 + 2).
        output.WriteTag(field.FieldNumber, isNumber ? WireFormat.WireType.Varint : WireFormat.WireType.LengthDelimited);
        // Nested messages are built by the same method that builds the outer body. Bytes and
        // strings both get UTF-8 text, either one character of three bytes or a word of five.
        if (isNumber)
            output.WriteInt64(Number(player));
        else if (field.FieldType == FieldType.Message)
            output.WriteBytes(ByteString.CopyFrom(Write(field.MessageType, player)));
        else
            output.WriteBytes(ByteString.CopyFromUtf8(random.Next(2) == 0 ? "灯" : $"lamp{random.Next(9)}"));
    }

    /// <summary>Returns a number that may be valid, such as an existing ID.</summary>
    long Number(Player? player) => random.Next(20) switch
    {
        < 9 => random.Next(random.Next(4) == 0 ? 60 : 12),
        < 12 => player?.Scene is { Figures: { Count: > 0 } figures } ? figures[random.Next(figures.Count)].Id : 0,
        < 14 => server.Players.ElementAtOrDefault(random.Next(names.Length))?.Character?.Id ?? 0,
        < 16 => player?.Character?.Goods.Items is { Count: > 0 } items ? items[random.Next(items.Count)].Id : 0,
        < 19 => numbers[random.Next(numbers.Length)],
        _ => random.NextInt64(long.MinValue, long.MaxValue)
    };
}
