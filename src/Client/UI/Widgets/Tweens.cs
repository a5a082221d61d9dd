/*
 * Adds two tweens, one for a thrown-like move and one for sprite size. Each Begin obtains the
 * tween, sets its end values and then passes it to Ready. Sampling blends between from and to and
 * writes the result through Value.
 */
using Engine;
using WidgetKit;

/// <summary>Moves an object evenly over the ground. Only its height follows the easing, as if it were thrown.</summary>
public class KRTweenPosition : TweenPosition
{
    public static new KRTweenPosition Begin(SceneObject o, float duration, Vector3 to)
    {
        var tween = Begin<KRTweenPosition>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    public override void Sample(float factor, bool finished)
    {
        var f = Maths.Clamp01(factor);
        var even = from * (1f - f) + to * f;
        // Uses the unclamped factor, and easing may go past 1: from height 0 to 10, an eased value
        // of 1.1 gives 11, while x and z stay within their range.
        var eased = Eased(factor);
        Value = new Vector3(even.x, from.y * (1f - eased) + to.y * eased, even.z);
    }
}

/// <summary>A tween for the size of the sprite on the same object.</summary>
public class UITweenSpriteSize : Tween
{
    public Vector2 from = Vector2.One, to = Vector2.One;
    public Sprite? mSprite;

    public Vector2 Value
    {
        get => mSprite != null ? new Vector2(mSprite.Width, mSprite.Height) : Vector2.Zero;
        set
        {
            // Sizes are rounded to whole numbers, so slow changes advance in steps.
            if (mSprite != null) (mSprite.Width, mSprite.Height) = (Maths.Nearest(value.x), Maths.Nearest(value.y));
        }
    }

    public static UITweenSpriteSize Begin(SceneObject o, float duration, Vector2 from, Vector2 to)
    {
        var tween = Begin<UITweenSpriteSize>(o, duration);
        (tween.from, tween.to) = (from, to);
        return Ready(tween);
    }

    /// <summary>
    /// Value reads as zero and ignores writes until a sprite is found here.
    /// </summary>
    public override void OnWake() => mSprite = Get<Sprite>();

    protected override void OnSample(float f, bool finished) => Value = from * (1f - f) + to * f;
    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
    public override void SetCurrentValueToStart() => Value = from;
    public override void SetCurrentValueToEnd() => Value = to;
}
