using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Textures that can cover any character: ice, the reflections of gold, and the pattern in which characters dissolve.</summary>
public static class Coatings
{
    const string Folder = "Model/model_shader_common.bundle";
    const int Size = 256, CubeSize = 64;

    public static IEnumerable<ArtFile> Make()
    {
        yield return new ArtFile($"{Folder}/DissolveMap.png", Png(Size, Size, Dissolving()));
        yield return new ArtFile($"{Folder}/Ice.png", Png(Size, Size, Ice));
        // An empty mask, for clothes that cannot be dyed.
        yield return new ArtFile($"{Folder}/ClothMaskDefault.png", Png(4, 4, static (_, _) => new Vector3(0)));
        yield return new ArtFile($"{Folder}/GoldReflectionSky01.cube.png", Png(CubeSize * 6, CubeSize, static (x, y) => Sky(Towards(x / CubeSize, x % CubeSize, y))));
    }

    /// <summary>Returns a pattern in which every brightness level covers the same area, so characters dissolve at an even speed.</summary>
    static Func<int, int, Vector3> Dissolving()
    {
        int[] order = [.. Enumerable.Range(0, Size * Size).OrderBy(static i => Tiled(i % Size, i / Size, 7, 3))];
        var rank = new float[order.Length];
        for (var i = 0; i < order.Length; i++) rank[order[i]] = i / (float)order.Length;
        return (x, y) => new Vector3(rank[y * Size + x]);
    }

    static Vector3 Ice(int x, int y)
    {
        var depth = Tiled(x, y, 3, 5) * 0.5f + 0.5f;
        var crack = MathF.Pow(1 - MathF.Min(1, MathF.Abs(Tiled(x, y, 5, 11)) * 3), 6);
        return Vector3.Lerp(new Vector3(0.42f, 0.66f, 0.84f), new Vector3(0.80f, 0.93f, 0.98f), depth) + new Vector3(0.25f * crack);
    }

    /// <summary>Returns the colour of an evening sky with its sun, and of dark ground below.</summary>
    static Vector3 Sky(Vector3 towards)
    {
        var sky = Vector3.Lerp(new Vector3(1, 0.82f, 0.58f), new Vector3(0.42f, 0.50f, 0.66f), MathF.Sqrt(MathF.Max(towards.Y, 0)));
        Vector3 ground = new(0.26f, 0.20f, 0.16f);
        var sun = MathF.Pow(MathF.Max(Vector3.Dot(towards, Vector3.Normalize(new Vector3(0.5f, 0.6f, 0.6f))), 0), 24);
        return Vector3.Lerp(ground, sky, Math.Clamp(towards.Y * 6 + 0.5f, 0, 1)) + new Vector3(sun);
    }

    /// <summary>Returns the direction of a pixel in a cube map. The sides are right, left, up, down, forward and back.</summary>
    static Vector3 Towards(int side, int x, int y)
    {
        (var u, var v) = ((x + 0.5f) / CubeSize * 2 - 1, (y + 0.5f) / CubeSize * 2 - 1);
        return Vector3.Normalize(side switch
        {
            0 => new Vector3(1, -v, -u),
            1 => new Vector3(-1, -v, u),
            2 => new Vector3(u, 1, v),
            3 => new Vector3(u, -1, -v),
            4 => new Vector3(u, -v, 1),
            _ => new Vector3(-u, -v, -1),
        });
    }

    /// <summary>Returns cloud noise that tiles seamlessly.</summary>
    static float Tiled(int x, int y, float scale, uint seed)
    {
        (var u, var v) = (x / (float)Size, y / (float)Size);
        float At(float u, float v) => Noise.Cloud(u * scale, v * scale, 4, seed);
        return float.Lerp(float.Lerp(At(u, v), At(u - 1, v), u), float.Lerp(At(u, v - 1), At(u - 1, v - 1), u), v);
    }

    static byte[] Png(int width, int height, Func<int, int, Vector3> colourAt)
    {
        var pixels = new SKColor[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var c = Vector3.Clamp(colourAt(x, y), Vector3.Zero, Vector3.One) * 255;
                pixels[y * width + x] = new SKColor((byte)c.X, (byte)c.Y, (byte)c.Z);
            }
        return PngFile.Of(pixels, width);
    }
}
