namespace Engine;

/// <summary>A shape that can be hit by rays. Changes to its position or size take effect immediately.</summary>
public abstract class Collider : Component
{
    /// <summary>The index in <see cref="ColliderTree"/>, or -1.</summary>
    internal int Leaf = -1;
    /// <summary>Whether the collider's box in the tree must be updated.</summary>
    internal bool Moved;

    public abstract Bounds Bounds { get; }
    /// <summary>Whether this collider only reports the objects that enter and leave it. Rays still hit it.</summary>
    public bool IsTrigger { get; set; }

    public override void OnEnabled()
    {
        Transform.Watch(this);
        ColliderTree.Add(this);
    }

    public override void OnDisabled()
    {
        ColliderTree.Remove(this);
        Transform.Unwatch(this);
    }

    /// <summary>Finds the point where a ray enters the shape. A ray that begins inside does not hit it.</summary>
    internal abstract bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal);

    /// <summary>Returns the closest point of the shape, or the given point if it is inside.</summary>
    internal abstract Vector3 Nearest(Vector3 point);

    private protected void Reshaped() => ColliderTree.MarkMoved(this);
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set { field = value; Reshaped(); } }
    public Vector3 Size { get; set { field = value; Reshaped(); } } = Vector3.One;

    public override Bounds Bounds => new Bounds(Center, Size).Transformed(Transform.World);

    internal override bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal) =>
        Shapes.RaycastBox(ray, Transform.ToWorld(Center), HalfSize, Transform.Rotation, length, out distance, out normal);

    internal override Vector3 Nearest(Vector3 point)
    {
        var turn = Transform.Rotation;
        Vector3 middle = Transform.ToWorld(Center), half = HalfSize, local = turn.Inverse * (point - middle);
        return middle + turn * new Vector3(Maths.Clamp(local.x, -half.x, half.x), Maths.Clamp(local.y, -half.y, half.y), Maths.Clamp(local.z, -half.z, half.z));
    }

    Vector3 HalfSize
    {
        get
        {
            var scale = Transform.WorldScale;
            return new Vector3(MathF.Abs(Size.x * scale.x), MathF.Abs(Size.y * scale.y), MathF.Abs(Size.z * scale.z)) * 0.5f;
        }
    }
}

public sealed class SphereCollider : Collider
{
    public Vector3 Center { get; set { field = value; Reshaped(); } }
    public float Radius { get; set { field = value; Reshaped(); } } = 0.5f;

    public override Bounds Bounds => new(Transform.ToWorld(Center), Vector3.One * (WorldRadius * 2f));

    float WorldRadius
    {
        get
        {
            var s = Transform.WorldScale;
            return Radius * MathF.Max(s.x, MathF.Max(s.y, s.z));
        }
    }

    internal override bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal) =>
        Shapes.RaycastSphere(ray, Transform.ToWorld(Center), WorldRadius, length, out distance, out normal);

    internal override Vector3 Nearest(Vector3 point)
    {
        var middle = Transform.ToWorld(Center);
        var way = point - middle;
        return way.Length <= WorldRadius ? point : middle + way.Normalised * WorldRadius;
    }
}

public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set { field = value; Reshaped(); } }
    public float Radius { get; set { field = value; Reshaped(); } } = 0.5f;

    /// <summary>The total length, including the round ends.</summary>
    public float Height { get; set { field = value; Reshaped(); } } = 2f;

    /// <summary>The direction of the capsule: 0 for x, 1 for y, 2 for z.</summary>
    public int Axis { get; set { field = value; Reshaped(); } } = 1;

    Capsule Shape => Capsule.Of(Transform, Center, Radius, Height, Axis, Transform.Rotation);

    public override Bounds Bounds => Shape.Bounds;
    internal override bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal) => Shape.Raycast(ray, length, out distance, out normal);
    internal override Vector3 Nearest(Vector3 point) => Shape.Nearest(point);
}

public sealed partial class MeshCollider : Collider
{
    public Mesh? Mesh { get; set { field = value; Reshaped(); } }

    public override Bounds Bounds => Mesh != null ? Mesh.Bounds.Transformed(Transform.World) : new Bounds(Transform.Position, default);

    internal override bool Raycast(in Ray ray, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0f, default);
        if (Mesh == null) return false;
        ref readonly var world = ref Transform.World;
        var inverse = world.Inverse;
        // Do not normalise the direction, because distances must stay in world units.
        Vector3 origin = inverse.Point(ray.Origin), direction = inverse.Direction(ray.Direction);
        if (!MeshTriangles.Of(Mesh).Raycast(origin, direction, length, out distance, out var a, out var b, out var c)) return false;
        Vector3 wa = world.Point(a), wb = world.Point(b), wc = world.Point(c);
        normal = Vector3.Cross(wb - wa, wc - wa).Normalised;
        if (Vector3.Dot(normal, ray.Direction) > 0f) normal = -normal;
        return true;
    }

    internal override Vector3 Nearest(Vector3 point) =>
        Mesh == null ? Transform.Position : Transform.ToWorld(MeshTriangles.Of(Mesh).Nearest(Transform.ToLocal(point)));
}
