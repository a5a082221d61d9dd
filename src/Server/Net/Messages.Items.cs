/*
 * Builds the records that tell clients about growths, dropped things and changes to a player's
 * items. Each method fills a message and hands it to Record, which encodes it into a buffer shared
 * by the whole thread and recycles the message. The returned span must therefore be used before
 * the thread builds another record.
 */
using GCGame.Table;
using Server.Items;

namespace Server.Net;

// What is told of things.
public static partial class Messages
{
    /// <summary>
    /// Finer than the factor of 100 in ToWire: 12.5 becomes 125000. The casts drop any remaining
    /// fraction.
    /// </summary>
    const float Fine = 10_000;

    internal static ReadOnlySpan<byte> Create(Growth growth)
    {
        var message = New<GC_Create_CollectObj>(MessageID.PACKET_GC_CREATE_COLLECTOBJ);
        message.SetNID((int)growth.Id);
        message.SetNAttrID(growth.Kind.Id);
        message.SetFPosX((int)(growth.X * Fine));
        message.SetFPosY((int)(growth.Z * Fine));
        // Yaw is in degrees, but the message takes radians: 90 degrees become 1.5708 and are sent
        // as 15707.
        message.SetFDir((int)(float.DegreesToRadians(growth.Yaw) * Fine));
        return Record(message);
    }

    /// <summary>Something falls that only the receiver sees.</summary>
    public static ReadOnlySpan<byte> Drop(uint id, Booty thing, float x, float z)
    {
        var message = New<GC_Create_Item>(MessageID.PACKET_GC_CREATE_ITEM);
        message.SetNID((int)id);
        message.SetNModelID(thing.Kind);
        message.SetFPosX((int)(x * Fine));
        message.SetFPosY((int)(z * Fine));
        message.SetNNum(thing.Count);
        message.SetNItemColor(0);
        return Record(message);
    }

    /// <param name="item">One of the receiver's own.</param>
    /// <param name="kind">Its row.</param>
    /// <param name="change">What is new about it; a new one is told as a whole.</param>
    public static ReadOnlySpan<byte> Change(Item item, Tab_ItemBase kind, ItemChange change)
    {
        var message = New<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED);
        message.SetWID(item.Id);
        message.SetNChangeDesc((uint)change);
        // A new item gets every field, whatever other flags are set. Otherwise only the flagged
        // fields are filled, so a change of Count alone leaves the place unset.
        var isNew = change.HasFlag(ItemChange.New);
        if (isNew || change.HasFlag(ItemChange.Place))
            message.SetWNewPos(item.Place);
        if (isNew || change.HasFlag(ItemChange.Count))
            message.SetBNewNum((uint)item.Count);
        if (isNew)
        {
            message.SetUNewModelID((uint)item.Kind);
            message.SetWNewType((uint)kind.Type);
            // A negative level would wrap in the cast, with -1 becoming 4294967295.
            message.SetWNewNeedLevel((uint)Math.Max(kind.Level, 0));
            message.SetBNewBindType(item.Binding);
        }
        return Record(message);
    }
}
