using GCGame.Table;
using Server.Items;

namespace Server.Net;

// What is told of things.
public static partial class Messages
{
    /// <param name="item">One of the receiver's own.</param>
    /// <param name="kind">Its row.</param>
    /// <param name="change">What is new about it; a new one is told as a whole.</param>
    public static ReadOnlySpan<byte> Change(Item item, Tab_ItemBase kind, ItemChange change)
    {
        var message = New<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED);
        message.SetWID(item.Id);
        message.SetNChangeDesc((uint)change);
        var isNew = change.HasFlag(ItemChange.New);
        if (isNew || change.HasFlag(ItemChange.Place))
            message.SetWNewPos(item.Place);
        if (isNew || change.HasFlag(ItemChange.Count))
            message.SetBNewNum((uint)item.Count);
        if (isNew)
        {
            message.SetUNewModelID((uint)item.Kind);
            message.SetWNewType((uint)kind.Type);
            message.SetWNewNeedLevel((uint)Math.Max(kind.Level, 0));
            message.SetBNewBindType(item.Binding);
        }
        return Record(message);
    }
}
