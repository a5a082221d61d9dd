// Stand-in: no target is framed.
public class TargetFrameLogic
{
    public bool IsSameTarget(ClientCha cha) => false;
    public void ChangeTarget(ClientCha cha) { }
    public void ChangeHP(float hp, float most) { }
    public void HideUI() { }
}
