/*
 * Checks who receives a chat message, what is left of its text, and how many get through. The
 * constructor places four players in two scenes. Say sends one line and runs the server for 0.1
 * seconds, and Heard or Take then collects what reached each client. Players enter in the order of
 * the names, so one index stands for the same person in names, clients and the server's players.
 */
using Google.Protobuf;
using Server.Net;
using Server.World;
using ChatType = GC_CHAT.CHATTYPE;

namespace Server.Tests;

/// <summary>Ada, Bea and Carl are in the same scene, but Carl is too far away to hear Ada. Dan is in another scene.</summary>
public class ChatTests
{
    const byte Scripts = 0xFC;

    static readonly WorldPlan World = new()
    {
        Start = 101,
        Scenes = [new ScenePlan { Id = 101, Width = 200, Depth = 100, Entry = [20, 30] }, new ScenePlan { Id = 102, Width = 50, Depth = 50, Entry = [20, 30] }]
    };

    readonly GameServer server = new(new ServerSettings { ProofRounds = Connection.Credentials.MinRounds }, World, seed: 1);
    readonly string[] names = ["ada", "bea", "carl", "dan"];
    readonly GameClient[] clients;

    public ChatTests()
    {
        clients = [.. names.Select(name => new GameClient(server).Enter(server, name))];
        // Sets the position on the server directly, far from the entry at X 20 where the others
        // stay.
        server.Players[2].Figure!.X = 51;
        var change = new CG_ChangeScene();
        change.SetNSceneID(102);
        clients[3].Send(change, MessageID.PACKET_CG_CHANGESCENE);
        // The scene change has to be handled before Dan sends his next command.
        server.Step(0.1);
        clients[3].Library.SendCmd([11, 23, 0], 3);
        server.Step(0.1);
    }

    /// <summary>
    /// The recipient is an index into the server's players. With -1 the message names no recipient.
    /// </summary>
    void Say(int speaker, ChatType channel, byte[] text, int to = -1)
    {
        var line = new CG_CHAT { ChatType = (uint)channel, ChatInfo = ByteString.CopyFrom(text) };
        if (to >= 0) line.ReceiveGuid = (ulong)server.Players[to].Character!.Id;
        clients[speaker].Send(line, MessageID.PACKET_CG_CHAT, fromScript: true);
        server.Step(0.1);
    }

    /// <summary>
    /// Returns the initials of everyone who received exactly this text. Taking the messages removes
    /// them from the clients, so a second call would find nothing.
    /// </summary>
    string Heard(string text) => string.Concat(clients.Select((client, i) =>
        client.Take<GC_CHAT>(MessageID.PACKET_GC_CHAT, Scripts).Exists(line => LegacyPackets.Gbk.GetString(line.ChatInfo.Span) == text) ? names[i][..1] : ""));

    /// <summary>
    /// A private message to Dan returns to Ada as well, hence "ad", but one addressed to herself
    /// goes nowhere. She has no team, and players may not use the system channel.
    /// </summary>
    [Theory]
    [InlineData(ChatType.CHAT_TYPE_NEAR, -1, "ab")]
    [InlineData(ChatType.CHAT_TYPE_WORLD, -1, "abcd")]
    [InlineData(ChatType.CHAT_TYPE_TEAM, -1, "")]
    [InlineData(ChatType.CHAT_TYPE_FRIEND, 3, "ad")]
    [InlineData(ChatType.CHAT_TYPE_FRIEND, 0, "")]
    [InlineData(ChatType.CHAT_TYPE_SYSTEM, -1, "")]
    [InlineData((ChatType)77, -1, "")]
    public void Chat_messages_reach_only_their_recipients(ChatType channel, int to, string heardBy)
    {
        Say(0, channel, "[ff0000] #{5161}"u8.ToArray(), to);
        Assert.Equal(heardBy, Heard("[ff0000] #{5161}"));
    }

    /// <summary>
    /// Null means that nothing is relayed. 0x81 begins a two-byte character that never ends. Line
    /// breaks turn into spaces, and the limit of 120 counts characters, not bytes: 121 two-byte
    /// characters are cut to 120.
    /// </summary>
    public static TheoryData<byte[], string?> Lines => new()
    {
        { new byte[60_000], null },
        { [], null },
        { [0, 0, 0], null },
        { [0x81], null },
        { "a\r\nb\0"u8.ToArray(), "a  b" },
        { [.. Enumerable.Repeat((byte)'x', 500)], new string('x', 120) },
        { LegacyPackets.Gbk.GetBytes(new string('湖', 121)), new string('湖', 120) },
        { LegacyPackets.Gbk.GetBytes("Schöne Grüße, señor Łukasz 😀"), "Schöne Grüße, señor Łukasz 😀" }
    };

    [Theory]
    [MemberData(nameof(Lines))]
    public void Only_readable_chat_messages_are_relayed(byte[] sent, string? heard)
    {
        Say(0, ChatType.CHAT_TYPE_NEAR, sent);
        // SingleOrDefault gives null if nothing arrived, and throws if a line was relayed twice.
        Assert.Equal(heard, clients[1].Take<GC_CHAT>(MessageID.PACKET_GC_CHAT, Scripts).Select(static line => LegacyPackets.Gbk.GetString(line.ChatInfo.Span)).SingleOrDefault());
    }

    [Fact]
    public void The_number_of_chat_messages_is_limited()
    {
        // At 0.1 seconds each, 500 lines take 50 seconds. Relaying 50 to 60 of them means about
        // one per second and a small reserve.
        for (var i = 0; i < 500; i++) Say(0, ChatType.CHAT_TYPE_WORLD, [(byte)'a']);
        Assert.InRange(clients[1].Take<GC_CHAT>(MessageID.PACKET_GC_CHAT, Scripts).Count, 50, 60);
    }
}
