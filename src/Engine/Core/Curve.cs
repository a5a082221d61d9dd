/*
 * Interpolates a value over time with cubic pieces between keyframes. Evaluate first brings a time
 * outside the keys back into range through Wrapped, then finds the two surrounding keys by binary
 * search and blends their values and slopes. The constructor and the Keys setter sort by time,
 * which the search depends on.
 */
namespace Engine;

public struct CurveKey(float time, float value, float inSlope = 0f, float outSlope = 0f, int tangentMode = 0)
{
    public float time = time, value = value, inSlope = inSlope, outSlope = outSlope;
    public int tangentMode = tangentMode;
}

public enum CurveWrap { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }

/// <summary>A smooth curve through keyframes. Outside their range it keeps the first or last value, unless a wrap mode is set.</summary>
public sealed class Curve
{
    CurveKey[] keys;

    public Curve(params CurveKey[] keys) => this.keys = [.. keys.OrderBy(k => k.time)];

    public CurveKey[] Keys
    {
        // Hands out the live array, so changing a key's time in place can break the order that
        // Evaluate needs. Assigning an array sorts a copy.
        get => keys;
        set => keys = [.. value.OrderBy(k => k.time)];
    }

    public CurveWrap Before { get; set; } = CurveWrap.ClampForever;
    public CurveWrap After { get; set; } = CurveWrap.ClampForever;
    public float Length => keys.Length == 0 ? 0f : keys[^1].time;

    public static Curve Linear(float t0, float v0, float t1, float v1)
    {
        var slope = t1 == t0 ? 0f : (v1 - v0) / (t1 - t0);
        return new Curve(new CurveKey(t0, v0, slope, slope), new CurveKey(t1, v1, slope, slope));
    }

    public static Curve EaseInOut(float t0, float v0, float t1, float v1) => new(new CurveKey(t0, v0), new CurveKey(t1, v1));

    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0f;
        float first = keys[0].time, last = keys[^1].time;
        if (time < first) time = Wrapped(time, first, last, Before);
        else if (time > last) time = Wrapped(time, first, last, After);
        if (time <= first) return keys[0].value;
        if (time >= last) return keys[^1].value;

        int lo = 0, hi = keys.Length - 1;
        // Keeps keys[lo].time <= time < keys[hi].time, so the span below is above zero even when
        // keys share a time.
        while (hi - lo > 1)
        {
            var mid = (lo + hi) / 2;
            if (keys[mid].time <= time) lo = mid;
            else hi = mid;
        }
        ref readonly var a = ref keys[lo];
        ref readonly var b = ref keys[hi];
        // An infinite slope means that the value changes in a step.
        if (float.IsInfinity(a.outSlope) || float.IsInfinity(b.inSlope)) return a.value;
        float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
        // Slopes are per unit of time, so span scales them to match t. With flat slopes and values
        // 0 and 1, t = 0.25 gives 0.15625.
        return (2f * t3 - 3f * t2 + 1f) * a.value + (t3 - 2f * t2 + t) * span * a.outSlope
             + (-2f * t3 + 3f * t2) * b.value + (t3 - t2) * span * b.inSlope;
    }

    static float Wrapped(float time, float first, float last, CurveWrap mode)
    {
        var length = last - first;
        if (length <= 0f) return first;
        // With keys from 0 to 2, Loop turns time 5 into 1, and PingPong turns 3 into 1. Default
        // and Once clamp like ClampForever.
        return mode switch
        {
            CurveWrap.Loop => first + Maths.Repeat(time - first, length),
            CurveWrap.PingPong => first + Maths.PingPong(time - first, length),
            _ => Maths.Clamp(time, first, last),
        };
    }
}
