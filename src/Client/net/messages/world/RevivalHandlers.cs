/*
 * Carries out the server's word that a character dies or revives. A character that can't be found
 * is ignored; for the player's own, the screen effect and the revive window are dealt with before
 * the character itself changes.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHAR_REVIVEHandler
{
    partial void Handle(GC_Char_Revive packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj(packet.NID).Lives(out var cha)) return;
        var dies = packet.NIsDing != 0;
        if (cha == ObjManager.Instance.PlayerCha) ShowOwnFate(packet, dies);
        if (dies) cha.SetDie(true, false);
        else if (cha == ObjManager.Instance.PlayerCha || packet.NType % 2 != 0) cha.QuotaRevive();
    }

    static void ShowOwnFate(GC_Char_Revive packet, bool dies)
    {
        // Comes before the question about Lua, so the screen changes even when no script can run.
        MainCameraControl.EnableGreySceneEffect(dies);
        if (!LuaManager.IsValid()) return;
        if (!dies) LuaManager.GetInstance().CallLuaFunctionScript("OnUIEvent", "ReviveManager", null, "CloseUI", [true]);
        else if (ClientCI.GetClientCI()?.IsInDuelScn() == false)
            LuaManager.GetInstance().CallLuaFunctionScript("OnUIEvent", "ReviveManager", null, "ShowUI", [packet.NType, packet.NReviveTime, false]);
    }
}
