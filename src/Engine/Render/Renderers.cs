using Simd = System.Numerics.Vector4;

namespace Engine;

/// <summary>The base class of components that are drawn by cameras.</summary>
public abstract partial class Renderer : Component
{
    static readonly List<Renderer> enabled = [];
    static readonly List<Renderer> appeared = [];
    static readonly List<Component> told = [];

    Material[] shared = [];
    bool owns;
    int slot = -1, seenIn = -1;

    internal static List<Renderer> All => enabled;
    /// <summary>Increases whenever a stationary object that casts a shadow appears, disappears or starts moving.</summary>
    internal static int SceneryRevision { get; private set; }
    /// <summary>Whether this is a character, or an object that has moved recently.</summary>
    internal virtual bool Moves => true;

    public abstract Bounds Bounds { get; }
    /// <summary>Whether a <see cref="LodGroup"/> is currently hiding this renderer.</summary>
    internal bool HiddenByLod;
    public int SortingOrder { get; set; }
    public int LightmapIndex { get; set; } = -1;
    public Vector4 LightmapPlace { get; set; } = new(1f, 1f, 0f, 0f);
    public bool CastsShadow { get; set; } = true;
    public bool ReceivesShadow { get; set; } = true;
    /// <summary>Whether a camera saw this renderer in the last frame.</summary>
    public bool Visible { get; private set; }

    /// <summary>The materials, which may be shared with other renderers.</summary>
    public Material[] SharedMaterials
    {
        get => shared;
        set
        {
            shared = value;
            owns = false;
        }
    }

    /// <summary>Gets copies of the materials for this renderer only. They are created on first use, and the caller must destroy them.</summary>
    [NotCopied]
    public Material[] OwnMaterials
    {
        get
        {
            if (!owns)
            {
                shared = [.. shared.Where(static m => m != null).Select(static m => new Material(m))];
                owns = true;
            }
            return shared;
        }
        set
        {
            shared = value;
            owns = true;
        }
    }

    [NotCopied]
    public Material? SharedMaterial
    {
        get => shared.Length > 0 ? shared[0] : null;
        set => SharedMaterials = value != null ? [value] : [];
    }

    [NotCopied]
    public Material? OwnMaterial
    {
        get => OwnMaterials is [var first, ..] ? first : null;
        set => OwnMaterials = value != null ? [value] : [];
    }

    public override void OnEnabled()
    {
        if (slot >= 0) return;
        slot = enabled.Count;
        enabled.Add(this);
        if (!Moves) SceneryChanged();
    }

    public override void OnDisabled()
    {
        if (slot < 0) return;
        enabled[slot] = enabled[^1];
        enabled[slot].slot = slot;
        enabled.RemoveAt(enabled.Count - 1);
        slot = -1;
        Visible = false;
        if (!Moves) SceneryChanged();
    }

    /// <summary>Adds the geometry of this renderer to the list. The distance is measured along the view direction.</summary>
    internal abstract void Collect(DrawList list, float distance);

    /// <summary>Adds the geometry that casts a shadow.</summary>
    internal virtual void CollectShadow(DrawList list) { }

    private protected void SceneryChanged()
    {
        if (CastsShadow) SceneryRevision++;
    }

    internal void Seen()
    {
        seenIn = Clock.Frame;
        if (Visible) return;
        Visible = true;
        appeared.Add(this);
    }

    /// <summary>Notifies renderers that have become visible and, at the end of the frame, those that are no longer visible.</summary>
    internal static void NotifyVisibility(bool frameEnds)
    {
        for (var i = 0; i < appeared.Count; i++) appeared[i].Notify(static c => c.OnVisible(), nameof(OnVisible));
        appeared.Clear();
        if (!frameEnds) return;
        for (var i = enabled.Count - 1; i >= 0; i--)
        {
            // A callback may have disabled renderers.
            if (i >= enabled.Count || enabled[i] is not { Visible: true } r || r.seenIn == Clock.Frame) continue;
            r.Visible = false;
            r.Notify(static c => c.OnInvisible(), nameof(OnInvisible));
        }
    }

