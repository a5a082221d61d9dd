/// <summary>Mathematical functions for the map, such as converting angles to one of 16 directions, and integer distances.</summary>
public static class GeoMath
{
    public const float PI = 3.1415925f, PI_DIV_2 = 1.5707963f, PI2 = 6.283185f, PI2Div16 = 0.39269906f;

    public static bool ISIN(int a, int b, int c) => b <= a && a <= c;

    /// <summary>Rounds to the nearest integer. Halves are rounded up.</summary>
    public static int FloatToInt(float f) => (int)((double)f - Math.Floor(f) >= 0.5 ? Math.Ceiling(f) : Math.Floor(f));

    public static int AngleToDir16(float angle) => FloatToInt(angle / PI2Div16) & 15;
    public static float Dir16ToAngle(int dir) => dir * PI2Div16;

    /// <summary>Moves the first value towards the second without passing it.</summary>
    public static void F1NearToF2(ref float fV1, float fV2, float fSpeed)
    {
        if (fV1 < fV2) fV1 = Math.Min(fV1 + fSpeed, fV2);
        else if (fV1 > fV2) fV1 = Math.Max(fV1 - fSpeed, fV2);
    }

    /// <summary>Like <see cref="F1NearToF2"/>, but increases the speed for large differences so that about 100 steps are enough.</summary>
    public static void F1NearToF2Ex1(ref float fV1, float fV2, float fSpeed)
    {
        var way = Math.Abs(fV1 - fV2);
        F1NearToF2(ref fV1, fV2, way / fSpeed / 100f > 1f ? way / 100f : fSpeed);
    }

    /// <summary>Returns how much an arc has risen since the last call. The step goes from 0 to 1, and the arc is highest at 0.5.</summary>
    public static float GetCurveHigh(ref float fCur, float fStep, float fMaxHigh)
    {
        var before = fCur;
        fCur = MathF.Sqrt(fMaxHigh * fMaxHigh * (1f - 2f * Math.Abs(fStep - 0.5f)));
        return fCur - before;
    }

    public static int SIGN(int a) => a < 0 ? -1 : 1;
    public static float SIGN(float a) => a >= 0f ? 1f : -1f;
    public static bool ByteOnBit(byte b, int pos) => (b >> (pos & 31) & 1) != 0;
    public static bool DwordOnBit(uint d, int pos) => (d >> (pos & 31) & 1) != 0;

    public static int Dist(float x, float y) => (int)Math.Sqrt((double)x * x + (double)y * y);
    public static int Dist(float x0, float y0, float x1, float y1) => Dist(Math.Abs(x1 - x0), Math.Abs(y1 - y0));
    public static int Dist(GPOINT p0, GPOINT p1) => Dist(p0.x, p0.y, p1.x, p1.y);

    public static int Dist34(float x, float y) => (int)(Math.Sqrt((double)x * x + (double)y * y) + 0.6000000238418579);
    public static int Dist34(GPOINT p0, GPOINT p1) => Dist34(Math.Abs(p1.x - p0.x), Math.Abs(p1.y - p0.y));
}
