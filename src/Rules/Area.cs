using System.Numerics;

namespace Rules;

/// <summary>The area that an attack covers: a box, a ring or a sector in front of the attacker. Read from the trigger's data.</summary>
/// <param name="Shape">0 for a box, 1 for a ring, 2 for a sector. Other values hit nobody.</param>
/// <param name="Offset">The offset of the centre or tip from the attacker, in the attacker's local space.</param>
/// <param name="Width">The width of a box, or the outer radius of a ring or sector.</param>
/// <param name="Length">The length of a box, the inner radius of a ring, or the opening angle of a sector in degrees.</param>
/// <param name="Turn">The direction of a sector in degrees, relative to where the attacker faces.</param>
public readonly record struct Area(int Shape, Vector3 Offset, float Width, float Length, float Turn)
{
    public const int Box = 0, Ring = 1, Slice = 2;

    /// <summary>Reads an area from a trigger's data.</summary>
    /// <param name="shorts">The trigger's ShortData.</param>
    /// <param name="floats">The trigger's FloatData, with at least six values.</param>
    public static Area Of(ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], new Vector3(floats[0], floats[1], floats[2]), floats[3], floats[4], floats[5]);

    /// <summary>Returns whether an attack over this area hits the victim.</summary>
    /// <param name="striker">The attacker's position (x and z).</param>
    /// <param name="yaw">The direction the attacker faces, in degrees.</param>
    /// <param name="victim">The victim's position (x and z).</param>
    /// <param name="radius">The radius of the victim's body.</param>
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
