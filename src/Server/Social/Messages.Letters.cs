/*
 * Builds the client messages for a player's letters and for notices of things gained. A letter's
 * message and its removal both start in About, which fills in identity and state, so the client
 * can match the later one to the earlier. Letter then adds the remaining days, the money, five
 * item places and the texts.
 */
using Server.Social;

namespace Server.Net;

public static partial class Messages
{
    const int Unread = 1, IsRead = 2, Removed = 4;

    public static ReadOnlySpan<byte> Letter(Letter letter, int server, uint now)
    {
        var message = About(letter, server, letter.IsRead ? IsRead : Unread);
        // Letters with attachments do not expire.
        var age = letter.IsEmpty ? (int)((now - (long)letter.SentAt) / 86_400) : 0;
        // An emptied letter sent 200,000 seconds ago has an age of 2, so it shows KeptDays - 2.
        // The lower bound of 1 covers one that is past its time but not yet removed.
        message.SetTimeLimit(Math.Max(1, Social.Letter.KeptDays - age));
        message.SetYuanBao(0);
        message.SetDiamond(0);
        message.SetMoney(letter.Money);
        Enclose(letter, 0, message.SetItemID1, message.SetItemNum1);
        Enclose(letter, 1, message.SetItemID2, message.SetItemNum2);
        Enclose(letter, 2, message.SetItemID3, message.SetItemNum3);
        Enclose(letter, 3, message.SetItemID4, message.SetItemNum4);
        Enclose(letter, 4, message.SetItemID5, message.SetItemNum5);
        message.SetStrTitle(Text(letter.Title));
        message.SetStrText(Text(letter.Text));
        return Record(message);
    }

    static void Enclose(Letter letter, int place, Action<int> setKind, Action<int> setCount)
    {
        // Past the end of the list this is null, so an unused place is sent as kind 0 and count 0.
        var thing = letter.Things.ElementAtOrDefault(place);
        setKind(thing?.Kind ?? 0);
        setCount(thing?.Count ?? 0);
    }

    public static ReadOnlySpan<byte> LetterGoes(Letter letter, int server) => Record(About(letter, server, Removed));

    static GC_Mail About(Letter letter, int server, int state)
    {
        var message = GC_Mail.Take();
        message.SetMailID(new SMailIDPB { ServerID = server, Createtime = (int)letter.SentAt, Sequence = letter.Number });
        message.SetType(state);
        return message;
    }

    public static ReadOnlySpan<byte> Gain(GC_AddPic_Notice.NTYPE what, long count, int kind)
    {
        var message = GC_AddPic_Notice.Take();
        message.SetNType((uint)what);
        message.SetNNums((ulong)count);
        message.SetNID((uint)kind);
        message.SetNChatType((uint)GC_AddPic_Notice.CHATTYPE.CHAT_TYPE_SYSTEM);
        return Record(message);
    }
}
