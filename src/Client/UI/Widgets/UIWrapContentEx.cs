using Engine;
using WidgetKit;

/// <summary>A list that reuses its items. Scripts can scroll it to an entry and refresh it in place.</summary>
public class UIWrapContentEx : WrapList
{
    /// <summary>Refreshes all items in place, including hidden ones.</summary>
    public void UpdateData()
    {
        for (var i = 0; i < Transform.ChildCount; i++) UpdateItem(Transform.Child(i), i);
    }

    public void SetScrollPositionIndex(int index) => SetScrollPosition(index * ItemSize);

    /// <summary>Scrolls to a position, measured from the start of the list.</summary>
    public void SetScrollPosition(float offset)
    {
        if (Area == null) return;
        var from = Area.Transform.LocalPosition;
        var way = StartPosition - (IsHorizontal ? new Vector3(offset, 0f, 0f) : new Vector3(0f, offset, 0f)) - from;
        if (way.LengthSquared > 1f)
        {
            Area.Enabled = false;
            Area.StopSpring();
            // MoveRelative calls WrapContent once, which shifts the items by one span. The loop shifts them by the remaining spans.
            Area.MoveRelative(way);
            float span = LineSize * LineCount;
            for (var spans = span > 0f ? Math.Abs(Maths.Nearest((IsHorizontal ? way.x : way.y) / span)) : 0; spans > 1; spans--) WrapContent();
        }
        WrapContent();
        Area.Enabled = true;
    }
}

/// <summary>A list that reuses its items and always returns to the bounds of its panel.</summary>
public class UIWrapContentEx2 : WrapList
{
    public override void WrapContent()
    {
        base.WrapContent();
        if (Area != null) Area.RestrictWithinPanel = true;
    }
}
