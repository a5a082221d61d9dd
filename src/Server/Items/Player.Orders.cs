using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Items;
using Server.Net;
using Server.Story;

namespace Server;

// Handles requests for the player's items, using only the server's own data about them.
public sealed partial class Player
{
    enum Wish : uint
    {
        None = 0,
        Use = 1,
        Wear = 2,
        TakeOff = 3,
        Sell = 4,
        Strengthen = 5,
        Refine = 6,
        SetGem = 7,
        TakeGemOut = 8,
        Inherit = 9,
        ToWarehouse = 10,
        ToBag = 11
    }

    /// <summary>The most that clients offer to buy at once if the item does not stack.</summary>
    const int MaxPurchase = 20;

    void Obey(CG_Item_Operate_Req order)
    {
        var goods = character!.Goods;
        var outcome = Outcome.Refused;
        if (goods.Find(order.WID) is { } item && server.Content?.Items.GetValueOrDefault(item.Kind) is { } kind)
        {
            outcome = Obey(order, goods, item, kind);
            if (outcome == Outcome.Refused && WhyNot((Wish)order.NOptType) is { } why)
                Tell(why);
        }
        else if (order.WID == 0 && (Wish)order.NOptType is Wish.ToBag or Wish.ToWarehouse && server.Content is { } content)
        {
            goods.Tidy((Wish)order.NOptType == Wish.ToBag ? Room.Bag : Room.Warehouse, content.Items);
            outcome = Outcome.Done;
        }
        if (outcome == Outcome.Done)
        {
            Fit();
            if ((Wish)order.NOptType is Wish.Strengthen or Wish.SetGem)
                Note((Wish)order.NOptType == Wish.SetGem ? Activities.Deed.Gem : Activities.Deed.Strengthening);
        }
        Answer(order.WID, (Wish)order.NOptType, outcome);
    }

    /// <summary>Returns the notice for a refused request, or null if the client has already shown the reason.</summary>
    static Notice? WhyNot(Wish wish) => wish switch
    {
        Wish.TakeOff or Wish.SetGem or Wish.TakeGemOut or Wish.ToWarehouse or Wish.ToBag => Notice.NoRoom,
        Wish.Use or Wish.Wear or Wish.Sell or Wish.Strengthen or Wish.Refine => null,
        // Inheriting enhancements, and polishing, recasting or washing weapons are not supported by this server.
        _ => Notice.CannotYet
    };

    void Answer(uint id, Wish wish, Outcome outcome)
    {
        Send(Messages.Answer(id, (uint)wish, outcome, isForScripts: false));
        Send(Messages.Answer(id, (uint)wish, outcome, isForScripts: true));
    }

    Outcome Obey(CG_Item_Operate_Req order, Goods goods, Item item, Tab_ItemBase kind)
    {
        int first = int.CreateSaturating(order.NData1), second = int.CreateSaturating(order.NData2);
        var isInBag = Room.Bag.Holds(item.Place);
        return (Wish)order.NOptType switch
        {
            Wish.Use when isInBag => Use(goods, item, kind, first),
            Wish.Wear when isInBag => Result(Wear(goods, item, kind)),
            Wish.TakeOff when Room.Worn.Holds(item.Place) => Result(goods.Put(item, kind, item.Count, Room.Bag)),
            Wish.Sell when isInBag => Result(Sell(goods, item, kind, first)),
            Wish.Strengthen or Wish.Refine when !Missions.IsOpen(MissionTopic.Forge) => Outcome.Refused,
            Wish.Strengthen when isInBag || Room.Worn.Holds(item.Place) => server.Forge!.Strengthen(goods, item, kind),
            Wish.Refine when isInBag || Room.Worn.Holds(item.Place) => server.Forge!.Refine(goods, item, kind, Offered(order)),
            Wish.SetGem when isInBag => Result(SetGem(goods, item, kind, first)),
            Wish.TakeGemOut when Room.Gems.Holds(item.Place) => Result(goods.Put(item, kind, item.Count, Room.Bag)),
            Wish.ToWarehouse when isInBag && kind.IsCanStore =>
                Result(goods.Put(item, kind, second > 0 ? second : item.Count, Room.Warehouse, Room.Warehouse.First + Math.Min(first, Room.Warehouse.Size) * Room.WarehousePage)),
            Wish.ToBag when isInBag => Result(Room.Bag.Holds(first) && goods.Move(item, kind, second > 0 ? second : item.Count, first)),
            Wish.ToBag when Room.Warehouse.Holds(item.Place) => Result(goods.Put(item, kind, second > 0 ? second : item.Count, Room.Bag, first)),
            _ => Outcome.Refused
        };
    }

