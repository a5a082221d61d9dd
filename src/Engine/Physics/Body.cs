namespace Engine;

/// <summary>
/// A physical body that falls and comes to rest on the ground. A kinematic body is only moved by code. Its shape is that of the collider on the same
/// object, and boxes come to rest on their widest side.
/// </summary>
public sealed partial class Body : Component
{
    /// <summary>
    /// Friction is the fraction of horizontal speed and spin that remains after each fixed step on the ground. A body that lands faster than
    /// MinBounce, in m/s, bounces up at its falling speed multiplied by Bounce.
    /// </summary>
    const float Friction = 0.8f, Bounce = 0.25f, MinBounce = 1.5f, Righting = 14f, ReachAbove = 1f;

    static readonly Vector3 gravity = new(0f, -9.81f, 0f);
    static readonly List<RayHit> hits = [];

    Vector3 force, torque;

    public bool Kinematic { get; set; }
    public bool Gravity { get; set; } = true;
    public bool Collisions { get; set; } = true;
    public bool FreezeRotation { get; set; }
    /// <summary>The maximum speed of rotation in radians per second.</summary>
    public float MaximumSpin { get; set; } = 7f;
    public float Mass { get; set; } = 1f;
    /// <summary>The radius of a ball, which rolls and bounces. 0 for other shapes.</summary>
    public float Radius { get; set; }
    public Vector3 Velocity { get; set; }
    /// <summary>The rotation about the world's axes, in radians per second.</summary>
    public Vector3 Spin { get; set; }

    /// <summary>Applies a force during the next fixed step. If it is not applied at the centre, it also turns the body.</summary>
    public void Force(Vector3 push, Vector3? at = null)
    {
        force += push;
        if (at is { } point) torque += Vector3.Cross(point - Transform.Position, push);
    }

    /// <summary>Applies an impulse. The velocity changes in the next fixed step.</summary>
    public void Push(Vector3 impulse, Vector3? at = null) => Force(impulse / Clock.FixedDelta, at);

    public void Torque(Vector3 turn) => torque += turn;

    public override void OnFixedStep()
    {
        var dt = Clock.FixedDelta;
        var mass = MathF.Max(Mass, 0.001f);
        if (!Kinematic)
        {
            Velocity += (force / mass + (Gravity ? gravity : default)) * dt;
            if (!FreezeRotation) Turn(torque / mass, dt);
            if (Radius > 0f) Roll(Velocity * dt);
            else Move(Velocity * dt);
        }
        force = torque = default;
    }

    void Move(Vector3 way)
    {
        var from = Transform.Position;
        if (!Collisions)
        {
            Transform.Position = from + way;
            return;
        }
        var flat = new Vector3(way.x, 0f, way.z);
        if (flat.Length > 0f && First(new Ray(from, flat), flat.Length) is { Normal.y: < 0.5f } wall)
        {
            // Slide down along the wall.
            Velocity -= wall.Normal * Vector3.Dot(Velocity, wall.Normal);
            way = new Vector3(0f, way.y, 0f);
        }
        Transform.Position = from + way;
        Land(way.y);
    }

    /// <summary>Moves a ball. It bounces off obstacles, and friction with the ground brings its speed and spin into line.</summary>
    void Roll(Vector3 way)
    {
        const float bounce = 0.45f, grip = 0.08f, drag = 0.995f;
        if (Collisions && way.Length > 1e-6f && First(new Ray(Transform.Position, way), way.Length + Radius) is { } wall)
        {
            var into = Vector3.Dot(Velocity, wall.Normal);
            if (into < 0f) Velocity -= wall.Normal * into * (1f + bounce);
            way = Velocity * Clock.FixedDelta;
            if (into > -0.5f) Velocity -= wall.Normal * Vector3.Dot(Velocity, wall.Normal);
        }
        Transform.Position += way;
        if (!Collisions || First(new Ray(Transform.Position + Vector3.Up * Radius, -Vector3.Up), 2f * Radius) is not { } ground) return;
        Transform.Position = ground.Point + Vector3.Up * Radius;
        if (Velocity.y < 0f) Velocity = Velocity with { y = Velocity.y < -1f ? -Velocity.y * bounce : 0f };
        var slip = Vector3.Cross(Spin, Vector3.Up) * Radius - Velocity with { y = 0f };
        Velocity = (Velocity + slip * grip) * drag;
        Spin -= Vector3.Cross(Vector3.Up, slip) * (0.4f / Radius);
    }

    /// <summary>If the body has reached the ground, places it on top and applies friction and bouncing.</summary>
    void Land(float sunk)
    {
        var at = Transform.Position;
        var under = Get<Collider>() is { } shape ? MathF.Max(0f, at.y - (shape.Bounds.Centre.y - shape.Bounds.Extents.y)) : 0f;
        var above = ReachAbove + MathF.Max(0f, -sunk);
        if (First(new Ray(at + Vector3.Up * above, -Vector3.Up), above + under) is not { } ground) return;
        Transform.Position = new Vector3(at.x, ground.Point.y + under + (under == 0f ? 0.01f : 0f), at.z);
        var falls = MathF.Min(0f, Velocity.y);
        Velocity = new Vector3(Velocity.x * Friction, falls < -MinBounce ? -falls * Bounce : 0f, Velocity.z * Friction);
        Spin *= Friction;
        if (Get<BoxCollider>() is { } box && !FreezeRotation) LieDown(box, ground.Normal);
    }

    /// <summary>Turns a box so that it comes to rest on its widest side.</summary>
    void LieDown(BoxCollider box, Vector3 normal)
    {
        var size = box.Size;
        var thin = size.x <= size.y && size.x <= size.z ? Vector3.Right : size.y <= size.z ? Vector3.Up : Vector3.Forward;
        var axis = Transform.Rotation * thin;
        if (Vector3.Dot(axis, normal) < 0f) axis = -axis;
        Spin += Vector3.Cross(axis, normal) * (Righting * Clock.FixedDelta * 4f);
    }

    RayHit? First(Ray ray, float length)
    {
        Physics.RayAll(ray, hits, length);
        foreach (var hit in hits)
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
