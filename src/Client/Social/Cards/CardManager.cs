using Engine;
using GCGame;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// The player's cards, as last received from the server, and requests to change them. Card IDs start at 1 in tables and for active cards, but at 0 in
/// messages.
/// </summary>
public partial class CardManager(ClientCI player)
{
    public const int MaxNum_Card = 100, MaxNum_BattleCard = 6, MaxNum_ShopItem = 6;
    public const int GetCardCoolDownSeconds = 1, cardGetOneNeedMoney = 300, cardGetTenNeedMoney = 2700;

    public enum CardQuality { CARDQUALITY_INVALID = -1, CARDQUALITY_BLUE = 0, CARDQUALITY_PURPLE = 1, CARDQUALITY_ORANGE = 2 }
    public enum CardAttrType { CARDATTRTYPE_BASE = 0, CARDATTRTYPE_ACTIVE = 1 }
    public enum GoodsType { GOODSTYPE_CARD = 0, GOODSTYPE_ITEM = 1 }

    public class CardMain
    {
        /// <summary>The card's level, or 0 if the player does not own it.</summary>
        public int cardLevel;
        public int cardPieceNum;
    }

    public class ShopItem
    {
        /// <summary>The ID of a card or an item, depending on <see cref="goodType"/>.</summary>
        public int goodID;
        public GoodsType goodType;
        /// <summary>The number of pieces, or a negative value for the whole card.</summary>
        public int goodNum;
        /// <summary>The price in battle souls.</summary>
        public int goodPrice;
    }

    public class Card
    {
        /// <summary>All cards. The card with ID 1 is at index 0.</summary>
        public readonly CardMain[] cards = New<CardMain>(MaxNum_Card);
        /// <summary>The IDs of the active cards, or 0 for empty slots.</summary>
        public readonly int[] battleCards = new int[MaxNum_BattleCard];
        /// <summary>Seconds until the next free draw.</summary>
        public int freeGetTime;
        public readonly ShopItem[] shopItems = New<ShopItem>(MaxNum_ShopItem);
        /// <summary>One bit per offer, which is set once the offer has been bought.</summary>
        public int shopItemsMask;
        public long fightSoulNum;
        /// <summary>The price in ingots for refreshing the offers early.</summary>
        public int refreshNeedMoney;
        /// <summary>Whether there are new offers that the player has not seen.</summary>
        public bool sysRefreshShop;

        static T[] New<T>(int count) where T : new()
        {
            var made = new T[count];
            for (var i = 0; i < count; i++) made[i] = new T();
            return made;
        }
    }

    /// <summary>The number of seconds until another draw can be requested.</summary>
    public static int getCardCoolDown;

    /// <summary>How long to wait for the result of a draw, in seconds.</summary>
    const float LongestDraw = 3f;

    /// <summary>When a draw was requested, or null if no result is expected.</summary>
    static float? drawAskedAt;

    /// <summary>The times at which the shop gets new offers.</summary>
    public static readonly TimeSpan[] refreshShopTime = [TimeSpan.FromHours(9), TimeSpan.FromHours(12), TimeSpan.FromHours(18), TimeSpan.FromHours(21)];

    public readonly Card card = new();

    static CardManager() => GameStatics.EndWithGame(EndDraw);

    /// <summary>The cards of the current player, or null if nobody is logged in.</summary>
    internal static CardManager? Mine => ClientCI.GetClientCI()?.cardManager;

    internal static bool IsCard(int cardID) => cardID is >= 1 and <= MaxNum_Card;
    internal int LevelOf(int cardID) => IsCard(cardID) ? card.cards[cardID - 1].cardLevel : 0;
    internal int PiecesOf(int cardID) => IsCard(cardID) ? card.cards[cardID - 1].cardPieceNum : 0;
    internal long YuanBao => player.GetBigtAtb(CharBigAtb.ChgBigAtb_YuanBao);

    /// <summary>Applies the changes in a message. Values that it does not contain are kept.</summary>
    public void OnCardDataChange(GC_Card_Data? cardData)
    {
        if (cardData is null) return;
        foreach (var told in cardData.aCardsList.Take(MaxNum_Card))
            if ((uint)told.BIndex < MaxNum_Card) (card.cards[told.BIndex].cardLevel, card.cards[told.BIndex].cardPieceNum) = (told.BLevel, told.WPiecesNum);
        for (var i = 0; i < cardData.aBattleCardsCount && i < MaxNum_BattleCard; i++) card.battleCards[i] = cardData.GetABattleCards(i);
        if (cardData.HasNFreeGetLeftTime) card.freeGetTime = cardData.NFreeGetLeftTime;
        for (var i = 0; i < cardData.aShopItemsCount && i < MaxNum_ShopItem; i++)
        {
            var (offer, told) = (card.shopItems[i], cardData.GetAShopItems(i));
            (offer.goodID, offer.goodType, offer.goodNum, offer.goodPrice) = (told.WGoodsID, (GoodsType)told.WGoodsType, told.WGoodsNum, told.WGoodsPrice);
        }
        if (cardData.HasWShopItemMask) card.shopItemsMask = cardData.WShopItemMask;
        if (cardData.HasNFightSoulNum) card.fightSoulNum = cardData.NFightSoulNum;
        if (cardData.HasWRefreshShopNeedMoney) card.refreshNeedMoney = cardData.WRefreshShopNeedMoney;
        // Only the presence of this field matters, not its value.
        if (cardData.HasBSysRefreshShop) card.sysRefreshShop = true;
        if (CardMainUILogic.Instance().Lives(out var window)) window.Refresh();
    }

