using SkiaSharp;

namespace ModelMaker;

/// <summary>How pictures leave this program.</summary>
public static class PngFile
{
    /// <summary>Packed lightly: the content builder packs everything again.</summary>
    static readonly SKPngEncoderOptions options = new(SKPngEncoderFilterFlags.Sub, 2);

    /// <summary>Row by row from the upper left. Setting single pixels of a bitmap takes a hundred times as long.</summary>
    public static byte[] Of(SKColor[] pixels, int width, SKAlphaType alpha = SKAlphaType.Opaque)
    {
        using var picture = new SKBitmap(new SKImageInfo(width, pixels.Length / width, SKColorType.Rgba8888, alpha)) { Pixels = pixels };
        return Of(picture);
    }

    public static byte[] Of(SKBitmap picture)
    {
        using var pixels = picture.PeekPixels();
        using var data = pixels.Encode(options);
        return (data ?? throw new InvalidOperationException("the picture can't be written")).ToArray();
    }
}
