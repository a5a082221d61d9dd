using Engine;

/// <summary>Scales pictures and prepares them for sharing.</summary>
static class PictureScaling
{
    /// <summary>Wider pictures are scaled down to this width before they are saved or shared.</summary>
    public const int MaxWidth = 1920;

    /// <summary>Returns a copy scaled with bilinear filtering.</summary>
    /// <param name="inside">The sampling position within a pixel, which is 0 for the corner or 0.5 for the centre.</param>
    public static Picture Scaled(this Picture source, int width, int height, float inside = 0f)
    {
        var scaled = new Picture(Math.Max(1, width), Math.Max(1, height), PictureFormat.Rgba);
        Span<byte> from = source.Bytes, to = scaled.Bytes;
        var columns = new (int Left, int Right, int Part)[scaled.Width];
        for (var x = 0; x < columns.Length; x++) columns[x] = Place(x + inside, scaled.Width, source.Width);
        for (var y = 0; y < scaled.Height; y++)
        {
            var (below, above, up) = Place(y + inside, scaled.Height, source.Height);
            Span<byte> lower = from.Slice(below * source.Width * 4, source.Width * 4), upper = from.Slice(above * source.Width * 4, source.Width * 4);
            for (var x = 0; x < columns.Length; x++)
            {
                var (left, right, part) = columns[x];
                for (var c = 0; c < 4; c++)
                {
                    int low = Mix(lower[left * 4 + c], lower[right * 4 + c], part), high = Mix(upper[left * 4 + c], upper[right * 4 + c], part);
                    to[(y * scaled.Width + x) * 4 + c] = (byte)(Mix(low, high, up) + (Whole * Whole >> 1) >> 16);
                }
            }
        }
        scaled.Apply();
        return scaled;
    }

    const int Whole = 256;

    static int Mix(int a, int b, int part) => a * (Whole - part) + b * part;

    static (int First, int Second, int Part) Place(float at, int size, int sourceSize)
    {
        var place = Math.Max(0f, at * sourceSize / size - 0.5f);
        var first = Math.Min((int)place, sourceSize - 1);
        return (first, Math.Min(first + 1, sourceSize - 1), (int)((place - first) * Whole));
    }

    /// <summary>Returns a much smaller copy. The picture is halved repeatedly first so that no detail is skipped.</summary>
    public static Picture Shrunk(this Picture source, int width, int height)
    {
        const float middle = 0.5f;
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        var at = source;
        while (at.Width >= width * 2 && at.Height >= height * 2) at = at.Scaled(at.Width / 2, at.Height / 2, middle);
        return at.Scaled(width, height, middle);
    }

    /// <summary>Encodes a picture for saving or sharing.</summary>
    /// <param name="shape">The ratio of height to width, used if the picture is scaled down.</param>
    public static byte[] ToJpeg(Picture picture, bool isTooWide, float shape, int quality) =>
        (isTooWide ? picture.Scaled(MaxWidth, (int)(shape * MaxWidth)) : picture).ToJpeg(quality);

    /// <summary>Writes a picture to a file for sharing and returns its path, or logs an error and returns null if that fails.</summary>
    public static string? Save(byte[] jpeg, string name)
    {
        var path = $"{Folders.Persistent}/{name}";
        try
        {
            SafeFile.Write(path, jpeg);
            return path;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"Cannot save the picture {path}: {e.Message}");
            return null;
        }
    }

    /// <summary>Returns a file name based on the current time. The content is JPEG, but scripts expect the extension .png.</summary>
    public static string NameOfNow() => FormattableString.Invariant($"image{DateTime.Now.Day}{DateTime.Now.Hour}{DateTime.Now.Minute}{DateTime.Now.Second}.png");
}
