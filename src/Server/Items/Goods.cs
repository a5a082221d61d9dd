using GCGame.Table;

namespace Server.Items;

/// <summary>What has happened to an item, in the bits that clients know.</summary>
[Flags]
public enum ItemChange : uint
{
    New = 1,
    Gone = 2,
    Count = 4,
    Place = 8,

    /// <summary>Owned long since: nobody needs to be asked whether he wants to use it.</summary>
    Known = 0x80000
}

/// <summary>Some things of one kind in one place.</summary>
public sealed class Item
{
    /// <summary>The owner's number for it.</summary>
    public required ushort Id { get; init; }

    /// <summary>The row of the item table.</summary>
    public required int Kind { get; init; }

    /// <summary>As clients number places: from 1 in the bag.</summary>
    public ushort Place { get; set; }

    public int Count { get; set; }

    /// <summary>Whether it can change hands, as the table says at first.</summary>
    public byte Binding { get; set; }
}

/// <summary>Won, but not in the bag yet: it lies on the ground, or there was no room.</summary>
public sealed class Booty
{
    public required int Kind { get; init; }
    public required int Count { get; init; }
}

/// <summary>What a hero owns. Whoever listens hears of each change, so that his client and the kept record follow.</summary>
public sealed class Goods
{
    public const int BagSize = 150;

    public event Action<Item, ItemChange>? Changed;

    public List<Item> Items { get; init; } = [];

    /// <summary>What must reach the bag some day, whatever happens meanwhile.</summary>
    public List<Booty> Owed { get; init; } = [];

    /// <summary>The number given last. Clients may still speak of one that has just gone, so each rests for long.</summary>
    public ushort LastId { get; set; }

    IEnumerable<Item> Bag => Items.Where(static item => item.Place is > 0 and <= BagSize);

    /// <summary>How many lie in the bag.</summary>
    public int Count(int kind) => Bag.Where(item => item.Kind == kind).Sum(static item => item.Count);

    /// <summary>Puts things into the bag, first to others of their kind.</summary>
    /// <returns>How many found no room.</returns>
    public int Add(Tab_ItemBase kind, int count)
    {
        var most = Math.Max(kind.StackNum, 1);
        foreach (var item in Bag.Where(item => item.Kind == kind.Id && item.Binding == kind.Binding && item.Count < most).ToList())
        {
            if (count <= 0)
                return 0;
            var more = Math.Min(count, most - item.Count);
            (item.Count, count) = (item.Count + more, count - more);
            Changed?.Invoke(item, ItemChange.Count);
        }
        for (; count > 0 && FreePlace() is { } place; count -= most)
        {
            var item = new Item { Id = NextId(), Kind = kind.Id, Place = place, Count = Math.Min(count, most), Binding = (byte)kind.Binding };
            Items.Add(item);
            Changed?.Invoke(item, ItemChange.New);
        }
        return Math.Max(count, 0);
    }

    /// <summary>Takes things out of the bag, the smallest heaps first; all of them or none.</summary>
    public bool Remove(int kind, int count)
    {
        if (count < 1 || Count(kind) < count)
            return false;
        foreach (var item in Bag.Where(item => item.Kind == kind).OrderBy(static item => item.Count).ToList())
        {
            var taken = Math.Min(count, item.Count);
            (item.Count, count) = (item.Count - taken, count - taken);
            if (item.Count == 0)
                Items.Remove(item);
            Changed?.Invoke(item, item.Count == 0 ? ItemChange.Gone : ItemChange.Count);
            if (count == 0)
                break;
        }
        return true;
    }

    ushort? FreePlace()
    {
        var taken = Items.Select(static item => item.Place).ToHashSet();
        for (ushort place = 1; place <= BagSize; place++)
        {
            if (!taken.Contains(place))
                return place;
        }
        return null;
    }

    ushort NextId()
    {
        do
            LastId++;
        while (LastId == 0 || Items.Exists(item => item.Id == LastId));
        return LastId;
    }
}
