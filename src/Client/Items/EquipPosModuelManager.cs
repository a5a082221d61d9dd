// Stand-in: there is no panel of equipment.
public class EquipPosModuelManager
{
    public static EquipPosModuelManager? Instance => null;
    public void SetEquip(int[] visuals, uint hairColour, uint equipColour) { }
    public void SetRefineEffect(int lingYunBuff, int faXiangBuff) { }
}
