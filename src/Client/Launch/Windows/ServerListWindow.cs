/*
 * Builds the page buttons and a pool of server rows in OnStart, then refills the same rows
 * whenever a page is selected. Page objects are named after their index and rows after their
 * server ID; a click passes that name back to ServerPageSelected or ServerSelected, which parse
 * it. A selected server goes on to ServerChooseController, while OnBtnNextClick stores the choice
 * in PlayerPreferenceData.LastServer and enters the account. UpdateItems has to run before a page
 * can be shown, because it creates the rows.
 */
using System.Globalization;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>
/// All servers, divided into pages. The pages follow the order of the downloaded list, which is the reverse of <see
/// cref="LoginData.serverListData"/>.
/// </summary>
public class ServerListWindow : UIControllerBase<ServerListWindow>
{
    /// <summary>The number of servers on a page if the list does not define any pages.</summary>
    const int PageSize = 10;
    const int MinItems = 10, NoLastServerText = 1006, UnknownServerText = 1002, UnknownServerTitle = 1001;

    public SceneObject? m_ObjServerListItem, m_ObjServerPageItem;
    public GridLayout? ListItemParent, ListPageParent;
    public Label? labelLastServer, labelCurServerPageName;
    public Sprite? lastServerState, sprRecommand;

    readonly List<SceneObject> m_itemList = [], m_pageList = [];

    /// <summary>The name of the selected object in the list, which is a server ID.</summary>
    string m_curSelectItemName = "0";

    static List<LoginData.ServerListData> Servers => LoginData.serverListData;
    static List<LoginData.ServerPageData> Pages => LoginData.serverPageData;

    public override void OnWake() => SetInstance(this);

    public override void OnStart()
    {
        // Starting at Servers.Count skips the loop when the list already defines pages. Otherwise
        // 25 servers give "1 - 10", "11 - 20" and "21 - 25", starting at 0, 10 and 20. The pages
        // go into the shared LoginData list, so a later window finds them there and adds none.
        for (var first = Pages.Count == 0 ? 0 : Servers.Count; first < Servers.Count; first += PageSize)
            Pages.Add(new LoginData.ServerPageData(first, $"{first + 1} - {Math.Min(first + PageSize, Servers.Count)}"));
        UpdateItems();
    }

    public override void OnEnabled()
    {
        if (LoginData.GetServerListDataByID(PlayerPreferenceData.LastServer) is { } last) SetCurServerInfo(last);
        else labelLastServer.SetText(Utils.GetDicByID(NoLastServerText));
    }

    public void SetCurServerInfo(LoginData.ServerListData entry)
    {
        labelLastServer.SetText(entry.m_name);
        if (lastServerState != null)
        {
            lastServerState.Object.Active = true;
            lastServerState.SpriteName = ServerTopWindow.StateSprite(entry.m_state);
        }
        // Type 0 hides the mark; types 1 and 2 show it.
        sprRecommand.SetShown(entry.m_type > 0);
    }

    public void UpdateItems()
    {
        if (m_ObjServerListItem == null || m_ObjServerPageItem == null)
        {
            Log.Error("load server list item error");
            return;
        }
        // Created from the last page to the first, so m_pageList runs opposite to Pages. Code that
        // needs a page's index must read the object's name, not its place in m_pageList.
        for (var page = Pages.Count - 1; page >= 0; page--)
            if (Make(m_ObjServerPageItem, ListPageParent, Text(page)).Lives(out var made))
            {
                m_pageList.Add(made);
                if (made.Get<ServerPageItem>().Lives(out var item)) item.SetTitle(Pages[page].m_pageName);
            }

        var count = MinItems;
        for (var page = 0; page < Pages.Count - 1; page++) count = Math.Max(count, PageEnd(page) - Pages[page].m_pagePos);
        for (var i = 0; i < count; i++)
            if (Make(m_ObjServerListItem, ListItemParent, "").Lives(out var item))
            {
                // Rows stay hidden and have an empty name until Fill gives them a server.
                item.Active = false;
                m_itemList.Add(item);
            }
        if (ListPageParent != null) ListPageParent.RepositionNow = true;
        if (ListItemParent != null) ListItemParent.RepositionNow = true;
        // Comes last because it highlights one of the page objects and fills the rows made above.
        if (Pages.Count > 0) ServerPageSelected(Text(PageOfLastServer()));
    }

