namespace Engine;

public struct Particle
{
    public Vector3 Position, Velocity;
    public Colour Colour;
    public float Size, Rotation, Spin, Lifetime, Remaining;
    public uint Seed;
}

/// <summary>A system of particles. Stopping lets the living ones finish.</summary>
public sealed partial class Particles : Component
{
    public bool PlayOnWake { get; set; } = true;
    public bool Loop { get; set; } = true;
    public bool Stopped { get; private set; } = true;
    public bool Emitting { get; private set; }
    public bool Paused { get; private set; }
    public int Living => 0;
    public Colour StartColour { get; set; } = Colour.White;
    public float StartSize { get; set; } = 1f;
    public float StartSpeed { get; set; } = 5f;
    public float Duration { get; set; } = 5f;
    public float Delay { get; set; }
    public float Lifetime { get; set; } = 5f;
    public float Speed { get; set; } = 1f;
    public float Rate { get; set; } = 10f;
    public int Maximum { get; set; } = 1000;
    public void Play(bool children = true) => (Stopped, Emitting, Paused) = (false, true, false);
    public void Pause(bool children = true) => Paused = true;
    public void Stop(bool children = true) => (Stopped, Emitting) = (true, false);
    public void Clear(bool children = true) { }
    public void Emit(int count) { }
    public void Advance(float seconds, bool children = true, bool restart = true) { }
    public int Get(Particle[] buffer) => 0;
    public void Set(Particle[] buffer, int count) { }
}
