using System.Numerics;

namespace Rules;

/// <summary>Calculates where the projectiles of an area skill land. The points look random, but every client and the server calculate the same ones.</summary>
public static class Rain
{
    /// <summary>Returns the offset of one projectile from the centre of the area.</summary>
    /// <param name="seed">The trigger's seed.</param>
    /// <param name="number">The index of the projectile, from 0.</param>
    /// <param name="radius">The radius of the area.</param>
    /// <param name="height">The maximum height.</param>
    public static Vector3 Drop(int seed, int number, float radius, float height)
    {
        var state = (ulong)(uint)seed << 32 | (uint)number;
        var (sin, cos) = MathF.SinCos(Next(ref state) * MathF.Tau);
        var far = MathF.Sqrt(Next(ref state)) * radius;
        return new Vector3(cos * far, Next(ref state) * height, sin * far);
    }

    /// <summary>Returns the next pseudo-random number from 0 to 1.</summary>
    static float Next(ref ulong state)
    {
        state = (state ^ state >> 31) * 0xD6E8FEB86659FD93 + 0x9E3779B97F4A7C15;
        var mixed = (state ^ state >> 32) * 0xD6E8FEB86659FD93;
        return (mixed >> 40) / (float)(1 << 24);
    }
}
