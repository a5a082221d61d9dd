/*
 * Builds a landscape in code for the render tests: Build sets the global light and fog, adds
 * ground, lake, plants, fire, fireflies and people, and returns the camera. Height is the shared
 * ground function. The land mesh samples it, and the water, plants, fire and people call it to
 * find their level, so a change there moves them together. Positions and variations come from
 * DemoShapes.Hash and Noise with fixed arguments instead of a random generator, so repeated calls
 * place objects alike.
 */
using Engine;

namespace EngineTests;

/// <summary>
/// Folk copies Body for each person and looks up Clips by the names in doings, so a figure needs a
/// clip for each name it is given.
/// </summary>
sealed record DemoFigure(Template Body, IReadOnlyDictionary<string, Clip> Clips);

/// <summary>
/// A test scene with a lake, trees and sixty people, which uses most features of the renderer. It is used for screenshots and for comparing runs
/// with and without a window.
/// </summary>
static class DemoScene
{
    /// <summary>
    /// The ring sizes in Folk (10, 18 and 32) add up to this number, so change them together.
    /// </summary>
    public const int People = 60;
    const float Size = 110f;
    /// <summary>
    /// Land makes 4 × 4 meshes of 18 × 18 squares, each with 19 × 19 = 361 vertices.
    /// </summary>
    const int Parts = 4, Cells = 18;
    /// <summary>
    /// The y here is only a placeholder: Fire replaces it with the ground height, and the other
    /// users read just x and z.
    /// </summary>
    static readonly Vector3 hearth = new(-9f, 0f, 3f);
    static readonly string[] doings = ["idle", "salute", "victory", "idle_look", "chuchang_03", "walk"];

    /// <summary>
    /// Returns the ground height at any point in world units, also outside the land mesh. It
    /// depends on nothing but its arguments, so neighbouring meshes and slope samples agree.
    /// </summary>
    public static float Height(float x, float z)
    {
        // The lake is a smooth dip around (12, 16), which Water repeats as its centre. The factor
        // is 1 there, so the ground sinks by the full 3.2, and it fades towards 0 outside.
        float dx = (x - 12f) / 17f, dz = (z - 16f) / 12f, lake = MathF.Exp(-(dx * dx + dz * dz));
        var hills = DemoShapes.Noise(x * 0.045f + 9f, z * 0.045f + 4f) * 5f + DemoShapes.Noise(x * 0.13f, z * 0.13f) * 0.9f;
        // This is 0 up to 26 units from the origin and 1 from 66 units on. At 46 units it is 0.5,
        // halfway between the clearing and the hills.
        var far = Maths.Clamp01((MathF.Sqrt(x * x + z * z) - 26f) / 40f);
        // A clearing in the middle, rising towards the hills.
        return Maths.Lerp(0.35f * DemoShapes.Noise(x * 0.2f, z * 0.2f), hills + far * 5f, far) - lake * 3.2f;
    }

