namespace Engine;

public struct Particle
{
    public Vector3 Position, Velocity;
    public Colour Colour;
    public float Size, Rotation, Spin, Lifetime, Remaining;
    public uint Seed;
}

/// <summary>The area in which particles are created. It also determines their initial direction.</summary>
public enum EmitterShape { Point, Sphere, HalfSphere, Cone, Circle, Box }

/// <summary>
/// A particle system. When it is stopped, existing particles finish their lifetime. It has its own random numbers so that visual effects do not
/// influence those of the game.
/// </summary>
public sealed partial class Particles : Component
{
    static readonly List<Particles> enabled = [];
    /// <summary>A scratch list for <see cref="Below"/>, reused to avoid allocations.</summary>
    static readonly List<Particles> below = [];

    /// <summary>The number of systems that have been seeded in this run. It is used as the seed so that runs can be repeated.</summary>
    static uint systems;

    Particle[] living = [];
    int count;
    uint dice;
    float age, owed;
    bool burstDone;
    Vector3 lastPlace;

    public bool PlayOnWake { get; set; } = true;
    public bool Loop { get; set; } = true;
    public float Duration { get; set; } = 5f;
    public float Delay { get; set; }
    /// <summary>The number of particles per second.</summary>
    public float Rate { get; set; } = 10f;
    /// <summary>The number of particles that are created at once at the start of each cycle.</summary>
    public int Burst { get; set; }
    public int Maximum { get; set; } = 1000;

    public EmitterShape Shape { get; set; } = EmitterShape.Cone;
    /// <summary>The radius of the shape, or half the size of a box.</summary>
    public Vector3 ShapeSize { get; set; } = Vector3.One;
    /// <summary>Half the opening angle of a cone in degrees.</summary>
    public float Angle { get; set; } = 25f;

    public float Lifetime { get; set; } = 5f;
    public float StartSpeed { get; set; } = 5f;
    public float StartSize { get; set; } = 1f;
    public Colour StartColour { get; set; } = Colour.White;
    /// <summary>How much the lifetime, speed and size vary, from 0 to 1.</summary>
    public float Spread { get; set; }
    /// <summary>The rotation in degrees per second. Half of the particles rotate the other way.</summary>
    public float Spin { get; set; }
    public bool RandomTurn { get; set; }

    /// <summary>The downward acceleration in m/s². Negative for rising smoke.</summary>
    public float Gravity { get; set; }
    /// <summary>The fraction of the speed that is lost per second.</summary>
    public float Drag { get; set; }
    /// <summary>The colours during a particle's lifetime, at equal intervals. They are multiplied with the start colour.</summary>
    public Colour[] Colours { get; set; } = [];
    /// <summary>The factor for the size, as a curve over the lifetime of a particle from 0 (start) to 1 (end).</summary>
    public Curve? SizeOverLife { get; set; }
    /// <summary>Whether particles move with their object instead of staying in the world.</summary>
    public bool Local { get; set; }
    /// <summary>The speed of time for this system.</summary>
    public float Speed { get; set; } = 1f;

    /// <summary>Whether new particles are created while the system plays.</summary>
    public bool CanEmit { get; set; } = true;

    public bool Emitting { get; private set; }
    public bool Paused { get; private set; }
    /// <summary>Whether the system has stopped and no particles are left.</summary>
    public bool Stopped => !Emitting && !Paused && count == 0;
    public int Living => count;

    public void Play(bool children = true)
    {
        if (!Paused && !Emitting) (age, owed, burstDone) = (0f, 0f, false);
        (Emitting, Paused) = (true, false);
        lastPlace = Transform.Position;
        if (children) Below(static p => p.Play(false));
    }

    public void Pause(bool children = true)
    {
        if (!Stopped) Paused = true;
        if (children) Below(static p => p.Pause(false));
    }

    public void Stop(bool children = true)
    {
        Emitting = Paused = false;
        if (children) Below(static p => p.Stop(false));
    }

    public void Clear(bool children = true)
    {
        count = 0;
        if (children) Below(static p => p.Clear(false));
    }

    public void Emit(int number)
    {
        for (var i = 0; i < number && count < Maximum; i++) Create(0f);
    }

    /// <summary>Simulates a period of time and then pauses the system.</summary>
    public void Advance(float seconds, bool children = true, bool restart = true)
    {
        if (restart)
        {
            count = 0;
            (age, owed, burstDone, Emitting) = (0f, 0f, false, true);
        }
        lastPlace = Transform.Position;
        // Simulate in short steps so that the paths are the same as in real time.
        for (var left = seconds; left > 0f; left -= 0.05f) Simulate(MathF.Min(left, 0.05f));
        Paused = true;
        if (children) Below(p => p.Advance(seconds, false, restart));
    }

    /// <summary>Copies the particles to the buffer and returns their number.</summary>
    public int Get(Particle[] buffer)
    {
        var n = Math.Min(count, buffer.Length);
        living.AsSpan(0, n).CopyTo(buffer);
        return n;
    }

    public void Set(Particle[] buffer, int number)
    {
        count = Maths.Clamp(number, 0, Math.Min(buffer.Length, Maximum));
        if (living.Length < count) living = new Particle[count];
        buffer.AsSpan(0, count).CopyTo(living);
    }

