/*
 * Checks that the walk grids of the generated places agree with the terrain, the game's tables,
 * the server's world file and the binary grid format. The first test goes through each cell of
 * each place. Others read positions from the content tables and world.json, which Find locates
 * from the folder of the test binaries, and look them up in the grids or compare them with each
 * other. The last ones check the written file and chosen cells of the village.
 */
using System.Numerics;
using System.Text.Json;
using ContentBuilder.Tables;
using ModelMaker;

namespace ModelMakerTests;

public class PlaceTests
{
    /// <summary>
    /// Taken from the studio's own list, so a new place is tested without a change here.
    /// </summary>
    public static TheoryData<string> Places => [.. Studio.Places.Keys];

    [Theory, MemberData(nameof(Places))]
    public void Walkable_cells_are_on_solid_ground(string name)
    {
        var place = Studio.Places[name]();
        var grid = new WalkGrid(place);
        var free = 0;
        for (var z = 0; z < Land.Size; z++)
            for (var x = 0; x < Land.Size; x++)
            {
                if (grid.Blocked(x, z)) continue;
                free++;
                // Adding 0.5 tests the centre of the cell, because x and z are its lower corner.
                Assert.False(place.IsBuilt(new Vector2(x + 0.5f, z + 0.5f), 0, Place.Post), $"({x}, {z}) lies inside something");
                Assert.True(grid.Height(x, z) > place.Land.Height(x, z) - 0.01f, $"({x}, {z}) lies below the ground");
                // Where the water is deeper than wading depth, a free cell must have something
                // above the water to stand on, such as a bridge.
                if (place.Land.Depth(x, z) > WalkGrid.Wading) Assert.True(grid.Height(x, z) > place.Land.Water(x, z), $"({x}, {z}) lies under water");
            }
        Assert.False(grid.Blocked((int)place.Entry.X, (int)place.Entry.Y));
        // If the grid blocked nearly everything, the checks above would pass without testing much.
        Assert.True(free > 800, $"only {free} cells are free");
        // The hills may rise over blocked cells and outside the map, but not over ground where a
        // character can stand.
        foreach (var p in SurfaceOf(place.Land.Meshes().First(mesh => mesh.Name == "hills")))
            if (p is { X: > 0 and < Land.Size, Z: > 0 and < Land.Size } && !grid.Blocked((int)p.X, (int)p.Z))
                Assert.True(p.Y < place.Land.Height(p.X, p.Z), $"the hills round the place bury who stands at ({p.X}, {p.Z})");
    }

    /// <summary>
    /// Yields points spread over each triangle and not just its corners, since a large triangle can
    /// rise above the ground between them. With 8 parts per edge, u + v &lt;= 8 gives 9 + 8 + ... +
    /// 1 = 45 points per triangle, edges included.
    /// </summary>
    static IEnumerable<Vector3> SurfaceOf(Thing thing)
    {
        const int parts = 8;
        var s = thing.Surfaces[0];
        for (var i = 0; i < s.Triangles.Count; i += 3)
        {
            // Triangles is a flat list of vertex indices, three for each triangle.
            Vector3 a = s.Vertices[s.Triangles[i]].Position, b = s.Vertices[s.Triangles[i + 1]].Position, c = s.Vertices[s.Triangles[i + 2]].Position;
            for (var u = 0; u <= parts; u++)
                for (var v = 0; u + v <= parts; v++)
                    yield return a + (b - a) * u / parts + (c - a) * v / parts;
        }
    }

    /// <summary>The server places characters and lets them wander without any knowledge of the terrain.</summary>
    [Fact]
    public void Characters_placed_by_the_server_can_walk()
    {
        // Grids are found by file name here and by scene id in the next dictionary, because the
        // world file and the gates know only ids.
        var places = Studio.Places.ToDictionary(static place => place.Key, static place => new WalkGrid(place.Value()));
        var grids = new Dictionary<int, WalkGrid>();
        foreach (var scene in Rows("SceneInfo"))
        {
            // A scene whose file is not a studio place gets no grid, and Free then accepts any
            // position in it.
            if (!places.TryGetValue(scene.GetProperty("FileName").GetString()!, out var grid)) continue;
            var id = scene.GetProperty("Id").GetInt32();
            // This loop has to run before the two below. Without the entries, their positions
            // would pass unchecked.
            grids[id] = grid;
            Free(id, scene.GetProperty("InitX")[0].GetSingle(), scene.GetProperty("InitZ")[0].GetSingle());
        }
        foreach (var scene in Read("src/Server/world.json").GetProperty("scenes").EnumerateArray())
        {
            if (!scene.TryGetProperty("wanderers", out var wanderers)) continue;
            foreach (var one in wanderers.EnumerateArray())
                Free(scene.GetProperty("id").GetInt32(), one.GetProperty("x").GetSingle(), one.GetProperty("z").GetSingle());
        }
        foreach (var gate in Rows("Teleport"))
        {
            Free(gate.GetProperty("DstSceneID").GetInt32(), gate.GetProperty("DstPosX").GetSingle(), gate.GetProperty("DstPosZ").GetSingle());
            float x = gate.GetProperty("SrcPosX").GetSingle(), y = gate.GetProperty("SrcPosY").GetSingle(), z = gate.GetProperty("SrcPosZ").GetSingle();
            // The cast picks the cell, so 12.7 becomes 12. Without a grid, ground falls back to y
            // and the difference is 0.
            var ground = grids.GetValueOrDefault(gate.GetProperty("SrcSceneID").GetInt32())?.Height((int)x, (int)z) ?? y;
            Assert.True(MathF.Abs(y - ground) < 0.1f, $"the gate {gate.GetProperty("Id")} stands at the height {y}, and the ground there at {ground}");
        }

        // The test scene has no walk grid here, so its positions are not checked.
        void Free(int scene, float x, float z) =>
            Assert.False(grids.GetValueOrDefault(scene)?.Blocked((int)x, (int)z) == true, $"({x}, {z}) in scene {scene} is blocked");
    }

