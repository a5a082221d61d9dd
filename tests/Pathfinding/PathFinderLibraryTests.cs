/*
 * Drives PathFinderLibrary through its public calls on small grids and checks routes, walking
 * times, chasing and callbacks. The constructor gives each test a fresh library with a walled
 * terrain and one unit, Walker, and collects the ids from the path callback in ready. Tests order
 * a move and then advance time with UpdateTick, which searches for paths as well as moving units.
 * The last test uses the search thread instead and never ticks.
 */
namespace Pathfinding.Tests;

public sealed class PathFinderLibraryTests : IDisposable
{
    const uint Walker = 7;

    readonly PathFinderLibrary library = new();
    readonly List<uint> ready = [];

    public PathFinderLibraryTests()
    {
        library.SetPathReadyCallback(ready.Add);
        // A wall with a gap at the far end, on a grid whose width is not a multiple of 4.
        var cells = new byte[10 * 9];
        // Cells are stored row by row, 0 for blocked and 1 for walkable. Column 5 is blocked in
        // rows 0 to 6, which leaves rows 7 and 8 as the gap. Index 25, for example, is column 5 in
        // row 2 and so part of the wall.
        for (var i = 0; i < cells.Length; i++)
            cells[i] = i % 10 == 5 && i / 10 < 7 ? (byte)0 : (byte)1;
        // The first two sizes count blocks of 4 cells, so 10 / 4 and 9 / 4 both give 2 and lose
        // the remainder. The last two arguments pass the exact size.
        library.InitTerrain(10 / 4, 9 / 4, cells, false, false, 10, 9);
        library.SetSpeed(Walker, 2);
        // The unit starts at x 2.5, height 3 and z 1.5, left of the wall. Walking changes x and z
        // but keeps the height.
        library.AddUnit(Walker, 0.01f, 2.5f, 3, 1.5f, 0);
    }

    public void Dispose() => library.Dispose();

    [Fact]
    public void A_unit_walks_around_a_wall_in_the_expected_time()
    {
        // The order alone finds no path. The search runs in the next UpdateTick, even if that
        // advances time by 0.
        library.MoveToPointRange(Walker, 8.5f, 1.5f);
        Assert.Empty(ready);
        library.UpdateTick(0);
        Assert.Equal([Walker], ready);

        var path = new float[200];
        Assert.True(library.GetCurrentPath(Walker, path, path.Length));
        // The path is stored as pairs of x and z from the goal back to the start, without the
        // start itself. The wall covers x 5 to 6 and ends at z 7, so both corners keep a distance
        // of 0.25 from it.
        Assert.Equal([8.5f, 1.5f, 6.25f, 7.25f, 4.75f, 7.25f, 0f], path[..7]);

        // Two diagonal sections of 6.17 units each, plus the thickness of the wall.
        var seconds = (2 * Math.Sqrt(2.25 * 2.25 + 5.75 * 5.75) + 1.5) / 2;
        // The way is 13.85 units long and takes 6.92 seconds at speed 2. The loop makes 345 ticks,
        // or 6.90 seconds, and the unit must still be walking. The tick of 0.04 after it takes the
        // time past the end.
        for (var t = 0.02; t < seconds - 0.01; t += 0.02)
            library.UpdateTick(0.02f);
        Assert.False(library.IsUnitPathFinish(Walker));
        library.UpdateTick(0.04f);
        Assert.True(library.IsUnitPathFinish(Walker));
        Assert.Equal((8.5f, 3f, 1.5f), Place(Walker));
    }

    [Fact]
    public void A_unit_that_has_no_route_stays_where_it_is()
    {
        // Blocks column 5 from row 0 down to the edge of the grid, which closes the gap.
        library.SetMapObstructions(0, 5, 0, 5, 9, false);
        library.MoveToPointRange(Walker, 8.5f, 1.5f);
        library.UpdateTick(1);

        // A failed search counts as finished, so callers that wait for the end do not hang. The
        // missing callback and the false from GetCurrentPath tell it apart from an arrival.
        Assert.True(library.IsUnitPathFinish(Walker));
        Assert.Empty(ready);
        Assert.False(library.GetCurrentPath(Walker, new float[200], 200));
        Assert.Equal((2.5f, 3f, 1.5f), Place(Walker));
    }

    [Fact]
    public void A_moving_unit_finds_a_new_route_when_its_path_is_blocked()
    {
        library.MoveToPointRange(Walker, 2.5f, 7.5f);
        library.UpdateTick(0.1f);
        // The unit is already on its straight way when columns 1 to 5 of row 5 are blocked.
        // Together with the wall, this leaves only column 0 open.
        library.SetMapObstructions(0, 1, 5, 5, 5, false);
        for (var i = 0; i < 500 && !library.IsUnitPathFinish(Walker); i++)
        {
            library.UpdateTick(0.02f);
            (var x, _, var z) = Place(Walker);
            Assert.False(z is > 5 and < 6 && x > 1, $"walked through the block at {x}, {z}");
        }
        Assert.Equal((2.5f, 3f, 7.5f), Place(Walker));
        // The new route must not raise the callback a second time for the same order.
        Assert.Single(ready);
    }

