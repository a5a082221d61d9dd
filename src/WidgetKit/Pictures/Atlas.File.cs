/*
 * Converts an atlas to and from its binary form. Write stores the pixel size, width, height and
 * sprite count, then one record per sprite and the raw pixels. Read takes the fields back in the
 * same order, checks the sizes and passes the pixels to SetPixels. The data has no version field,
 * so both methods must change together.
 */
using System.Text;
using Engine;

namespace WidgetKit;

public sealed partial class Atlas : IPackedAsset<Atlas>
{
    static string IPackedAsset<Atlas>.Kind => "atlas";
    static Atlas IPackedAsset<Atlas>.Read(AssetData data) => Read(data.Name, data.Bytes);

    /// <summary>Returns an atlas in the format used in bundles: the sprites, then the pixels, starting with the bottom row.</summary>
    public static byte[] Write(float pixelSize, int width, int height, IReadOnlyCollection<AtlasSprite> sprites, ReadOnlySpan<byte> rgba)
    {
        using var memory = new MemoryStream();
        using var w = new BinaryWriter(memory, Encoding.UTF8);
        w.Write(pixelSize);
        w.Write(width);
        w.Write(height);
        w.Write(sprites.Count);
        foreach (var s in sprites)
        {
            w.Write(s.Name);
            w.Write(s.X);
            w.Write(s.Y);
            w.Write(s.Width);
            w.Write(s.Height);
            Put(s.Border);
            Put(s.Padding);
        }
        // No length is stored. Read derives it as width * height * 4, so 2 by 2 pixels need 16
        // bytes.
        w.Write(rgba);
        return memory.ToArray();

        void Put(Vector4 v)
        {
            w.Write(v.x);
            w.Write(v.y);
            w.Write(v.z);
            w.Write(v.w);
        }
    }

    public static Atlas Read(string name, ReadOnlyMemory<byte> data)
    {
        using var r = new BinaryReader(new MemoryReader(data), Encoding.UTF8);
        var pixelSize = r.ReadSingle();
        int width = r.ReadInt32(), height = r.ReadInt32(), count = r.ReadInt32();
        // The limits keep width * height * 4 within an int: 8192 * 8192 * 4 is 268435456. A sprite
        // takes at least 49 bytes, so a count above the data length can't be right and is refused
        // before the list is allocated.
        if (width is <= 0 or > 8192 || height is <= 0 or > 8192 || count < 0 || count > data.Length) throw new InvalidDataException("the atlas has an invalid size");
        var sprites = new List<AtlasSprite>(count);
        for (var i = 0; i < count; i++)
        {
            sprites.Add(new AtlasSprite
            {
                Name = r.ReadString(), X = r.ReadInt32(), Y = r.ReadInt32(), Width = r.ReadInt32(), Height = r.ReadInt32(),
                Border = Get(), Padding = Get(),
            });
        }
        var pixels = data.Span[(int)r.BaseStream.Position..];
        if (pixels.Length < width * height * 4) throw new InvalidDataException("the pixels of the atlas are incomplete");
        var atlas = new Atlas(name, sprites) { PixelSize = pixelSize };
        atlas.SetPixels(width, height, pixels[..(width * height * 4)]);
        return atlas;

        // Arguments are evaluated from left to right, so the four values are read in the order in
        // which Put wrote them.
        Vector4 Get() => new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle(), r.ReadSingle());
    }
}
