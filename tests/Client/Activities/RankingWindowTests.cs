/*
 * Runs the ranking window on a content stage and plays the server by passing pages to the message
 * handler. Each test opens the window, waits for its instance, and then alternates between
 * scrolling and Receive, with some frames in between so that the rows can update. The list has 71
 * rows, so it takes three pages. Character 169 is the one at offset 69, which puts the player's
 * own row on the last page.
 */
using Assets.KRMain.KRScript.RankingList;
using Engine;
using Google.Protobuf;
using SPacket.SocketInstance;
using WidgetKit;

public class RankingWindowTests
{
    static void Receive(int list, int offset, int total, uint time = 1000)
    {
        var page = new GC_RANKINGLIST { Type = list, Player = new GC_RANKINGLIST_PLAYER { Time = time, Offset = offset, Total = total } };
        // Stops at the total, so offset 60 of 71 gives 11 rows. Compared with place i + 1, PreRank
        // makes the rows in turn fall by one, rise by one and twice stay. The values count down
        // from 90 and must not go below zero, because they are cast to ulong.
        for (var i = offset; i < Math.Min(total, offset + 30); i++)
            page.Player.AddRanks(new GC_RANKINTLIST_DATA_PLAYER
            {
                Cid = 100 + i, Value = (ulong)(90 - i), PreRank = i % 4 == 0 ? i : i % 4 == 1 ? i + 2 : i + 1,
                Occupation = 1 + i % 14, Name = ByteString.CopyFromUtf8($"Hero {i + 1}")
            });
        new GC_RANKINGLISTHandler().Execute(page);
    }

    [Fact]
    public void Scrolling_continues_if_the_end_was_reached_before_the_next_page_arrived()
    {
        using var stage = new ContentStage();
        ClientNetMng.GetInstance().CreateMainClientCI().nCharID = 169;
        RankingListLogic.Show(-1);
        Assert.True(stage.Run.StepUntil(static () => RankingListLogic.Instance != null));
        stage.Run.Step(20);
        var rows = RankingListLogic.GetInfoList()!;
        // The sprite shows while the first page is awaited and must disappear when it arrives.
        Assert.True(rows.RefreshingSprite!.Object.ActiveInTree);
        Receive(1, 0, 71);
        Assert.False(rows.RefreshingSprite.Object.ActiveInTree);

        foreach (var last in (int[])[30, 60])
        {
            Scroll();
            // The end is reached before the page is delivered. Rows past the loaded ones may be
            // active but must not show a name yet.
            Assert.DoesNotContain(rows.AllItems, row => row.Object.Active && row.Offset >= last && row.Labels[1]!.Text.Length > 0);
            Receive(1, last, 71);
        }
        Scroll();
        Assert.Contains(rows.AllItems, static row => row.Object.Active && row.Labels[1]!.Text == "Hero 71");

        void Scroll()
        {
            // Each scroll step gets two frames, and the 30 frames at the end let the movement
            // settle.
            for (var i = 0; i < 30; i++)
            {
                rows.ItemScrollView!.Scroll(-1f);
                stage.Run.Step(2);
            }
            stage.Run.Step(30);
        }
    }

    [Fact]
    public void Tabs_expand_and_rows_load_page_by_page()
    {
        using var stage = new ContentStage();
        ClientNetMng.GetInstance().CreateMainClientCI().nCharID = 169;
        RankingListLogic.Show(-1);
        Assert.True(stage.Run.StepUntil(static () => RankingListLogic.Instance != null));
        stage.Run.Step(20);
        var tabs = RankNavigationBar.Instance!.Categories;
        Assert.Equal(["Characters", "Guilds"], tabs.Keys);
        Assert.Equal((true, false), (tabs["Characters"].tweener!.Object.ActiveInTree, tabs["Guilds"].tweener!.Object.ActiveInTree));
        var rows = RankingListLogic.GetInfoList()!;
        Assert.Equal(RanklistType.Level, rows.CurrType);
        Receive(1, 0, 71);
        stage.Run.Step(3);
        stage.Shoot("rankings");
        Assert.Contains(rows.AllItems, static row => row.Object.Active && row.Labels[1]!.Text == "Hero 1");

        // Scrolls to the last page. Each page is requested as soon as its rows come into view.
        for (var offset = 30; offset < 71; offset += 30)
        {
            rows.ItemScrollView!.MoveRelative(new Vector3(0f, 41f * 22, 0f));
            stage.Run.Step(2);
            // This has to be checked before the page is delivered, because receiving it ends the
            // pending state.
            Assert.Equal(DataStatus.Pending, RankingListManager.Instance.GetRanklist(RanklistType.Level)!.Status);
            Receive(1, offset, 71);
        }
        for (var i = 0; i < 12; i++)
        {
            rows.ItemScrollView!.MoveRelative(new Vector3(0f, 41f * 2, 0f));
            stage.Run.Step(2);
        }
        stage.Run.Step(30);
        stage.Shoot("rankings-end");
        Assert.Contains(rows.AllItems, static row => row.Object.Active && row.Labels[1]!.Text == "Hero 71");

        // The window is already open, so this switches the list and moves the expanded tab from
        // characters to guilds. The unknown type 99 below keeps the current list.
        RankingListLogic.Show(17);
        stage.Run.Step(30);
        Assert.Equal((RanklistType.Tong_Power, false, true), (rows.CurrType, tabs["Characters"].tweener!.Object.ActiveInTree, tabs["Guilds"].tweener!.Object.ActiveInTree));
        stage.Shoot("rankings-guilds");
        RankingListLogic.Show(99);
        Assert.Equal(RanklistType.Tong_Power, rows.CurrType);

        // This window has its own help button, so the shared one stays hidden.
        var shared = HelpUILogic.topBarBtn = new SceneObject("help") { Active = false };
        RankingListLogic.Instance!.Help(shared);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.HelpInfoUI)));
        Assert.False(shared.Active);
        // Closing the window must also delete the list manager, within two frames.
        UIManager.CloseUI(UIInfo.RankingList);
        stage.Run.Step(2);
        Assert.False(RankingListManager.CheckInstance());
        Assert.Empty(stage.Run.TakeErrors());
    }
}
