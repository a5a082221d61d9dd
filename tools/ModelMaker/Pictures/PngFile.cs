using SkiaSharp;

namespace ModelMaker;

/// <summary>How pictures leave this program.</summary>
public static class PngFile
{
    /// <summary>Packed lightly: the content builder packs everything again.</summary>
    static readonly SKPngEncoderOptions options = new(SKPngEncoderFilterFlags.Sub, 2);

    public static byte[] Of(SKBitmap picture)
    {
        using var pixels = picture.PeekPixels();
        using var data = pixels.Encode(options);
        return (data ?? throw new InvalidOperationException("the picture can't be written")).ToArray();
    }
}
