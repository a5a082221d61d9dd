using Engine;
using GCGame;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// The player's cards as the server last told of them, and all that can be asked for. Tables and battle slots name a card by its
/// id from 1 on; messages count from 0.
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
        /// <summary>0 for a card that the player doesn't have.</summary>
        public int cardLevel;
        public int cardPieceNum;
    }

    public class ShopItem
    {
        /// <summary>A card's id.</summary>
        public int goodID;
        public GoodsType goodType;
        /// <summary>Pieces; below 0 for the whole card.</summary>
        public int goodNum;
        /// <summary>In fight souls.</summary>
        public int goodPrice;
    }

    public class Card
    {
        /// <summary>The card with the id 1 first.</summary>
        public readonly CardMain[] cards = New<CardMain>(MaxNum_Card);
        /// <summary>Card ids; 0 for an empty place.</summary>
        public readonly int[] battleCards = new int[MaxNum_BattleCard];
        /// <summary>Seconds until the next free draw.</summary>
        public int freeGetTime;
        public readonly ShopItem[] shopItems = New<ShopItem>(MaxNum_ShopItem);
        /// <summary>A bit for each offer that was bought.</summary>
        public int shopItemsMask;
        public long fightSoulNum;
        /// <summary>What new offers cost before their time, in ingots.</summary>
        public int refreshNeedMoney;
        /// <summary>There are new offers that the player hasn't seen.</summary>
        public bool sysRefreshShop;

        static T[] New<T>(int count) where T : new()
        {
            var made = new T[count];
            for (var i = 0; i < count; i++) made[i] = new T();
            return made;
        }
    }

    /// <summary>Seconds until another draw may be asked for.</summary>
    public static int getCardCoolDown;

    /// <summary>Seconds. What hasn't come by then isn't coming.</summary>
    const float LongestDraw = 3f;

    /// <summary>When the draw was asked for that the server hasn't answered yet.</summary>
    static float? drawAskedAt;

    /// <summary>When the shop has new offers.</summary>
    public static readonly TimeSpan[] refreshShopTime = [TimeSpan.FromHours(9), TimeSpan.FromHours(12), TimeSpan.FromHours(18), TimeSpan.FromHours(21)];

    public readonly Card card = new();

    static CardManager() => GameStatics.EndWithGame(EndDraw);

    /// <summary>Those of the player who is logged in.</summary>
    internal static CardManager? Mine => ClientCI.GetClientCI()?.cardManager;

    internal static bool IsCard(int cardID) => cardID is >= 1 and <= MaxNum_Card;
    internal int LevelOf(int cardID) => IsCard(cardID) ? card.cards[cardID - 1].cardLevel : 0;
    internal int PiecesOf(int cardID) => IsCard(cardID) ? card.cards[cardID - 1].cardPieceNum : 0;
    internal long YuanBao => player.GetBigtAtb(CharBigAtb.ChgBigAtb_YuanBao);

    /// <summary>Takes over what the message brings. What it doesn't name stays.</summary>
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
        // Its value says nothing.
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

    /// <summary>Nobody pays for the next draw before he has seen what the last one brought.</summary>
    static bool MustWait => getCardCoolDown > 0 || Clock.UnscaledNow - drawAskedAt < LongestDraw
        || UIManager.Instance.Lives(out var windows) && windows.IsUILoading(UIInfo.CardGetUI.name);

    /// <summary>Free when it is time, else for ingots. False when there are too few of them.</summary>
    internal bool DrawOne()
    {
        if (MustWait) return true;
        if (CanGetFree()) SendCardOperation(CG_Card_Operation.CardOperationType.GetOne, 1);
        else if (YuanBao >= cardGetOneNeedMoney) SendCardOperation(CG_Card_Operation.CardOperationType.GetOne);
        else return false;
        BeginDraw();
        return true;
    }

    /// <summary>False when there are too few ingots.</summary>
    internal bool DrawTen()
    {
        if (MustWait) return true;
        if (YuanBao < cardGetTenNeedMoney) return false;
        SendCardOperation(CG_Card_Operation.CardOperationType.GetMulti);
        BeginDraw();
        return true;
    }

    static void BeginDraw() => (getCardCoolDown, drawAskedAt) = (GetCardCoolDownSeconds, Clock.UnscaledNow);

    /// <summary>The server has answered.</summary>
    internal static void EndDraw() => (getCardCoolDown, drawAskedAt) = (0, null);

    public static Tab_CardMain? GetCardMainTab(int cardID) => IsCard(cardID) ? TableManager.GetCardMainByID(cardID, 0) : null;
    public int GetCardMaxLevel(int cardID) => GetCardMainTab(cardID)?.CardLevelIDs.Length ?? 0;

    static Tab_CardLevel? LevelRow(int cardID, int level) =>
        GetCardMainTab(cardID) is { } row && level >= 1 && level <= row.CardLevelIDs.Length ? TableManager.GetCardLevelByID(row.CardLevelIDs[level - 1], 0) : null;

    /// <summary>-1 for a level that the card doesn't have.</summary>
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

    /// <summary>After the last one of a day comes the first one of the next.</summary>
    internal static int NextRefresh(TimeSpan now) => Math.Max(0, Array.FindIndex(refreshShopTime, time => now < time));
}
