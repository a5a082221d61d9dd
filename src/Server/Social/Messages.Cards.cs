/*
 * Builds the messages about cards: the collection with the shop, new offers alone, and the result
 * of a draw. Each method fills a message and returns the bytes from Record. Cards and NewOffers
 * share AddOffers, so both describe the shop in the same way.
 */
using Server.Social;

namespace Server.Net;

// Clients number cards from 0 in their list, but from 1 among the active cards and in the shop.
public static partial class Messages
{
    const int FromDraw = (int)GC_Card_Get.CardOperationType.CardGet;

    /// <summary>
    /// Each ID in changed must be a key of album.Cards, or the lookup of its shards throws.
    /// </summary>
    public static ReadOnlySpan<byte> Cards(Album album, IEnumerable<int> changed, uint now, int priceOfOffers)
    {
        var message = GC_Card_Data.Take();
        foreach (var card in changed)
            message.AddACards(new SCardData { BIndex = card - 1, BLevel = album.LevelOf(card), WPiecesNum = album.Cards[card].Pieces });
        foreach (var card in album.Battle)
            message.AddABattleCards(card);
        // The times are unsigned, so they are compared before subtracting. FreeAt 1000 gives 600
        // at time 400, and 0 at time 1600.
        message.SetNFreeGetLeftTime((int)(album.FreeAt > now ? album.FreeAt - now : 0));
        AddOffers(message, album);
        message.SetNFightSoulNum(album.Souls);
        message.SetWRefreshShopNeedMoney(priceOfOffers);
        return Record(message);
    }

    /// <summary>The shop's offers after a regular change, which the client announces to the player.</summary>
    public static ReadOnlySpan<byte> NewOffers(Album album)
    {
        var message = GC_Card_Data.Take();
        AddOffers(message, album);
        message.SetBSysRefreshShop(1);
        return Record(message);
    }

    /// <summary>
    /// Sold offers stay in the list, because clients buy by position. Bit i of the mask marks offer
    /// i as sold, so offers 0 and 2 give 1 + 4 = 5.
    /// </summary>
    static void AddOffers(GC_Card_Data message, Album album)
    {
        var sold = 0;
        for (var i = 0; i < album.Offers.Length; i++)
        {
            var offer = album.Offers[i];
            message.AddAShopItems(new SCardShopItem { WGoodsID = offer.Card, WGoodsType = 0, WGoodsNum = offer.Pieces, WGoodsPrice = offer.Price });
            if (offer.IsSold)
                sold |= 1 << i;
        }
        message.SetWShopItemMask(sold);
    }

    /// <summary>
    /// Whole cards keep their negative number of shards. An empty array gives a message without
    /// cards, which ends the client's wait after a refused draw.
    /// </summary>
    internal static ReadOnlySpan<byte> Drawn(Drawn[] drawn)
    {
        var message = GC_Card_Get.Take();
        message.SetGetType(FromDraw);
        foreach (var one in drawn)
            message.AddACards(new SCardGet { BIndex = one.Card - 1, WPiecesNum = one.Pieces });
        return Record(message);
    }
}
