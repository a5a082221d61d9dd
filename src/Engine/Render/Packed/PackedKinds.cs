/*
 * Connects each asset class to the bundle loader through a Kind string and a static Read that
 * hands the bytes to the class's own parser. Only the mesh and picture readers catch exceptions
 * here, and just the types that damaged data causes. In the other readers, exceptions from parsing
 * go on to the caller.
 */
namespace Engine;

// Reads rendering assets from bundles. Damaged meshes and textures are logged and replaced with a conspicuous placeholder so that the rest of the
// model or window is still shown.

public sealed partial class Mesh : IPackedAsset<Mesh>
{
    public static string Kind => "mesh";

    public static Mesh? Read(AssetData data)
    {
        try
        {
            // Truncated data can also end in an EndOfStreamException, which the handler catches as
            // an IOException.
            return Unpack(data.Bytes);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or OverflowException)
        {
            Log.Error($"Cannot read the mesh {data.Name} in {data.File}: {e.Message}.");
            var cube = Cube();
            // The placeholder keeps the asset's name.
            cube.Name = data.Name;
            return cube;
        }
    }
}

public sealed partial class Picture : IPackedAsset<Picture>
{
    public static string Kind => "picture";

    public static Picture? Read(AssetData data)
    {
        try
        {
            // The device is only passed on the main thread. On other threads, Unpack gets null.
            return Unpack(data.Bytes, MainThread.IsCurrent ? Rendering.Device : null);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or OverflowException)
        {
            Log.Error($"Cannot read the texture {data.Name} in {data.File}: {e.Message}.");
            return Replacement();
        }
    }
}

public sealed partial class Material : IPackedAsset<Material>
{
    public static string Kind => "material";
    /// <summary>
    /// A link to something other than a texture becomes null, which is then logged and replaced
    /// like a missing texture.
    /// </summary>
    public static Material? Read(AssetData data) => Read(data.Bytes, $"{data.File}: {data.Name}", r => data.Links.Find(r, typeof(Texture)) as Texture);
}

public sealed partial class Shader : IPackedAsset<Shader>
{
    public static string Kind => "shader";
    public static Shader? Read(AssetData data) => Read($"{data.File}: {data.Name}", System.Text.Encoding.UTF8.GetString(data.Bytes.Span));
}

public sealed partial class Clip : IPackedAsset<Clip>
{
    public static string Kind => "clip";
    public static Clip? Read(AssetData data) => Unpack(data.Bytes);
}

public sealed partial class CubeMap : IPackedAsset<CubeMap>
{
    public static string Kind => "cubemap";

    /// <summary>Reads an image with six squares side by side.</summary>
    public static CubeMap? Read(AssetData data)
    {
        var strip = Picture.Unpack(data.Bytes);
        var size = strip.Height;
        // A strip 256 pixels high must be 1536 wide.
        if (strip.Width != size * 6) throw new InvalidDataException($"a cube map needs six squares side by side, but the image has {strip.Width} × {size} pixels");
        var faces = new byte[6][];
        for (var f = 0; f < 6; f++)
        {
            faces[f] = new byte[size * size * 4];
            // Each row of the strip runs through all six faces, so faces are cut out row by row,
            // at 4 bytes per pixel. The rows are also flipped vertically: with a size of 2, row 0
            // of face 1 is read from byte 8 of the strip and written to byte 8 of the face, its
            // last row.
            for (var y = 0; y < size; y++) strip.Bytes.Slice((y * strip.Width + f * size) * 4, size * 4).CopyTo(faces[f].AsSpan((size - 1 - y) * size * 4));
        }
        return new CubeMap(size, faces);
    }
}
