using Engine;

namespace WidgetKit;

public enum ClickRule
{
    None,
    /// <summary>Whenever the finger leaves the object it pressed.</summary>
    Always,
    /// <summary>Only when the finger hardly moved: for rows that are also dragged.</summary>
    UnlessDragged,
}

/// <summary>A finger, or the mouse, from press to release.</summary>
public sealed class KitTouch
{
    public int Finger;
    /// <summary>The object that got the press.</summary>
    public SceneObject? Pressed;
    /// <summary>What lies below the finger now; <see cref="KitCamera.FallThrough"/> over no widget.</summary>
    public SceneObject? Object;
    /// <summary>What the finger carries; mostly <see cref="Pressed"/>. Whoever hands a drag on writes it.</summary>
    public SceneObject? Dragged;
    /// <summary>Pixels from the bottom left.</summary>
    public Vector2 Position, LastPosition, Delta, TotalDelta;
    public ClickRule Click = ClickRule.Always;
    public float PressTime;
    /// <summary>It came down where the player had just clicked: what lies there now may have come with that click, and he hasn't seen it yet.</summary>
    public bool IsSecondClick { get; internal set; }

    /// <summary>The finger moved far enough to count as dragging.</summary>
    public bool IsDragging { get; internal set; }
    internal KitCamera? Camera;
    internal SceneObject? Over;
}
