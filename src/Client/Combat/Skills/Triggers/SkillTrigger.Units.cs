// What a step sends into the world.
public partial class SkillTrigger
{
    internal int UnitId => shortData[0];

    /// <summary>At each firing; for those that send out several.</summary>
    internal int UnitCount => shortData[1];

    /// <summary>Units of one group strike as one; 0 for none.</summary>
    internal byte UnitGroup => byteData[0];
}
