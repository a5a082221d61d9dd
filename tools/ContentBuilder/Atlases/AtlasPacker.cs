/*
 * Turns a folder of images into the bytes of an atlas. Pack reads the settings and then the
 * images, each of which becomes a PackedPicture that fixes the colours of its transparent pixels
 * and trims itself. Place then writes a position into each picture, and Write copies the pixels to
 * those positions, so it may only run after a successful Place. Sorting by name at each stage
 * keeps the result the same from run to run, although the images are read in parallel.
 */
using System.Text.Json;
using Engine;
using WidgetKit;

namespace ContentBuilder.Atlases;

/// <summary>
/// Packs a folder of PNG images into one atlas. An optional "atlas.json" in the folder sets the size of a pixel in UI units ("pixelSize") and the
/// borders that keep their size when an image is stretched ("borders": name → left, bottom, right, top).
/// </summary>
public static class AtlasPacker
{
    const int SmallWidth = 1022, LargeWidth = 2046, Longest = 2048;

    public static byte[] Pack(string folder)
    {
        var settings = Settings.Read(Path.Combine(folder, "atlas.json"));
        var pictures = Directory.EnumerateFiles(folder, "*.png").Order(StringComparer.Ordinal).AsParallel().AsOrdered()
            .Select(file => PackedPicture.Read(file, settings.BorderOf(Path.GetFileNameWithoutExtension(file)))).ToList();
        // A border whose image was renamed or removed stops the build, as it would otherwise be
        // lost without notice.
        foreach (var name in settings.Borders.Keys)
            if (!pictures.Exists(p => p.Name == name)) throw new InvalidDataException($"{folder}/atlas.json has a border for \"{name}\", but there is no image of that name.");

        // The wide sheet is only tried if the narrow one is too small. A failed attempt leaves
        // some positions behind, but the next one assigns all of them again.
        foreach (var width in (ReadOnlySpan<int>)[SmallWidth, LargeWidth])
            if (Place(pictures, width) is { } height) return Write(pictures, width, height, settings.PixelSize);
        throw new InvalidDataException($"The images in {folder} do not fit into one atlas of {LargeWidth} × {Longest} pixels.");
    }

    /// <summary>Assigns a position to each image. Returns the height of the atlas, or null if the images do not fit.</summary>
    static int? Place(List<PackedPicture> pictures, int width)
    {
        var free = new Skyline(width, Longest);
        // Placing tall images first wastes less space under the skyline. The name decides between
        // images of equal size, so that the layout is repeatable.
        foreach (var p in pictures.OrderByDescending(static p => p.Height).ThenByDescending(static p => p.Width).ThenBy(static p => p.Name, StringComparer.Ordinal))
        {
            // Leave a one-pixel margin that repeats the edge so that texture filtering never picks up a neighbouring image.
            if (free.Reserve(p.Width + 2, p.Height + 2) is not { } place) return null;
            (p.X, p.Y) = (place.X + 1, place.Y + 1);
        }
        // The sheet is at least 4 rows high, even if the images need fewer.
        return Math.Max(4, free.Top);
    }

    static byte[] Write(List<PackedPicture> pictures, int width, int height, float pixelSize)
    {
        var sheet = new byte[width * height * 4];
        foreach (var p in pictures)
        {
            // Runs one pixel past the image on each side. Clamping the source position fills this
            // margin with the nearest edge pixel.
            for (var y = -1; y <= p.Height; y++)
            {
                for (var x = -1; x <= p.Width; x++)
                {
                    var from = p.At(Math.Clamp(x, 0, p.Width - 1), Math.Clamp(y, 0, p.Height - 1));
                    // Images store their top row first, while the sheet is written upside down. In
                    // a sheet 100 high, the top row of an image with Y = 1 goes to row 98 and its
                    // margin to row 99. The sprites' Y still counts from the top.
                    from.CopyTo(sheet.AsSpan(((height - 1 - p.Y - y) * width + p.X + x) * 4));
                }
            }
        }
        var sprites = pictures.Select(static p => new AtlasSprite
        {
            Name = p.Name, X = p.X, Y = p.Y, Width = p.Width, Height = p.Height, Border = p.Border, Padding = p.Padding,
        }).ToList();
        return Atlas.Write(pixelSize, width, height, sprites, sheet);
    }

    sealed record Settings(float PixelSize, Dictionary<string, Vector4> Borders)
    {
        public Vector4 BorderOf(string name) => Borders.GetValueOrDefault(name);

