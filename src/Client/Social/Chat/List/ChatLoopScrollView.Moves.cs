/*
 * Places chat entries by height and swaps them at the ends of the list as the view scrolls.
 * OnMove, the panel's clip callback, compares the scroll offset with lastOffset, updates the
 * screen lock and calls ShowEarlier or ShowLater. These remove an entry that has left the view at
 * one end and load the next message at the other. itemsList must stay sorted by index, because its
 * two ends decide what is loaded next.
 */
using Engine;
using WidgetKit;

namespace Games.KRChat;

// The positions of the entries, and which of them have an object.
public partial class ChatLoopScrollView
{
    static float HeightOf(ChatItem item) => Widget.BoundsOf(item.Transform).Size.y;

    void Reposition(ChatItem item, int insertIndex, bool isRepostion)
    {
        var height = HeightOf(item);
        scrollTotalHeight += height + spaceY;
        var count = itemsList.Count;
        if (count < 2) return;
        // The new entry is already in the list, so both neighbour lookups stay in range: with 2
        // entries, index 0 is placed from entry 1, and index 1 from entry 0.
        var inUpperHalf = insertIndex < count / 2;
        if (inUpperHalf)
        {
            item.Transform.LocalPosition = new Vector3(0f, itemsList[insertIndex + 1].Transform.LocalPosition.y + height + spaceY, 0f);
            return;
        }
        var above = itemsList[insertIndex - 1];
        item.Transform.LocalPosition = new Vector3(0f, above.Transform.LocalPosition.y - HeightOf(above) - spaceY, 0f);
        if (!isRepostion || Lock.isLockScreen() || scrollView == null) return;
        var last = itemsList[^1];
        // An entry's y is its top edge. A last entry at -500 with height 40 ends at 540, so a view
        // of 400 must be scrolled by 140.
        var wanted = HeightOf(last) - last.Transform.LocalPosition.y - ShownHeight;
        if (wanted <= 0f) return;
        // Set before the move, so that OnMove finds no difference and does not take this for
        // scrolling by the player.
        lastOffset = wanted;
        scrollView.MoveRelative(new Vector3(0f, wanted - ScrolledBy, 0f));
    }

    ChatItem? getListTopItem() => itemsList.Count > 0 ? itemsList[0] : null;
    ChatItem? getListBottomItem() => itemsList.Count > 0 ? itemsList[^1] : null;
    int getListTopItemIndex() => getListTopItem().Lives(out var first) ? first.index : -1;
    int getListBottomItemIndex() => getListBottomItem().Lives(out var last) ? last.index : -1;
    bool isInListTop() => getListTopItemIndex() < 1;
    bool isInListBottom() => getListBottomItemIndex() is var index && (index == -1 || index == Data.GetDataCount() - 1);

    /// <summary>Whether the newest message is visible.</summary>
    bool isListBottomItemShow()
    {
        if (!getListBottomItem().Lives(out var last)) return true;
        return isInListBottom() && ScrolledBy + ShownHeight - (HeightOf(last) - last.Transform.LocalPosition.y) > -BottomBy;
    }

    /// <summary>
    /// At a scroll offset of 200, an entry at -150 with height 40 ends 10 above the view, which
    /// exceeds OutBy.
    /// </summary>
    bool isOut(ChatItem item, MoveType moveType)
    {
        var y = item.Transform.LocalPosition.y;
        return moveType switch
        {
            MoveType.MOVE_DOWN => ScrolledBy + initFinalClipRegion.w + y < -OutBy,
            MoveType.MOVE_UP => ScrolledBy + y - HeightOf(item) > OutBy,
            _ => false,
        };
    }

    void addNewItem(int index, bool isRepostion)
    {
        if (index >= 0 && index < Data.GetDataCount()) ShowNewChat(index, isRepostion);
    }

    void OnMove(Panel panel)
    {
        if (itemsList.Count == 0 || scrollView == null) return;
        var by = ScrolledBy - lastOffset;
        // Smaller moves leave lastOffset unchanged, so slow scrolling adds up until it counts.
        if (MathF.Abs(by) <= MinMove) return;
        var moveType = by > 0f ? MoveType.MOVE_UP : MoveType.MOVE_DOWN;
        lastOffset = ScrolledBy;
        bool atBottom = isListBottomItemShow(), atTop = !atBottom && isInListTop();
        scrollView.RestrictWithinPanel = atBottom || atTop;
        Lock.lockScreen(!atBottom);
        if (moveType == MoveType.MOVE_DOWN && !atTop) ShowEarlier();
        else if (moveType == MoveType.MOVE_UP && !atBottom) ShowLater();
    }

    /// <summary>Removes entries that have left the view at the bottom, and adds earlier ones at the top.</summary>
    void ShowEarlier()
    {
        while (getListBottomItem().Lives(out var last) && isOut(last, MoveType.MOVE_DOWN) && !isInListTop())
        {
            removeItem(last, true);
            addNewItem(getListTopItemIndex() - 1, false);
        }
    }

    void ShowLater()
    {
        while (getListTopItem().Lives(out var first) && isOut(first, MoveType.MOVE_UP) && !isInListBottom())
        {
            removeItem(first, false);
            addNewItem(getListBottomItemIndex() + 1, false);
        }
    }
}
