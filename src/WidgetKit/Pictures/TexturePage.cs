using Engine;

namespace WidgetKit;

/// <summary>A large texture shared by atlases and text so that a whole window can be drawn with one call.</summary>
sealed class TexturePage
{
    /// <summary>About two thirds of a page is used in the starting village. The rest is for text in other sizes.</summary>
    const int PageWidth = 2048, PageHeight = 3072, Gap = 1;
    const int Tallest = 2048;

    /// <summary>
    /// Blocks with up to this many pixels are prepared on the stack. Thousands of glyphs are drawn in advance and would otherwise create a lot of
    /// garbage.
    /// </summary>
    internal const int Small = 4096;

    static readonly List<TexturePage> all = [];

    readonly Skyline free = new(PageWidth, PageHeight);
    readonly Picture picture = Picture.OnCard(PageWidth, PageHeight);

    static TexturePage() => FrameLoop.Ended += Forget;

    /// <summary>Whether the page contains images of atlases. These are kept for good, but glyphs are only kept while a label uses them.</summary>
    bool holdsPictures;

    TexturePage() => (picture.Name, picture.Wrap) = ($"Shared page {all.Count + 1}", TextureWrap.Clamp);

    public Picture Picture => picture;

    /// <summary>Whether more than four fifths of the page is in use. The rest is reserved for visible text.</summary>
    public bool IsNearlyFull => free.Top > PageHeight * 4 / 5;

    /// <summary>Returns whether an image fits on a page. Larger ones get their own texture.</summary>
    public static bool Takes(int width, int height) => width <= PageWidth - Gap * 2 && height <= Tallest;

    /// <summary>The images of atlases by size and hash. An atlas that is loaded again, or from another bundle, reuses its image.</summary>
    static readonly Dictionary<(int, int, string), (Picture, int, int)> sheets = [];

    public static (Picture Page, int X, int Y) AddSheet(int width, int height, ReadOnlySpan<byte> rgba)
    {
        var key = (width, height, Convert.ToHexString(System.Security.Cryptography.MD5.HashData(rgba)));
        return sheets.TryGetValue(key, out var known) ? known : sheets[key] = Add(width, height, rgba);
    }

    /// <summary>Copies an image, starting with the bottom row, to the first page with enough space.</summary>
    public static (Picture Page, int X, int Y) Add(int width, int height, ReadOnlySpan<byte> rgba)
    {
        foreach (var page in all)
            if (page.Place(width, height, rgba) is { } place) return Keep(page, place);
        var next = Begin();
        return Keep(next, next.Place(width, height, rgba)!.Value);

        static (Picture, int, int) Keep(TexturePage page, (int X, int Y) place)
        {
            page.holdsPictures = true;
            return (page.picture, place.X, place.Y);
        }
    }

    public static TexturePage Newest => all.Count > 0 ? all[^1] : Begin();

    public static TexturePage Begin()
    {
        var next = new TexturePage();
        all.Add(next);
        return next;
    }

    /// <summary>
    /// Returns a new page for glyphs. The full page may contain glyphs in every size that the window has had, and is freed once no label uses it.
    /// </summary>
    public static TexturePage After(TexturePage full)
    {
        if (!full.holdsPictures) all.Remove(full);
        return Begin();
    }

    static void Forget()
    {
        foreach (var page in all) EngineObject.DestroyNow(page.picture);
        all.Clear();
        sheets.Clear();
        KitFont.ForgetPage();
    }

    /// <summary>Copies an image to this page. Returns its position, or null if the page is full.</summary>
    public (int X, int Y)? Place(int width, int height, ReadOnlySpan<byte> rgba)
    {
        int w = width + Gap * 2, h = height + Gap * 2;
        if (free.Reserve(w, h) is not { } place) return null;
        // Also write the gap around the image, because texture filtering reads one pixel beyond the edge and the page is not cleared.
        var block = w * h <= Small ? stackalloc byte[w * h * 4] : new byte[w * h * 4];
        for (var y = 0; y < height; y++) rgba.Slice(y * width * 4, width * 4).CopyTo(block[(((y + Gap) * w + Gap) * 4)..]);
        picture.SetBlock(place.X, place.Y, w, h, block);
        picture.Apply();
        return (place.X + Gap, place.Y + Gap);
    }
}
