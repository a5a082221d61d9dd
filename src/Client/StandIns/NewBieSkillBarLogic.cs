using Engine;

// Stand-in: the tutorial has no skill bar.
public class NewBieSkillBarLogic : Component
{
    public static NewBieSkillBarLogic? Instance() => null;
    public void ChangeRage(int rage, int most) { }
    public void ReleaseTouch() { }
    public int SkillOf(int slot) => -1;
}
