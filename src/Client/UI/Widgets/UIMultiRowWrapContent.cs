using Engine;

/// <summary>
/// A grid that reuses its items and moves whole rows at a time. Its limits are indices of entries, as in a simple list. If the area scrolls sideways,
/// all items are in one row.
/// </summary>
public class UIMultiRowWrapContent : UIWrapContentEx
{
    /// <summary>The number of items in each row.</summary>
    public int RowNum = 4;
    public int itemWidth = 100, itemHeight = 100;

    int PerLine => IsHorizontal ? 1 : Math.Max(1, RowNum);

    protected override int LineSize => IsHorizontal ? itemWidth : itemHeight;
    protected override int LineCount => (Items.Count + PerLine - 1) / PerLine;
    protected override bool Holds(int line) => IsEndless || line >= LowestIndex / PerLine && line <= HighestIndex / PerLine;

    /// <summary>Uses the order of the children in the hierarchy, because it cannot be determined from their positions in a grid.</summary>
    public override void SortBasedOnScrollMovement()
    {
        if (!FindArea()) return;
        Collect();
        ResetChildPositions();
    }

    public override void ResetChildPositions()
    {
        if (Area != null) StartPosition = Area.Transform.LocalPosition;
        for (var i = 0; i < Items.Count; i++)
        {
            Items[i].LocalPosition = IsHorizontal ? new Vector3(i * itemWidth, 0f, 0f) : new Vector3(i % PerLine * itemWidth, -(i / PerLine) * itemHeight, 0f);
            UpdateItem(Items[i], i);
        }
    }

    /// <summary>Fills an item with the entry at its position. Entries are numbered from 0 along the rows.</summary>
    protected override void UpdateItem(Transform item, int index)
    {
        var p = item.LocalPosition;
        LastRealIndex = Line(p.x, itemWidth) + Line(p.y, itemHeight) * PerLine;
        OnItem?.Invoke(item.Object, index, LastRealIndex);

        static int Line(float at, int size) => size > 0 ? Math.Abs(Maths.Nearest(at / size)) : 0;
    }
}
