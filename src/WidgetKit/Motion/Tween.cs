using Engine;

namespace WidgetKit;

public enum TweenStyle { Once, Loop, PingPong }

/// <summary>Animates a value from start to end.</summary>
public abstract class Tween : Component
{
    float direction = 1f, startsAt;
    bool started;

    /// <summary>The function that calculates additional easing curves. It receives the number of the curve and the factor.</summary>
    public static Func<int, float, float>? OtherEasings;
    /// <summary>Gets the tween whose <see cref="Finished"/> handlers are running.</summary>
    public static Tween? Current { get; private set; }

    public float Duration { get; set; } = 1f;
    public float Delay { get; set; }
    public TweenStyle Style { get; set; }
    /// <summary>Gets or sets the easing: 1 in, 2 out, 3 in and out, 4 bounce in, 5 bounce out. Other values use <see cref="OtherEasings"/>.</summary>
    public int Easing { get; set; }
    /// <summary>Gets or sets a curve to apply after the easing.</summary>
    public Curve? Curve { get; set; }
    /// <summary>Gets or sets the group. A <see cref="TweenPlayer"/> plays all tweens of a group together.</summary>
    public int Group { get; set; }
    /// <summary>Whether the tween ignores the speed of game time. It then also runs while the game is paused.</summary>
    public bool Unscaled { get; set; } = true;
    public List<EventBinding> Finished { get; set; } = [];

    /// <summary>Gets or sets the progress, from 0 at the start to 1 at the end.</summary>
    [NotCopied]
    public float Factor { get; set; }

    /// <summary>Starts the object's tween of this type from the current value, adding a tween if necessary. The caller sets the end value.</summary>
    public static T Begin<T>(SceneObject o, float duration) where T : Tween, new()
    {
        T? tween = null;
        var all = new List<T>();
        o.GetAll(all);
        // Skip tweens in a group. They belong to a TweenPlayer and keep their own end values.
        foreach (var t in all)
            if (t.Group == 0 && tween == null) tween = t;
        if (tween == null) tween = o.Add<T>();
        tween.Duration = duration;
        tween.Factor = 0f;
        tween.direction = 1f;
        tween.started = false;
        tween.Style = TweenStyle.Once;
        tween.Finished.Clear();
        tween.Enabled = true;
        tween.SetStartToCurrentValue();
        return tween;
    }

    /// <summary>Finishes a new tween immediately if its duration is 0.</summary>
    protected static T Ready<T>(T tween) where T : Tween
    {
        if (tween.Duration > 0f) return tween;
        tween.Factor = 1f;
        tween.Sample(1f, true);
        tween.Enabled = false;
        return tween;
    }

    public void Forward() => Play(true);
    public void Backward() => Play(false);

    public void Play(bool forward)
    {
        direction = forward ? 1f : -1f;
        started = false;
        Enabled = true;
    }

    /// <summary>Goes back to the start, or to the end if the tween plays backwards.</summary>
    public void Rewind()
    {
        started = false;
        Factor = direction < 0f ? 1f : 0f;
        Sample(Factor, false);
    }

    public void Toggle()
    {
        direction = Factor > 0f ? -direction : 1f;
        Enabled = true;
    }

    /// <summary>Applies the value for a factor, after the easing and the curve.</summary>
    public virtual void Sample(float factor, bool finished) => OnSample(Eased(factor), finished);

    protected float Eased(float factor)
    {
        var f = Maths.Clamp01(factor);
        f = Easing switch
        {
            1 => 1f - MathF.Sin(0.5f * MathF.PI * (1f - f)),
            2 => MathF.Sin(0.5f * MathF.PI * f),
            3 => f - MathF.Sin(f * 2f * MathF.PI) / (2f * MathF.PI),
            4 => 1f - Bounce(1f - f),
            5 => Bounce(f),
            _ => OtherEasings is { } other ? other(Easing, f) : f,
        };
        return Curve is { } curve ? curve.Evaluate(f) : f;
    }

    protected virtual void OnSample(float f, bool finished) { }

    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }
    public virtual void SetCurrentValueToStart() => OnSample(0f, false);
    public virtual void SetCurrentValueToEnd() => OnSample(1f, false);

    public override void OnFrame()
    {
        float now = Unscaled ? Clock.UnscaledNow : Clock.Now, step = Unscaled ? Clock.UnscaledDelta : Clock.Delta;
        if (!started)
        {
            started = true;
            startsAt = now + Delay;
            step = 0f;
        }
        if (now < startsAt) return;
        Factor += Duration > 0f ? direction * step / Duration : direction * 1000f;

        if (Style == TweenStyle.Loop && Duration > 0f)
        {
            if (Factor > 1f) Factor -= MathF.Floor(Factor);
        }
        else if (Style == TweenStyle.PingPong && Duration > 0f)
        {
            if (Factor > 1f)
            {
                Factor = 1f - (Factor - MathF.Floor(Factor));
                direction = -direction;
            }
            else if (Factor < 0f)
            {
                Factor = -Factor - MathF.Floor(-Factor);
                direction = -direction;
            }
        }
        else if (Duration <= 0f || Factor > 1f || Factor < 0f)
        {
            Factor = Maths.Clamp01(Factor);
            Sample(Factor, true);
            Enabled = false;
            RunFinished();
            return;
        }
        Sample(Factor, false);
    }

    public override void OnDisabled() => started = false;

    /// <summary>Called when the tween has ended. Used by the <see cref="TweenPlayer"/> of its group.</summary>
    internal Action<Tween>? Ended;

    void RunFinished()
    {
        var outer = Current;
        Current = this;
        Bindings.Run(Finished);
        Ended?.Invoke(this);
        Current = outer;
    }

    /// <summary>An easing that drops to 1 and then bounces three times. Each bounce is half as long and a quarter as high as the one before.</summary>
    static float Bounce(float f)
    {
        // The drop takes 4/11 of the time, and the bounces take 4/11, 2/11 and 1/11.
        f *= 11f / 4f;
        if (f < 1f) return f * f;
        var (middle, low) = f < 2f ? (1.5f, 0.75f) : f < 2.5f ? (2.25f, 0.9375f) : (2.625f, 0.984375f);
        return (f - middle) * (f - middle) + low;
    }
}
