using Engine;

namespace WidgetKit;

public enum ClickRule
{
    None,
    /// <summary>The pressed object is clicked when the finger is lifted over it.</summary>
    Always,
    /// <summary>Like <see cref="Always"/>, but not after dragging. Used for rows of scrolling lists.</summary>
    UnlessDragged,
}

/// <summary>A finger or the mouse, from press to release.</summary>
public sealed class KitTouch
{
    public int Finger;
    /// <summary>The object that was pressed.</summary>
    public SceneObject? Pressed;
    /// <summary>The object under the finger, or <see cref="KitCamera.FallThrough"/> if there is no widget.</summary>
    public SceneObject? Object;
    /// <summary>The object being dragged. This is usually <see cref="Pressed"/>, but handlers can redirect the drag to another object.</summary>
    public SceneObject? Dragged;
    /// <summary>In pixels from the bottom left.</summary>
    public Vector2 Position, LastPosition, Delta, TotalDelta;
    public ClickRule Click = ClickRule.Always;
    public float PressTime;
    /// <summary>
    /// Whether the touch began soon after a click in the same place. The object there may have appeared after that click, before the player could see
    /// it.
    /// </summary>
    public bool IsSecondClick { get; internal set; }

    /// <summary>Whether the finger has moved far enough to count as dragging.</summary>
    public bool IsDragging { get; internal set; }
    internal KitCamera? Camera;
    internal SceneObject? Over;
}
