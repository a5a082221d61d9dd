namespace Engine;

/// <summary>One shared random generator. Its state can be seeded, saved and restored, so that a run can be repeated.</summary>
public static class Dice
{
    /// <summary>The whole state. Copy it to go back to this point later.</summary>
    public static ulong State { get; set; } = (ulong)Environment.TickCount64 * 0x9E3779B97F4A7C15;

    /// <summary>0 to 1, both possible.</summary>
    public static float Value => (Next() >> 8) / 16777215f;

    public static void Seed(int seed) => State = (ulong)seed * 0x9E3779B97F4A7C15 + 0xD1B54A32D192ED03;

    /// <summary>A whole number from a to b - 1; a when b is not above a.</summary>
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
