/*
 * Turns two kinds of server packet into text on the player's screen. GC_NOTICEHandler picks a
 * message box, a centre notice or a rolling notice by the packet's type, and takes the text either
 * from a dictionary ID with arguments or from the string in the packet. GC_ADDPIC_NOTICEHandler
 * shows a gain in the centre of the screen, then, if the packet names a chat type, writes a
 * sentence to the local chat and plays a sound for items. Nothing is remembered from one packet to
 * the next.
 */
using Engine;
using GCGame.Table;

namespace SPacket.SocketInstance;

/// <summary>Shows notices from the server.</summary>
public sealed partial class GC_NOTICEHandler
{
    /// <summary>
    /// The number of arguments at which Roll passes the second one through
    /// SItemUnitClient.ParseNotice.
    /// </summary>
    const int ParsedArguments = 2;

    partial void Handle(GC_Notice packet, ref PACKET_EXE result)
    {
        // Without an ID or a string there is nothing to show.
        if (!packet.HasNNoticeID && !packet.HasSzStr) return;
        var type = (GC_Notice.TYPE)packet.NType;
        // The box ignores the player's BShowNoticeUI setting, while the other two kinds are
        // dropped when it is off. A type outside these three shows nothing.
        if (type == GC_Notice.TYPE.MessageBox) ShowBox(packet);
        else if (PlayerPreferenceData.BShowNoticeUI && type == GC_Notice.TYPE.CENTER) ShowInTheMiddle(packet);
        else if (PlayerPreferenceData.BShowNoticeUI && type == GC_Notice.TYPE.BroadCast) Roll(packet);
    }

    /// <summary>
    /// Strings arrive as bytes, so they must be converted here before they are compared or shown.
    /// </summary>
    static string Text(Google.Protobuf.ByteString bytes) => ConverUtil.gbkToUtf8String(bytes.ToByteArray());

    /// <summary>Returns the arguments of a notice, up to the last one that is set.</summary>
    static string[] Arguments(GC_Notice packet)
    {
        // SzStr is the first argument. If it is missing, the later ones are ignored even if they
        // are set.
        if (!packet.HasSzStr) return [];
        // Looks for the last field that is set, so a gap keeps its place. With SzStr and SzStrEx2
        // set but not SzStrEx1, the count is 3 and SzStrEx2 is still the third argument.
        var count = packet.HasSzStrEx4 ? 5 : packet.HasSzStrEx3 ? 4 : packet.HasSzStrEx2 ? 3 : packet.HasSzStrEx1 ? 2 : 1;
        return [.. ((Google.Protobuf.ByteString[])[packet.SzStr, packet.SzStrEx1, packet.SzStrEx2, packet.SzStrEx3, packet.SzStrEx4]).Take(count).Select(Text)];
    }

    /// <summary>Returns the text of a notice. The server sends either the text itself or a reference to it with arguments.</summary>
    static string Finished(GC_Notice packet) =>
        Text(packet.SzStr) is var text && text.StartsWith("#{", StringComparison.Ordinal) ? StrDictionary.GetServerDictionaryFormatString(text) : text;

    static void ShowInTheMiddle(GC_Notice packet)
    {
        // The ID wins if both are set, and the string then becomes the first argument of the
        // dictionary text.
        if (packet.HasNNoticeID) CentreNoticeLogic.AddNotice(packet.NNoticeID, Arguments(packet));
        else CentreNoticeLogic.AddNotice(Finished(packet));
    }

    static void Roll(GC_Notice packet)
    {
        if (!packet.HasNNoticeID)
        {
            KRRollNotice.AddNotice(Finished(packet), 1, false, false);
            return;
        }
        var (arguments, isSpecial) = (Arguments(packet), false);
        // The array is changed in place, so the parsed text is what AddNotice receives. With any
        // other number of arguments, isSpecial stays false.
        if (arguments.Length == ParsedArguments) arguments[1] = SItemUnitClient.ParseNotice(arguments[1], out isSpecial);
        KRRollNotice.AddNotice(packet.NNoticeID, 1, false, isSpecial, arguments);
    }

    static void ShowBox(GC_Notice packet)
    {
        var text = packet.HasNNoticeID ? GCGame.Utils.GetDicByID(packet.NNoticeID, Arguments(packet)) : Text(packet.SzStr);
        // A text sent without an ID also rolls across the screen. One with an ID appears in the
        // box alone.
        if (!packet.HasNNoticeID) KRRollNotice.AddNotice(text, 1, false, false);
        MessageBoxLogic.OpenOKBox(text);
    }
}

/// <summary>Shows what the player has gained, such as money, experience or items.</summary>
public sealed partial class GC_ADDPIC_NOTICEHandler
{
    const int RewardSound = 112, Men = 1;

