/*
 * Drives the achievement, title and reward windows as a player would: server messages go straight
 * to their handlers, windows are opened and tapped on a stage, and the stage is stepped so that
 * the interface can react before labels and rows are checked. Data often arrives before its window
 * opens, so the tests also cover windows that fill themselves from stored state. Later messages
 * then update a window that is already open. Screenshots are taken along the way, and each test
 * ends by requiring that no errors were logged.
 */
using Engine;
using Games.KRReward;
using GCGame.Table;
using SPacket.SocketInstance;
using WidgetKit;

/// <summary>Tests for the windows for achievements, titles and rewards, with the real window templates and server messages.</summary>
public sealed class AchievementWindowTests : IDisposable
{
    readonly ContentStage stage = new();

    /// <summary>
    /// The stage is a field initialiser, so it exists before this body runs. The player's own
    /// character is created before its level and sex are set, since GetClientCI is expected to
    /// return it.
    /// </summary>
    public AchievementWindowTests()
    {
        ClientNetMng.GetInstance().CreateMainClientCI().InitWhenCreate();
        VillageWorld.CreateSelf();
        ClientCI.GetClientCI()!.SetAtb((int)GlobalDefine.CharAtb.ChgAtb_Level, 4, 0);
        ClientCI.GetClientCI()!.SetAtb((int)GlobalDefine.CharAtb.ChgAtb_Sex, 1, 0);
    }

    public void Dispose() => stage.Dispose();

    static void Count(int type, long count) => new GC_ACHIEVEMENT_UPDATESCHEDULEHandler().Execute(new GC_Achievement_UpdateSchedule { Ntype = type, Nschedule = count });

    /// <summary>
    /// Keeps only labels that are active in the tree, so text on a hidden page cannot satisfy an
    /// assertion.
    /// </summary>
    static Label[] Seen(SceneObject window) => [.. window.GetAllInTree<Label>(false).Where(static label => label.Object.ActiveInTree)];

    /// <summary>
    /// The path starts at the window's root. The 12 steps afterwards give the window time to react,
    /// so callers can assert at once.
    /// </summary>
    void Tap(SceneObject window, string path)
    {
        stage.Tap(window.Transform.Find(path)!.Object);
        stage.Run.Step(12);
    }

