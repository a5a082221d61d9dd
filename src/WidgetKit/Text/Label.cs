using Engine;

namespace WidgetKit;

public enum Overflow
{
    /// <summary>Reduces the font size until the text fits.</summary>
    Shrink,
    /// <summary>Leaves out text that does not fit.</summary>
    Clamp,
    /// <summary>Like <see cref="Clamp"/>, but ends with three dots.</summary>
    Ellipsis,
    /// <summary>Resizes the label to fit the text.</summary>
    Free,
    /// <summary>Keeps the width and adjusts the height to the text.</summary>
    GrowHeight,
}

public enum TextEffect { None = 0, Shadow = 1, Outline = 2, Outline8 = 3 }

/// <summary>
/// A widget that shows text. Its size is up to date as soon as the text is set. "[RRGGBB]" and "[RRGGBBAA]" start a colour, and "[-]" ends it.
/// </summary>
public partial class Label : Widget
{
    readonly TextLayout layout = new();
    string text = "";
    KitFont? font;
    int fontSize = 20, spacingX, spacingY, maximumLines;
    float shrink = 1f;
    bool layoutDue = true, markup = true, arranging;
    Overflow overflow;
    TextAlignment alignment;

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value) return;
            text = value;
            MarkLayout();
        }
    }

    public KitFont? Font
    {
        get => font != null ? font : KitFont.Default;
        set
        {
            if (font == value) return;
            font = value;
            MarkLayout();
        }
    }

    /// <summary>Gets or sets the font size in units. Nothing is shown if it is 0 or less.</summary>
    public int FontSize
    {
        get => fontSize;
        set => Change(ref fontSize, value);
    }

    public int SpacingX
    {
        get => spacingX;
        set => Change(ref spacingX, value);
    }

    /// <summary>Gets or sets the additional space between lines.</summary>
    public int SpacingY
    {
        get => spacingY;
        set => Change(ref spacingY, value);
    }

    /// <summary>Gets or sets the maximum number of lines, or 0 for no limit.</summary>
    public int MaximumLines
    {
        get => maximumLines;
        set => Change(ref maximumLines, value);
    }

    public Overflow Overflow
    {
        get => overflow;
        set => Change(ref overflow, value);
    }

    /// <summary>Gets or sets the alignment. Automatic uses the pivot.</summary>
    public TextAlignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }

    /// <summary>Whether colour tags in the text are applied. Otherwise they are shown as text.</summary>
    public bool Markup
    {
        get => markup;
        set => Change(ref markup, value);
    }

    /// <summary>Whether each line has a colour gradient from top to bottom.</summary>
    public bool Gradient { get => gradient; set => Restyle(ref gradient, value); }
    public Colour GradientTop { get => gradientTop; set => Restyle(ref gradientTop, value); }
    public Colour GradientBottom { get => gradientBottom; set => Restyle(ref gradientBottom, value); }

    /// <summary>Whether to show the whole text in grey, regardless of its colours. Used for unavailable options.</summary>
    public bool Grey { get => grey; set => Restyle(ref grey, value); }

    public TextEffect Effect { get => effect; set => Restyle(ref effect, value); }
    public Colour EffectColour { get => effectColour; set => Restyle(ref effectColour, value); }
    public Vector2 EffectDistance { get => effectDistance; set => Restyle(ref effectDistance, value); }

    /// <summary>Gets or sets the number of visible characters, or -1 for all.</summary>
    public int VisibleCharacters { get => visibleCharacters; set => Restyle(ref visibleCharacters, value); }
    /// <summary>Gets or sets the number of characters over which the end of the visible text fades out.</summary>
    public float FadingCharacters { get => fadingCharacters; set => Restyle(ref fadingCharacters, value); }

    bool gradient, grey;
    Colour gradientTop = Colour.White, gradientBottom = new(0.7f, 0.7f, 0.7f);
    TextEffect effect;
    Colour effectColour = Colour.Black;
    Vector2 effectDistance = Vector2.One;
    int visibleCharacters = -1;
    float fadingCharacters;

    public override int Width
    {
        get
        {
            Arrange();
            return base.Width;
        }
        set => base.Width = value;
    }

    public override int Height
    {
        get
        {
            Arrange();
            return base.Height;
        }
        set => base.Height = value;
    }

    /// <summary>Gets the size of the text itself, regardless of the size of the label.</summary>
    public Vector2 PrintedSize
    {
        get
        {
            Arrange();
            return layout.PrintedSize;
        }
    }

    /// <summary>Gets the number of characters that fit into the label, not counting colour tags. <see cref="VisibleCharacters"/> does not affect it.</summary>
    public int PrintedCharacters
    {
        get
        {
            Arrange();
            return layout.Characters.Count;
        }
    }

    public int LineCount
    {
        get
        {
            Arrange();
            return layout.Lines.Count;
        }
    }

    /// <summary>Gets the text without colour tags.</summary>
    public string PlainText => markup ? TextMarkup.Strip(text) : text;

    /// <summary>Resizes the label to fit its text. Labels that already adjust their own size are left as they are.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (overflow is Overflow.Free or Overflow.GrowHeight) return;
        var size = PrintedSize;
        SetSize(Up(size.x), Up(size.y));
    }

    /// <summary>Returns where to draw a caret before this character: its position in the object's space, at the bottom of the line.</summary>
    public Vector2 PlaceOf(int sourceIndex)
    {
        Arrange();
        var origin = TextOrigin();
        var at = new Vector2(0f, layout.LineHeight * MathF.Max(0, layout.Lines.Count - 1));
        for (var i = 0; i < layout.Characters.Count; i++)
        {
            var c = layout.Characters[i];
            if (c.Source >= sourceIndex) return new Vector2(origin.x + c.X, origin.y - c.Line * layout.LineHeight - layout.Size);
            at = new Vector2(c.X + c.Advance, c.Line * layout.LineHeight);
        }
        return new Vector2(origin.x + at.x, origin.y - at.y - layout.Size);
    }

    /// <summary>Returns the index in <see cref="Text"/> where a caret is closest to a point in the object's space.</summary>
    public int IndexAt(Vector2 local)
    {
        Arrange();
        if (layout.Characters.Count == 0) return text.Length;
        var origin = TextOrigin();
        var line = Maths.Clamp((int)((origin.y - local.y) / layout.LineHeight), 0, layout.Lines.Count - 1);
        var row = layout.Lines[line];
        for (var i = row.First; i < row.First + row.Count; i++)
        {
            var c = layout.Characters[i];
            if (local.x < origin.x + c.X + c.Advance * 0.5f) return c.Source;
        }
        var after = row.First + row.Count;
        return after < layout.Characters.Count ? layout.Characters[after].Source : text.Length;
    }

    protected void MarkLayout()
    {
        layoutDue = true;
        MarkChanged();
    }

    protected override void OnSizeChanged()
    {
        if (!arranging) layoutDue = true;
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkLayout();
    }

    void Restyle<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkChanged();
    }

    TextAlignment ActualAlignment => alignment != TextAlignment.Automatic ? alignment
        : Pivot.IsLeft() ? TextAlignment.Left : Pivot.IsRight() ? TextAlignment.Right : TextAlignment.Centre;

    /// <summary>Updates lines and size if anything has changed.</summary>
    void Arrange()
    {
        if (arranging || !layoutDue && layout.Alignment == ActualAlignment) return;
        var actual = Font;
        layoutDue = false;
        arranging = true;
        layout.Alignment = ActualAlignment;
        layout.Markup = markup;
        layout.MaximumLines = maximumLines;
        layout.EndsWithDots = overflow == Overflow.Ellipsis;
        layout.Spacing = new Vector2(spacingX, spacingY);
        shrink = 1f;
        if (actual == null || fontSize <= 0)
        {
            layout.Characters.Clear();
            layout.Lines.Clear();
            layout.PrintedSize = default;
        }
        else
        {
            layout.Font = actual;
            Fit();
        }
        arranging = false;
    }

    void Fit()
    {
        int width = base.Width, height = base.Height;
        layout.MaximumWidth = overflow == Overflow.Free ? 0f : width;
        RunAt(1f);
        switch (overflow)
        {
            case Overflow.Free:
                SetSize(Up(layout.PrintedSize.x), Up(layout.PrintedSize.y));
                break;
            case Overflow.GrowHeight:
                SetSize(width, Up(layout.PrintedSize.y));
                break;
            case Overflow.Shrink:
                // A smaller font size also changes where lines wrap, so try one size after another.
                while (!Fits(width, height) && fontSize * shrink > 6f) RunAt(shrink - MathF.Max(1f / fontSize, 0.02f));
                break;
            case Overflow.Clamp or Overflow.Ellipsis when maximumLines == 0:
                var rows = Math.Max(1, (int)((height + spacingY + 0.5f) / layout.LineHeight));
                if (layout.Lines.Count <= rows) break;
                layout.MaximumLines = rows;
                RunAt(1f);
                break;
        }
    }

    /// <summary>Returns whether the text fits within the area and the maximum number of lines.</summary>
    bool Fits(int width, int height) =>
        layout.PrintedSize.x <= width + 0.5f && layout.PrintedSize.y <= height + layout.Size * 0.2f && !layout.Truncated;

    void RunAt(float factor)
    {
        shrink = factor;
        layout.Size = fontSize * factor;
        layout.Run(text);
    }

    static int Up(float v) => (int)MathF.Ceiling(v - 0.01f);

    /// <summary>Returns the upper left corner of the first line.</summary>
    Vector2 TextOrigin()
    {
        var edges = LocalEdges;
        // The pivot determines where the text is within the label.
        var free = edges.w - edges.y - layout.PrintedSize.y;
        var up = Pivot.IsTop() ? 0f : Pivot.IsBottom() ? free : free * 0.5f;
        var side = layout.MaximumWidth > 0f ? 0f
            : (edges.z - edges.x - layout.PrintedSize.x) * (ActualAlignment switch { TextAlignment.Centre => 0.5f, TextAlignment.Right => 1f, _ => 0f });
        return new Vector2(edges.x + side, edges.w - up);
    }
}
