using Engine;

namespace WidgetKit;

/// <summary>Large pictures that atlases and drawn characters share, so that whole windows become one draw.</summary>
sealed class TexturePage
{
    /// <summary>Two thirds are full when a player stands in the village; the rest is for characters of further sizes.</summary>
    const int PageWidth = 2048, PageHeight = 3072, Gap = 1;
    const int Tallest = 2048;

    /// <summary>Pixels of a character. Thousands are drawn ahead, and shall leave nothing behind.</summary>
    internal const int Small = 4096;

    static readonly List<TexturePage> all = [];

    readonly Skyline free = new(PageWidth, PageHeight);
    readonly Picture picture = Picture.OnCard(PageWidth, PageHeight);

    static TexturePage() => FrameLoop.Ended += Forget;

    /// <summary>Pictures of atlases stay for good, characters only while some text shows them.</summary>
    bool holdsPictures;

    TexturePage() => (picture.Name, picture.Wrap) = ($"Shared page {all.Count + 1}", TextureWrap.Clamp);

    public Picture Picture => picture;

    /// <summary>From four fifths on the room is for what is seen.</summary>
    public bool IsNearlyFull => free.Top > PageHeight * 4 / 5;

    /// <summary>Larger pictures are better off with a texture of their own.</summary>
    public static bool Takes(int width, int height) => width <= PageWidth - Gap * 2 && height <= Tallest;

    /// <summary>An atlas that is read again, or from another bundle, finds its pixels in place.</summary>
    static readonly Dictionary<(int, int, string), (Picture, int, int)> sheets = [];

    public static (Picture Page, int X, int Y) AddSheet(int width, int height, ReadOnlySpan<byte> rgba)
    {
        var key = (width, height, Convert.ToHexString(System.Security.Cryptography.MD5.HashData(rgba)));
        return sheets.TryGetValue(key, out var known) ? known : sheets[key] = Add(width, height, rgba);
    }

    /// <summary>Copies a block of pixels (rows from the bottom) into the first page that has room.</summary>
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
    /// A new page for characters. The full one goes with the last text that was drawn from it: every size that a window ever had leaves
    /// its own characters behind.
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

    /// <summary>None when the page is full.</summary>
    public (int X, int Y)? Place(int width, int height, ReadOnlySpan<byte> rgba)
    {
        int w = width + Gap * 2, h = height + Gap * 2;
        if (free.Reserve(w, h) is not { } place) return null;
        // Nobody else clears the page, and smoothing reaches a pixel beyond the block.
        var block = w * h <= Small ? stackalloc byte[w * h * 4] : new byte[w * h * 4];
        for (var y = 0; y < height; y++) rgba.Slice(y * width * 4, width * 4).CopyTo(block[(((y + Gap) * w + Gap) * 4)..]);
        picture.SetBlock(place.X, place.Y, w, h, block);
        picture.Apply();
        return (place.X + Gap, place.Y + Gap);
    }
}
