using Engine;

namespace WidgetKit;

public enum BarDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>A bar that shows a value from 0 to 1.</summary>
public class ProgressBar : Component
{
    float value = 1f;
    Vector2 fullSize;

    public Widget? foreground, background;
    /// <summary>A handle that moves with the end of the bar.</summary>
    public Transform? thumb;
    public BarDirection direction;
    /// <summary>The number of values that the bar can have. 0 or 1 allows any value.</summary>
    public int numberOfSteps;
    public List<EventBinding> onChange = [];

    public static ProgressBar? Current { get; private set; }

    protected bool IsHorizontal => direction is BarDirection.LeftToRight or BarDirection.RightToLeft;
    protected bool IsInverted => direction is BarDirection.RightToLeft or BarDirection.TopToBottom;

    public float Value
    {
        get => numberOfSteps > 1 ? MathF.Round(value * (numberOfSteps - 1)) / (numberOfSteps - 1) : value;
        set => Set(value);
    }

    public float Alpha
    {
        get => foreground != null ? foreground.Alpha : background != null ? background.Alpha : 1f;
        set
        {
            if (foreground != null) foreground.Alpha = value;
            if (background != null) background.Alpha = value;
        }
    }

    /// <summary>Sets the value. The handlers only run if it has changed.</summary>
    public void Set(float v, bool notify = true)
    {
        v = float.IsNaN(v) ? 0f : Maths.Clamp01(v);
        if (value == v) return;
        var before = Value;
        value = v;
        if (before == Value) return;
        // Skip this while the object is being created, because its widgets may not have their final size yet.
        if (Object.ActiveInTree) Show();
        if (!notify || !ActiveAndEnabled) return;
        var outer = Current;
        Current = this;
        Bindings.Run(onChange);
        Current = outer;
    }

    /// <summary>Copies the full size, because the original's bar may be shorter at the moment.</summary>
    protected override void OnCopied(Component original) => fullSize = ((ProgressBar)original).fullSize;

    public override void OnStart() => Show();

    /// <summary>Updates the widgets to show the current value.</summary>
    public virtual void Show()
    {
        var v = Value;
        if (foreground is PictureWidget { Style: PictureStyle.Filled } picture)
        {
            picture.FillDirection = IsHorizontal ? FillDirection.Horizontal : FillDirection.Vertical;
            picture.Invert = IsInverted;
            picture.FillAmount = v;
        }
        else if (foreground != null)
        {
            ShowStretched(v);
        }
        if (thumb == null) return;
        var frame = foreground is PictureWidget { Style: PictureStyle.Filled } ? foreground : background != null ? background : foreground;
        if (frame == null) return;
        var corners = frame.WorldCorners;
        var along = IsInverted ? 1f - v : v;
        thumb.Position = IsHorizontal
            ? Vector3.Lerp((corners[0] + corners[1]) * 0.5f, (corners[2] + corners[3]) * 0.5f, along)
            : Vector3.Lerp((corners[0] + corners[3]) * 0.5f, (corners[1] + corners[2]) * 0.5f, along);
    }

    void ShowStretched(float v)
    {
        if (fullSize == default) fullSize = foreground!.LocalSize;
        if (IsHorizontal) foreground!.Width = Maths.Nearest(fullSize.x * v);
        else foreground!.Height = Maths.Nearest(fullSize.y * v);
        foreground.Visible = v > 0.001f;
    }
}
