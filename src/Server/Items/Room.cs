namespace Server.Items;

/// <summary>Places that belong together, as clients number them.</summary>
public readonly record struct Room(int First, int Size)
{
    public const int GemsPerSlot = 4;

    public static readonly Room Bag = new(1, 150), Warehouse = new(251, 125), Gems = new(450, 8 * GemsPerSlot), Worn = new(551, 8);

    /// <summary>What the warehouse shows at once.</summary>
    public const int WarehousePage = 25;

    public int Last => First + Size - 1;

    /// <summary>What is worn or set lies alone.</summary>
    public bool HasHeaps => this == Bag || this == Warehouse;

    public bool Holds(int place) => place >= First && place <= Last;

    public static Room? Of(int place) => ((ReadOnlySpan<Room>)[Bag, Warehouse, Gems, Worn]).ToArray().Cast<Room?>().FirstOrDefault(room => room!.Value.Holds(place));

    /// <summary>Where a kind of item is worn; 0 for what nobody can wear.</summary>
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
