using System.Numerics;

namespace Rules;

/// <summary>The ground that a blow covers, as its trigger's data describe it: a box, a ring or a slice before the striker.</summary>
/// <param name="Shape">0 box, 1 ring, 2 slice; anything else strikes nobody.</param>
/// <param name="Offset">From the striker to the middle or tip, in his own directions.</param>
/// <param name="Width">Of the box; of the others, how far they reach.</param>
/// <param name="Length">Of the box; the hole of the ring; the opening of the slice, in degrees.</param>
/// <param name="Turn">Of the slice: degrees beside the way ahead.</param>
public readonly record struct Area(int Shape, Vector3 Offset, float Width, float Length, float Turn)
{
    public const int Box = 0, Ring = 1, Slice = 2;

    /// <param name="shorts">The trigger's ShortData.</param>
    /// <param name="floats">The trigger's FloatData, at least six.</param>
    public static Area Of(ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], new Vector3(floats[0], floats[1], floats[2]), floats[3], floats[4], floats[5]);

    /// <param name="striker">Where he stands: x and z.</param>
    /// <param name="yaw">The way he faces, in degrees.</param>
    /// <param name="victim">Where the other one stands.</param>
    /// <param name="radius">How thick that one is.</param>
    public bool Reaches(Vector2 striker, float yaw, Vector2 victim, float radius)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(yaw));
        var centre = striker + new Vector2(Offset.X * cos + Offset.Z * sin, Offset.Z * cos - Offset.X * sin);
        return Shape switch
        {
            Box => Reach.Box(centre, Width, Length, yaw, victim, radius),
            Ring => Reach.Ring(centre, Width, Length, victim, radius),
            Slice => Reach.Sector(centre, Width, Length, yaw + Turn, victim, radius),
            _ => false,
        };
    }
}
