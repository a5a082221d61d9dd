using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>
/// A list of entries of different height, such as messages. A ring of objects shows those in the view; a script fills each
/// and says how high it became. An object's place is its upper edge.
/// </summary>
public class UIWrapUnevenContent : Component
{
    public struct UIUnevenContent
    {
        public SceneObject GO;
        public float Height;
        /// <summary>The entry that the object shows.</summary>
        public int Index;
    }

    UIUnevenContent[] items = [];
    float viewT, viewB;
    /// <summary>Slots of the first and the last entry shown.</summary>
    int idxH, idxT;
    /// <summary>Where the next entry's upper edge goes.</summary>
    float lastPosY;
    int lastListIndex = -1;
    bool canMove;
    Vector2 orgPanelClipOffset;
    Vector3 orgPanelPos;

    /// <summary>Handed to the script, so that one module can fill several lists.</summary>
    public string NameTag = "";
    /// <summary>The module whose OnInitUnevenContent fills the entries.</summary>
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
        // The offset comes on top again whenever the two are read.
        viewT = view.y - orgPanelClipOffset.y + view.w * 0.5f;
        viewB = view.y - orgPanelClipOffset.y - view.w * 0.5f;
        panel.OnClipMove = OnClipMove;
        canMove = true;
    }

    public override void OnDestroyed()
    {
        if (panel != null && panel.OnClipMove == OnClipMove) panel.OnClipMove = null;
    }

    /// <summary>Shows the list from its first entry.</summary>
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
        MeasureAgain();
        canMove = true;
    }

    /// <summary>Lets the list grow; the new entries appear as it is scrolled.</summary>
    public void ResetCount(int count)
    {
        // Nothing shown yet: there is no last entry that others could follow.
        if (lastListIndex < 0) Reset(count);
        else lastListIndex = Math.Max(lastListIndex, count - 1);
    }

    /// <summary>One step: at most one object moves to the other end.</summary>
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
        MeasureAgain();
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
        MeasureAgain();
        return true;
    }

    /// <summary>Fills one entry again, if it is shown, and moves those below it.</summary>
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
        MeasureAgain();
    }

    public void SetItemsActiveFalse()
    {
        foreach (var item in items) item.GO.Active = false;
    }

    /// <summary>A quick finger passes several entries in one move.</summary>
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

    /// <summary>The scroll area would draw back to the entries it knew when the finger came down.</summary>
    void MeasureAgain()
    {
        var area = scrollView != null ? scrollView : panel!.Get<ScrollArea>();
        if (area != null) area.InvalidateBounds();
    }
}
