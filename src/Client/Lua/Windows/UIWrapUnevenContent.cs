using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>
/// A list whose entries have different heights, such as messages. Only a few objects exist, which are reused for the visible entries. A script fills
/// each object and returns its height. The position of an object is that of its top edge.
/// </summary>
public class UIWrapUnevenContent : Component
{
    public struct UIUnevenContent
    {
        public SceneObject GO;
        public float Height;
        /// <summary>The index of the entry that the object shows.</summary>
        public int Index;
    }

    UIUnevenContent[] items = [];
    float viewT, viewB;
    /// <summary>The positions in <see cref="items"/> of the first and the last visible entry.</summary>
    int idxH, idxT;
    /// <summary>The position of the next entry's top edge.</summary>
    float lastPosY;
    int lastListIndex = -1;
    bool canMove;
    Vector2 orgPanelClipOffset;
    Vector3 orgPanelPos;

    /// <summary>Passed to the script so that one module can fill several lists.</summary>
    public string NameTag = "";
    /// <summary>The script module whose OnInitUnevenContent function fills the entries.</summary>
    public string LuaName = "";
    public Panel? panel;
    public ScrollArea? scrollView;
    public SceneObject? itemSample;
    public int itemMinHeight = 100;

    float Top => viewT + panel!.ClipOffset.y;
    float Bottom => viewB + panel!.ClipOffset.y;

    public override void OnWake()
    {
        if (panel == null || itemSample == null) return;
        itemMinHeight = Math.Max(1, itemMinHeight);
        itemSample.Active = false;
        items = new UIUnevenContent[(int)(panel.Height / itemMinHeight) + 2];
        for (var i = 0; i < items.Length; i++)
        {
            var copy = SceneObject.Copy(itemSample, panel.Transform, name: "UnevenContent" + i)!;
            copy.Transform.LocalScale = Vector3.One;
            copy.Transform.LocalPosition = itemSample.Transform.LocalPosition;
            items[i] = new UIUnevenContent { GO = copy, Height = itemMinHeight };
        }
        orgPanelClipOffset = panel.ClipOffset;
        orgPanelPos = panel.Transform.LocalPosition;
        var view = panel.FinalClip;
        // The offset is added again whenever these values are read.
        viewT = view.y - orgPanelClipOffset.y + view.w * 0.5f;
        viewB = view.y - orgPanelClipOffset.y - view.w * 0.5f;
        panel.OnClipMove = OnClipMove;
        canMove = true;
    }

    public override void OnDestroyed()
    {
        if (panel != null && panel.OnClipMove == OnClipMove) panel.OnClipMove = null;
    }

    /// <summary>Sets the number of entries and shows the list from the start.</summary>
    public void Reset(int count)
    {
        if (panel == null || items.Length == 0) return;
        canMove = false;
        if (scrollView != null) scrollView.ResetPosition();
        panel.Transform.LocalPosition = orgPanelPos;
        panel.ClipOffset = orgPanelClipOffset;
        idxH = idxT = 0;
        lastListIndex = count - 1;
        lastPosY = Top;
        for (var i = 0; i < items.Length; i++)
        {
            if (i <= lastListIndex && lastPosY > Bottom)
            {
                idxT = i;
                Show(i, i);
                PlaceAtEnd(i);
            }
            else
            {
                items[i].GO.Active = false;
                items[i].Index = 0;
            }
        }
        RefreshBounds();
        canMove = true;
    }

    /// <summary>Increases the number of entries. New ones appear when they are scrolled into view.</summary>
    public void ResetCount(int count)
    {
        // An empty list has no last entry to continue from, so start again.
        if (lastListIndex < 0) Reset(count);
        else lastListIndex = Math.Max(lastListIndex, count - 1);
    }

    /// <summary>Moves at most one object to the other end of the list.</summary>
    public void WrapContent() => Step();

    public bool ShowPreviousItem()
    {
        if (items.Length == 0 || items[idxH].Index <= 0) return false;
        var head = items[idxH];
        idxH = (idxH + items.Length - 1) % items.Length;
        if (idxH == idxT)
        {
            lastPosY = items[idxT].GO.Transform.LocalPosition.y;
            idxT = (idxT + items.Length - 1) % items.Length;
        }
        Show(idxH, head.Index - 1);
        var p = head.GO.Transform.LocalPosition;
        items[idxH].GO.Transform.LocalPosition = new Vector3(p.x, p.y + items[idxH].Height, p.z);
        RefreshBounds();
        return true;
    }

    public bool ShowNextItem()
    {
        if (items.Length == 0 || items[idxT].Index >= lastListIndex) return false;
        var tail = items[idxT];
        idxT = (idxT + 1) % items.Length;
        if (idxT == idxH) idxH = (idxH + 1) % items.Length;
        Show(idxT, tail.Index + 1);
        items[idxT].GO.Transform.LocalPosition = tail.GO.Transform.LocalPosition;
        PlaceAtEnd(idxT);
        RefreshBounds();
        return true;
    }

    /// <summary>Updates an entry if it is visible, and moves the entries below it.</summary>
    public void RefreshItemByIndex(int index)
    {
        if (lastListIndex < 0 || items.Length == 0 || index < items[idxH].Index || index > items[idxT].Index) return;
        for (var slot = idxH; ; slot = (slot + 1) % items.Length)
        {
            if (items[slot].Index == index)
            {
                Show(slot, index);
                lastPosY = items[slot].GO.Transform.LocalPosition.y - items[slot].Height;
            }
            else if (items[slot].Index > index)
            {
                PlaceAtEnd(slot);
            }
            if (slot == idxT) break;
        }
        RefreshBounds();
    }

    public void SetItemsActiveFalse()
    {
        foreach (var item in items) item.GO.Active = false;
    }

    /// <summary>Updates the entries while the list is scrolled. A fast swipe can pass several entries in one frame.</summary>
    void OnClipMove(Panel moved)
    {
        if (!canMove) return;
        canMove = false;
        while (Step()) { }
        canMove = true;
    }

    bool Step()
    {
        if (panel == null || items.Length == 0) return false;
        if (items[idxH].GO.Transform.LocalPosition.y < Top && ShowPreviousItem()) return true;
        return lastPosY > Bottom && ShowNextItem();
    }

    void Show(int slot, int index)
    {
        ref var item = ref items[slot];
        item.GO.Active = true;
        item.Index = index;
        var height = LuaManager.GetInstance().Lives(out var scripts) ? scripts.OnInitUnevenContent(LuaName, NameTag, item.GO, index) : 0f;
        item.Height = float.IsFinite(height) ? MathF.Max(height, itemMinHeight) : itemMinHeight;
    }

    void PlaceAtEnd(int slot)
    {
        var place = items[slot].GO.Transform;
        place.LocalPosition = new Vector3(place.LocalPosition.x, lastPosY, place.LocalPosition.z);
        lastPosY -= items[slot].Height;
    }

    /// <summary>Recalculates the bounds of the scroll area. Otherwise it would return to the entries that it contained when the drag started.</summary>
    void RefreshBounds()
    {
        var area = scrollView != null ? scrollView : panel!.Get<ScrollArea>();
        if (area != null) area.InvalidateBounds();
    }
}
