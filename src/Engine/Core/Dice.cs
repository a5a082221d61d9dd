namespace Engine;

/// <summary>The shared random number generator. Its state can be seeded, saved and restored to repeat a sequence.</summary>
public static class Dice
{
    /// <summary>The complete state of the generator. Save it to return to this point later.</summary>
    public static ulong State { get; set; } = (ulong)Environment.TickCount64 * 0x9E3779B97F4A7C15;

    /// <summary>Gets a random number between 0 and 1, both inclusive.</summary>
    public static float Value => (Next() >> 8) / 16777215f;

    public static void Seed(int seed) => State = (ulong)seed * 0x9E3779B97F4A7C15 + 0xD1B54A32D192ED03;

    /// <summary>Returns a random integer from a (inclusive) to b (exclusive), or a if the range is empty.</summary>
    public static int Range(int a, int b) => b <= a ? a : (int)(a + (long)((ulong)Next() * (ulong)((long)b - a) >> 32));

    public static float Range(float a, float b) => a + (b - a) * Value;

    public static Vector2 InCircle()
    {
        var (s, c) = MathF.SinCos(Value * 2f * MathF.PI);
        var r = MathF.Sqrt(Value);
        return new Vector2(c * r, s * r);
    }

    public static Vector3 InSphere()
    {
        var z = Range(-1f, 1f);
        var (s, c) = MathF.SinCos(Value * 2f * MathF.PI);
        var r = MathF.Sqrt(1f - z * z);
        return new Vector3(r * c, r * s, z) * MathF.Cbrt(Value);
    }

    static uint Next()
    {
        var z = State += 0x9E3779B97F4A7C15;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return (uint)((z ^ z >> 31) >> 32);
    }
}
