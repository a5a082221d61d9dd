using Engine;

namespace WidgetKit;

public enum Overflow
{
    /// <summary>The type gets smaller until the text fits the area.</summary>
    Shrink,
    /// <summary>What doesn't fit is left out.</summary>
    Clamp,
    /// <summary>The same, and three dots tell of it.</summary>
    Ellipsis,
    /// <summary>The area takes the size of the text.</summary>
    Free,
    /// <summary>The width stays, the height follows the text.</summary>
    GrowHeight,
}

public enum TextEffect { None = 0, Shadow = 1, Outline = 2, Outline8 = 3 }

/// <summary>
/// Text. Width, height and printed size are right as soon as the text is set. "[RRGGBB]", "[RRGGBBAA]" and "[-]" are colours.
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

    /// <summary>Units; 0 or less shows nothing.</summary>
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

    /// <summary>Added between lines.</summary>
    public int SpacingY
    {
        get => spacingY;
        set => Change(ref spacingY, value);
    }

    /// <summary>0 for as many as there are.</summary>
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

    /// <summary>Automatic follows the pivot.</summary>
    public TextAlignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }

    /// <summary>Colour marks are read rather than printed.</summary>
    public bool Markup
    {
        get => markup;
        set => Change(ref markup, value);
    }

    /// <summary>Colours from the top to the bottom of each line.</summary>
    public bool Gradient { get => gradient; set => Restyle(ref gradient, value); }
    public Colour GradientTop { get => gradientTop; set => Restyle(ref gradientTop, value); }
    public Colour GradientBottom { get => gradientBottom; set => Restyle(ref gradientBottom, value); }

    /// <summary>Prints everything in grey, whatever its colours are, as on what can't be used.</summary>
    public bool Grey { get => grey; set => Restyle(ref grey, value); }

    public TextEffect Effect { get => effect; set => Restyle(ref effect, value); }
    public Colour EffectColour { get => effectColour; set => Restyle(ref effectColour, value); }
    public Vector2 EffectDistance { get => effectDistance; set => Restyle(ref effectDistance, value); }

    /// <summary>Only so many characters are shown; -1 for all.</summary>
    public int VisibleCharacters { get => visibleCharacters; set => Restyle(ref visibleCharacters, value); }
    /// <summary>The last so many visible characters grow pale towards the end.</summary>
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

    /// <summary>The text's own size, whatever the area.</summary>
    public Vector2 PrintedSize
    {
        get
        {
            Arrange();
            return layout.PrintedSize;
        }
    }

    /// <summary>How many characters are printed; colour marks don't count.</summary>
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

    /// <summary>The printed text without colour marks.</summary>
    public string PlainText => markup ? TextMarkup.Strip(text) : text;

    /// <summary>Takes the size of the text, whatever the mode.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (overflow is Overflow.Free or Overflow.GrowHeight) return;
        var size = PrintedSize;
        SetSize(Up(size.x), Up(size.y));
    }

    /// <summary>Where the gap before a character lies, in the object's own space, at the base of its line's area.</summary>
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

    /// <summary>The index in <see cref="Text"/> of the gap nearest to a point of the object's own space.</summary>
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

    /// <summary>Works out lines and size if anything changed since the last time.</summary>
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
                // Smaller type also wraps differently, so try sizes downwards.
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

    /// <summary>A long word that had to be cut counts as not fitting: smaller type may hold it in one piece.</summary>
    bool Fits(int width, int height) =>
        layout.PrintedSize.x <= width + 0.5f && layout.PrintedSize.y <= height + layout.Size * 0.2f && !layout.Truncated;

    void RunAt(float factor)
    {
        shrink = factor;
        layout.Size = fontSize * factor;
        layout.Run(text);
    }

    static int Up(float v) => (int)MathF.Ceiling(v - 0.01f);

    /// <summary>Upper left corner of the first line.</summary>
    Vector2 TextOrigin()
    {
        var edges = LocalEdges;
        // Where the text's box lies in the area follows the pivot.
        var free = edges.w - edges.y - layout.PrintedSize.y;
        var up = Pivot.IsTop() ? 0f : Pivot.IsBottom() ? free : free * 0.5f;
        var side = layout.MaximumWidth > 0f ? 0f
            : (edges.z - edges.x - layout.PrintedSize.x) * (ActualAlignment switch { TextAlignment.Centre => 0.5f, TextAlignment.Right => 1f, _ => 0f });
        return new Vector2(edges.x + side, edges.w - up);
    }
}
