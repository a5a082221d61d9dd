using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>The terrain of a scene, defined by functions for its height, its colour and its water.</summary>
public sealed class Land
{
    /// <summary>The width and depth of the walkable terrain, in metres. The visible terrain extends further.</summary>
    public const int Size = 160;

    const int Step = 2, Beyond = 64, Pixels = 1024;

    public required Func<float, float, float> Shape { get; init; }
    /// <summary>Returns the water level, or null where there is no water.</summary>
    public required Func<float, float, float?> Water { get; init; }
    /// <summary>Returns the colour of the ground. Alpha is 1 where grass grows and 0 on bare ground.</summary>
    public required Func<Land, float, float, Vector4> Colour { get; init; }

    float[,]? heights;

    /// <summary>Returns the height of the ground. It is calculated once for every metre and interpolated.</summary>
    public float Height(float x, float z)
    {
        const int margin = Beyond + 4, side = Size + 2 * margin;
        if (heights == null)
        {
            var all = new float[side, side];
            Parallel.For(0, side, j => { for (var i = 0; i < side; i++) all[j, i] = Shape(i - margin, j - margin); });
            heights = all;
        }
        float a = Math.Clamp(x + margin, 0, side - 1.001f), b = Math.Clamp(z + margin, 0, side - 1.001f);
        int u = (int)a, v = (int)b;
        return float.Lerp(float.Lerp(heights[v, u], heights[v, u + 1], a - u), float.Lerp(heights[v + 1, u], heights[v + 1, u + 1], a - u),
            b - v);
    }

    public float At(Vector2 p) => Height(p.X, p.Y);

    /// <summary>Returns the slope of the ground. 1 corresponds to 45 degrees.</summary>
    public float Slope(float x, float z) =>
        new Vector2(Height(x + 0.7f, z) - Height(x - 0.7f, z), Height(x, z + 0.7f) - Height(x, z - 0.7f)).Length() / 1.4f;

    public float Depth(float x, float z) => Water(x, z) is { } level ? level - Height(x, z) : -1;

    /// <summary>
    /// Returns the meshes of the ground, the surrounding hills and the water. The ground is split into four parts so that those behind the camera
    /// are not drawn.
    /// </summary>
    public IEnumerable<Thing> Meshes()
    {
        const int half = Size / 2, cell = 8;
        for (var j = 0; j < 2; j++)
            for (var i = 0; i < 2; i++)
            {
                float x0 = i * half, z0 = j * half;
                yield return Ground($"ground_{i}{j}", half / Step, (u, v) => new Vector2(x0 + u * half, z0 + v * half), p => new Vector2(p.X / Size, 1 - p.Y / Size));
            }
        var hills = new Thing("hills");
        hills.Add("hills", 80, s =>
        {
            // The hills consist of eight sections around the ground.
            for (var j = -1; j <= 1; j++)
                for (var i = -1; i <= 1; i++)
                {
                    if (i == 0 && j == 0) continue;
                    float x0 = i < 0 ? -Beyond : i * Size, z0 = j < 0 ? -Beyond : j * Size, wide = i == 0 ? Size : Beyond,
                        deep = j == 0 ? Size : Beyond;
                    s.Sheet((int)wide / cell, (int)deep / cell, (u, v) => Under(x0 + u * wide, z0 + v * deep),
                        Patch.Whole, (u, v) => Colour(this, x0 + u * wide, z0 + v * deep) is var c ? c with { W = 0.5f + 0.5f * c.W }
                            : default);
                }
            // A vertical skirt, which closes the gap below the edge of the finer ground when the terrain is seen from outside.
            Vector2[] corners = [new(Size, 0), new(0, 0), new(0, Size), new(Size, Size), new(Size, 0)];
            foreach ((var from, var to) in corners.Zip(corners.Skip(1)))
                s.Sheet(Size / Step, 1, (u, v) => Vector2.Lerp(from, to, u) is var p ? new Vector3(p.X, At(p) - v * cell, p.Y) : default, Patch.Whole,
                    (u, _) => Vector2.Lerp(from, to, u) is var p ? (Colour(this, p.X, p.Y) * 0.6f) with { W = 0.5f } : default);
        });
        hills.Surfaces[0].Change(default, v => v with { Uv = new Vector2(v.Position.X, v.Position.Z) / Size });
        yield return hills;

        // The hills extend a few metres under the edge of the ground. They must stay below its surface there, or they would cover characters.
        Vector3 Under(float x, float z)
        {
            if (x < 0 || x > Size || z < 0 || z > Size) return new Vector3(x, Height(x, z), z);
            const float inside = 5;
            float u = Math.Clamp(x, inside, Size - inside), v = Math.Clamp(z, inside, Size - inside), border = Height(x, z) - 0.3f,
                next = Height(x + (x - u) * cell / inside, z + (z - v) * cell / inside);
            return new Vector3(u, Math.Min(Lowest(u, v) - 1.2f, border - (next - border) * inside / cell), v);
        }
        float Lowest(float x, float z) => Enumerable.Range(-cell, 2 * cell + 1).Min(i => Math.Min(Height(x + i, z), Height(x, z + i)));
        if (WaterSheet() is { } water) yield return water;
    }

