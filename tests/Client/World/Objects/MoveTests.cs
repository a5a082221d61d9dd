/*
 * Drives the player's movement code in a MovementWorld and checks its two results: the move
 * messages that TakeMoves collects and the position reached after some frames. One test calls
 * SendChaMove directly, one calls PlayerStoped around a server pull-back, and one feeds key
 * presses through the game loop. Walls must be in place before the move, because both rounding and
 * sliding depend on them.
 */
using Engine;
using static PathFinder.MoveStatus;

/// <summary>Tests for the main player's movement along walls, and for the positions sent to the server.</summary>
public sealed class MoveTests : IDisposable
{
    readonly MovementWorld world = new();

    public void Dispose() => world.Dispose();

    static SceneMng Map => SceneMng.Instance;

    /// <summary>Positions are rounded down to hundredths, or up if rounding down would put them behind a wall.</summary>
    [Theory]
    [InlineData(false, 1234u, 789u)]
    [InlineData(true, 1235u, 790u)]
    public void A_position_is_sent_in_hundredths_on_the_same_side_of_a_wall(bool wall, uint x, uint z)
    {
        // Rounding 12.345 down gives 12.34, which lies across the wall at 12.342, so 1235 is sent.
        // The z value goes up with it, from 789 to 790.
        if (wall) Map.AddDynamicBlock(new Vector2(12.342f, 0f), new Vector2(12.342f, 20f), 0, -1);
        world.Player.SendChaMove(new Vector3(12.345f, 0f, 7.891f), Quaternion.FromEuler(0f, 90f, 0f), JoyStickMove, new Vector3(0f, 0f, 5f), 0);
        var move = world.TakeMoves().Single();
        Assert.Equal((x, z, 9000u, 0, 10_000, 0u), (move.Posx, move.Posz, move.FDirRad, move.Dx, move.Dy, move.Frame));
    }

    [Fact]
    public void No_moves_are_sent_while_waiting_for_the_position_from_the_server()
    {
        ClientCI.bWaitingServerPosition = true;
        world.Player.PlayerStoped(true);
        Assert.Empty(world.TakeMoves());
        // The server's answer ends the waiting, so the same call now sends its message.
        ClientCI.OnServerPullBackPosition();
        world.Player.PlayerStoped(true);
        Assert.Single(world.TakeMoves());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_diagonal_step_slides_along_a_wall(bool isDynamic)
    {
        if (isDynamic) Map.AddDynamicBlock(new Vector2(0f, 53f), new Vector2(99f, 53f), 0, -1);
        else for (var x = 0; x < 100; x++) Map.SetGridWalkable(x, 53, false);
        var start = world.At;
        InputFeed.KeyDown('w');
        InputFeed.KeyDown('d');
        world.Game.Step(60);
        InputFeed.KeyUp('w');
        InputFeed.KeyUp('d');
        Assert.InRange(world.At.z, 51.9f, 53f);
        Assert.InRange(world.At.x - start.x, 4.9f, 10f);
    }
}
