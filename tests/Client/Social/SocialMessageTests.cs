/*
 * Runs social packets through their handlers in a world with the player and one other character,
 * Ann, and checks the stored data, the notice, the answer or the text above her head. The
 * constructor fills the tables, gives Ann a head info holder and makes Lua keep the latest notice
 * in a global. Packets address Ann by her object ID, while 99 belongs to nobody and tests the
 * failures. The last test uses no packet and calls the callbacks of a menu entry directly.
 */
using AIToolkit;
using Engine;
using Google.Protobuf;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for messages about the team leader, friends, sworn brothers and the guild.</summary>
public sealed class SocialMessageTests : IDisposable
{
    const int Ann = 30;

    readonly MovementWorld world = new();
    readonly ClientCha ann = MovementWorld.Create(Ann, ClientChaType.ClientCha_OtherPlayer, 60f, 50f);

    public SocialMessageTests()
    {
        // Each of these rows has its own ID as text, so a test can see which row was chosen. Only
        // 4719 has a place for a name.
        world.Game.Tables["StrDictionary"] = "["
            + string.Join(", ", new[] { 4712, 4715, 4717, 5183, 5184, 5185 }.Select(static id => $$"""{ "Id": {{id}}, "StrDictionary": "{{id}}" }"""))
            + """, { "Id": 4719, "StrDictionary": "{0} is a friend" }]""";
        world.Game.Tables["SceneInfo"] = """[{ "Id": 5, "AiGroup": 1, "AiGroupRange": 12 }]""";
        // The world exists before these rows are set, so the table manager is reset to make it
        // read them.
        GCGame.Table.TableManager.Reset();
        ann.headInfoHodler = new UIHeadInfoHolder { headInfoObtainObj = ann };
        LuaManager.GetInstance().DoString("UICenterNoticeLogic = { AddStrNotice = function(_, text) said = text end }");
    }

    public void Dispose() => world.Dispose();

    static ByteString Gbk(string text) => ByteString.CopyFrom(ConverUtil.utf8ToGbkString(text));

    /// <summary>Scene 99 is not in the table, so followers do not fight for their leader there.</summary>
    [Theory]
    [InlineData(5u, true, 12f)]
    [InlineData(99u, false, 0f)]
    public void Followers_receive_the_position_of_their_leader(uint scene, bool fights, float range)
    {
        world.Player.aiEntity = world.Player.Object.Add<AIEntity>();
        // The range 7 and the target 8 match no expected result, so the handler has to overwrite
        // both. The fight flag starts as true, so scene 99 has to clear it.
        var follow = Singleton<GroupFollowData>.Instance;
        (follow.bAutoFollowFight, follow.fAutoFollowFightDis, follow.iTargetID) = (true, 7f, 8);
        // The position comes in ten-thousandths: 123456 becomes x = 12.3456 and 50000 becomes z =
        // 5. The packet has no height, so 0 is expected.
        var news = new GC_Group { NFlag = (uint)GC_Group.TYPE.UpdateFollowData, NCharID = 1, NData1 = scene, NData2 = Ann, NData3 = 123456, NData4 = 50000 };
        new GC_GROUPHandler().Execute(news);
        // As long as the player is not following automatically, the packet is ignored. The same
        // packet takes effect once the flag is set.
        Assert.Equal(0u, follow.iCapTainObjID);
        world.Data.isAutoFollowing = true;
        new GC_GROUPHandler().Execute(news);
        Assert.Equal((scene, (uint)Ann, 0u, fights, range), (follow.iScnTableID, follow.iCapTainObjID, follow.iTargetID, follow.bAutoFollowFight, follow.fAutoFollowFightDis));
        Assert.Equal(0f, Vector3.Distance(new Vector3(12.3456f, 0f, 5f), follow.CaptainPos), 0.001f);
    }

    /// <summary>
    /// Only 0 is a success and shows the name. The results -1 and -10 have their own texts, while
    /// -4 and the positive 1 share 4715.
    /// </summary>
    [Theory]
    [InlineData(0, "燈 is a friend")]
    [InlineData(-1, "4712")]
    [InlineData(-10, "4717")]
    [InlineData(-4, "4715")]
    [InlineData(1, "4715")]
    public void A_friend_request_reports_its_result(int result, string said)
    {
        new GC_SRS_ADDFRIEND_RSTHandler().Execute(new GC_SRS_AddFriend_Rst { SzName = Gbk("燈"), Rst = result });
        Assert.Equal(said, LuaManager.GetInstance().DoString<string>("return said"));
    }

