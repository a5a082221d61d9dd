namespace Engine;

/// <summary>What a phone feels of its own movement. Computers feel nothing: their sensors can be switched, and stay silent.</summary>
public static class Sensors
{
    public static bool Gyroscope { get; set; }
    public static bool Compass { get; set; }

    internal static void Reset() => Gyroscope = Compass = false;
}
