namespace Engine;

/// <summary>A piece of geometry with a material.</summary>
struct DrawItem
{
    public Material Material;
    public Mesh? Mesh;
    public DrawBatch? Batch;
    public Renderer? Renderer;
    public int Surface;
    /// <summary>The level of detail. 0 is the original model.</summary>
    public int Level;
    public bool Mirrored;
}

/// <summary>
/// The items that a camera draws, in order. Opaque items come first, from near to far so that they hide what is behind them, and grouped so that
/// equal ones can be drawn at once. Transparent items follow, sorted by sorting order, queue and distance, from far to near.
/// </summary>
sealed class DrawList
{
    internal const int FirstTransparentQueue = 2501;

    ulong[] keys = new ulong[256];
    int[] order = new int[256];
    DrawItem[] items = new DrawItem[256];

    public int Count { get; private set; }
    public ref readonly DrawItem this[int i] => ref items[order[i]];

    public void Clear()
    {
        Array.Clear(items, 0, Count);
        Count = 0;
    }

    public void Add(in DrawItem item, int queue, int sortingOrder, float distance)
    {
        if (Count == items.Length)
        {
            Array.Resize(ref items, Count * 2);
            Array.Resize(ref keys, Count * 2);
            Array.Resize(ref order, Count * 2);
        }
        items[Count] = item;
        order[Count] = Count;
        keys[Count] = queue < FirstTransparentQueue ? SolidKey(item, queue, distance) : TransparentKey(queue, sortingOrder, distance, Count);
        Count++;
    }

    public void Sort() => Array.Sort(keys, order, 0, Count);

    static ulong SolidKey(in DrawItem item, int queue, float distance)
    {
        var zone = distance < 12f ? 0u : distance < 30f ? 1u : distance < 80f ? 2u : 3u;
        var mesh = item.Mesh is { } m ? m.Id : item.Batch!.Id;
        return (ulong)Math.Max(queue, 0) << 50 | (ulong)zone << 48 | (ulong)(item.Material.Id & 0xFFFFFF) << 24 | (uint)(mesh & 0x3FFFFF) << 2 | (uint)item.Level & 3u;
    }

    static ulong TransparentKey(int queue, int sortingOrder, float distance, int index)
    {
        // The bits of a positive float increase with its value. Invert them so that distant items come first.
        var near = ~BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0f)) >> 11 & 0xFFFFF;
        return 1UL << 63 | (ulong)(Maths.Clamp(sortingOrder, -16384, 16383) + 16384) << 48 | (ulong)Maths.Clamp(queue, 0, 0x1FFF) << 35
            | (ulong)near << 15 | (uint)Math.Min(index, 0x7FFF);
    }
}
