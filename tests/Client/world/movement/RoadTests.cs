/*
 * Walks the player by key presses over a delayed connection and checks each frame's movement and,
 * at the end, the server's position and what another client received.
 */
using ClientTests.Net;
using Connection;
using Engine;

/// <summary>The player's way through the village: the server hears of it and others see it.</summary>
public sealed class RoadTests : IDisposable
{
    readonly VillageWorld world = new();
    static ClientCha Self => VillageWorld.Self;
    static Vector3 At => Self.Transform.Position;

    public void Dispose() => world.Dispose();

    /// <summary>Records come 150 ms late, one in fifty 450 ms.</summary>
    [Fact]
    public void Over_a_slow_line_the_player_is_never_set_back()
    {
        var random = new Random(1);
        // Made after the world, whose server it needs, and before Enter, so that the login is
        // delayed too.
        ConnectionLibrary.Current = new ConnectionLibrary(new SlowTransport(new MemoryTransport(world.Game.Server),
            static () => Clock.UnscaledNow, () => random.Next(50) == 0 ? 0.45 : 0.15));
        world.Enter();
        var bea = world.Join("bea");
        world.Game.Step(30);
        float step = Self.GetSpeed() / 30f;
        // The keys change without a frame between them, so the player never has a frame at rest.
        // Two keys together must give the same speed as one.
        foreach (var keys in (string[])["w", "wd", "d", "s", "sa", "w", "a", "wd"])
        {
            foreach (var key in keys) InputFeed.KeyDown(key);
            var last = At;
            for (var frame = 0; frame < 45; frame++)
            {
                world.Game.Step();
                Assert.InRange(GlobalFunction.GetDistance2D(last, At), step * 0.95f, step * 1.05f);
                last = At;
            }
            foreach (var key in keys) InputFeed.KeyUp(key);
        }
        // Records up to 450 ms late need time to arrive before the two positions can agree.
        world.Game.Step(60);
        var figure = world.Game.Server.Players[0].Figure!;
        Assert.InRange(figure.DistanceTo(At.x, At.z), 0, 0.02);
        Assert.NotEmpty(bea.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
    }
}
