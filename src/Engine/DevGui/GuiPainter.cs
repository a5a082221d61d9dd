/*
 * Turns boxes and laid-out text into textured quads of four vertices that share one glyph texture
 * and so fit in one batch. A pass runs from Begin, which drops the previous vertices, through
 * clips, boxes and text to End, which copies the plain vertices and then those of windows into the
 * batch. Text takes two steps: Layout finds or builds the letter positions, rasterizing new
 * letters on the way, and Text turns them into quads. The glyph and layout caches outlive a pass
 * and are emptied together when the texture has no room left.
 */
using System.Runtime.InteropServices;
using StbTrueTypeSharp;

namespace Engine;

/// <summary>Collects the boxes and text of a pass in one batch and clips them to their areas. Coordinates are in pixels from the top left.</summary>
sealed unsafe class GuiPainter
{
    /// <summary>
    /// Holds everything that affects a layout, so that equal keys can share one. The text colour is
    /// missing because it is only applied in Text.
    /// </summary>
    readonly record struct TextKey(string Text, int Pixels, float Width, float LineHeight, bool Marks);

    /// <summary>The first font that exists is used. If there is none, no text is drawn.</summary>
    static readonly string[] fontFiles =
    [
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", "C:/Windows/Fonts/msyh.ttc",
        "C:/Windows/Fonts/arial.ttf", "/System/Library/Fonts/Helvetica.ttc",
    ];

    const int PageSize = 1024, ManyTexts = 1000, SmallestLetters = 7, LargestLetters = 96;

    /// <summary>The vertices outside and inside windows. Windows are drawn on top.</summary>
    readonly List<BatchVertex> plain = [], windows = [];
    /// <summary>
    /// Points to whichever of the two lists is being filled. Indices from Reserve are only valid
    /// for the list that was current at that time.
    /// </summary>
    List<BatchVertex> corners;
    readonly List<(string, Rect)> shown = [];
    readonly Stack<Rect> clips = new();
    readonly Dictionary<(int, int), GuiGlyph> glyphs = [];
    readonly Dictionary<TextKey, GuiLayout> layouts = [];
    StbTrueType.stbtt_fontinfo? font;
    bool fontSought, pageIsFull;
    Picture? page;
    int penX, penY, rowHeight, passes;
    DrawBatch? batch;

    public GuiPainter() => corners = plain;

    public IReadOnlyList<(string Text, Rect Place)> Shown => shown;

    public bool InWindow
    {
        get => corners == windows;
        set => corners = value ? windows : plain;
    }

    /// <summary>
    /// Must run before anything is drawn in a pass. The results of Shown last until the next call.
    /// </summary>
    public void Begin()
    {
        plain.Clear();
        windows.Clear();
        corners = plain;
        shown.Clear();
        clips.Clear();
        passes++;
        // A full texture is only emptied here, between passes, because vertices that were already
        // collected would otherwise point at the wrong letters.
        if (pageIsFull) EmptyPage();
        if (layouts.Count <= ManyTexts) return;
        // Layouts that the previous pass did not use are dropped. If passes is now 10, a layout
        // last used in 9 stays and one from 8 goes.
        foreach (var (key, layout) in layouts)
            if (layout.UsedIn < passes - 1) layouts.Remove(key);
    }

    /// <summary>Returns the batch, or null if nothing was drawn.</summary>
    public DrawBatch? End()
    {
        if (plain.Count + windows.Count == 0) return null;
        if (batch == null) batch = new DrawBatch("developer pages", listed: false);
        batch.Texture = page;
        // The lists only ever grow by four vertices at a time, so the division is exact. If the
        // span is too short for both lists, the windows lose their vertices first.
        var to = batch.Quads((plain.Count + windows.Count) / 4);
        var first = Math.Min(plain.Count, to.Length);
        CollectionsMarshal.AsSpan(plain)[..first].CopyTo(to);
        CollectionsMarshal.AsSpan(windows)[..(to.Length - first)].CopyTo(to[first..]);
        return batch;
    }

    /// <summary>
    /// A nested clip is cut to the one around it, so it can only shrink, and the top of the stack
    /// is enough for every test.
    /// </summary>
    public void PushClip(Rect screen) => clips.Push(clips.TryPeek(out var outer) ? Cut(outer, screen) : screen);

    public void PopClip()
    {
        if (clips.Count > 0) clips.Pop();
    }

    /// <summary>
    /// A caller can note this depth and later pass it to PopTo to drop the clips pushed since.
    /// </summary>
    public int Clips => clips.Count;

    public void PopTo(int count)
    {
        while (clips.Count > count) clips.Pop();
    }

    public bool Shows(Vector2 p) => !clips.TryPeek(out var clip) || clip.Contains(p);
    /// <summary>
    /// An area that only touches the edge of the clip does not count as shown. Without a clip
    /// everything does.
    /// </summary>
    public bool Shows(Rect screen) => !clips.TryPeek(out var clip) || Cut(clip, screen) is { width: > 0f, height: > 0f };

