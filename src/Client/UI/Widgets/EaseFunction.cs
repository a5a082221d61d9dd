/*
 * Supplies easing curves to tweens through one hook. Offer stores GetEaseProgress in
 * Tween.OtherEasings, and nothing here reaches a tween before that call. GetEaseProgress turns a
 * method number into an index into the curves table and runs that curve from 0 to 1 over a
 * duration of 1. Most curves are built from small helpers such as PowerIn, PowerOut and OutIn,
 * which join or mirror simpler shapes. The curves keep no state, so the table and the hook are all
 * that is shared.
 */
using WidgetKit;

/// <summary>
/// Penner's easing functions, for tweens whose method is not one of the built-in ones. The parameters are time, start value, change and duration.
/// </summary>
public class EaseFunction
{
    /// <summary>
    /// Method 6 is index 0 of the table, so its 40 entries answer to methods 6 to 45.
    /// </summary>
    const int FirstMethod = 6;
    /// <summary>
    /// Overshoot makes the Back curves swing about 10% of the change past their ends. BothWays
    /// enlarges it for BackEaseInOut, where each half covers just half the change, so that the
    /// swing stays near 10% of the whole.
    /// </summary>
    const float Overshoot = 1.70158f, BothWays = 1.525f, Half = 0.5f;

    delegate float Curve(float t, float b, float c, float d);

    /// <summary>The functions, indexed by method. Each family has four variants, in the order out, in, in-out and out-in.</summary>
    static readonly Curve[] curves;

    public static readonly EaseFunction Instance = new();

    /// <summary>
    /// Runs once, before the first use of the class. The action registered here clears the hook,
    /// after which Offer must be called again to restore it.
    /// </summary>
    static EaseFunction()
    {
        GameStatics.EndWithGame(static () => Tween.OtherEasings = null);
        // The position in this list decides the method number, so inserting or reordering entries
        // changes the curve that existing numbers select. Note that Expo comes before Cubic.
        curves =
        [
            QuadEaseOut, QuadEaseIn, QuadEaseInOut, QuadEaseOutIn, ExpoEaseOut, ExpoEaseIn, ExpoEaseInOut, ExpoEaseOutIn,
            CubicEaseOut, CubicEaseIn, CubicEaseInOut, CubicEaseOutIn, QuartEaseOut, QuartEaseIn, QuartEaseInOut, QuartEaseOutIn,
            QuintEaseOut, QuintEaseIn, QuintEaseInOut, QuintEaseOutIn, CircEaseOut, CircEaseIn, CircEaseInOut, CircEaseOutIn,
            SineEaseOut, SineEaseIn, SineEaseInOut, SineEaseOutIn, ElasticEaseOut, ElasticEaseIn, ElasticEaseInOut, ElasticEaseOutIn,
            BounceEaseOut, BounceEaseIn, BounceEaseInOut, BounceEaseOutIn, BackEaseOut, BackEaseIn, BackEaseInOut, BackEaseOutIn,
        ];
    }

    /// <summary>
    /// The cast to uint checks both ends at once: method 5 gives -1, which wraps to a huge number
    /// and fails. Unknown methods return the progress unchanged. Method 8 with progress 0.25 picks
    /// QuadEaseInOut and returns 0.125.
    /// </summary>
    public static float GetEaseProgress(int ease_type, float linear_progress) =>
        (uint)(ease_type - FirstMethod) < (uint)curves.Length ? curves[ease_type - FirstMethod](linear_progress, 0f, 1f, 1f) : linear_progress;

    public static float Linear(float t, float b, float c, float d) => c * t / d + b;

    /// <summary>
    /// The recursion stops at 2, so power must be 2 or more.
    /// </summary>
    static float Power(float p, int power) => power == 2 ? p * p : p * Power(p, power - 1);
    static float PowerIn(int power, float t, float b, float c, float d) => c * Power(t / d, power) + b;
    /// <summary>
    /// Mirrors PowerIn in time and value. With power 3, half the time gives 1 - 0.125 = 0.875 of
    /// the change.
    /// </summary>
    static float PowerOut(int power, float t, float b, float c, float d) => c * (1f - Power(1f - t / d, power)) + b;

    /// <summary>
    /// Each half runs at double speed over half the change, and the second starts at b + c / 2, so
    /// the halves meet. With power 2, three quarters of the time gives 0.5 + 0.5 * 0.75 = 0.875.
    /// </summary>
    static float PowerInOut(int power, float t, float b, float c, float d) =>
        t < d * Half ? PowerIn(power, t * 2f, b, c * Half, d) : PowerOut(power, t * 2f - d, b + c * Half, c * Half, d);

