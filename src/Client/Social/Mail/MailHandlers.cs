/*
 * Turns each mail packet into a change to the client's mail list. Handle builds the MailID from
 * the three parts of the key, then either deletes that message or passes a newly built SMailUnit
 * to ClientMailManager, which also updates the mail window if it exists.
 */
using Engine;

namespace SPacket.SocketInstance;

/// <summary>Handles mail that has been received, changed or deleted.</summary>
public sealed partial class GC_MAILHandler
{
    const int Removed = 4;

    partial void Handle(GC_Mail packet, ref PACKET_EXE result)
    {
        // Types 1 to 4 are accepted. Type 4 deletes the message, and the others are stored as its
        // type.
        if (packet.Type is < SMailUnit.Unread or > Removed) return;
        if (packet.MailID is not { } key)
        {
            Log.Warning("Ignored a mail without an ID.");
            return;
        }
        var id = new MailID(key.ServerID, key.Createtime, key.Sequence);
        if (packet.Type == Removed) ClientMailManager.Instance.DelMail(id);
        else ClientMailManager.Instance.UpdateMail(id, Read(packet));
    }

    static SMailUnit Read(GC_Mail packet)
    {
        var mail = new SMailUnit
        {
            type = packet.Type, timelimit = packet.TimeLimit, yuanbao = packet.YuanBao, diamond = packet.Diamond, money = packet.Money,
            title = ConverUtil.gbkToUtf8String(packet.StrTitle.ToByteArray()), text = ConverUtil.gbkToUtf8String(packet.StrText.ToByteArray()),
        };
        ReadOnlySpan<(int Item, int Number)> items =
        [
            (packet.ItemID1, packet.ItemNum1), (packet.ItemID2, packet.ItemNum2), (packet.ItemID3, packet.ItemNum3), (packet.ItemID4, packet.ItemNum4),
            (packet.ItemID5, packet.ItemNum5),
        ];
        // The five pairs must not outnumber the rows of itemlist, which has SMailUnit.ItemCount of
        // them.
        for (var i = 0; i < items.Length; i++) (mail.itemlist[i, 0], mail.itemlist[i, 1]) = items[i];
        return mail;
    }
}
