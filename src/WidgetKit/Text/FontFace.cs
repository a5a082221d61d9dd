using System.Runtime.InteropServices;
using Engine;
using StbTrueTypeSharp;

namespace WidgetKit;

/// <summary>A typeface from a font file. Measurements are relative to the font size.</summary>
public sealed unsafe class FontFace
{
    readonly StbTrueType.stbtt_fontinfo info = new();
    readonly byte* data;
    readonly float emScale;
    readonly Dictionary<int, int> glyphs = [];
    readonly Dictionary<int, float> advances = [];

    /// <summary>Loads a .ttf, .otf or .ttc file. If the file is a collection of typefaces, the index selects one of them.</summary>
    public FontFace(ReadOnlySpan<byte> file, int index = 0)
    {
        data = (byte*)NativeMemory.Alloc((nuint)file.Length);
        file.CopyTo(new Span<byte>(data, file.Length));
        // In a collection, a separate table lists where each typeface starts.
        var offset = StbTrueType.stbtt_GetFontOffsetForIndex(data, index);
        if (offset < 0 || StbTrueType.stbtt_InitFont(info, data, offset) == 0) throw new InvalidDataException("The font file is invalid or does not contain this typeface.");
        emScale = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1f);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        (Ascent, Descent) = (ascent * emScale, -descent * emScale);
    }

    ~FontFace() => NativeMemory.Free(data);

    /// <summary>
    /// Returns the same instance for the same font file, because fonts in different bundles often use the same one. Hashing the start of the file is
    /// enough, because it contains checksums of all its parts.
    /// </summary>
    public static FontFace Shared(ReadOnlySpan<byte> file, int index)
    {
        var key = (file.Length, index, Convert.ToHexString(System.Security.Cryptography.MD5.HashData(file[..Math.Min(file.Length, 4096)])));
        lock (known)
        {
            if (known.TryGetValue(key, out var reference) && reference.TryGetTarget(out var face)) return face;
            face = new FontFace(file, index);
            known[key] = new WeakReference<FontFace>(face);
            return face;
        }
    }

    static readonly Dictionary<(int, int, string), WeakReference<FontFace>> known = [];

    /// <summary>Gets the height above the baseline.</summary>
    public float Ascent { get; }
    public float Descent { get; }

    /// <summary>Returns the glyph of a character, or 0 if the typeface does not contain it.</summary>
    public int GlyphOf(int character)
    {
        if (glyphs.TryGetValue(character, out var glyph)) return glyph;
        return glyphs[character] = StbTrueType.stbtt_FindGlyphIndex(info, character);
    }

    public float Advance(int glyph)
    {
        if (advances.TryGetValue(glyph, out var advance)) return advance;
        int width, bearing;
        StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &width, &bearing);
        return advances[glyph] = width * emScale;
    }

    public float Kerning(int left, int right) => StbTrueType.stbtt_GetGlyphKernAdvance(info, left, right) * emScale;

    /// <summary>
    /// Draws a glyph. Returns the coverage of each pixel, starting with the top row. Left and top are relative to the pen, with y pointing down.
    /// </summary>
    public byte[] Draw(int glyph, float pixels, float shift, out int left, out int top, out int width, out int height)
    {
        var scale = emScale * pixels;
        int x0, y0, x1, y1;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, scale, scale, shift, 0f, &x0, &y0, &x1, &y1);
        (left, top, width, height) = (x0, y0, x1 - x0, y1 - y0);
        if (width <= 0 || height <= 0)
        {
            width = height = 0;
            return [];
        }
        var bitmap = new byte[width * height];
        fixed (byte* p = bitmap) StbTrueType.stbtt_MakeGlyphBitmapSubpixel(info, p, width, height, width, scale, scale, shift, 0f, glyph);
        return bitmap;
    }
}