        /// <summary>
        /// Without a file, a pixel is one unit and no image has a border. If a name occurs twice
        /// under "borders", the last entry counts.
        /// </summary>
        public static Settings Read(string file)
        {
            var borders = new Dictionary<string, Vector4>(StringComparer.Ordinal);
            if (!File.Exists(file)) return new Settings(1f, borders);
            using var json = JsonDocument.Parse(File.ReadAllBytes(file));
            if (json.RootElement.TryGetProperty("borders", out var list))
            {
                foreach (var b in list.EnumerateObject())
                {
                    if (b.Value.GetArrayLength() != 4) throw new InvalidDataException($"{file}: the border of \"{b.Name}\" needs four numbers.");
                    borders[b.Name] = new Vector4(b.Value[0].GetSingle(), b.Value[1].GetSingle(), b.Value[2].GetSingle(), b.Value[3].GetSingle());
                }
            }
            return new Settings(json.RootElement.TryGetProperty("pixelSize", out var size) ? size.GetSingle() : 1f, borders);
        }
    }
}

/// <summary>An image without the transparent pixels around it.</summary>
sealed class PackedPicture
{
    /// <summary>
    /// Holds the whole image even after trimming, which only changes left, top, Width and Height.
    /// The stride is therefore the untrimmed width, in pixels.
    /// </summary>
    readonly byte[] pixels;
    readonly int stride, left, top;

    PackedPicture(string name, (int Width, int Height, byte[] Rgba) image, Vector4 border)
    {
        Name = name;
        Border = border;
        (pixels, stride) = (image.Rgba, image.Width);
        (Width, Height) = (image.Width, image.Height);
        SpreadColours();
        // Images with stretch borders are not trimmed, because that would move their borders.
        if (border == default) (left, top, Width, Height) = Trim(image.Width, image.Height);
        // Records what was trimmed, in the order left, bottom, right, top. If a 10 × 8 image keeps
        // a 4 × 3 part at left 2 and top 1, the padding is (2, 4, 4, 1).
        Padding = new Vector4(left, image.Height - top - Height, image.Width - left - Width, top);
    }

    public string Name { get; }
    public Vector4 Border { get; }
    public Vector4 Padding { get; }
    public int Width { get; }
    public int Height { get; }
    public int X, Y;

    public static PackedPicture Read(string file, Vector4 border)
    {
        try
        {
            return new PackedPicture(Path.GetFileNameWithoutExtension(file), PictureFile.Read(File.ReadAllBytes(file)), border);
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            throw new InvalidDataException($"Cannot read {file}: {e.Message}");
        }
    }

    /// <summary>
    /// Coordinates are relative to the trimmed part. Callers must stay inside Width and Height,
    /// since a position outside can still hit a pixel of the full image.
    /// </summary>
    public ReadOnlySpan<byte> At(int x, int y) => pixels.AsSpan(((top + y) * stride + left + x) * 4, 4);

    (int, int, int, int) Trim(int width, int height)
    {
        int x0 = width, y0 = height, x1 = -1, y1 = -1;
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                if (pixels[(y * stride + x) * 4 + 3] == 0) continue;
                (x0, y0, x1, y1) = (Math.Min(x0, x), Math.Min(y0, y), Math.Max(x1, x), Math.Max(y1, y));
            }
        }
        // A fully transparent image keeps one pixel, so it still gets a sprite, and its size is
        // never zero.
        return x1 < 0 ? (0, 0, 1, 1) : (x0, y0, x1 - x0 + 1, y1 - y0 + 1);
    }

    /// <summary>Gives transparent pixels the colour of their neighbours, because texture filtering blends them in at the edges.</summary>
    void SpreadColours()
    {
        var height = pixels.Length / 4 / stride;
        var known = new bool[stride * height];
        for (var i = 0; i < known.Length; i++) known[i] = pixels[i * 4 + 3] > 0;
        // Each pass extends the colours by one pixel, so they reach two pixels beyond the visible
        // part. Alpha stays 0, so Trim still finds the same edges.
        for (var pass = 0; pass < 2; pass++)
        {
            // Newly coloured pixels are noted in a copy. If they counted as known within the same
            // pass, colours would run along the scan direction.
            var next = (bool[])known.Clone();
            for (var y = 0; y < height; y++)
            {
                for (var x = 0; x < stride; x++)
                {
                    var i = y * stride + x;
                    if (known[i]) continue;
                    int r = 0, g = 0, b = 0, n = 0;
                    for (var k = 0; k < 9; k++)
                    {
                        // Maps k to the 3 × 3 square around the pixel: 0 is the upper left
                        // neighbour, 5 the right one. The centre, 4, is skipped because it is not
                        // known yet.
                        int nx = x + k % 3 - 1, ny = y + k / 3 - 1;
                        if (nx < 0 || ny < 0 || nx >= stride || ny >= height || !known[ny * stride + nx]) continue;
                        var at = (ny * stride + nx) * 4;
                        (r, g, b, n) = (r + pixels[at], g + pixels[at + 1], b + pixels[at + 2], n + 1);
                    }
                    if (n == 0) continue;
                    (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2]) = ((byte)(r / n), (byte)(g / n), (byte)(b / n));
                    next[i] = true;
                }
            }
            known = next;
        }
    }
}