    private protected void CollectMesh(DrawList list, Mesh mesh, float distance, bool shadow = false)
    {
        var mirrored = Transform.World.IsMirrored;
        var surfaces = Math.Max(1, mesh.Surfaces.Length);
        // Stationary objects cast shadows from the original model, because a simplified one would cast shadows on the original. This is not
        // noticeable on characters, which use the simplest level.
        var level = shadow ? this is SkinnedRenderer ? mesh.Levels.Count : 0 : Math.Min(Rendering.LevelFor(mesh.Bounds.Extents.Length, distance), mesh.Levels.Count);
        // If there are more materials than surfaces, the last surface is drawn once for each remaining material.
        for (var i = 0; i < shared.Length; i++)
        {
            if (shared[i] is not { IsNone: false } material) continue;
            if (shadow && (material.Queue >= DrawList.FirstTransparentQueue || material.Shader is not { IsNone: false, Source.CastsShadow: true })) continue;
            list.Add(new DrawItem { Material = material, Mesh = mesh, Renderer = this, Surface = Math.Min(i, surfaces - 1), Level = level, Mirrored = mirrored },
                material.Queue, SortingOrder, distance);
        }
    }

    void Notify(Action<Component> callback, string method)
    {
        if (IsNone) return;
        told.Clear();
        Object.GetAll(told);
        told.RemoveAll(static c => (c.Callbacks & CallbackSet.Visibility) == 0);
        if (told.Count == 0) return;
        foreach (var c in told.ToArray()) Lifecycle.Guard(c, callback, method);
    }
}

public sealed partial class MeshRenderer : Renderer
{
    /// <summary>The number of frames without movement after which an object counts as stationary.</summary>
    const int RestingFrames = 45;

    Bounds bounds;
    int placeVersion = -1, meshRevision = -1, movedIn = int.MinValue / 2;
    bool moves;
    Mesh? measured;

    public Mesh? Mesh { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { IsNone: false } mesh) return new Bounds(Transform.Position, default);
            ref readonly var world = ref Transform.World;
            if (placeVersion != Transform.Version || meshRevision != mesh.Revision || !ReferenceEquals(measured, mesh))
            {
                var now = mesh.Bounds.Transformed(world);
                // An object is positioned once when it is created. It only counts as moving after a second change. Changes to the mesh that do not
                // affect its bounds are ignored.
                if (measured is not null && (placeVersion != Transform.Version || now.Centre != bounds.Centre || now.Extents != bounds.Extents)) movedIn = Clock.Frame;
                bounds = now;
                (placeVersion, meshRevision, measured) = (Transform.Version, mesh.Revision, mesh);
            }
            return bounds;
        }
    }

    internal override bool Moves
    {
        get
        {
            var now = Clock.Frame - movedIn < RestingFrames;
            if (now != moves)
            {
                moves = now;
                SceneryChanged();
            }
            return now;
        }
    }

    internal override void Collect(DrawList list, float distance)
    {
        if (Mesh is { IsNone: false } mesh) CollectMesh(list, mesh, distance);
    }

    internal override void CollectShadow(DrawList list)
    {
        if (Mesh is { IsNone: false } mesh) CollectMesh(list, mesh, 0f, shadow: true);
    }
}

/// <summary>Draws a mesh that is deformed by a skeleton. The bones are references to objects, so they can be moved to other parents.</summary>
public sealed partial class SkinnedRenderer : Renderer
{
    /// <summary>The factor by which the bounds are enlarged, because limbs can extend beyond the bounds of the resting pose.</summary>
    const float Reach = 1.4f;

    /// <summary>A reusable array, which is only used within a single call.</summary>
    static Simd[] bakedRows = [];

    readonly Vector4[] palette = new Vector4[Mesh.MaxBones * 3];
    int posedIn = -1;

