/*
 * Applies the server's death or revival message to a character; for the main player alone it also
 * switches the grey scene effect and has Lua open or close the revival window.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHAR_REVIVEHandler
{
    partial void Handle(GC_Char_Revive packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.NID).Lives(out var cha)) return;
        bool dies = packet.NIsDing != 0, isSelf = cha == ObjManager.Instance.PlayerCha;
        if (isSelf) MainCameraControl.EnableGreySceneEffect(dies);
        // Another character is revived only by an odd NType, so type 2 leaves it unchanged, while
        // the main player revives with every type.
        if (dies) cha.SetDie(true, false);
        else if (isSelf || packet.NType % 2 != 0) cha.QuotaRevive();
        if (isSelf && LuaManager.IsValid()) ShowOrCloseWindow(packet, dies);
    }

    static void ShowOrCloseWindow(GC_Char_Revive packet, bool dies)
    {
        if (!dies) LuaManager.GetInstance().CallLuaFunctionScript("OnUIEvent", "ReviveManager", null, "CloseUI", [true]);
        else if (ClientCI.GetClientCI()?.IsInDuelScn() == false)
            LuaManager.GetInstance().CallLuaFunctionScript("OnUIEvent", "ReviveManager", null, "ShowUI", [packet.NType, packet.NReviveTime, false]);
    }
}
