namespace Engine;

public struct RayHit
{
    public Collider Collider;
    public Vector3 Point, Normal;
    public float Distance;
    public readonly SceneObject Object => Collider.Object;
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;
    public override Bounds Bounds => new Bounds(Center, Size).Transformed(Transform.World);
}

public sealed class SphereCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = 0.5f;
    public override Bounds Bounds => new Bounds(Center, Vector3.One * (Radius * 2f)).Transformed(Transform.World);
}

public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = 0.5f;
    public float Height { get; set; } = 2f;
    /// <summary>0 x, 1 y, 2 z.</summary>
    public int Axis { get; set; } = 1;
    public override Bounds Bounds => new Bounds(Center, new Vector3(Radius * 2f, Height, Radius * 2f)).Transformed(Transform.World);
}

public sealed partial class MeshCollider : Collider
{
    public Mesh? Mesh { get; set; }
    public override Bounds Bounds => Mesh != null ? Mesh.Bounds.Transformed(Transform.World) : new Bounds(Transform.Position, default);
}

/// <summary>An upright capsule that walks. Its size follows changes at once.</summary>
public sealed partial class Mover : Collider
{
    public float Radius { get; set; } = 0.5f;
    public float Height { get; set; } = 2f;
    public float StepOffset { get; set; } = 0.3f;
    public float SlopeLimit { get; set; } = 45f;
    public Vector3 Center { get; set; }
    public override Bounds Bounds => new Bounds(Center, new Vector3(Radius * 2f, Height, Radius * 2f)).Transformed(Transform.World);
    public void Move(Vector3 by) => Transform.Position += by;
}

public sealed partial class Body : Component
{
    public bool Kinematic { get; set; }
    public bool Gravity { get; set; } = true;
    public bool Collisions { get; set; } = true;
    public bool FreezeRotation { get; set; }
    public float MaximumSpin { get; set; } = 7f;
    public Vector3 Velocity { get; set; }
    public void Force(Vector3 force, Vector3? at = null) { }
    public void Torque(Vector3 torque) { }
}

/// <summary>Questions to the colliders of scenes and windows alike, as they stand at this moment.</summary>
public static partial class Physics
{
    // Stand-in: rays meet nothing yet.
    public static bool Ray(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = -1)
    {
        hit = default;
        return false;
    }

    public static RayHit[] RayAll(Ray ray, float length = float.PositiveInfinity, int mask = -1) => [];
    public static int RayInto(Ray ray, RayHit[] buffer, float length = float.PositiveInfinity, int mask = -1) => 0;
    public static Collider[] Sphere(Vector3 centre, float radius, int mask = -1) => [];
}
