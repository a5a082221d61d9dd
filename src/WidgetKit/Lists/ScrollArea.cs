using Engine;

namespace WidgetKit;

public enum Movement { Horizontal, Vertical, Free, Custom }
public enum DragEffect { None, Momentum, MomentumAndSpring }
public enum ShowBars { Always, WhenNeeded, WhileMoving }

/// <summary>
/// Moves a panel behind its clip region: by a finger, by the wheel, by bars. What it adds to the panel's position it takes
/// off the clip offset, so the region stays in place.
/// </summary>
public sealed partial class ScrollArea : Component
{
    Panel? panel;
    Bounds? bounds;
    bool pressed, dragged;

    public Movement Movement { get; set; } = Movement.Vertical;
    /// <summary>Shares of a drag for <see cref="Movement.Custom"/>.</summary>
    public Vector2 CustomMovement { get; set; } = new(1f, 0f);
    public DragEffect DragEffect { get; set; } = DragEffect.MomentumAndSpring;
    /// <summary>The content comes back when a drag has ended outside; lists write it while they are dragged.</summary>
    public bool RestrictWithinPanel { get; set; } = true;
    /// <summary>The content never leaves, not even during a drag.</summary>
    public bool ConstrainOnDrag { get; set; }
    /// <summary>Content that fits stays.</summary>
    public bool DisableDragIfFits { get; set; }
    public float MomentumAmount { get; set; } = 35f;
    public float DampenStrength { get; set; } = 9f;
    /// <summary>Units for one notch of the wheel.</summary>
    public float ScrollWheelStep { get; set; } = 60f;

    public ProgressBar? HorizontalBar { get; set; }
    public ProgressBar? VerticalBar { get; set; }
    public ShowBars ShowBars { get; set; } = ShowBars.WhenNeeded;
    /// <summary>Where content lies that is smaller than the region.</summary>
    public Pivot ContentPivot { get; set; } = Pivot.TopLeft;

    /// <summary>Speed of the content after a drag, in the world's units per sixtieth of a second.</summary>
    [NotCopied]
    public Vector3 Momentum { get; set; }
    /// <summary>The content is larger than the region.</summary>
    public bool ShouldMove { get; set; } = true;
    [NotCopied]
    public CentreOnChild? CentreOnChild { get; set; }

    /// <summary>What shows the content with a few objects, if anything does.</summary>
    [NotCopied]
    internal WrapList? List { get; set; }

    public Action? DragStarted, DragFinished, Stopped;

    public Panel Panel
    {
        get
        {
            if (panel == null) panel = Get<Panel>();
            return panel != null ? panel : throw new InvalidOperationException($"The scroll area {Name} needs a panel on its object.");
        }
    }

    public bool CanMoveHorizontally => Movement is Movement.Horizontal or Movement.Free || Movement == Movement.Custom && CustomMovement.x != 0f;
    public bool CanMoveVertically => Movement is Movement.Vertical or Movement.Free || Movement == Movement.Custom && CustomMovement.y != 0f;

    /// <summary>The box around the content, in the panel's space.</summary>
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

    /// <summary>The content changed: its box is measured again when it is needed.</summary>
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

    /// <summary>Back to the start: the content's corner given by <see cref="ContentPivot"/> lies in the region's.</summary>
    public void ResetPosition()
    {
        InvalidateBounds();
        var at = ContentPivot.Offset();
        SetDragAmount(at.x, 1f - at.y, false);
        SetDragAmount(at.x, 1f - at.y, true);
    }

    /// <summary>Shows the content at a share of its way, 0 for left and top.</summary>
    public void SetDragAmount(float x, float y, bool updateBars = true)
    {
        StopSpring();
        Momentum = default;
        var b = Bounds;
        if (b.Size.x <= 0f && b.Size.y <= 0f) return;
        var r = Panel.FinalClip;
        var soft = Panel.Clipping == Clipping.Clip ? Panel.ClipSoftness : default;
        float halfW = r.z * 0.5f - soft.x, halfH = r.w * 0.5f - soft.y;
        // The region's edge must come to lie between the two ends of the content.
        var left = Place(b.Min.x + halfW, b.Max.x - halfW, x, ContentPivot.Offset().x);
        var middle = Place(b.Max.y - halfH, b.Min.y + halfH, y, 1f - ContentPivot.Offset().y);
        var move = new Vector3(CanMoveHorizontally ? r.x - left : 0f, CanMoveVertically ? r.y - middle : 0f, 0f);
        Transform.LocalPosition += move;
        Panel.ClipOffset -= (Vector2)move;
        if (updateBars) UpdateBars();

        static float Place(float first, float last, float share, float pivot) =>
            // Too small to scroll: it rests by its pivot.
            (last - first) * (first <= last ? 1f : -1f) is var way && way < 0f ? first + (last - first) * pivot : first + (last - first) * share;
    }

    /// <summary>Brings content that left the region back; true when it had to move.</summary>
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
