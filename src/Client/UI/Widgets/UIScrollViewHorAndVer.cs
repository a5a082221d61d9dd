using Engine;
using WidgetKit;

/// <summary>Scrolls an area horizontally or vertically when its items are dragged. The direction is chosen at the start of each drag.</summary>
public class UIScrollViewHorAndVer : DragToScroll
{
    const float Push = 0.13f;

    bool isDragStart;
    Vector2 dragDelta;

    /// <summary>The directions in which the area may move. If both values are the same, the drag decides.</summary>
    public bool isHorizontal, isVertical;

    /// <summary>The name that templates use for the area. Older templates use <see cref="draggablePanel"/>.</summary>
    public ScrollArea? scrollView { get => scrollArea; set => scrollArea = value; }
    public ScrollArea? draggablePanel { set => scrollArea = scrollArea != null ? scrollArea : value; }

    public void OnDragStart() => isDragStart = true;

    public override void OnDrag(Vector2 delta)
    {
        if (isDragStart && Area != null)
        {
            var down = isHorizontal == isVertical ? MathF.Abs(delta.x) <= MathF.Abs(delta.y) : isVertical;
            Area.Movement = down ? Movement.Vertical : Movement.Horizontal;
            isDragStart = false;
        }
        dragDelta = delta;
        base.OnDrag(delta);
    }

    public void OnDragEnd()
    {
        isDragStart = false;
        if (Area != null && Area.Movement == Movement.Horizontal) AdjustTween(dragDelta.x > 0f ? -180f : -100f);
    }

    /// <summary>Makes the area continue to the left or right, depending on which side of the threshold it is on.</summary>
    public void AdjustTween(float threshold)
    {
        if (Area == null) return;
        Area.Momentum = new Vector3(Area.Transform.LocalPosition.x > threshold ? Push : -Push, 0f, 0f);
        Area.ShouldMove = true;
    }
}
