namespace Engine;

public enum TextureWrap { Repeat, Clamp, Mirror }
public enum TextureFilter { Point, Bilinear, Trilinear }

public abstract partial class Texture : EngineObject
{
    TextureWrap wrap;
    TextureFilter filter = TextureFilter.Bilinear;

    internal GpuTexture? Gpu;
    internal bool SamplingChanged = true;

    public int Width { get; protected set; }
    public int Height { get; protected set; }

    public TextureWrap Wrap
    {
        get => wrap;
        set => (wrap, SamplingChanged) = (value, true);
    }

    public TextureFilter Filter
    {
        get => filter;
        set => (filter, SamplingChanged) = (value, true);
    }

    protected internal override long HeldBytes => (long)Width * Height * 4;

    private protected override void Released()
    {
        Gpu?.Dispose();
        Gpu = null;
    }
}

public enum PictureFormat
{
    /// <summary>Four bytes per pixel: red, green, blue and alpha.</summary>
    Rgba,
    /// <summary>One byte per pixel, which shaders read as white with this alpha. Used for glyphs.</summary>
    Alpha,
}

/// <summary>A texture whose pixels can be read and written. Its origin is at the bottom left. Changes become visible after <see cref="Apply"/>.</summary>
public sealed partial class Picture : Texture
{
    byte[]? pixels;

    public Picture(int width = 2, int height = 2) : this(width, height, PictureFormat.Rgba) => Array.Fill(Pixels, (byte)255);

    public Picture(int width, int height, PictureFormat format, bool mipmaps = false)
    {
        (Width, Height, Format, Mipmaps) = (width, height, format, mipmaps);
        pixels = new byte[width * height * BytesPerPixel];
        MarkAll();
    }

    /// <summary>Creates a large texture that is filled in blocks and only stored on the graphics card.</summary>
    public static Picture OnCard(int width, int height)
    {
        var picture = new Picture(0, 0, PictureFormat.Rgba) { KeepsPixels = false, Width = width, Height = height, pixels = null };
        picture.MarkAll();
        return picture;
    }

    public PictureFormat Format { get; }
    /// <summary>Whether the texture has smaller versions for distant surfaces. Do not use them for glyphs and widgets.</summary>
    public bool Mipmaps { get; set; }
    /// <summary>
    /// Whether the pixels stay in memory after they were uploaded. If not, reading them later fetches them from the graphics card, which is slow.
    /// </summary>
    public bool KeepsPixels { get; init; } = true;
    public int BytesPerPixel => Format == PictureFormat.Alpha ? 1 : 4;
    /// <summary>Gets the pixels, row by row from the bottom. Call <see cref="Apply"/> after changing them.</summary>
    public Span<byte> Bytes => Pixels;

    byte[] Pixels => pixels ??= FetchPixels();

    /// <summary>Gets the size on the graphics card, where mipmaps need a third more, plus the size of the pixels in memory.</summary>
    protected internal override long HeldBytes =>
        (long)Width * Height * BytesPerPixel * (Mipmaps ? 4 : 3) / 3 + (pixels?.Length ?? 0);

    /// <summary>Gets the changed blocks of a texture whose pixels are only on the graphics card.</summary>
    internal List<PixelBlock> Blocks { get; } = [];

    /// <summary>Gets the pixels in memory, or null if they are only on the graphics card.</summary>
    internal byte[]? PixelsAtHand => pixels;

    /// <summary>Gets the area that has not been uploaded yet. It is empty if the right side is not greater than the left one.</summary>
    internal (int Left, int Bottom, int Right, int Top) Dirty { get; private set; }
    internal bool Applied { get; private set; } = true;

    /// <summary>Loads a PNG or JPEG file and takes its size. Returns false and changes nothing if the file is invalid.</summary>
    public bool Load(byte[] file) => Load(file, int.MaxValue);

