namespace Engine;

/// <summary>A shape that rays and movers meet. Changes of place and size count at once.</summary>
public abstract class Collider : Component
{
    /// <summary>Place in the tree of colliders, -1 for none.</summary>
    internal int Leaf = -1;
    /// <summary>Its box in the tree is to be measured again.</summary>
    internal bool Moved;

    public abstract Bounds Bounds { get; }
    /// <summary>Met by rays, but nothing collides with it: it tells of what enters and leaves.</summary>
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

    /// <summary>Where a ray enters. One that begins inside meets nothing.</summary>
    internal abstract bool Meets(in Ray ray, float length, out float distance, out Vector3 normal);

    /// <summary>The point of the shape that is nearest to another; that point itself when it lies inside.</summary>
    internal abstract Vector3 Nearest(Vector3 point);

    private protected void Reshaped() => ColliderTree.Note(this);
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set { field = value; Reshaped(); } }
    public Vector3 Size { get; set { field = value; Reshaped(); } } = Vector3.One;

    public override Bounds Bounds => new Bounds(Center, Size).Transformed(Transform.World);

    internal override bool Meets(in Ray ray, float length, out float distance, out Vector3 normal) =>
        Shapes.MeetsBox(ray, Transform.ToWorld(Center), HalfSize, Transform.Rotation, length, out distance, out normal);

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

    internal override bool Meets(in Ray ray, float length, out float distance, out Vector3 normal) =>
        Shapes.MeetsSphere(ray, Transform.ToWorld(Center), WorldRadius, length, out distance, out normal);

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

    /// <summary>From end to end, round ends included.</summary>
    public float Height { get; set { field = value; Reshaped(); } } = 2f;

    /// <summary>0 x, 1 y, 2 z.</summary>
    public int Axis { get; set { field = value; Reshaped(); } } = 1;

    Capsule Shape => Capsule.Of(Transform, Center, Radius, Height, Axis, Transform.Rotation);

    public override Bounds Bounds => Shape.Bounds;
    internal override bool Meets(in Ray ray, float length, out float distance, out Vector3 normal) => Shape.Meets(ray, length, out distance, out normal);
    internal override Vector3 Nearest(Vector3 point) => Shape.Nearest(point);
}

public sealed partial class MeshCollider : Collider
{
    public Mesh? Mesh { get; set { field = value; Reshaped(); } }

    public override Bounds Bounds => Mesh != null ? Mesh.Bounds.Transformed(Transform.World) : new Bounds(Transform.Position, default);

    internal override bool Meets(in Ray ray, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0f, default);
        if (Mesh == null) return false;
        ref readonly var world = ref Transform.World;
        var inverse = world.Inverse;
        // The direction keeps its stretched length, so that distances stay those of the world.
        Vector3 origin = inverse.Point(ray.Origin), direction = inverse.Direction(ray.Direction);
        if (!MeshTriangles.Of(Mesh).Meets(origin, direction, length, out distance, out var a, out var b, out var c)) return false;
        Vector3 wa = world.Point(a), wb = world.Point(b), wc = world.Point(c);
        normal = Vector3.Cross(wb - wa, wc - wa).Normalised;
        if (Vector3.Dot(normal, ray.Direction) > 0f) normal = -normal;
        return true;
    }

    internal override Vector3 Nearest(Vector3 point) =>
        Mesh == null ? Transform.Position : Transform.ToWorld(MeshTriangles.Of(Mesh).Nearest(Transform.ToLocal(point)));
}
