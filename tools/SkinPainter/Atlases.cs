using System.Text.Json;
using SkiaSharp;

namespace SkinPainter;

/// <summary>Draws a group of related images into an atlas folder.</summary>
delegate void DrawPictures(Sheet sheet);

/// <summary>Writes the images of one atlas folder and collects their stretch borders for atlas.json.</summary>
sealed class Sheet(string folder)
{
    public readonly SortedDictionary<string, int[]> Borders = new(StringComparer.Ordinal);

    /// <summary>Draws and saves one image. Images have two pixels per UI unit.</summary>
    /// <param name="border">
    /// The borders that keep their size when the image is stretched, in pixels: left, bottom, right, top, or one value for all four.
    /// </param>
    public void Add(string name, int width, int height, Action<SKCanvas> draw, params int[] border)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            draw(canvas);
        }
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), data.ToArray());
        if (border.Length == 1) border = [border[0], border[0], border[0], border[0]];
        if (border.Length == 4) Borders[name] = border;
    }
}

static class Atlases
{
    static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

    public static void Draw(string skin, string name, params DrawPictures[] parts)
    {
        var folder = Directory.CreateDirectory(Path.Combine(skin, name)).FullName;
        foreach (var old in Directory.EnumerateFiles(folder, "*.png")) File.Delete(old);
        var sheet = new Sheet(folder);
        foreach (var part in parts) part(sheet);
        var lines = sheet.Borders.Select(static b => $"    {JsonSerializer.Serialize(b.Key)}: [{string.Join(", ", b.Value)}]");
        File.WriteAllText(Path.Combine(folder, "atlas.json"), $"{{\n  \"pixelSize\": 0.5,\n  \"borders\": {{\n{string.Join(",\n", lines)}\n  }}\n}}\n");
    }
}
