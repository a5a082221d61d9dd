/*
 * Shows a long list with a few child objects by moving those that leave one end to the other. Init
 * must run first: it collects and places the children, records the starting positions, hooks
 * OnMove to the panel and fills the items through SetItemsCount. On each clip move, OnMove works
 * out which rows are in view and calls MoveDown or MoveUp. These shift items by Span and refill
 * them. No item stores its entry; NumberAt derives the number from its position, so positions must
 * stay on the row grid.
 */
using Engine;
using WidgetKit;

/// <summary>
/// A list that reuses its items, below a header that scrolls with them. Items are numbered from 1, and the upper edge of the list is at the origin of
/// its object.
/// </summary>
public class ForDoubleScrollView : Component
{
    readonly List<Transform> allItems = [];
    float lastOffset;
    Panel? mPanel;
    ScrollArea? mScroll;
    float minItemY, panelStartY, panelStartClipOffset;
    /// <summary>
    /// isNeedRecycle is false if the entries don't fill the items, and OnMove then does nothing.
    /// hasReachBottom is true while an item shows the last entry.
    /// </summary>
    bool isNeedRecycle, hasReachBottom;

    public Transform? specialItem;
    public int specialItemHeight;
    /// <summary>Fills an item with an entry. The index of the first entry is 0.</summary>
    public Action<SceneObject, int>? onInitializeItem;
    public int itemHeight = 200;
    public int minIndex, maxIndex;

    /// <summary>
    /// The distance an item jumps when reused: 6 items of 200 jump by 1200, which keeps the rows
    /// free of gaps.
    /// </summary>
    float Span => allItems.Count * itemHeight;

    public void Init(int count)
    {
        if (!CacheScrollView()) return;
        allItems.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.Child(i) != specialItem) allItems.Add(Transform.Child(i));
        // Later steps read the first item and divide by itemHeight.
        if (allItems.Count == 0 || itemHeight <= 0) return;
        InitItemPositions();
        // Read after placement, because MoveUp uses the first row as its ceiling.
        minItemY = allItems[0].LocalPosition.y;
        panelStartY = mPanel!.Transform.LocalPosition.y;
        lastOffset = panelStartClipOffset = mPanel.ClipOffset.y;
        // Assigning instead of adding keeps a repeated Init from registering OnMove twice, but
        // replaces handlers added earlier.
        mPanel.OnClipMove = OnMove;
        SetItemsCount(count);
    }

    public bool CacheScrollView()
    {
        mPanel = Panel.Find(Transform);
        mScroll = mPanel != null ? mPanel.Get<ScrollArea>() : null;
        return mScroll != null;
    }

    public void InitItemPositions()
    {
        var y = Transform.ToLocal(mPanel!.WorldCorners[1]).y - specialItemHeight / 2;
        if (specialItem != null) specialItem.LocalPosition = new Vector3(specialItem.LocalPosition.x, y, specialItem.LocalPosition.z);
        // Positions are row centres. With a header of 100 and items of 200, the header is 50 below
        // the corner and the first item 200 below it.
        y -= specialItemHeight / 2 + itemHeight / 2;
        for (var i = 0; i < allItems.Count; i++) allItems[i].LocalPosition = new Vector3(0f, y - i * itemHeight, 0f);
    }

    public void SetItemsCount(int count)
    {
        (minIndex, maxIndex) = (0, count);
        isNeedRecycle = count >= allItems.Count;
        hasReachBottom = count <= allItems.Count;
        for (var i = 0; i < allItems.Count; i++)
        {
            allItems[i].Object.Active = i < count;
            if (i < count) UpdateItem(allItems[i], i + 1);
        }
    }

    public void HideAll()
    {
        foreach (var item in allItems) item.Object.Active = false;
    }

    public static int SortVer(Transform a, Transform b) => a.LocalPosition.y.CompareTo(b.LocalPosition.y);

    protected virtual void UpdateItem(Transform item, int number) => onInitializeItem?.Invoke(item.Object, number - 1);

    public void OnMove(Panel panel)
    {
        if (!isNeedRecycle || mScroll == null) return;
        var offset = panel.ClipOffset.y;
        if (offset > panelStartClipOffset)
        {
            mScroll.RestrictWithinPanel = true;
            return;
        }
        // Puts the lowest item first, which MoveUp relies on to stop early.
        allItems.Sort(SortVer);
        var scrolled = panel.Transform.LocalPosition.y - panelStartY - specialItemHeight;
        var atEnd = false;
        if (offset < lastOffset)
        {
            var gone = Maths.Nearest(scrolled / itemHeight);
            if (scrolled <= 0f || gone < 1) return;
            // With the first row at -100, a height of 200 and 3 rows gone, the limit is -500: rows
            // 1 and 2 move, row 3 stays.
            atEnd = MoveDown(minItemY + itemHeight * (1 - gone));
        }
        else if (offset > lastOffset)
        {
            var last = Maths.Nearest((scrolled + panel.Height + itemHeight) / itemHeight);
            if (last < 1) return;
            MoveUp(minItemY + itemHeight * (1 - last) - itemHeight / 2 - itemHeight);
        }
        lastOffset = offset;
        mScroll.RestrictWithinPanel = atEnd || hasReachBottom;
        mScroll.InvalidateBounds();
    }

    /// <summary>Moves items above the limit to the end of the list. Returns true if there are no more entries for them.</summary>
    bool MoveDown(float limit)
    {
        var atEnd = false;
        foreach (var item in allItems)
        {
            var y = item.LocalPosition.y;
            if (y <= limit) continue;
            var number = NumberAt(y - Span);
            if (number > maxIndex)
            {
                atEnd = true;
                continue;
            }
            Move(item, y - Span, number);
            hasReachBottom |= number == maxIndex;
        }
        return atEnd;
    }

    void MoveUp(float limit)
    {
        foreach (var item in allItems)
        {
            var y = item.LocalPosition.y;
            // The items after this one are higher, so they fail the same test.
            if (y >= limit || y + Span > minItemY) break;
            Move(item, y + Span, NumberAt(y + Span));
            hasReachBottom = false;
        }
    }

    void Move(Transform item, float y, int number)
    {
        item.LocalPosition = new Vector3(item.LocalPosition.x, y, item.LocalPosition.z);
        UpdateItem(item, number);
    }

    /// <summary>
    /// Undoes the layout of InitItemPositions. Without a header and with a height of 200, y = -500
    /// gives (500 + 100) / 200 = 3.
    /// </summary>
    int NumberAt(float y) => Maths.Nearest((MathF.Abs(y) - specialItemHeight + itemHeight / 2) / itemHeight);
}
