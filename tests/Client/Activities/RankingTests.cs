/*
 * Tests the ranking lists without their window, from the table and the page requests to the
 * received pages and the column texts. The constructor loads four table rows for character 7 and
 * registers a callback that writes each change to `told`, while requests end up in `link`. Reading
 * with GetData may send a request, UpdateData or the message handler delivers the page, and Tick
 * gives up on requests without a response.
 */
using Assets.KRMain.KRScript.RankingList;
using ClientTests.Net;
using Connection;
using Google.Protobuf;
using SPacket.SocketInstance;

public sealed class RankingTests : IDisposable
{
    readonly GameFixture game = new(new()
    {
        ["RankingList"] = """
            [{ "Id": 1, "CatageryName": "Heroes", "TypeID": 1, "DataTypeID": 1, "Name": "Level", "Volume": ["Place", "", "Name"], "MaxLength": 40 },
             { "Id": 2, "CatageryName": "Guilds", "TypeID": 17, "DataTypeID": 2, "Name": "Strength", "Volume": ["Place", "Change"] },
             { "Id": 3, "CatageryName": "Heroes", "TypeID": 27, "DataTypeID": 3, "Name": "Trials", "MaxLength": 350 },
             { "Id": 4, "CatageryName": "Heroes", "TypeID": 100, "DataTypeID": 1, "Name": "None" }]
            """,
        ["StrDictionary"] = """[{ "Id": 5133, "StrDictionary": "{0}/{1}" }, { "Id": 5222, "StrDictionary": "{0}" }, { "Id": 9949, "StrDictionary": "-" }]""",
    });
    readonly RecordedLibrary link = new();
    readonly List<string> told = [];

    public RankingTests()
    {
        ConnectionLibrary.Current = link;
        ClientNetMng.GetInstance().CreateMainClientCI().nCharID = 7;
        Lists.Init();
        // The row with type 100 must be reported. Taking the error here also keeps it out of the
        // later error checks.
        Assert.Equal(["RankingListManager.Init err 1, id=100"], game.TakeErrors());
        Lists.SetCallback((offset, len, total, t, isReset) =>
        {
            told.Add($"{offset} {len} {total} {t} {isReset}");
            return 0;
        });
    }

    public void Dispose() => game.Dispose();

    static RankingListManager Lists => RankingListManager.NewInstance();
    static Ranklist<RankPlayer> Levels => Lists.GetRanklist<RankPlayer>(RanklistType.Level)!;

    /// <summary>
    /// Decodes the last frame as type, version, offset, row count and character ID, after its first
    /// four bytes in hex, and then forgets all frames. An empty string means that nothing was sent
    /// since the previous call.
    /// </summary>
    string Requested()
    {
        if (link.Frames.Count == 0) return "";
        var frame = Convert.FromHexString(link.Frames[^1]);
        link.Frames.Clear();
        var request = (CG_REQUEST_RANKINGLIST)new CG_REQUEST_RANKINGLIST().ParseFrom(frame.AsSpan(4));
        return $"{Convert.ToHexString(frame, 0, 4)}: {request.Type} {request.Time} {request.Offset} {request.Count} {request.Cid}";
    }

    static List<RankPlayer> Rows(int count) => [.. Enumerable.Range(1, count).Select(static i => new RankPlayer { cid = i })];

    [Fact]
    public void Tabs_and_lists_keep_the_order_of_the_table()
    {
        // Three rows share the first tab although a guild row lies between them. Type 100 stays in
        // the configuration despite its error.
        Assert.Equal("Heroes: 1 27 100, Guilds: 17",
            string.Join(", ", Lists.Config.Select(static tab => $"{tab.Key}: {string.Join(' ', tab.Value.Select(static list => list.Id))}")));
        // The empty second column name switches the trend off, and the missing fourth one switches
        // the value off.
        var level = Lists.GetCategoryConfig(RanklistType.Level);
        Assert.Equal((true, false, true, false), (level.IsRankEnabled, level.IsTrendEnabled, level.IsNameEnabled, level.IsValueEnabled));
        // A MaxLength of 40 still gives room for 200 rows, while 350 is used as it is.
        Assert.Equal((200, 350), (Levels.Ranks.Length, Lists.GetRanklist<RankDefault>(RanklistType.DouShenYanWu)!.Ranks.Length));
    }

