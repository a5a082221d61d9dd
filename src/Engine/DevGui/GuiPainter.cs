using StbTrueTypeSharp;

namespace Engine;

/// <summary>Gathers boxes and letters of a pass in one batch, cut to their windows.</summary>
sealed unsafe class GuiPainter
{
    readonly record struct Glyph(Rect Uv, float Left, float Top, float Width, float Height, float Advance);

    /// <summary>Any of them will do; without one the boxes stay empty.</summary>
    static readonly string[] fontFiles =
    [
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", "C:/Windows/Fonts/msyh.ttc",
        "C:/Windows/Fonts/arial.ttf", "/System/Library/Fonts/Helvetica.ttc",
    ];

    const int PageSize = 512;

    readonly List<BatchVertex> corners = [];
    readonly List<(string, Rect)> shown = [];
    readonly Stack<Rect> clips = new();
    readonly Dictionary<(int, int), Glyph> glyphs = [];
    readonly Picture page = new(PageSize, PageSize, PictureFormat.Alpha) { Name = "developer pages' letters" };
    StbTrueType.stbtt_fontinfo? font;
    bool fontSought;
    int penX = 4, penY = 1, rowHeight;
    DrawBatch? batch;

    public IReadOnlyList<(string Text, Rect Place)> Shown => shown;

    public void Begin()
    {
        corners.Clear();
        shown.Clear();
        clips.Clear();
    }

    /// <summary>None when nothing was drawn.</summary>
    public DrawBatch? End()
    {
        if (corners.Count == 0) return null;
        if (batch == null) batch = new DrawBatch("developer pages", listed: false) { Texture = page };
        var to = batch.Quads(corners.Count / 4);
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(corners)[..to.Length].CopyTo(to);
        return batch;
    }

    public void PushClip(Rect screen) => clips.Push(clips.TryPeek(out var outer) ? Cut(outer, screen) : screen);

    public void PopClip()
    {
        if (clips.Count > 0) clips.Pop();
    }

    public void Box(Rect rect, Colour colour)
    {
        // The page's first pixels are full, for plain surfaces.
        if (page.Bytes[0] == 0)
        {
            for (var i = 0; i < 9; i++) page.Set(i % 3, i / 3, Colour.White);
            page.Apply();
        }
        Quad(rect, new Rect(1.5f / PageSize, 1.5f / PageSize, 0f, 0f), colour * Gui.Colour);
    }

    public float Measure(string text, GuiSkin skin)
    {
        float widest = 0f, width = 0f;
        foreach (var (character, _, _) in GuiText.Read(text, default))
        {
            width = character == '\n' ? 0f : width + GlyphOf(character, skin.TextSize).Advance;
            widest = MathF.Max(widest, width);
        }
        return widest;
    }

    public void Text(string text, Rect rect, GuiSkin skin, bool marks)
    {
        var screen = Placed(rect);
        if (clips.Count == 0 || Cut(clips.Peek(), screen) is { width: > 0f, height: > 0f }) shown.Add((text, screen));
        float x = rect.x, line = rect.y + (Math.Min(skin.LineHeight, rect.height) + skin.TextSize * 0.72f) / 2f;
        foreach (var (character, colour, bold) in GuiText.Read(text, skin.Text, marks))
        {
            if (character == '\n')
            {
                (x, line) = (rect.x, line + skin.LineHeight);
                continue;
            }
            var glyph = GlyphOf(character, skin.TextSize);
            var place = new Rect(x + glyph.Left, line + glyph.Top, glyph.Width, glyph.Height);
            // A dark copy keeps letters readable over anything.
            if (glyph.Width > 0f) Quad(place with { x = place.x + 1f, y = place.y + 1f }, glyph.Uv, new Colour(0f, 0f, 0f, colour.a * 0.7f));
            if (glyph.Width > 0f) Quad(place, glyph.Uv, colour * Gui.Colour);
            if (bold && glyph.Width > 0f) Quad(place with { x = place.x + 0.7f }, glyph.Uv, colour * Gui.Colour);
            x += glyph.Advance;
        }
    }

