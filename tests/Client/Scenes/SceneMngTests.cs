/*
 * Tests SceneMng on grids built in memory: reading the map format, occupied and blocked cells, and
 * the slots of obstacles and safe zones. Map builds the bytes that LoadSceneInfo reads, and other
 * test classes use it for the scenes they pack. Each test has its own SceneMng, and a fixture is
 * added only where errors are collected or effects have to appear.
 */
using System.Buffers.Binary;
using Engine;

/// <summary>Tests for the walk grid, with its obstacles and safe zones.</summary>
public sealed class SceneMngTests
{
    /// <summary>Returns a map of the given size in which all cells are free and at height 2.</summary>
    internal static byte[] Map(int width, int depth, int portals = 0)
    {
        // The header has 40 bytes and each cell 20. A cell starts with its x, height and z, and a
        // nonzero byte at offset 16 blocks it. The portal count is written without any portal
        // data, so a count above 0 makes the map incomplete.
        var data = new byte[40 + width * depth * 20];
        BinaryPrimitives.WriteUInt16LittleEndian(data.AsSpan(12), (ushort)width);
        BinaryPrimitives.WriteUInt16LittleEndian(data.AsSpan(14), (ushort)depth);
        BinaryPrimitives.WriteUInt16LittleEndian(data.AsSpan(16), (ushort)portals);
        for (var i = 0; i < width * depth; i++)
        {
            var cell = data.AsSpan(40 + i * 20);
            BinaryPrimitives.WriteSingleLittleEndian(cell, i % width);
            BinaryPrimitives.WriteSingleLittleEndian(cell[4..], 2f);
            BinaryPrimitives.WriteSingleLittleEndian(cell[8..], i / width);
        }
        return data;
    }

    readonly SceneMng map = new();

    [Fact]
    public void Cells_are_stored_row_by_row_and_everything_outside_is_blocked()
    {
        var data = Map(3, 2);
        // Cell 5 of a grid of width 3 is at x = 5 % 3 = 2 and z = 5 / 3 = 1.
        data[40 + 5 * 20 + 16] = 1;
        Assert.True(map.LoadSceneInfo(data));
        Assert.Equal((3, 2), (map.MapWidth, map.MapDepth));
        Assert.Equal(new Vector3(2f, 2f, 1f), map.GetNodePosition(2, 1));
        Assert.Equal((false, true, false, false), (map.IsPass(2, 1), map.IsPass(1, 1), map.IsPass(3, 0), map.IsPass(-1, 0)));
        Assert.Equal(Vector3.Zero, map.GetNodePosition(0, 2));
    }

    [Fact]
    public void An_occupied_cell_lets_its_owner_pass()
    {
        map.LoadSceneInfo(Map(2, 2));
        Assert.True(map.Obj_SetMapPos(1, 1, false, 7));
        // Without an owner argument the occupation is ignored, so the third call returns true.
        // Loading a map again forgets the owners.
        Assert.Equal((true, false, true), (map.IsPass(1, 1, 7), map.IsPass(1, 1, 8), map.IsPass(1, 1)));
        map.LoadSceneInfo(Map(2, 2));
        Assert.True(map.IsPass(1, 1, 8));
    }

    [Theory]
    [InlineData(0.5f, 0.5f, 3.5f, 0.5f, "00 10 20")]
    [InlineData(1f, 1f, 1f, 3f, "11 12")]
    [InlineData(0f, 0f, 2f, 2f, "00 01 11 12")]
    [InlineData(2f, 2f, 2f, 2f, "")]
    public void A_line_blocks_the_cells_it_crosses_except_the_last(float x0, float y0, float x1, float y1, string cells)
    {
        map.LoadSceneInfo(Map(5, 5));
        map.SetMapObstructions(0, x0, y0, x1, y1, false);
        // Lists the blocked cells as x followed by z, ordered by x. The diagonal from 00 to 22
        // also blocks 01 and 12, so that nobody slips through between the corners.
        var blocked = from x in Enumerable.Range(0, 5) from z in Enumerable.Range(0, 5) where !map.IsPass(x, z) select $"{x}{z}";
        Assert.Equal(cells, string.Join(" ", blocked));
    }

    [Fact]
    public void A_damaged_map_is_rejected_completely()
    {
        using var game = new GameFixture(start: false);
        map.LoadSceneInfo(Map(4, 4));
        // An empty file, a missing last byte, a portal without data, and a portal whose data is
        // invalid. Each one must report a single error and leave the 4 x 4 grid loaded before in
        // place.
        byte[][] damaged = [[], Map(4, 4)[..^1], Map(4, 4, portals: 1), [.. Map(4, 4, portals: 1), 255, 255, 255, 127, .. new byte[20]]];
        foreach (var data in damaged) Assert.False(map.LoadSceneInfo(data));
        Assert.Equal(4, map.MapWidth);
        Assert.Equal(damaged.Length, game.TakeErrors().Length);
    }

    [Fact]
    public void Obstacles_and_safe_zones_use_the_first_free_slot()
    {
        for (var i = 0; i < 4; i++) Assert.Equal(i, map.AddDynamicBlock(default, Vector2.One, i, -1));
        // An unusable index such as 35 falls back to the first free slot, here 4. A usable one is
        // taken even if its slot is occupied, as index 3 shows.
        Assert.Equal(4, map.AddDynamicBlock(default, Vector2.One, 35, -1));
        Assert.Equal(3, map.AddDynamicBlock(default, Vector2.One, 3, -1));
        for (var i = 0; i < 10; i++) Assert.Equal(i, map.AddSafePlace(default, 0, 0f, 1f, 0f, -1, -1));
        // All ten slots are taken now. Slot 10 is just past the end, and deleting it must do no
        // harm.
        Assert.Equal(-1, map.AddSafePlace(default, 0, 0f, 1f, 0f, -1, -1));
        map.DeleteSafePlace(4);
        map.DeleteSafePlace(10);
        Assert.Equal(4, map.AddSafePlace(default, 0, 0f, 1f, 0f, 99, -1));
    }

    [Fact]
    public void A_new_safe_zone_removes_the_effect_of_the_previous_one()
    {
        using var game = new GameFixture(new()
        {
            ["Effects"] = """[{ "EffectID": 7, "EffectPath": "ring", "EffectPathLow": "ring", "MaxNumInScene": -1, "MaxNumInHangingPoint": 1 }]""",
        });
        InstalledBundle.Write(BundleManager.PathEffectPrefab, "ring", InstalledBundle.Template("ring", "{}"));
        // Both zones use the same index, so the second replaces the first. The y of the center
        // becomes the z of the effect.
        foreach (var at in (float[])[10f, 20f])
        {
            map.AddSafePlace(new Vector2(at, 5f), 0, 0f, 1f, 0f, 2, 7);
            Assert.True(game.StepUntil(() => Rings().Contains(new Vector3(at, 0f, 5f)), 60));
            // The old ring may remain until the end of the frame in which the new one appears.
            game.Step();
            Assert.Single(Rings());
        }
        map.DeleteAllSafePlace();
        game.Step();
        Assert.Empty(Rings());

        static IEnumerable<Vector3> Rings() =>
            SceneObject.FindAll<Transform>().Where(static t => t.Name == "ring_Control").Select(static t => t.Position);
    }
}
