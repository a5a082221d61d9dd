/*
 * Runs a particle system in the headless engine and counts its living particles while it plays,
 * stops, is delayed or is advanced by code. Each test gets its system from `Make` and moves time
 * with `run.Step` or `Advance`.
 */
using Engine;

namespace EngineTests;

public sealed class ParticleTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    static Particles Make(Action<Particles>? set = null)
    {
        var system = new SceneObject("sparks").Add<Particles>();
        (system.Rate, system.Lifetime, system.Duration) = (30f, 0.5f, 1f);
        // The callback runs last, so a test can override the defaults set above.
        set?.Invoke(system);
        return system;
    }

    [Fact]
    public void Existing_particles_finish_after_the_system_stops()
    {
        var system = Make();
        run.Step(30);
        // With 30 particles a second that live for half a second, about 15 are alive at a time.
        Assert.InRange(system.Living, 13, 16);
        system.Stop();
        run.Step();
        // Stopping only ends the emission. `Stopped` stays false until the last particle has died.
        Assert.True(system is { Emitting: false, Stopped: false, Living: > 10 });
        run.Step(16);
        Assert.True(system is { Stopped: true, Living: 0 });
        system.Play();
        run.Step(10);
        Assert.True(system.Living > 5);
        system.Clear();
        Assert.Equal(0, system.Living);
    }

    [Fact]
    public void A_system_that_does_not_loop_stops_by_itself()
    {
        var system = Make(static s => (s.Loop, s.Burst, s.Delay) = (false, 5, 0.2f));
        // After five frames the delay of 0.2 seconds has not passed; three frames later the burst
        // of 5 must be there.
        run.Step(5);
        Assert.Equal(0, system.Living);
        run.Step(3);
        Assert.True(system.Living >= 5);
        run.Step(60);
        Assert.True(system.Stopped);
    }

    [Fact]
    public void A_system_can_be_advanced_and_its_particles_changed_by_code()
    {
        var system = Make(static s => s.PlayOnWake = false);
        system.Advance(0.4f);
        var before = system.Living;
        // 30 a second for 0.4 seconds gives about 12, and none has reached its lifetime of 0.5
        // yet. The frames that follow change nothing, because the system is not playing.
        Assert.InRange(before, 9, 13);
        run.Step(5);
        Assert.Equal(before, system.Living);
        var buffer = new Particle[system.Maximum];
        var count = system.Get(buffer);
        buffer[0].Position = new Vector3(50f, 0f, 0f);
        // `Get` fills the buffer and returns how many entries are valid. The changed position
        // takes effect when `Set` writes them back.
        system.Set(buffer, count);
        Assert.True(system.Object.Get<ParticleRenderer>()!.Bounds.Max.x >= 50f);
        system.Advance(0f, true, true);
        Assert.Equal(0, system.Living);
    }
}