    /// <summary>
    /// Squeezes two whole curves into half the time and half the change each. At exactly half time
    /// the second curve takes over with time 0.
    /// </summary>
    static float OutIn(Curve first, Curve second, float t, float b, float c, float d) =>
        t < d * Half ? first(t * 2f, b, c * Half, d) : second(t * 2f - d, b + c * Half, c * Half, d);

    public static float QuadEaseOut(float t, float b, float c, float d) => PowerOut(2, t, b, c, d);
    public static float QuadEaseIn(float t, float b, float c, float d) => PowerIn(2, t, b, c, d);
    public static float QuadEaseInOut(float t, float b, float c, float d) => PowerInOut(2, t, b, c, d);
    public static float QuadEaseOutIn(float t, float b, float c, float d) => OutIn(QuadEaseOut, QuadEaseIn, t, b, c, d);
    public static float CubicEaseOut(float t, float b, float c, float d) => PowerOut(3, t, b, c, d);
    public static float CubicEaseIn(float t, float b, float c, float d) => PowerIn(3, t, b, c, d);
    public static float CubicEaseInOut(float t, float b, float c, float d) => PowerInOut(3, t, b, c, d);
    public static float CubicEaseOutIn(float t, float b, float c, float d) => OutIn(CubicEaseOut, CubicEaseIn, t, b, c, d);
    public static float QuartEaseOut(float t, float b, float c, float d) => PowerOut(4, t, b, c, d);
    public static float QuartEaseIn(float t, float b, float c, float d) => PowerIn(4, t, b, c, d);
    public static float QuartEaseInOut(float t, float b, float c, float d) => PowerInOut(4, t, b, c, d);
    public static float QuartEaseOutIn(float t, float b, float c, float d) => OutIn(QuartEaseOut, QuartEaseIn, t, b, c, d);
    public static float QuintEaseOut(float t, float b, float c, float d) => PowerOut(5, t, b, c, d);
    public static float QuintEaseIn(float t, float b, float c, float d) => PowerIn(5, t, b, c, d);
    public static float QuintEaseInOut(float t, float b, float c, float d) => PowerInOut(5, t, b, c, d);
    public static float QuintEaseOutIn(float t, float b, float c, float d) => OutIn(QuintEaseOut, QuintEaseIn, t, b, c, d);

    public static float SineEaseOut(float t, float b, float c, float d) => c * MathF.Sin(t / d * MathF.PI * Half) + b;
    public static float SineEaseIn(float t, float b, float c, float d) => c - c * MathF.Cos(t / d * MathF.PI * Half) + b;

    public static float SineEaseInOut(float t, float b, float c, float d)
    {
        var q = t * 2f / d;
        return q < 1f ? c * Half * MathF.Sin(q * MathF.PI * Half) + b : -c * Half * (MathF.Cos((q - 1f) * MathF.PI * Half) - 2f) + b;
    }

    public static float SineEaseOutIn(float t, float b, float c, float d) => OutIn(SineEaseOut, SineEaseIn, t, b, c, d);

    /// <summary>
    /// The exact end is handled separately because 2^-10 is not zero: the formula would stop about
    /// 0.1% short of the target.
    /// </summary>
    public static float ExpoEaseOut(float t, float b, float c, float d) => t == d ? b + c : c * (1f - MathF.Pow(2f, -10f * t / d)) + b;
    public static float ExpoEaseIn(float t, float b, float c, float d) => t == 0f ? b : c * MathF.Pow(2f, 10f * (t / d - 1f)) + b;

    public static float ExpoEaseInOut(float t, float b, float c, float d)
    {
        // Both ends are pinned, since the formula would miss each by about 0.05% of the change.
        if (t == 0f) return b;
        if (t == d) return b + c;
        var q = t * 2f / d;
        return q < 1f ? c * Half * MathF.Pow(2f, 10f * (q - 1f)) + b : c * Half * (2f - MathF.Pow(2f, -10f * (q - 1f))) + b;
    }

    public static float ExpoEaseOutIn(float t, float b, float c, float d) => OutIn(ExpoEaseOut, ExpoEaseIn, t, b, c, d);

    public static float CircEaseOut(float t, float b, float c, float d)
    {
        // Here p runs from -1 to 0 along a quarter circle. A negative time would make the root's
        // argument negative and the result NaN.
        var p = t / d - 1f;
        return c * MathF.Sqrt(1f - p * p) + b;
    }

    public static float CircEaseIn(float t, float b, float c, float d)
    {
        // At 0.6 of the time the root is 0.8, so 0.2 of the change is done. Time beyond d gives
        // NaN.
        var p = t / d;
        return -c * (MathF.Sqrt(1f - p * p) - 1f) + b;
    }