    /// <summary>Loads an image from an untrusted source. Images that are too large are rejected before they are decoded.</summary>
    public bool Load(byte[] file, int longestSide)
    {
        if (Format != PictureFormat.Rgba) return false;
        try
        {
            (Width, Height, pixels) = PictureFile.Read(file, longestSide);
        }
        catch (InvalidDataException e)
        {
            Log.Warning($"Cannot read {(Name.Length > 0 ? Name : "an image")}: {e.Message}");
            return false;
        }
        pixels = Flipped(pixels, Width * 4);
        MarkAll();
        return true;
    }

    public byte[] ToJpeg(int quality = 75) => PictureFile.ToJpeg(Width, Height, Flipped(Pixels, Width * BytesPerPixel), quality);
    public byte[] ToPng() => PictureFile.ToPng(Width, Height, Flipped(Pixels, Width * BytesPerPixel));

    /// <summary>Copies a part of the texture to a new one, for example from a sprite sheet.</summary>
    public Picture Cut(int x, int y, int width, int height)
    {
        var part = new Picture(width, height, Format, Mipmaps) { Name = Name, Wrap = TextureWrap.Clamp, Filter = Filter };
        var row = width * BytesPerPixel;
        for (var i = 0; i < height; i++) Pixels.AsSpan(((y + i) * Width + x) * BytesPerPixel, row).CopyTo(part.Pixels.AsSpan(i * row));
        part.Apply();
        return part;
    }

    /// <summary>Copies an area of the screen at the end of a frame, without alpha. It is black where nothing was drawn.</summary>
    public void ReadScreen(Rect area)
    {
        if (Format != PictureFormat.Rgba) throw new InvalidOperationException("Only RGBA textures can read the screen.");
        (Width, Height) = (Math.Max(1, (int)area.width), Math.Max(1, (int)area.height));
        var pixels = this.pixels = new byte[Width * Height * 4];
        Rendering.Device?.ReadScreen((int)area.x, (int)area.y, Width, Height, pixels);
        for (var i = 3; i < pixels.Length; i += 4) pixels[i] = 255;
        MarkAll();
    }

    public Colour Get(int x, int y)
    {
        if (Width == 0 || Height == 0) return Colour.Clear;
        var at = (Maths.Clamp(y, 0, Height - 1) * Width + Maths.Clamp(x, 0, Width - 1)) * BytesPerPixel;
        var pixels = Pixels;
        return Format == PictureFormat.Alpha
            ? new Colour(1f, 1f, 1f, pixels[at] / 255f)
            : Colour.FromBytes(pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]);
    }

    public Colour Sample(float u, float v) => Get((int)(u * Width), (int)(v * Height));

    public void Set(int x, int y, Colour c)
    {
        if (x < 0 || y < 0 || x >= Width || y >= Height) return;
        var at = (y * Width + x) * BytesPerPixel;
        if (Format == PictureFormat.Alpha) Pixels[at] = (byte)(c.Packed >> 24);
        else BitConverter.TryWriteBytes(Pixels.AsSpan(at), c.Packed);
        Mark(x, y, x + 1, y + 1);
    }

    /// <summary>Copies a block of pixels in the texture's format, row by row from the bottom. Only this block is uploaded to the graphics card.</summary>
    public void SetBlock(int x, int y, int width, int height, ReadOnlySpan<byte> block)
    {
        if (x < 0 || y < 0 || x + width > Width || y + height > Height)
            throw new ArgumentException($"A block of {width} × {height} pixels at ({x}, {y}) does not fit into a texture of {Width} × {Height}.");
        if (pixels is null)
        {
            Blocks.Add(new PixelBlock(x, y, width, height, block.ToArray()));
            return;
        }
        Put(x, y, width, height, block);
        Mark(x, y, x + width, y + height);
    }

    void Put(int x, int y, int width, int height, ReadOnlySpan<byte> block)
    {
        var row = width * BytesPerPixel;
        for (var i = 0; i < height; i++) block.Slice(i * row, row).CopyTo(Pixels.AsSpan(((y + i) * Width + x) * BytesPerPixel));
    }

    byte[] FetchPixels()
    {
        var fetched = pixels = new byte[Width * Height * BytesPerPixel];
        Rendering.Device?.ReadTexture(this, fetched);
        foreach (var (x, y, width, height, block) in Blocks) Put(x, y, width, height, block);
        Blocks.Clear();
        MarkAll();
        return fetched;
    }

    /// <summary>Makes changed pixels visible.</summary>
    public void Apply()
    {
        if (Dirty.Right <= Dirty.Left) MarkAll();
        Applied = true;
    }

    internal void UploadAll() => MarkAll();

    internal void Uploaded()
    {
        (Dirty, Applied) = (default, false);
        Blocks.Clear();
        if (!KeepsPixels) pixels = null;
    }

    void MarkAll() => (Dirty, Applied) = ((0, 0, Width, Height), true);

    void Mark(int left, int bottom, int right, int top) => Dirty = Dirty.Right <= Dirty.Left
        ? (left, bottom, right, top)
        : (Math.Min(Dirty.Left, left), Math.Min(Dirty.Bottom, bottom), Math.Max(Dirty.Right, right), Math.Max(Dirty.Top, top));

    static byte[] Flipped(byte[] data, int row)
    {
        var flipped = new byte[data.Length];
        for (int from = 0, to = data.Length - row; to >= 0; from += row, to -= row) data.AsSpan(from, row).CopyTo(flipped.AsSpan(to));
        return flipped;
    }
}

