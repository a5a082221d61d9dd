using SkiaSharp;

namespace ModelMaker;

/// <summary>How pictures leave this program.</summary>
public static class PngFile
{
    /// <summary>Packed lightly: the content builder packs everything again.</summary>
    private static readonly SKPngEncoderOptions options = new(SKPngEncoderFilterFlags.Sub, 2);

    public static byte[] Of(SKBitmap picture)
    {
        using SKPixmap pixels = picture.PeekPixels();
        using SKData? data = pixels.Encode(options);
        return (data ?? throw new InvalidOperationException("the picture can't be written")).ToArray();
    }
}
