using System.Numerics;

namespace Rules;

/// <summary>Converts directions to and from their format in messages: thousandths of a radian plus 10000 so that no value is negative.</summary>
public static class Heading
{
    const float Thousandths = 1000f, Zero = 10_000f;

    /// <summary>Returns the direction of a vector on the ground, in degrees from 0 to 360.</summary>
    public static float Of(Vector2 way) => (float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)) + 360f) % 360f;

    /// <summary>Converts a direction for a message.</summary>
    /// <param name="yaw">The direction in degrees, from 0 to 360.</param>
    public static uint ToMessage(float yaw) => (uint)(yaw * 0.017453292f * Thousandths + Zero);

    /// <summary>Returns the direction in degrees. A missing value reads as 0, which means -10 radians.</summary>
    public static float FromMessage(uint value) => (value - Zero) / Thousandths * 57.29578f;
}
