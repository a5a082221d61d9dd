/*
 * Rebuilds a player's items and money from the messages sent to the client, so that a test can
 * compare them with the server's own data. Update takes the waiting messages and applies them in
 * order, and Describe writes either side as text in the same form. A wrong, missing or repeated
 * message therefore shows up as a failed assertion or a different text.
 */
using Server.Items;

namespace Server.Tests.Items;

/// <summary>The items and money that a client has, based only on the messages that it receives.</summary>
sealed class Belongings(GameClient client)
{
    readonly Dictionary<uint, Item> items = [];

    public long Money { get; private set; }

    public void Update()
    {
        // Take also removes the messages from the client, so a second Update does not apply them
        // again.
        foreach (var change in client.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED))
            Apply(change);
        // The message holds the new total and not a difference, so the last one wins.
        foreach (var change in client.Take<GC_CharBigAtbChange>(MessageID.PACKET_GC_CHARBIGATBCHANGE).Where(static change => change.NAtbType == 1))
            Money = change.NAtbValue;
    }

    void Apply(GC_Item_Changed change)
    {
        var what = (ItemChange)change.NChangeDesc;
        // Only an item that the client knows can go.
        if (what.HasFlag(ItemChange.Gone))
        {
            Assert.True(items.Remove(change.WID));
            return;
        }
        if (what.HasFlag(ItemChange.New))
            Assert.True(items.TryAdd(change.WID, new Item { Id = (ushort)change.WID, Kind = (int)change.UNewModelID }));
        // A change to an item that was never announced as new throws here. Fields that are absent
        // from the message keep their old values.
        var item = items[change.WID];
        if (change.HasWNewPos)
            item.Place = (ushort)change.WNewPos;
        if (change.HasBNewNum)
            item.Count = (int)change.BNewNum;
        if (change.HasBNewBindType)
            item.Binding = (byte)change.BNewBindType;
        if (change.HasWNewReinforceLevel)
            item.Strength = (int)change.WNewReinforceLevel;
        if (change.HasWNewRefineLevel)
            item.Fineness = (int)change.WNewRefineLevel;
        if (change.HasUNewRefineExp)
            item.Essence = (int)change.UNewRefineExp;
    }

    public override string ToString() => Describe(items.Values, Money);

    /// <summary>
    /// Sorting by ID makes the text independent of the order in which the items are stored.
    /// </summary>
    public static string Describe(IEnumerable<Item> items, long money) => $"{money}: " + string.Join(", ", items.OrderBy(static item => item.Id)
        .Select(static item => $"#{item.Id} {item.Count} of {item.Kind} at {item.Place} ({item.Binding} {item.Strength} {item.Fineness} {item.Essence})"));
}
