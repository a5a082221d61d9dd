/*
 * Carries out the client's requests about items: using, wearing, selling, forging, setting gems,
 * storing, buying, combining and calling partners. An item operation enters at the first Execute,
 * which finds the item in the character's Goods and its table row, and hands both to the second
 * Execute. That one picks the action from the request and from where the item lies. On success the
 * player's attributes and looks are rebuilt with ApplyItems, and the client gets an answer either
 * way. Buy, Combine and Call are separate entries that read prices and results from the server's
 * tables, not from the request.
 */
using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Items;
using Server.Net;
using Server.Story;

namespace Server;

// Handles requests that concern the player's items, using only the server's own data about them.
public sealed partial class Player
{
    /// <summary>
    /// The numbers are those of the protocol, because NOptType is cast straight to this type. An
    /// unlisted number survives the cast and ends in the default arms of the switches. None only
    /// labels the answer to a purchase.
    /// </summary>
    enum ItemRequest : uint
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

    /// <summary>The maximum number that players can buy at once of an item that does not stack. Clients have the same limit.</summary>
    const int MaxPurchase = 20;

    /// <summary>
    /// An item that is not found, or whose kind is no longer in the tables, is refused without a
    /// notice, unless the ID is 0 and the request is to tidy.
    /// </summary>
    void Execute(CG_Item_Operate_Req order)
    {
        var goods = character!.Goods;
        var outcome = Outcome.Refused;
        if (goods.Find(order.WID) is { } item && server.Content?.Items.GetValueOrDefault(item.Kind) is { } kind)
        {
            outcome = Execute(order, goods, item, kind);
            if (outcome == Outcome.Refused && WhyNot((ItemRequest)order.NOptType) is { } why)
                Notify(why);
        }
        else if (order.WID == 0 && (ItemRequest)order.NOptType is ItemRequest.ToBag or ItemRequest.ToWarehouse && server.Content is { } content)
        {
            // ID 0 names no item, so a move request with it means sorting the whole target area.
            goods.Tidy((ItemRequest)order.NOptType == ItemRequest.ToBag ? Storage.Bag : Storage.Warehouse, content.Items);
            outcome = Outcome.Done;
        }
        if (outcome == Outcome.Done)
        {
            // Any successful operation may have changed worn items, gems, the dress or the
            // partner, so the totals are rebuilt before the client gets its answer.
            ApplyItems();
            if ((ItemRequest)order.NOptType is ItemRequest.Strengthen or ItemRequest.SetGem)
                Note((ItemRequest)order.NOptType == ItemRequest.SetGem ? Activities.Deed.Gem : Activities.Deed.Strengthening);
        }
        Answer(order.WID, (ItemRequest)order.NOptType, outcome);
    }

    /// <summary>Returns the notice for a refused request, or null if the client has already shown the reason.</summary>
    static Notice? WhyNot(ItemRequest request) => request switch
    {
        ItemRequest.TakeOff or ItemRequest.SetGem or ItemRequest.TakeGemOut or ItemRequest.ToWarehouse or ItemRequest.ToBag => Notice.NoRoom,
        ItemRequest.Use or ItemRequest.Wear or ItemRequest.Sell or ItemRequest.Strengthen or ItemRequest.Refine => null,
        // All other operations, such as polishing or recasting weapons, are not supported by this server.
        _ => Notice.CannotYet
    };

    /// <summary>
    /// Sends the same answer in two forms, one of them for the client's scripts.
    /// </summary>
    void Answer(uint id, ItemRequest request, Outcome outcome)
    {
        Send(Messages.Answer(id, (uint)request, outcome, isForScripts: false));
        Send(Messages.Answer(id, (uint)request, outcome, isForScripts: true));
    }

