/// <summary>One attribute line of an item.</summary>
public class SItemTraitClient : IComparable<SItemTraitClient>
{
    /// <summary>The character's attribute that the line adds to.</summary>
    public ushort AtbType { get; set; }
    public uint Data { get; set; }

    /// <summary>Added on top, for example by growth.</summary>
    public uint ExtData { get; set; }
    public uint ExtData1 { get; set; }

    /// <summary>See <see cref="GlobalDefine.ItemTraitType"/>.</summary>
    public byte Type { get; set; }

    /// <summary>Bits of <see cref="GlobalDefine.ItemTraitDesc"/>.</summary>
    public byte TraitDesc { get; set; }

    public bool IsHaveDesc(GlobalDefine.ItemTraitDesc traitDesc) => (TraitDesc & (int)traitDesc) != 0;

    public int CompareTo(SItemTraitClient? other)
    {
        if (other == null) throw new ArgumentException("param exception");
        return Type != other.Type ? Type.CompareTo(other.Type) : AtbType.CompareTo(other.AtbType);
    }
}
