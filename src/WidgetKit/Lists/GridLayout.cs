using Engine;

namespace WidgetKit;

public enum Arrangement { Horizontal, Vertical }

/// <summary>Arranges children in a grid of equal cells.</summary>
public class GridLayout : ChildLayout
{
    /// <summary>Horizontal fills rows first, Vertical fills columns first.</summary>
    public Arrangement arrangement;
    /// <summary>The point of the grid that is placed at its object's position.</summary>
    public Pivot pivot = Pivot.TopLeft;
    /// <summary>The number of cells per line, or 0 for a single line.</summary>
    public int maxPerLine;
    public float cellWidth = 200f, cellHeight = 200f;
    /// <summary>Whether children move to their cells smoothly.</summary>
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
