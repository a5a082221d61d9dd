using Engine;

namespace WidgetKit;

/// <summary>
/// Shows a long list with a few objects: one that leaves the region on one side comes back on the other and is filled anew.
/// Stands on the parent of the objects, inside a scroll area. To the right and up real indices grow, down they fall.
/// </summary>
public class WrapList : Component
{
    int lowest, highest;
    bool limited;

    /// <summary>Units from one object to the next.</summary>
    public int ItemSize { get; set; } = 100;

    /// <summary>Limits that were never set leave the list endless; equal ones hold it to what fits on one page.</summary>
    [NotCopied]
    public int LowestIndex
    {
        get => lowest;
        set => (lowest, limited) = (value, true);
    }

    [NotCopied]
    public int HighestIndex
    {
        get => highest;
        set => (highest, limited) = (value, true);
    }

    public bool IsEndless => !limited;
    /// <summary>Objects outside the region are switched off.</summary>
    public bool Cull { get; set; } = true;
    /// <summary>Inactive children don't take part.</summary>
    public bool HideInactive { get; set; }

    /// <summary>Object, its place among the children, real index.</summary>
    public Action<SceneObject, int, int>? OnItem;

    /// <summary>The index that was filled last.</summary>
    public int LastRealIndex { get; protected set; }

    protected Transform Content => Transform;
    protected Panel? Panel { get; private set; }
    protected ScrollArea? Area { get; private set; }
    protected bool IsHorizontal { get; private set; }
    /// <summary>True until every object has been filled once.</summary>
    protected bool FirstTime { get; set; } = true;
    protected List<Transform> Items { get; } = [];
    /// <summary>The scroll area's local position when the list was laid out.</summary>
    protected Vector3 StartPosition { get; set; }

    /// <summary>Units from one line of objects to the next; in a plain list each object is a line.</summary>
    protected virtual int LineSize => ItemSize;
    protected virtual int LineCount => Items.Count;

    /// <summary>Whether the limits leave room for a line.</summary>
    protected virtual bool Holds(int line) =>
        !limited || lowest != highest && line >= Math.Min(lowest, highest) && line <= Math.Max(lowest, highest);

    public override void OnStart()
    {
        SortBasedOnScrollMovement();
        WrapContent();
        if (Panel != null) Panel.OnClipMove += OnMove;
        FirstTime = false;
    }

    protected override void OnCopied(Component original)
    {
        var from = (WrapList)original;
        (lowest, highest, limited) = (from.lowest, from.highest, from.limited);
    }

    public override void OnDestroyed()
    {
        if (Panel != null) Panel.OnClipMove -= OnMove;
    }

    /// <summary>A list that is switched off leaves its objects to others.</summary>
    protected virtual void OnMove(Panel moved)
    {
        if (Enabled) WrapContent();
    }

    /// <summary>Finds panel and scroll area; false without one.</summary>
    protected bool FindArea()
    {
        Panel = Panel.Find(Transform);
        Area = Panel != null ? Panel.Get<ScrollArea>() : null;
        if (Area == null) return false;
        Area.List = this;
        IsHorizontal = Area.Movement == Movement.Horizontal;
        return Area.Movement is Movement.Horizontal or Movement.Vertical;
    }

    /// <summary>Takes the children in the order in which they lie along the list, and lays them out.</summary>
    public virtual void SortBasedOnScrollMovement()
    {
        if (!FindArea()) return;
        Collect();
        if (IsHorizontal) Items.Sort(static (a, b) => a.LocalPosition.x.CompareTo(b.LocalPosition.x));
        else Items.Sort(static (a, b) => b.LocalPosition.y.CompareTo(a.LocalPosition.y));
        ResetChildPositions();
    }

    public virtual void SortAlphabetically()
    {
        if (!FindArea()) return;
        Collect();
        Items.Sort(static (a, b) => string.CompareOrdinal(a.Name, b.Name));
        ResetChildPositions();
    }

    protected void Collect()
    {
        Items.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (!child.Object.IsDoomed && (!HideInactive || child.Object.Active)) Items.Add(child);
        }
    }

    public virtual void ResetChildPositions()
    {
        if (Area != null) StartPosition = Area.Transform.LocalPosition;
        for (var i = 0; i < Items.Count; i++)
        {
            Items[i].LocalPosition = IsHorizontal ? new Vector3(i * ItemSize, 0f, 0f) : new Vector3(0f, -i * ItemSize, 0f);
            UpdateItem(Items[i], i);
        }
    }

    /// <summary>One step: every object moves by at most one span of the list.</summary>
    public virtual void WrapContent()
    {
        var size = LineSize;
        if (Panel == null || Items.Count == 0 || size <= 0) return;
        var half = size * LineCount * 0.5f;
        var corners = Panel.WorldCorners;
        Vector3 a = Transform.ToLocal(corners[0]), b = Transform.ToLocal(corners[2]);
        var centre = IsHorizontal ? (a.x + b.x) * 0.5f : (a.y + b.y) * 0.5f;
        var edge = (IsHorizontal ? b.x - a.x : b.y - a.y) * 0.5f + size;
        var allInRange = true;
        for (var i = 0; i < Items.Count; i++)
        {
            var item = Items[i];
            if (item == null) continue;
            var p = item.LocalPosition;
            var at = IsHorizontal ? p.x : p.y;
            var distance = at - centre;
            var to = distance < -half ? at + half * 2f : distance > half ? at - half * 2f : at;
            if (to != at)
            {
                if (!Holds(Maths.Nearest(to / size)))
                {
                    allInRange = false;
                }
                else
                {
                    item.LocalPosition = IsHorizontal ? new Vector3(to, p.y, p.z) : new Vector3(p.x, to, p.z);
                    distance = to - centre;
                    UpdateItem(item, i);
                }
            }
            if (Cull) SetShown(item.Object, distance > -edge && distance < edge);
        }
        if (Area == null) return;
        Area.RestrictWithinPanel = !allInRange;
        Area.InvalidateBounds();
    }

    /// <summary>Objects outside the region are content all the same: without them nothing would draw the list back from beyond its ends.</summary>
    internal void IncludeCulled(ref Bounds box)
    {
        if (!Cull || !ActiveAndEnabled || Area == null) return;
        var half = (IsHorizontal ? Vector3.Right : Vector3.Up) * (LineSize * 0.5f);
        foreach (var item in Items)
        {
            if (item == null || item.Object.Active) continue;
            var p = item.LocalPosition;
            if (!Holds(Maths.Nearest((IsHorizontal ? p.x : p.y) / LineSize))) continue;
            box.Include(Area.Transform.ToLocal(Transform.ToWorld(p - half)));
            box.Include(Area.Transform.ToLocal(Transform.ToWorld(p + half)));
        }
    }

    /// <summary>An object under a finger stays active: switching it off would cut the drag.</summary>
    protected static void SetShown(SceneObject item, bool on)
    {
        if (item.Active == on) return;
        for (var i = 0; i < KitCamera.TouchCount; i++)
        {
            var pressed = KitCamera.TouchAt(i).Pressed;
            if (pressed != null && pressed.Transform.IsBelow(item.Transform)) return;
        }
        item.Active = on;
    }

    protected virtual void UpdateItem(Transform item, int index)
    {
        var p = item.LocalPosition;
        LastRealIndex = ItemSize > 0 ? Maths.Nearest((IsHorizontal ? p.x : p.y) / ItemSize) : 0;
        OnItem?.Invoke(item.Object, index, LastRealIndex);
    }
}
