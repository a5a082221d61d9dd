using SkiaSharp;

namespace ModelMaker;

/// <summary>Encodes images as PNG files.</summary>
public static class PngFile
{
    /// <summary>Fast, weak compression is enough, because the content builder compresses the images again.</summary>
    static readonly SKPngEncoderOptions options = new(SKPngEncoderFilterFlags.Sub, 2);

    /// <summary>
    /// Encodes pixels, given row by row from the top left. Setting the pixels of a bitmap one at a time would be about a hundred times slower.
    /// </summary>
    public static byte[] Of(SKColor[] pixels, int width, SKAlphaType alpha = SKAlphaType.Opaque)
    {
        using var picture = new SKBitmap(new SKImageInfo(width, pixels.Length / width, SKColorType.Rgba8888, alpha)) { Pixels = pixels };
        return Of(picture);
    }

    public static byte[] Of(SKBitmap picture)
    {
        using var pixels = picture.PeekPixels();
        using var data = pixels.Encode(options);
        return (data ?? throw new InvalidOperationException("Cannot encode the image as PNG.")).ToArray();
    }
}
