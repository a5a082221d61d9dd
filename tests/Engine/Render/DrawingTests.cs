/*
 * Draws small scenes and checks single pixels, covering draw order, replacement shaders, clipping,
 * textures, several cameras, shader errors and lightmaps. Most tests call MakeCamera and MakeQuad,
 * change one setting and compare pictures from stage.Shoot. The default picture has its centre at
 * (160, 90), and the orthographic camera shows 90 pixels per unit, from which the pixel positions
 * follow.
 */
using System.Runtime.InteropServices;
using Engine;

namespace EngineTests;

public sealed class DrawingTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of this class for each test, so every test gets its own stage,
    /// and Dispose ends it.
    /// </summary>
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    /// <summary>
    /// A size of 1 means one unit above and one below the centre, so 180 pixels cover 2 units. The
    /// default mask of -1 has all bits set and includes every layer.
    /// </summary>
    static Camera MakeCamera(int mask = -1)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = 1f;
        camera.CullingMask = mask;
        camera.Clear = ClearMode.Colour;
        camera.Background = Colour.Black;
        camera.Transform.Position = new Vector3(0f, 0f, -10f);
        return camera;
    }

    /// <summary>
    /// Half is half the side length. The corners run from lower left over upper left to lower
    /// right, and the texture coordinates follow the same order.
    /// </summary>
    static DrawBatch MakeQuad(Colour colour, Vector2 centre, float half, float z = 0f)
    {
        var batch = new DrawBatch { Material = new Material(Shader.Find("Engine/Widget")) };
        batch.FillQuads(
            [new(centre.x - half, centre.y - half, z), new(centre.x - half, centre.y + half, z),
            new(centre.x + half, centre.y + half, z), new(centre.x + half, centre.y - half, z)],
            [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)], [colour, colour, colour, colour]);
        return batch;
    }

    [Fact]
    public void Batches_are_drawn_by_sorting_order_then_queue_then_creation()
    {
        MakeCamera();
        // Red covers 36 pixels to each side of x = 115, and green only 18. The point 25 pixels to
        // the right therefore shows red alone.
        var red = MakeQuad(Colour.Red, new(-0.5f, 0f), 0.4f);
        var green = MakeQuad(Colour.Green, new(-0.5f, 0f), 0.2f);
        var blue = MakeQuad(Colour.Blue, new(0.5f, 0f), 0.4f);
        // White is created after blue and would cover it, but the higher queue draws blue later.
        blue.Queue = 3010;
        var white = MakeQuad(Colour.White, new(0.5f, 0f), 0.2f);
        var picture = stage.Shoot(saveAs: "batches");
        Assert.Equal(Colour.Green, picture.Get(160 - 45, 90));
        Assert.Equal(Colour.Red, picture.Get(160 - 45 + 25, 90));
        Assert.Equal(Colour.Blue, picture.Get(160 + 45, 90));
        // The sorting order counts before the queue, so white now wins although blue's queue is
        // higher.
        white.SortingOrder = 1;
        Assert.Equal(Colour.White, stage.Shoot().Get(160 + 45, 90));
        Assert.Equal(Colour.Red, stage.Shoot().Get(160 - 45 + 25, 90));
        EngineObject.DestroyNow(red);
        Assert.Equal(Colour.Black, stage.Shoot().Get(160 - 45 + 25, 90));
        Assert.True(green != null);
    }

    [Fact]
    public void A_replacement_shader_draws_only_objects_with_its_tag()
    {
        var camera = MakeCamera();
        Stand("Custom/ShaderForPlayer", -0.8f);
        Stand("Engine/Lit", 0.8f);
        // With a tag name, only objects whose own shader has that tag are drawn. The call without
        // one below draws both.
        camera.SetReplacement(Shader.Find("Shaders/PlayerShadowRep"), "ShadowType");
        var picture = stage.Shoot();
        Assert.Equal((true, false), (Shows(-0.8f), Shows(0.8f)));
        camera.SetReplacement(Shader.Find("Shaders/PlayerShadowRep"));
        picture = stage.Shoot();
        Assert.Equal((true, true), (Shows(-0.8f), Shows(0.8f)));

        // Reads the variable picture at the time of the call, so it must be assigned again before
        // each check.
        bool Shows(float x) => picture.Get(160 + (int)(x * 90f), 90) != Colour.Black;

        static void Stand(string shader, float x)
        {
            var thing = new SceneObject().Add<MeshRenderer>();
            (thing.Mesh, thing.SharedMaterial, thing.Transform.Position) = (Mesh.Cube(), new Material(Shader.Find(shader)), new Vector3(x, 0f, 0f));
        }
    }

    [Fact]
    public void Clip_regions_have_soft_edges()
    {
        MakeCamera();
        var quad = MakeQuad(Colour.White, default, 1f);
        // The region covers x from 0 to 1, with a soft border of 0.25 on its sides. Pixel 171 lies
        // at 11 / 90 = 0.122, and 0.122 / 0.25 gives about half brightness.
        quad.Clips = [new ClipRegion(new Vector2(0.5f, 0f), new Vector2(0.5f, 1f), new Vector2(0.25f, 0f))];
        var picture = stage.Shoot(saveAs: "clip");
        Assert.Equal(Colour.Black, picture.Get(150, 90));
        Assert.Equal(Colour.White, picture.Get(160 + 45, 90));
        Assert.InRange(picture.Get(160 + 11, 90).r, 0.3f, 0.7f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_part_of_a_texture_can_be_changed(bool isKept)
    {
        MakeCamera();
        var quad = MakeQuad(Colour.White, default, 1f);
        var picture = new Picture(8, 8) { Filter = TextureFilter.Point, KeepsPixels = isKept };
        quad.Texture = picture;
        // This first picture puts the white texture to use, so the change below has to update a
        // texture that was already drawn.
        Assert.Equal(Colour.White, stage.Shoot().Get(100, 30));
        picture.SetBlock(0, 0, 4, 4, Enumerable.Repeat(new byte[] { 255, 0, 0, 255 }, 16).SelectMany(static b => b).ToArray());
        picture.Apply();
        var shot = stage.Shoot(saveAs: "block");
        // The quad covers x from 70 to 250, which makes each texel 22.5 pixels wide. Pixel (100,
        // 30) falls in texel (1, 1), inside the changed block, and (220, 30) in texel (6, 1),
        // outside it.
        Assert.Equal(Colour.Red, shot.Get(100, 30));
        Assert.Equal(Colour.White, shot.Get(220, 30));
        Assert.Equal(Colour.White, shot.Get(100, 150));

        // There is no Apply here: Get must return the new pixels at once, whether or not the
        // picture keeps its pixels.
        picture.SetBlock(7, 7, 1, 1, [0, 0, 255, 255]);
        Assert.Equal((Colour.Red, Colour.White, Colour.Blue), (picture.Get(0, 0), picture.Get(4, 0), picture.Get(7, 7)));
    }

    /// <summary>Software rendering, which the tests use, has no anti-aliasing by default, so this test enables it.</summary>
    [Fact]
    public void A_second_camera_draws_over_an_anti_aliased_image()
    {
        RenderSettings.AntiAliasing = 4;
        Camera below = new SceneObject("below").Add<Camera>(), above = new SceneObject("above").Add<Camera>();
        (below.Orthographic, below.Clear, below.Background) = (true, ClearMode.Colour, Colour.Red);
        (above.Clear, above.Depth) = (ClearMode.Depth, 1f);
        var quad = MakeQuad(Colour.Green, default, 1f, z: 5f);
        quad.Layer = 3;
        // The lower camera draws nothing but its background, so green can come only from the upper
        // one.
        below.CullingMask = 0;
        var shot = stage.Shoot();
        Assert.Equal((Colour.Green, Colour.Red), (shot.Get(160, 90), shot.Get(5, 5)));
    }

    /// <summary>With software rendering, the scene is normally scaled up, which makes its edges soft.</summary>
    [Fact]
    public void Screenshots_have_the_full_resolution()
    {
        var camera = new SceneObject("scene").Add<Camera>();
        (camera.Clear, camera.Background) = (ClearMode.Colour, Colour.Black);
        MakeQuad(Colour.White, default, 1f, z: 5f);
        Assert.True(HasSoftEdges());
        // This holds for the next picture only, which is why the edges must be soft again in the
        // third check.
        Rendering.UseFullResolution();
        Assert.False(HasSoftEdges());
        Assert.True(HasSoftEdges());

        bool HasSoftEdges()
        {
            var shot = stage.Shoot();
            // The scene is pure black and white, so a middle value in this row can come only from
            // a smoothed edge.
            return Enumerable.Range(0, shot.Width).Any(x => shot.Get(x, 90).r is > 0.1f and < 0.9f);
        }
    }

    /// <summary>This only applies to software rendering. A hidden window covers nothing.</summary>
    [Fact]
    public void A_covered_scene_is_drawn_less_often()
    {
        Camera scene = new SceneObject("scene").Add<Camera>(), windows = new SceneObject("windows").Add<Camera>();
        scene.Clear = ClearMode.Colour;
        (windows.Orthographic, windows.Clear, windows.Depth, windows.CullingMask) = (true, ClearMode.Depth, 1f, 1 << 5);
        new SceneObject("window") { Layer = 5 }.Add<ScreenCover>();
        // Three different colours in 24 pictures mean that the covered scene was redrawn for every
        // eighth one.
        Assert.Equal(3, Pictures());
        windows.CullingMask = 0;
        Assert.Equal(24, Pictures());

        int Pictures() => Enumerable.Range(0, 24).Select(i =>
        {
            // Each picture gets its own red value, about 10 steps of 255 apart, so each redraw
            // shows up as a new colour. Count runs the query, one picture after another.
            scene.Background = new Colour(i / 24f, 0f, 0f);
            return stage.Shoot().Get(160, 90).r;
        }).Distinct().Count();
    }

    [Fact]
    public void All_variants_of_all_shaders_compile()
    {
        Assert.Empty(stage.Window.CheckShaders());
        var broken = Shader.Read("broken.shader",
            "//! shader Test/Broken\n#include \"common.glsl\"\n#ifdef VERTEX\nvoid main() { gl_Position = ViewProjection * Position; }\n#else\nvoid main() { }\n#endif\n");
        var errors = stage.Window.CheckShaders("Test/Broken");
        Assert.NotEmpty(errors);
        Assert.All(errors, static e => Assert.StartsWith("broken.shader:4: ", e));
        EngineObject.DestroyNow(broken);
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)] delegate void DrawElements(uint mode, int count, uint type, nint from);
    /// <summary>
    /// One int is enough for the query used below, which writes a single value.
    /// </summary>
    [UnmanagedFunctionPointer(CallingConvention.Cdecl)] delegate void ReadArray(uint place, uint what, out int value);
    [UnmanagedFunctionPointer(CallingConvention.Cdecl)] delegate void SetValue(uint place, float x, float y, float z, float w);

    /// <summary>OpenGL before 4.2 allows drivers to lose the default value of an attribute when a draw call reads its array.</summary>
    [Fact]
    public void Meshes_without_colours_stay_white_if_the_driver_loses_default_values()
    {
        MakeCamera();
        // This quad has its own colours, so its draw call reads a colour array and triggers the
        // loss that the plain cube must survive.
        MakeQuad(Colour.Red, new(-0.8f, 0f), 0.2f);
        var plain = new SceneObject("plain").Add<MeshRenderer>();
        (plain.Mesh, plain.SharedMaterial) = (Mesh.Cube(), new Material(Shader.Find("Engine/Lit")));
        var seen = stage.Shoot(2).Get(160, 90);
        Assert.NotEqual(Colour.Black, seen);

        const uint isEnabled = 0x8622;
        var draw = Find<DrawElements>("glDrawElements");
        var read = Find<ReadArray>("glGetVertexAttribiv");
        var set = Find<SetValue>("glVertexAttrib4f");
        // Imitates such a driver: after each real draw call, it sets the default value of every
        // attribute from 1 to 5 whose array is enabled to zero.
        DrawElements forgetful = (mode, count, type, from) =>
        {
            draw(mode, count, type, from);
            for (var place = 1u; place < 6; place++)
            {
                read(place, isEnabled, out var isRead);
                if (isRead != 0) set(place, 0f, 0f, 0f, 0f);
            }
        };
        // Only glDrawElements is replaced, and all other functions still come from SDL.
        Rendering.Attach(name => name == "glDrawElements" ? Marshal.GetFunctionPointerForDelegate(forgetful) : SDL.SDL3.SDL_GL_GetProcAddress(name));
        Rendering.Device!.QueryDriver();
        Assert.Equal(seen, stage.Shoot(2).Get(160, 90));
        // A native function pointer does not keep its delegate alive. Without this line, the
        // garbage collector could free it while the renderer still calls it.
        GC.KeepAlive(forgetful);

        static T Find<T>(string name) => Marshal.GetDelegateForFunctionPointer<T>(SDL.SDL3.SDL_GL_GetProcAddress(name));
    }

    [Fact]
    public void Lightmaps_replace_the_light_of_the_sun()
    {
        MakeCamera();
        var wall = new SceneObject("wall").Add<MeshRenderer>();
        wall.Mesh = Mesh.Cube();
        // The lightmap is read with the second set of coordinates, so the cube needs one.
        wall.Mesh.Uv2 = [.. wall.Mesh.Uv];
        wall.SharedMaterial = new Material(Shader.Find("Engine/Lit"));
        var light = new Picture(2, 1) { Filter = TextureFilter.Point };
        light.Set(0, 0, Colour.Black);
        light.Set(1, 0, new Colour(0.5f, 0f, 0f));
        light.Apply();
        RenderSettings.Lightmaps = [light];
        // The map is already in the settings, but the wall has no index yet, so normal lighting
        // still gives it some blue.
        Assert.True(stage.Shoot().Get(170, 90).b > 0.2f);
        wall.LightmapIndex = 0;
        // Use only the right half of the map.
        wall.LightmapPlace = new Vector4(0.5f, 1f, 0.5f, 0f);
        Assert.True(stage.Shoot().Get(150, 90) is { r: > 0.85f, g: 0f, b: 0f });
        wall.LightmapPlace = new Vector4(0.5f, 1f, 0f, 0f);
        Assert.Equal(Colour.Black, stage.Shoot().Get(150, 90));
    }
}