    static Outcome Result(bool isDone) => isDone ? Outcome.Done : Outcome.Refused;

    /// <summary>Returns the IDs of the offered stacks with the number of items from each, which defaults to one.</summary>
    static List<(uint, uint)> Offered(CG_Item_Operate_Req order) =>
        [.. Enumerable.Range(0, order.wNeedIDCount).Select(i => (order.GetWNeedID(i), i < order.uExtData1Count ? order.GetUExtData1(i) : 1))];

    bool Suits(Tab_ItemBase kind) => Suits(character!, kind);

    bool Suits(Character who, Tab_ItemBase kind) => who.Level >= kind.Level
        && (kind.RoleLimit == 0 || server.Content!.Callings.GetValueOrDefault(kind.RoleLimit)?.Contains($"{Professions.OfRole(who.Model)}") == true);

    bool Wear(Goods goods, Item item, Tab_ItemBase kind)
    {
        var slot = Room.SlotOf(kind.Type);
        if (slot == 0 || item.Count != 1 || !Suits(kind) || !goods.Move(item, kind, 1, slot))
            return false;
        if (item.Binding == Binding.BoundWhenWorn)
        {
            item.Binding = Binding.Bound;
            goods.Tell(item, ItemChange.Binding);
        }
        return true;
    }

    /// <summary>Puts one gem into a socket. If the socket is taken, its gem needs space in the bag.</summary>
    bool SetGem(Goods goods, Item item, Tab_ItemBase kind, int place)
    {
        const int gems = 10;
        if (kind.Type / 100 != gems || !Room.Gems.Holds(place) || !Suits(kind))
            return false;
        if (item.Count > 1 && goods.At(place) is { } former
            && !(server.Content!.Items.TryGetValue(former.Kind, out var row) && goods.Put(former, row, 1, Room.Bag)))
        {
            return false;
        }
        return goods.Move(item, kind, 1, place);
    }

    bool Sell(Goods goods, Item item, Tab_ItemBase kind, int count)
    {
        if (kind.SellValue < 0 || count < 1 || count > item.Count)
            return false;
        goods.Take(item, count);
        Earn((long)kind.SellValue * count);
        return true;
    }

    void Buy(CG_ItemShop_bug order)
    {
        var goods = character!.Goods;
        var isSold = false;
        if (server.Content?.Shop.GetValueOrDefault(order.NShopID) is { } offer && (!order.HasNItemID || order.NItemID == offer.Item)
            && server.Content.Items.GetValueOrDefault(offer.Item) is { } kind
            && order.NNums >= 1 && order.NNums <= (kind.StackNum > 1 ? kind.StackNum : MaxPurchase))
        {
            if (goods.RoomFor(kind) < order.NNums)
                Tell(Notice.NoRoom);
            else if (!goods.Pay((long)offer.Money * order.NNums))
                Tell(Notice.TooDear);
            else
                isSold = goods.Add(kind, order.NNums) == 0;
        }
        Answer(0, Wish.None, Result(isSold));
    }

    /// <summary>Combines several items into a better one, for a price.</summary>
    void Combine(CG_ItemCombine order)
    {
        const int done = 1, failed = 2, tooDear = 3;
        var goods = character!.Goods;
        var result = failed;
        if (server.Content?.Recipes.GetValueOrDefault(order.CombineID) is { } recipe && server.Content.Items.GetValueOrDefault(recipe.Makes) is { } kind
            && goods.Count(recipe.Takes) >= recipe.Count)
        {
            if (goods.RoomFor(kind) < 1)
                Tell(Notice.NoRoom);
            else if (!goods.Pay(recipe.Price))
            {
                Tell(Notice.TooDear);
                result = tooDear;
            }
            else
            {
                goods.Remove(recipe.Takes, recipe.Count);
                goods.Add(kind, 1);
                result = done;
            }
        }
        Send(Messages.Combined(result));
    }

    /// <summary>Summons a partner by its table row, replacing the current one. Scripts send this request.</summary>
    void Call(CG_Partner order)
    {
        const uint summon = 3;
        var goods = character!.Goods;
        var call = order.ReqType == summon ? goods.In(Room.Bag).FirstOrDefault(item => server.Content?.Partners.GetValueOrDefault(item.Kind)?.Id == order.NPartnerID) : null;
        if (call == null)
        {
            Tell(Notice.CannotYet);
            return;
        }
        goods.CallPartner(call);
        server.Accounts.MarkChanged(character);
        Fit();
    }
}
