using Engine;
using WidgetKit;

/// <summary>Stands where a finger may take hold of the skill wheel. One drag turns it once.</summary>
public sealed class WheelDrag : Component
{
    bool turned;

    public Turntable wheel = null!;

    public void OnDragStart()
    {
        turned = false;
        // The way back over the turn button isn't meant as a click.
        KitCamera.Current!.Click = ClickRule.UnlessDragged;
    }

    public void OnDrag(Vector2 delta)
    {
        if (!turned) turned = wheel.Drag(KitCamera.Current!.TotalDelta);
    }
}