    public void Box(Rect screen, Colour colour) => Quad(screen, Full, colour * Gui.Colour);

    /// <summary>Reserves vertices for a background box whose size is only known after its content has been drawn.</summary>
    public int Reserve()
    {
        CollectionsMarshal.SetCount(corners, corners.Count + 4);
        CollectionsMarshal.AsSpan(corners)[^4..].Clear();
        return corners.Count - 4;
    }

    /// <summary>
    /// Draws the box at the end of the list, moves its four vertices to the reserved place, which
    /// lies behind the content, and shortens the list again. If the clip hides the box, the
    /// reserved vertices stay zero and cover no area. InWindow must be the same as at Reserve.
    /// </summary>
    public void Fill(int reserved, Rect screen, Colour colour)
    {
        var at = corners.Count;
        Box(screen, colour);
        if (corners.Count == at) return;
        var all = CollectionsMarshal.AsSpan(corners);
        all[at..].CopyTo(all[reserved..]);
        CollectionsMarshal.SetCount(corners, at);
    }

    /// <summary>Lays out text, or returns the cached layout.</summary>
    /// <param name="size">The text size in pixels.</param>
    /// <param name="width">The width at which lines are wrapped, or 0 for no limit.</param>
    public GuiLayout Layout(string text, float size, float lineHeight, float width = 0f, bool marks = true)
    {
        // Rounding lets nearby sizes share glyphs: 12.4 becomes 12, and 200 is limited to 96.
        var pixels = Math.Clamp((int)MathF.Round(size), SmallestLetters, LargestLetters);
        var key = new TextKey(text, pixels, width, lineHeight, marks);
        if (!layouts.TryGetValue(key, out var layout)) layouts[key] = layout = Set(key);
        layout.UsedIn = passes;
        return layout;
    }

    GuiLayout Set(TextKey key) => GuiLayout.Of(key.Text, key.Marks, key.Width, key.LineHeight, c => GlyphOf(c, key.Pixels));

    /// <summary>
    /// Text outside the clip is left out of Shown as well. For size 20, line height 30 and a top at
    /// 100, the baseline is 100 + (30 + 14.4) / 2, rounded to 122.
    /// </summary>
    public void Text(string text, GuiLayout layout, Rect screen, float size, float lineHeight, Colour colour)
    {
        if (!Shows(screen)) return;
        shown.Add((text, screen));
        var clip = clips.TryPeek(out var top) ? top : new Rect(0f, 0f, GameWindow.Width, GameWindow.Height);
        // Round all positions, because letters are only sharp at whole pixels.
        float left = MathF.Round(screen.x), baseline = MathF.Round(screen.y + (lineHeight + size * 0.72f) / 2f);
        foreach (ref readonly var letter in layout.Letters)
        {
            var glyph = letter.Glyph;
            var y = baseline + MathF.Round(letter.Line) + glyph.Top;
            if (glyph.Width <= 0f || y + glyph.Height < clip.y) continue;
            // Lines never go back up within a layout, so the rest can be skipped once a letter is
            // below the clip. Top is the larger y, thus the lower edge here. One line of slack is
            // kept because letters of a line start at different heights.
            if (y - lineHeight > clip.Top) break;
            var place = new Rect(left + MathF.Round(letter.X + glyph.Left), y, glyph.Width, glyph.Height);
            var ink = (letter.Colour ?? colour) * Gui.Colour;
            // Text outside windows has a shadow so that it is readable on any background.
            if (!InWindow) Quad(place with { x = place.x + 1f, y = place.y + 1f }, glyph.Uv, new Colour(0f, 0f, 0f, ink.a * 0.7f));
            Quad(place, glyph.Uv, ink);
            if (letter.Bold) Quad(place with { x = place.x + 0.6f }, glyph.Uv, ink);
        }
    }

    /// <summary>
    /// Areas that do not overlap give a size of zero, never a negative one.
    /// </summary>
    static Rect Cut(Rect a, Rect b)
    {
        float x = MathF.Max(a.x, b.x), y = MathF.Max(a.y, b.y);
        return new Rect(x, y, MathF.Max(0f, MathF.Min(a.Right, b.Right) - x), MathF.Max(0f, MathF.Min(a.Top, b.Top) - y));
    }