    public override void OnWake()
    {
        if (Get<ParticleRenderer>() == null) Object.Add<ParticleRenderer>();
    }

    public override void OnEnabled()
    {
        enabled.Add(this);
        if (PlayOnWake) Play(false);
    }

    public override void OnDisabled()
    {
        enabled.Remove(this);
        Emitting = Paused = false;
        count = 0;
    }

    internal ReadOnlySpan<Particle> All => living.AsSpan(0, count);

    internal static void Forget() => systems = 0;

    internal static void RunAll()
    {
        for (var i = 0; i < enabled.Count; i++)
            if (!enabled[i].Paused && !enabled[i].Stopped) enabled[i].Simulate(Clock.Delta);
    }

    void Simulate(float seconds)
    {
        seconds *= Speed;
        if (seconds <= 0f) return;
        MoveAll(seconds);
        if (Emitting) EmitFor(seconds);
        lastPlace = Transform.Position;
    }

    void MoveAll(float seconds)
    {
        var slowed = MathF.Max(0f, 1f - Drag * seconds);
        for (var i = 0; i < count; i++)
        {
            ref var p = ref living[i];
            p.Remaining -= seconds;
            if (p.Remaining <= 0f)
            {
                living[i--] = living[--count];
                continue;
            }
            p.Velocity.y -= Gravity * seconds;
            p.Velocity *= slowed;
            p.Position += p.Velocity * seconds;
            p.Rotation += p.Spin * seconds;
        }
    }

    void EmitFor(float seconds)
    {
        age += seconds;
        if (age < Delay || !CanEmit) return;
        var round = age - Delay;
        if (round > Duration)
        {
            if (!Loop)
            {
                Emitting = false;
                return;
            }
            age = Delay + Maths.Repeat(round, MathF.Max(Duration, 0.01f));
            burstDone = false;
        }
        if (!burstDone)
        {
            burstDone = true;
            Emit(Burst);
        }
        owed += Rate * seconds;
        var due = (int)owed;
        owed -= due;
        for (var i = 0; i < due && count < Maximum; i++) Create((i + 1f) / (due + 1f));
    }

    /// <param name="way">
    /// How far back on the emitter's path in this frame the particle starts, from 0 (the current position) to 1 (the last position). This prevents
    /// gaps behind fast emitters.
    /// </param>
    void Create(float way)
    {
        if (count == living.Length) Array.Resize(ref living, Maths.Clamp(count * 2, 16, Math.Max(16, Maximum)));
        var (place, direction) = Start();
        ref var p = ref living[count++];
        p = new Particle
        {
            Position = place, Velocity = direction * (StartSpeed * Chance()), Colour = StartColour, Size = StartSize * Chance(),
            Lifetime = MathF.Max(0.01f, Lifetime * Chance()), Rotation = RandomTurn ? NextRandom() * 360f : 0f, Spin = NextRandom() < 0.5f ? Spin : -Spin, Seed = dice,
        };
        p.Remaining = p.Lifetime;
        if (Local) return;
        ref readonly var world = ref Transform.World;
        p.Position = world.Point(p.Position) + (lastPlace - Transform.Position) * way;
        p.Velocity = Transform.Rotation * p.Velocity;
    }

    (Vector3 Place, Vector3 Direction) Start()
    {
        float turn = NextRandom() * 2f * MathF.PI, radius = MathF.Sqrt(NextRandom());
        var (sin, cos) = MathF.SinCos(turn);
        switch (Shape)
        {
            case EmitterShape.Sphere or EmitterShape.HalfSphere:
                float z = NextRandom() * 2f - 1f, ring = MathF.Sqrt(1f - z * z);
                var d = new Vector3(cos * ring, Shape == EmitterShape.HalfSphere ? MathF.Abs(z) : z, sin * ring);
                return (d * (MathF.Cbrt(NextRandom()) * ShapeSize.x), d);
            case EmitterShape.Cone:
                var open = MathF.Tan(Angle * Maths.DegToRad) * radius;
                return (new Vector3(cos * radius * ShapeSize.x, 0f, sin * radius * ShapeSize.x), new Vector3(cos * open, 1f, sin * open).Normalised);
            case EmitterShape.Circle:
                return (new Vector3(cos * radius * ShapeSize.x, 0f, sin * radius * ShapeSize.x), new Vector3(cos, 0f, sin));
            case EmitterShape.Box:
                return (new Vector3((NextRandom() * 2f - 1f) * ShapeSize.x, (NextRandom() * 2f - 1f) * ShapeSize.y, (NextRandom() * 2f - 1f) * ShapeSize.z), Vector3.Up);
            default:
                return (default, Vector3.Up);
        }
    }

    float Chance() => 1f - Spread * NextRandom();

    /// <summary>Returns a random number from 0 (inclusive) to 1 (exclusive).</summary>
    float NextRandom()
    {
        if (dice == 0) dice = ++systems * 2654435761u | 1u;
        dice ^= dice << 13;
        dice ^= dice >> 17;
        dice ^= dice << 5;
        return (dice >> 8) / 16777216f;
    }

    void Below(Action<Particles> action)
    {
        below.Clear();
        Object.GetAllInTree(false, below);
        foreach (var p in below)
            if (!ReferenceEquals(p, this)) action(p);
    }
}
