/*
 * Checks line casts, steps and heights against the walk grid in the SceneMng singleton. Tests draw
 * a map, Load converts it to binary scene data and loads it, and the PathFinder queries then read
 * the shared grid. Other test classes use the same loaders, so the grid has to be cleared after
 * each test.
 */
using Engine;

/// <summary>Tests for queries of the walk grid. Maps are drawn with the highest row first, and # is a blocked cell.</summary>
public sealed class GroundTests : IDisposable
{
    const int Width = 10;

    static SceneMng Map => SceneMng.Instance;

    public void Dispose()
    {
        Map.DeleteAllDynamicBlock();
        Map.Clear();
    }

    /// <summary>Loads a map with cells of one unit at height 2.</summary>
    internal static void Load(params string[] rows)
    {
        // The data has a header of 40 bytes and then 20 bytes per cell, row by row from z 0, with
        // the blocked flag at byte 16 of a cell. In a map 4 cells wide, the flag of x 3, z 2 is at
        // 40 + 11 * 20 + 16 = 276. The index from the end turns the drawing over, so the last
        // string is z 0.
        var data = SceneMngTests.Map(rows[0].Length, rows.Length);
        for (var z = 0; z < rows.Length; z++)
            for (var x = 0; x < rows[0].Length; x++)
                if (rows[^(z + 1)][x] == '#') data[40 + (z * rows[0].Length + x) * 20 + 16] = 1;
        Assert.True(Map.LoadSceneInfo(data));
    }

    internal static void LoadOpen(int width = Width, int depth = Width) => Load([.. Enumerable.Repeat(new string('.', width), depth)]);

    [Theory]
    [InlineData(0, 0, 0, 0, -1, -1)]
    [InlineData(0, 0, 3, 0, 3, 0)]
    [InlineData(0, 1, 3, 1, -1, -1)]
    [InlineData(1, 1, 1, 3, 1, 3)]
    [InlineData(2, 2, 3, 1, -1, -1)]
    [InlineData(0, 3, 3, 0, 1, 2)]
    [InlineData(3, 2, 6, 2, -1, -1)]
    [InlineData(0, 2, -3, 2, -1, -1)]
    [InlineData(1, 3, 1, 9, -1, -1)]
    public void A_line_ends_at_the_last_free_cell(int x0, int z0, int x1, int z1, int x, int z)
    {
        // Cells are numbered x + z * 4, and -1 means that no step is possible. From (0, 3) to (3,
        // 0) the line reaches (1, 2), cell 9, before the blocked (2, 1). The step from (2, 2) to
        // (3, 1) fails although its end is free, because both cells beside the diagonal are
        // blocked.
        Load("....", "...#", ".##.", "....");
        Assert.Equal(x < 0 ? -1 : x + z * 4, PathFinder.GridLineCast(x0, z0, x1, z1, 1, 4));
    }

    [Fact]
    public void A_step_ends_at_a_wall_of_the_map()
    {
        Load("..#..", "..#..", "..#..");
        Assert.True(PathFinder.GetWalkablePos(new Vector3(0.5f, 0f, 1.5f), new Vector3(4.5f, 0f, 1.5f), out var reached));
        // A shortened step ends at the corner of the last free cell, at map height. A step within
        // one cell keeps its exact end, and a failed step returns the start unchanged.
        Assert.Equal(new Vector3(1f, 2f, 1f), reached);
        Assert.True(PathFinder.GetWalkablePos(new Vector3(0.2f, 0f, 0.5f), new Vector3(0.9f, 0f, 0.6f), out reached));
        Assert.Equal(new Vector3(0.9f, 2f, 0.6f), reached);
        Assert.False(PathFinder.GetWalkablePos(new Vector3(1.5f, 0f, 1.5f), new Vector3(2.5f, 0f, 1.5f), out reached));
        Assert.Equal(new Vector3(1.5f, 0f, 1.5f), reached);
    }

    [Fact]
    public void A_step_ends_shortly_before_a_dynamic_obstacle()
    {
        LoadOpen();
        // The character approaches diagonally, so it can walk 3 units although the obstacle is only 2 units away.
        Map.AddDynamicBlock(new Vector2(0f, 4f), new Vector2(9f, 4f), 0, -1);
        Vector3 start = new(2f, 0f, 2f), direction = new Vector3(MathF.Sqrt(5f), 0f, 2f) / 3f;
        Assert.True(PathFinder.GetWalkPathDynamicBlock(start, start + direction * 4f, out var reached, out var along, out var blocked));
        // The line meets the obstacle after 3 units, and 0.15 units are kept free, which leaves
        // 2.85.
        Assert.Equal((2.85f, Vector3.Zero, true), (MathF.Round(Vector3.Distance(start, reached), 3), along, blocked));

        // Only 0.075 units remain in this direction, less than the gap, so the step fails and the
        // direction along the obstacle is returned.
        start.z = 3.95f;
        Assert.False(PathFinder.GetWalkPathDynamicBlock(start, start + direction * 4f, out reached, out along, out blocked));
        Assert.Equal((new Vector3(2f, 0f, 3.95f), Vector3.Right, true), (reached, along, blocked));

        // Walking away must work even inside the gap, or the player would be stuck there.
        Assert.True(PathFinder.GetWalkPathDynamicBlock(start, start + -Vector3.Forward, out _, out _, out blocked));
        Assert.False(blocked);
    }

    [Fact]
    public void The_ground_height_is_interpolated_between_three_nodes()
    {
        LoadOpen(3, 3);
        Map.GetEMU(1, 1)!.pos.y = 4f;
        // The cell is split between nodes (1, 0) and (0, 1). Its centre lies on that edge and
        // stays at 2, while (0.75, 0.75) is halfway to the raised node and gives 3. Beyond the
        // last node the height is 0.
        Assert.Equal((2f, 3f, 0f), (PathFinder.GetHeight(0.5f, 0.5f), MathF.Round(PathFinder.GetHeight(0.75f, 0.75f), 4), PathFinder.GetHeight(2.5f, 0f)));
    }
}
