/*
 * Gathers glTF primitives into one engine mesh and converts them to left-handed coordinates on the
 * way. ModelFile calls Add once per material, then Finish. The vertex lists run in parallel, so
 * entry i of each belongs to vertex i, and Fill pads them where a primitive lacks data. Normals
 * are not padded; Finish compares their count with the vertices instead.
 */
using Engine;
using SharpGLTF.Schema2;
using Mesh = Engine.Mesh;

namespace ContentBuilder.Models;

/// <summary>Combines the primitives of a glTF mesh into one mesh with a surface for each material.</summary>
sealed class MeshBuild
{
    readonly List<Vector3> vertices = [], normals = [];
    readonly List<Vector2> uv = [], uv2 = [];
    readonly List<Colour> colours = [];
    readonly List<Vector4> bones = [], weights = [];
    readonly List<int> triangles = [];
    /// <summary>
    /// The start and length of each surface, counted in entries of the triangles list and not in
    /// whole triangles.
    /// </summary>
    readonly List<(int, int)> surfaces = [];

    /// <summary>
    /// A group without any triangles still gets a surface of length 0, so that surface i keeps
    /// matching material i in the renderer that ModelFile writes.
    /// </summary>
    public void Add(IEnumerable<MeshPrimitive> parts)
    {
        var start = triangles.Count;
        foreach (var part in parts) Add(part);
        surfaces.Add((start, triangles.Count - start));
    }

    public Mesh Finish(string name, Skin? skin)
    {
        // One primitive without normals is enough to make the counts differ, and Facets then
        // replaces the normals of the whole mesh.
        var mesh = new Mesh
        {
            Name = name,
            Vertices = [.. vertices],
            Normals = normals.Count == vertices.Count ? [.. normals] : Facets(),
            Uv = [.. uv],
            Uv2 = uv2.Exists(static u => u != default) ? [.. uv2] : [],
            Colours = colours.Exists(static c => c != Colour.White) ? [.. colours] : [],
            Triangles = [.. triangles],
            Surfaces = surfaces.Count > 1 ? [.. surfaces] : [],
        };
        // This reads the normals, triangles and surfaces, so they must be set before. The new
        // levels use the same vertices, so bone data can follow later.
        Simplifier.AddLevels(mesh);
        if (skin is null) return mesh;
        if (skin.JointsCount > Mesh.MaxBones) throw new InvalidDataException($"{name} has {skin.JointsCount} bones, but the maximum is {Mesh.MaxBones}");
        mesh.BoneIndices = [.. bones];
        mesh.BoneWeights = [.. weights];
        // The joint order must match the "bones" list from ModelFile.Renderer, because the bone
        // indices of the vertices count into both.
        mesh.BindPoses = [.. Enumerable.Range(0, skin.JointsCount).Select(i => Flip(skin.GetJoint(i).InverseBindMatrix))];
        return mesh;
    }

    void Add(MeshPrimitive part)
    {
        if (part.DrawPrimitiveType is not (PrimitiveType.TRIANGLES or PrimitiveType.TRIANGLE_STRIP or PrimitiveType.TRIANGLE_FAN)) return;
        // Indices start at 0 in each glTF primitive. If 24 vertices are already present, index 2
        // becomes 26.
        var first = vertices.Count;
        var places = part.GetVertexAccessor("POSITION").AsVector3Array();
        vertices.AddRange(places.Select(ModelFile.Flip));
        if (part.GetVertexAccessor("NORMAL")?.AsVector3Array() is { } n) normals.AddRange(n.Select(ModelFile.Flip));
        Fill(uv, part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array().Select(static v => new Vector2(v.X, 1f - v.Y)), default);
        Fill(uv2, part.GetVertexAccessor("TEXCOORD_1")?.AsVector2Array().Select(static v => new Vector2(v.X, 1f - v.Y)), default);
        Fill(colours, part.GetVertexAccessor("COLOR_0")?.AsColorArray().Select(static c => new Colour(c.X, c.Y, c.Z, c.W)), Colour.White);
        Fill(bones, part.GetVertexAccessor("JOINTS_0")?.AsVector4Array().Select(Same), default);
        // A vertex without weights gets the full weight on its first bone, so its weights do not
        // add up to 0.
        Fill(weights, part.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array().Select(Same), new Vector4(1f, 0f, 0f, 0f));
        // Mirroring the x axis reverses the winding order.
        foreach (var (a, b, c) in part.GetTriangleIndices()) triangles.AddRange([first + a, first + c, first + b]);

        static Vector4 Same(System.Numerics.Vector4 v) => new(v.X, v.Y, v.Z, v.W);
    }

    /// <summary>
    /// Call this after adding the primitive's vertices, because it pads up to their count. Without
    /// padding, values of the next primitive would land on the wrong vertices.
    /// </summary>
    void Fill<T>(List<T> list, IEnumerable<T>? values, T otherwise)
    {
        if (values is not null) list.AddRange(values);
        while (list.Count < vertices.Count) list.Add(otherwise);
    }

    /// <summary>Computes flat normals for a model that has none.</summary>
    Vector3[] Facets()
    {
        var made = new Vector3[vertices.Count];
        for (var i = 0; i < triangles.Count; i += 3)
        {
            Vector3 a = vertices[triangles[i]], b = vertices[triangles[i + 1]], c = vertices[triangles[i + 2]];
            // A vertex shared by several triangles ends up with the normal of the last one.
            made[triangles[i]] = made[triangles[i + 1]] = made[triangles[i + 2]] = Vector3.Cross(b - a, c - a).Normalised;
        }
        return made;
    }

    /// <summary>
    /// Converts a matrix from the glTF library, which uses row vectors and a right-handed space, to one for column vectors and a left-handed space.
    /// </summary>
    static Matrix4 Flip(System.Numerics.Matrix4x4 m) => new()
    {
        m00 = m.M11, m01 = -m.M21, m02 = -m.M31, m03 = -m.M41,
        m10 = -m.M12, m11 = m.M22, m12 = m.M32, m13 = m.M42,
        m20 = -m.M13, m21 = m.M23, m22 = m.M33, m23 = m.M43,
        m33 = 1f,
    };
}