    Thing Ground(string name, int cells, Func<float, float, Vector2> at, Func<Vector2, Vector2> onPicture)
    {
        var t = new Thing(name);
        t.Add("ground", 80, s =>
        {
            var mark = s.Here();
            s.Sheet(cells, cells, (u, v) => at(u, v) is var p ? new Vector3(p.X, At(p), p.Y) : default, Patch.Whole);
            s.Change(mark, v => v with { Uv = onPicture(new Vector2(v.Position.X, v.Position.Z)) });
        });
        // The normals are calculated from the height function so that there are no visible seams between the parts.
        t.Surfaces[0].Change(default, v => v with { Normal = NormalAt(v.Position.X, v.Position.Z) });
        return t;
    }

    Vector3 NormalAt(float x, float z) =>
        Vector3.Normalize(new Vector3(Height(x - 1, z) - Height(x + 1, z), 2, Height(x, z - 1) - Height(x, z + 1)));

    /// <summary>
    /// Returns the water surface, or null if there is none. The alpha of the vertex colour is the relative depth, from 0 at the shore to 1. The
    /// texture coordinate is the same value but is negative on land, which lets the shader find the exact shoreline.
    /// </summary>
    Thing? WaterSheet()
    {
        var t = new Thing("water");
        t.Add("water", 180, s =>
        {
            const int step = 2;
            var known = new Dictionary<(int, int), int>();
            for (var z = 0; z < Size; z += step)
                for (var x = 0; x < Size; x += step)
                {
                    (int, int)[] corners = [(x, z + step), (x, z), (x + step, z), (x + step, z + step)];
                    if (!corners.Any(c => Depth(c.Item1, c.Item2) > -0.05f) || corners.Any(c => Water(c.Item1, c.Item2) == null)) continue;
                    int[] at = [.. corners.Select(c =>
                    {
                        if (known.TryGetValue(c, out var i)) return i;
                        var depth = Depth(c.Item1, c.Item2) / 2.2f;
                        return known[c] = s.Add(new Vector3(c.Item1, Water(c.Item1, c.Item2)!.Value, c.Item2), new Vector2(depth, 0),
                            new Vector4(1, 1, 1, Math.Clamp(depth, 0, 1)));
                    })];
                    // The quads are split along the same diagonal as those of the ground so that the shoreline is smooth.
                    s.Quad(at[1], at[0], at[3], at[2]);
                }
        });
        return t.Surfaces[0].Triangles.Count == 0 ? null : t;
    }

    /// <summary>
    /// The colours of the ground without shadows, with painted brush strokes. They are cached, because several scenes can use the same terrain.
    /// </summary>
    readonly Lazy<Vector4[]> bare;

    public Land() => bare = new(() =>
    {
        var all = new Vector4[Pixels * Pixels];
        Parallel.For(0, Pixels, row =>
        {
            for (var column = 0; column < Pixels; column++)
            {
                float x = (column + 0.5f) * Size / Pixels, z = Size - (row + 0.5f) * Size / Pixels;
                var own = Colour!(this, x, z);
                // Alpha is stored as 0.5 to 1, because fully transparent pixels lose their colour in image files.
                all[row * Pixels + column] = (own * (1 + 0.07f * Noise.At(x * 2.3f, z * 0.9f, 5) + 0.06f * Noise.At(x * 1.1f + 40, z * 3.1f,
                    6))) with
                { W = 0.5f + 0.5f * own.W };
            }
        });
        return all;
    });