    /// <summary>
    /// Expects at least one figure, because Folk takes a remainder by their count. Light changes
    /// global render settings, so these stay set after the call.
    /// </summary>
    public static Camera Build(IReadOnlyList<DemoFigure> figures)
    {
        Light();
        Land();
        Water();
        Plants();
        Fire(hearth);
        Fireflies();
        Folk(figures);
        var camera = new SceneObject("Main Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 38f;
        // The farthest corner of the land, (110, 110), is about 174 units from the camera, so this
        // distance includes all of the ground.
        camera.Far = 220f;
        camera.Transform.Position = new Vector3(-17f, 3.9f, -9f);
        camera.Transform.LookAt(new Vector3(-4.5f, 1.2f, 6f));
        camera.Object.Add<Bloom>();
        return camera;
    }

    /// <summary>Adds a glow to bright areas, by blurring them at a quarter of the resolution.</summary>
    public sealed class Bloom : ImageEffect
    {
        readonly Material material = new(Shader.Find("Shaders/ImageEffect/MobileBloom"));

        /// <summary>
        /// Passes 1 to 3 go from source to a, to b and back to a, so the finished glow ends in a.
        /// Pass 0 then reads it through _Bloom together with the full-size source.
        /// </summary>
        public override void OnImage(RenderTexture source, RenderTexture target)
        {
            int width = source.Width / 4, height = source.Height / 4;
            RenderTexture a = RenderTexture.Rent(width, height), b = RenderTexture.Rent(width, height);
            material.Set("_Parameter", new Vector4(1.2f, 0f, 0.72f, 0.9f));
            Draw.Copy(source, a, material, 1);
            Draw.Copy(a, b, material, 2);
            Draw.Copy(b, a, material, 3);
            material.Set("_Bloom", a);
            Draw.Copy(source, target, material, 0);
            // Both textures are rented, so they go back only after the last pass that reads them.
            a.Return();
            b.Return();
        }
    }

    static void Light()
    {
        // The type argument is the engine's component, not this method of the same name, because
        // C# looks up only types there.
        var sun = new SceneObject("mainlight").Add<Light>();
        sun.Transform.Euler = new Vector3(33f, -62f, 0f);
        sun.Colour = new Colour(1.05f, 0.86f, 0.62f);
        sun.Shadows = ShadowKind.Soft;
        sun.ShadowStrength = 0.9f;
        RenderSettings.Ambient = new Colour(0.5f, 0.56f, 0.68f);
        RenderSettings.AmbientGround = new Colour(0.3f, 0.25f, 0.24f);
        RenderSettings.Fog = true;
        RenderSettings.FogMode = FogMode.Exponential;
        RenderSettings.FogDensity = 0.0095f;
        RenderSettings.FogColour = new Colour(0.74f, 0.8f, 0.86f);
        var sky = new Material(Shader.Find("Engine/Sky"));
        sky.Set("_Low", new Colour(0.95f, 0.88f, 0.78f));
        sky.Set("_Middle", new Colour(0.62f, 0.77f, 0.9f));
        RenderSettings.Sky = sky;
    }

    /// <summary>
    /// Returns a new material on each call. Callers that want many objects to share one, such as
    /// Plants, must keep the result. The amount is set even without the SWAY keyword.
    /// </summary>
    static Material Surface(bool sway = false, float amount = 0.12f)
    {
        var material = new Material(Shader.Find("Engine/Lit"));
        material.Keyword("SWAY", sway);
        material.Set("_Sway", amount);
        return material;
    }

    /// <summary>
    /// Turn is in degrees around the vertical axis. Meshes with vertices already in world
    /// coordinates, such as land and lake, pass default as their place.
    /// </summary>
    static MeshRenderer Put(string name, Mesh mesh, Material material, Vector3 at, float turn = 0f, float scale = 1f)
    {
        var renderer = new SceneObject(name).Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = material;
        renderer.Transform.SetLocal(at, Quaternion.FromEuler(0f, turn, 0f), Vector3.One * scale);
        return renderer;
    }

    static void Land()
    {
        var ground = Surface();
        ground.MainTexture = Strokes();
        const float part = Size * 2f / Parts, cell = part / Cells;
        for (var px = 0; px < Parts; px++)
            for (var pz = 0; pz < Parts; pz++)
            {
                // The parts are 55 units wide, so their left edges lie at -110, -55, 0 and 55.
                float left = px * part - Size, near = pz * part - Size;
                var mesh = new Mesh { Name = "land" };
                var vertices = new Vector3[(Cells + 1) * (Cells + 1)];
                var (normals, colours, uv) = (new Vector3[vertices.Length], new Colour[vertices.Length], new Vector2[vertices.Length]);
                var triangles = new List<int>();
                for (var z = 0; z <= Cells; z++)
                    for (var x = 0; x <= Cells; x++)
                    {
                        // Vertices are stored row by row, so i + 1 is the next one in x and i +
                        // Cells + 1 the next one in z.
                        var i = z * (Cells + 1) + x;
                        float wx = left + x * cell, wz = near + z * cell, h = Height(wx, wz);
                        vertices[i] = new Vector3(wx, h, wz);
                        // The slope comes from heights 0.6 to each side, and 1.2 is the distance
                        // between these samples. Flat ground gives (0, 1, 0), and a rise of 1 in 1
                        // gives y = 0.71. Using Height instead of the triangles avoids visible
                        // seams between parts.
                        normals[i] = new Vector3(Height(wx - 0.6f, wz) - Height(wx + 0.6f, wz), 1.2f, Height(wx, wz - 0.6f) - Height(wx, wz + 0.6f)).Normalised;
                        colours[i] = GroundColour(wx, wz, h, normals[i].y);
                        // World coordinates let the strokes continue across the parts. The texture
                        // repeats every 5 units.
                        uv[i] = new Vector2(wx, wz) * 0.2f;
                        // The last row and column have no square beyond them, and indices from
                        // there would join wrong vertices or leave the array.
                        if (x == Cells || z == Cells) continue;
                        triangles.AddRange([i, i + Cells + 1, i + 1, i + 1, i + Cells + 1, i + Cells + 2]);
                    }
                (mesh.Vertices, mesh.Normals, mesh.Colours, mesh.Uv, mesh.Triangles) = (vertices, normals, colours, uv, [.. triangles]);
                Put("land", mesh, ground, default);
            }
    }

    /// <summary>
    /// Blends in layers, and the later ones cover the earlier: grass, path, rock, then sand.
    /// Despite its name, steep is the y of the normal, so 1 means flat.
    /// </summary>
    static Colour GroundColour(float x, float z, float height, float steep)
    {
        var grass = Colour.Lerp(new Colour(0.4f, 0.54f, 0.25f), new Colour(0.66f, 0.68f, 0.32f), DemoShapes.Noise(x * 0.11f, z * 0.11f));
        // Distance in x from a path that winds around x = -3 by up to 3 units. It is pure path up
        // to 1.1 and pure grass from 2.5.
        var path = MathF.Abs(x + 3f + MathF.Sin(z * 0.14f) * 3f);
        grass = Colour.Lerp(new Colour(0.76f, 0.64f, 0.45f), grass, Maths.Clamp01((path - 1.1f) / 1.4f));
        // Ground is fully rock at a normal y of 0.78 or less, and rock ends at 0.88.
        grass = Colour.Lerp(new Colour(0.55f, 0.5f, 0.46f), grass, Maths.Clamp01((steep - 0.78f) / 0.1f));
        // Sand is complete at -0.75, the water level in Water, and fades out at -0.25.
        return Colour.Lerp(new Colour(0.82f, 0.73f, 0.54f), grass, Maths.Clamp01((height + 0.75f) / 0.5f)) with { a = 1f };
    }

    /// <summary>Creates a texture of short brush strokes for the ground.</summary>
    static Picture Strokes()
    {
        var picture = new Picture(256, 256, PictureFormat.Rgba, mipmaps: true) { Filter = TextureFilter.Trilinear };
        picture.Bytes.Fill(255);
        for (var i = 0; i < 2600; i++)
        {
            float x = DemoShapes.Hash(i, 1f) * 256f, y = DemoShapes.Hash(i, 2f) * 256f, shade = 0.8f + DemoShapes.Hash(i, 3f) * 0.2f, lean = DemoShapes.Hash(i, 4f) - 0.5f;
            // The mask wraps strokes around the edges, so that the texture tiles: a column of -2
            // becomes 254. It works because the size, 256, is a power of two.
            for (var s = 0; s < 9; s++) picture.Set((int)(x + s * lean) & 255, (int)(y + s) & 255, new Colour(shade, shade, shade * 0.97f));
        }
        picture.Apply();
        return picture;
    }

    static void Water()
    {
        const int cells = 24;
        // The level must match the sand limit in GroundColour. The square reaches 26 units from
        // the lake's centre to each side.
        const float level = -0.75f, reach = 26f;
        var mesh = new Mesh { Name = "lake" };
        var vertices = new List<Vector3>();
        var depths = new List<Vector2>();
        var triangles = new List<int>();
        for (var z = 0; z <= cells; z++)
            for (var x = 0; x <= cells; x++)
            {
                float wx = 12f + (x * 2f / cells - 1f) * reach, wz = 16f + (z * 2f / cells - 1f) * reach;
                vertices.Add(new Vector3(wx, level, wz));
                // The texture coordinate carries the water depth instead of a place in a picture.
                // It is 0 at the shore, negative under land and about 1.3 to 1.5 at the centre.
                depths.Add(new Vector2((level - Height(wx, wz)) / 1.6f, 0f));
                if (x == cells || z == cells) continue;
                var i = z * (cells + 1) + x;
                // Tests the ground near the middle of the square, as squares are about 2.2 wide.
                // The margin of 1.2 keeps squares that are only partly under land, so the shore
                // has no gaps. Vertices of skipped squares remain, which keeps the index formula
                // simple.
                if (Height(wx + 1f, wz + 1f) < level + 1.2f) triangles.AddRange([i, i + cells + 1, i + 1, i + 1, i + cells + 1, i + cells + 2]);
            }
        (mesh.Vertices, mesh.Uv, mesh.Triangles) = ([.. vertices], [.. depths], [.. triangles]);
        Put("lake", mesh, new Material(Shader.Find("Engine/Water")), default).Object.Layer = Layers.Number("Water");
    }

    /// <summary>
    /// Tries 1100 fixed places and puts at most one plant or rock at each. The same i gives the
    /// same result each time.
    /// </summary>
    static void Plants()
    {
        Mesh[] pines = [DemoShapes.Pine(0), DemoShapes.Pine(1)], maples = [DemoShapes.Maple(0), DemoShapes.Maple(1), DemoShapes.Maple(2)],
            rocks = [DemoShapes.Rock(0), DemoShapes.Rock(1)];
        Material leaves = Surface(true, 0.14f), stone = Surface(), blades = Surface(true, 0.16f);
        var grass = DemoShapes.Grass();
        for (var i = 0; i < 1100; i++)
        {
            // The square root spreads places evenly over the area; without it they would crowd
            // near the middle.
            float turn = DemoShapes.Hash(i, 5f) * 360f, far = 6f + 70f * MathF.Sqrt(DemoShapes.Hash(i, 6f));
            // Each step turns by about 137.5 degrees, so the places do not line up in rows.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            float x = cos * far, z = sin * far, h = Height(x, z), grove = DemoShapes.Noise(x * 0.07f + 3f, z * 0.07f);
            // Keep the water, the clearing and the area around the camera free.
            var open = new Vector2(x - hearth.x, z - hearth.z).Length < 5f || new Vector2(x + 17f, z + 10f).Length < 9f;
            if (h < -0.5f || open) continue;
            var scale = 0.75f + DemoShapes.Hash(i, 7f) * 0.6f;
            // The first matching case wins. For i = 12, a far place in a grove gets a pine, and
            // otherwise it can get a maple. The variant uses i / 4, because i is a multiple of 4
            // here and i % 2 would always be 0. The 0.1 sinks the foot into sloping ground.
            if (far > 17f && i % 4 == 0 && grove > 0.35f) Put("pine", pines[i / 4 % 2], leaves, new Vector3(x, h - 0.1f, z), turn, scale);
            else if (far > 13f && i % 11 == 1) Put("maple", maples[i / 11 % 3], leaves, new Vector3(x, h - 0.1f, z), turn, scale);
            else if (i % 13 == 2) Put("rock", rocks[i % 2], stone, new Vector3(x, h - 0.1f, z), turn, scale * 0.7f);
            else if (far < 34f && i % 2 == 1) Put("grass", grass, blades, new Vector3(x, h, z), turn, scale * 1.3f).CastsShadow = false;
        }
    }

    static void Fire(Vector3 at)
    {
        at.y = Height(at.x, at.z);
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 3f);
            Put("stone", DemoShapes.Rock(i % 2), Surface(), at + new Vector3(cos * 0.55f, -0.05f, sin * 0.55f), i * 70f, 0.26f);
        }
        // The numbers are rate, life, speed, size and radius.
        var flames = Stream("flames", at, 26f, 0.75f, 1.5f, 0.75f, 0.25f, [new Colour(1f, 0.75f, 0.3f, 0f), new Colour(1f, 0.62f, 0.2f, 0.85f), new Colour(1f, 0.25f, 0.08f, 0f)]);
        flames.Angle = 6f;
        var sparks = Stream("sparks", at, 9f, 1.8f, 1.9f, 0.05f, 0.2f, [new Colour(1.6f, 1f, 0.4f), new Colour(1f, 0.4f, 0.1f, 0f)]);
        sparks.Drag = 0.3f;
        var smoke = Stream("smoke", at + Vector3.Up * 0.9f, 4f, 5f, 0.8f, 1.1f, 0.2f,
            [new Colour(0.6f, 0.58f, 0.6f, 0f), new Colour(0.66f, 0.66f, 0.7f, 0.22f), new Colour(0.8f, 0.82f, 0.86f, 0f)]);
        smoke.SizeOverLife = Curve.Linear(0f, 0.5f, 1f, 2.6f);
        // Stream adds only Particles, so this relies on that component bringing its own renderer.
        // The new material changes the shader but keeps the default particle texture.
        smoke.Get<ParticleRenderer>()!.SharedMaterial = new Material(Shader.Find("Engine/Smoke")) { MainTexture = ParticleRenderer.DefaultMaterial.MainTexture };
    }

    static Particles Stream(string name, Vector3 at, float rate, float life, float speed, float size, float radius, Colour[] colours)
    {
        var p = new SceneObject(name).Add<Particles>();
        p.Transform.Position = at;
        (p.Rate, p.Lifetime, p.StartSpeed, p.StartSize, p.ShapeSize, p.Colours, p.Spread, p.RandomTurn) = (rate, life, speed, size, Vector3.One * radius, colours, 0.4f, true);
        // Runs the stream for one full lifetime, so the first picture shows its steady state,
        // about rate × life particles: 4 × 5 = 20 for the smoke.
        p.Advance(life);
        p.Play();
        return p;
    }

    static void Fireflies()
    {
        var p = Stream("fireflies", new Vector3(-6f, 1.6f, 4f), 16f, 6f, 0.12f, 0.07f, 1f,
            [new Colour(1f, 0.9f, 0.4f, 0f), new Colour(1.4f, 1.2f, 0.5f), new Colour(1f, 0.8f, 0.3f, 0f)]);
        (p.Shape, p.ShapeSize) = (EmitterShape.Box, new Vector3(14f, 1.3f, 10f));
        // Stream has already filled the system with its first shape. Those particles must go
        // before it is run for another lifetime in the box.
        p.Clear();
        p.Advance(6f);
        p.Play();
    }

    static void Folk(IReadOnlyList<DemoFigure> figures)
    {
        for (var i = 0; i < People; i++)
        {
            // Place the people in circles around the fire.
            int ring = i < 10 ? 0 : i < 28 ? 1 : 2, place = i - (ring == 0 ? 0 : ring == 1 ? 10 : 28), count = ring == 0 ? 10 : ring == 1 ? 18 : 32;
            var (sin, cos) = MathF.SinCos((place + ring * 0.37f) * 2f * MathF.PI / count);
            // The rings cover 2.8 to 4.2, 5.7 to 7.1 and 8.6 to 10 units from the fire, so they
            // never overlap.
            var far = 2.8f + ring * 2.9f + DemoShapes.Hash(i, 8f) * 1.4f;
            float x = hearth.x + cos * far, z = hearth.z + sin * far;
            var figure = figures[i % figures.Count];
            var person = SceneObject.Copy(figure.Body, position: new Vector3(x, Height(x, z), z), name: $"person {i}")!;
            // The angle faces the fire, with up to 20 degrees of variation to each side. A person
            // on the +x side, with cos = 1, gets -90 degrees and looks along -x.
            person.Transform.Euler = new Vector3(0f, MathF.Atan2(-cos, -sin) * Maths.RadToDeg + DemoShapes.Hash(i, 9f) * 40f - 20f, 0f);
            var player = person.Add<ClipPlayer>();
            // With two figures, the first gets the names at even places in doings and the second
            // those at odd places, as 2 divides 6.
            var name = doings[i % doings.Length];
            player.Add(figure.Clips[name], name);
            player.Play(name);
            var state = player[name]!;
            (state.Wrap, state.Time) = (WrapMode.Loop, DemoShapes.Hash(i, 10f) * state.Length);
        }
    }
}
