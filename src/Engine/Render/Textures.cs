namespace Engine;

public enum TextureWrap { Repeat, Clamp, Mirror }
public enum TextureFilter { Point, Bilinear, Trilinear }

public abstract partial class Texture : EngineObject
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public TextureWrap Wrap { get; set; }
    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;
}

/// <summary>A picture whose pixels can be read and written, origin bottom left.</summary>
public sealed partial class Picture : Texture
{
    private Colour[] pixels;

    public Picture(int width = 2, int height = 2)
    {
        Width = width;
        Height = height;
        pixels = new Colour[width * height];
        Array.Fill(pixels, Colour.White);
    }

    /// <summary>PNG or JPEG; the picture takes its size. False for anything else, and the picture stays.</summary>
    public bool Load(byte[] file) => false;
    public byte[] ToJpeg(int quality = 75) => [];
    public byte[] ToPng() => [];
    /// <summary>From the screen at the end of a frame.</summary>
    public void ReadScreen(Rect area) { }
    public Colour Get(int x, int y) => pixels[Maths.Clamp(y, 0, Height - 1) * Width + Maths.Clamp(x, 0, Width - 1)];
    public Colour Sample(float u, float v) => Get((int)(u * Width), (int)(v * Height));
    public void Set(int x, int y, Colour c)
    {
        if (x >= 0 && y >= 0 && x < Width && y < Height) pixels[y * Width + x] = c;
    }
    /// <summary>Makes written pixels visible.</summary>
    public void Apply() { }
}

public sealed partial class RenderTexture : Texture
{
    public RenderTexture(int width, int height, int depthBits = 16, int samples = 1)
    {
        Width = width;
        Height = height;
        DepthBits = depthBits;
        Samples = samples;
    }

    public int DepthBits { get; }
    public int Samples { get; }
    /// <summary>From the pool of temporary textures; give it back with <see cref="Return"/>.</summary>
    public static RenderTexture Rent(int width, int height, int depthBits = 0) => new(width, height, depthBits);
    public void Return() { }
}

public sealed partial class CubeMap : Texture;
