/*
 * Keeps a sliding window of chat entries over the messages held by ChatItemManager. ShowNewChat
 * picks a template by message type, and loadItem creates the entry, inserts it in order, lets a
 * script fill it and then positions it. The screen lock decides whether new messages scroll the
 * view to the bottom. The IDs stored in the entries are compared with positions in the data, so
 * the two must agree. ClearItems has to run before the list is built again, as the fill methods
 * only add entries.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static ChatItem;

namespace Games.KRChat;

/// <summary>
/// A long list of chat messages. Only a few entries exist at a time, which are created and destroyed as the list scrolls. The list stores the IDs of
/// the messages, and scripts fill in each entry when it appears. Entries are placed below one another, so their y coordinates decrease.
/// </summary>
public partial class ChatLoopScrollView : Component
{
    public enum MoveType { MOVE_INVALID = 0, MOVE_UP = 1, MOVE_DOWN = 2 }

    const int NameOfFirst = 10000, UnreadText = 5242;
    const float MinMove = 2f, OutBy = 5f, BottomBy = 10f;

    readonly List<ChatItem> itemsList = [];
    ChatItemManager? dataServer;
    ChatLockScreenLogic? m_chatLockScreenLogic;
    int initItemsCount = 25;
    /// <summary>
    /// lastOffset is the scroll offset that was last handled. scrollTotalHeight is the sum of the
    /// heights of the present entries, each with one spaceY.
    /// </summary>
    float lastOffset, scrollTotalHeight;
    Vector4 initFinalClipRegion;
    Vector2 mClipOffset;
    Panel? m_Panel;

    public SceneObject? m_ListTable, unReadMessageObject;
    public ScrollArea? scrollView;
    public SceneObject? chatContentItem, chatSelfContentItem, chatTimeStampItem, chatContentAtItem, chatContentSystemItem, chatOtherRedPacketItem, chatSelfRedPacketItem;
    public Label? unReadMessageLabel;
    public ChatLockScreenUI? m_chatLockScreenUI;
    public float spaceY = 6f;

    /// <summary>A value that scripts can store here. The list itself does not use it.</summary>
    public Vector2 clipOffset { get => mClipOffset; set => mClipOffset = value; }

    ChatItemManager Data => dataServer ??= new ChatItemManager();
    ChatLockScreenLogic Lock => m_chatLockScreenLogic ??= new ChatLockScreenLogic();
    float ScrolledBy => scrollView != null ? scrollView.Transform.LocalPosition.y : 0f;
    float ShownHeight => m_Panel != null ? m_Panel.Height : initFinalClipRegion.w;

    public override void OnWake() => SetChatLockScreenUI(m_chatLockScreenUI);

    public override void OnEnabled()
    {
        if (scrollView == null || !scrollView.Get<Panel>().Lives(out var panel)) return;
        m_Panel = panel;
        panel.OnClipMove = OnMove;
        // Replaces a region set earlier through SeClipRegion. Without a panel, that region stays
        // in use.
        initFinalClipRegion = panel.FinalClip;
    }

    public override void OnDestroyed()
    {
        if (m_Panel != null) m_Panel.OnClipMove = null;
    }

    public void SetChatLockScreenUI(ChatLockScreenUI? chatLockScreenUI)
    {
        _ = Data;
        Lock.chatlockScreenUI = chatLockScreenUI;
    }

    public void SeClipRegion(Vector4 finalClipRegion) => initFinalClipRegion = finalClipRegion;
    public void SetInitItemsCount(int value) => initItemsCount = value;
    public ChatItemManager GetChatItemManager() => Data;

    public void clear()
    {
        ClearItems();
        Data.Clear();
    }

    public void reset()
    {
        ClearItems();
        initItemList();
    }

    public void scrollViewResetPostion()
    {
        if (scrollView == null) return;
        scrollView.UpdateBars();
        scrollView.MoveRelative(-scrollView.Transform.LocalPosition);
    }

    void ClearItems()
    {
        foreach (var item in itemsList)
            if (item != null) Destroy(item.Object);
        itemsList.Clear();
        // The list is emptied first, so that OnMove returns at once if this scrolling triggers it.
        scrollViewResetPostion();
        scrollTotalHeight = 0f;
        lastOffset = ScrolledBy;
        Lock.lockScreen(false);
    }

    public void removeItem(ChatItem item, bool isListBottom)
    {
        // The height must be read while the object still exists. The item must be in the list, or
        // the total becomes too small.
        scrollTotalHeight -= HeightOf(item) + spaceY;
        itemsList.Remove(item);
        Destroy(item.Object);
    }

    /// <summary>Shows the latest messages.</summary>
    public void initItemList()
    {
        // With 100 messages and a limit of 25, this shows 75 to 99.
        for (var i = Math.Max(0, Data.GetDataCount() - initItemsCount); i < Data.GetDataCount(); i++) ShowNewChat(i, true);
    }

    /// <summary>Shows the messages up to a given one, which is placed at the bottom.</summary>
    public void initEndItemList(int endIndex)
    {
        var first = Math.Max(endIndex - initItemsCount, 0);
        // For endIndex 40 of 100 messages, this gives 15 to 40. For endIndex 10, it gives 0 to 25,
        // so that later messages fill the space below. Either way, there is one entry more than
        // initItemsCount.
        var end = Math.Min(Math.Max(endIndex, first + initItemsCount) + 1, Data.GetDataCount());
        var wanted = 0f;
        for (var i = first; i < end; i++)
        {
            ShowNewChat(i, true);
            if (i == endIndex) wanted = scrollTotalHeight;
        }
        // While unlocked, each added entry has scrolled the view to the bottom, so this moves back
        // from there. With a total of 1000, a wanted height of 440 and a view of 400, it moves by
        // -560.
        if (scrollTotalHeight > initFinalClipRegion.w && scrollView != null)
            scrollView.MoveRelative(new Vector3(0f, MathF.Max(wanted, initFinalClipRegion.w) - scrollTotalHeight, 0f));
        if (!isListBottomItemShow()) Lock.lockScreen(true);
    }

    /// <summary>Shows a message that has just been added. Must be called once for each message.</summary>
    public void UpdateData()
    {
        var newest = Data.GetDataCount() - 1;
        if (newest < 0) return;
        var full = itemsList.Count >= initItemsCount;
        // The player is reading older messages. The new one stays in the data, and ShowLater
        // creates its entry when the player scrolls down.
        if (full && Lock.isLockScreen()) return;
        if (full && itemsList.Count > 0) removeItem(itemsList[0], false);
        ShowNewChat(newest, true);
        // Needed after initEndItemList, which can leave 26 entries for a limit of 25: one is
        // removed, one is added, and this removes another.
        if (itemsList.Count > initItemsCount) removeItem(itemsList[0], false);
    }

    public void ShowNewChat(int index, bool isRepostion) => loadItem(Data.GetType(index) switch
    {
        UI_CHAT_TYPE.UI_CHAT_SELF => chatSelfContentItem,
        UI_CHAT_TYPE.UI_CHAT_TIME_STAMP => chatTimeStampItem,
        UI_CHAT_TYPE.UI_CHAT_AT => chatContentAtItem,
        UI_CHAT_TYPE.UI_CHAT_SYSTEM => chatContentSystemItem,
        UI_CHAT_TYPE.UI_CHAT_OHTER_REDPACKET => chatOtherRedPacketItem,
        UI_CHAT_TYPE.UI_CHAT_SELF_REDPACKET => chatSelfRedPacketItem,
        _ => chatContentItem,
    }, Data.GetData(index), isRepostion);

    public void InsertItemToList() { }

    public int getInsertListIndex(int index)
    {
        // Keeps the list in ascending order. With entries 5, 7 and 9, index 8 goes to position 2,
        // and index 10 to the end at 3.
        var at = itemsList.FindIndex(item => item.index > index);
        return at >= 0 ? at : itemsList.Count;
    }

    public SceneObject? GetItemObject(int index) => itemsList.Find(item => item.index == index).Lives(out var found) ? found.Object : null;

    public void updateUnreadMessageText(bool bActive, int count)
    {
        unReadMessageObject.SetShown(bActive);
        // The tripled braces produce literal ones around the number, giving "#{5242}".
        if (bActive && unReadMessageLabel != null) unReadMessageLabel.Text = StrDictionary.GetClientDictionaryString($"#{{{UnreadText}}}", count);
    }

    public void clickUnreadMessageButton()
    {
        unReadMessageObject.SetShown(false);
    }

    public void lockScreenReverse()
    {
        Lock.lockScreenReverse();
        if (Lock.isLockScreen()) return;
        // Messages that arrived while the screen was locked may have no entries, so the list is
        // rebuilt from the latest ones.
        reset();
        if (scrollView != null) scrollView.StopSpring();
    }

    public void lockScreenReset()
    {
        Lock.reset();
        reset();
    }

    void loadItem(SceneObject? resItem, int dataId, bool isRepostion)
    {
        if (!CreateItem(m_ListTable, resItem).Lives(out var item)) return;
        item.Object.Active = true;
        // Later messages get lower numbers: ID 3 becomes "9997". The script receives this name
        // together with the ID.
        item.Object.Name = (NameOfFirst - dataId).ToString(CultureInfo.InvariantCulture);
        (item.isRepostion, item.index) = (isRepostion, dataId);
        // The search compares the indexes of entries, so item.index must be set before the entry
        // joins the list.
        var at = getInsertListIndex(dataId);
        itemsList.Insert(at, item);
        // The script must fill the entry now, because its height is needed below.
        if (LuaManager.GetInstance().Lives(out var lua)) lua.SendEvent("SetChatItemData", [dataId, item.Object.Name]);
        Reposition(item, at, isRepostion);
    }
}