/// <summary>A part of a texture, row by row from the bottom.</summary>
readonly record struct PixelBlock(int X, int Y, int Width, int Height, byte[] Pixels);

public sealed partial class RenderTexture : Texture
{
    /// <summary>
    /// The number of frames after which an unused texture is destroyed. While a window is being resized, every step needs textures of another size,
    /// so unused ones would quickly fill the memory.
    /// </summary>
    const int IdleFrames = 3;

    /// <summary>The textures that can be reused, starting with the one that was returned to the pool first.</summary>
    static readonly List<RenderTexture> pool = [];
    int returnedIn;

    public RenderTexture(int width, int height, int depthBits = 16, int samples = 1)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
        DepthBits = depthBits;
        Samples = samples;
        Wrap = TextureWrap.Clamp;
    }

    /// <summary>Whether this object represents the window. The last image effect then draws directly to it.</summary>
    internal bool IsScreen { get; private init; }
    internal static RenderTexture Screen(int width, int height) => new(width, height, 0) { IsScreen = true };

    public int DepthBits { get; }
    public int Samples { get; }
    protected internal override long HeldBytes => (long)Width * Height * (4 + DepthBits / 8) * Samples;

    /// <summary>Returns a temporary texture from the pool. Give it back with <see cref="Return"/>.</summary>
    public static RenderTexture Rent(int width, int height, int depthBits = 0, int samples = 1)
    {
        for (var i = pool.Count - 1; i >= 0; i--)
        {
            var t = pool[i];
            if (t == null || t.Width != width || t.Height != height || t.DepthBits != depthBits || t.Samples != samples) continue;
            pool.RemoveAt(i);
            return t;
        }
        return new RenderTexture(width, height, depthBits, samples);
    }

    public void Return()
    {
        returnedIn = Clock.Frame;
        pool.Add(this);
    }

    internal static void DropIdle()
    {
        while (pool.Count > 0 && Clock.Frame - pool[0].returnedIn > IdleFrames)
        {
            DestroyNow(pool[0]);
            pool.RemoveAt(0);
        }
    }

    internal static void ForgetPool()
    {
        foreach (var t in pool) DestroyNow(t);
        pool.Clear();
    }
}

/// <summary>A cube map with six square images in the order right, left, up, down, forward, back.</summary>
public sealed partial class CubeMap : Texture
{
    internal byte[][] Faces = [];
    protected internal override long HeldBytes => (long)Width * Height * 4 * 6;

    public CubeMap(int size = 1, params byte[][] faces)
    {
        Width = Height = size;
        Faces = faces;
        Wrap = TextureWrap.Clamp;
    }
}
