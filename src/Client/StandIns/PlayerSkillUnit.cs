// Stand-in: only the record.
public class PlayerSkillUnit(short skillID, short skillLevel, short skillPosition)
{
    public short skillID = skillID, skillLevel = skillLevel, skillPosition = skillPosition;
}
