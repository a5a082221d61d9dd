using System.Numerics;

namespace Rules;

/// <summary>Where things fall that a skill strews over a place. The points look random, but everybody works out the same ones.</summary>
public static class Rain
{
    /// <param name="seed">The trigger's.</param>
    /// <param name="number">Which of them, from 0.</param>
    /// <param name="radius">Of the place.</param>
    /// <param name="height">The highest one.</param>
    /// <returns>From the middle of the place.</returns>
    public static Vector3 Drop(int seed, int number, float radius, float height)
    {
        var state = (ulong)(uint)seed << 32 | (uint)number;
        var (sin, cos) = MathF.SinCos(Next(ref state) * MathF.Tau);
        var far = MathF.Sqrt(Next(ref state)) * radius;
        return new Vector3(cos * far, Next(ref state) * height, sin * far);
    }

    /// <summary>0 to 1: the numbers 1 to 3 of a series that its state begins.</summary>
    static float Next(ref ulong state)
    {
        state = (state ^ state >> 31) * 0xD6E8FEB86659FD93 + 0x9E3779B97F4A7C15;
        var mixed = (state ^ state >> 32) * 0xD6E8FEB86659FD93;
        return (mixed >> 40) / (float)(1 << 24);
    }
}
