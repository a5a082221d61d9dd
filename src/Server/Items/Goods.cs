using System.Text.Json.Serialization;
using GCGame.Table;

namespace Server.Items;

/// <summary>What has changed about an item, using the client's flags.</summary>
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

    /// <summary>The player has owned the item before, so the client does not suggest using it.</summary>
    Known = 0x80000
}

public static class Binding
{
    public const byte Bound = 2, BoundWhenWorn = 3;
}

/// <summary>A stack of items of the same kind.</summary>
public sealed class Item
{
    /// <summary>Identifies the stack among the owner's items.</summary>
    public required ushort Id { get; init; }

    /// <summary>The row of the item table.</summary>
    public required int Kind { get; init; }

    /// <summary>The position in the client's numbering, which starts at 1 for the bag.</summary>
    public ushort Place { get; set; }

    public int Count { get; set; }

    /// <summary>Determines whether the item can be traded (see <see cref="Items.Binding"/>). The initial value comes from the item table.</summary>
    public byte Binding { get; set; }

    /// <summary>The enhancement level.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Strength { get; set; }

    /// <summary>The refinement level.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Fineness { get; set; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int Essence { get; set; }

    [JsonIgnore] public bool IsForged => Strength > 0 || Essence > 0;

    /// <summary>Whether both can be in the same stack.</summary>
    public bool IsLike(Item other) => Kind == other.Kind && Binding == other.Binding && !IsForged && !other.IsForged;
}

/// <summary>Items that the player has won but that are not in the bag yet, because they are on the ground or the bag is full.</summary>
public sealed class Loot
{
    public required int Kind { get; init; }
    public required int Count { get; init; }
}

/// <summary>A character's items and money. Each change raises an event so that the client and the saved data stay up to date.</summary>
public sealed partial class Goods
{
    /// <summary>Half the range of item IDs, used to tell whether the counter will soon reach an ID or has just passed it.</summary>
    const int HalfRound = 32_768;

    public event Action<Item, ItemChange>? Changed;

    public List<Item> Items { get; init; } = [];

    /// <summary>Items that the player has won but not received yet. They are saved with the character.</summary>
    public List<Loot> Owed { get; init; } = [];

    /// <summary>The last ID assigned. Clients may still refer to items that have just been removed, so IDs are reused as late as possible.</summary>
    public ushort LastId { get; set; }

    /// <summary>IDs that were released shortly before the counter would have assigned them again. They are skipped once.</summary>
    public HashSet<ushort> Resting { get; init; } = [];

    IEnumerable<Item> Bag => In(Storage.Bag);

    /// <summary>Returns the number of items of this kind in the bag.</summary>
    public int Count(int kind) => Bag.Where(item => item.Kind == kind).Sum(static item => item.Count);

    /// <summary>Adds items to the bag, filling existing stacks first.</summary>
    /// <returns>The number of items that did not fit.</returns>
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
        for (; count > 0 && FreePlace(Storage.Bag) is { } place; count -= most)
        {
            var item = new Item { Id = NextId(), Kind = kind.Id, Place = place, Count = Math.Min(count, most), Binding = (byte)kind.Binding };
            Items.Add(item);
            Changed?.Invoke(item, ItemChange.New);
        }
        return Math.Max(count, 0);
    }

    /// <summary>Removes items from the bag, starting with the smallest stacks. If there are not enough, it removes none.</summary>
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
