using System.Numerics;

namespace Rules;

/// <summary>
/// What a step sends into the world at once, as its trigger's data describe it: one thing, some that are strewn over a place, or some in a
/// ring. Each by its number, from 0.
/// </summary>
/// <param name="Unit">What leaves, by its number in the table.</param>
/// <param name="Count">How many.</param>
/// <param name="Group">Things of one group strike as one; 0 for none.</param>
/// <param name="PlaceOfReference">1 is the target, if there is one.</param>
/// <param name="WayOfReference">1 is the target's, 2 the way to it.</param>
public readonly record struct Volley(int Unit, int Count, int Group, int PlaceOfReference, int WayOfReference)
{
    enum Form { Single, Strewn, Ring }

    /// <summary>How a single one leaves; of several, from the middle.</summary>
    Launch Middle { get; init; }
    Form Shape { get; init; }
    float Radius { get; init; }
    float Highest { get; init; }
    int Seed { get; init; }
    float Start { get; init; }
    float Sweep { get; init; }
    bool HasOneAngle { get; init; }

    /// <param name="bytes">The trigger's ByteData, with all its places, like the others.</param>
    /// <param name="shorts">Its ShortData.</param>
    /// <param name="floats">Its FloatData.</param>
    public static Volley Single(ReadOnlySpan<byte> bytes, ReadOnlySpan<short> shorts, ReadOnlySpan<float> floats) =>
        new(shorts[0], 1, bytes[0], shorts[1], shorts[2]) { Middle = Read(floats, climb: 6) };

    /// <param name="firing">Counts from 1 in each run: several things don't leave alike each time.</param>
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
