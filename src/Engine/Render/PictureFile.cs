using SkiaSharp;

namespace Engine;

/// <summary>
/// PNG and JPEG files. Pixels are four bytes, red, green, blue and alpha, or one of grey, in rows from the top. What a file says
/// about colour spaces and turned cameras is not applied.
/// </summary>
public static unsafe class PictureFile
{
    /// <summary>8192 × 8192. A file of a few bytes can claim any size, and memory is taken for it.</summary>
    const long MaxPixels = 1 << 26;

    /// <summary>Throws <see cref="InvalidDataException"/> for anything that is no whole PNG or JPEG.</summary>
    /// <param name="file">Its bytes.</param>
    /// <param name="longestSide">A picture that claims to be larger is refused before any memory is taken for it.</param>
    public static (int Width, int Height, byte[] Rgba) Read(ReadOnlySpan<byte> file, int longestSide = int.MaxValue)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg }) throw new InvalidDataException("it is neither");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        if ((long)width * height > MaxPixels || Math.Max(width, height) > longestSide) throw new InvalidDataException($"{width} × {height} pixels are too many");
        var rgba = new byte[width * height * 4];
        fixed (byte* pixels = rgba)
        {
            var result = codec.GetPixels(Format(width, height, 4), (nint)pixels);
            if (result != SKCodecResult.Success) throw new InvalidDataException($"its pixels are damaged ({result})");
        }
        return (width, height, rgba);
    }

    public static byte[] ToPng(int width, int height, ReadOnlySpan<byte> pixels) =>
        Write(width, height, pixels, static picture => picture.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 4)));

    /// <summary>Without alpha.</summary>
    public static byte[] ToJpeg(int width, int height, ReadOnlySpan<byte> pixels, int quality) =>
        Write(width, height, pixels, picture => picture.Encode(new SKJpegEncoderOptions(quality, SKJpegEncoderDownsample.Downsample420, SKJpegEncoderAlphaOption.Ignore)));

    static byte[] Write(int width, int height, ReadOnlySpan<byte> pixels, Func<SKPixmap, SKData?> encode)
    {
        var format = Format(width, height, pixels.Length / (width * height));
        fixed (byte* first = pixels)
        {
            using var picture = new SKPixmap(format, (nint)first);
            using var file = encode(picture);
            return file?.ToArray() ?? throw new InvalidOperationException($"A picture of {width} × {height} can't be written.");
        }
    }

    static SKImageInfo Format(int width, int height, int bytesPerPixel) => bytesPerPixel == 1
        ? new SKImageInfo(width, height, SKColorType.Gray8, SKAlphaType.Opaque)
        : new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
}
