using System.Numerics;

namespace Rules;

/// <summary>Messages carry the way somebody faces as thousandths of a radian above 10000, so that no value is below 0.</summary>
public static class Heading
{
    const float Thousandths = 1000f, Zero = 10_000f;

    /// <summary>The way somebody faces who looks along a line on the ground: degrees from 0 to 360.</summary>
    public static float Of(Vector2 way) => (float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)) + 360f) % 360f;

    /// <param name="yaw">0 to 360 degrees.</param>
    public static uint ToMessage(float yaw) => (uint)(yaw * 0.017453292f * Thousandths + Zero);

    /// <summary>Degrees. A value that is absent reads as 0 and means -10 radians.</summary>
    public static float FromMessage(uint value) => (value - Zero) / Thousandths * 57.29578f;
}
