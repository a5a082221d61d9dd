/*
 * Checks UIWrapUnevenContent, which shows a long list with a few reused slots, against row heights
 * that a Lua function returns. The constructor installs the script and builds a clipped panel 500
 * units high. Each test then sets a count, scrolls or refreshes, and reads the outcome through
 * Shown, which knows the list only from the names and positions of its active slots.
 */
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>Tests for a list whose row heights are set by a script. Entry i is 100 + 40 × (i mod 3) units high, plus its value in "extra".</summary>
public sealed class UnevenListTests : IDisposable
{
    const string Script = """
        extra = {}
        TestList = { OnInitUnevenContent = function(tag, item, entry)
            item.Name = tag .. entry
            return 100 + 40 * (entry % 3) + (extra[entry] or 0)
        end }
        """;

    readonly GameFixture game = new();
    readonly Panel panel = new SceneObject("View").Add<Panel>();
    readonly UIWrapUnevenContent list;

    public UnevenListTests()
    {
        LuaManager.GetInstance().DoString(Script);
        (panel.Clipping, panel.BaseClip) = (Clipping.Clip, new Vector4(0f, 0f, 200f, 500f));
        // The holder stays inactive until the panel, sample, script name and scroll view are set,
        // so the list is complete when it is activated.
        var holder = new SceneObject("List") { Active = false };
        list = holder.Add<UIWrapUnevenContent>();
        (list.panel, list.itemSample, list.LuaName, list.NameTag) = (panel, new SceneObject("sample"), "TestList", "entry");
        list.scrollView = panel.Object.Add<ScrollArea>();
        list.itemSample.Transform.SetParent(panel.Transform, false);
        list.itemSample.Add<Widget>();
        holder.Active = true;
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Child 0 is the sample, which the constructor attaches first, so the slots start at child 1.
    /// </summary>
    Transform[] Slots => [.. Enumerable.Range(1, panel.Transform.ChildCount - 1).Select(panel.Transform.Child)];

    /// <summary>Returns the visible entries from top to bottom, and asserts that each starts where the previous one ends.</summary>
    int[] Shown(Func<int, float>? extra = null)
    {
        var shown = Slots.Where(static t => t.Object.Active).OrderByDescending(static t => t.LocalPosition.y).ToArray();
        // The script names an item by tag and number, so "entry12" without its first five
        // characters gives 12.
        int[] entries = [.. shown.Select(static t => int.Parse(t.Name[5..]))];
        // A position is the top edge of an entry, so the distance to the next one is the height of
        // the upper entry. The last visible entry has no successor, and its height is not checked.
        for (var i = 1; i < shown.Length; i++)
            Assert.Equal(100f + 40f * (entries[i - 1] % 3) + (extra?.Invoke(entries[i - 1]) ?? 0f), shown[i - 1].LocalPosition.y - shown[i].LocalPosition.y, 0.01f);
        return entries;
    }

    void Scroll(float by) => list.scrollView!.MoveRelative(new Vector3(0f, by, 0f));

    [Fact]
    public void The_minimum_height_is_at_least_one()
    {
        list.itemMinHeight = 0;
        list.OnWake();
        Assert.Equal(1, list.itemMinHeight);
    }

    [Fact]
    public void Only_visible_entries_are_shown_after_any_jump()
    {
        Assert.Equal(7, Slots.Length);
        list.Reset(1000);
        Assert.Equal([0, 1, 2, 3], Shown());
        // Entries 0 to 3 end at 100 + 140 + 180 + 100 = 520, so entry 4 comes into a view of 500
        // units only after more than 20 units of scrolling.
        Scroll(30f);
        Assert.Equal([0, 1, 2, 3, 4], Shown());
        // The first three entries have a total height of 420 units.
        foreach (var entry in (int[])[3, 300, 30, 0])
        {
            // Subtracting the current position turns an absolute offset into a relative move. For
            // entry 3 the view covers 430 to 930, which cuts entry 3 (420 to 520) and reaches into
            // entry 6 (840 to 940).
            Scroll(entry / 3 * 420f + 10f - panel.Transform.LocalPosition.y);
            Assert.Equal(Enumerable.Range(entry, 4), Shown().SkipWhile(i => i < entry).Take(4));
        }
        list.Reset(2);
        Assert.Equal([0, 1], Shown());
        Assert.Equal(250f, Slots[0].LocalPosition.y + panel.Transform.LocalPosition.y);
    }

    [Fact]
    public void A_list_can_grow_but_not_shrink()
    {
        list.Reset(0);
        list.WrapContent();
        list.RefreshItemByIndex(0);
        Assert.Empty(Shown());
        list.ResetCount(2);
        Assert.Equal([0, 1], Shown());
        list.ResetCount(1);
        list.ResetCount(3);
        list.WrapContent();
        Assert.Equal([0, 1, 2], Shown());
        list.SetItemsActiveFalse();
        Assert.Empty(Shown());
    }

    [Fact]
    public void An_entry_without_a_height_gets_the_minimum_height()
    {
        // The function returns no height but must still name the item, because Shown reads the
        // entry from the name.
        LuaManager.GetInstance().DoString("TestList.OnInitUnevenContent = function(_, item, entry) item.Name = 'entry' .. entry end");
        list.Reset(1000);
        Scroll(30f);
        Assert.Equal([0, 1, 2, 3, 4, 5], Shown(static entry => -40f * (entry % 3)));
    }

    [Fact]
    public void Refreshing_an_entry_moves_those_below_it()
    {
        list.Reset(4);
        // The new values must not move anything until their entry is refreshed, and index 9 is
        // beyond the four entries, so the next Shown still expects the old heights.
        LuaManager.GetInstance().DoString("extra[1] = 60; extra[2] = -1000");
        list.RefreshItemByIndex(9);
        Shown();
        list.RefreshItemByIndex(1);
        Assert.Equal([0, 1, 2, 3], Shown(static entry => entry == 1 ? 60f : 0f));
        // Entry 2 would be 180 - 1000 units high and is raised to 100, hence the -80 below.
        list.RefreshItemByIndex(2);
        // No entry is smaller than the minimum height.
        Assert.Equal([0, 1, 2, 3], Shown(static entry => entry == 1 ? 60f : entry == 2 ? -80f : 0f));
    }
}
