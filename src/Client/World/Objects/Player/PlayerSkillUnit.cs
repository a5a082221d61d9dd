/// <summary>A skill in the server's list, with its position on the skill bar.</summary>
public class PlayerSkillUnit(short skillID, short skillLevel, short skillPosition)
{
    public short playerSkillID = skillID, playerSkillLevel = skillLevel, playerSkillPosition = skillPosition;
}
