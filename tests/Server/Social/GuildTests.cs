/*
 * Checks how guilds are created, joined, left and stored, and what members and bystanders are
 * told. Three players enter an Arena that saves to a temporary file, which one test opens again
 * after stopping the server. Ask sends a guild request and runs the server long enough to handle
 * it. GuildOf and Told then read the newest matching packet and remove the ones received so far,
 * so each call reports only what happened since the previous one.
 */
using Google.Protobuf;
using Server.Accounts;
using Server.Net;
using Server.Tests.Combat;
using Notice = Server.Notice;
using Operation = CG_TongCommonOperation.OperTypeEnum;

namespace Server.Tests;

public sealed class GuildTests : IDisposable
{
    /// <summary>
    /// Red is an icon number, the other two are answers to an invitation. All are sent in the same
    /// parameter of a request.
    /// </summary>
    const int Red = 1, Accepts = 1, Refuses = 2;

    readonly string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    readonly Arena arena;
    readonly GameClient ada, bea, carl;

    public GuildTests()
    {
        arena = new Arena { DataFile = file };
        (ada, bea, carl) = (arena.Enter("ada"), arena.Enter("bea"), arena.Enter("carl"));
    }

    /// <summary>
    /// The server has to stop first so that it no longer uses the file. One test has already
    /// stopped it by then, so stopping twice must do no harm.
    /// </summary>
    public void Dispose()
    {
        arena.Server.Stop();
        File.Delete(file);
    }

    long IdOf(string name) => arena.Server.Accounts.Find(name)!.Characters[0].Id;

    /// <summary>
    /// The defaults describe a valid guild, so a test names only the value it wants to change. The
    /// number is an icon or an answer, depending on the operation.
    /// </summary>
    void Ask(GameClient who, Operation operation, long whom = 0, int number = Red, byte[]? name = null, byte[]? word = null)
    {
        var request = new CG_TongCommonOperation { OperType = (int)operation, Param1 = number, Int64Param1 = whom };
        request.SetStringParam1(ByteString.CopyFrom(name ?? "Reed"u8.ToArray()));
        request.SetStringParam2(ByteString.CopyFrom(word ?? "灯"u8.ToArray()));
        who.Send(request, MessageID.PACKET_CG_TONGCOMMONOPERATION, fromScript: true);
        arena.Server.Step(0.3);
    }

    /// <summary>
    /// Gives the guild's number, name, flag text and member count, as in "1 Reed 灯 2", or
    /// "unchanged" if no such packet has arrived.
    /// </summary>
    string GuildOf(GameClient who) => who.Take<GC_Tong_MyTongData>(MessageID.PACKET_GC_TONG_MYTONGDATA, 0xFC) is [.., var last]
        ? $"{last.NTongID} {last.SzName.ToStringUtf8()} {last.SzTongIconText.ToStringUtf8()} {last.NMemberNums}" : "unchanged";