    public Mesh? Mesh { get; set; }
    public Transform[] Bones { get; set; } = [];
    public Transform? RootBone { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (Mesh is not { IsNone: false } mesh) return new Bounds(Transform.Position, default);
            var rest = mesh.Bounds;
            rest.Extents *= Reach;
            return rest.Transformed(BoneMatrix(mesh, 0));
        }
    }

    /// <summary>Writes the current pose to a mesh in the space of this object. The arrays of a mesh from an earlier call are reused.</summary>
    public void Bake(Mesh into)
    {
        if (Mesh is not { IsNone: false } mesh) return;
        var rows = PosedHere(mesh);
        var vertices = into.Vertices.Length == mesh.Vertices.Length ? into.Vertices : new Vector3[mesh.Vertices.Length];
        var normals = into.Normals.Length == mesh.Normals.Length ? into.Normals : new Vector3[mesh.Normals.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            Vector4 bones = mesh.BoneIndices[i], weights = mesh.BoneWeights[i];
            int a = (int)bones.x * 3, b = (int)bones.y * 3, c = (int)bones.z * 3, d = (int)bones.w * 3;
            var x = rows[a] * weights.x + rows[b] * weights.y + rows[c] * weights.z + rows[d] * weights.w;
            var y = rows[a + 1] * weights.x + rows[b + 1] * weights.y + rows[c + 1] * weights.z + rows[d + 1] * weights.w;
            var z = rows[a + 2] * weights.x + rows[b + 2] * weights.y + rows[c + 2] * weights.z + rows[d + 2] * weights.w;
            vertices[i] = Through(x, y, z, mesh.Vertices[i], 1f);
            if (i < normals.Length) normals[i] = Through(x, y, z, mesh.Normals[i], 0f);
        }
        (into.Normals, into.Uv, into.Colours, into.Triangles, into.Surfaces) = (normals, mesh.Uv, mesh.Colours, mesh.Triangles, mesh.Surfaces);
        into.Vertices = vertices;

        static Vector3 Through(Simd x, Simd y, Simd z, Vector3 v, float w)
        {
            var point = new Simd(v.x, v.y, v.z, w);
            return new Vector3(Simd.Dot(x, point), Simd.Dot(y, point), Simd.Dot(z, point));
        }
    }

    /// <summary>Returns the bone matrices relative to this object, with three rows per bone.</summary>
    Simd[] PosedHere(Mesh mesh)
    {
        if (bakedRows.Length == 0) bakedRows = new Simd[palette.Length];
        var toLocal = Transform.World.Inverse;
        for (var i = 0; i < Math.Max(1, mesh.BindPoses.Length); i++)
        {
            var m = toLocal * BoneMatrix(mesh, i);
            bakedRows[i * 3] = new Simd(m.m00, m.m01, m.m02, m.m03);
            bakedRows[i * 3 + 1] = new Simd(m.m10, m.m11, m.m12, m.m13);
            bakedRows[i * 3 + 2] = new Simd(m.m20, m.m21, m.m22, m.m23);
        }
        return bakedRows;
    }

    internal override void Collect(DrawList list, float distance)
    {
        if (Mesh is { IsNone: false } mesh) CollectMesh(list, mesh, distance);
    }

    internal override void CollectShadow(DrawList list)
    {
        if (Mesh is { IsNone: false } mesh) CollectMesh(list, mesh, 0f, shadow: true);
    }

    /// <summary>Returns the bone matrices, with three rows per bone. They are calculated once per frame.</summary>
    internal ReadOnlySpan<Vector4> Palette()
    {
        var mesh = Mesh!;
        var count = Math.Min(Mesh.MaxBones, Math.Max(1, mesh.BindPoses.Length));
        if (posedIn != Clock.Frame)
        {
            posedIn = Clock.Frame;
            for (var i = 0; i < count; i++)
            {
                var m = BoneMatrix(mesh, i);
                palette[i * 3] = new Vector4(m.m00, m.m01, m.m02, m.m03);
                palette[i * 3 + 1] = new Vector4(m.m10, m.m11, m.m12, m.m13);
                palette[i * 3 + 2] = new Vector4(m.m20, m.m21, m.m22, m.m23);
            }
        }
        return palette.AsSpan(0, count * 3);
    }

    Matrix4 BoneMatrix(Mesh mesh, int i)
    {
        var bone = i < Bones.Length && Bones[i] is { IsNone: false } b ? b : Transform;
        return i < mesh.BindPoses.Length ? bone.World * mesh.BindPoses[i] : bone.World;
    }
}