    /// <summary>
    /// Dictionary IDs of the chat texts that take the gained amount as their one argument.
    /// Experience and items are absent because they need more than that and have their own methods.
    /// </summary>
    static readonly Dictionary<GC_AddPic_Notice.NTYPE, int> texts = new()
    {
        [GC_AddPic_Notice.NTYPE.nType_AddPic_Money] = 5338,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_BangG] = 5340,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_Gold] = 5342,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_Gold_bind] = 5343,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_RaceI] = 6943,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_BangMoney] = 7100,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_Arena] = 7754,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_JinPiao] = 9649,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_Escort] = 9653,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_XiaYiZhi] = 10476,
        [GC_AddPic_Notice.NTYPE.nType_AddPic_ShiTuScore] = 13361,
    };

    partial void Handle(GC_AddPic_Notice packet, ref PACKET_EXE result)
    {
        var (type, gained) = ((GC_AddPic_Notice.NTYPE)packet.NType, packet.NNums);
        // A gain of zero ends here, before the notice, the chat line and the sound.
        if (gained == 0) return;
        CentreNoticeLogic.AddTypeNotice((int)type, gained.ToString(System.Globalization.CultureInfo.InvariantCulture), (int)packet.NID, (int)packet.NParam);
        // Chat type 0 means no chat line. The centre notice has been shown by then, but the sound
        // is skipped too.
        if (packet.NChatType == 0) return;
        var text = type switch
        {
            GC_AddPic_Notice.NTYPE.nType_AddPic_Exp => Experience(gained, packet.ExpBuffType, (int)packet.NExpBuffID),
            GC_AddPic_Notice.NTYPE.nType_AddPic_Item => Item((int)packet.NID, gained),
            _ => texts.TryGetValue(type, out var id) ? GCGame.Utils.GetDicByID(id, gained) : "",
        };
        GCGame.Utils.addLocalChat((GC_CHAT.CHATTYPE)packet.NChatType, text, 0, GC_CHAT.CHATUITYPE.UI_TYPE_MESSAGE);
        DealReward(type);
    }

    /// <summary>Returns the text for an item, or an empty string if it has no icon for this player.</summary>
    static string Item(int id, ulong number)
    {
        // The pattern requires at least one picture, so first is set from here on.
        if (TableManager.GetItemBaseByID(id, 0) is not { } item || ClientCI.GetClientCI() is not { } player || item.ChartletPath is not [var first, ..] pictures) return "";
        // The second picture is for players whose sex is not Men. An item with a single picture
        // uses that one for everybody.
        var picture = player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Sex) != Men && pictures.Length > 1 ? pictures[1] : first;
        // The icon is looked up just to see that it exists. The text holds the name and the
        // number.
        return TableManager.GetItemIconByID(picture, 0) == null ? "" : GCGame.Utils.GetDicByID(5339, item.Name, number);
    }

    /// <summary>
    /// Returns the text for gained experience. It also states how much the server's rate added or deducted, and how much came from the player's own
    /// bonus of 20 percent.
    /// </summary>
    static string Experience(ulong gained, uint kind, int rate)
    {
        if (ClientCI.GetClientCI() == null || kind > 1) return "";
        // A missing row or a negative value becomes 0. Without the lower limit, the cast to ulong
        // would turn a negative value into a huge one.
        var percent = (ulong)Math.Max(0, TableManager.GetServerExpBuffByID(rate, 0)?.ExpAddValue ?? 0);
        // 0 and 100 both mean that the rate changed nothing. Returning here also keeps the
        // division below from dividing by zero.
        if (percent is 0 or 100) return kind == 0 ? GCGame.Utils.GetDicByID(5341, gained) : GCGame.Utils.GetDicByID(14629, gained, Bonus(gained));
        // The gained amount already includes the rate, so this works back to the amount before it.
        // 300 at 150 percent gives 200, so 100 was added; 80 at 50 percent gives 160, so 80 was
        // deducted.
        var plain = gained * 100 / percent;
        // The smaller value is subtracted from the larger, because an unsigned result below zero
        // would wrap around.
        var difference = percent > 100 ? gained - plain : plain - gained;
        return (kind, percent > 100) switch
        {
            (0, true) => GCGame.Utils.GetDicByID(7850, gained, difference),
            (0, false) => GCGame.Utils.GetDicByID(7851, gained, difference),
            (_, true) => GCGame.Utils.GetDicByID(14628, gained, difference, Bonus(difference)),
            _ => GCGame.Utils.GetDicByID(14935, gained, difference, Bonus(difference)),
        };
    }

    /// <summary>
    /// The amount already includes the 20 percent, so 120 splits into 100 and a bonus of 20. The
    /// division rounds the base down and so the bonus up: 100 gives 83 and 17.
    /// </summary>
    static ulong Bonus(ulong amount) => amount - amount * 100 / 120;

    static void DealReward(GC_AddPic_Notice.NTYPE type)
    {
        if (type == GC_AddPic_Notice.NTYPE.nType_AddPic_Item && GameManager.gameManager.Lives(out var game) && game.SoundManager.Lives(out var sounds))
            sounds.PlaySoundEffect(RewardSound, 1f);
    }
}
