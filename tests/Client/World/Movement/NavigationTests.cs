/*
 * Checks the path-finding library together with the walk grid it copies. A test loads a map first
 * and then calls Open, which starts the library and registers unit 1 at (1.5, 1.5). RecordPath
 * moves that unit and returns its position after each tick, so that walls and detours can be
 * checked. The library keeps static state, so Dispose removes the callback and ends it before the
 * grid is cleared.
 */
using Engine;

/// <summary>Tests for the path-finding library and its copy of the walk grid.</summary>
public sealed class NavigationTests : IDisposable
{
    readonly GameFixture game = new(start: false);

    public void Dispose()
    {
        Navigation.SetPathReadyCallback(null);
        Navigation.GameEnd();
        SceneMng.Instance.Clear();
        game.Dispose();
    }

    void Open()
    {
        new SceneObject("scene").Add<Navigation>();
        // One frame is stepped before the unit is added, so that the new component can start.
        game.Run.Step();
        Navigation.AddUnit(1, 0.01f, 1.5f, 0f, 1.5f, 0f);
        Navigation.SetSpeed(1, 5f);
    }

    List<Vector3> RecordPath(float x, float z)
    {
        // The flag is cleared first, because a value left from an earlier path would end the loop
        // at once.
        Navigation.SetUnitPathFinish(1, false);
        Navigation.MoveToPointRange(1, x, z);
        var path = new List<Vector3>();
        // The limit is 20 simulated seconds, enough for 100 units at this speed.
        for (var i = 0; i < 600 && !Navigation.IsUnitPathFinish(1); i++)
        {
            Navigation.UpdateTick(1f / 30f);
            Navigation.GetUnitPosition(1, out var atX, out _, out var atZ, out _);
            path.Add(new Vector3(atX, 0f, atZ));
        }
        return path;
    }

    /// <summary>The library divides maps into tiles of four by four cells. It must not lose the last columns and rows.</summary>
    [Fact]
    public void Walls_stay_in_place_if_the_map_is_not_a_whole_number_of_tiles()
    {
        // The map has 10 by 7 cells, so the last 2 columns and 3 rows fill only part of a tile.
        // The goal lies in both, and the wall at x 6 is open only at z 0.
        GroundTests.Load(
            "......#...",
            "......#...",
            "......#...",
            "......#...",
            "......#...",
            "......#...",
            "..........");
        Open();
        var path = RecordPath(8.5f, 5.5f);
        Assert.InRange(Vector3.Distance(path[^1], new Vector3(8.5f, 0f, 5.5f)), 0f, 0.1f);
        Assert.All(path, static at => Assert.True(SceneMng.Instance.IsPass((int)at.x, (int)at.z), $"{at} is blocked."));
    }

    [Fact]
    public void A_blocked_line_applies_to_the_library_and_the_map()
    {
        GroundTests.LoadOpen(12, 12);
        Open();
        Navigation.SetMapObstructionsLine(6f, 0f, 6f, 11f, false);
        Assert.False(SceneMng.Instance.IsPass(6, 5));
        var path = RecordPath(10.5f, 1.5f);
        // Start and goal are both at z 1.5, so a path that climbs to about 11 proves that the
        // library knows the new line too. IsPass covers only the map.
        Assert.InRange(path.Max(static at => at.z), 10.9f, 12f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_finished_path_is_reported_on_the_main_thread(bool usesThread)
    {
        GroundTests.LoadOpen(12, 12);
        // The mode is chosen before Open starts the library.
        Navigation.SetUsePathFinderThread(usesThread);
        Open();
        int main = Environment.CurrentManagedThreadId, reportedOn = -1;
        Navigation.SetPathReadyCallback(_ => reportedOn = Environment.CurrentManagedThreadId);
        Navigation.MoveToPointRange(1, 9f, 9f);
        // Without the thread, the path is computed by this tick. With it, the loop below waits up
        // to two seconds and steps frames, in which the result is reported.
        if (!usesThread) Navigation.UpdateTick(0.02f);
        for (var i = 0; i < 400 && reportedOn < 0; i++)
        {
            if (usesThread) Thread.Sleep(5);
            game.Run.Step();
        }
        // The setting is static, so it is restored before the assertion can fail.
        Navigation.SetUsePathFinderThread(false);
        Assert.Equal(main, reportedOn);
    }

    [Fact]
    public void Geometry_helpers_round_like_the_map()
    {
        // A full turn has 16 directions and wraps to 0. Half a sector is already rounded up to 1.
        Assert.Equal((8, 0, 1), (GeoMath.AngleToDir16(GeoMath.PI), GeoMath.AngleToDir16(2f * GeoMath.PI), GeoMath.AngleToDir16(0.5f * GeoMath.PI2Div16)));
        // The length of (0.3, 0.3) is about 0.42: Dist34 returns 1 for it, and Dist returns 0.
        Assert.Equal((5, 1, 5, 0), (GeoMath.Dist34(3f, 4f), GeoMath.Dist34(0.3f, 0.3f), GeoMath.Dist(3f, 4f), GeoMath.Dist(0.3f, 0.3f)));
        var height = 0f;
        // The results are changes since the previous call, with the height kept in the variable:
        // up 2 at the middle, then down 2 at the end.
        Assert.Equal((2f, -2f), (GeoMath.GetCurveHigh(ref height, 0.5f, 2f), GeoMath.GetCurveHigh(ref height, 1f, 2f)));
        // The low bits act as a counter, and the highest bit is set while it is above zero: 1 goes
        // to 0 and clears it, 3 goes to 2 and 2 goes to 3 with it set.
        Assert.Equal((0, unchecked((sbyte)0x82), unchecked((sbyte)0x83)),
            (MU.Occupy(unchecked((sbyte)0x81), false), MU.Occupy(unchecked((sbyte)0x83), false), MU.Occupy(0x02, true)));
        Assert.Equal(9, (from x in Enumerable.Range(0, 5) from y in Enumerable.Range(0, 5) where new GPOINT(2, 2).IsCloseTo(new GPOINT(x, y)) select x).Count());
    }
}
