namespace Engine;

/// <summary>Something that cameras draw with materials.</summary>
public abstract partial class Renderer : Component
{
    private Material[] shared = [];
    private bool owns;

    public abstract Bounds Bounds { get; }
    public int SortingOrder { get; set; }
    public string SortingLayer { get; set; } = "";
    public int LightmapIndex { get; set; } = -1;
    public Vector4 LightmapPlace { get; set; } = new(1f, 1f, 0f, 0f);
    public bool CastsShadow { get; set; } = true;
    public bool ReceivesShadow { get; set; } = true;
    public bool Visible { get; internal set; }

    /// <summary>The materials as they are used by others too.</summary>
    public Material[] SharedMaterials
    {
        get => shared;
        set
        {
            shared = value;
            owns = false;
        }
    }

    /// <summary>Copies for this renderer alone, made at the first reading. Whoever asked destroys them.</summary>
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
}

public sealed partial class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }
    public override Bounds Bounds => Mesh != null ? Mesh.Bounds.Transformed(Transform.World) : new Bounds(Transform.Position, default);
}

/// <summary>Follows bones by object: they may move below another parent.</summary>
public sealed partial class SkinnedRenderer : Renderer
{
    public Mesh? Mesh { get; set; }
    public Transform[] Bones { get; set; } = [];
    public Transform? RootBone { get; set; }
    public bool UpdateWhenUnseen { get; set; }
    public override Bounds Bounds => Mesh != null ? Mesh.Bounds.Transformed(Transform.World) : new Bounds(Transform.Position, default);
    /// <summary>Writes the pose of this moment into a mesh.</summary>
    public void Bake(Mesh into) { }
}

public sealed partial class ParticleRenderer : Renderer
{
    public override Bounds Bounds => new(Transform.Position, Vector3.One);
}

public sealed partial class TrailRenderer : Renderer
{
    public float Seconds { get; set; } = 1f;
    public float StartWidth { get; set; } = 0.2f;
    public float EndWidth { get; set; }
    public override Bounds Bounds => new(Transform.Position, Vector3.One);
    public void Clear() { }
}

public sealed partial class LineRenderer : Renderer
{
    public Vector3[] Points { get; set; } = [];
    public float Width { get; set; } = 0.1f;
    public override Bounds Bounds => new(Transform.Position, Vector3.One);
}
