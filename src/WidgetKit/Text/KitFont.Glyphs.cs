using System.Collections;
using Engine;

namespace WidgetKit;

/// <summary>A drawn glyph: its position on the texture page, and its offset from the pen in pixels, with y pointing up.</summary>
readonly record struct GlyphPicture(Picture? Page, int X, int Y, int Width, int Height, int Left, int Bottom);

public sealed partial class KitFont
{
    static TexturePage? glyphPage;
    readonly Dictionary<(int Character, int Size, int Shift, int Outline), GlyphPicture> drawn = [];
    int drawnFor;

    /// <summary>Gets the number of glyphs that have been drawn to the texture page.</summary>
    public int Drawn => drawn.Count;

    /// <summary>Increases whenever glyphs have to be drawn again on a new page.</summary>
    internal static int Generation { get; private set; }

    /// <summary>The number of horizontal positions within a pixel at which Latin characters are drawn so that their spacing looks even.</summary>
    internal const int Shifts = 4;

    internal static bool IsShifted(int character) => character < 0x2E80;

    /// <summary>Returns the glyph of a character, drawing it if necessary.</summary>
    /// <param name="size">The font size in pixels.</param>
    /// <param name="shift">The offset to the right in quarters of a pixel.</param>
    /// <param name="outline">How much wider the strokes are on each side, in quarters of a pixel.</param>
    internal GlyphPicture Glyph(int character, int size, int shift, int outline)
    {
        if (drawnFor != Generation)
        {
            drawn.Clear();
            drawnFor = Generation;
        }
        var key = (character, size, shift, outline);
        return drawn.TryGetValue(key, out var known) ? known : drawn[key] = Draw(character, size, shift, outline);
    }

    /// <summary>Draws glyphs in advance, a few per frame, in the styles that most visible labels use. This prevents stuttering when new text appears.</summary>
    public IEnumerator Prerender(string characters)
    {
        const int types = 12, eachFrame = 20;
        var usual = SceneObject.FindAll<Label>(inactive: false).Where(label => label.Font == this && label.PrintedCharacters > 0).CountBy(static label => label.Type)
            .OrderByDescending(static type => type.Value).Take(types).Select(static type => type.Key).ToArray();
        var count = 0;
        foreach (var (size, outline) in usual)
        {
            foreach (var rune in characters.EnumerateRunes())
            {
                for (var shift = 0; shift < (IsShifted(rune.Value) ? Shifts : 1); shift++)
                {
                    // Leave enough space for text that is actually shown.
                    if (glyphPage is { IsNearlyFull: true }) yield break;
                    Glyph(rune.Value, size, shift, 0);
                    if (outline > 0) Glyph(rune.Value, size, shift, outline);
                    if (++count % eachFrame == 0) yield return Wait.Frame;
                }
            }
        }
    }

    internal static void ForgetPage()
    {
        glyphPage = null;
        Generation++;
    }

    /// <summary>
    /// Adds a glyph to the current page. All glyphs of a label must be on the same page. If the page is full, this starts a new one, and all glyphs
    /// are drawn again when they are needed. Labels filled earlier keep using the old page.
    /// </summary>
    static (Picture Page, int X, int Y) Store(int width, int height, ReadOnlySpan<byte> rgba)
    {
        glyphPage ??= TexturePage.Newest;
        if (glyphPage.Place(width, height, rgba) is { } place) return (glyphPage.Picture, place.X, place.Y);
        glyphPage = TexturePage.After(glyphPage);
        Generation++;
        var (x, y) = glyphPage.Place(width, height, rgba)!.Value;
        return (glyphPage.Picture, x, y);
    }

    GlyphPicture Draw(int character, int size, int shift, int outline)
    {
        if (character is ' ' or '\u3000' or '\u00A0' || char.IsControl((char)Math.Min(character, 0xFFFF))) return default;
        var (face, index, glyph) = Resolve(character);
        var coverage = face.Draw(glyph, size * ScaleOf(index), shift / (float)Shifts, out var left, out var top, out var width, out var height);
        if (width == 0) return default;
        top -= (int)MathF.Round(RaiseOf(index) * size);
        // Leave a transparent pixel on each side so that texture filtering never includes a neighbouring glyph.
        var margin = 1 + (outline + 3) / 4;
        int w = width + margin * 2, h = height + margin * 2;
        var alpha = new byte[w * h];
        for (var y = 0; y < height; y++)
            coverage.AsSpan(y * width, width).CopyTo(alpha.AsSpan((y + margin) * w + margin));
        if (outline > 0) alpha = GlyphOutline.Widen(alpha, w, h, outline / 4f);

        var rgba = w * h <= TexturePage.Small ? stackalloc byte[w * h * 4] : new byte[w * h * 4];
        for (var y = 0; y < h; y++)
        {
            // Transparent pixels are also white so that only the alpha changes at the edges.
            for (var x = 0; x < w; x++)
            {
                var at = ((h - 1 - y) * w + x) * 4;
                rgba[at] = rgba[at + 1] = rgba[at + 2] = 255;
                rgba[at + 3] = alpha[y * w + x];
            }
        }
        var (page, px, py) = Store(w, h, rgba);
        return new GlyphPicture(page, px, py, w, h, left - margin, -(top - margin) - h);
    }
}

/// <summary>Widens the strokes of a glyph on all sides, with smooth edges.</summary>
static class GlyphOutline
{
    public static byte[] Widen(byte[] alpha, int width, int height, float radius)
    {
        var reach = (int)MathF.Ceiling(radius);
        var kernel = new List<(int X, int Y, int Weight)>();
        for (var y = -reach; y <= reach; y++)
        {
            for (var x = -reach; x <= reach; x++)
            {
                var weight = Maths.Clamp01(radius + 0.5f - MathF.Sqrt(x * x + y * y));
                if (weight > 0f) kernel.Add((x, y, (int)(weight * 256f)));
            }
        }
        var wide = new byte[alpha.Length];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var most = 0;
                foreach (var (dx, dy, weight) in kernel)
                {
                    int sx = x + dx, sy = y + dy;
                    if ((uint)sx >= (uint)width || (uint)sy >= (uint)height) continue;
                    most = Math.Max(most, alpha[sy * width + sx] * weight);
                }
                wide[y * width + x] = (byte)Math.Min(255, most >> 8);
            }
        }
        return wide;
    }
}