    Outcome Execute(CG_Item_Operate_Req order, Goods goods, Item item, Tab_ItemBase kind)
    {
        // Saturating keeps a number that is too large for an int at 2147483647 instead of letting
        // it wrap to a negative one.
        int first = int.CreateSaturating(order.NData1), second = int.CreateSaturating(order.NData2);
        var isInBag = Storage.Bag.Holds(item.Place);
        // The arms are tried in order, so the check for the forge must stay above Strengthen and
        // Refine. For the warehouse, the first number is a page: page 2 starts the search at 251 +
        // 2 * 25 = 301, and the limit of 125 keeps the product from overflowing. The second number
        // is how many to move, where 0 means the whole stack. ToBag needs an exact slot if the
        // item is already in the bag.
        return (ItemRequest)order.NOptType switch
        {
            ItemRequest.Use when isInBag => Use(goods, item, kind, first),
            ItemRequest.Wear when isInBag => Result(Wear(goods, item, kind)),
            ItemRequest.TakeOff when Storage.Worn.Holds(item.Place) => Result(goods.Put(item, kind, item.Count, Storage.Bag)),
            ItemRequest.Sell when isInBag => Result(Sell(goods, item, kind, first)),
            ItemRequest.Strengthen or ItemRequest.Refine when !Missions.IsOpen(MissionTopic.Forge) => Outcome.Refused,
            ItemRequest.Strengthen when isInBag || Storage.Worn.Holds(item.Place) => server.Forge!.Strengthen(goods, item, kind),
            ItemRequest.Refine when isInBag || Storage.Worn.Holds(item.Place) => server.Forge!.Refine(goods, item, kind, Offered(order)),
            ItemRequest.SetGem when isInBag => Result(SetGem(goods, item, kind, first)),
            ItemRequest.TakeGemOut when Storage.Gems.Holds(item.Place) => Result(goods.Put(item, kind, item.Count, Storage.Bag)),
            ItemRequest.ToWarehouse when isInBag && kind.IsCanStore =>
                Result(goods.Put(item, kind, second > 0 ? second : item.Count, Storage.Warehouse,
                    Storage.Warehouse.First + Math.Min(first, Storage.Warehouse.Size) * Storage.WarehousePage)),
            ItemRequest.ToBag when isInBag => Result(Storage.Bag.Holds(first) && goods.Move(item, kind, second > 0 ? second : item.Count, first)),
            ItemRequest.ToBag when Storage.Warehouse.Holds(item.Place) => Result(goods.Put(item, kind, second > 0 ? second : item.Count, Storage.Bag, first)),
            _ => Outcome.Refused
        };
    }

    static Outcome Result(bool isDone) => isDone ? Outcome.Done : Outcome.Refused;

    /// <summary>Returns the IDs of the offered stacks with the number of items from each, which defaults to one.</summary>
    static List<(uint, uint)> Offered(CG_Item_Operate_Req order) =>
        [.. Enumerable.Range(0, order.wNeedIDCount).Select(i => (order.GetWNeedID(i), i < order.uExtData1Count ? order.GetUExtData1(i) : 1))];

    bool Suits(Tab_ItemBase kind) => Suits(character!, kind);

    /// <summary>
    /// A RoleLimit of 0 admits all professions. Otherwise the row in Callings must contain the
    /// profession's number as text, and a missing row means no. The character is a parameter
    /// because Dress checks a newcomer.
    /// </summary>
    bool Suits(Character who, Tab_ItemBase kind) => who.Level >= kind.Level
        && (kind.RoleLimit == 0 || server.Content!.Callings.GetValueOrDefault(kind.RoleLimit)?.Contains($"{Professions.OfRole(who.Model)}") == true);

    /// <summary>
    /// The slot follows from the hundreds of the type: 203 / 100 = 2 gives slot 555. Move stands
    /// last in the condition because it changes the goods, so a failed check leaves the item where
    /// it was.
    /// </summary>
    bool Wear(Goods goods, Item item, Tab_ItemBase kind)
    {
        var slot = Storage.SlotOf(kind.Type);
        if (slot == 0 || item.Count != 1 || !Suits(kind) || !goods.Move(item, kind, 1, slot))
            return false;
        // Binding happens only after the move has succeeded. It is set directly on the item, so it
        // has to be reported separately.
        if (item.Binding == Binding.BoundWhenWorn)
        {
            item.Binding = Binding.Bound;
            goods.ReportChange(item, ItemChange.Binding);
        }
        return true;
    }

