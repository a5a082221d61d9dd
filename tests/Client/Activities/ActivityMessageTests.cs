/*
 * Passes server messages straight to their handlers and checks what they do to the player
 * character, the notices and the requests sent. The constructor opens the village, creates the
 * character with ID 5, and then puts a recording connection and a Lua notice stub in place. Tests
 * read their results from three shared places: the character, the frames in `link` and the Lua
 * global `notice`.
 */
using System.Text.Json.Nodes;
using ClientTests.Net;
using Connection;
using ContentBuilder.Tables;
using Engine;
using Google.Protobuf;
using SPacket.SocketInstance;

/// <summary>Tests for the messages about activities, in the village scene.</summary>
public sealed class ActivityMessageTests : IDisposable
{
    readonly VillageWorld world = new(null, ("SceneInfo", WithHall()), ("HeadTitle", """[ { "Id": 11, "Name": "Rower", "TitleStyle": 4 } ]"""),
        ("WorldBoss", """[ { "Id": 1, "ActivityId": 7 }, { "Id": 2, "ActivityId": 8 } ]"""),
        ("ActiveValue", """[ { "Id": 7, "InvolveLevel": 5 }, { "Id": 8, "InvolveLevel": 6 } ]"""),
        ("StrDictionary", """[ { "Id": 5858, "StrDictionary": "Too weak" }, { "Id": 5859, "StrDictionary": "Too late" }, { "Id": 6463, "StrDictionary": "Go?" } ]"""));
    readonly RecordedLibrary link = new();
    readonly ClientCha self;

    public ActivityMessageTests()
    {
        world.Open();
        self = VillageWorld.CreateSelf(5);
        ConnectionLibrary.Current = link;
        // Replaces the notice window by a function that keeps only the latest text. Starting with
        // an empty string lets a test see that no notice came.
        LuaManager.GetInstance().DoString("notice = ''; UICenterNoticeLogic = { AddStrNotice = function(_, text) notice = text end }");
    }

    public void Dispose() => world.Dispose();

    static string WithHall()
    {
        // Adds to the rows of the table file, so the scenes listed there stay available beside
        // scene 31.
        var rows = TableSources.ReadRows($"{ScriptFiles.Folder}/../tables/SceneInfo.json");
        rows.Add(new JsonObject { ["Id"] = 31 });
        return rows.ToJsonString();
    }

    [Fact]
    public void A_title_changes_only_when_the_server_confirms_it()
    {
        static void Change(int title, int state) =>
            new GC_CHANGETITLEHandler().Execute(new GC_ChangeTitle { TitleID = title, NState = state, StrText = ByteString.CopyFromUtf8("Rower") });
        // State 1 changes neither the character nor the achievement data, whose title ID stays at
        // its initial -2. State 0, used next, is the confirmation.
        Change(11, 1);
        Assert.Equal(("", -2), (self.Title, AchievementDataManager.Instance.CurrentTitleId));
        Change(11, 0);
        Assert.Equal(("Rower", 4, 11), (self.Title, self.TitleStyle, AchievementDataManager.Instance.CurrentTitleId));
        // The low bits are the character's ID. Title 77 is not in the table, so it has no style.
        new GC_HEADTITLE_STRHandler().Execute(new GC_HeadTitle_Str { NID = 0x70005, TitleID = 77, StrText = ByteString.CopyFromUtf8("Swimmer") });
        Assert.Equal(("Swimmer", 0), (self.Title, self.TitleStyle));
        // Without a character the handler must log an error and return, not throw.
        EngineObject.DestroyNow(self.Object);
        Change(11, 0);
        Assert.Equal("GC_CHANGETITLEHandler ObjManager.Instance.PlayerCha is null", Assert.Single(world.Game.TakeErrors()));
    }

    [Fact]
    public void Each_world_boss_invitation_refers_to_its_own_boss()
    {
        // The handler keeps one boss ID, which a later invitation overwrites. Each waiting message
        // box must therefore carry its own boss, or both answers would join the last one.
        var handler = new GC_WORLDBOSSOPENMESSAGEHandler();
        new SceneObject("UI Root").Add<UIManager>();
        var screen = new SceneObject("MainUI").Add<MainUILogic>();
        LuaManager.GetInstance().DoString("MissionManager = { SetMissionLoginState = function() end }"); // There is no news window in this test.
        screen.RewardUIOpen();
        var box = new SceneObject("box").Add<MessageBoxLogic>();
        void Invite(int boss, int level)
        {
            ClientCI.GetClientCI()!.SetAtb((int)GlobalDefine.CharAtb.ChgAtb_Level, level, 0);
            handler.Execute(new GC_WorldBossOpenMessage { BossID = boss });
        }
        // Boss 1 leads to activity 7, which needs level 5, so level 4 is turned down on arrival
        // and level 5 is accepted. Boss 2 needs level 6. Boss 3 has no row, and the empty message
        // after it leaves the stored ID at 3.
        Invite(1, 4);
        Invite(1, 5);
        Invite(2, 6);
        Invite(3, 6);
        handler.Execute(new GC_WorldBossOpenMessage());
        Assert.Equal(3, handler.m_bossID);
        // Message boxes wait until the fight is over.
        ClientCI.GetClientCI()!.IsInBattleStatus = true;
        screen.OnFrame();
        for (var i = 0; i < 3; i++) box.MessageBoxOK();
        Assert.Empty(link.Frames);
        ClientCI.GetClientCI()!.IsInBattleStatus = false;
        screen.OnFrame();
        // The first answer closes the message box that was already open.
        for (var i = 0; i < 3; i++) box.MessageBoxOK();
        // The stored boss is still 3, which has no row, so this call adds no frame. In the two
        // frames, 08 is the protobuf tag of field 1, followed by activity 7 or 8.
        handler.OnJoinWorldBoss();
        Assert.Equal(["0807", "0808"], link.Frames.Select(static frame => frame[^4..]));
    }

    /// <summary>
    /// Answer 0 sends one request. Answers 1 and 2 show the dictionary texts 5858 and 5859 and send
    /// nothing. The answers 3 and -1 do neither.
    /// </summary>
    [Theory]
    [InlineData(0, "", 1)]
    [InlineData(1, "Debug: Too weak", 0)]
    [InlineData(2, "Debug: Too late", 0)]
    [InlineData(3, "", 0)]
    [InlineData(-1, "", 0)]
    public void The_entry_result_of_the_instance_decides_the_notice_and_the_request(int answer, string notice, int sent)
    {
        new GC_COPYSCENE_CSLANGWANG_ENTERHandler().Execute(new GC_CopyScene_CSLangWang_Enter { Resault = answer });
        Assert.Equal((notice, sent), (LuaManager.GetInstance().DoString<string>("return notice"), link.Frames.Count));
        // These messages have no effect. The first is ignored, and the second needs a player model, which is missing here.
        foreach (var (handler, message) in (ReadOnlySpan<(Ipacket, PacketDistributed)>)
                 [(new GC_SCN_SETTLEMENT_CSLWHandler(), new GC_Scn_Settlement_cslw()), (new GC_ASKFORTREASUREMAPPOS_RSTHandler(), new GC_AskForTreasureMapPos_Rst())])
            Assert.Equal((uint)PACKET_EXE.PACKET_EXE_CONTINUE, handler.Execute(message));
        Assert.Equal(sent, link.Frames.Count);
    }
}
