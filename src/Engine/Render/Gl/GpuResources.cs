namespace Engine;

enum GpuName { Buffer, Texture, VertexArray, Program, FrameBuffer, RenderBuffer }

/// <summary>
/// A set of OpenGL objects. Disposing of the set, or garbage collection, only queues them for deletion, because they must be deleted on the thread
/// that owns the OpenGL context.
/// </summary>
abstract class GpuResource(GlDevice device) : IDisposable
{
    readonly List<(GpuName Kind, uint Name)> names = [];

    internal GlDevice Device => device;

    ~GpuResource() => device.Free(names);

    public void Dispose()
    {
        device.Free(names);
        GC.SuppressFinalize(this);
    }

    protected uint Own(GpuName kind, uint name)
    {
        names.Add((kind, name));
        return name;
    }
}

sealed class GpuTexture(GlDevice device) : GpuResource(device)
{
    public uint Name, FrameBuffer;
    /// <summary>The framebuffer for multisampling. It is resolved into the texture after drawing.</summary>
    public uint SampledFrameBuffer;
    public int Width, Height;

    public uint TakeTexture(uint name) => Name = Own(GpuName.Texture, name);
    public uint TakeFrameBuffer(uint name) => Own(GpuName.FrameBuffer, name);
    public uint TakeRenderBuffer(uint name) => Own(GpuName.RenderBuffer, name);
}

sealed class GpuMesh(GlDevice device) : GpuResource(device)
{
    public uint VertexArray, Vertices, Indices;
    /// <summary>A bit mask of the vertex attributes that the mesh has, by location.</summary>
    public uint Arrays;
    public int Revision = -1;
    public int VertexBytes, IndexBytes;
    public bool WideIndices;
    /// <summary>The range in the index buffer for each surface of each lower level of detail.</summary>
    public (int Start, int Count)[] LevelRanges = [];

    public void Take(uint array, uint vertices, uint indices)
    {
        VertexArray = Own(GpuName.VertexArray, array);
        Vertices = Own(GpuName.Buffer, vertices);
        Indices = Own(GpuName.Buffer, indices);
    }
}

sealed class GpuProgram(GlDevice device, uint name) : GpuResource(device)
{
    public readonly record struct Slot(int PropertyId, int Location, int Unit, PropertyKind Kind, string DefaultTexture);

    public readonly uint Name = name;
    public Slot[] Slots = [];
    public int MainPlace = -1, MainTexel = -1, ClipArea = -1, ClipTurn = -1;

    /// <summary>
    /// The ID and revision of the material whose values are currently set. The values are only sent again when the ID or revision changes. Storing a
    /// reference instead of the ID would keep the material's textures in memory.
    /// </summary>
    public int HeldMaterial, HeldRevision;

    public void Take() => Own(GpuName.Program, Name);
}

sealed class GpuShader(GlDevice device) : IDisposable
{
    ulong[] keys = [];
    GpuProgram[] programs = [];

    public GlDevice Device => device;
    public int Variants => programs.Length;

    public GpuProgram? Find(ulong key)
    {
        for (var i = 0; i < keys.Length; i++)
            if (keys[i] == key) return programs[i];
        return null;
    }

    public void Add(ulong key, GpuProgram program)
    {
        keys = [.. keys, key];
        programs = [.. programs, program];
    }

    public void Dispose()
    {
        foreach (var p in programs) p.Dispose();
        keys = [];
        programs = [];
    }
}
