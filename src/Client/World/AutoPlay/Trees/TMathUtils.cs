/*
 * Sets y to 0 before measuring, so that (0, 5, 0) and (3, 0, 4) are 5 apart.
 */
using Engine;

namespace Quorvel;

/// <summary>Distances and directions on the ground, ignoring heights.</summary>
public static class TMathUtils
{
    public const float EPSILON = 1e-5f;

    public static float GetDistance2D(Vector3 to, Vector3 from) => Vector3ZeroY(to - from).Length;
    /// <summary>
    /// Points from the second argument to the first.
    /// </summary>
    public static Vector3 GetDirection2D(Vector3 to, Vector3 from) => Vector3ZeroY(to - from).Normalised;
    public static Vector3 Vector3ZeroY(Vector3 v) => new(v.x, 0f, v.z);
    public static bool IsZero(float v, float e = EPSILON) => MathF.Abs(v) < EPSILON;
}