    /// <summary>Missions in the tables guide players to NPCs, whose positions are defined by the server.</summary>
    [Fact]
    public void Missions_lead_to_the_positions_of_their_NPCs()
    {
        // The target NPC is compared only for missions of this type.
        const int talk = 1;
        // The same role may stand at several places in a scene, so this is a lookup and not a
        // dictionary. For an unknown key it gives an empty sequence, and Assert.Contains then
        // fails with a readable message.
        var people = Read("src/Server/world.json").GetProperty("scenes").EnumerateArray().Where(static scene => scene.TryGetProperty("wanderers", out _))
            .SelectMany(static scene => scene.GetProperty("wanderers").EnumerateArray()
                .Select(one => (Scene: Number(scene, "id"), Role: Number(one, "role"), Place: Place(one, "x", "z"))))
            .ToLookup(static one => (one.Scene, one.Role), static one => one.Place);
        // The first name of each pair begins the position and scene columns, the second the id
        // column. They differ in spelling for AccepteNpc and AcceptNpc, so they cannot be merged.
        // A mission without the id column has no such NPC and is skipped.
        foreach (var mission in Rows("MissionDictionary"))
            foreach (var (place, whom) in new[] { ("AccepteNpc", "AcceptNpc"), ("TargetNpc", "TargetNpc"), ("CompleteNpc", "CompleteNpc") })
                if (mission.TryGetProperty(whom + "DataID", out _) && (place != "TargetNpc" || Number(mission, "MissionType") == talk))
                    Assert.Contains(Place(mission, place + "PosX", place + "PosZ"), people[(Number(mission, place + "SceneID"), Number(mission, whom + "DataID"))]);

        static int Number(JsonElement row, string name) => row.GetProperty(name).GetInt32();
        // Positions are compared exactly, so the table and the world file must hold the same
        // numbers, not just close ones.
        static Vector2 Place(JsonElement row, string x, string z) => new(row.GetProperty(x).GetSingle(), row.GetProperty(z).GetSingle());
    }

    /// <summary>
    /// Converts the rows to JsonElement, so that tables and the world file can be read in the same
    /// way.
    /// </summary>
    static JsonElement.ArrayEnumerator Rows(string table) =>
        JsonSerializer.SerializeToElement(TableSources.ReadRows(Find($"content/tables/{table}.json"))).EnumerateArray();

    /// <summary>
    /// The parser rejects comments and trailing commas by default, so both are allowed explicitly
    /// for these files.
    /// </summary>
    static JsonElement Read(string file) =>
        JsonDocument.Parse(File.ReadAllText(Find(file)), new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }).RootElement;

    static string Find(string file)
    {
        // Climbs from the folder of the test binaries to the first one that holds a .slnx file,
        // which is taken as the root for relative paths.
        DirectoryInfo? root = new(AppContext.BaseDirectory);
        while (root != null && root.GetFiles("*.slnx").Length == 0) root = root.Parent;
        return Path.Combine(root!.FullName, file);
    }

    [Fact]
    public void The_grid_file_matches_the_grid()
    {
        var place = Village.Make();
        var grid = new WalkGrid(place);
        var file = grid.Write();
        // The two sizes of the grid are 16-bit numbers at bytes 12 and 14.
        Assert.Equal(Land.Size, BitConverter.ToUInt16(file, 12));
        Assert.Equal(Land.Size, BitConverter.ToUInt16(file, 14));
        foreach ((var x, var z) in new[] { (108, 50), (50, 40), (70, 62), (0, 0), (126, 69) })
        {
            // The cells follow a header of 40 bytes, row by row, with 20 bytes each, so cell (1,
            // 0) starts at byte 60. A cell holds x, height and z as floats at offsets 0, 4 and 8,
            // and the lowest bit at offset 16 tells whether it is blocked.
            var cell = 40 + 20 * (z * Land.Size + x);
            Assert.Equal((x, grid.Height(x, z), z, grid.Blocked(x, z)), ((int)BitConverter.ToSingle(file, cell),
                BitConverter.ToSingle(file, cell + 4), (int)BitConverter.ToSingle(file, cell + 8), (file[cell + 16] & 1) != 0));
        }
    }

    /// <summary>
    /// The third value says whether the cell is free, the opposite of what Blocked returns.
    /// </summary>
    [Theory]
    [InlineData(70, 62, true)]      // On the long bridge.
    [InlineData(50, 40, false)]     // In the lake.
    [InlineData(88, 60, false)]     // The railings of the bridge, above the shore.
    [InlineData(88, 63, false)]
    [InlineData(81, 80, true)]      // On the dock.
    [InlineData(81, 81, false)]     // Half on the dock, half in the water.
    [InlineData(104, 56, true)]     // A lantern post, which is too thin to block a cell.
    [InlineData(109, 64, false)]    // The well.
    [InlineData(108, 8, false)]     // So far south that the camera would show the end of the terrain.
    [InlineData(40, 20, false)]     // Behind a hill that hides the character.
    public void Obstacles_and_deep_water_block_movement(int x, int z, bool free) => Assert.Equal(free, !village.Value.Blocked(x, z));

    /// <summary>
    /// Static, because xUnit creates a new instance of the class for each case. The village is thus
    /// built once, and only if a case needs it.
    /// </summary>
    static readonly Lazy<WalkGrid> village = new(static () => new(Village.Make()));
}
