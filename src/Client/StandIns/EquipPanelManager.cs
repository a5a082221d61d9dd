// Stand-in: there is no panel of equipment.
public class EquipPanelManager
{
    public static EquipPanelManager? Instance => null;
    public void SetRefineEffect(int lingYunBuff, int faXiangBuff) { }
}
