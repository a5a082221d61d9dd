using System.Numerics;

namespace Rules;

/// <summary>
/// The projectiles that a skill step launches at once: a single one, several scattered over an area, or several in a ring. Read from the trigger's
/// data. Each projectile has an index, from 0.
/// </summary>
/// <param name="Unit">The ID of the projectile in its table.</param>
/// <param name="Count">The number of projectiles.</param>
/// <param name="Group">Projectiles of the same group count as one attack. 0 for none.</param>
/// <param name="PlaceOfReference">
/// 1 to launch from the target, if there is one. With any other value, the projectiles start at the source of the skill step.
/// </param>
/// <param name="WayOfReference">1 for the target's direction, 2 for the direction towards the target, any other value for the caster's direction.</param>
public readonly record struct Volley(int Unit, int Count, int Group, int PlaceOfReference, int WayOfReference)
{
    enum Form { Single, Strewn, Ring }

    /// <summary>The initial state of a single projectile, or of the centre if there are several.</summary>
    Launch Middle { get; init; }
    Form Shape { get; init; }
    float Radius { get; init; }
    float Highest { get; init; }
    int Seed { get; init; }
    float Start { get; init; }
    float Sweep { get; init; }
    bool HasOneAngle { get; init; }

    /// <summary>Reads a single projectile from a trigger's data.</summary>
    /// <param name="bytes">The trigger's ByteData, padded to its full length.</param>
    /// <param name="shorts">The trigger's ShortData, padded to its full length.</param>
    /// <param name="floats">The trigger's FloatData, padded to its full length.</param>
    public static Volley Single(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], 1, bytes[0], shorts[1], shorts[2]) { Middle = Read(floats, climb: 6) };

    /// <summary>Reads projectiles that are scattered over an area.</summary>
    /// <param name="firing">How many times the trigger has fired in this run, from 1. The trigger can vary the positions each time.</param>
    public static Volley Strewn(int firing, ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], shorts[1], bytes[0], shorts[3], shorts[4])
        {
            Shape = Form.Strewn, Middle = Read(floats, climb: 7), Radius = floats[6], Highest = floats[9], Seed = shorts[2] + Later(firing, bytes),
        };

    public static Volley Ring(int firing, ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], shorts[1], bytes[0], shorts[2], shorts[3])
        {
            Shape = Form.Ring, Middle = Read(floats, climb: 9), Radius = floats[6], Sweep = floats[8] - floats[7],
            Start = floats[7] + (floats[8] - floats[7]) * Later(firing, bytes), HasOneAngle = bytes[2] != 0,
        };

    static Launch Read(ReadOnlySpan<float> floats, int climb) =>
        new(new Vector3(floats[0], floats[1], floats[2]), floats[3], floats[4], floats[5] / Timetable.FramesPerSecond, floats[climb], floats[climb + 1]);

    static int Later(int firing, ReadOnlySpan<byte> bytes) => bytes[1] != 0 ? firing - 1 : 0;

    public Launch this[int number] => Shape switch
    {
        Form.Strewn => Middle with { Place = Middle.Place + Rain.Drop(Seed, number, Radius, Highest) },
        Form.Ring => InRing(Start + Sweep / Count * number),
        _ => Middle,
    };

    Launch InRing(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return Middle with { Place = Middle.Place + new Vector3(sin, 0f, cos) * Radius, Angle = HasOneAngle ? Middle.Angle : angle };
    }
}
