using Engine;

namespace WidgetKit;

/// <summary>
/// Large pictures that atlases and drawn characters share, so that whole windows become one draw. Space is given out along a
/// skyline: every block stands on the lowest place where it fits.
/// </summary>
internal sealed class TexturePage
{
    private const int Side = 2048, Gap = 1;

    private static readonly List<TexturePage> all = [];

    private readonly List<(int X, int Y, int Width)> skyline = [(0, 0, Side)];

    private TexturePage() => Picture = new Picture(Side, Side, PictureFormat.Rgba) { Name = $"Shared page {all.Count + 1}", Wrap = TextureWrap.Clamp };

    public Picture Picture { get; }

    /// <summary>Larger blocks are better off with a texture of their own.</summary>
    public const int LargestBlock = 1024;

    /// <summary>Copies a block of pixels (rows from the bottom) into the first page that has room.</summary>
    public static (Picture Page, int X, int Y) Add(int width, int height, ReadOnlySpan<byte> rgba)
    {
        foreach (var page in all)
            if (page.Place(width, height, rgba) is { } place) return (page.Picture, place.X, place.Y);
        var (x, y) = Begin().Place(width, height, rgba)!.Value;
        return (all[^1].Picture, x, y);
    }

    public static TexturePage Newest => all.Count > 0 ? all[^1] : Begin();

    public static TexturePage Begin()
    {
        var next = new TexturePage();
        all.Add(next);
        return next;
    }

    /// <summary>None when the page is full.</summary>
    public (int X, int Y)? Place(int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (Reserve(width + Gap, height + Gap) is not { } place) return null;
        Picture.SetBlock(place.X, place.Y, width, height, rgba);
        Picture.Apply();
        return place;
    }

    private (int X, int Y)? Reserve(int width, int height)
    {
        int best = -1, bestY = int.MaxValue;
        for (var i = 0; i < skyline.Count; i++)
        {
            var y = HeightAt(i, width);
            if (y < 0 || y + height > Side || y >= bestY) continue;
            (best, bestY) = (i, y);
        }
        if (best < 0) return null;
        var x = skyline[best].X;
        Raise(best, x, bestY + height, width);
        return (x, bestY);
    }

    /// <summary>The level on which a block stands that begins at this step; -1 when it would leave the page.</summary>
    private int HeightAt(int first, int width)
    {
        if (skyline[first].X + width > Side) return -1;
        var y = 0;
        for (int i = first, left = width; left > 0; i++)
        {
            y = Math.Max(y, skyline[i].Y);
            left -= skyline[i].Width;
        }
        return y;
    }

    private void Raise(int at, int x, int y, int width)
    {
        skyline.Insert(at, (x, y, width));
        for (var i = at + 1; i < skyline.Count;)
        {
            var step = skyline[i];
            var covered = x + width - step.X;
            if (covered <= 0) break;
            if (covered >= step.Width)
            {
                skyline.RemoveAt(i);
                continue;
            }
            skyline[i] = (step.X + covered, step.Y, step.Width - covered);
            break;
        }
        for (var i = 0; i + 1 < skyline.Count;)
        {
            if (skyline[i].Y == skyline[i + 1].Y)
            {
                skyline[i] = (skyline[i].X, skyline[i].Y, skyline[i].Width + skyline[i + 1].Width);
                skyline.RemoveAt(i + 1);
            }
            else
            {
                i++;
            }
        }
    }
}
