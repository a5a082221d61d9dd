/*
 * Offers a skill bar without any effect: Instance() returns null, and the 13 entries start with
 * SkillIndex 0.
 */
using Engine;

// Stand-in: the tutorial has no skill bar.
public class NewBieSkillBarLogic : Component
{
    public NewBieSkillBarInfo[] MySkillBarInfo { get; } = new NewBieSkillBarInfo[13];
    public static NewBieSkillBarLogic? Instance() => null;
    public void ChangeRage(int rage, int most) { }
    public void ReleaseTouch() { }
}

public struct NewBieSkillBarInfo
{
    public int SkillIndex;
}
