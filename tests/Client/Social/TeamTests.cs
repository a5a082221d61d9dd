/*
 * Checks the member list and the list of join requests, which the tests reach through the shared
 * manager instance. Members and requests are both identified by the player's ID, and a request
 * disappears when it is answered, removed or when its player joins. Positions in both lists start
 * at 1.
 */
using Engine;

public sealed class TeamTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    static ClientGroupManager Team => ClientGroupManager.Instance;

    [Fact]
    public void The_leader_is_listed_first()
    {
        Team.AddUnit(1, "Ann");
        Team.AddUnit(2, "Ben");
        // Adding a member twice has no effect, so the list below has three entries.
        Team.AddUnit(2, "Ben");
        Team.AddUnit(3, "Cam");
        Team.SetCaptain(3, false);
        Assert.Equal([3L, 1L, 2L], Team.GetList().Select(member => member.nCharID));
        Team.Remove(1);
        // Ann has already left, so naming her as leader changes nothing and the order stays Cam,
        // Ben.
        Team.SetCaptain(1, false);
        Assert.Equal("Ben", Team.GetAt(2)?.szName);
        Assert.Null(Team.GetAt(3));
        // The ID 0 removes the whole team.
        Team.Remove(0);
        Assert.Equal(0, Team.GetGroupNum());
    }

    /// <summary>Other requests are removed from the list while the leader reads one of its pages.</summary>
    [Fact]
    public void An_answer_applies_to_the_right_request()
    {
        for (var i = 1; i <= 6; i++) Team.AddGroupMsg(i, $"No. {i}", 10, 1, 100);
        // Player 6 already has a request, so this one is not added.
        Team.AddGroupMsg(6, "Again", 10, 1, 100);
        Team.OnClickNextPage();
        Team.OnClickNextPage();
        Assert.Equal(2, Team.nCurPage);
        Team.RemoveRequest(1);
        Team.RemoveRequest(6);
        Team.RemoveRequest(99);
        // Four requests no longer fill the page that was open, so the current page falls from 2 to
        // 1.
        Assert.Equal(1, Team.nCurPage);
        Assert.Equal([2L, 3L, 4L, 5L], Team.GroupMsgUnitList.Select(request => request.nCharID));
        // Position 9 is past the end and is ignored. Position 2 is the second request, that of
        // player 3.
        Team.DelGroupMsgByPos(9);
        Team.DelGroupMsgByPos(2);
        Assert.Equal([2L, 4L, 5L], Team.GroupMsgUnitList.Select(request => request.nCharID));
    }

    /// <summary>The leader declines one request. The other disappears when that player joins the team.</summary>
    [Fact]
    public void The_notification_disappears_with_the_last_open_request()
    {
        var mark = new SceneObject("mark") { Active = false };
        new SceneObject("panel").Add<MenuGroupInMainLogic>().m_GroupMsgMark = mark;
        Team.AddUnit(1, "Ann");
        Team.AddGroupMsg(2, "Ben", 10, 1, 100);
        Team.AddGroupMsg(3, "Cam", 10, 1, 100);
        Assert.True(mark.Active);
        Team.RemoveRequest(2);
        Assert.True(mark.Active);
        Team.AddUnit(3, "Cam");
        Assert.False(mark.Active);
    }
}
