using Engine;

/// <summary>
/// A recycling grid: whole rows change sides. Limits are indices of entries, as in a plain list. An area that scrolls sideways
/// has all its objects in one row.
/// </summary>
public class UIMultiRowWrapContent : UIWrapContentEx
{
    /// <summary>Objects in each row.</summary>
    public int RowNum = 4;
    public int itemWidth = 100, itemHeight = 100;

    int PerLine => IsHorizontal ? 1 : Math.Max(1, RowNum);

    protected override int LineSize => IsHorizontal ? itemWidth : itemHeight;
    protected override int LineCount => (Items.Count + PerLine - 1) / PerLine;
    protected override bool Holds(int line) => IsEndless || line >= LowestIndex / PerLine && line <= HighestIndex / PerLine;

    /// <summary>Takes the children as they follow each other: in a grid their places don't tell their order.</summary>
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

    /// <summary>Entries count from 0 along the rows, whichever way the rows run.</summary>
    protected override void UpdateItem(Transform item, int index)
    {
        var p = item.LocalPosition;
        LastRealIndex = Line(p.x, itemWidth) + Line(p.y, itemHeight) * PerLine;
        OnItem?.Invoke(item.Object, index, LastRealIndex);

        static int Line(float at, int size) => size > 0 ? Math.Abs(Maths.Nearest(at / size)) : 0;
    }
}
