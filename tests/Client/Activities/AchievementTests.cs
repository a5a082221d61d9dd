using ClientTests.Net;
using Connection;
using Engine;
using GCGame.Table;
using Google.Protobuf;
using SPacket.SocketInstance;

public sealed class AchievementTests : IDisposable
{
    /// <summary>
    /// Achievements 1 and 3 have the same Type but different targets, which is what makes them
    /// share a counter. Their rows are out of Id order, so an ascending result cannot come from
    /// table order alone.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["WLPAchievement"] = """
            [ { "Id": 3, "Type": 1, "ShowType": 1, "Value": "50" }, { "Id": 1, "Type": 1, "ShowType": 2, "Value": "10" }, { "Id": 2, "Type": 2, "ShowType": 1, "Value": "" } ]
            """,
        ["WLPTitle"] = """
            [ { "Id": 1, "NextID": 2, "Point": 1000, "HeadTitle": 11, "Attr": [20, 21, 22], "Num": [5, -1] }, { "Id": 2, "NextID": 3, "Point": 2000, "HeadTitle": 12 }, { "Id": 3, "NextID": 2, "Point": 3000 } ]
            """,
        ["StrDictionary"] = """[ { "Id": 4974, "StrDictionary": "Not yet" } ]""",
        ["CombatStrength"] = """[ { "Id": 1, "AtbId": 20, "ConverRatio": 2.5, "IsRoleCount": 1 }, { "Id": 2, "AtbId": 21, "ConverRatio": 9, "IsRoleCount": 1 } ]""",
        ["HeadTitle"] = """[ { "Id": 11, "Name": "Rower", "TitleStyle": 4 } ]""",
    });
    readonly RecordedLibrary link = new();

    public AchievementTests()
    {
        ConnectionLibrary.Current = link;
        LuaManager.GetInstance().DoString("UICenterNoticeLogic = { AddStrNotice = function(_, text) notice = text end }");
    }

    public void Dispose() => game.Dispose();

    static AchievementDataManager Achievements => AchievementDataManager.Instance;

    /// <summary>
    /// One counter value of 30 gives two results: the target of 10 caps the small achievement at 10
    /// and completes it, while the large one stands at 30 / 50 = 0.6. A later value of 20 lowers
    /// only the large one.
    /// </summary>
    [Fact]
    public void Achievements_of_one_kind_share_a_counter()
    {
        AchievementData small = Achievements.GetAchievementData(1)!, large = Achievements.GetAchievementData(3)!;
        new GC_ACHIEVEMENT_UPDATESCHEDULEHandler().Execute(new GC_Achievement_UpdateSchedule { Ntype = 1, Nschedule = 30 });
        Assert.Equal((10L, true, 1f, 30L, false, 0.6f), (small.CurrentValue, small.hasComplete, small.Percent, large.CurrentValue, large.hasComplete, large.Percent));
        Achievements.ReciveAchievementValueChanged(1, 20);
        Assert.Equal((10L, 20L), (small.CurrentValue, large.CurrentValue));
        // No achievement uses this counter.
        Achievements.ReciveAchievementValueChanged(99, 5);
        var all = Achievements.GetAchievementDataByType(0);
        Assert.Equal([1, 2, 3], all.Select(static achievement => achievement.GetDataSourceId()));
        // Clearing the returned list must not empty the manager's own data, so the next line still
        // expects three entries. Type 0 selects all of them, and other values match ShowType.
        all.Clear();
        Assert.Equal((3, 2, 0), (Achievements.GetAchievementDataByType(0).Count, Achievements.GetAchievementDataByType(1).Count, Achievements.GetAchievementDataByType(4).Count));
    }

    [Fact]
    public void Finished_achievements_show_their_date()
    {
        var list = new GC_AskallAchievementInfo { Num = 2 };
        list.AddAchievementInfo(new GC_AchievementInfo { NID = 3, NCurrentschedule = 30 });
        list.AddAchievementInfo(new GC_AchievementInfo { NID = 1, NCurrentschedule = 30, FinshTime = 20260105 });
        var handler = new GC_ASKALLACHIEVEMENTINFOHandler();
        handler.Execute(list);
        var done = Achievements.GetAchievementData(1)!;
        Assert.All((string[])["2026", "01", "05"], part => Assert.Contains(part, done.time));
        // With seven digits instead of eight, the value is expected back as plain text, not as a
        // date.
        done.servetTime = 1234567;
        Assert.Equal("1234567", done.time);
        // The list still holds two entries, so a declared count of 3 must log the first error. The
        // second comes from reporting 5 for an achievement that already stands at 10. TakeErrors
        // is compared in that order.
        list.Num = 3;
        handler.Execute(list);
        Achievements.UpdateAchievementFinshTime(1, 5, 20260106);
        Assert.Equal(["AchievementInfoList count is not equal to packet.num", "set achievement 1 value error, client value 10 bigger than server value 5"], game.TakeErrors());
    }

    [Fact]
    public void Points_buy_ranks_and_the_character_shows_the_new_title()
    {
        // While this message box is open, further messages wait in the queue.
        var box = new SceneObject("box").Add<MessageBoxLogic>();
        // The power of 12 comes from 5 * 2.5 = 12.5 without its fraction. The -1 paired with
        // attribute 21 adds nothing, and attribute 22 has no number.
        Assert.Equal((1000L, 3, 1000, 12L), (Achievements.CurrentAchievementPoint, Achievements.GetAchievementTitleCount(), Achievements.GetUpgrateAchievementTitleNeedPoint(),
            Achievements.GetAchievementTitlePower(1)));
        // One point short of the first rank: even after both confirmations no frame may be sent,
        // only the notice. Exactly 1000 points are enough below.
        Achievements.CurrentAchievementPoint = 999;
        Achievements.RequestUpgradeAchievementTitle();
        box.MessageBoxOK();
        box.MessageBoxOK();
        Assert.Empty(link.Frames);
        Assert.Equal(GCGame.Utils.GetDicByID(4974), LuaManager.GetInstance().DoString<string>("return notice"));
        Achievements.CurrentAchievementPoint = 1000;
        Achievements.RequestUpgradeAchievementTitle();
        Assert.EndsWith("0801", Assert.Single(link.Frames));
        // 11 is the HeadTitle of rank 1. It must be set before the answers, because the answer for
        // rank 2 is compared with the title being worn.
        Achievements.CurrentTitleId = 11;
        void Answer(int rank, int state) => new GC_TITLE_LEVELUPRSTHandler().Execute(new GC_Title_LevelupRst { NID = rank, NState = state, AchievementPoint = 500 });
        Answer(1, 0);
        Answer(2, 0);
        Answer(3, -4);
        // The player wears the title of the first rank, so only reaching the second rank requests a new title. The refusal requests nothing.
        Assert.EndsWith("080C1002", link.Frames[^1]);
        // The refused answer leaves the rank at 2, so the points needed are those of its NextID,
        // rank 3.
        Assert.Equal((2, 2, 500L, 3000), (link.Frames.Count, Achievements.CurrentAchievementTitleId, Achievements.CurrentAchievementPoint,
            Achievements.GetUpgrateAchievementTitleNeedPoint()));
    }
}
