using Engine;

namespace WidgetKit;

public enum PictureStyle
{
    /// <summary>Sliced if the image has a border, otherwise simple.</summary>
    Automatic,
    Simple,
    /// <summary>The border keeps its size and the middle is stretched.</summary>
    Sliced,
    Tiled,
    /// <summary>Only a part is visible, depending on <see cref="PictureWidget.FillAmount"/>.</summary>
    Filled,
}

public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }
public enum Flip { None, Horizontally, Vertically, Both }

/// <summary>The base class of all widgets that show an image: simple, sliced, tiled or partly filled.</summary>
public abstract partial class PictureWidget : Widget
{
    PictureStyle style;
    FillDirection fillDirection = FillDirection.Radial360;
    float fillAmount = 1f;
    bool invert, fillCentre = true;
    Flip flip;

    public PictureStyle Style { get => style; set => Change(ref style, value); }
    public FillDirection FillDirection { get => fillDirection; set => Change(ref fillDirection, value); }
    /// <summary>Whether to fill from the opposite side.</summary>
    public bool Invert { get => invert; set => Change(ref invert, value); }
    /// <summary>Whether a sliced image shows its middle.</summary>
    public bool FillCentre { get => fillCentre; set => Change(ref fillCentre, value); }
    public Flip Flip { get => flip; set => Change(ref flip, value); }

    /// <summary>Gets or sets the visible share of a filled image, from 0 to 1. NaN, the result of dividing zero by zero, counts as 0.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set => Change(ref fillAmount, float.IsNaN(value) ? 0f : Maths.Clamp01(value));
    }

    /// <summary>Gets or sets the border in units, in the order left, bottom, right, top.</summary>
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