    public void UpdateOneSecond()
    {
        if (card.freeGetTime > 0) card.freeGetTime--;
        if (getCardCoolDown > 0) getCardCoolDown--;
    }

    public static void SendCardOperation(CG_Card_Operation.CardOperationType type) => Send(type, null, null);
    public static void SendCardOperation(CG_Card_Operation.CardOperationType type, int param1) => Send(type, param1, null);
    public static void SendCardOperation(CG_Card_Operation.CardOperationType type, int param1, int param2) => Send(type, param1, param2);

    static void Send(CG_Card_Operation.CardOperationType type, int? param1, int? param2)
    {
        var request = CG_Card_Operation.Take();
        request.SetNType((int)type);
        if (param1 is { } first) request.SetNParam1(first);
        if (param2 is { } second) request.SetNParam2(second);
        request.SendPacket();
    }

    /// <summary>
    /// Whether the player has to wait before drawing again. This prevents players from paying for another draw before they have seen the result of
    /// the last one.
    /// </summary>
    static bool MustWait => getCardCoolDown > 0 || Clock.UnscaledNow - drawAskedAt < LongestDraw
        || UIManager.Instance.Lives(out var windows) && windows.IsUILoading(UIInfo.CardGetUI.name);

    /// <summary>Draws one card, which is free from time to time and otherwise costs ingots. Returns false if the player does not have enough.</summary>
    internal bool DrawOne()
    {
        if (MustWait) return true;
        if (CanGetFree()) SendCardOperation(CG_Card_Operation.CardOperationType.GetOne, 1);
        else if (YuanBao >= cardGetOneNeedMoney) SendCardOperation(CG_Card_Operation.CardOperationType.GetOne);
        else return false;
        BeginDraw();
        return true;
    }

    /// <summary>Draws ten cards. Returns false if the player does not have enough ingots.</summary>
    internal bool DrawTen()
    {
        if (MustWait) return true;
        if (YuanBao < cardGetTenNeedMoney) return false;
        SendCardOperation(CG_Card_Operation.CardOperationType.GetMulti);
        BeginDraw();
        return true;
    }

    static void BeginDraw() => (getCardCoolDown, drawAskedAt) = (GetCardCoolDownSeconds, Clock.UnscaledNow);

    /// <summary>Called when the server has sent the result.</summary>
    internal static void EndDraw() => (getCardCoolDown, drawAskedAt) = (0, null);

    public static Tab_CardMain? GetCardMainTab(int cardID) => IsCard(cardID) ? TableManager.GetCardMainByID(cardID, 0) : null;
    public int GetCardMaxLevel(int cardID) => GetCardMainTab(cardID)?.CardLevelIDs.Length ?? 0;

    static Tab_CardLevel? LevelRow(int cardID, int level) =>
        GetCardMainTab(cardID) is { } row && level >= 1 && level <= row.CardLevelIDs.Length ? TableManager.GetCardLevelByID(row.CardLevelIDs[level - 1], 0) : null;

    /// <summary>Returns the number of pieces required, or -1 if the card does not have this level.</summary>
    public int GetLevelUpNeedPieces(int cardID, int toLevel) => LevelRow(cardID, toLevel)?.NeedPieces ?? -1;

    public bool IsOnBattle(int cardID) => IsCard(cardID) && card.battleCards.Contains(cardID);

    public bool HasCanLevelUpCard()
    {
        for (var id = 1; id <= MaxNum_Card; id++)
            if (LevelOf(id) < GetCardMaxLevel(id) && GetLevelUpNeedPieces(id, LevelOf(id) + 1) is >= 0 and var need && PiecesOf(id) >= need) return true;
        return false;
    }

    public bool CanGetFree() => card.freeGetTime < 1;
    public bool IsSysRefreshShop() => card.sysRefreshShop;
    public bool IconNeedShowRedPoint() => CanGetFree() || IsSysRefreshShop() || HasCanLevelUpCard();

    public string? GetCardGetWay(int cardID) => GetCardMainTab(cardID) is { } row ? Utils.GetDicByID(row.GetWayStringID) : null;
    public string? GetCardDesc(int cardID) => GetCardMainTab(cardID) is { } row ? Utils.GetDicByID(row.DescStringID) : null;

    public static Colour GetCardColor(CardQuality quality) => quality switch
    {
        CardQuality.CARDQUALITY_BLUE => new Colour(0f, 0.65f, 1f),
        CardQuality.CARDQUALITY_PURPLE => new Colour(0.75f, 0.48f, 1f),
        CardQuality.CARDQUALITY_ORANGE => new Colour(1f, 0.39f, 0f),
        _ => Colour.White,
    };

    public static string GetCardQualitySpriteName(CardQuality quality) => quality switch
    {
        CardQuality.CARDQUALITY_ORANGE => "frame_tujian_orangecard",
        CardQuality.CARDQUALITY_PURPLE => "frame_tujian_purplecard",
        _ => "frame_tujian_bluecard",
    };

    public static int GetNextRefreshShopTime() => NextRefresh(DateTime.Now.TimeOfDay);

    /// <summary>Returns the index of the next refresh time, or 0 after the last one of the day.</summary>
    internal static int NextRefresh(TimeSpan now) => Math.Max(0, Array.FindIndex(refreshShopTime, time => now < time));
}
