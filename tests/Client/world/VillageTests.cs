/*
 * Plays one visit of a second player as the first player's client sees it: the figure appears,
 * walks ten units along x and disappears.
 */
using Engine;
using Server.Tests;

/// <summary>The player and others, on one server.</summary>
public sealed class VillageTests : IDisposable
{
    readonly VillageWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Two_players_see_each_other_come_walk_and_leave()
    {
        world.Enter();
        var bea = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") != null));
        var other = VillageWorld.Find("bea")!;
        Assert.Equal((true, true, false), (VillageWorld.Self.IsMainPlayer(), other.IsPlayer(), other.IsMainPlayer()));

        var from = other.Transform.Position;
        for (var i = 1; i <= 10; i++)
        {
            // Each unit gets seven frames. Only the tenth message says that the walk ends there,
            // so the figure must stop at from.x + 10.
            bea.Walk(from.x + i, from.z, 90, stands: i == 10);
            world.Game.Step(7);
        }
        // Gives the figure two seconds to catch up and come to rest.
        world.Game.Step(60);
        Assert.InRange(other.Transform.Position.x, from.x + 9.9f, from.x + 10.1f);
        Assert.InRange(other.Transform.Euler.y, 89f, 91f);

        bea.Library.LeaveGame();
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea") == null));
    }
}
