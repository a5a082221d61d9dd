using SkiaSharp;

namespace Engine;

/// <summary>
/// Reads and writes PNG and JPEG files. Pixels are RGBA or greyscale, row by row from the top. Colour profiles and the orientation in the file are
/// ignored.
/// </summary>
public static unsafe class PictureFile
{
    /// <summary>
    /// The maximum number of pixels in an image, which equals 8192 × 8192. Without a limit, a file of a few bytes could request gigabytes of memory.
    /// </summary>
    const long MaxPixels = 1 << 26;

    /// <summary>Reads an image as RGBA.</summary>
    /// <param name="longestSide">The maximum width and height in pixels. Larger images are rejected before memory is allocated.</param>
    /// <exception cref="InvalidDataException">The file is not a valid PNG or JPEG, or it is too large.</exception>
    public static (int Width, int Height, byte[] Rgba) Read(ReadOnlySpan<byte> file, int longestSide = int.MaxValue)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg }) throw new InvalidDataException("it is not a PNG or JPEG file");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        if ((long)width * height > MaxPixels || Math.Max(width, height) > longestSide) throw new InvalidDataException($"it is too large ({width} × {height} pixels)");
        var rgba = new byte[width * height * 4];
        fixed (byte* pixels = rgba)
        {
            var result = codec.GetPixels(Format(width, height, 4), (nint)pixels);
            if (result != SKCodecResult.Success) throw new InvalidDataException($"its pixel data is damaged ({result})");
        }
        return (width, height, rgba);
    }

    public static byte[] ToPng(int width, int height, ReadOnlySpan<byte> pixels) =>
        Write(width, height, pixels, static picture => picture.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 4)));

    /// <summary>Encodes an image as JPEG, without its alpha channel.</summary>
    public static byte[] ToJpeg(int width, int height, ReadOnlySpan<byte> pixels, int quality) =>
        Write(width, height, pixels, picture => picture.Encode(new SKJpegEncoderOptions(quality, SKJpegEncoderDownsample.Downsample420, SKJpegEncoderAlphaOption.Ignore)));

    static byte[] Write(int width, int height, ReadOnlySpan<byte> pixels, Func<SKPixmap, SKData?> encode)
    {
        var format = Format(width, height, pixels.Length / (width * height));
        fixed (byte* first = pixels)
        {
            using var picture = new SKPixmap(format, (nint)first);
            using var file = encode(picture);
            return file?.ToArray() ?? throw new InvalidOperationException($"Cannot encode an image of {width} × {height} pixels.");
        }
    }

    static SKImageInfo Format(int width, int height, int bytesPerPixel) => bytesPerPixel == 1
        ? new SKImageInfo(width, height, SKColorType.Gray8, SKAlphaType.Opaque)
        : new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
}
