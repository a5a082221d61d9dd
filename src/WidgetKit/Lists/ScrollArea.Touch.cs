using Engine;

namespace WidgetKit;

public sealed partial class ScrollArea
{
    bool showingBars;

    /// <summary>Called by whatever lies in the area and was touched.</summary>
    public void Press(bool down)
    {
        if (!ActiveAndEnabled) return;
        if (down)
        {
            pressed = true;
            dragged = false;
            Momentum = default;
            StopSpring();
            InvalidateBounds();
            ShouldMove = !DisableDragIfFits || !Fits();
            return;
        }
        if (!pressed) return;
        pressed = false;
        if (!dragged) return;
        dragged = false;
        if (RestrictWithinPanel && Panel.Clipping != Clipping.None) RestrictWithinBounds(DragEffect == DragEffect.None, CanMoveHorizontally, CanMoveVertically);
        DragFinished?.Invoke();
    }

    /// <summary>Follows the finger of the current event.</summary>
    public void Drag()
    {
        if (!ActiveAndEnabled || !ShouldMove || KitCamera.Current is not { } touch || KitCamera.CurrentCamera == null) return;
        if (!dragged)
        {
            dragged = pressed = true;
            DragStarted?.Invoke();
        }
        touch.Click = ClickRule.UnlessDragged;
        var camera = KitCamera.CurrentCamera.Camera;
        var offset = camera.ScreenToWorld(touch.Position) - camera.ScreenToWorld(touch.LastPosition);
        offset.z = 0f;
        offset = Movement switch
        {
            Movement.Horizontal => new Vector3(offset.x, 0f, 0f),
            Movement.Vertical => new Vector3(0f, offset.y, 0f),
            Movement.Custom => new Vector3(offset.x * CustomMovement.x, offset.y * CustomMovement.y, 0f),
            _ => offset,
        };
        if (DragEffect != DragEffect.None)
            Momentum = Vector3.Lerp(Momentum, Momentum + offset * (0.01f * MomentumAmount), 0.67f);
        // Outside its limits the content follows like a rubber band.
        if (DragEffect == DragEffect.MomentumAndSpring && RestrictWithinPanel && IsOutside())
        {
            offset *= 0.5f;
            Momentum *= 0.5f;
        }
        MoveAbsolute(offset);
        if (ConstrainOnDrag) RestrictWithinBounds(true, CanMoveHorizontally, CanMoveVertically);
    }

    /// <summary>By notches of the wheel.</summary>
    public void Scroll(float notches)
    {
        if (!ActiveAndEnabled || notches == 0f) return;
        StopSpring();
        InvalidateBounds();
        if (Fits()) return;
        var by = ScrollWheelStep * notches;
        MoveRelative(CanMoveVertically ? new Vector3(0f, -by, 0f) : new Vector3(by, 0f, 0f));
        RestrictWithinBounds(true, CanMoveHorizontally, CanMoveVertically);
    }

    public override void OnStart()
    {
        Listen(HorizontalBar);
        Listen(VerticalBar);
        UpdateBars();
    }

    /// <summary>A window that closes below the finger hears of no release.</summary>
    public override void OnDisabled()
    {
        if (!Object.ActiveInTree) pressed = dragged = false;
    }

    public override void OnFrame()
    {
        var delta = Clock.UnscaledDelta;
        if (pressed)
        {
            // A finger that rests takes the speed away.
            var held = Momentum;
            Spring.Dampen(ref held, DampenStrength, delta);
            Momentum = held;
        }
        else if (Momentum.LengthSquared > 1e-8f)
        {
            var speed = Momentum;
            MoveAbsolute(Spring.Dampen(ref speed, DampenStrength, delta));
            Momentum = speed;
            if (RestrictWithinPanel && Panel.Clipping != Clipping.None) StopOutside();
            if (Momentum.LengthSquared <= 1e-8f)
            {
                Momentum = default;
                Stopped?.Invoke();
            }
        }
        FadeBars(delta);
    }

    /// <summary>Content that flew out of its limits turns back.</summary>
    void StopOutside()
    {
        if (CentreOnChild != null && CentreOnChild.ActiveAndEnabled) return;
        if (!IsOutside()) return;
        Momentum *= 0.5f;
        if (Momentum.Length < 0.02f && RestrictWithinBounds(false, CanMoveHorizontally, CanMoveVertically)) Momentum = default;
    }

