/*
 * Checks materials, camera culling, levels of detail and mesh merging in a headless engine,
 * without a window. xUnit creates a new instance of the class for each test case, so `run` exists
 * before a test builds its objects and is disposed after it. The tests that concern drawing set up
 * a scene, advance it with `run.Step` and then read the camera's `Drawn` list, or the messages
 * that `Witness` components write to a shared list. The material and merge tests need no frames
 * and examine the results directly.
 */
using Engine;

namespace EngineTests;

public sealed class MaterialTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    [Fact]
    public void Values_survive_a_change_of_shader_and_unknown_ones_are_ignored()
    {
        var material = new Material(Shader.Find("Custom/ShaderForNPC"));
        // Nothing has been set on the material yet, so the 1 comes from the shader's own default.
        Assert.Equal(1f, material.GetFloat("_FinalColorScale"));
        material.Colour = Colour.Red;
        material.Set("RimPower", 5f);
        material.Set("_Nonsense", 1f);
        Assert.False(material.Has("_Nonsense"));
        Assert.Equal(0f, material.GetFloat("_Nonsense"));
        // Engine/Lit does not know RimPower, so `Has` turns false, but the 5 must still be stored
        // when the first shader returns. A material that discarded the values unknown to its
        // current shader would fail at the end.
        material.Shader = Shader.Find("Engine/Lit");
        Assert.Equal(Colour.Red, material.Colour);
        Assert.False(material.Has("RimPower"));
        material.Shader = Shader.Find("Custom/ShaderForNPC");
        Assert.Equal(5f, material.GetFloat("RimPower"));
    }

    [Fact]
    public void Own_materials_are_copies_and_shared_ones_are_not()
    {
        var material = new Material(Shader.Find("Engine/Lit")) { Colour = Colour.Green };
        MeshRenderer first = new SceneObject().Add<MeshRenderer>(), second = new SceneObject().Add<MeshRenderer>();
        first.SharedMaterials = second.SharedMaterials = [material];
        // Reading `OwnMaterial` gives the first renderer a copy of its own, so blue does not reach
        // the second one. From then on `SharedMaterial` of the first renderer returns that same
        // copy.
        first.OwnMaterial!.Colour = Colour.Blue;
        Assert.Equal(Colour.Green, second.SharedMaterial!.Colour);
        Assert.Same(first.OwnMaterial, first.SharedMaterial);
    }

    /// <summary>
    /// Comparing the queue as well means that finding a shader by name is not enough: its materials
    /// must also be sorted at the expected place.
    /// </summary>
    [Theory]
    [InlineData("Engine/Lit_OccTransparent", 2900)]
    [InlineData("Diffuse_OccTransparent", 2900)]
    [InlineData("Legacy Shaders/Diffuse", 2000)]
    [InlineData("Custom/ShaderForPlayerXAlpha_2", 3000)]
    public void Shaders_used_by_the_game_exist(string name, int queue) => Assert.Equal(queue, new Material(Shader.Find(name)).Queue);

    [Fact]
    public void Cameras_draw_the_visible_objects_on_their_layers()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        // UIBase is left out of the mask, so "window" is not drawn although it stands 5 units in
        // front of the camera.
        camera.CullingMask = Layers.Mask("Default", "Water", "SmallObject");
        // The limit of 20 concerns only SmallObject: the pebble at 10 is drawn, the one at 30 is
        // not, and the lake at 50 is unaffected.
        camera.LayerDistances[Layers.Number("SmallObject")] = 20f;
        var seen = new List<string>();
        Add("near", 0, 5f);
        Add("behind", 0, -5f);
        Add("lake", Layers.Number("Water"), 50f);
        Add("window", Layers.Number("UIBase"), 5f);
        Add("pebble", Layers.Number("SmallObject"), 10f);
        Add("far pebble", Layers.Number("SmallObject"), 30f);
        run.Step(2);
        Assert.Equal(["lake", "near", "pebble"], camera.Drawn.Select(static r => r.Name).Order());
        // Two frames have run but each name appears once, so `OnVisible` reports the change and
        // not every frame in which the object is seen.
        Assert.Equal(["lake", "near", "pebble"], seen.Order());
        SceneObject.Find("near")!.Transform.Position = new Vector3(0f, 0f, -9f);
        run.Step();
        Assert.Equal("near gone", seen[^1]);

        void Add(string name, int layer, float z)
        {
            var o = new SceneObject(name) { Layer = layer };
            o.Transform.Position = new Vector3(0f, 0f, z);
            var renderer = o.Add<MeshRenderer>();
            renderer.Mesh = Mesh.Cube();
            renderer.SharedMaterial = new Material(Shader.Find("Engine/Lit"));
            // The shared list replaces the component's own before the next frame, so that the
            // messages of all objects end up together and in order.
            o.Add<Witness>().Seen = seen;
        }
    }

    [Fact]
    public void A_LOD_group_selects_the_level_by_size()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        MeshRenderer fine = Part("fine"), plain = Part("plain");
        var group = fine.Object.Add<LodGroup>();
        // `Height` is the lower limit of a level. At distance 2 the object is large enough for the
        // first level, at 6 it is between 0.1 and 0.5, and at 60 it is below both, so nothing is
        // drawn.
        group.Levels = [new LodLevel { Height = 0.5f, Renderers = [fine] }, new LodLevel { Height = 0.1f, Renderers = [plain] }];
        Assert.Equal("fine", Shown(2f));
        Assert.Equal("plain", Shown(6f));
        Assert.Equal("", Shown(60f));
        // A forced level is an index into `Levels` and overrides the size, even at a distance
        // where nothing was drawn before.
        group.Forced = 0;
        Assert.Equal("fine", Shown(60f));

        string Shown(float distance)
        {
            camera.Transform.Position = new Vector3(0f, 0f, -distance);
            // `Drawn` is only brought up to date by a frame, so one must run after the camera has
            // moved.
            run.Step();
            return string.Join(' ', camera.Drawn.Select(static r => r.Name));
        }

        static MeshRenderer Part(string name)
        {
            var renderer = new SceneObject(name).Add<MeshRenderer>();
            (renderer.Mesh, renderer.SharedMaterial) = (Mesh.Cube(), new Material(Shader.Find("Engine/Lit")));
            return renderer;
        }
    }

    [Fact]
    public void Merged_meshes_keep_their_positions()
    {
        var mesh = new Mesh();
        mesh.Merge([new(Mesh.Cube(), Matrix4.Identity), new(Mesh.Cube(), Matrix4.Pose(new Vector3(4f, 0f, 0f), Quaternion.FromEuler(0f, 90f, 0f), Vector3.One))]);
        // A cube has 24 vertices and 12 triangles, so two of them give 48 and 24.
        Assert.Equal((48, 24, 48), (mesh.Vertices.Length, mesh.Triangles.Length / 3, mesh.Uv.Length));
        // The cubes are one unit wide and stand at x = 0 and x = 4. Together they reach from -0.5
        // to 4.5, which gives the centre 2 and the width 5.
        Assert.Equal(new Vector3(2f, 0f, 0f), mesh.Bounds.Centre);
        Assert.Equal(new Vector3(5f, 1f, 1f), mesh.Bounds.Size);
        // Vertex 24 is the first one of the second cube, whose normals must be turned along with
        // its positions.
        Assert.True(mesh.Normals[24] == Vector3.Right);
    }

    [Fact]
    public void Merged_mirrored_meshes_keep_their_front_faces_and_lightmaps()
    {
        var cube = Mesh.Cube();
        cube.Uv2 = cube.Uv;
        var mesh = new Mesh();
        // A scale of -1 on one axis mirrors the cube and would turn its triangles inside out,
        // unless merging also reverses the order of their corners.
        mesh.Merge([new(cube, Matrix4.Pose(default, Quaternion.Identity, new Vector3(-1f, 1f, 1f)), new Vector4(0.5f, 0.25f, 0.5f, 0f))]);
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]], mesh.Vertices[mesh.Triangles[i + 2]]);
            // Multiplying by the winding order of the source cube keeps the test independent of
            // which direction the engine treats as the front.
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), Front(cube) * mesh.Normals[mesh.Triangles[i]]) > 0f);
        }
        // The vector holds the scale in its first two values and the offset in the last two.
        // Coordinates from 0 to 1 become 0.5 to 1 in x (times 0.5, plus 0.5) and 0 to 0.25 in y.
        Assert.Equal((0.5f, 1f, 0f, 0.25f), (mesh.Uv2.Min(static p => p.x), mesh.Uv2.Max(static p => p.x), mesh.Uv2.Min(static p => p.y), mesh.Uv2.Max(static p => p.y)));

        // Returns the winding order of the front faces as 1 or -1.
        static float Front(Mesh mesh)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[0]], mesh.Vertices[mesh.Triangles[1]], mesh.Vertices[mesh.Triangles[2]]);
            return MathF.Sign(Vector3.Dot(Vector3.Cross(b - a, c - a), mesh.Normals[mesh.Triangles[0]]));
        }
    }

    sealed class Witness : Component
    {
        public List<string> Seen = [];
        public override void OnVisible() => Seen.Add(Name);
        public override void OnInvisible() => Seen.Add(Name + " gone");
    }
}
