using Engine;

namespace SPacket.SocketInstance;

/// <summary>Handles changes to a character's guild, guild rank or guild flag.</summary>
public sealed partial class GC_TONGDATA_CHANGEDHandler
{
    partial void Handle(GC_TongData_Changed packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj<ClientCha>((int)packet.WID).Lives(out var cha)) return;
        var guild = cha.TongInfo;
        var (former, enemy) = (guild.tongId, guild.enemyTongId);
        guild.tongName = ConverUtil.gbkToUtf8String(packet.BTongName.ToByteArray());
        guild.tongId = (int)packet.NTongID;
        guild.officerLevel = (int)packet.NTongOffficeLevel;
        guild.tongIcon = (int)packet.NTongIconID;
        guild.isDeno = (int)packet.IsJiaoPai;
        guild.enemyTongId = (int)packet.NEnemyTongID;
        guild.tongIconText = packet.SzTongIconText.ToStringUtf8();
        if (packet.HasStringOfficeName) guild.officeName = ConverUtil.gbkToUtf8String(packet.StringOfficeName.ToByteArray());
        if (cha.IsMainPlayer()) Joined(guild.tongId);
        cha.headInfoHodler?.RefreshTongAndPost(guild, true);
        cha.headInfoHodler?.RefreshTongFlag(guild, true);
        if (guild.tongId != former || guild.enemyTongId != enemy) UIHeadInfoHolder.RefreshPKModel(cha);
    }

    static void Joined(int guild)
    {
        GameManager.gameManager.TongMgr.SetTongID(guild);
        // Photos can show or hide guild members, so update which characters are visible.
        GameManager.Photographer.RefreshObjShowOrHide();
    }
}

/// <summary>Marks messages about other guilds with <see cref="PACKET_EXE.PACKET_EXE_BREAK"/>. The handler has no other effect.</summary>
public sealed partial class GC_CHANGEMYFLAG_VALUEHandler
{
    partial void Handle(GC_ChangeMyFlag_Value packet, ref PACKET_EXE result)
    {
        if (packet.NTongID != GameManager.gameManager.TongMgr.GetTongID()) result = PACKET_EXE.PACKET_EXE_BREAK;
    }
}

/// <summary>Shows the state of a guild building after its name, for example that it is being upgraded.</summary>
public sealed partial class GC_TONGBUILDINGSTATUS_CHANGEDHandler
{
    const int NotBuilt = 5183, Broken = 5184, IsRaised = 5185;

    partial void Handle(GC_TongBuildingStatus_Changed packet, ref PACKET_EXE result)
    {
        if (packet.NTongBuildingStatus > 2 || !ObjManager.Instance.GetObj<ClientCha>((int)packet.WID).Lives(out var cha)) return;
        cha.headInfoHodler?.SetNameSuffix(packet.NTongBuildingStatus switch
        {
            0 => "",
            1 => GCGame.Utils.GetDicByID(cha.chaLevel != 0 ? IsRaised : NotBuilt),
            _ => GCGame.Utils.GetDicByID(Broken),
        });
    }
}