    static Notice? Told(GameClient who) => who.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE) is [.., var last] ? (Notice)last.NNoticeID : null;

    [Fact]
    public void Guild_members_are_told_who_is_online()
    {
        Ask(ada, Operation.OperType_CreateTong);
        Ask(ada, Operation.OperType_InviteSomeOneToJoinTong, IdOf("bea"));
        Ask(bea, Operation.OperType_SomeOneInviteMeToJoinTong, IdOf("ada"), Accepts);
        Assert.Equal([1, 1], Here());
        // Bea's connection ends without her leaving the guild, so she stays in the list and is
        // only shown as offline.
        bea.Library.ReleaseNetWork();
        arena.Server.Step(0.3);
        Assert.Equal([1, 0], Here());
        new GameClient(arena.Server).Enter(arena.Server, "bea");
        Assert.Equal([1, 1], Here());

        // Bea logged in last, so the last player is hers. The new level has to reach Ada without
        // another step.
        arena.Server.Players[^1].Gain(100);
        Assert.Equal([1, 2], List().Select(static member => member.NLevel));

        int[] Here() => [.. List().Select(static member => (int)member.NOnline)];
        List<GC_TongMember_Info> List() => ada.Take<GC_TongALLMember_Data>(MessageID.PACKET_GC_TONGALLMEMBER_DATA, 0xFC)[^1].nMemberInfoList;
    }

    [Fact]
    public void The_guild_is_shown_above_its_members_until_they_leave()
    {
        Ask(ada, Operation.OperType_CreateTong);
        Assert.Equal("1 Reed 灯 1", GuildOf(ada));
        Ask(ada, Operation.OperType_InviteSomeOneToJoinTong, IdOf("bea"));
        Assert.Equal(IdOf("ada"), bea.Take<GC_TongCommonOperation_Rst>(MessageID.PACKET_GC_TONGCOMMONOPERATION_RST, 0xFC).Single().Int64Param1);
        // Carl belongs to no guild. Clearing his packets ensures that the mark found below was
        // sent because Bea joined.
        carl.Packets.Clear();
        Ask(bea, Operation.OperType_SomeOneInviteMeToJoinTong, IdOf("ada"), Accepts);
        Assert.Equal(("1 Reed 灯 2", "1 Reed 灯 2"), (GuildOf(ada), GuildOf(bea)));
        var marks = carl.Take<GC_TongData_Changed>(MessageID.PACKET_GC_TONGDATA_CHANGED);
        Assert.Contains(marks, mark => mark.WID == arena.FighterOf("bea").Figure.Id && mark is { NTongID: 1, NTongIconID: Red, NTongOffficeLevel: > 11 });

        Ask(ada, Operation.OperType_QuiteTong);
        // A guild number of 0 and two empty texts mean that Ada has no guild. Only the first three
        // characters are compared, which leaves out the member count.
        Assert.Equal(("0  ", "1 Reed 灯 1"), (GuildOf(ada)[..3], GuildOf(bea)));
        // Ada was the leader, and only the leader may invite others. After she leaves, the guild
        // must pass to Bea, whose new flag and leadership are then read back from the file.
        Ask(bea, Operation.OperType_EditTongIcon, number: 2);
        arena.Server.Stop();
        using var kept = new AccountStore(file);
        Assert.Equal((2u, IdOf("bea")), (kept.GuildOf(IdOf("bea"))!.Flag, kept.GuildOf(IdOf("bea"))!.Leader));
    }

    [Fact]
    public void A_guild_can_only_be_created_in_the_game()
    {
        Ask(ada, Operation.OperType_CreateTong);
        ada.Library.LeaveGame();
        // Ada selects her character again but does not enter the game, so the request for "Sedge"
        // must have no effect.
        ada.Library.SelectReq(0);
        Ask(ada, Operation.OperType_CreateTong, name: "Sedge"u8.ToArray());
        Assert.Equal("Reed", arena.Server.Accounts.Guilds.Single().Name);
    }

    /// <summary>
    /// Null means that the name is accepted. A single letter is too short while two Chinese
    /// characters are enough, and an emoji is refused although chat messages may contain one.
    /// </summary>
    public static TheoryData<string, int?> Names => new()
    {
        { "Reed", null }, { "芦苇", null }, { "Łąki nad Wisłą", null }, { "Reed 😀", (int)Notice.BadGuildName },
        { "R", (int)Notice.BadGuildName }, { "[ff0000]", (int)Notice.BadGuildName }, { "Two\nlines", (int)Notice.BadGuildName },
        { new string('x', 10_000), (int)Notice.BadGuildName },
    };

    [Theory, MemberData(nameof(Names))]
    public void Guild_names_have_to_be_readable(string name, int? refusal)
    {
        Ask(ada, Operation.OperType_CreateTong, name: LegacyPackets.Gbk.GetBytes(name));
        Assert.Equal((Notice?)refusal, Told(ada));
        // Checks the stored guild as well as the notice, so a refused name cannot leave a guild
        // behind.
        Assert.Equal(refusal == null, arena.Server.Accounts.GuildOf(IdOf("ada")) != null);
    }

    [Fact]
    public void Invalid_guild_requests_are_refused()
    {
        // The first three requests are dropped without a notice, and only the fourth is answered
        // with BadFlag. None of them may create a guild.
        Ask(ada, Operation.OperType_CreateTong, number: 77);
        Ask(ada, Operation.OperType_CreateTong, word: [0xFF, 0xFE, 0x00]);
        Ask(ada, Operation.OperType_CreateTong, word: "[b]"u8.ToArray());
        Assert.Null(Told(ada));
        Ask(ada, Operation.OperType_CreateTong, word: "[b"u8.ToArray());
        Assert.Equal(Notice.BadFlag, Told(ada));
        Assert.Null(arena.Server.Accounts.GuildOf(IdOf("ada")));
        Ask(ada, Operation.OperType_CreateTong);
        // Differs from "Reed" only in its capitals, so the name counts as taken.
        Ask(bea, Operation.OperType_CreateTong, name: "REED"u8.ToArray());
        Assert.Equal(Notice.GuildNameTaken, Told(bea));
        foreach (var operation in (Operation[])[Operation.OperType_QuiteTong, Operation.OperType_EditTongIcon, Operation.OperType_InviteSomeOneToJoinTong])
        {
            Ask(bea, operation, IdOf("carl"));
            Assert.Equal(Notice.NoGuild, Told(bea));
        }
        // Ada has not invited Bea yet, so accepting must not make her a member.
        Ask(bea, Operation.OperType_SomeOneInviteMeToJoinTong, IdOf("ada"), Accepts);
        Assert.Null(arena.Server.Accounts.GuildOf(IdOf("bea")));

        Ask(ada, Operation.OperType_InviteSomeOneToJoinTong, IdOf("bea"));
        Ask(bea, Operation.OperType_SomeOneInviteMeToJoinTong, IdOf("ada"), Refuses);
        Assert.Equal(Notice.Refused, Told(ada));
        // A refusal uses up the invitation but does not prevent another one. Bea has to join here,
        // because the last request checks a member who is not the leader.
        Ask(ada, Operation.OperType_InviteSomeOneToJoinTong, IdOf("bea"));
        Ask(bea, Operation.OperType_SomeOneInviteMeToJoinTong, IdOf("ada"), Accepts);
        Ask(bea, Operation.OperType_InviteSomeOneToJoinTong, IdOf("carl"));
        Assert.Equal(Notice.LeadersOnly, Told(bea));
    }
}