    static Rect Placed(Rect r)
    {
        Vector3 a = Gui.Matrix.Point(new Vector3(r.x, r.y, 0f)), b = Gui.Matrix.Point(new Vector3(r.Right, r.Top, 0f));
        return new Rect(a.x, a.y, b.x - a.x, b.y - a.y);
    }

    static Rect Cut(Rect a, Rect b)
    {
        float x = MathF.Max(a.x, b.x), y = MathF.Max(a.y, b.y);
        return new Rect(x, y, MathF.Max(0f, MathF.Min(a.Right, b.Right) - x), MathF.Max(0f, MathF.Min(a.Top, b.Top) - y));
    }

    void Quad(Rect rect, Rect uv, Colour colour)
    {
        var place = Placed(rect);
        if (clips.TryPeek(out var clip))
        {
            var part = Cut(clip, place);
            if (part.width <= 0f || part.height <= 0f) return;
            uv = new Rect(uv.x + uv.width * (part.x - place.x) / place.width, uv.y + uv.height * (part.y - place.y) / place.height,
                uv.width * part.width / place.width, uv.height * part.height / place.height);
            place = part;
        }
        // Screen points count from below.
        float top = GameWindow.Height - place.y, bottom = top - place.height;
        var packed = colour.Packed;
        corners.Add(new BatchVertex(new Vector3(place.x, bottom, 0f), new Vector2(uv.x, uv.Top), packed));
        corners.Add(new BatchVertex(new Vector3(place.x, top, 0f), new Vector2(uv.x, uv.y), packed));
        corners.Add(new BatchVertex(new Vector3(place.Right, top, 0f), new Vector2(uv.Right, uv.y), packed));
        corners.Add(new BatchVertex(new Vector3(place.Right, bottom, 0f), new Vector2(uv.Right, uv.Top), packed));
    }

    Glyph GlyphOf(char character, float size)
    {
        var key = ((int)character, (int)size);
        if (glyphs.TryGetValue(key, out var known)) return known;
        if (Font is not { } face) return glyphs[key] = new Glyph(default, 0f, 0f, 0f, 0f, size * 0.5f);
        var scale = StbTrueType.stbtt_ScaleForMappingEmToPixels(face, size);
        int advance, bearing, x0, y0, x1, y1;
        StbTrueType.stbtt_GetCodepointHMetrics(face, character, &advance, &bearing);
        StbTrueType.stbtt_GetCodepointBitmapBox(face, character, scale, scale, &x0, &y0, &x1, &y1);
        int width = x1 - x0, height = y1 - y0;
        if (penX + width + 1 > PageSize) (penX, penY, rowHeight) = (1, penY + rowHeight + 1, 0);
        if (width <= 0 || height <= 0 || penY + height + 1 > PageSize) return glyphs[key] = new Glyph(default, 0f, 0f, 0f, 0f, advance * scale);
        var bitmap = new byte[width * height];
        fixed (byte* p = bitmap) StbTrueType.stbtt_MakeCodepointBitmap(face, p, width, height, width, scale, scale, character);
        page.SetBlock(penX, penY, width, height, bitmap);
        page.Apply();
        var uv = new Rect((float)penX / PageSize, (float)penY / PageSize, (float)width / PageSize, (float)height / PageSize);
        penX += width + 1;
        rowHeight = Math.Max(rowHeight, height);
        return glyphs[key] = new Glyph(uv, x0, y0, width, height, advance * scale);
    }

    StbTrueType.stbtt_fontinfo? Font
    {
        get
        {
            if (fontSought) return font;
            fontSought = true;
            if (Array.Find(fontFiles, File.Exists) is not { } file) return null;
            var data = File.ReadAllBytes(file);
            int offset;
            fixed (byte* p = data) offset = StbTrueType.stbtt_GetFontOffsetForIndex(p, 0);
            return font = offset < 0 ? null : StbTrueType.CreateFont(data, offset);
        }
    }
}
