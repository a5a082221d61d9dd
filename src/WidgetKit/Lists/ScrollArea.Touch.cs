/*
 * Turns touches, wheel notches and scroll bar changes into movement of the content, and shows the
 * result on the bars. A touch runs through Press(true), Drag for its movements and Press(false),
 * while pressed and dragged record how far it has come. Drag builds up Momentum, which OnFrame
 * uses up after the release, bringing the content back if it has left its limits. DragToScroll
 * forwards the events of objects inside the area, and ScrollGround does so for the gaps between
 * them.
 */
using Engine;

namespace WidgetKit;

public sealed partial class ScrollArea
{
    bool showingBars;

    /// <summary>Handles a press or release on anything inside the area.</summary>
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
            // Drag checks this result, which is worked out at the press. Fits reads Bounds, so the
            // cached value has to be dropped first.
            ShouldMove = !DisableDragIfFits || !Fits();
            return;
        }
        if (!pressed) return;
        pressed = false;
        // A press that never became a drag ends here, so DragFinished only follows a DragStarted.
        if (!dragged) return;
        dragged = false;
        if (RestrictWithinPanel && Panel.Clipping != Clipping.None) RestrictWithinBounds(DragEffect == DragEffect.None, CanMoveHorizontally, CanMoveVertically);
        DragFinished?.Invoke();
    }

    /// <summary>Moves the content with the finger of the current event.</summary>
    public void Drag()
    {
        if (!ActiveAndEnabled || !ShouldMove || KitCamera.Current is not { } touch || KitCamera.CurrentCamera == null) return;
        if (!dragged)
        {
            // Sets pressed too, because a drag can arrive without a press here, and its release
            // would otherwise be ignored.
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
        // Each event adds 0.67 * 0.01 * MomentumAmount of the offset, which is about 0.23 of it at
        // the default amount of 35.
        if (DragEffect != DragEffect.None)
            Momentum = Vector3.Lerp(Momentum, Momentum + offset * (0.01f * MomentumAmount), 0.67f);
        // Beyond its limits, the content only moves half as far.
        if (DragEffect == DragEffect.MomentumAndSpring && RestrictWithinPanel && IsOutside())
        {
            offset *= 0.5f;
            Momentum *= 0.5f;
        }
        MoveAbsolute(offset);
        // If this has to correct the position, it also clears Momentum, so the content does not
        // push against its limit after the release.
        if (ConstrainOnDrag) RestrictWithinBounds(true, CanMoveHorizontally, CanMoveVertically);
    }

    /// <summary>Scrolls by notches of the mouse wheel.</summary>
    public void Scroll(float notches)
    {
        if (!ActiveAndEnabled || notches == 0f) return;
        StopSpring();
        InvalidateBounds();
        if (Fits()) return;
        var by = ScrollWheelStep * notches;
        // A positive notch moves content down, by 60 units at the default step. An area that moves
        // in both directions scrolls vertically.
        MoveRelative(CanMoveVertically ? new Vector3(0f, -by, 0f) : new Vector3(by, 0f, 0f));
        RestrictWithinBounds(true, CanMoveHorizontally, CanMoveVertically);
    }

    public override void OnStart()
    {
        Listen(HorizontalBar);
        Listen(VerticalBar);
        UpdateBars();
    }

    /// <summary>Resets the touch. A window that closes under a finger receives no release event.</summary>
    public override void OnDisabled()
    {
        if (!Object.ActiveInTree) pressed = dragged = false;
    }

    public override void OnFrame()
    {
        var delta = Clock.UnscaledDelta;
        if (pressed)
        {
            // A finger that rests on the list slows it down.
            var held = Momentum;
            // The returned movement is dropped because Drag moves the content during a touch. Only
            // the loss of speed is kept.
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

    /// <summary>Slows down content that has moved beyond its limits and then moves it back.</summary>
    void StopOutside()
    {
        // An active CentreOnChild chooses where the content comes to rest, so a pull towards the
        // limits would interfere with it.
        if (CentreOnChild != null && CentreOnChild.ActiveAndEnabled) return;
        if (!IsOutside()) return;
        Momentum *= 0.5f;
        // Waits until the content is nearly still. Clearing Momentum leaves the rest to the
        // spring, and OnFrame raises Stopped in the same frame, even if that spring is still
        // running.
        if (Momentum.Length < 0.02f && RestrictWithinBounds(false, CanMoveHorizontally, CanMoveVertically)) Momentum = default;
    }

    /// <summary>
    /// OffsetToShow gives the movement that would bring the content back. Up to half a unit is
    /// tolerated, and directions that cannot scroll are ignored.
    /// </summary>
    bool IsOutside()
    {
        var b = Bounds;
        var offset = Panel.OffsetToShow(b.Min, b.Max);
        return CanMoveHorizontally && MathF.Abs(offset.x) > 0.5f || CanMoveVertically && MathF.Abs(offset.y) > 0.5f;
    }

    /// <summary>
    /// Content of a panel without clipping counts as fitting, so the wheel does not move it.
    /// </summary>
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
        // FadeBars skips ShowBars.Always, so the alpha of 1 set here stays in that mode.
        bar.Alpha = ShowBars == ShowBars.Always || !Fits() && ShowBars != ShowBars.WhileMoving ? 1f : 0f;
    }

    void OnBarMoved()
    {
        // UpdateBars is writing the bars itself. Passing that change on to SetDragAmount would
        // stop the spring and clear Momentum in the middle of a movement.
        if (showingBars) return;
        InvalidateBounds();
        SetDragAmount(HorizontalBar != null ? HorizontalBar.Value : 0f, VerticalBar != null ? VerticalBar.Value : 0f, false);
    }

    /// <summary>Updates the scroll bars to match the position of the content.</summary>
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
            // With 1000 units of content, a view of 400 and 150 hidden before it, the value is 150
            // / 600 = 0.25 and the bar size 0.4. Content that fits gives 0, which also avoids
            // dividing by zero.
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
            // Fading in takes a sixth of a second and fading out a third.
            var next = Maths.MoveTowards(alpha, wanted ? 1f : 0f, delta * (wanted ? 6f : 3f));
            if (next != alpha) bar.Alpha = next;
        }
    }
}

