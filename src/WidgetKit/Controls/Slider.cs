/*
 * Turns presses, drags and arrow keys into changes of the inherited Value. KitCamera calls
 * OnPress, OnDrag and OnKey by name, and OnStart forwards presses and drags from a separate thumb
 * object. Both pointer paths end in FollowFinger, which depends on the camera and position that
 * KitCamera sets for the current event. ScrollBar keeps this input but draws a foreground sized by
 * BarSize.
 */
using Engine;

namespace WidgetKit;

/// <summary>A bar whose value the player can change.</summary>
public class Slider : ProgressBar
{
    public List<EventBinding> onDragFinished = [];
    /// <summary>Called when a drag has finished, before the bound handlers.</summary>
    public Action? DragFinished;

    public override void OnStart()
    {
        base.OnStart();
        // A thumb on this same object needs no forwarding, because its events already reach
        // OnPress and OnDrag by name.
        if (thumb == null || thumb.Object == Object || thumb.Object.Get<Collider>() == null) return;
        var listener = ObjectListener.On(thumb.Object);
        listener.Pressed += (_, down) => OnPress(down);
        listener.Dragged += (_, delta) => OnDrag(delta);
    }

    public virtual void OnPress(bool down)
    {
        if (!Enabled) return;
        if (down)
        {
            FollowFinger();
            return;
        }
        DragFinished?.Invoke();
        Bindings.Run(onDragFinished);
    }

    public virtual void OnDrag(Vector2 delta)
    {
        if (Enabled) FollowFinger();
    }

    public virtual void OnKey(int key)
    {
        if (!Enabled) return;
        // 5 steps have 4 gaps, so a key moves by 0.25. With 0 or 1 steps, 0.125 avoids a division
        // by zero.
        var step = numberOfSteps > 1 ? 1f / (numberOfSteps - 1) : 0.125f;
        if (key == (IsHorizontal ? Keys.Left : Keys.Down)) Value -= step;
        else if (key == (IsHorizontal ? Keys.Right : Keys.Up)) Value += step;
    }

    void FollowFinger()
    {
        var frame = background != null ? background : foreground;
        var camera = KitCamera.CurrentCamera;
        if (frame == null || camera == null) return;
        var world = camera.Camera.ScreenToWorld(KitCamera.LastPosition);
        var local = frame.Transform.ToLocal(world);
        var e = frame.LocalEdges;
        // With edges at -100 and 100, a local x of 50 gives 150 / 200 = 0.75, or 0.25 when
        // inverted. The minimum of 1 keeps an empty frame from dividing by zero.
        var along = IsHorizontal ? (local.x - e.x) / MathF.Max(1f, e.z - e.x) : (local.y - e.y) / MathF.Max(1f, e.w - e.y);
        Value = IsInverted ? 1f - along : along;
    }
}

/// <summary>A slider whose thumb shows how much of the content is visible.</summary>
public class ScrollBar : Slider
{
    float size = 1f;

    /// <summary>Gets or sets the visible share of the content, from 0 to 1.</summary>
    public float BarSize
    {
        get => size;
        set
        {
            value = Maths.Clamp01(value);
            if (size == value) return;
            size = value;
            Show();
        }
    }

    public override void Show()
    {
        if (foreground == null || background == null)
        {
            base.Show();
            return;
        }
        var b = background.LocalEdges;
        var room = IsHorizontal ? b.z - b.x : b.w - b.y;
        // In a room of 200, size 0.05 gives 10, which is raised to 24. A room below 24 limits that
        // minimum, so the bar never outgrows it.
        var length = MathF.Max(room * size, MathF.Min(room, 24f));
        var along = IsInverted ? 1f - Value : Value;
        var from = (room - length) * along;
        var offset = foreground.Pivot.Offset();
        var p = foreground.Transform.LocalPosition;
        if (IsHorizontal)
        {
            foreground.Width = Maths.Nearest(length);
            foreground.Transform.LocalPosition = new Vector3(b.x + from + length * offset.x, p.y, p.z);
        }
        else
        {
            foreground.Height = Maths.Nearest(length);
            foreground.Transform.LocalPosition = new Vector3(p.x, b.y + from + length * offset.y, p.z);
        }
    }
}
