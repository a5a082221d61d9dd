/*
 * Describes where a preview is seen from and how it is lit. The defaults suit a simple preview, Of
 * takes the values from an Air instead, and Look provides the matrix with which the Painter moves
 * points into camera space.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>The camera position and lighting of a preview.</summary>
public sealed record View(Vector3 Eye, Vector3 Target, float Degrees = 35)
{
    /// <summary>
    /// Must have length 1, because the Painter uses its dot product with normals as brightness.
    /// </summary>
    public Vector3 Sun { get; init; } = Vector3.Normalize(new Vector3(0.55f, 0.75f, 0.6f));    // The direction from the ground towards the sun.
    public Vector3 SunColour { get; init; } = new(0.72f, 0.65f, 0.53f);
    public Vector3 SkyLight { get; init; } = new(0.52f, 0.60f, 0.72f);
    public Vector3 GroundLight { get; init; } = new(0.42f, 0.38f, 0.34f);
    public Vector3 Fog { get; init; } = new(0.78f, 0.84f, 0.86f);
    public Vector3 Zenith { get; init; } = new(0.42f, 0.62f, 0.80f);
    /// <summary>
    /// The Painter reads this colour and the next only for the paint named water. Unless set, both
    /// are black.
    /// </summary>
    public Vector3 Shallow { get; init; }
    public Vector3 Deep { get; init; }
    public float FogStart { get; init; } = 40;
    public float FogEnd { get; init; } = 260;

    public static View Of(Air air, Vector3 eye, Vector3 target, float degrees)
    {
        // The pattern only gives the converted colour a name and matches every value, so the
        // default is never returned.
        static Vector3 C(uint hex) => Palette.Hex(hex) is var c ? new Vector3(c.X, c.Y, c.Z) : default;
        return new View(eye, target, degrees)
        {
            Sun = air.ToSun, SunColour = C(air.Sun) * air.SunStrength, SkyLight = C(air.Sky), GroundLight = C(air.Ground), Fog = C(air.Fog),
            Zenith = C(air.Zenith),
            FogStart = air.FogStart, FogEnd = air.FogEnd, Shallow = C(air.Shallow), Deep = C(air.Deep),
        };
    }

    public Matrix4x4 Look()
    {
        // The camera must not look straight up or down, because the cross product would then be
        // zero and have no direction.
        Vector3 ahead = Vector3.Normalize(Target - Eye), right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead)),
            up = Vector3.Cross(ahead, right);
        // In the result, x points right, y up, and z is the distance ahead of the eye. The last
        // row moves the eye to the origin.
        return new Matrix4x4(right.X, up.X, ahead.X, 0, right.Y, up.Y, ahead.Y, 0, right.Z, up.Z, ahead.Z, 0,
            -Vector3.Dot(right, Eye), -Vector3.Dot(up, Eye), -Vector3.Dot(ahead, Eye), 1);
    }
}