/// <summary>Passes the drags and wheel events of an object to the scroll area around it.</summary>
public class DragToScroll : Component
{
    ScrollArea? found;

    /// <summary>The scroll area to use. By default, this is the nearest one above.</summary>
    public ScrollArea? scrollArea;

    public ScrollArea? Area
    {
        get
        {
            if (scrollArea != null) return scrollArea;
            // Searches again once this object has been moved out of the area that was found
            // before.
            if (found == null || !Transform.IsBelow(found.Transform)) found = GetInParents<ScrollArea>();
            return found;
        }
    }

    public virtual void OnPress(bool down)
    {
        if (!ActiveAndEnabled || Area == null) return;
        // Set at the press, so that a row is still clicked by a tap but not after a drag.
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

/// <summary>
/// The background of a scroll area, which lets players drag and scroll in the gaps between its contents. It always covers the visible region.
/// </summary>
public sealed class ScrollGround : DragToScroll
{
    /// <summary>
    /// Scrolling shifts the clip region within the panel's space, so the collider has to follow it.
    /// The region's numbers are used as they are, which requires this object to share the panel's
    /// origin and scale.
    /// </summary>
    public override void OnFrame()
    {
        if (Area == null || !Get<BoxCollider>().Lives(out var box)) return;
        var seen = Area.Panel.FinalClip;
        Vector3 centre = new(seen.x, seen.y, 0f), size = new(seen.z, seen.w, 0f);
        if (box.Center != centre) box.Center = centre;
        if (box.Size != size) box.Size = size;
    }
}
