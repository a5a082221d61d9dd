using Engine;

namespace WidgetKit;

public enum PictureStyle
{
    /// <summary>Sliced when the picture has a border, else simple.</summary>
    Automatic,
    Simple,
    /// <summary>The border keeps its size, the middle stretches.</summary>
    Sliced,
    Tiled,
    /// <summary>Only a part is shown, by <see cref="PictureWidget.FillAmount"/>.</summary>
    Filled,
}

public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }
public enum Flip { None, Horizontally, Vertically, Both }

/// <summary>What all widgets share that show a picture: stretched, sliced, tiled or partly filled.</summary>
public abstract partial class PictureWidget : Widget
{
    PictureStyle style;
    FillDirection fillDirection = FillDirection.Radial360;
    float fillAmount = 1f;
    bool invert, fillCentre = true;
    Flip flip;

    public PictureStyle Style { get => style; set => Change(ref style, value); }
    public FillDirection FillDirection { get => fillDirection; set => Change(ref fillDirection, value); }
    /// <summary>Fills from the other side.</summary>
    public bool Invert { get => invert; set => Change(ref invert, value); }
    /// <summary>A sliced picture shows its middle, too.</summary>
    public bool FillCentre { get => fillCentre; set => Change(ref fillCentre, value); }
    public Flip Flip { get => flip; set => Change(ref flip, value); }

    /// <summary>0 to 1. A share of nothing (NaN) counts as 0.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set => Change(ref fillAmount, float.IsNaN(value) ? 0f : Maths.Clamp01(value));
    }

    /// <summary>Left, bottom, right, top, in units.</summary>
    public abstract Vector4 Border { get; set; }

    public override int MinimumWidth => IsSliced ? Math.Max(2, Maths.Nearest(Border.x + Border.z)) : 2;
    public override int MinimumHeight => IsSliced ? Math.Max(2, Maths.Nearest(Border.y + Border.w)) : 2;

    public bool IsSliced => style is PictureStyle.Sliced or PictureStyle.Automatic && Border != default;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }
}
