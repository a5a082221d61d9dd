using Engine;
using WidgetKit;

/// <summary>An area where the player can drag the skill wheel. Each drag turns it once.</summary>
public sealed class WheelDrag : Component
{
    bool turned;

    public Turntable wheel = null!;

    public void OnDragStart()
    {
        turned = false;
        // Dragging back over the turn button must not count as a click.
        KitCamera.Current!.Click = ClickRule.UnlessDragged;
    }

    public void OnDrag(Vector2 delta)
    {
        if (!turned) turned = wheel.Drag(KitCamera.Current!.TotalDelta);
    }
}
