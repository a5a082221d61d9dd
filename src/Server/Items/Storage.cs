namespace Server.Items;

/// <summary>A storage area, which is a range of slots in the client's numbering.</summary>
public readonly record struct Storage(int First, int Size)
{
    public const int GemsPerSlot = 4;

    public static readonly Storage Bag = new(1, 150), Warehouse = new(251, 125), Gems = new(450, 8 * GemsPerSlot), Worn = new(551, 8);

    /// <summary>The number of slots on one page of the warehouse.</summary>
    public const int WarehousePage = 25;

    public int Last => First + Size - 1;

    /// <summary>Whether items can be stacked here. Worn items and gems cannot.</summary>
    public bool AllowsStacks => this == Bag || this == Warehouse;

    public bool Holds(int place) => place >= First && place <= Last;

    public static Storage? Of(int place) => ((ReadOnlySpan<Storage>)[Bag, Warehouse, Gems, Worn]).ToArray().Cast<Storage?>().FirstOrDefault(storage => storage!.Value.Holds(place));

    /// <summary>Returns the slot in which a type of item is worn, or 0 if it cannot be worn.</summary>
    public static int SlotOf(int type) => (type / 100) switch
    {
        1 => 551, // Weapon.
        2 => 555, // Head.
        3 => 556, // Body.
        4 => 557, // Belt.
        5 => 558, // Feet.
        6 => 552, // Cuffs.
        7 => 553, // Necklace.
        8 => 554, // Ring.
        _ => 0
    };
}
