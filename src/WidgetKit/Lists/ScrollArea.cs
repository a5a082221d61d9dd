using Engine;

namespace WidgetKit;

public enum Movement { Horizontal, Vertical, Free, Custom }
public enum DragEffect { None, Momentum, MomentumAndSpring }
public enum ShowBars { Always, WhenNeeded, WhileMoving }

/// <summary>
/// Scrolls the contents of a panel by dragging, with the mouse wheel or with scroll bars. Any change to the panel's position is subtracted from its
/// clip offset, so the visible region stays in place.
/// </summary>
public sealed partial class ScrollArea : Component
{
    Panel? panel;
    Bounds? bounds;
    bool pressed, dragged;

    public Movement Movement { get; set; } = Movement.Vertical;
    /// <summary>Gets or sets the share of a drag to apply in each direction, for <see cref="Movement.Custom"/>.</summary>
    public Vector2 CustomMovement { get; set; } = new(1f, 0f);
    public DragEffect DragEffect { get; set; } = DragEffect.MomentumAndSpring;
    /// <summary>Whether content that was dragged beyond its limits moves back afterwards. Lists change this while they are scrolling.</summary>
    public bool RestrictWithinPanel { get; set; } = true;
    /// <summary>Whether content can never leave the region, not even during a drag.</summary>
    public bool ConstrainOnDrag { get; set; }
    /// <summary>Whether to prevent dragging if the content fits inside the region.</summary>
    public bool DisableDragIfFits { get; set; }
    public float MomentumAmount { get; set; } = 35f;
    public float DampenStrength { get; set; } = 9f;
    /// <summary>Gets or sets how many units one notch of the mouse wheel scrolls.</summary>
    public float ScrollWheelStep { get; set; } = 60f;

    public ProgressBar? HorizontalBar { get; set; }
    public ProgressBar? VerticalBar { get; set; }
    public ShowBars ShowBars { get; set; } = ShowBars.WhenNeeded;
    /// <summary>Gets or sets the alignment of content that is smaller than the region.</summary>
    public Pivot ContentPivot { get; set; } = Pivot.TopLeft;

    /// <summary>Gets or sets the speed of the content after a drag, in world units per sixtieth of a second.</summary>
    [NotCopied]
    public Vector3 Momentum { get; set; }
    /// <summary>Whether the current touch can move the content.</summary>
    public bool ShouldMove { get; set; } = true;
    [NotCopied]
    public CentreOnChild? CentreOnChild { get; set; }

    /// <summary>Gets or sets the list that shows the content with a few reused objects, or null.</summary>
    [NotCopied]
    internal WrapList? List { get; set; }

    public Action? DragStarted, DragFinished, Stopped;

    public Panel Panel
    {
        get
        {
            if (panel == null) panel = Get<Panel>();
            return panel != null ? panel : throw new InvalidOperationException($"The scroll area {Name} has no panel on the same object.");
        }
    }

    public bool CanMoveHorizontally => Movement is Movement.Horizontal or Movement.Free || Movement == Movement.Custom && CustomMovement.x != 0f;
    public bool CanMoveVertically => Movement is Movement.Vertical or Movement.Free || Movement == Movement.Custom && CustomMovement.y != 0f;

    /// <summary>Gets the bounds of the content, in the panel's space.</summary>
    public Bounds Bounds
    {
        get
        {
            if (bounds is { } known) return known;
            var box = Widget.BoundsOf(Transform, Transform);
            if (List.Lives(out var list)) list.IncludeCulled(ref box);
            bounds = box;
            return box;
        }
    }

    /// <summary>Recalculates the bounds when they are next needed. Call this after the content has changed.</summary>
    public void InvalidateBounds() => bounds = null;

    public void MoveRelative(Vector3 by)
    {
        if (by.x == 0f && by.y == 0f) return;
        Transform.LocalPosition += by;
        Panel.ClipOffset -= (Vector2)by;
        UpdateBars();
    }

    public void MoveAbsolute(Vector3 by)
    {
        var parent = Transform.Parent;
        if (parent == null)
        {
            MoveRelative(by);
            return;
        }
        var toLocal = parent.World.Inverse;
        MoveRelative(toLocal.Direction(by));
    }

    public void StopSpring() => Spring.Stop(Object);

    /// <summary>Scrolls back to the start, as defined by <see cref="ContentPivot"/>.</summary>
    public void ResetPosition()
    {
        InvalidateBounds();
        var at = ContentPivot.Offset();
        SetDragAmount(at.x, 1f - at.y, false);
        SetDragAmount(at.x, 1f - at.y, true);
    }

    /// <summary>Scrolls to a relative position, from 0 (left or top) to 1 (right or bottom).</summary>
    public void SetDragAmount(float x, float y, bool updateBars = true)
    {
        StopSpring();
        Momentum = default;
        var b = Bounds;
        if (b.Size.x <= 0f && b.Size.y <= 0f) return;
        var r = Panel.FinalClip;
        var soft = Panel.Clipping == Clipping.Clip ? Panel.ClipSoftness : default;
        float halfW = r.z * 0.5f - soft.x, halfH = r.w * 0.5f - soft.y;
        // The first two arguments are the limits for the centre of the region.
        var left = Place(b.Min.x + halfW, b.Max.x - halfW, x, ContentPivot.Offset().x);
        var middle = Place(b.Max.y - halfH, b.Min.y + halfH, y, 1f - ContentPivot.Offset().y);
        var move = new Vector3(CanMoveHorizontally ? r.x - left : 0f, CanMoveVertically ? r.y - middle : 0f, 0f);
        Transform.LocalPosition += move;
        Panel.ClipOffset -= (Vector2)move;
        if (updateBars) UpdateBars();

        static float Place(float first, float last, float share, float pivot) =>
            // Content that is too small to scroll is aligned by its pivot.
            (last - first) * (first <= last ? 1f : -1f) is var way && way < 0f ? first + (last - first) * pivot : first + (last - first) * share;
    }

    /// <summary>Moves content back if it has left the region. Returns whether that was necessary.</summary>
    public bool RestrictWithinBounds(bool instantly, bool horizontal = true, bool vertical = true)
    {
        if (Panel.Clipping == Clipping.None) return false;
        var b = Bounds;
        var offset = Panel.OffsetToShow(b.Min, b.Max);
        if (!horizontal) offset.x = 0f;
        if (!vertical) offset.y = 0f;
        if (offset.LengthSquared < 0.01f) return false;
        if (!instantly && DragEffect == DragEffect.MomentumAndSpring)
        {
            var to = Transform.LocalPosition + (Vector3)offset;
            Spring.Begin(Object, new Vector3(Maths.Nearest(to.x), Maths.Nearest(to.y), to.z), 13f);
        }
        else
        {
            MoveRelative(offset);
            Momentum = default;
        }
        return true;
    }
}
