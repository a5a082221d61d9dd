/*
 * Maps events that KitCamera sends by method name to bound handler lists, so renaming one of these
 * methods would cut off its event.
 */
using Engine;

namespace WidgetKit;

/// <summary>Runs the handlers bound to an object's basic events.</summary>
public sealed class EventTrigger : Component
{
    public List<EventBinding> onClick = [], onDoubleClick = [], onPress = [], onRelease = [], onHoverOver = [], onHoverOut = [], onSelect = [], onDeselect = [];

    public static EventTrigger? Current { get; private set; }

    public void OnClick() => Run(onClick);
    public void OnDoubleClick() => Run(onDoubleClick);
    public void OnPress(bool down) => Run(down ? onPress : onRelease);
    public void OnHover(bool over) => Run(over ? onHoverOver : onHoverOut);
    public void OnSelect(bool on) => Run(on ? onSelect : onDeselect);

    public void Run(List<EventBinding> list)
    {
        // A handler can set off another trigger, so the previous value is put back for the
        // handlers still running outside.
        var outer = Current;
        Current = this;
        Bindings.Run(list);
        Current = outer;
    }
}