    bool IsOutside()
    {
        var b = Bounds;
        var offset = Panel.OffsetToShow(b.Min, b.Max);
        return CanMoveHorizontally && MathF.Abs(offset.x) > 0.5f || CanMoveVertically && MathF.Abs(offset.y) > 0.5f;
    }

    bool Fits()
    {
        if (Panel.Clipping == Clipping.None) return true;
        var size = Bounds.Size;
        var r = Panel.FinalClip;
        return (!CanMoveHorizontally || size.x <= r.z + 0.5f) && (!CanMoveVertically || size.y <= r.w + 0.5f);
    }

    void Listen(ProgressBar? bar)
    {
        if (bar == null) return;
        bar.onChange.Add(OnBarMoved);
        bar.Alpha = ShowBars == ShowBars.Always || !Fits() && ShowBars != ShowBars.WhileMoving ? 1f : 0f;
    }

    void OnBarMoved()
    {
        if (showingBars) return;
        InvalidateBounds();
        SetDragAmount(HorizontalBar != null ? HorizontalBar.Value : 0f, VerticalBar != null ? VerticalBar.Value : 0f, false);
    }

    /// <summary>Shows on the bars where the content stands.</summary>
    public void UpdateBars()
    {
        if (HorizontalBar == null && VerticalBar == null) return;
        var b = Bounds;
        var r = Panel.FinalClip;
        showingBars = true;
        Show(HorizontalBar, r.x - r.z * 0.5f - b.Min.x, b.Size.x, r.z);
        Show(VerticalBar, b.Max.y - (r.y + r.w * 0.5f), b.Size.y, r.w);
        showingBars = false;

        static void Show(ProgressBar? bar, float hidden, float content, float view)
        {
            if (bar == null) return;
            var room = content - view;
            bar.Value = room > 0f ? Maths.Clamp01(hidden / room) : 0f;
            if (bar is ScrollBar scroll) scroll.BarSize = content > 0f ? view / content : 1f;
        }
    }

    void FadeBars(float delta)
    {
        if (ShowBars == ShowBars.Always || HorizontalBar == null && VerticalBar == null) return;
        var wanted = ShowBars == ShowBars.WhenNeeded ? !Fits() : pressed || Momentum.LengthSquared > 1e-8f;
        Fade(HorizontalBar);
        Fade(VerticalBar);

        void Fade(ProgressBar? bar)
        {
            if (bar == null) return;
            var alpha = bar.Alpha;
            var next = Maths.MoveTowards(alpha, wanted ? 1f : 0f, delta * (wanted ? 6f : 3f));
            if (next != alpha) bar.Alpha = next;
        }
    }
}

/// <summary>On something that lies in a scroll area: hands its drags and the wheel on.</summary>
public class DragToScroll : Component
{
    ScrollArea? found;

    /// <summary>The one above when absent.</summary>
    public ScrollArea? scrollArea;

    public ScrollArea? Area
    {
        get
        {
            if (scrollArea != null) return scrollArea;
            if (found == null || !Transform.IsBelow(found.Transform)) found = GetInParents<ScrollArea>();
            return found;
        }
    }

    public virtual void OnPress(bool down)
    {
        if (!ActiveAndEnabled || Area == null) return;
        if (down && KitCamera.Current is { } touch) touch.Click = ClickRule.UnlessDragged;
        Area.Press(down);
    }

    public virtual void OnDrag(Vector2 delta)
    {
        if (ActiveAndEnabled && Area != null) Area.Drag();
    }

    public virtual void OnScroll(float notches)
    {
        if (ActiveAndEnabled && Area != null) Area.Scroll(notches);
    }
}

/// <summary>Behind the content of a scroll area: wheel and fingers move it from the gaps too. It stays with what one sees of the area.</summary>
public sealed class ScrollGround : DragToScroll
{
    public override void OnFrame()
    {
        if (Area == null || !Get<BoxCollider>().Lives(out var box)) return;
        var seen = Area.Panel.FinalClip;
        Vector3 centre = new(seen.x, seen.y, 0f), size = new(seen.z, seen.w, 0f);
        if (box.Center != centre) box.Center = centre;
        if (box.Size != size) box.Size = size;
    }
}