    public static float CircEaseInOut(float t, float b, float c, float d) => t < d * Half ? CircEaseIn(t * 2f, b, c * Half, d) : CircEaseOut(t * 2f - d, b + c * Half, c * Half, d);
    public static float CircEaseOutIn(float t, float b, float c, float d) => OutIn(CircEaseOut, CircEaseIn, t, b, c, d);

    /// <param name="u">The time as a fraction of the duration.</param>
    /// <param name="d">The duration.</param>
    /// <param name="period">The length of one swing as a fraction of the duration.</param>
    static float Swing(float u, float d, float period) => MathF.Sin((u * d - period * d / 4f) * 2f * MathF.PI / (period * d));

    /// <summary>
    /// The swing fades around the final value. At time 0 Swing returns -1, which cancels c and
    /// leaves b; at the end a small remainder would be left, hence the separate case.
    /// </summary>
    public static float ElasticEaseOut(float t, float b, float c, float d) => t == d ? b + c : c * MathF.Pow(2f, -10f * t / d) * Swing(t / d, d, 0.3f) + c + b;
    public static float ElasticEaseIn(float t, float b, float c, float d) => t == d ? b + c : -c * MathF.Pow(2f, 10f * (t / d - 1f)) * Swing(t / d - 1f, d, 0.3f) + b;

    public static float ElasticEaseInOut(float t, float b, float c, float d)
    {
        // Here u runs from -1 to 1 with the middle at 0, where both branches give b + c / 2. As u
        // covers 2 per duration, a period of 0.45 lasts 0.225 of the duration.
        var u = t * 2f / d - 1f;
        if (u == 1f) return b + c;
        return u < 0f ? -c * Half * MathF.Pow(2f, 10f * u) * Swing(u, d, 0.45f) + b : c * Half * MathF.Pow(2f, -10f * u) * Swing(u, d, 0.45f) + c + b;
    }

    public static float ElasticEaseOutIn(float t, float b, float c, float d) => OutIn(ElasticEaseOut, ElasticEaseIn, t, b, c, d);

    public static float BounceEaseOut(float t, float b, float c, float d)
    {
        var p = t / d;
        // Picks one of four parabolas by its centre and its value there. As 7.5625 is 2.75
        // squared, the first reaches the target at 1 / 2.75. For p = 0.5 the centre is 1.5 / 2.75,
        // and the result is about 0.766 of the change.
        var (middle, low) = p < 1f / 2.75f ? (0f, 0f) : p < 2f / 2.75f ? (1.5f, 0.75f) : p < 2.5f / 2.75f ? (2.25f, 0.9375f) : (2.625f, 0.984375f);
        p -= middle / 2.75f;
        return c * (7.5625f * p * p + low) + b;
    }

    /// <summary>
    /// Plays BounceEaseOut backwards. It starts from 0 there so that b is added once.
    /// </summary>
    public static float BounceEaseIn(float t, float b, float c, float d) => c - BounceEaseOut(d - t, 0f, c, d) + b;
    public static float BounceEaseInOut(float t, float b, float c, float d) =>
        t < d * Half ? BounceEaseIn(t * 2f, 0f, c, d) * Half + b : BounceEaseOut(t * 2f - d, 0f, c, d) * Half + c * Half + b;
    public static float BounceEaseOutIn(float t, float b, float c, float d) => OutIn(BounceEaseOut, BounceEaseIn, t, b, c, d);

    /// <summary>
    /// Negative while p is below s / (s + 1), about 0.63 for Overshoot, which is the pull backwards
    /// before the move.
    /// </summary>
    static float BackIn(float p, float s) => p * p * ((s + 1f) * p - s);
    public static float BackEaseOut(float t, float b, float c, float d) => c * (1f - BackIn(1f - t / d, Overshoot)) + b;
    public static float BackEaseIn(float t, float b, float c, float d) => c * BackIn(t / d, Overshoot) + b;

    public static float BackEaseInOut(float t, float b, float c, float d)
    {
        var q = t * 2f / d;
        return q < 1f ? c * Half * BackIn(q, Overshoot * BothWays) + b : c * Half * (2f - BackIn(2f - q, Overshoot * BothWays)) + b;
    }

    public static float BackEaseOutIn(float t, float b, float c, float d) => OutIn(BackEaseOut, BackEaseIn, t, b, c, d);

    /// <summary>Makes these functions available to tweens.</summary>
    public static void Offer() => Tween.OtherEasings = GetEaseProgress;
}
