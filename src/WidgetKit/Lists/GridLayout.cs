using Engine;

namespace WidgetKit;

public enum Arrangement { Horizontal, Vertical }

/// <summary>Puts its children into equal cells, line by line.</summary>
public class GridLayout : ChildLayout
{
    /// <summary>Horizontal fills a row before the next one begins.</summary>
    public Arrangement arrangement;
    /// <summary>The point of the grid that lies on its object.</summary>
    public Pivot pivot = Pivot.TopLeft;
    /// <summary>Cells per line; 0 for one endless line.</summary>
    public int maxPerLine;
    public float cellWidth = 200f, cellHeight = 200f;
    /// <summary>Children glide to their cells.</summary>
    public bool animateSmoothly;

    public int IndexOf(Transform child) => ChildList().IndexOf(child);

    protected override void Place(List<Transform> list)
    {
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
    }
}
