/*
 * Turns the arranged characters of a label into textured rectangles. OnFill brings the layout up
 * to date, then PrintAll calls Print for the shadow or outline, if there is one, and last for the
 * text itself, so that the text comes later in the lists. Print fetches each glyph from the font,
 * which may draw it on the texture page at that moment. A label has only one texture, so OnFill
 * starts over if this leads to a new page.
 */
using Engine;

namespace WidgetKit;

public partial class Label
{
    public override Texture? Texture
    {
        get => page;
        // The glyphs determine the page during a fill, so an assigned texture is ignored.
        set { }
    }

    Picture? page;

    /// <summary>Text is rendered at the window's resolution, so it has to be filled again when that changes.</summary>
    internal override bool DependsOnPixels => true;

    public override void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        Arrange();
        page = null;
        if (layout.Characters.Count == 0 || Font == null) return;
        // The lists may already contain other entries. A second attempt removes everything from
        // this index on in all three, so they must have equal lengths here; Print keeps them equal
        // by adding four entries to each per glyph.
        var first = vertices.Count;
        var generation = KitFont.Generation;
        PrintAll(vertices, uv, colours);
        if (generation == KitFont.Generation) return;
        // The texture page filled up halfway through, so start again on the new page.
        vertices.RemoveRange(first, vertices.Count - first);
        uv.RemoveRange(first, uv.Count - first);
        colours.RemoveRange(first, colours.Count - first);
        // Print only sets the page while it is null, so without this the new coordinates would be
        // used with the old page.
        page = null;
        PrintAll(vertices, uv, colours);
    }

    void PrintAll(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        var pixels = PixelsPerUnit;
        var (size, outline) = Type;
        var origin = TextOrigin();
        if (effect == TextEffect.Shadow)
        {
            // Y points up here, so a distance of (1, 1) moves the shadow right and down.
            Print(vertices, uv, colours, origin + new Vector2(effectDistance.x, -effectDistance.y), pixels, size, 0, plain: true);
        }
        else if (outline > 0)
        {
            Print(vertices, uv, colours, origin, pixels, size, outline, plain: true);
        }
        Print(vertices, uv, colours, origin, pixels, size, 0, plain: false);
    }

    /// <summary>Gets the font size in pixels, and how much wider the strokes of the outline are, in quarters of a pixel.</summary>
    internal (int Size, int Outline) Type
    {
        get
        {
            var pixels = PixelsPerUnit;
            var size = Math.Max(1, Maths.Nearest(layout.Size * pixels));
            if (effect is TextEffect.None or TextEffect.Shadow) return (size, 0);
            var width = MathF.Max(1f, MathF.Max(MathF.Abs(effectDistance.x), MathF.Abs(effectDistance.y)) * pixels) * (effect == TextEffect.Outline8 ? 1.25f : 1f);
            // For example, a distance of 2 units at 1 pixel per unit gives 8 quarters, or 10 for
            // Outline8. The limits correspond to 1 and 6 pixels.
            return (size, Maths.Clamp(Maths.Nearest(width * 4f), 4, 24));
        }
    }

    void Print(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours, Vector2 origin, float pixels, int size, int outline, bool plain)
    {
        var count = visibleCharacters < 0 ? layout.Characters.Count : Math.Min(visibleCharacters, layout.Characters.Count);
        var perPixel = 1f / pixels;
        for (var i = 0; i < count; i++)
        {
            var c = layout.Characters[i];
            // Positions are rounded in pixels and converted back to units below, so that the
            // glyph's pixels line up with those of the screen.
            var (x, shift) = Snap((origin.x + c.X) * pixels, c.Character);
            var y = MathF.Round((origin.y - c.Y) * pixels);
            var glyph = Font!.Glyph(c.Character, size, shift, outline);
            var picture = glyph.Page;
            // Spaces and other glyphs without pixels have no picture. The layout has already
            // counted their advance.
            if (picture == null) continue;
            if (page == null) page = picture;

            float x0 = (x + glyph.Left) * perPixel, x1 = x0 + glyph.Width * perPixel, y0 = (y + glyph.Bottom) * perPixel, y1 = y0 + glyph.Height * perPixel;
            vertices.Add(new Vector3(x0, y0, 0f));
            vertices.Add(new Vector3(x0, y1, 0f));
            vertices.Add(new Vector3(x1, y1, 0f));
            vertices.Add(new Vector3(x1, y0, 0f));
            float u0 = (float)glyph.X / picture.Width, u1 = (float)(glyph.X + glyph.Width) / picture.Width;
            float v0 = (float)glyph.Y / picture.Height, v1 = (float)(glyph.Y + glyph.Height) / picture.Height;
            uv.Add(new Vector2(u0, v0));
            uv.Add(new Vector2(u0, v1));
            uv.Add(new Vector2(u1, v1));
            uv.Add(new Vector2(u1, v0));
            var lineTop = origin.y - c.Line * layout.LineHeight;
            var (high, low) = plain ? EffectColours : ColoursOf(c, lineTop - y1, lineTop - y0);
            if (visibleCharacters >= 0 && fadingCharacters > 0f && visibleCharacters - i <= fadingCharacters)
            {
                // With 10 visible characters and 3 fading, the last three get 3/4, 2/4 and 1/4 of
                // their alpha.
                var seen = (visibleCharacters - i) / (fadingCharacters + 1f);
                (high.a, low.a) = (high.a * seen, low.a * seen);
            }
            // The order matches the vertices: lower left, upper left, upper right, lower right.
            colours.Add(low);
            colours.Add(high);
            colours.Add(high);
            colours.Add(low);
        }
    }

    /// <summary>Returns the whole pixel at which a character starts, and its offset to the right in quarters of a pixel.</summary>
    static (float X, int Shift) Snap(float x, int character)
    {
        if (!KitFont.IsShifted(character)) return (MathF.Round(x), 0);
        // For example, 10.3 becomes 41 quarters, which is pixel 10 with shift 1. The second
        // remainder keeps the shift positive left of zero: -0.3 becomes -1 quarter, which is pixel
        // -1 with shift 3.
        var quarters = (int)MathF.Floor(x * KitFont.Shifts + 0.5f);
        var shift = (quarters % KitFont.Shifts + KitFont.Shifts) % KitFont.Shifts;
        return ((quarters - shift) / (float)KitFont.Shifts, shift);
    }

    (Colour High, Colour Low) EffectColours
    {
        get
        {
            var colour = effectColour with { a = effectColour.a * Colour.a };
            return (colour, colour);
        }
    }

    /// <summary>Returns the colours at the upper and lower edges of a character. The edges are distances from the top of the line.</summary>
    (Colour High, Colour Low) ColoursOf(PlacedCharacter c, float highEdge, float lowEdge)
    {
        var colour = Colour;
        // A negative alpha means that the character has no colour of its own. Others keep theirs
        // instead of the gradient.
        if (gradient && !grey && c.Colour.a < 0f)
        {
            Colour top = gradientTop * colour, bottom = gradientBottom * colour;
            // At size 20 and line height 1.16 the gradient spans 23.2 units, so an edge 11.6 below
            // the top of the line gets an even mix.
            var height = layout.Size * Font!.LineHeight;
            return (Colour.Lerp(top, bottom, highEdge / height), Colour.Lerp(top, bottom, lowEdge / height));
        }
        if (grey) colour = Colour.Grey with { a = colour.a };
        else if (c.Colour.a >= 0f) colour = c.Colour with { a = c.Colour.a * colour.a };
        return (colour, colour);
    }
}
