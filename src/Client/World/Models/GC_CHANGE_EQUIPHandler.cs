/*
 * Applies an equipment change from a packet to a character by queuing its visuals and setting its
 * colours, and for the main player also updates the equipment panel, ClientCI and the stored role
 * data.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHANGE_EQUIPHandler
{
    partial void Handle(GC_Change_Equip packet, ref PACKET_EXE result)
    {
        if (packet.nVisualIDCount == 0 || !ObjManager.Instance.GetObj(packet.NID).Lives(out var cha)) return;
        int[] visuals = [.. packet.nVisualIDList];
        // A missing colour becomes 0, which Unpack turns into null, so the previous colour is
        // cleared and not kept.
        uint hair = packet.HasNHairColor ? packet.NHairColor : 0, clothes = packet.HasNEquipColor ? packet.NEquipColor : 0;
        ObjManager.Instance.AddInitEquipVisualQueue(cha, visuals, null, null, null, null);
        cha.SetFashionHairColor(hair);
        cha.SetFashionEquipColor(clothes);
        if (!cha.IsMainPlayer()) return;
        if (EquipPosModuelManager.Instance.Lives(out var panel)) panel.SetEquip(visuals, hair, clothes);
        ClientCI.GetClientCI()?.SetEquipVisualData(visuals);
        if (GameManager.gameManager.PlayerDataPool.currentRoleData is not { } role) return;
        (role.nFashionHairColor, role.nFashionEquipColor) = (hair, clothes);
        role.UpdateChaEquipVisual(visuals);
    }
}
