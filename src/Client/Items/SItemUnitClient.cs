using System.Buffers.Binary;
using static GlobalDefine;

/// <summary>
/// An item. The player's own items only change when the server sends an update. Windows also create items for display only. If an index is out of
/// range, reading returns 0 or null, and writing has no effect.
/// </summary>
public partial class SItemUnitClient : IComparable<SItemUnitClient>
{
    const int GemEntries = 32, RuneEntries = 48, WritableRunes = 6;

    readonly byte[] bFlags = new byte[ItemMaxFlagNum];
    readonly SItemTraitClient[] aTraitList = new SItemTraitClient[ItemMaxTraitNum];
    readonly uint[] aGemList = new uint[GemEntries];
    readonly uint[] aFuShiList = new uint[RuneEntries], aFuShiLevel = new uint[RuneEntries];

    /// <summary>The gem spirits of the slot in which the item is equipped. There are four for each of its four gems.</summary>
    public int[] gemSpiritInfo = new int[16];

    public SItemUnitClient()
    {
        for (var i = 0; i < aTraitList.Length; i++) aTraitList[i] = new SItemTraitClient();
    }

    /// <summary>The ID of the item's row in the table.</summary>
    public uint ModelID { get; set; }

    /// <summary>The position of the item, which is unique across all bags and slots.</summary>
    public ushort Pos { get; set; }

    /// <summary>The ID that the server has assigned to this item. Once the item has been removed, another item can get the same ID.</summary>
    public ushort ID { get; set; }

    /// <summary>A combination of <see cref="GlobalDefine.ItemStatus"/> flags.</summary>
    public ushort ItemStatus { get; set; }

    /// <summary>A value of <see cref="ItemBindType"/>.</summary>
    public byte BindType { get; set; }
    public ushort Num { get; set; }
    public byte PackID { get; set; }
    public byte FlagNum { get; set; }

    /// <summary>The number of valid traits, as sent by the server. It may be larger than the list.</summary>
    public byte TraitNum { get; set; }
    public ushort Type { get; set; }
    public ushort NeedLevel { get; set; }
    public uint RefineExp { get; set; }
    public ushort RefineLevel { get; set; }
    public ushort ReinforceLevel { get; set; }
    public byte AdvancedLevel { get; set; }
    public ushort LongHun { get; set; }
    public ushort SuitID { get; set; }

    /// <summary>The combat power sent by the server.</summary>
    public uint CombatPower { get; set; }

    /// <summary>If this is not 0, the item counts as having gems even if the list is empty.</summary>
    public byte HaveGem { get; set; }
    public byte HaveFuShi { get; set; }

    /// <summary>The sex for which the icon is chosen, or -1 for the player's own.</summary>
    public short OwnerSex { get; set; } = -1;

    /// <summary>The valid traits.</summary>
    internal ReadOnlySpan<SItemTraitClient> Traits => aTraitList.AsSpan(0, Math.Min(TraitNum, aTraitList.Length));

    public void SetFlag(int flagIndex, byte flagValue)
    {
        if ((uint)flagIndex < (uint)bFlags.Length) bFlags[flagIndex] = flagValue;
    }

    public byte GetFlag(int flagIndex) => (uint)flagIndex < (uint)bFlags.Length ? bFlags[flagIndex] : (byte)0;
    public byte GetFlag(ItemFlag flag) => GetFlag((int)flag);

    /// <summary>Combines up to four consecutive flags into one number. The first flag is the lowest byte.</summary>
    public int GetFlags(int startIndex, int byteSize)
    {
        if (startIndex < 0 || byteSize is < 1 or > 4 || startIndex > bFlags.Length - byteSize) return 0;
        Span<byte> number = stackalloc byte[4];
        bFlags.AsSpan(startIndex, byteSize).CopyTo(number);
        return BinaryPrimitives.ReadInt32LittleEndian(number);
    }

    public int GetFlags(ItemFlag startIndex, int byteSize) => GetFlags((int)startIndex, byteSize);

    public bool IsHaveStatus(GlobalDefine.ItemStatus status) => (ItemStatus & (int)status) != 0;

    public SItemTraitClient? GetTrait(int index) => (uint)index < (uint)aTraitList.Length ? aTraitList[index] : null;

    public SItemTraitClient? GetTrait(byte traitType, ushort atbType)
    {
        foreach (var trait in Traits)
            if (trait.Type == traitType && trait.AtbType == atbType) return trait;
        return null;
    }

    public uint GetTraitData(byte traitType, ushort atbType) => GetTrait(traitType, atbType)?.Data ?? 0;

    public void SetGemData(int index, uint modelID)
    {
        if ((uint)index < (uint)aGemList.Length) aGemList[index] = modelID;
    }

    public uint[] GetGemList() => aGemList;
    public bool isHasGem() => HaveGem != 0 || aGemList.AsSpan().ContainsAnyExcept(0u);

    public void SetFuShiData(int index, uint modelID, uint level)
    {
        if ((uint)index < WritableRunes) (aFuShiList[index], aFuShiLevel[index]) = (modelID, level);
    }

    public uint[] GetFuShiList() => aFuShiList;
    public uint[] GetFuShiLevelList() => aFuShiLevel;
    public bool isHasFuShi() => HaveFuShi != 0 || aFuShiList.AsSpan().ContainsAnyExcept(0u);

    /// <summary>Compares items for sorting the bag. Refinement material comes first, then items are sorted by type and model, with bound ones first.</summary>
    public int CompareTo(SItemUnitClient? other)
    {
        if (other == null) throw new ArgumentException("param exception");
        if (Type != other.Type) return Type == ItemType_RefineMaterial ? -1 : other.Type == ItemType_RefineMaterial ? 1 : Type < other.Type ? -1 : 1;
        if (ModelID != other.ModelID) return ModelID < other.ModelID ? -1 : 1;
        if (BindType == other.BindType) return ID - other.ID;
        const byte bound = (byte)ItemBindType.Bind;
        return BindType == bound ? -1 : other.BindType == bound ? 1 : BindType < other.BindType ? -1 : 1;
    }
}
