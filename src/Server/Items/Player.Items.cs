using Server.Items;
using Server.Net;

namespace Server;

// Reports changes to the player's items to the client.
public sealed partial class Player
{
    /// <summary>Sends all items when the player enters the game, because the client starts with an empty bag.</summary>
    void ShowGoods()
    {
        var goods = character!.Goods;
        foreach (var item in goods.Items)
            SendItem(item, ItemChange.New | ItemChange.Known);
        goods.Changed += OnItemChanged;
        goods.MoneyChanged += OnMoneyChanged;
        ApplyItems();
        var rests = character.Rests.Where(rest => rest.Value > server.Now).Select(rest => (rest.Key, rest.Value - server.Now)).ToList();
        if (rests.Count > 0)
            Send(Messages.Rests(rests));
        TakeWaiting();
    }

    void ForgetGoods()
    {
        character!.Goods.Changed -= OnItemChanged;
        character.Goods.MoneyChanged -= OnMoneyChanged;
    }

    void OnItemChanged(Item item, ItemChange change)
    {
        server.Accounts.MarkChanged(character!);
        SendItem(item, change);
    }

    void OnMoneyChanged()
    {
        server.Accounts.MarkChanged(character!);
        SendMoney();
    }

    void SendMoney()
    {
        const int money = 1, ingots = 3;
        if (Figure == null)
            return;
        Send(Messages.Wealth(Figure, money, character!.Goods.Money));
        Send(Messages.Wealth(Figure, ingots, character.Goods.Ingots));
    }

    /// <summary>Items that are no longer in the tables are kept but not shown.</summary>
    void SendItem(Item item, ItemChange change)
    {
        if (server.Content?.Items.TryGetValue(item.Kind, out var kind) == true)
            Send(Messages.Change(item, kind, change, server.Content));
    }

    internal void Earn(long money)
    {
        character!.Goods.Earn(money);
        SendGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Money, money);
    }

    internal void SendGain(int kind, int count) => SendGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Item, count, kind);

    /// <summary>Shows what the player has gained, on the screen and in the chat.</summary>
    internal void SendGain(GC_AddPic_Notice.NTYPE what, long count, int kind = 0)
    {
        if (count > 0)
            Send(Messages.Gain(what, count, kind));
    }
}
