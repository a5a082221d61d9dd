/*
 * Supplies the tweens that animate an object's position, rotation, scale, alpha, colour, width and
 * height. The base class advances the factor, eases it and calls OnSample, where these classes
 * blend from and to and write the result to the transform or widget. A static Begin gets a tween
 * from the base Begin, which stores the current value in from, then sets to and calls Ready. That
 * order matters, because Ready may apply the end value at once.
 */
using Engine;

namespace WidgetKit;

public class TweenPosition : Tween
{
    public Vector3 from, to;
    public bool worldSpace;

    public Vector3 Value
    {
        get => worldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            if (worldSpace) Transform.Position = value;
            else Transform.LocalPosition = value;
        }
    }

    /// <summary>
    /// The start is read through Value, so a reused tween with worldSpace set treats the end as a
    /// world position. A newly added one works in local space.
    /// </summary>
    public static TweenPosition Begin(SceneObject o, float duration, Vector3 to)
    {
        var tween = Begin<TweenPosition>(o, duration);
        tween.to = to;
        // With a duration of 0 or less, Ready samples at 1 and disables the tween without running
        // the Finished handlers.
        return Ready(tween);
    }

    /// <summary>
    /// The factor isn't clamped after easing. If OtherEasings returns 1.1, a move from 0 to 100
    /// reaches 110.
    /// </summary>
    protected override void OnSample(float f, bool finished) => Value = from * (1f - f) + to * f;
    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
}

/// <summary>Animates the rotation. Each Euler angle is interpolated separately, in degrees, so 0 to 360 is a full turn.</summary>
public class TweenRotation : Tween
{
    public Vector3 from, to;

    public static TweenRotation Begin(SceneObject o, float duration, Vector3 to)
    {
        var tween = Begin<TweenRotation>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    /// <summary>
    /// The angles don't take the shortest way: from 350 to 10, a factor of 0.5 gives 180, not 0.
    /// </summary>
    protected override void OnSample(float f, bool finished) => Transform.LocalRotation = Quaternion.FromEuler(from * (1f - f) + to * f);
    public override void SetStartToCurrentValue() => from = Transform.LocalEuler;
    public override void SetEndToCurrentValue() => to = Transform.LocalEuler;
}

public class TweenScale : Tween
{
    public Vector3 from = Vector3.One, to = Vector3.One;

    public static TweenScale Begin(SceneObject o, float duration, Vector3 to)
    {
        var tween = Begin<TweenScale>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    protected override void OnSample(float f, bool finished) => Transform.LocalScale = from * (1f - f) + to * f;
    public override void SetStartToCurrentValue() => from = Transform.LocalScale;
    public override void SetEndToCurrentValue() => to = Transform.LocalScale;
}

/// <summary>Fades a widget or a whole panel.</summary>
public class TweenAlpha : Tween
{
    KitRect? rect;

    public float from = 1f, to = 1f;

    public float Value
    {
        // Without a rect, the current value counts as 1 and samples change nothing, but the tween
        // still runs to its end.
        get => Rect != null ? Rect.Alpha : 1f;
        set
        {
            if (Rect != null) Rect.Alpha = value;
        }
    }

    KitRect? Rect
    {
        get
        {
            // Searched on first use and then kept. While nothing is found, each access searches
            // again.
            if (rect == null) rect = GetInTree<KitRect>(inactive: true);
            return rect;
        }
    }

    public static TweenAlpha Begin(SceneObject o, float duration, float to)
    {
        var tween = Begin<TweenAlpha>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    protected override void OnSample(float f, bool finished) => Value = from * (1f - f) + to * f;
    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
}

public class TweenColour : Tween
{
    Widget? widget;

    public Colour from = Colour.White, to = Colour.White;

    public Colour Value
    {
        get => Widget != null ? Widget.Colour : Colour.White;
        set
        {
            if (Widget != null) Widget.Colour = value;
        }
    }

    Widget? Widget
    {
        get
        {
            if (widget == null) widget = GetInTree<Widget>(inactive: true);
            return widget;
        }
    }

    public static TweenColour Begin(SceneObject o, float duration, Colour to)
    {
        var tween = Begin<TweenColour>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    protected override void OnSample(float f, bool finished) => Value = Colour.Lerp(from, to, f);
    public override void SetStartToCurrentValue() => from = Value;
    public override void SetEndToCurrentValue() => to = Value;
}

public class TweenWidth : Tween
{
    public int from = 100, to = 100;

    public static TweenWidth Begin(SceneObject o, float duration, int to)
    {
        var tween = Begin<TweenWidth>(o, duration);
        tween.to = to;
        return Ready(tween);
    }

    protected override void OnSample(float f, bool finished)
    {
        var widget = Get<Widget>();
        // Sizes are whole numbers, so the blend is rounded: from 100 to 110, a factor of 0.33
        // gives 103.3 and a width of 103.
        if (widget != null) widget.Width = Maths.Nearest(from * (1f - f) + to * f);
    }

    /// <summary>
    /// A pattern ignores an overloaded ==, so IsNone is tested as well. If there is no usable
    /// widget, from keeps its value.
    /// </summary>
    public override void SetStartToCurrentValue() => from = Get<Widget>() is { IsNone: false } w ? w.Width : from;
    public override void SetEndToCurrentValue() => to = Get<Widget>() is { IsNone: false } w ? w.Width : to;
}

public class TweenHeight : Tween
{
    public int from = 100, to = 100;

    protected override void OnSample(float f, bool finished)
    {
        // Looked up for each sample and not cached, unlike the widget of TweenColour.
        var widget = Get<Widget>();
        if (widget != null) widget.Height = Maths.Nearest(from * (1f - f) + to * f);
    }

    public override void SetStartToCurrentValue() => from = Get<Widget>() is { IsNone: false } w ? w.Height : from;
    public override void SetEndToCurrentValue() => to = Get<Widget>() is { IsNone: false } w ? w.Height : to;
}
