using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHANGE_EQUIPHandler
{
    /// <summary>Somebody wears something else. Without colours, what is worn has its own.</summary>
    partial void Handle(GC_Change_Equip packet, ref PACKET_EXE result)
    {
        if (packet.nVisualIDCount == 0 || !ObjManager.Instance.GetObj(packet.NID).Lives(out var cha)) return;
        int[] visuals = [.. packet.nVisualIDList];
        ObjManager.Instance.AddInitEquipVisualQueue(cha, visuals, null, null, null, null);
        cha.SetFashionHairColor(packet.NHairColor);
        cha.SetFashionEquipColor(packet.NEquipColor);
        if (cha.IsMainPlayer()) Remember(visuals, packet.NHairColor, packet.NEquipColor);
    }

    /// <summary>The player also sees his look in the equipment panel and in the list of roles.</summary>
    static void Remember(int[] visuals, uint hairColour, uint equipColour)
    {
        EquipPosModuelManager.Instance?.SetEquip(visuals, hairColour, equipColour);
        ClientCI.GetClientCI()?.SetEquipVisualData(visuals);
        var role = GameManager.gameManager.PlayerDataPool.currentRoleData;
        (role.nFashionHairColor, role.nFashionEquipColor) = (hairColour, equipColour);
        role.UpdateChaEquipVisual(visuals);
    }
}
