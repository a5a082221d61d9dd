using System.Numerics;

namespace ModelMaker;

/// <summary>A random number generator whose sequence depends only on its seed. The art is therefore identical on every machine.</summary>
public sealed class Dice(uint seed)
{
    uint state = seed * 2654435761u + 97;

    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) / 16777216f;
    }

    public float Between(float from, float to) => from + (to - from) * Next();

    public int Below(int count) => Math.Min((int)(Next() * count), count - 1);

    public T Pick<T>(params T[] from) => from[Below(from.Length)];
}

/// <summary>Smooth value noise between -1 and 1.</summary>
public static class Noise
{
    public static float At(Vector3 p, uint seed = 1)
    {
        int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y), z = (int)MathF.Floor(p.Z);
        float u = Ease(p.X - x), v = Ease(p.Y - y), w = Ease(p.Z - z);
        float Row(int dy, int dz) => float.Lerp(Corner(x, y + dy, z + dz, seed), Corner(x + 1, y + dy, z + dz, seed), u);
        return float.Lerp(float.Lerp(Row(0, 0), Row(1, 0), v), float.Lerp(Row(0, 1), Row(1, 1), v), w);
    }

    public static float At(float x, float z, uint seed = 1) => At(new Vector3(x, 0, z), seed);

    /// <summary>Returns fractal noise: several octaves, each with half the strength and about twice the frequency of the one before.</summary>
    public static float Cloud(float x, float z, int octaves, uint seed = 1)
    {
        float sum = 0, strength = 1, total = 0;
        for (var i = 0; i < octaves; i++)
        {
            sum += strength * At(x, z, seed + (uint)i * 101);
            total += strength;
            strength *= 0.5f;
            (x, z) = (x * 1.9f + z * 0.6f, z * 1.9f - x * 0.6f);    // Rotate each octave so that the grids do not line up and become visible.
        }
        return sum / total;
    }

    static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    static float Corner(int x, int y, int z, uint seed)
    {
        var h = (uint)x * 374761393u + (uint)y * 668265263u + (uint)z * 2147483647u + seed * 1274126177u;
        h = (h ^ (h >> 13)) * 1274126177u;
        h ^= h >> 16;
        return (h & 0xFFFFFF) / 8388607.5f - 1;
    }
}
