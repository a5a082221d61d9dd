using Engine;

namespace WidgetKit;

/// <summary>
/// Shows a long list using only a few objects. An object that leaves the region on one side is moved to the other side and filled with new data. Add
/// this component to the parent of the objects, inside a scroll area. Item indexes increase to the right and upwards, so they decrease from top to
/// bottom.
/// </summary>
public class WrapList : Component
{
    int lowest, highest;
    bool limited;

    /// <summary>Gets or sets the distance between neighbouring objects in units.</summary>
    public int ItemSize { get; set; } = 100;

    /// <summary>
    /// Gets or sets the lowest item index. The list is endless if neither limit is set. If only one is set, the other is 0. If the limits are set but
    /// equal, no objects are reused.
    /// </summary>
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
    /// <summary>Whether objects outside the region are deactivated.</summary>
    public bool Cull { get; set; } = true;
    /// <summary>Whether inactive children are left out.</summary>
    public bool HideInactive { get; set; }

    /// <summary>Called to fill an object. Receives the object, its index among the children, and the item index.</summary>
    public Action<SceneObject, int, int>? OnItem;

    /// <summary>Gets the index of the item that was filled in last.</summary>
    public int LastRealIndex { get; protected set; }

    protected Transform Content => Transform;
    protected Panel? Panel { get; private set; }
    protected ScrollArea? Area { get; private set; }
    protected bool IsHorizontal { get; private set; }
    /// <summary>Whether the objects are being filled for the first time.</summary>
    protected bool FirstTime { get; set; } = true;
    protected List<Transform> Items { get; } = [];
    /// <summary>Gets or sets the local position that the scroll area had when the list was laid out.</summary>
    protected Vector3 StartPosition { get; set; }

    /// <summary>Gets the distance between neighbouring lines in units. In a plain list, each object is a line.</summary>
    protected virtual int LineSize => ItemSize;
    protected virtual int LineCount => Items.Count;

    /// <summary>Returns whether a line is within the limits.</summary>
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

    /// <summary>Called when the panel has scrolled. Does nothing if the list is disabled, because other code may be using its objects.</summary>
    protected virtual void OnMove(Panel moved)
    {
        if (Enabled) WrapContent();
    }

    /// <summary>Finds the panel and the scroll area. Returns false if there is no scroll area with a single direction.</summary>
    protected bool FindArea()
    {
        Panel = Panel.Find(Transform);
        Area = Panel != null ? Panel.Get<ScrollArea>() : null;
        if (Area == null) return false;
        Area.List = this;
        IsHorizontal = Area.Movement == Movement.Horizontal;
        return Area.Movement is Movement.Horizontal or Movement.Vertical;
    }

    /// <summary>Sorts the objects by their position and lays them out.</summary>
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

    /// <summary>Moves objects that have left the region to the other end of the list.</summary>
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

    /// <summary>
    /// Adds the deactivated objects outside the region to the bounds. Otherwise the scroll area would not move the list back after it was dragged
    /// past its ends.
    /// </summary>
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

    /// <summary>Activates or deactivates an object. An object under a finger stays active, because deactivating it would interrupt the drag.</summary>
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
