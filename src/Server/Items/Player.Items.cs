using Server.Items;
using Server.Net;

namespace Server;

// What the player owns, as his client hears of it.
public sealed partial class Player
{
    /// <summary>At the start of the game: the client begins with an empty bag.</summary>
    void ShowGoods()
    {
        TakeWaiting();
        foreach (var item in character!.Goods.Items)
            Tell(item, ItemChange.New | ItemChange.Known);
        character.Goods.Changed += HearOf;
    }

    void HearOf(Item item, ItemChange change)
    {
        server.Accounts.MarkChanged();
        Tell(item, change);
    }

    /// <summary>What the tables no longer know is kept, and stays hidden.</summary>
    void Tell(Item item, ItemChange change)
    {
        if (server.Content?.Items.TryGetValue(item.Kind, out var kind) == true)
            Send(Messages.Change(item, kind, change));
    }
}