    [Fact]
    public void A_list_requests_the_next_page_when_its_second_half_is_read()
    {
        // The first read finds no rows and sends a request. The second sends nothing, because one
        // is already pending.
        Assert.Equal(0, Levels.GetData(0));
        Levels.GetData(1);
        Assert.Equal((1, DataStatus.Pending), (link.Frames.Count, Levels.Status));
        Assert.Equal("009000BA: 1 0 0 30 7", Requested());

        Levels.UpdateData(1000, 0, 100, Rows(30));
        // Of 30 loaded rows, index 14 is the last in the first half. Index 15 requests the next
        // page from offset 30, now with version 1000 instead of 0.
        Assert.Equal((DataStatus.Success, 30), (Levels.Status, Levels.GetData(14)));
        Assert.Equal("", Requested());
        Levels.GetData(15);
        Assert.Equal("009000BA: 1 1000 30 30 7", Requested());
        Levels.UpdateData(1000, 30, 60, Rows(30));
        // The second page lowers the total to 60, so the list is complete and reading its last row
        // requests nothing.
        Levels.GetData(59);
        Assert.Equal((DataStatus.Complete, ""), (Levels.Status, Requested()));
        Assert.Equal(["0 30 100 Level True", "30 30 60 Level False"], told);
    }

    /// <summary>Sends another page to a list that has 30 rows of version 1000.</summary>
    [Theory]
    [InlineData(1000u, 30, 100, 30, DataStatus.Success, 60, "30 30 100 Level False")]
    // A late response to a request that has been repeated.
    [InlineData(1000u, 0, 100, 30, DataStatus.Success, 30, "0 30 100 Level False")]
    [InlineData(1001u, 60, 100, 10, DataStatus.Success, 10, "0 10 100 Level True")]
    [InlineData(1001u, 0, 0, 0, DataStatus.Complete, 0, "0 0 0 Level True")]
    [InlineData(1000u, 190, 350, 30, DataStatus.Success, 220, "190 30 350 Level False")]
    [InlineData(1000u, 190, 200, 30, DataStatus.Complete, 200, "190 10 200 Level False")]
    [InlineData(1000u, int.MaxValue, 100, 30, DataStatus.Complete, 30, "2147483647 0 100 Level False")]
    [InlineData(999u, 30, 100, 30, DataStatus.Failed, 30, null)]
    [InlineData(0u, 30, 100, 30, DataStatus.Failed, 30, null)]
    [InlineData(1000u, -1, 100, 30, DataStatus.Failed, 30, null)]
    [InlineData(1000u, 30, -1, 30, DataStatus.Failed, 30, null)]
    [InlineData(1000u, 30, int.MaxValue, 30, DataStatus.Failed, 30, null)]
    public void A_page_is_accepted_only_if_it_matches_the_list(uint time, int offset, int total, int rows, DataStatus status, int size, string? heard)
    {
        Levels.UpdateData(1000, 0, 100, Rows(30));
        told.Clear();
        // A page of the same version is stored at its offset and cut off at the total: offset 190
        // with total 200 takes 10 of 30 rows. A newer version clears the list and starts at 0,
        // whatever its offset. An older or zero version, a negative offset or total, or a huge
        // total sets the status to Failed but keeps the rows. An offset of int.MaxValue takes no
        // rows and must not overflow.
        Levels.UpdateData(time, offset, total, Rows(rows));
        // A rejected page calls nobody, which gives null here. A second call would make
        // SingleOrDefault throw.
        Assert.Equal((status, size, heard), (Levels.Status, Levels.Size, told.SingleOrDefault()));
        Assert.True(Levels.Ranks.Length >= Levels.Size);
    }

    [Fact]
    public void A_request_without_a_response_times_out_and_is_repeated()
    {
        Levels.UpdateData(1000, 0, 100, Rows(30));
        // Reading the last row leaves a request pending, which can then time out.
        Levels.GetData(29);
        GameManager.gameManager.TongMgr.Servertime += TimeSpan.FromSeconds(31);
        told.Clear();
        for (var i = 0; i < 26; i++) Lists.Tick();
        // A length of -1 tells the listener about the failure, once, although Tick goes on
        // running. The 30 rows are dropped, so the next read starts again at offset 0 with version
        // 0.
        Assert.Equal((DataStatus.Failed, 0, "0 -1 0 Level False"), (Levels.Status, Levels.Size, Assert.Single(told)));
        Requested();
        Levels.GetData(0);
        Assert.Equal("009000BA: 1 0 0 30 7", Requested());
    }

    /// <summary>
    /// The handler decodes names from GBK, so the test name has to be converted to it.
    /// </summary>
    static readonly ByteString name = ByteString.CopyFrom(ConverUtil.utf8ToGbkString("燈"));

