using Engine;

namespace WidgetKit;

/// <summary>Dragging over this object turns another one about the vertical axis.</summary>
public sealed class DragSpin : Component
{
    /// <summary>This object when absent.</summary>
    public Transform? target;
    /// <summary>Degrees per pixel.</summary>
    public float speed = 0.5f;

    public void OnDrag(Vector2 delta)
    {
        if (!Enabled) return;
        var t = target != null ? target : Transform;
        t.LocalRotation = Quaternion.FromEuler(new Vector3(0f, -speed * delta.x, 0f)) * t.LocalRotation;
    }
}
