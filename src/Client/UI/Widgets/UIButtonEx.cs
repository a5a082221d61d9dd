/*
 * Passes presses and drags to the base button if IsMeant agrees, but invokes the callbacks for any
 * current touch, even while the button is disabled.
 */
using Engine;
using WidgetKit;

/// <summary>A button that also reports presses and drags to callbacks.</summary>
public class UIButtonEx : Button
{
    public delegate void OnPressDelegate(bool pressed);
    public delegate void OnDragDelegate(Vector2 delta);

    public OnPressDelegate? OnPressDelegateFun;
    public OnDragDelegate? OnDragDelegateFun;

    public override void OnPress(bool down)
    {
        if (KitCamera.Current is not { } touch) return;
        if (IsMeant(touch)) base.OnPress(down);
        OnPressDelegateFun?.Invoke(down);
    }

    public override void OnDragOver(SceneObject dragged)
    {
        if (KitCamera.Current is not { } touch) return;
        if (IsMeant(touch)) base.OnDragOver(dragged);
        // The callback learns of the drag but not its distance, as the delta is zero.
        OnDragDelegateFun?.Invoke(Vector2.Zero);
    }

    bool IsMeant(KitTouch touch) => Enabled && (DragHighlight || touch.Pressed == Object);
}