    static SceneObject? Make(SceneObject template, GridLayout? parent, string name)
    {
        var made = Utils.BindObjToParent(template, parent != null ? parent.Object : null, name);
        made.SetShown(true);
        return made;
    }

    /// <summary>
    /// Needs at least one page. The index is turned into a position in download order: with 25
    /// servers in pages of 10, index 12 is position 12 and gives page 1, while index 0 is position
    /// 24 and gives page 2. An unknown last server counts as index 0.
    /// </summary>
    static int PageOfLastServer()
    {
        var index = Math.Max(0, Servers.FindIndex(static server => server.m_id == PlayerPreferenceData.LastServer));
        var position = Servers.Count - 1 - index;
        for (var page = 0; page < Pages.Count - 1; page++)
            if (position < PageEnd(page)) return page;
        return Pages.Count - 1;
    }

    /// <summary>
    /// The position after the page's last server, in download order. This relies on Pages being
    /// sorted by m_pagePos.
    /// </summary>
    static int PageEnd(int page) => page + 1 < Pages.Count ? Pages[page + 1].m_pagePos : Servers.Count;

    /// <summary>Shows the servers of a page in reverse order.</summary>
    public void UpdateServerListItemByData(int page)
    {
        if (page < 0 || page >= Pages.Count) return;
        int start = Pages[page].m_pagePos, end = PageEnd(page);
        for (var i = 0; i < m_itemList.Count; i++)
        {
            // Converts download positions to indexes in the reversed list. With 25 servers, page 0
            // covers positions 0 to 9 and so indexes 15 to 24; a last page from 20 to 24 covers
            // indexes 0 to 4, and its remaining rows are hidden.
            var index = Servers.Count - end + i;
            var shown = index >= 0 && index < Servers.Count - start;
            if (shown) Fill(m_itemList[i], Servers[index]);
            m_itemList[i].Active = shown;
        }
        if (ListItemParent != null) ListItemParent.RepositionNow = true;
    }

    void Fill(SceneObject o, LoginData.ServerListData server)
    {
        o.Name = Text(server.m_id);
        var isLast = server.m_id == PlayerPreferenceData.LastServer;
        // The selection changes here only if the last server is on this page, so browsing other
        // pages keeps the earlier one.
        if (isLast) m_curSelectItemName = o.Name;
        if (!o.Get<ServerListItem>().Lives(out var item)) return;
        item.SetState(server.m_name, (ServerListItem.State)server.m_state, (ServerListItem.Type)server.m_type, null);
        item.EnableHeightLight(isLast);
    }

    public void ServerPageSelected(string name)
    {
        foreach (var o in m_pageList)
            if (o.Get<ServerPageItem>().Lives(out var item)) item.EnableHeightLight(o.Name == name);
        // The highlights are already updated when a name that is not a number ends the method.
        if (!Number(name, out var page)) return;
        if (labelCurServerPageName != null && page >= 0 && page < Pages.Count) labelCurServerPageName.Text = Pages[page].m_pageName;
        UpdateServerListItemByData(page);
    }

    public void ServerSelected(string name)
    {
        foreach (var o in m_itemList)
            if (o.Get<ServerListItem>().Lives(out var item)) item.EnableHeightLight(o.Name == name);
        m_curSelectItemName = name;
        if (!Number(name, out var id) || !ServerChooseController.Instance().Lives(out var controller)) return;
        // If several entries share the ID, each is passed on in turn and the last one determines
        // what the top window shows.
        foreach (var server in Servers.FindAll(server => server.m_id == id)) controller.SelectServerListItem(server);
    }

    public void OnBtnBackClick()
    {
        if (ServerChooseController.Instance().Lives(out var controller)) controller.SwitchWindow((int)ServerChooseController.Window.ServerTop);
    }

    public void OnBtnNextClick()
    {
        if (!Number(m_curSelectItemName, out var id)) return;
        // The ID is checked before it is stored, so the initial "0" or an ID that has left the
        // list shows a message and leaves LastServer unchanged.
        if (LoginData.GetServerListDataByID(id) is null)
        {
            MessageBoxLogic.OpenOKBox(UnknownServerText, UnknownServerTitle);
            return;
        }
        PlayerPreferenceData.LastServer = id;
        if (ServerChooseController.Instance().Lives(out var controller)) controller.EnterAccountScn();
    }

    /// <summary>
    /// Text and Number must use the same culture, since IDs and page numbers make a round trip
    /// through object names.
    /// </summary>
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
    static bool Number(string text, out int number) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
