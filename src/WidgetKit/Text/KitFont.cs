using Engine;

namespace WidgetKit;

/// <summary>A list of fallback typefaces. Each character is drawn with the first one that contains it.</summary>
public sealed partial class KitFont : EngineObject
{
    readonly FontFace[] faces;

    public KitFont(params FontFace[] faces)
    {
        if (faces.Length == 0) throw new ArgumentException("A font needs at least one typeface.");
        this.faces = faces;
    }

    /// <summary>Gets or sets the font for labels that do not specify one.</summary>
    public static KitFont? Default { get; set; }

    /// <summary>Gets or sets the default size in units.</summary>
    public int Size { get; set; } = 20;

    /// <summary>Gets or sets the distance from the top of a line to its baseline, relative to the font size.</summary>
    public float Ascent { get; set; } = 0.88f;
    public float LineHeight { get; set; } = 1.16f;

    /// <summary>
    /// Gets or sets vertical offsets of the typefaces, relative to the font size, for those that are too high or low compared with the others.
    /// </summary>
    public float[] Raise { get; set; } = [];
    /// <summary>Gets or sets the sizes of the typefaces, relative to the font size.</summary>
    public float[] Scale { get; set; } = [];

    /// <summary>Returns the size of text on a single line at the font's default size, ignoring colour tags.</summary>
    public Vector2 PrintedSize(string text) => PrintedSize(text, Size);

    public Vector2 PrintedSize(string text, int size)
    {
        var layout = new TextLayout { Font = this, Size = size, OneLine = true };
        layout.Run(text);
        return layout.PrintedSize;
    }

    internal (FontFace Face, int Index, int Glyph) Resolve(int character)
    {
        for (var i = 0; i < faces.Length; i++)
            if (faces[i].GlyphOf(character) is not 0 and var glyph) return (faces[i], i, glyph);
        // Characters that no typeface contains are shown as the empty box of the first one.
        return (faces[0], 0, 0);
    }

    internal float Advance(int character, float size)
    {
        if (character == '\t') return Advance(' ', size) * 4f;
        if (char.IsControl((char)character)) return 0f;
        var (face, index, glyph) = Resolve(character);
        return face.Advance(glyph) * size * ScaleOf(index);
    }

    internal float Kerning(int left, int right, float size)
    {
        if (left >= 0x2E80 || right >= 0x2E80 || left <= ' ' || right <= ' ') return 0f;
        var (face, index, a) = Resolve(left);
        var (other, _, b) = Resolve(right);
        return face == other ? face.Kerning(a, b) * size * ScaleOf(index) : 0f;
    }

    float ScaleOf(int face) => face < Scale.Length ? Scale[face] : 1f;
    float RaiseOf(int face) => face < Raise.Length ? Raise[face] : 0f;
}
