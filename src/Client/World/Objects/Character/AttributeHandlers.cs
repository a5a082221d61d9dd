/*
 * Applies attribute and flag changes from the server to the local player and to other characters.
 * A packet whose IIsSourceChar is 0 concerns the scene object with the ID NID. Any other value
 * means the local player: its ClientCI record is written first, and its ClientCha, if there is
 * one, then gets the same value through SetChaAtb. Single flags and world flags go to the record
 * alone. The last handler changes no attribute and only shows a gain or loss on the player's name
 * plate.
 */
using Engine;
using static GlobalDefine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CHARATBCHANGEHandler
{
    const int LevelsOfALife = 100, FreeRenameUntil = 30;
    const int LevelUpEffect = 45, LevelUpSound = 111;
    const float LevelUpSeconds = 2f;

    partial void Handle(GC_CharAtbChange packet, ref PACKET_EXE result)
    {
        int atb = (int)packet.NAtbType, value = (int)packet.NAtbValue;
        if (packet.IIsSourceChar == 0)
        {
            if (ObjManager.Instance.GetObj((int)packet.NID).Lives(out var other)) other.SetChaAtb(atb, value, false);
            return;
        }
        if (ClientCI.GetClientCI() is not { } data)
        {
            DebugLogger.Log("setatb mainclient is null");
            return;
        }
        // The old level has to be read before SetAtb overwrites it. Afterwards both levels would
        // be equal and CelebrateLevel would return at once.
        if (atb == (int)CharAtb.ChgAtb_Level) CelebrateLevel(data, data.GetAtb(atb), packet.NAtbValue);
        data.SetAtb(atb, value, (int)packet.NAtbPercent);
        // The false keeps SetChaAtb from raising its interface event. The points and the displays
        // that Apply refreshes are still updated.
        if (data.GetClientCha().Lives(out var cha)) cha.SetChaAtb(atb, value, false);
        else DebugLogger.Log("setatb main cha is null");
    }

    static void CelebrateLevel(ClientCI data, int old, uint level)
    {
        // The int and the uint are both widened to long for this comparison, so a negative old
        // level counts as lower than any new one. A repeated or lower level does nothing.
        if (old >= level) return;
        // Only the old level is tested. 199 % 100 is 99, so leaving level 199 runs the script
        // instead of the celebration, while a jump from 98 to 101 is celebrated normally.
        if (old % LevelsOfALife == LevelsOfALife - 1)
        {
            Scripts.Call("RevivalSuccess");
            return;
        }
        SDKCallback.Instance().RoleUpgrade((int)level);
        if (data.GetClientCha().Lives(out var cha)) Celebrate(cha);
        // The pattern needs at least one result from the script. Null, false and a double of 0
        // hide the button, and any other value shows it.
        if (Scripts.CallModule("FunctionRootLogic", "IsShowRevivalButton") is [var shows, ..])
            Scripts.CallModule("FunctionRootLogic", "ShowDynamicButtonForLua", 3, shows is not (null or false or 0.0));
        // Clearing the preference makes this happen once: later level-ups find it false and return
        // here.
        if (level < FreeRenameUntil || !PlayerPreferenceData.Rename) return;
        PlayerPreferenceData.Rename = false;
        Scripts.CallModule("PlayerFrameLogic", "CloseFreeRenameRedPoint");
        Scripts.CallModule("UIRoleManager", "CloseFreeRenameRedPoint");
    }

    static void Celebrate(ClientCha cha)
    {
        var game = GameManager.gameManager;
        if (game.EffectManager.Lives(out var effects))
            effects.PlayEffect(LevelUpEffect, cha.Object, Vector3.Zero, Quaternion.Identity, LevelUpSeconds, out _, cha.Object.Layer, cha.IsMainPlayer(), 1f);
        if (game.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(LevelUpSound, 1f);
        Scripts.CallModule("PlayerFrameLogic", "ChangeLev");
    }
}

public sealed partial class GC_CHARATBCHANGE_BIGHandler
{
    partial void Handle(GC_CharAtbChange_Big packet, ref PACKET_EXE result)
    {
        ClientCI? data = null;
        ClientCha? cha;
        if (packet.IIsSourceChar != 0)
        {
            data = ClientCI.GetClientCI();
            if (data == null)
            {
                DebugLogger.Log("GC_CHARATBCHANGE_BIGHandler mainclient is null");
                return;
            }
            cha = data.GetClientCha();
        }
        else
        {
            cha = ObjManager.Instance.GetObj((int)packet.NID);
        }
        // The array holds pairs of attribute and value. Testing i + 1 drops an entry without a
        // partner: with a count of 5, the pairs at 0 and 2 are applied and entry 4 is ignored.
        for (var i = 0; i + 1 < packet.nAtbArrayCount; i += 2)
        {
            int atb = (int)packet.GetNAtbArray(i), value = (int)packet.GetNAtbArray(i + 1);
            // The record is null for other characters, so this step is skipped for them. The pairs
            // carry no percentage, hence the -1.
            data?.SetAtb(atb, value, -1);
            if (cha != null) cha.SetChaAtb(atb, value, false);
        }
    }
}

public sealed partial class GC_CHARBIGATBCHANGEHandler
{
    partial void Handle(GC_CharBigAtbChange packet, ref PACKET_EXE result) => ClientCI.GetClientCI()?.SetBigtAtb(packet.NAtbType, packet.NAtbValue);
}

public sealed partial class GC_CHAR_FLAG_CHANGEDHandler
{
    partial void Handle(GC_Char_Flag_Changed packet, ref PACKET_EXE result) =>
        ClientCI.GetClientCI()?.SetFlag((int)packet.NType, unchecked((byte)packet.NValue));
}

public sealed partial class GC_CHARFLAGCHANGE_BIGHandler
{
    partial void Handle(GC_CharFlagChange_Big packet, ref PACKET_EXE result)
    {
        for (var i = 0; i + 1 < packet.nFlagArrayCount; i += 2)
            ClientCI.GetClientCI()?.SetFlag(packet.GetNFlagArray(i), unchecked((byte)packet.GetNFlagArray(i + 1)));
    }
}

public sealed partial class GC_SYNC_SERVERVALUEHandler
{
    // World flags are sent with the type ServerLv, although there is a separate type for them.
    const uint WorldFlag = (uint)GC_Sync_ServerValue.ServerValueTypeEnum.ServerValueTypeEnum_ServerLv;

    partial void Handle(GC_Sync_ServerValue packet, ref PACKET_EXE result)
    {
        if (packet.NType == WorldFlag) ClientCI.GetClientCI()?.SetWorldFlag((int)packet.NValue1, (int)packet.NValue2);
    }
}

public sealed partial class GC_SHOWATBCHANGEEFFECTHandler
{
    partial void Handle(GC_ShowAtbChangeEffect packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || player.headInfoHodler is not { } plate) return;
        // The sign carries the direction: a Sub of 50 is passed on as -50, and every other change
        // type as a gain.
        var amount = packet.EAtbChange_Type == (int)GC_ShowAtbChangeEffect.AtbChange_Type.Sub ? -packet.IAtbChangeNum : packet.IAtbChangeNum;
        if (packet.EAtb_Type == (int)GC_ShowAtbChangeEffect.Atb_Type.MP) plate.ShowAtbChange(amount, CharAtb.ChgAtb_MP);
        else if (packet.EAtb_Type == (int)GC_ShowAtbChangeEffect.Atb_Type.HP) plate.ShowAtbChange(amount, CharAtb.ChgAtb_HP, packet.EAtbChange_Type);
    }
}
