using Engine;

/// <summary>Pictures in the size that somebody else wants.</summary>
static class PictureScaling
{
    /// <summary>Wider ones are made smaller before they leave the game.</summary>
    public const int MaxWidth = 1920;

    /// <summary>Each point is mixed from the four around its place.</summary>
    /// <param name="inside">Where in a point its place is: at the corner, or with 0.5 in the middle.</param>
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

    /// <summary>Much smaller, without losing what lies between the points: by halves first.</summary>
    public static Picture Shrunk(this Picture source, int width, int height)
    {
        const float middle = 0.5f;
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        var at = source;
        while (at.Width >= width * 2 && at.Height >= height * 2) at = at.Scaled(at.Width / 2, at.Height / 2, middle);
        return at.Scaled(width, height, middle);
    }

    /// <summary>As players share it.</summary>
    /// <param name="shape">Height divided by width, for the scaled picture.</param>
    public static byte[] ToJpeg(Picture picture, bool isTooWide, float shape, int quality) =>
        (isTooWide ? picture.Scaled(MaxWidth, (int)(shape * MaxWidth)) : picture).ToJpeg(quality);

    /// <summary>Where a picture waits until it is shared. None, and a line in the log, when it can't be written.</summary>
    public static string? Keep(byte[] jpeg, string name)
    {
        var path = $"{Folders.Persistent}/{name}";
        try
        {
            SafeFile.Write(path, jpeg);
            return path;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"The picture can't be kept: {e.Message}");
            return null;
        }
    }

    /// <summary>JPEG in spite of its ending: readers go by the bytes, and the scripts by the name.</summary>
    public static string NameOfNow() => FormattableString.Invariant($"image{DateTime.Now.Day}{DateTime.Now.Hour}{DateTime.Now.Minute}{DateTime.Now.Second}.png");
}
