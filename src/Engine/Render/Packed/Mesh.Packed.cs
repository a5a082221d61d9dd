/*
 * Converts meshes to and from a binary format, and builds the cube that stands in for unreadable
 * ones. Pack writes a version byte and then the arrays in a fixed order without names or tags, so
 * Unpack must read them in exactly the same order and with the same element types. Once everything
 * is read, Check compares the arrays with each other.
 */
namespace Engine;

public sealed partial class Mesh
{
    /// <summary>
    /// Change this with any change to the order or types of the arrays, since Unpack rejects every
    /// other version.
    /// </summary>
    const byte Version = 2;

    /// <summary>Converts the mesh to the format used in bundles.</summary>
    public byte[] Pack()
    {
        using var stream = new MemoryStream();
        using var to = new BinaryWriter(stream);
        to.Write(Version);
        to.WriteAll(vertices);
        to.WriteAll(Normals);
        to.WriteAll(Tangents);
        to.WriteAll(Uv);
        to.WriteAll(Uv2);
        to.WriteAll([.. Colours.Select(static c => c.Packed)]);
        to.WriteAll(Triangles);
        // Surfaces are flattened to pairs: (0, 6) and (6, 12) become 0, 6, 6, 12.
        to.WriteAll([.. Surfaces.SelectMany(static s => new[] { s.Start, s.Count })]);
        // Each index takes one byte, with x in the lowest: (1, 2, 3, 4) becomes 0x04030201. A byte
        // is enough because Check allows at most 128 bones.
        to.WriteAll([.. BoneIndices.Select(static b => (uint)b.x | (uint)b.y << 8 | (uint)b.z << 16 | (uint)b.w << 24)]);
        to.WriteAll(BoneWeights);
        to.WriteAll(BindPoses);
        // The number of surfaces per level is not written. Unpack takes it from Surfaces, so each
        // level must have one array per surface, or a single array if Surfaces is empty.
        to.Write((byte)Levels.Count);
        foreach (var level in Levels)
            foreach (var surface in level) to.WriteAll(surface);
        return stream.ToArray();
    }

    /// <summary>Reads and validates a mesh.</summary>
    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public static Mesh Unpack(ReadOnlyMemory<byte> data)
    {
        using var from = PackedArrays.Reader(data);
        if (from.ReadByte() != Version) throw new InvalidDataException("its format version is not supported");
        var mesh = new Mesh
        {
            Vertices = from.ReadAll<Vector3>(),
            Normals = from.ReadAll<Vector3>(),
            Tangents = from.ReadAll<Vector4>(),
            Uv = from.ReadAll<Vector2>(),
            Uv2 = from.ReadAll<Vector2>(),
            Colours = [.. from.ReadAll<uint>().Select(static c => Colour.FromBytes((byte)c, (byte)(c >> 8), (byte)(c >> 16), (byte)(c >> 24)))],
            Triangles = from.ReadAll<int>(),
        };
        var surfaces = from.ReadAll<int>();
        // A number left over without a partner is dropped.
        mesh.Surfaces = [.. surfaces.Chunk(2).Where(static s => s.Length == 2).Select(static s => (s[0], s[1]))];
        mesh.BoneIndices = [.. from.ReadAll<uint>().Select(static b => new Vector4(b & 255, b >> 8 & 255, b >> 16 & 255, b >> 24))];
        mesh.BoneWeights = from.ReadAll<Vector4>();
        mesh.BindPoses = from.ReadAll<Matrix4>();
        for (int levels = from.ReadByte(), i = 0; i < levels; i++)
        {
            var level = new int[Math.Max(1, mesh.Surfaces.Length)][];
            for (var s = 0; s < level.Length; s++) level[s] = from.ReadAll<int>();
            mesh.AddLevel(level);
        }
        // This has to come last because the limits depend on several arrays.
        mesh.Check();
        return mesh;
    }

    /// <summary>Creates a cube with sides of length 1 around the origin.</summary>
    public static Mesh Cube()
    {
        Vector3[] sides = [Vector3.Forward, -Vector3.Forward, Vector3.Right, -Vector3.Right, Vector3.Up, -Vector3.Up];
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uv = new List<Vector2>();
        var triangles = new List<int>();
        // Each side gets its own four vertices, as its normals and texture coordinates differ from
        // those of its neighbours. That makes 24 vertices and 36 indices.
        foreach (var n in sides)
        {
            // The up vector must not be parallel to the normal, or the cross product would be
            // zero.
            var up = n.y == 0f ? Vector3.Up : Vector3.Forward;
            var right = Vector3.Cross(up, n) * -1f;
            var first = vertices.Count;
            foreach (var (x, y) in ((float, float)[])[(-0.5f, -0.5f), (-0.5f, 0.5f), (0.5f, 0.5f), (0.5f, -0.5f)])
            {
                vertices.Add(n * 0.5f + right * x + up * y);
                normals.Add(n);
                uv.Add(new Vector2(x + 0.5f, y + 0.5f));
            }
            // The corners run around the side, so two triangles share the diagonal from first to
            // first + 2. The second side gets 4, 5, 6, 6, 7, 4.
            triangles.AddRange([first, first + 1, first + 2, first + 2, first + 3, first]);
        }
        return new Mesh { Name = "Cube", Vertices = [.. vertices], Normals = [.. normals], Uv = [.. uv], Triangles = [.. triangles] };
    }

    void Check()
    {
        // The cast turns negative indices into huge ones, so one comparison covers both ends. The
        // lower levels are included because they use the same vertices.
        foreach (var i in Levels.SelectMany(static l => l.SelectMany(static s => s)).Concat(Triangles))
            if ((uint)i >= (uint)vertices.Length) throw new InvalidDataException($"a triangle uses vertex {i}, but there are only {vertices.Length}");
        // Adding as long keeps a large start and count from overflowing and passing the test.
        foreach (var (start, count) in Surfaces)
            if (start < 0 || count < 0 || start + (long)count > Triangles.Length) throw new InvalidDataException("a surface uses triangles that do not exist");
        if (BindPoses.Length > MaxBones) throw new InvalidDataException($"it has {BindPoses.Length} bones, but the maximum is {MaxBones}");
        // With no bind poses, even index 0 is rejected, so a mesh with bone indices needs at least
        // one.
        foreach (var b in BoneIndices)
            if (MathF.Max(MathF.Max(b.x, b.y), MathF.Max(b.z, b.w)) >= BindPoses.Length)
                throw new InvalidDataException($"a vertex uses a bone that does not exist (there are {BindPoses.Length})");
    }
}
