namespace Engine;

/// <summary>One piece of geometry with one material, as a camera will draw it.</summary>
struct DrawItem
{
    public Material Material;
    public Mesh? Mesh;
    public DrawBatch? Batch;
    public Renderer? Renderer;
    public int Surface;
    /// <summary>How coarse: 0 is the model as it was made.</summary>
    public int Level;
    public bool Mirrored;
}

/// <summary>
/// What one camera draws, in order. Solid things first, near ones early so that they hide what lies behind, equal ones side by
/// side so that they become one draw; then transparent things by sorting order, queue and distance, far ones first.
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
        // The bits of a positive float grow with its value; turned over, far things come first.
        var near = ~BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0f)) >> 11 & 0xFFFFF;
        return 1UL << 63 | (ulong)(Maths.Clamp(sortingOrder, -16384, 16383) + 16384) << 48 | (ulong)Maths.Clamp(queue, 0, 0x1FFF) << 35
            | (ulong)near << 15 | (uint)Math.Min(index, 0x7FFF);
    }
}
