using Engine;

namespace WidgetKit;

/// <summary>Typefaces that complete each other: the first one that has a character draws it.</summary>
public sealed partial class KitFont : EngineObject
{
    readonly FontFace[] faces;

    public KitFont(params FontFace[] faces)
    {
        if (faces.Length == 0) throw new ArgumentException("A font needs a face.");
        this.faces = faces;
    }

    /// <summary>For labels that name no font.</summary>
    public static KitFont? Default { get; set; }

    /// <summary>The font's own size, in units.</summary>
    public int Size { get; set; } = 20;

    /// <summary>From the top of a line to its base line, and the height of a line, as shares of the type size.</summary>
    public float Ascent { get; set; } = 0.88f;
    public float LineHeight { get; set; } = 1.16f;

    /// <summary>Shifts of single faces that sit too high or low beside the others, as shares of the type size.</summary>
    public float[] Raise { get; set; } = [];
    /// <summary>Sizes of single faces beside the first.</summary>
    public float[] Scale { get; set; } = [];

    /// <summary>Size of a text on one line at the font's own size, without its colour marks.</summary>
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
        // What no face knows shows as the first one's empty box.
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
