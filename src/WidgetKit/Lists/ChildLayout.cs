using Engine;

namespace WidgetKit;

public enum Sorting { None, Alphabetic, Horizontal, Vertical, Custom }

/// <summary>Sorts and positions the children of an object.</summary>
public abstract class ChildLayout : Component
{
    bool due = true;

    public Sorting sorting;
    public Comparison<Transform>? CustomSort;
    /// <summary>Whether inactive children are left out.</summary>
    public bool hideInactive = true;
    public Action? onReposition;

    /// <summary>Whether to update the layout in the next frame.</summary>
    public bool RepositionNow
    {
        get => due;
        set => due = value;
    }

    public override void OnStart() => Reposition();

    public override void OnFrame()
    {
        if (due) Reposition();
    }

    /// <summary>Updates the layout immediately.</summary>
    public virtual void Reposition()
    {
        due = false;
        Place(ChildList());
        var area = GetInParents<ScrollArea>();
        if (area != null) area.InvalidateBounds();
        onReposition?.Invoke();
    }

    protected abstract void Place(List<Transform> list);

    /// <summary>Returns the children in the layout, in order.</summary>
    public List<Transform> ChildList()
    {
        var list = new List<Transform>();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (!child.Object.IsDoomed && (!hideInactive || child.Object.Active)) list.Add(child);
        }
        // Compare names by character code. The sort is stable.
        var compare = sorting switch
        {
            Sorting.Alphabetic => static (a, b) => string.CompareOrdinal(a.Name, b.Name),
            Sorting.Horizontal => static (a, b) => a.LocalPosition.x.CompareTo(b.LocalPosition.x),
            Sorting.Vertical => static (a, b) => b.LocalPosition.y.CompareTo(a.LocalPosition.y),
            Sorting.Custom => CustomSort,
            _ => null,
        };
        return compare is null ? list : [.. list.Order(Comparer<Transform>.Create(compare))];
    }
}
