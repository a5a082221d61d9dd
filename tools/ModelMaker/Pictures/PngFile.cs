using SkiaSharp;

namespace ModelMaker;

/// <summary>Encodes pictures as PNG files.</summary>
public static class PngFile
{
    /// <summary>Fast, weak compression, because the content builder compresses the pictures again.</summary>
    static readonly SKPngEncoderOptions options = new(SKPngEncoderFilterFlags.Sub, 2);

    /// <summary>Encodes pixels that are given row by row from the top left. Setting single pixels of a bitmap is about a hundred times slower.</summary>
    public static byte[] Of(SKColor[] pixels, int width, SKAlphaType alpha = SKAlphaType.Opaque)
    {
        using var picture = new SKBitmap(new SKImageInfo(width, pixels.Length / width, SKColorType.Rgba8888, alpha)) { Pixels = pixels };
        return Of(picture);
    }

    public static byte[] Of(SKBitmap picture)
    {
        using var pixels = picture.PeekPixels();
        using var data = pixels.Encode(options);
        return (data ?? throw new InvalidOperationException("Cannot encode the picture as PNG.")).ToArray();
    }
}
