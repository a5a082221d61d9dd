/// <summary>A pool whose entries keep their index for life. Two chains run through one list: used entries and free ones.</summary>
public class UIScriptPool<T> where T : class
{
    /// <summary>
    /// An entry's index is its place in the list and stays the same. nextIndex leads towards the
    /// tail of its chain, forwardIndex towards the head, and -1 means there is no neighbour.
    /// </summary>
    public class PoolNode
    {
        public int index, nextIndex = -1, forwardIndex = -1;
        public T? obj;
    }

    readonly List<PoolNode> list;
    /// <summary>
    /// The count is the length of the list, free entries included, so a loop up to it meets nulls.
    /// An empty chain has -1 as both head and tail.
    /// </summary>
    public int headEmpty = -1, tailEmpty = -1, headFull = -1, tailFull = -1, count;

    public UIScriptPool(int defaultSize = 0) => list = new List<PoolNode>(defaultSize);

    /// <summary>
    /// Null stands for an index out of range as well as for a free entry.
    /// </summary>
    public T? this[int i] => i >= 0 && i < count ? list[i].obj : null;
    public T? TryGetValue(int index) => this[index];

    /// <summary>The next used entry, the newest first; -1 at the end.</summary>
    public int Next(int index) => list[index].nextIndex;

    public int Add(T obj)
    {
        PoolNode node;
        // The entry freed last is used first. After three Adds gave 0, 1 and 2, Remove(0) and
        // Remove(1) leave the free chain 0, 1, and the next Add returns 1.
        if (tailEmpty == -1)
        {
            node = new PoolNode { index = list.Count };
            list.Add(node);
            count = list.Count;
        }
        else
        {
            node = list[tailEmpty];
            Unlink(node, ref headEmpty, ref tailEmpty);
        }
        node.obj = obj;
        node.nextIndex = headFull;
        if (headFull == -1) tailFull = node.index;
        else list[headFull].forwardIndex = node.index;
        headFull = node.index;
        CheckCount();
        return node.index;
    }

    public T? Remove(int pos)
    {
        T? removed = null;
        if (pos >= 0 && pos < count)
        {
            var node = list[pos];
            removed = node.obj;
            node.obj = null;
            // Must come before the entry joins the free chain, since it needs the old links to
            // join the neighbours and then resets both.
            Unlink(node, ref headFull, ref tailFull);
            node.forwardIndex = tailEmpty;
            if (tailEmpty == -1) headEmpty = pos;
            else list[tailEmpty].nextIndex = pos;
            tailEmpty = pos;
        }
        CheckCount();
        return removed;
    }

    public void Clear()
    {
        // Indexes start from 0 again, so those handed out before no longer hold.
        list.Clear();
        headEmpty = tailEmpty = headFull = tailFull = -1;
        count = 0;
    }

    public void CheckCount()
    {
        // Each entry belongs to one of the two chains, so their lengths must add up to the list's.
        // A mismatch is only logged.
        if (GetCount(headEmpty, tailEmpty) + GetCount(headFull, tailFull) != list.Count) DebugLogger.LogError("UIScriptPool Error");
    }

    /// <summary>Entries from the head to the end of its chain; bounded, so that a broken chain can't hold up the game.</summary>
    public int GetCount(int head, int tail)
    {
        var n = 0;
        // In a list of 3, a chain that runs in a circle stops at 4, which CheckCount then reports.
        for (var at = head; at != -1 && n <= list.Count; at = list[at].nextIndex) n++;
        return n;
    }

    void Unlink(PoolNode node, ref int head, ref int tail)
    {
        // Without a neighbour on one side the node is an end of its chain, so the head or tail
        // moves instead. The refs let this serve both chains.
        if (node.forwardIndex == -1) head = node.nextIndex;
        else list[node.forwardIndex].nextIndex = node.nextIndex;
        if (node.nextIndex == -1) tail = node.forwardIndex;
        else list[node.nextIndex].forwardIndex = node.forwardIndex;
        node.nextIndex = node.forwardIndex = -1;
    }
}
