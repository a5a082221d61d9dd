/// <summary>A skill of the player as the server lists it, with its place on the skill bar.</summary>
public class PlayerSkillUnit(short skillID, short skillLevel, short skillPosition)
{
    public short playerSkillID = skillID, playerSkillLevel = skillLevel, playerSkillPosition = skillPosition;
}
