/// <summary>An attribute of an item.</summary>
public class SItemTraitClient : IComparable<SItemTraitClient>
{
    /// <summary>The attribute of the character that is increased.</summary>
    public ushort AtbType { get; set; }
    public uint Data { get; set; }

    /// <summary>An additional value, for example from refinement.</summary>
    public uint ExtData { get; set; }
    public uint ExtData1 { get; set; }

    /// <summary>A value of <see cref="GlobalDefine.ItemTraitType"/>.</summary>
    public byte Type { get; set; }

    /// <summary>A combination of <see cref="GlobalDefine.ItemTraitDesc"/> flags.</summary>
    public byte TraitDesc { get; set; }

    public bool IsHaveDesc(GlobalDefine.ItemTraitDesc traitDesc) => (TraitDesc & (int)traitDesc) != 0;

    public int CompareTo(SItemTraitClient? other)
    {
        if (other == null) throw new ArgumentException("param exception");
        return Type != other.Type ? Type.CompareTo(other.Type) : AtbType.CompareTo(other.AtbType);
    }
}
