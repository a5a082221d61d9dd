// Stand-in: there is no skill bar.
public class SkillBarLogic : Engine.Component
{
    public static SkillBarLogic? Instance() => null;
    public void ChangeRage(int rage, int most) { }
    public void ResetSkillUpdate() { }
    public void ShowQiBaoButton(bool show) { }
    public void ReleaseTouch() { }
    public bool IsShowQibao() => false;
    public void RefreshEffectQuanlity(bool hide) { }
    public void ResetQiBaoButton() { }
}
