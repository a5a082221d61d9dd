using GCGame.Table;

namespace Server.Items;

// Moves, splits and sorts items.
public sealed partial class Goods
{
    public Item? Find(uint id) => Items.Find(item => item.Id == id);
    public Item? At(int place) => Items.Find(item => item.Place == place);
    public IEnumerable<Item> In(Storage storage) => Items.Where(item => storage.Holds(item.Place));

    /// <summary>Returns how many more items of this kind fit in the bag.</summary>
    public int RoomFor(Tab_ItemBase kind)
    {
        var most = Math.Max(kind.StackNum, 1);
        return (Storage.Bag.Size - Bag.Count()) * most
            + Bag.Where(item => item.Kind == kind.Id && item.Binding == kind.Binding && !item.IsForged).Sum(item => Math.Max(most - item.Count, 0));
    }

    /// <summary>Uses up some of a stack.</summary>
    public void Take(Item item, int count)
    {
        item.Count -= count;
        if (item.Count == 0)
            Discard(item);
        Changed?.Invoke(item, item.Count == 0 ? ItemChange.Gone : ItemChange.Count);
    }

    /// <summary>
    /// Moves items to another slot. They join a stack of the same kind, go to a free slot or, if the whole stack is moved, swap places with the item
    /// that is there.
    /// </summary>
    public bool Move(Item item, Tab_ItemBase kind, int count, int place)
    {
        if (Storage.Of(place) is not { } storage || count < 1 || count > item.Count || place == item.Place)
            return false;
        var most = storage.AllowsStacks ? Math.Max(kind.StackNum, 1) : 1;
        var there = At(place);
        if (there != null && there.IsLike(item) && there.Count < most)
        {
            Pour(item, there, Math.Min(count, most - there.Count));
            return true;
        }
        if (count > most)
            return false;
        if (count == item.Count)
            return Swap(item, there, place);
        if (there == null)
            Split(item, count, place);
        return there == null;
    }

    /// <summary>Moves items to another storage area, as many as fit. Returns false if none do.</summary>
    /// <param name="from">The slot to try first.</param>
    public bool Put(Item item, Tab_ItemBase kind, int count, Storage storage, int from = 0)
    {
        if (count < 1 || count > item.Count || storage.Holds(item.Place))
            return false;
        var left = count;
        foreach (var heap in In(storage).Where(heap => heap.IsLike(item) && heap.Count < kind.StackNum).ToList())
        {
            var more = Math.Min(left, kind.StackNum - heap.Count);
            if (more > 0)
                Pour(item, heap, more);
            left -= more;
        }
        if (left > 0 && FreePlace(storage, from) is { } place && Move(item, kind, left, place))
            left = 0;
        return left < count;
    }

    /// <summary>Combines stacks and sorts them in the order that clients show.</summary>
    /// <param name="storage">The bag or the warehouse.</param>
    /// <param name="kinds">The item table. Items that are missing there stay where they are.</param>
    public void Tidy(Storage storage, IReadOnlyDictionary<int, Tab_ItemBase> kinds)
    {
        const int sortedFirst = 1203;
        foreach (var item in In(storage).Where(item => kinds.ContainsKey(item.Kind)).ToList())
        {
            while (item.Count > 0 && In(storage).FirstOrDefault(heap => heap != item && heap.IsLike(item) && heap.Count < kinds[item.Kind].StackNum) is { } heap)
                Pour(item, heap, Math.Min(item.Count, kinds[item.Kind].StackNum - heap.Count));
        }
        var known = In(storage).Where(item => kinds.ContainsKey(item.Kind))
            .OrderBy(item => kinds[item.Kind].Type != sortedFirst).ThenBy(item => kinds[item.Kind].Type).ThenBy(static item => item.Kind)
            .ThenBy(static item => item.Binding != Binding.Bound).ThenBy(static item => item.Binding).ThenBy(static item => item.Id).ToList();
        var taken = In(storage).Except(known).Select(static item => (int)item.Place).ToHashSet();
        var places = Enumerable.Range(storage.First, storage.Size).Where(place => !taken.Contains(place));
        foreach ((var item, var place) in known.Zip(places).Where(static pair => pair.First.Place != pair.Second).ToList())
            Lay(item, place);
    }

    public void ReportChange(Item item, ItemChange change) => Changed?.Invoke(item, change);

    void Lay(Item item, int place)
    {
        item.Place = (ushort)place;
        Changed?.Invoke(item, ItemChange.Place);
    }

    bool Swap(Item item, Item? there, int place)
    {
        var former = item.Place;
        // Items in equipment or gem slots cannot swap places with others. Otherwise, moving a worn weapon onto a potion in the bag would equip the
        // potion.
        if (there != null && Storage.Of(former) is not { AllowsStacks: true })
            return false;
        Lay(item, place);
        if (there != null)
            Lay(there, former);
        return true;
    }

    void Pour(Item from, Item to, int count)
    {
        to.Count += count;
        Changed?.Invoke(to, ItemChange.Count);
        Take(from, count);
    }

    void Split(Item item, int count, int place)
    {
        Take(item, count);
        var part = new Item { Id = NextId(), Kind = item.Kind, Place = (ushort)place, Count = count, Binding = item.Binding };
        Items.Add(part);
        Changed?.Invoke(part, ItemChange.New | ItemChange.Known);
    }

    ushort? FreePlace(Storage storage, int from = 0)
    {
        var taken = In(storage).Select(static item => item.Place).ToHashSet();
        var first = storage.Holds(from) ? from - storage.First : 0;
        for (var i = 0; i < storage.Size; i++)
        {
            var place = (ushort)(storage.First + (first + i) % storage.Size);
            if (!taken.Contains(place))
                return place;
        }
        return null;
    }
}
