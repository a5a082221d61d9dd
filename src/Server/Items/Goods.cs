using System.Text.Json.Serialization;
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
    Binding = 16,
    Strength = 32,
    Essence = 64,
    Fineness = 128,

    /// <summary>Owned long since: nobody needs to be asked whether he wants to use it.</summary>
    Known = 0x80000
}

public static class Binding
{
    public const byte Bound = 2, BoundWhenWorn = 3;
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

    /// <summary>Whether it can change hands (<see cref="Items.Binding"/>), as the table says at first.</summary>
    public byte Binding { get; set; }

    /// <summary>How often it was strengthened.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Strength { get; set; }

    /// <summary>How far it is refined, and what it has taken in for that.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Fineness { get; set; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Essence { get; set; }

    [JsonIgnore] public bool IsForged => Strength > 0 || Essence > 0;

    /// <summary>Whether both can lie in one heap.</summary>
    public bool IsLike(Item other) => Kind == other.Kind && Binding == other.Binding && !IsForged && !other.IsForged;
}

/// <summary>Won, but not in the bag yet: it lies on the ground, or there was no room.</summary>
public sealed class Booty
{
    public required int Kind { get; init; }
    public required int Count { get; init; }
}

/// <summary>What a hero owns. Whoever listens hears of each change, so that his client and the kept record follow.</summary>
public sealed partial class Goods
{
    /// <summary>An item that was given in the last round of numbers must not hand its own on at once.</summary>
    const int HalfRound = 32_768;

    public event Action<Item, ItemChange>? Changed;

    public List<Item> Items { get; init; } = [];

    /// <summary>What must reach the bag some day, whatever happens meanwhile.</summary>
    public List<Booty> Owed { get; init; } = [];

    /// <summary>The number given last. Clients may still speak of one that has just gone, so each rests for long.</summary>
    public ushort LastId { get; set; }

    /// <summary>Numbers that are soon due and were given back too lately. They are left out once.</summary>
    public HashSet<ushort> Resting { get; init; } = [];

    IEnumerable<Item> Bag => In(Room.Bag);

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
        for (; count > 0 && FreePlace(Room.Bag) is { } place; count -= most)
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
            count -= taken;
            Take(item, taken);
            if (count == 0)
                break;
        }
        return true;
    }

    ushort NextId()
    {
        do
            LastId++;
        while (LastId == 0 || Resting.Remove(LastId) || Items.Exists(item => item.Id == LastId));
        return LastId;
    }

    void Discard(Item item)
    {
        Items.Remove(item);
        if ((ushort)(item.Id - LastId) is > 0 and < HalfRound)
            Resting.Add(item.Id);
    }
}
