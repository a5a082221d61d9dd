/*
 * Applies title packets to AchievementDataManager and to the characters in the scene. Replies
 * about points, ranks and owned titles go to the manager, except for a title info of type 2, which
 * opens the tooltip instead. Changes to a visible title, the player's own or another character's,
 * share ApplyTitle, which stores the text and style and then redraws the head info.
 */
using Engine;
using GCGame.Table;

namespace SPacket.SocketInstance;

public sealed partial class GC_TITLE_LEVELUPRSTHandler
{
    partial void Handle(GC_Title_LevelupRst packet, ref PACKET_EXE result) =>
        AchievementDataManager.Instance.ReciveUpgradeAchievementTitleRes(packet.NID, packet.NState, packet.AchievementPoint);
}

public sealed partial class GC_ISSUEDALLTITLEHandler
{
    partial void Handle(GC_IssuedAllTitle packet, ref PACKET_EXE result) => AchievementDataManager.Instance.ReciveAllTitle(packet.SelectID, packet.titleIDList);
}

public sealed partial class GC_TITLEINFOHandler
{
    const int Tips = 2;

    partial void Handle(GC_TitleInfo packet, ref PACKET_EXE result)
    {
        if (packet.Type == Tips) AchievementTipsManager.ShowAchievementTips(packet.CuttentTitleID);
        else AchievementDataManager.Instance.ReciveAchievementTitleInfoRst(packet.CuttentTitleID, packet.NAchievementPoint);
    }
}

/// <summary>Handles a change to the player's own title.</summary>
public sealed partial class GC_CHANGETITLEHandler
{
    partial void Handle(GC_ChangeTitle packet, ref PACKET_EXE result)
    {
        // Any state other than 0 leaves the title as it was, both on the character and in the
        // manager.
        if (packet.NState != 0) return;
        if (!ObjManager.Instance.PlayerCha.Lives(out var player))
        {
            DebugLogger.LogError("GC_CHANGETITLEHandler ObjManager.Instance.PlayerCha is null");
            return;
        }
        // Works without head info as well: the title is stored, the redraw is skipped, and the
        // manager is still told below.
        GC_HEADTITLE_STRHandler.ApplyTitle(player, packet.StrText, packet.TitleID);
        if (player.headInfoHodler == null) DebugLogger.LogError("GC_CHANGETITLEHandler ObjManager.Instance.PlayerCha headInfoHodler is null");
        AchievementDataManager.Instance.ReciveChangeTitleRst(packet.TitleID, packet.NState);
    }
}

/// <summary>Handles a change to another character's title.</summary>
public sealed partial class GC_HEADTITLE_STRHandler
{
    partial void Handle(GC_HeadTitle_Str packet, ref PACKET_EXE result)
    {
        if (ObjManager.Instance.GetObj((ushort)packet.NID).Lives(out var somebody) && somebody.headInfoHodler != null) ApplyTitle(somebody, packet.StrText, packet.TitleID);
    }

    internal static void ApplyTitle(ClientCha somebody, Google.Protobuf.ByteString text, int title)
    {
        // The text arrives as GBK bytes and has to be converted before it is stored.
        somebody.Title = ConverUtil.gbkToUtf8String(text.ToByteArray());
        // Style 0 stands both for no title (an id below 1) and for an id that is missing from the
        // table.
        somebody.TitleStyle = title < 1 ? 0 : TableManager.GetHeadTitleByID(title, 0)?.TitleStyle ?? 0;
        somebody.headInfoHodler?.RefreshTitle(somebody.Title, somebody.TitleStyle, true);
    }
}