    [Fact]
    public void A_chaser_follows_a_moving_unit()
    {
        const uint prey = 8;
        library.SetSpeed(prey, 1);
        library.AddUnit(prey, 0.01f, 4.5f, 0, 1.5f, 0);
        library.MoveToPointRange(prey, 4.5f, 7.5f);
        // Walker moves at speed 2 and the prey at 1, so the chaser can catch up.
        library.MoveToTargetRange(Walker, prey, 0, 0.1f);
        for (var i = 0; i < 600 && !library.IsUnitPathFinish(Walker); i++)
            library.UpdateTick(0.02f);

        Assert.True(library.IsUnitPathFinish(Walker));
        Assert.InRange(Place(Walker).Z - Place(prey).Z, -0.15f, 0.15f);
    }

    [Fact]
    public void Chasing_units_spread_out_around_their_target()
    {
        const uint prey = 8;
        const float reach = 2.5f;
        var cells = new byte[400];
        Array.Fill(cells, (byte)1);
        // Replaces the terrain of the constructor with an open one. 5 by 5 blocks of 4 cells make
        // 20 by 20, hence the 400 cells.
        library.InitTerrain(5, 5, cells, true, false);
        library.AddUnit(prey, 0.6f, 10, 0, 5, 0);
        uint[] pack = [11, 12, 13, 14];
        foreach (var id in pack)
        {
            library.SetSpeed(id, 3);
            // The pack starts in single file at z 13 to 16, in the same column as the prey. Units
            // that did not make way for each other would end up in a line or in one spot.
            library.AddUnit(id, 0.6f, 10, 0, 2 + id, 0);
            library.MoveToTargetRange(id, prey, 0, 0.1f);
        }
        for (var i = 0; i < 500; i++)
        {
            library.UpdateTick(0.02f);
            // The test stops each unit once it is within reach, as the range of 0.1 in its order
            // is much closer than that.
            foreach (var id in pack.Where(id => Apart(id, prey) <= reach))
                library.StopMove(id);
        }

        Assert.All(pack, id => Assert.InRange(Apart(id, prey), 0, reach));
        // The condition b > a takes each pair once and leaves out the distance of a unit to
        // itself.
        Assert.All(pack.SelectMany(a => pack.Where(b => b > a).Select(b => Apart(a, b))), static apart => Assert.InRange(apart, 0.9f, 10));

        float Apart(uint a, uint b) => MathF.Sqrt(MathF.Pow(Place(a).X - Place(b).X, 2) + MathF.Pow(Place(a).Z - Place(b).Z, 2));
    }

    [Fact]
    public void Unknown_units_have_no_position_and_speeds_are_kept_between_scenes()
    {
        Assert.Equal((-1f, -1f, -1f), Place(99));
        // Ending twice in a row must be possible, and it removes the units.
        library.GameEnd();
        library.GameEnd();
        Assert.Equal((-1f, -1f, -1f), Place(Walker));

        var cells = new byte[400];
        Array.Fill(cells, (byte)1);
        library.InitTerrain(5, 5, cells, false, false);
        library.AddUnit(Walker, 0.01f, 1.5f, 0, 1.5f, 0);
        // The speed is not set again here. Walker still has 2 from the constructor, so one second
        // takes it from z 1.5 to 3.5.
        library.MoveToPointRange(Walker, 1.5f, 11.5f);
        library.UpdateTick(1);
        Assert.Equal((1.5f, 0f, 3.5f), Place(Walker));
    }

    [Fact]
    public void Callbacks_run_on_the_calling_thread_even_with_a_separate_search_thread()
    {
        var threads = new List<int>();
        library.SetPathReadyCallback(_ => threads.Add(Environment.CurrentManagedThreadId));
        // The high speed keeps the wait below short.
        library.SetSpeed(Walker, 100);
        library.SetUsePathFinderThread(true);
        library.MoveToPointRange(Walker, 8.5f, 1.5f);
        // Nothing calls UpdateTick here, so the unit must reach its goal through the separate
        // thread alone.
        Assert.True(SpinWait.SpinUntil(() => library.IsUnitPathFinish(Walker), TimeSpan.FromSeconds(20)));
        Assert.Empty(threads);
        // Callbacks are held back until this call, which runs them on the caller's thread. Before
        // it, the list must be empty although the unit has arrived.
        library.RaiseReadyPaths();
        Assert.Equal([Environment.CurrentManagedThreadId], threads);
    }

    (float X, float Y, float Z) Place(uint id)
    {
        library.GetUnitPosition(id, out var x, out var y, out var z, out _);
        return (x, y, z);
    }
}
