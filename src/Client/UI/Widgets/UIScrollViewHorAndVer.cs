using Engine;
using WidgetKit;

/// <summary>On an item of an area that scrolls both ways: each drag decides for one of them when it begins.</summary>
public class UIScrollViewHorAndVer : DragToScroll
{
    const float Push = 0.13f;

    bool isDragStart;
    Vector2 dragDelta;

    /// <summary>Where the area may move; with neither it goes wherever the finger goes.</summary>
    public bool isHorizontal, isVertical;

    /// <summary>What templates call the area; older ones have the second name.</summary>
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

    /// <summary>Lets the area glide on to the side on which it lies.</summary>
    public void AdjustTween(float threshold)
    {
        if (Area == null) return;
        Area.Momentum = new Vector3(Area.Transform.LocalPosition.x > threshold ? Push : -Push, 0f, 0f);
        Area.ShouldMove = true;
    }
}
