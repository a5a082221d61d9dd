namespace Engine;

/// <summary>The motion sensors of a phone. On a computer they can be enabled but have no effect.</summary>
public static class Sensors
{
    public static bool Gyroscope { get; set; }
    public static bool Compass { get; set; }

    internal static void Reset() => Gyroscope = Compass = false;
}
