namespace Engine;

/// <summary>
/// An upright capsule that walks; clicks on characters hit it. Its size follows changes at once. It passes through everything: the walk
/// grid is what stops characters.
/// </summary>
public sealed partial class Mover : Collider
{
    private Vector3 center;
    private float radius = 0.5f, height = 2f;

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Reshaped();
        }
    }

    public float Height
    {
        get => height;
        set
        {
            height = value;
            Reshaped();
        }
    }

    public Vector3 Center
    {
        get => center;
        set
        {
            center = value;
            Reshaped();
        }
    }

    public float StepOffset { get; set; } = 0.3f;
    public float SlopeLimit { get; set; } = 45f;

    private Capsule Shape => Capsule.Of(Transform, center, radius, height, 1, Quaternion.Identity);

    public override Bounds Bounds => Shape.Bounds;
    internal override bool Meets(in Ray ray, float length, out float distance, out Vector3 normal) => Shape.Meets(ray, length, out distance, out normal);
    internal override Vector3 Nearest(Vector3 point) => Shape.Nearest(point);

    public void Move(Vector3 by) => Transform.Position += by;
}
