/*
 * Opens the server list window with made-up servers and checks which page it shows first. Pages
 * hold ten servers counted from the oldest, so with 25 servers the page of 13 shows 20 to 11 and
 * the newest page has just five.
 */
using Engine;
using WidgetKit;

public sealed class ServerListTests : IDisposable
{
    readonly GameFixture world = new();

    public void Dispose() => world.Dispose();

    static T Part<T>(string name) where T : Component, new() => new SceneObject(name).Add<T>();

    /// <summary>The list is stored in reverse order, so the latest server comes first.</summary>
    [Theory]
    [InlineData(25, 13, "20 19 18 17 16 15 14 13 12 11")]
    [InlineData(25, 25, "25 24 23 22 21")]
    [InlineData(25, -1, "25 24 23 22 21")]
    [InlineData(3, 1, "3 2 1")]
    public void The_list_opens_at_the_page_of_the_last_server(int servers, int last, string shown)
    {
        for (var id = 1; id <= servers; id++) LoginData.serverListData.Insert(0, new LoginData.ServerListData($"{id}", $"S{id}", "", "1", "2", "0", $"{id}", "", "0"));
        PlayerPreferenceData.LastServer = last;
        // The object stays inactive until the parents and templates are assigned, because the
        // window needs them once it becomes active.
        var list = new SceneObject("list") { Active = false };
        var window = list.Add<ServerListWindow>();
        (window.ListItemParent, window.ListPageParent) = (Part<GridLayout>("items"), Part<GridLayout>("pages"));
        window.m_ObjServerListItem = Part<ServerListItem>("item").Object;
        window.m_ObjServerPageItem = Part<ServerPageItem>("page").Object;
        list.Active = true;
        world.Step(2);
        var items = window.ListItemParent.Transform;
        // Inactive children are left out, since they are not visible to the player.
        Assert.Equal(shown, string.Join(' ', Enumerable.Range(0, items.ChildCount).Select(i => items.Child(i).Object).Where(o => o.Active).Select(o => o.Name)));

        // Page "0" holds the oldest servers, so it begins with 10, or with 3 if there are just
        // three.
        window.ServerPageSelected("0");
        Assert.Equal(servers < 10 ? "3" : "10", items.Child(0).Object.Name);
    }
}