    [Fact]
    public void Achievements_ranks_and_titles_have_their_own_pages()
    {
        // Sent before the window opens: the 34 must reappear as "34/100" once the page is built.
        Count(2, 34);
        new GC_ACHIEVEMENT_ACTIVERSTHandler().Execute(new GC_Achievement_ActiveRst { NID = 1, NCurrentschedule = 1, NTime = 20260131 });
        new GC_ISSUEDALLTITLEHandler().Execute(Titles(4, 1, 4));
        var window = stage.Open(UIInfo.Archievement);
        stage.Run.Step(5);
        stage.Shoot("deeds");
        var page = UIAchievementLogic.Instance!;
        // The selection holds 14 achievements but only 7 rows are active, so the data and the
        // visible rows have to be counted separately.
        Assert.Equal((14, 7), (page.CurrentSelectedData.Count, page.allItems.Count(static row => row.Object.Active)));
        Assert.Contains(Seen(window), static label => label.Text == "34/100");
        Tap(window, "Deeds/Done");
        stage.Shoot("deeds-done");
        Assert.Equal(["1", "2"], page.allItems.Where(static row => row.Object.Active).Select(static row => $"{row.achieveMentId}"));
        Tap(window, "Deeds/Company");
        // Choosing a category also leaves the completed view, which the tap on Done had switched
        // on.
        Assert.Equal((4, false), (page.CurrentSelectedData.Count, page.bShowCompleted));

        Tap(window, "Tabs/Grid/Honour/Normal");
        new GC_TITLEINFOHandler().Execute(new GC_TitleInfo { NAchievementPoint = 80, CuttentTitleID = 2, Type = 1 });
        stage.Run.Step(5);
        stage.Shoot("honour");
        Assert.Equal("80/150", UIAchievementTitleLogic.Instance!.AchievementPoint!.Text);
        // At rank 5 the upgrade button must be hidden, even with 500 points.
        new GC_TITLEINFOHandler().Execute(new GC_TitleInfo { NAchievementPoint = 500, CuttentTitleID = 5, Type = 1 });
        stage.Run.Step(5);
        stage.Shoot("honour-last");
        Assert.False(UIAchievementTitleLogic.Instance.CurrentTitleInfo!.UpgrateButton!.Object.Active);

        Tap(window, "Tabs/Grid/Titles/Normal");
        stage.Shoot("titles");
        // Title 4 is the one being worn, so its description is expected before any row is tapped.
        Assert.Equal(TableManager.GetHeadTitleByID(4, 0)!.Describe, UITitleSelectItem.Instance!.Description!.Text);
        Tap(window, "Titles/List/Rows/1");
        stage.Shoot("titles-chosen");
        Assert.Equal((1, "Lake-Leaper"), (UITitleSelectItem.Instance!.currentSelectedToggleTitleId, UITitleSelectItem.Instance.CurrentTitle!.Text));

        // More titles than there are rows, so the list scrolls.
        new GC_ISSUEDALLTITLEHandler().Execute(Titles(4, [1, 2, 3, 4, .. Enumerable.Range(20, 12), 3]));
        stage.Run.Step(3);
        stage.Shoot("titles-many");
        // Moves the list by 540 units in ten parts, with a step after each so that it can follow
        // the movement. The 30 steps afterwards let it settle before a row is looked up.
        for (var i = 0; i < 10; i++)
        {
            UITitleSelectItem.Instance.ScrollViewLogic!.MoveRelative(new Vector3(0f, 54f, 0f));
            stage.Run.Step();
        }
        stage.Run.Step(30);
        stage.Shoot("titles-end");
        // Title 3 is in the list twice, near the start and at the very end. Single fails if no
        // active row shows its name or if two do, so this also checks that the early entry has no
        // active row left.
        var last = UITitleSelectItem.Instance.allUIItems.Single(static row => row.ActiveInTree && row.GetInTree<Label>(true)!.Text == "Light of the Lake");
        stage.Tap(last);
        Assert.Equal(3, UITitleSelectItem.Instance.currentSelectedToggleTitleId);
        Assert.Empty(stage.Run.TakeErrors());
    }

    /// <summary>
    /// Takes Num from the array, so the declared count matches the entries, repeats included.
    /// </summary>
    static GC_IssuedAllTitle Titles(int worn, params int[] owned)
    {
        var all = new GC_IssuedAllTitle { Num = owned.Length, SelectID = worn };
        foreach (var title in owned) all.AddTitleID(title);
        return all;
    }