    /// <summary>Puts one gem into a socket. If the socket is taken, its gem needs space in the bag.</summary>
    bool SetGem(Goods goods, Item item, Tab_ItemBase kind, int place)
    {
        // Types 1000 to 1099 are gems, since the type is divided by 100. The sockets are places
        // 450 to 481.
        const int gems = 10;
        if (kind.Type / 100 != gems || !Storage.Gems.Holds(place) || !Suits(kind))
            return false;
        // With a stack, the rest of the gems stay in their slot, so the former gem cannot go there
        // and must find space first. If that fails, nothing has been moved yet. A single gem goes
        // straight to Move.
        if (item.Count > 1 && goods.At(place) is { } former
            && !(server.Content!.Items.TryGetValue(former.Kind, out var row) && goods.Put(former, row, 1, Storage.Bag)))
        {
            return false;
        }
        return goods.Move(item, kind, 1, place);
    }

    /// <summary>
    /// A negative SellValue marks an item that cannot be sold, while 0 is allowed and brings no
    /// money. The product is computed as a long, because a large stack at a high price can exceed
    /// an int.
    /// </summary>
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
        // If the client names an item, it must match the offer, so a purchase fails when the two
        // sides disagree about the shop. Such refusals send no notice, only the answer.
        if (server.Content?.Shop.GetValueOrDefault(order.NShopID) is { } offer && (!order.HasNItemID || order.NItemID == offer.Item)
            && server.Content.Items.GetValueOrDefault(offer.Item) is { } kind
            && order.NNums >= 1 && order.NNums <= (kind.StackNum > 1 ? kind.StackNum : MaxPurchase))
        {
            // Space is checked before payment, because Pay takes the money and the items must then
            // fit.
            if (goods.RoomFor(kind) < order.NNums)
                Notify(Notice.NoRoom);
            else if (!goods.Pay((long)offer.Money * order.NNums))
                Notify(Notice.TooExpensive);
            else
                isSold = goods.Add(kind, order.NNums) == 0;
        }
        // A purchase has no item ID yet, so the answer carries 0 and None.
        Answer(0, ItemRequest.None, Result(isSold));
    }

    /// <summary>Combines several items into a better one, for a price.</summary>
    void Combine(CG_ItemCombine order)
    {
        // These are the result codes for the client. A lack of space counts as failed, with a
        // notice that tells the reason.
        const int done = 1, failed = 2, tooExpensive = 3;
        var goods = character!.Goods;
        var result = failed;
        if (server.Content?.Recipes.GetValueOrDefault(order.CombineID) is { } recipe && server.Content.Items.GetValueOrDefault(recipe.Makes) is { } kind
            && goods.Count(recipe.Takes) >= recipe.Count)
        {
            // The ingredients are still in the bag at this point, so a slot that they would free
            // does not count as space.
            if (goods.RoomFor(kind) < 1)
                Notify(Notice.NoRoom);
            else if (!goods.Pay(recipe.Price))
            {
                Notify(Notice.TooExpensive);
                result = tooExpensive;
            }
            else
            {
                // Ingredients are removed only after Pay has succeeded, so a player without enough
                // money loses nothing.
                goods.Remove(recipe.Takes, recipe.Count);
                goods.Add(kind, 1);
                result = done;
            }
        }
        Send(Messages.Combined(result));
    }

    /// <summary>Summons a partner by its table row in place of the current one, or dismisses it if it is the current one. Scripts send this request.</summary>
    void Call(CG_Partner order)
    {
        const uint summon = 3;
        var goods = character!.Goods;
        // The request names the partner's row, not the item, so the bag is searched for an item
        // whose kind leads to that row. Other request types leave this null and get the notice.
        var call = order.ReqType == summon ? goods.In(Storage.Bag).FirstOrDefault(item => server.Content?.Partners.GetValueOrDefault(item.Kind)?.Id == order.NPartnerID) : null;
        if (call == null)
        {
            Notify(Notice.CannotYet);
            return;
        }
        goods.CallPartner(call);
        server.Accounts.MarkChanged(character);
        ApplyItems();
    }
}