    /// <summary>Draws the ground texture, with soft shadows below objects.</summary>
    public byte[] Paint(IReadOnlyList<(Vector2 At, float Radius, float Strength)> shade)
    {
        var near = new List<int>?[Size / 8 + 1, Size / 8 + 1];
        for (var i = 0; i < shade.Count; i++)
        {
            (var at, var r, _) = shade[i];
            for (var z = Math.Max(0, (int)((at.Y - r) / 8)); z <= Math.Min(Size / 8, (int)((at.Y + r) / 8)); z++)
                for (var x = Math.Max(0, (int)((at.X - r) / 8)); x <= Math.Min(Size / 8, (int)((at.X + r) / 8)); x++) (near[z,
                    x] ??= []).Add(i);
        }
        var plain = bare.Value;
        var pixels = new SKColor[Pixels * Pixels];
        Parallel.For(0, Pixels, row =>
        {
            for (var column = 0; column < Pixels; column++)
            {
                float x = (column + 0.5f) * Size / Pixels, z = Size - (row + 0.5f) * Size / Pixels, dark = 1;
                foreach (var i in near[(int)z / 8, (int)x / 8] ?? [])
                {
                    var d = Vector2.Distance(shade[i].At, new Vector2(x, z)) / shade[i].Radius;
                    if (d < 1) dark *= 1 - shade[i].Strength * (1 - d * d) * (1 - d * d);
                }
                var colour = plain[row * Pixels + column];
                pixels[row * Pixels + column] = new Vector4(colour.X * dark, colour.Y * dark, colour.Z * (dark * 0.92f + 0.08f),
                    colour.W).Ink2D();
            }
        });
        return PngFile.Of(pixels, Pixels, SKAlphaType.Unpremul);
    }

    /// <summary>A seamless detail texture for close-ups: blades of grass in the red channel and gravel in the green one. Both are grey on average.</summary>
    public static byte[] Detail => detail.Value;

    static readonly Lazy<byte[]> detail = new(PaintDetail);

    static byte[] PaintDetail()
    {
        const int size = 512;
        var dice = new Dice(9);
        var grass = Grey((c, dice) =>
        {
            for (var i = 0; i < 5200; i++)
            {
                float x = dice.Next(), y = dice.Next(), lean = dice.Between(-0.012f, 0.012f), length = dice.Between(0.02f, 0.055f),
                    light = dice.Next();
                using var blade = Brush.Line(new Vector4(light, light, light, 0.55f), dice.Between(0.0022f, 0.0048f));
                Wrapped((dx, dy) => c.DrawLine(x + dx, y + dy, x + lean + dx, y - length + dy, blade));
            }
        });
        var gravel = Grey((c, dice) =>
        {
            for (var i = 0; i < 1500; i++)
            {
                float x = dice.Next(), y = dice.Next(), r = dice.Between(0.002f, 0.011f), light = dice.Between(0.25f, 0.85f);
                using SKPaint shade = Brush.Fill(new Vector4(0.1f, 0.1f, 0.1f, 0.30f)),
                    stone = Brush.Fill(new Vector4(light, light, light, 0.5f));
                Wrapped((dx, dy) =>
                {
                    c.DrawOval(x + dx + r * 0.25f, y + dy + r * 0.3f, r * 1.1f, r * 0.85f, shade);
                    c.DrawOval(x + dx, y + dy, r, r * 0.75f, stone);
                });
            }
        });
        var pixels = new SKColor[size * size];
        for (var i = 0; i < pixels.Length; i++) pixels[i] = new Vector4(grass[i], gravel[i], 0.5f, 1).Ink2D();
        return PngFile.Of(pixels, size);

        float[] Grey(Action<SKCanvas, Dice> draw)
        {
            using var sheet = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Opaque));
            using var canvas = new SKCanvas(sheet);
            canvas.Clear(new SKColor(128, 128, 128));
            canvas.Scale(size);
            draw(canvas, dice);
            float[] all = [.. sheet.Pixels.Select(p => p.Red / 255f)];
            var mean = all.Average();
            return [.. all.Select(v => 0.5f + (v - mean) * 0.85f)];
        }

        static void Wrapped(Action<float, float> draw)
        {
            for (var dy = -1; dy <= 1; dy++)
                for (var dx = -1; dx <= 1; dx++) draw(dx, dy);
        }
    }

    /// <summary>Returns 0 on one side of the range and 1 on the other, with a smooth transition. The range can also be descending.</summary>
    public static float Smooth(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>Returns the distance from a polyline through the given points.</summary>
    public static float FromLine(Vector2 p, params Vector2[] line)
    {
        var best = float.MaxValue;
        for (var i = 0; i + 1 < line.Length; i++)
        {
            var along = line[i + 1] - line[i];
            best = Math.Min(best, Vector2.Distance(p, line[i] + along * Math.Clamp(Vector2.Dot(p - line[i], along) / along.LengthSquared(),
                0, 1)));
        }
        return best;
    }
}
