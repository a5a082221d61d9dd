namespace Engine;

/// <summary>A shape that rays and movers meet.</summary>
public abstract class Collider : Component
{
    public abstract Bounds Bounds { get; }
    public bool IsTrigger { get; set; }
}