    void Quad(Rect place, Rect uv, Colour colour)
    {
        if (clips.TryPeek(out var clip))
        {
            var part = Cut(clip, place);
            if (part.width <= 0f || part.height <= 0f) return;
            // Cuts the texture area in proportion. If the clip hides the left 4 of 10 pixels, the
            // area starts 40% further right and keeps 60% of its width. The division is safe from
            // zero because an empty place has already returned.
            uv = new Rect(uv.x + uv.width * (part.x - place.x) / place.width, uv.y + uv.height * (part.y - place.y) / place.height,
                uv.width * part.width / place.width, uv.height * part.height / place.height);
            place = part;
        }
        // The screen's y axis points up.
        float top = GameWindow.Height - place.y, bottom = top - place.height;
        var packed = colour.Packed;
        corners.Add(new BatchVertex(new Vector3(place.x, bottom, 0f), new Vector2(uv.x, uv.Top), packed));
        corners.Add(new BatchVertex(new Vector3(place.x, top, 0f), new Vector2(uv.x, uv.y), packed));
        corners.Add(new BatchVertex(new Vector3(place.Right, top, 0f), new Vector2(uv.Right, uv.y), packed));
        corners.Add(new BatchVertex(new Vector3(place.Right, bottom, 0f), new Vector2(uv.Right, uv.Top), packed));
    }

    /// <summary>The glyph texture. It is created on first use, because most players never open a developer page.</summary>
    Picture Page
    {
        get
        {
            if (page == null)
            {
                page = new Picture(PageSize, PageSize, PictureFormat.Alpha) { Name = "developer pages' letters" };
                // The field must be set before this call, because EmptyPage leaves the pixels
                // alone while there is no texture.
                EmptyPage();
            }
            return page;
        }
    }

    /// <summary>The texture coordinates of an opaque pixel, which plain boxes use.</summary>
    Rect Full => Page == null ? default : new Rect(1.5f / PageSize, 1.5f / PageSize, 0f, 0f);

    /// <summary>Clears the glyph texture. Glyphs are added again when they are next needed.</summary>
    void EmptyPage()
    {
        // Layouts hold copies of the glyphs with their texture coordinates, so they must go too.
        // The pen then starts at x = 4, to the right of the 3 × 3 white block for boxes and an
        // empty column.
        glyphs.Clear();
        layouts.Clear();
        (penX, penY, rowHeight, pageIsFull) = (4, 1, 3, false);
        if (page == null) return;
        page.Bytes.Clear();
        for (var i = 0; i < 9; i++) page.Set(i % 3, i / 3, Colour.White);
        page.UploadAll();
    }

    GuiGlyph GlyphOf(char character, int size)
    {
        var key = ((int)character, size);
        if (glyphs.TryGetValue(key, out var known)) return known;
        // Without a font, each letter is invisible but still advances by half its size, so layouts
        // keep a width.
        if (Font is not { } face) return glyphs[key] = new GuiGlyph(default, 0f, 0f, 0f, 0f, size * 0.5f);
        var scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(face, size);
        int advance, bearing, x0, y0, x1, y1;
        StbTrueType.stbtt_GetCodepointHMetrics(face, character, &advance, &bearing);
        StbTrueType.stbtt_GetCodepointBitmapBox(face, character, scale, scale, &x0, &y0, &x1, &y1);
        int width = x1 - x0, height = y1 - y0;
        // Starts a new row if the letter does not fit. With the pen at 1000, a width of 30 would
        // end at 1031, beyond 1024. The extra pixel keeps neighbouring letters apart.
        if (penX + width + 1 > PageSize) (penX, penY, rowHeight) = (1, penY + rowHeight + 1, 0);
        if (width <= 0 || height <= 0) return glyphs[key] = new GuiGlyph(default, 0f, 0f, 0f, 0f, advance * scale);
        if (penY + height + 1 > PageSize)
        {
            // This blank glyph is not cached, so the letter is tried again after the next Begin
            // has emptied the texture.
            pageIsFull = true;
            return new GuiGlyph(default, 0f, 0f, 0f, 0f, advance * scale);
        }
        var bitmap = new byte[width * height];
        fixed (byte* p = bitmap) StbTrueType.stbtt_MakeCodepointBitmap(face, p, width, height, width, scale, scale, character);
        // The first use of Page creates the texture and resets the pen, so the pen must be read
        // after it, as happens here and for the coordinates below.
        Page.SetBlock(penX, penY, width, height, bitmap);
        Page.Apply();
        var uv = new Rect((float)penX / PageSize, (float)penY / PageSize, (float)width / PageSize, (float)height / PageSize);
        penX += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return glyphs[key] = new GuiGlyph(uv, x0, y0, width, height, advance * scale);
    }

    StbTrueType.stbtt_fontinfo? Font
    {
        get
        {
            if (fontSought) return font;
            // Set before the search, so that a missing or unreadable font is not sought again for
            // each letter.
            fontSought = true;
            if (Array.Find(fontFiles, File.Exists) is not { } file) return null;
            var data = File.ReadAllBytes(file);
            int offset;
            fixed (byte* p = data) offset = StbTrueType.stbtt_GetFontOffsetForIndex(p, 0);
            return font = offset < 0 ? null : StbTrueType.CreateFont(data, offset);
        }
    }
}
