/*
 * Builds a small chat list by hand, without the real window, and checks which lines have objects
 * while lines are added and the area is scrolled. Append only adds data; the list changes its
 * objects on reset, UpdateData, initEndItemList or a move of the area. Shown then sums up the
 * result as a range. The last test covers the toggles, which share a static list.
 */
using Engine;
using Games.KRChat;
using WidgetKit;
using static ChatItem;

/// <summary>Tests for the chat list with lines of 34 units and gaps of 6, in an area of 200 units.</summary>
public sealed class ChatListTests : IDisposable
{
    readonly GameFixture game = new();
    readonly ChatLoopScrollView list;
    readonly ScrollArea area;

    public ChatListTests()
    {
        area = new SceneObject("area").Add<ScrollArea>();
        var panel = area.Object.Add<Panel>();
        panel.Clipping = Clipping.Clip;
        // The centre is at y = -100 and the height is 200, so the visible area reaches from 0 down
        // to -200, where the newest line must end.
        panel.BaseClip = new Vector4(0f, -100f, 300f, 200f);
        var line = new SceneObject("line");
        line.Add<ChatItem>();
        var text = line.Add<Widget>();
        (text.Pivot, text.Width, text.Height) = (Pivot.TopLeft, 280, 34);
        // The object stays inactive until the fields of its component are set, so that the list
        // does not start without them.
        var place = new SceneObject("list") { Active = false };
        place.Transform.SetParent(area.Transform, false);
        list = place.Add<ChatLoopScrollView>();
        (list.scrollView, list.m_ListTable, list.chatContentItem) = (area, place, line);
        place.Active = true;
    }

    public void Dispose() => game.Dispose();

    ChatItemManager Data => list.GetChatItemManager();

    void Append(int count)
    {
        for (var i = 0; i < count; i++) Data.ShowNewChat(Data.GetDataCount(), UI_CHAT_TYPE.UI_CHAT_OTHER);
    }

    string Shown
    {
        get
        {
            var lines = Enumerable.Range(0, Data.GetDataCount()).Where(i => list.GetItemObject(i) != null).ToList();
            return lines.Count == 0 ? "" : lines.Count == lines[^1] - lines[0] + 1 ? $"{lines[0]}-{lines[^1]}" : string.Join(' ', lines);
        }
    }

    float BottomOf(int line) => area.Transform.LocalPosition.y + list.GetItemObject(line)!.Transform.LocalPosition.y - 34f;

    [Fact]
    public void The_newest_lines_are_at_the_bottom()
    {
        list.reset();
        list.UpdateData();
        Assert.Equal("", Shown);
        Append(30);
        list.reset();
        Assert.Equal("5-29", Shown);
        Assert.Equal(-200f, BottomOf(29), 0.01f);
        Assert.Equal("9971", list.GetItemObject(29)!.Name);
        for (var i = 0; i < 3; i++)
        {
            Append(1);
            list.UpdateData();
        }
        Assert.Equal("8-32", Shown);
        Assert.Equal(-200f, BottomOf(32), 0.01f);
    }

    [Fact]
    public void New_lines_do_not_scroll_a_player_who_reads_older_ones()
    {
        Append(100);
        list.reset();
        // 200 moves of 10 units are 2000 units, or 50 lines of 34 + 6, so the range goes from
        // 75-99 to 25-49.
        for (var i = 0; i < 200; i++) area.MoveRelative(new Vector3(0f, -10f, 0f));
        Assert.Equal("25-49", Shown);
        Append(1);
        list.UpdateData();
        Assert.Equal("25-49", Shown);
        for (var i = 0; i < 400; i++) area.MoveRelative(new Vector3(0f, 10f, 0f));
        Assert.EndsWith("-100", Shown);
        Append(1);
        list.UpdateData();
        Assert.EndsWith("-101", Shown);
    }

    [Theory]
    [InlineData(3, "0-25")]
    [InlineData(60, "35-60")]
    public void The_list_can_jump_to_a_line(int line, string shown)
    {
        Append(100);
        list.initEndItemList(line);
        Assert.Equal(shown, Shown);
        Append(1);
        list.UpdateData();
        Assert.Equal(shown, Shown);
    }

    [Fact]
    public void Only_one_toggle_in_a_group_is_on()
    {
        var choices = new[] { 1, 1, 2 }.Select(group =>
        {
            var choice = new SceneObject("choice").Add<ChatToggle>();
            (choice.group, choice.activeSprite) = (group, choice.Object.Add<Widget>());
            return choice;
        }).ToArray();
        foreach (var choice in choices) choice.OnClick();
        Assert.Equal([0f, 1f, 1f], choices.Select(choice => choice.activeSprite!.Alpha));
        EngineObject.DestroyNow(choices[1].Object);
        Assert.Equal(2, ChatToggle.list.Count);
        // This must not touch the destroyed toggle of the same group.
        choices[0].OnClick();
    }
}
