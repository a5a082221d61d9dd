using Engine;
using Rules;
using Exact = System.Numerics;

/// <summary>Converts positions and rotations between the client's types and those of the combat rules, which the server also uses.</summary>
static class RuleVectors
{
    public static Exact.Vector3 Exactly(Vector3 v) => new(v.x, v.y, v.z);
    public static Vector3 Back(Exact.Vector3 v) => new(v.X, v.Y, v.Z);
    public static Stand StandOf(Vector3 place, Quaternion rotation) => new(Exactly(place), new Exact.Quaternion(rotation.x, rotation.y, rotation.z, rotation.w));
}
