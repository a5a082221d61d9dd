using Engine;

namespace WidgetKit;

public enum Arrangement { Horizontal, Vertical }
public enum Sorting { None, Alphabetic, Horizontal, Vertical, Custom }

/// <summary>Puts its children into equal cells, line by line.</summary>
public class GridLayout : Component
{
    private bool due = true;

    /// <summary>Horizontal fills a row before the next one begins.</summary>
    public Arrangement arrangement;
    public Sorting sorting;
    public Comparison<Transform>? CustomSort;
    /// <summary>The point of the grid that lies on its object.</summary>
    public Pivot pivot = Pivot.TopLeft;
    /// <summary>Cells per line; 0 for one endless line.</summary>
    public int maxPerLine;
    public float cellWidth = 200f, cellHeight = 200f;
    /// <summary>Inactive children take no cell.</summary>
    public bool hideInactive = true;
    /// <summary>Children glide to their cells.</summary>
    public bool animateSmoothly;
    public Action? onReposition;

    /// <summary>Writing true lays out with the next update.</summary>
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

    /// <summary>The children that have a cell, in order.</summary>
    public List<Transform> ChildList()
    {
        var list = new List<Transform>();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (!child.Object.IsDoomed && (!hideInactive || child.Object.Active)) list.Add(child);
        }
        Layouts.Sort(list, sorting, CustomSort);
        return list;
    }

    public Transform? ChildAt(int index)
    {
        var list = ChildList();
        return index >= 0 && index < list.Count ? list[index] : null;
    }

    public int IndexOf(Transform child) => ChildList().IndexOf(child);

    /// <summary>Lays out now.</summary>
    public virtual void Reposition()
    {
        due = false;
        var list = ChildList();
        int lines = 0, longest = 0;
        var places = new Vector2[list.Count];
        for (var i = 0; i < list.Count; i++)
        {
            int line = maxPerLine > 0 ? i / maxPerLine : 0, inLine = maxPerLine > 0 ? i % maxPerLine : i;
            places[i] = arrangement == Arrangement.Horizontal ? new Vector2(cellWidth * inLine, -cellHeight * line) : new Vector2(cellWidth * line, -cellHeight * inLine);
            lines = Math.Max(lines, line);
            longest = Math.Max(longest, inLine);
        }
        var at = pivot.Offset();
        var (columns, rows) = arrangement == Arrangement.Horizontal ? (longest, lines) : (lines, longest);
        var shift = new Vector2(-at.x * columns * cellWidth, (1f - at.y) * rows * cellHeight);
        for (var i = 0; i < list.Count; i++)
        {
            var child = list[i];
            var place = new Vector3(places[i].x + shift.x, places[i].y + shift.y, child.LocalPosition.z);
            if (animateSmoothly && Clock.Frame > 0 && child.Object.ActiveInTree) Spring.Begin(child.Object, place, 15f);
            else child.LocalPosition = place;
        }
        var area = GetInParents<ScrollArea>();
        if (area != null) area.InvalidateBounds();
        onReposition?.Invoke();
    }
}

internal static class Layouts
{
    /// <summary>Names sort by their characters, so that "000710" comes after "000700". Equal ones keep their order.</summary>
    public static void Sort(List<Transform> list, Sorting sorting, Comparison<Transform>? custom)
    {
        Comparison<Transform>? compare = sorting switch
        {
            Sorting.Alphabetic => static (a, b) => string.CompareOrdinal(a.Name, b.Name),
            Sorting.Horizontal => static (a, b) => a.LocalPosition.x.CompareTo(b.LocalPosition.x),
            Sorting.Vertical => static (a, b) => b.LocalPosition.y.CompareTo(a.LocalPosition.y),
            Sorting.Custom => custom,
            _ => null,
        };
        if (compare is null) return;
        var sorted = list.Order(Comparer<Transform>.Create(compare)).ToArray();
        list.Clear();
        list.AddRange(sorted);
    }
}
