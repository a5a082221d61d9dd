using Engine;

namespace WidgetKit;

/// <summary>Turns a model so that it follows the pointer with its eyes, within limits.</summary>
public sealed class PointerGaze : Component
{
    Quaternion rest;

    /// <summary>This object when absent.</summary>
    public Transform? target;
    /// <summary>Degrees to each side, and up and down, at the edges of the view.</summary>
    public Vector2 range = new(35f, 15f);
    public float speed = 6f;

    Transform Turned => target != null ? target : Transform;

    public override void OnStart() => rest = Turned.LocalRotation;

    public override void OnFrame()
    {
        var pointer = InputState.Pointer;
        float x = pointer.x / GameWindow.Width * 2f - 1f, y = pointer.y / GameWindow.Height * 2f - 1f;
        var wanted = rest * Quaternion.FromEuler(new Vector3(-Maths.Clamp(y, -1f, 1f) * range.y, -Maths.Clamp(x, -1f, 1f) * range.x, 0f));
        Turned.LocalRotation = Quaternion.Slerp(Turned.LocalRotation, wanted, Spring.Share(speed, Clock.UnscaledDelta));
    }
}
