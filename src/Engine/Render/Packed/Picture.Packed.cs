namespace Engine;

public sealed partial class Picture
{
    const byte Version = 1;

    /// <summary>
    /// Converts the texture to the format used in bundles. The pixels are not encoded, because the bundle compresses them and loading is faster.
    /// </summary>
    public byte[] Pack()
    {
        using var stream = new MemoryStream();
        using var to = new BinaryWriter(stream);
        to.Write(Version);
        to.Write((byte)Format);
        to.Write(Mipmaps);
        to.Write((byte)Wrap);
        to.Write((byte)Filter);
        to.Write(Width);
        to.Write(Height);
        to.WriteAll(Pixels);
        return stream.ToArray();
    }

    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public static Picture Unpack(ReadOnlyMemory<byte> data) => Unpack(data, null);

    /// <param name="device">The device to which the pixels are uploaded directly, or null to keep them in managed memory.</param>
    static Picture Unpack(ReadOnlyMemory<byte> data, GlDevice? device)
    {
        using var from = PackedArrays.Reader(data);
        if (from.ReadByte() != Version) throw new InvalidDataException("its format version is not supported");
        var format = (PictureFormat)from.ReadByte();
        var (mipmaps, wrap, filter) = (from.ReadBoolean(), (TextureWrap)from.ReadByte(), (TextureFilter)from.ReadByte());
        int width = from.ReadInt32(), height = from.ReadInt32();
        if (width is < 1 or > 8192 || height is < 1 or > 8192) throw new InvalidDataException($"its size is invalid ({width} × {height})");
        var picture = new Picture(1, 1, format, mipmaps) { Wrap = wrap, Filter = filter, Width = width, Height = height, pixels = null, KeepsPixels = false };
        int length = from.ReadInt32(), start = (int)from.BaseStream.Position;
        if (length < 0 || length > data.Length - start) throw new InvalidDataException($"an array of {length} values is truncated");
        if (length != width * height * picture.BytesPerPixel) throw new InvalidDataException("the number of pixels does not match its size");
        picture.MarkAll();
        var pixels = data.Span.Slice(start, length);
        if (device is null) picture.pixels = pixels.ToArray();
        else device.Take(picture, pixels);
        return picture;
    }

    /// <summary>Creates the checkerboard that replaces missing textures.</summary>
    public static Picture Replacement()
    {
        var picture = new Picture(16, 16) { Name = "checker", Filter = TextureFilter.Point };
        for (var y = 0; y < 16; y++)
            for (var x = 0; x < 16; x++) picture.Set(x, y, (x / 2 + y / 2) % 2 == 0 ? new Colour(1f, 0f, 0.9f) : new Colour(0.12f, 0.12f, 0.12f));
        return picture;
    }
}