    [Fact]
    public void Rewards_are_shown_by_day_online_time_and_level()
    {
        // Sends all three reward messages together. Only the sign-in values vary between calls;
        // online time and level rewards stay the same.
        void Receive(uint days, uint signed)
        {
            new GC_REWARD_SIGN_INHandler().Execute(new GC_REWARD_SIGN_IN { SignInCount = days, LeftAddSignInCount = 2, SignInMonth = 3, TodaySigned = signed });
            new GC_REWARD_ONLINEHandler().Execute(new GC_REWARD_ONLINE { Onlinetime = 1000, RewardIds = 1 });
            new GC_REWARD_LEVELHandler().Execute(new GC_REWARD_LEVEL { RewardIds = 1 });
        }
        Receive(4, 0);
        stage.Run.Step(5);
        // The messages alone do not open the window.
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.RewardUIRoot));
        var window = stage.Open(UIInfo.RewardUIRoot);
        stage.Run.Step(5);
        stage.Shoot("rewards-days");
        var days = window.Transform.Find("Days/Month")!;
        Assert.Equal(31, days.ChildCount);
        // Children count from 0: with four days signed, child 3 is the fourth day and is taken,
        // and child 4 is the fifth and is marked as today. Once Receive(5, 1) reports today as
        // signed, that mark must go while the window stays open.
        Assert.True(days.Child(3).Find("Taken")!.Object.Active && days.Child(4).Find("Today")!.Object.Active);
        Receive(5, 1);
        Assert.False(days.Child(4).Find("Today")!.Object.Active);
        stage.Shoot("rewards-days-taken");
        Tap(window, "Tab2/Normal");
        stage.Shoot("rewards-time");
        // 3:20 is 200 seconds, the time left from the reported 1000 until 1200.
        Assert.Contains(Seen(window), static label => label.Text == "in 3:20");
        Tap(window, "Tab3/Normal");
        stage.Shoot("rewards-levels");
        Assert.Equal(2, window.Transform.Find("Levels")!.Object.GetAllInTree<Button>(false).Count(static button => button.Object.Name == "Take"));
        Assert.Empty(stage.Run.TakeErrors());
    }

    [Fact]
    public void Achievement_notices_slide_in_and_a_rank_shows_its_tip()
    {
        var board = stage.Open(UIInfo.KRRollNotice).Transform.Find("Top/Board")!.Object;
        // This rolling notice must be on screen first, so that the test can see it give way to the
        // achievements and come back after them.
        KRRollNotice.AddNotice("The Lantern-Eater has come to Maple Pass.", 9, false, false);
        stage.Run.Step(2);
        Assert.True(board.Active);
        stage.Open(UIInfo.PlayerFrameNotice);
        AchievementDataManager.Instance.CurrentAchievementTitleId = 2;
        foreach (var deed in (int[])[15, 1]) new GC_ACHIEVEMENT_ACTIVERSTHandler().Execute(new GC_Achievement_ActiveRst { NID = deed, NCurrentschedule = 1, NTime = 20260131 });
        // Compares whole label texts and reads the instance anew on each call, so StepUntil can
        // poll it while notices change.
        bool Shows(string name) => PlayerFrameUINotice.Instance!.GetAllLabels().Contains(name);
        Assert.True(stage.Run.StepUntil(() => Shows("Over the Lake")));
        stage.Run.Step(30);
        stage.Shoot("achieved");
        // Other notices are hidden until both achievements have been shown.
        Assert.False(board.Active);
        // The second achievement has to wait for the first, hence the higher step limit.
        Assert.True(stage.Run.StepUntil(() => Shows("A Light of One's Own"), 2000));
        Assert.True(stage.Run.StepUntil(() => board.Active, 2000));
        // Type 2 brings up the rank's tip, recognised by its five key and value rows, whereas the
        // pages test uses Type 1 to fill the honour page.
        new GC_TITLEINFOHandler().Execute(new GC_TitleInfo { CuttentTitleID = 2, Type = 2 });
        Assert.True(stage.Run.StepUntil(static () => SceneObject.FindAll<AchievementTipsKeyValue>().Count() == 5));
        stage.Run.Step(5);
        stage.Shoot("rank-tip");
        UIManager.CloseUI(UIInfo.ToolTipsUI);
        LuaManager.GetInstance().DoString("HouGongGaoPC.Open('http://127.0.0.1:3180/news')");
        // The page is opened from Lua, so the test waits until the window exists and its emptyTips
        // object is active.
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUILogic<HouGongGaoPC>(UIInfo.HouGongGaoPC) is { emptyTips.Active: true }));
        stage.Run.Step(5);
        stage.Shoot("web-page");
        Assert.Empty(stage.Run.TakeErrors());
    }
}

static class Labels
{
    /// <summary>
    /// Unlike Seen, this does not check whether a label is active. The sequence is lazy, so the
    /// tree is read when the caller enumerates it.
    /// </summary>
    public static IEnumerable<string> GetAllLabels(this Component on) => on.Object.GetAllInTree<Label>(false).Select(static label => label.Text);
}