    /// <summary>
    /// The player is already at the target. The last two orders are invalid, because the position is incomplete or the type of movement is unknown.
    /// </summary>
    [Theory]
    [InlineData(new[] { 5000, 0, 5099 }, 0)]
    [InlineData(new[] { 5000, 0, 5000, 9050 }, 90)]
    [InlineData(new[] { 5000, 0, 5000, -99 }, 0)]
    [InlineData(new[] { 5000, 0 }, null)]
    [InlineData(new[] { 5000, 0, 5000, 9050, 2 }, null)]
    public void Arriving_at_the_ordered_position_is_reported(int[] order, int? told)
    {
        // An order lists x, height, z, direction and type of movement, the numbers in hundredths.
        // The player stands at 50, and a target of 5099 still counts as reached. The direction
        // loses its fraction, so 9050 is reported as 90 and -99 as 0; without a direction 0 is
        // reported.
        world.Player.SetPositionWLP(50f, 50f);
        var message = new GC_JieYiMoveToPoint();
        foreach (var value in order) message.AddPointInfo(value);
        new GC_JIEYIMOVETOPOINTHandler().Execute(message);
        // Null means that nothing was sent. SingleOrDefault also fails if the arrival is reported
        // twice.
        Assert.Equal(told, world.Take<CG_JieYiRunToPointComplete>(MessageID.PACKET_CG_JIEYIRUNTOPOINTCOMPLETE).SingleOrDefault()?.Dir);
    }

    /// <summary>
    /// Status 0 clears the suffix. Status 1 depends on the level, with 5183 for level 0 and 5185
    /// for level 1. The unknown status 3 leaves the old suffix in place.
    /// </summary>
    [Theory]
    [InlineData(0u, 1, "")]
    [InlineData(1u, 0, "5183")]
    [InlineData(1u, 1, "5185")]
    [InlineData(2u, 1, "5184")]
    [InlineData(3u, 1, "before")]
    public void A_guild_building_shows_its_state(uint status, int level, string suffix)
    {
        ann.chaLevel = level;
        // A suffix set beforehand makes a cleared suffix distinguishable from an untouched one.
        ann.headInfoHodler!.SetNameSuffix("before");
        new GC_TONGBUILDINGSTATUS_CHANGEDHandler().Execute(new GC_TongBuildingStatus_Changed { WID = Ann, NTongBuildingStatus = status });
        Assert.Equal(suffix, ann.headInfoHodler.ValidCommandQueue().NameSuffix);
    }

    /// <summary>If the message omits a field, the stored value is cleared. Only the name of the rank is kept.</summary>
    [Fact]
    public void The_guild_and_team_of_other_players_are_stored()
    {
        // The icon text is UTF-8 while the names are GBK, so each field needs its own decoding.
        // The player's own guild ID has to stay 0, because the packet is about Ann.
        new GC_TONGDATA_CHANGEDHandler()
            .Execute(new GC_TongData_Changed { WID = Ann, NTongID = 4, BTongName = Gbk("燈"), SzTongIconText = ByteString.CopyFromUtf8("湖"), StringOfficeName = Gbk("Elder") });
        Assert.Equal((4, "燈", "湖", "Elder", 0), (ann.TongInfo.tongId, ann.TongInfo.tongName, ann.TongInfo.tongIconText, ann.TongInfo.officeName,
            GameManager.gameManager.TongMgr.GetTongID()));
        new GC_TONGDATA_CHANGEDHandler().Execute(new GC_TongData_Changed { WID = Ann });
        Assert.Equal((0, "", "", "Elder"), (ann.TongInfo.tongId, ann.TongInfo.tongName, ann.TongInfo.tongIconText, ann.TongInfo.officeName));
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_CONTINUE, new GC_GROUPDATA_CHANGEDHandler().Execute(new GC_GroupData_Changed { WID = Ann, NGroupID = 3, BIsCaptain = 1 }));
        Assert.Equal(3, ann.GetGroupID);
        // An unknown object ID is answered with an error code, not an exception.
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_ERROR, new GC_GROUPDATA_CHANGEDHandler().Execute(new GC_GroupData_Changed { WID = 99, NGroupID = 3 }));
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_ERROR, new GC_SPEECH_BUBBLEHandler().Execute(new GC_Speech_Bubble { ObjID = 99, SpeechID = 1 }));
    }

    /// <summary>The menu does not exist yet when the first two calls arrive.</summary>
    [Fact]
    public void A_menu_that_did_not_open_is_ignored()
    {
        var entry = new SceneObject("entry").Add<UIRoleInfo>();
        entry.RefreshData(ann);
        entry.OnOpenUIDelegate(false, null);
        // Opening is reported as successful, but there is no menu to receive the target yet.
        entry.OnOpenUIDelegate(true, null);
        var menu = new SceneObject("menu").Add<ClickMenu>();
        // Now the menu exists, but opening is reported as failed, so its target has to stay unset.
        entry.OnOpenUIDelegate(false, null);
        Assert.Equal(0, menu.clickTarget);
    }
}
