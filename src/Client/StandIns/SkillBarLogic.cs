// Stand-in: there is no skill bar.
public class SkillBarLogic
{
    public static SkillBarLogic? Instance() => null;
    public void ResetSkillUpdate() { }
    public void ReleaseTouch() { }
    public void RefreshEffectQuanlity(bool hide) { }
    public void ResetQiBaoButton() { }
}