    static GC_RANKINGLIST Page(int type, bool players = false, bool guilds = false, bool others = false, int ownRank = 0, long own = 7)
    {
        var page = new GC_RANKINGLIST { Type = type };
        if (players)
        {
            // Each row claims rank 9, which must be replaced by a rank counted from the offset.
            page.Player = new GC_RANKINGLIST_PLAYER { Time = 1000, Offset = 30, Total = 33, ClientRank = new GC_RANKINTLIST_DATA_PLAYER { Rank = ownRank, Cid = own, Value = 12 } };
            for (var i = 0; i < 3; i++) page.Player.AddRanks(new GC_RANKINTLIST_DATA_PLAYER { Cid = i, Value = 5, Rank = 9, Name = name });
        }
        if (guilds) page.Tong = new GC_RANKINGLIST_TONG { Time = 1000, Total = 0 };
        if (others) page.Default = new GC_RANKINGLIST_DEFAULT { Time = 1000, Total = 0 };
        return page;
    }

    /// <summary>The type of the list determines which part of the message is read.</summary>
    [Fact]
    public void A_page_is_added_to_the_list_it_belongs_to()
    {
        var handler = new GC_RANKINGLISTHandler();
        handler.Execute(Page(1, players: true, guilds: true, ownRank: 4));
        // Version 1000 is new to the empty list, so the rows are stored from index 0. Their ranks
        // still count from the offset: 30 + 1 = 31 up to 33.
        Assert.Equal((3, 31, 33, "燈", 4), (Levels.Size, Levels.Ranks[0].rank, Levels.Ranks[2].rank, Levels.Ranks[2].name, Levels.MainPlayerData.rank));
        // The player's own rank stays if the entry is for another character or its rank is 0.
        handler.Execute(Page(1, players: true, ownRank: 5, own: 8));
        handler.Execute(Page(1, players: true, ownRank: 0));
        Assert.Equal(4, Levels.MainPlayerData.rank);
        handler.Execute(Page(17, players: true));
        Assert.Equal(DataStatus.Failed, Lists.GetRanklist(RanklistType.Tong_Power)!.Status);
        handler.Execute(Page(27, others: true));
        Assert.Equal(DataStatus.Complete, Lists.GetRanklist(RanklistType.DouShenYanWu)!.Status);
        // An empty message, rows of the wrong kind, and types without a list.
        foreach (var page in (GC_RANKINGLIST[])[Page(27), Page(27, players: true), Page(-1, players: true), Page(100, guilds: true)]) handler.Execute(page);
        Assert.Empty(game.TakeErrors());
        // Type 41 has no table row. It still gets a list, in which the player rows win over the
        // other part, and one error is logged in all.
        handler.Execute(Page(41, players: true, others: true));
        Assert.Equal((DataType.Player, 3), (Lists.GetRanklist((RanklistType)41)!.DataType, Lists.GetRanklist((RanklistType)41)!.Size));
        Assert.Equal(["RankingListManager.GetRanklist err 2"], game.TakeErrors());

        RankingListManager.DeleteInstance();
        // A page that arrives after the manager is deleted must not create a new one.
        Assert.Equal(2u, handler.Execute(Page(1, players: true)));
        Assert.False(RankingListManager.CheckInstance());
    }

    /// <summary>
    /// O4_Level splits 150 by hundreds into 1 and 50, and the attribute value 125 counts tenths of
    /// a percent. For BossPaiWei, the bits above the lowest 24 fill the fourth column, and the
    /// lowest 24 are subtracted from their maximum: 0xFFFFFF - 0xFFFFF0 = 15. DouShenYanWu does the
    /// same with 8 bits: 0xFF - 0xFA = 5. The entry is hidden where the text is 0.
    /// </summary>
    [Theory]
    [InlineData(RanklistType.O4_Level, 150ul, "-", "1/50", true)]
    [InlineData(RanklistType.Level, 100ul, "-", "100", true)]
    [InlineData(RanklistType.Power, 0ul, "-", "0", false)]
    [InlineData(RanklistType.RLT_PlayerATB3_IgnoreDPCent, 125ul, "-", "12.5%", true)]
    [InlineData(RanklistType.BossPaiWei, 3ul << 24 | (1 << 24) - 16, "3", "15", true)]
    [InlineData(RanklistType.BossPaiWei, 0xFF_FFFFul, "0", "0", false)]
    [InlineData(RanklistType.DouShenYanWu, 12ul << 8 | 0xFA, "12", "5", true)]
    public void Each_list_formats_its_values_in_its_own_way(RanklistType list, ulong value, string fourth, string text, bool isShown)
    {
        var columns = new ColumnValues(list, new RankPlayer { value = value });
        Assert.Equal((fourth, text, isShown), (columns.col_profession, columns.col_value, columns.isSetActive));
    }
}
