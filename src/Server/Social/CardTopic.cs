using Server.Items;
using Server.Net;
using CardOperation = CG_Card_Operation.CardOperationType;

namespace Server.Social;

/// <summary>Handles requests that concern the player's cards.</summary>
sealed class CardTopic(Player player) : Topic(player)
{
    const int DrawPrice = 300, TenDrawPrice = 2700, NewOffersPrice = 50;
    const double BetweenDraws = 0.4, LookAtShopEvery = 30;

    /// <summary>The client receives the time of the next free draw again if its countdown is wrong by more than this, in seconds.</summary>
    const double MaxClockDifference = 5;

    double drewAt = double.NegativeInfinity, untilShop = LookAtShopEvery;

    /// <summary>When the client will offer the next free draw, in server time. The client counts down from the last value that it received.</summary>
    double freeThere;

    Album Album => Character.Album;

    public override void Enter()
    {
        if (Server.Cards == null)
            return;
        const int function = 577;
        LookAtShop();
        Send(Messages.Flags(function));
        SendCards();
    }

    void SendCards()
    {
        freeThere = Server.Now + UntilFree;
        Send(Messages.Cards(Album, Album.Cards.Keys, Server.CalendarTime, NewOffersPrice));
    }

    double UntilFree => Math.Max(0, (double)Album.FreeAt - Server.CalendarTime);

    public override bool Answer(PacketDistributed message)
    {
        if (message is not CG_Card_Operation operation)
            return false;
        Answer(operation);
        return true;
    }

    void Answer(CG_Card_Operation operation)
    {
        if (Server.Cards is not { } dealer)
            return;
        var isOtherShop = LookAtShop();
        var card = operation.NParam1 + 1;
        var isDone = (CardOperation)operation.NType switch
        {
            CardOperation.LevelUp => Raise(dealer, card),
            CardOperation.Recycle => Melt(dealer, card, operation.NParam2),
            CardOperation.Battle => Choose(card),
            CardOperation.GetOne => DrawOne(dealer, isFree: operation.NParam1 == 1),
            CardOperation.GetMulti => DrawTen(dealer),
            // If the shop has just changed, the chosen offer is gone.
            CardOperation.BuyItem => !isOtherShop && Buy(dealer, Album.Offers.ElementAtOrDefault(operation.NParam1)),
            CardOperation.Refresh => AskForOffers(dealer),
            _ => false
        };
        if (!isDone)
        {
            Player.LogInvalidRequest($"sent a card request that was refused: {(CardOperation)operation.NType}");
            Notify(Notice.NotWithCards);
            // Clients wait for the result of a draw, even if it is empty.
            if ((CardOperation)operation.NType is CardOperation.GetOne or CardOperation.GetMulti)
                Send(Messages.Drawn([]));
            return;
        }
        MarkChanged();
        SendCards();
        Player.ApplyItems();
    }

    bool Raise(CardDealer dealer, int card)
    {
        if (Album.Cards.GetValueOrDefault(card) is not { } holding || dealer.LevelOf(card, holding.Level + 1) is not { } next || holding.Pieces < next.NeedPieces)
            return false;
        (holding.Level, holding.Pieces) = (holding.Level + 1, holding.Pieces - next.NeedPieces);
        return true;
    }

    bool Melt(CardDealer dealer, int card, int pieces)
    {
        if (dealer.Find(card) is not { } row || Album.Cards.GetValueOrDefault(card) is not { } holding || pieces < 1 || pieces > holding.Pieces)
            return false;
        holding.Pieces -= pieces;
        Album.Souls += (long)pieces * row.RecoveryFightSoul;
        return true;
    }

    /// <summary>Activates a card, or deactivates it if it is active.</summary>
    bool Choose(int card)
    {
        if (Album.LevelOf(card) < 1)
            return false;
        var place = Array.IndexOf(Album.Battle, card);
        if (place >= 0)
        {
            Album.Battle[place] = 0;
            return true;
        }
        place = Array.IndexOf(Album.Battle, 0);
        if (place < 0)
            Notify(Notice.BattleIsFull);
        else
            Album.Battle[place] = card;
        return true;
    }

    /// <summary>Draws one card. If a free draw is available, it is used even if the client has not offered it yet.</summary>
    bool DrawOne(CardDealer dealer, bool isFree)
    {
        if (UntilFree == 0)
            Album.FreeAt = Server.CalendarTime + Album.FreeDrawEvery;
        else if (isFree || !CanDrawAgain || !Character.Goods.PayIngots(DrawPrice))
            return false;
        Take([dealer.DrawOne(Album)]);
        return true;
    }

    bool DrawTen(CardDealer dealer)
    {
        if (!CanDrawAgain || !Character.Goods.PayIngots(TenDrawPrice))
            return false;
        Take(dealer.DrawTen(Album));
        return true;
    }

    /// <summary>Whether enough time has passed since the last draw. Unmodified clients wait for its result, so they never draw sooner.</summary>
    bool CanDrawAgain => Server.Now - drewAt >= BetweenDraws;

    void Take(Drawn[] drawn)
    {
        drewAt = Server.Now;
        foreach (var one in drawn)
            Take(one);
        Send(Messages.Drawn(drawn));
    }

    /// <summary>Adds a drawn card. A duplicate is turned into the number of shards that make up a whole card.</summary>
    void Take(Drawn one)
    {
        var holding = Album.Find(one.Card);
        if (one.Pieces >= 0)
            holding.Pieces += one.Pieces;
        else if (holding.Level == 0)
            holding.Level = 1;
        else
            holding.Pieces += Server.Cards!.LevelOf(one.Card, 1)?.NeedPieces ?? 0;
    }

    bool Buy(CardDealer dealer, Offer? offer)
    {
        if (offer is not { IsSold: false } || dealer.Find(offer.Card) == null || offer.Price > Album.Souls)
            return false;
        Album.Souls -= offer.Price;
        offer.IsSold = true;
        Take(new Drawn(offer.Card, offer.Pieces));
        return true;
    }

    bool AskForOffers(CardDealer dealer)
    {
        if (!Character.Goods.PayIngots(NewOffersPrice))
            return false;
        LayOut(dealer);
        return true;
    }

    void LayOut(CardDealer dealer) => (Album.Offers, Album.OffersSince) = (dealer.LayOut(), Server.CalendarTime);

    /// <summary>Replaces the offers if the shop was due to get new ones since they were created. Returns whether it has replaced them.</summary>
    bool LookAtShop()
    {
        Album.PutRight(Server.CalendarTime);
        if (Local(Album.OffersSince) >= CardDealer.LastHour(Local(Server.CalendarTime)))
            return false;
        LayOut(Server.Cards!);
        MarkChanged();
        Send(Messages.NewOffers(Album));
        return true;

        static DateTime Local(uint time) => DateTimeOffset.FromUnixTimeSeconds(time).LocalDateTime;
    }

    public override void Step(double seconds)
    {
        if (!Player.IsPlaying || Server.Cards == null)
            return;
        // The client's countdown is wrong if the machine was suspended or its clock was changed.
        var isAstray = Math.Abs(UntilFree - Math.Max(0, freeThere - Server.Now)) > MaxClockDifference;
        if (!isAstray && (untilShop -= seconds) > 0)
            return;
        untilShop = LookAtShopEvery;
        LookAtShop();
        if (isAstray)
            SendCards();
    }
}
