/*
 * Places the children, which ChildLayout has already filtered and sorted, in columns and rows that
 * are as large as their largest child. The first pass measures, and the second sets positions,
 * because a cell's place depends on the sizes of the columns and rows before it.
 */
using Engine;

namespace WidgetKit;

public enum TableDirection { Down, Up }

/// <summary>Arranges children of different sizes in one or more columns.</summary>
public class TableLayout : ChildLayout
{
    public TableLayout() => sorting = Sorting.Alphabetic;

    /// <summary>The number of columns, or 0 for a single row.</summary>
    public int columns = 1;
    public TableDirection direction;
    /// <summary>The space on each side of a child, horizontally and vertically.</summary>
    public Vector2 padding;

    protected override void Place(List<Transform> list)
    {
        var perRow = columns > 0 ? columns : Math.Max(1, list.Count);
        // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows.
        var rows = (list.Count + perRow - 1) / perRow;
        var boxes = new Bounds[list.Count];
        var widths = new float[perRow];
        var heights = new float[rows];
        for (var i = 0; i < list.Count; i++)
        {
            boxes[i] = Widget.BoundsOf(list[i], !hideInactive);
            var scale = list[i].LocalScale;
            boxes[i] = new Bounds(Vector3.Scale(boxes[i].Centre, scale), Vector3.Scale(boxes[i].Size, scale));
            widths[i % perRow] = MathF.Max(widths[i % perRow], boxes[i].Size.x);
            heights[i / perRow] = MathF.Max(heights[i / perRow], boxes[i].Size.y);
        }
        var y = 0f;
        for (var row = 0; row < rows; row++)
        {
            var x = 0f;
            for (var column = 0; column < perRow && row * perRow + column < list.Count; column++)
            {
                var i = row * perRow + column;
                var box = boxes[i];
                var p = list[i].LocalPosition;
                // Subtracting the box's edge cancels the child's pivot. With padding 5 and Min.x
                // -50, the first child goes to 55 and its left edge to 5.
                p.x = x + padding.x - box.Min.x;
                p.y = direction == TableDirection.Down ? -y - padding.y - box.Max.y : y + padding.y - box.Min.y;
                list[i].LocalPosition = p;
                x += widths[column] + padding.x * 2f;
            }
            y += heights[row] + padding.y * 2f;
        }
    }
}
