using Engine;

/// <summary>
/// Stores objects in numbered slots. The used slots form a linked list from the newest to the oldest, and the free ones form another. An object can
/// therefore be removed without a search, even during an iteration.
/// </summary>
public class UIScriptPool<T> where T : class
{
    public sealed class PoolNode(int index)
    {
        public readonly int index = index;
        public int nextIndex = -1;
        public int forwardIndex = -1;
        public T? obj;
    }

    public readonly List<PoolNode> list;
    public int headEmpty = -1, tailEmpty = -1, headFull = -1, tailFull = -1;

    /// <summary>The number of slots, both used and free.</summary>
    public int count;

    public UIScriptPool(int defaultSize) => list = new List<PoolNode>(defaultSize);

    public T? this[int i] => TryGetValue(i);
    public T? TryGetValue(int index) => (uint)index < (uint)list.Count ? list[index].obj : null;

    /// <summary>Puts an object into the slot that was freed last, or into a new one. Returns the slot's number.</summary>
    public int Add(T obj)
    {
        PoolNode node;
        if (tailEmpty >= 0)
        {
            node = list[tailEmpty];
            Unlink(node, ref headEmpty, ref tailEmpty);
        }
        else
        {
            node = new PoolNode(count++);
            list.Add(node);
        }
        node.obj = obj;
        node.nextIndex = headFull;
        if (headFull >= 0) list[headFull].forwardIndex = node.index;
        else tailFull = node.index;
        headFull = node.index;
        return node.index;
    }

    /// <summary>Frees a slot and returns the object that was in it. Logs an error and returns null if the slot is already free.</summary>
    public T? Remove(int pos)
    {
        if ((uint)pos >= (uint)list.Count) return null;
        var node = list[pos];
        if (node.obj is not { } removed)
        {
            Log.Error("UIScriptPool Error");
            return null;
        }
        node.obj = null;
        Unlink(node, ref headFull, ref tailFull);
        node.forwardIndex = tailEmpty;
        if (tailEmpty >= 0) list[tailEmpty].nextIndex = pos;
        else headEmpty = pos;
        tailEmpty = pos;
        return removed;
    }

    public void Clear()
    {
        list.Clear();
        headEmpty = tailEmpty = headFull = tailFull = -1;
        count = 0;
    }

    /// <summary>Logs an error if a slot is in neither of the linked lists.</summary>
    public void CheckCount()
    {
        if (GetCount(headEmpty, tailEmpty) + GetCount(headFull, tailFull) != list.Count) Log.Error("UIScriptPool Error");
    }

    public int GetCount(int head, int tail)
    {
        var found = 0;
        for (var i = head; i >= 0; i = list[i].nextIndex) found++;
        return found;
    }

    void Unlink(PoolNode node, ref int head, ref int tail)
    {
        if (node.forwardIndex >= 0) list[node.forwardIndex].nextIndex = node.nextIndex;
        else head = node.nextIndex;
        if (node.nextIndex >= 0) list[node.nextIndex].forwardIndex = node.forwardIndex;
        else tail = node.forwardIndex;
        node.nextIndex = node.forwardIndex = -1;
    }
}
