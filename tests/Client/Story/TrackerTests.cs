/*
 * Changes the mission book directly and checks how the tracker and the mission window follow. The
 * stage opens the real windows, and a change in the book is given at least one step before the
 * rows or the scroll position are checked. Rows are matched with missions through their MissionID.
 */
using Engine;
using Games.Mission;
using WidgetKit;

/// <summary>Tests for the mission list on the main screen, and for the mission window.</summary>
public sealed class TrackerTests : IDisposable
{
    const int Escort = 6;

    readonly ContentStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_list_scrolls_back_to_the_remaining_missions_and_a_new_escort_is_not_marked_as_done()
    {
        var tracker = stage.Open(UIInfo.GroupInMain).GetInTree<MissionDialogAndLeftTabsLogic>()!;
        var book = GameManager.gameManager.MissionManager;
        foreach (var mission in (int[])[2, 3, 4, 5]) book.AddMissionToUser(mission, 0, (byte)MissionState.Mission_Accepted);
        // This mission enters the book already completed, without having been accepted first, and
        // its row must still not show the effect.
        book.AddMissionToUser(Escort, 0, (byte)MissionState.Mission_Completed);
        stage.Run.Step(2);
        Assert.False(RowOf(Escort).m_EffectSprite!.Object.Active);

        var list = tracker.m_dragPanel!;
        list.SetDragAmount(0f, 1f);
        // Proves that the list really is scrolled down. Otherwise the check near 0 below would
        // also pass for a list that never moved.
        Assert.True(list.Panel.ClipOffset.y < -50f);
        foreach (var mission in (int[])[2, 3, 4]) book.CompleteMissionOver(mission);
        stage.Run.Step(2);
        Assert.InRange(list.Panel.ClipOffset.y, -4f, 4f);

        MissionItemLogic RowOf(int mission) => tracker.Object.GetAllInTree<MissionItemLogic>(false).First(row => row.MissionID == mission);
    }

    [Fact]
    public void The_window_scrolls_back_to_the_remaining_missions_and_closes_when_none_is_left()
    {
        var book = GameManager.gameManager.MissionManager;
        foreach (var mission in (int[])[2, 3, 4, 5, 7, 9, 10, 11, 12, 13]) book.AddMissionToUser(mission, 0, (byte)MissionState.Mission_Accepted);
        var list = stage.Open(UIInfo.MissionList).Get<MissionListLogic>()!.scrollView!;
        // The window is scrolled down right after opening, without any drag. Abandoning one of the
        // ten missions must be enough to bring it back to the top.
        Assert.True(list.Panel.ClipOffset.y < -50f);
        book.AbandonMissionOver(book.GetAllMissionID()[^1]);
        stage.Run.Step(2);
        Assert.InRange(list.Panel.ClipOffset.y, -4f, 4f);
        foreach (var mission in book.GetAllMissionID()) book.AbandonMissionOver(mission);
        Assert.True(stage.Run.StepUntil(static () => !UIManager.Instance!.IsUIShow(UIInfo.MissionList)));
    }

    [Fact]
    public void Progress_in_one_mission_does_not_change_the_selection()
    {
        var book = GameManager.gameManager.MissionManager;
        foreach (var mission in (int[])[2, 3, 4]) book.AddMissionToUser(mission, 0, (byte)MissionState.Mission_Accepted);
        var window = stage.Open(UIInfo.MissionList);
        var chosen = window.GetAllInTree<MissionListItemLogic>(false).Last();
        stage.Tap(chosen.Object);
        // The chosen mission makes progress too, not just the others. Rows are collected again
        // after each step and compared by mission, so the test also holds if the window rebuilds
        // them.
        foreach (var mission in book.GetAllMissionID())
        {
            book.SetMissionParam(mission, 0, 1);
            stage.Run.Step();
            var selected = Assert.Single(window.GetAllInTree<MissionListItemLogic>(false), static row => row.sp_HighLight!.Object.Active);
            Assert.Equal(chosen.MissionID, selected.MissionID);
        }
    }
}
