/*
 * Offers two independent helpers that write PNG files: SavePng re-encodes a single picture, and
 * Save lays out a folder's PNG images in labelled rows on one sheet.
 */
using SkiaSharp;

namespace SkinPainter;

/// <summary>Contact sheets for checking the results.</summary>
static class Sheets
{
    public static void SavePng(string picture, string file)
    {
        using var bitmap = SKBitmap.Decode(picture);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, data.ToArray());
    }

    /// <summary>Saves one image with all images in a folder side by side.</summary>
    public static void Save(string folder, string file)
    {
        // Ordinal order doesn't depend on culture or file system, but it puts "a_10" before "a_2".
        var files = Directory.GetFiles(folder, "*.png").Order(StringComparer.Ordinal).ToArray();
        const int width = 1700;
        int x = 8, y = 8, row = 0;
        using var bitmap = new SKBitmap(width, 2400);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(new SKColor(0x5A, 0x62, 0x5E));
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var font = new SKFont(SKTypeface.Default, 11f);
        foreach (var path in files)
        {
            using var picture = SKBitmap.Decode(path);
            // Narrow images still get 84 pixels, to leave room for the label.
            var cell = Math.Max(picture.Width, 84);
            // The right side is evaluated with the old row before it is reset: after a first row
            // 44 high, y goes from 8 to 76.
            if (x + cell > width) (x, y, row) = (8, y + row + 24, 0);
            canvas.DrawBitmap(picture, x, y);
            canvas.DrawText(Path.GetFileNameWithoutExtension(path), x, y + picture.Height + 12, font, ink);
            x += cell + 10;
            row = Math.Max(row, picture.Height);
        }
        using var cut = new SKBitmap();
        // The subset shares its pixels with bitmap, so it must be encoded before bitmap is
        // disposed. An empty folder gives a blank strip 32 pixels high.
        bitmap.ExtractSubset(cut, new SKRectI(0, 0, width, Math.Min(2400, y + row + 24)));
        using var data = cut.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, data.ToArray());
    }
}
