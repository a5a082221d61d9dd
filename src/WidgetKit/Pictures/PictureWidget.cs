using Engine;

namespace WidgetKit;

public enum SpriteType
{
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
    private SpriteType type;
    private FillDirection fillDirection = FillDirection.Radial360;
    private float fillAmount = 1f;
    private bool invert, fillCentre = true;
    private Flip flip;

    public SpriteType Type { get => type; set => Change(ref type, value); }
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

    public override int MinimumWidth => type == SpriteType.Sliced ? Math.Max(2, Maths.Nearest(Border.x + Border.z)) : 2;
    public override int MinimumHeight => type == SpriteType.Sliced ? Math.Max(2, Maths.Nearest(Border.y + Border.w)) : 2;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }
}
