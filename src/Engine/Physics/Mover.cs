namespace Engine;

/// <summary>
/// An upright capsule that makes a moving character clickable. It does not collide with anything, because characters are stopped by the navigation
/// grid instead.
/// </summary>
public sealed partial class Mover : Collider
{
    public float Radius { get; set { field = value; Reshaped(); } } = 0.5f;
    public float Height { get; set { field = value; Reshaped(); } } = 2f;
    public Vector3 Center { get; set { field = value; Reshaped(); } }
    public float StepOffset { get; set; } = 0.3f;
    public float SlopeLimit { get; set; } = 45f;

    Capsule Shape => Capsule.Of(Transform, Center, Radius, Height, 1, Quaternion.Identity);

    public override Bounds Bounds => Shape.Bounds;
    internal override bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal) => Shape.Raycast(ray, length, out distance, out normal);
    internal override Vector3 Nearest(Vector3 point) => Shape.Nearest(point);

    public void Move(Vector3 by) => Transform.Position += by;
}
