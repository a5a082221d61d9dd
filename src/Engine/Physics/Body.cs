namespace Engine;

/// <summary>Falls, tumbles and comes to rest on what lies below. A kinematic one stays where code puts it.</summary>
public sealed partial class Body : Component
{
    static readonly Vector3 gravity = new(0f, -9.81f, 0f);

    Vector3 force, torque;

    public bool Kinematic { get; set; }
    public bool Gravity { get; set; } = true;
    public bool Collisions { get; set; } = true;
    public bool FreezeRotation { get; set; }
    /// <summary>Radians a second.</summary>
    public float MaximumSpin { get; set; } = 7f;
    public float Mass { get; set; } = 1f;
    public Vector3 Velocity { get; set; }
    /// <summary>Radians a second about the world's axes.</summary>
    public Vector3 Spin { get; set; }

    /// <summary>Pushes during the next step; beside the centre it turns the body too.</summary>
    public void Force(Vector3 push, Vector3? at = null)
    {
        force += push;
        if (at is { } point) torque += Vector3.Cross(point - Transform.Position, push);
    }

    public void Torque(Vector3 turn) => torque += turn;

    public override void OnFixedStep()
    {
        var dt = Clock.FixedDelta;
        var mass = MathF.Max(Mass, 0.001f);
        if (!Kinematic)
        {
            Velocity += (force / mass + (Gravity ? gravity : default)) * dt;
            Move(Velocity * dt);
            if (!FreezeRotation) Turn(torque / mass, dt);
        }
        force = torque = default;
    }

    void Move(Vector3 way)
    {
        var length = way.Length;
        if (length == 0f) return;
        var from = Transform.Position;
        if (Collisions && FirstBelow(new Ray(from, way), length) is { } hit)
        {
            // Lies down where it lands; friction takes most of what is left along the ground.
            Transform.Position = hit.Point + hit.Normal * 0.01f;
            Velocity = (Velocity - hit.Normal * Vector3.Dot(Velocity, hit.Normal)) * 0.8f;
            Spin *= 0.8f;
            return;
        }
        Transform.Position = from + way;
    }

    RayHit? FirstBelow(Ray ray, float length)
    {
        foreach (var hit in Physics.RayAll(ray, length))
            if (!hit.Collider.IsTrigger && hit.Collider is not Mover && !hit.Collider.Transform.IsBelow(Transform.Root)) return hit;
        return null;
    }

    void Turn(Vector3 push, float dt)
    {
        Spin += push * dt;
        if (Spin.Length > MaximumSpin) Spin = Spin.Normalised * MaximumSpin;
        if (Spin.Length > 1e-4f) Transform.Rotation = Quaternion.AngleAxis(Spin.Length * dt * Maths.RadToDeg, Spin.Normalised) * Transform.Rotation;
    }
}
