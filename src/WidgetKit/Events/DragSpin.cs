using Engine;

namespace WidgetKit;

/// <summary>Rotates an object around its vertical axis when the player drags across the object with this component.</summary>
public sealed class DragSpin : Component
{
    /// <summary>The object to rotate. By default, this is the same object.</summary>
    public Transform? target;
    /// <summary>The speed in degrees per pixel.</summary>
    public float speed = 0.5f;

    public void OnDrag(Vector2 delta)
    {
        if (!Enabled) return;
        var t = target != null ? target : Transform;
        t.LocalRotation = Quaternion.FromEuler(new Vector3(0f, -speed * delta.x, 0f)) * t.LocalRotation;
    }
}
