/*
 * Draws ten cards through the game's windows, puts one into the formation and then scrolls through
 * the level rankings. The prepare step gives the account's first character the goods for this
 * before the game starts. The attack value on the server is compared with the bonuses that the
 * client calculates. The card window is closed only after that, and LookAtRankings relies on it
 * being closed.
 */
using Assets.KRMain.KRScript.RankingList;
using Engine;

namespace Tour;

/// <summary>Drawing and activating cards, and a look at the rankings.</summary>
public sealed class CardStation() : Station(Village, x: 106, z: 52, level: 12, prepare: static accounts => accounts.Find(Account)!.Characters[0].Goods.Earn(40, 3000))
{
    [Fact]
    public void Ten_cards_are_drawn_and_one_is_activated()
    {
        Desk.Until("the minimap", static () => Desk.Seen("MiniMap") != null);
        // Read before any card is drawn, because Sum later adds the bonuses in full. A bonus
        // already included here would be counted twice.
        var before = Fighter(Account)[Rules.Atb.Attack];
        Desk.Wait(0.5);
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Card");
        Desk.Until("the cards", static () => Desk.Seen("CardMainUI") != null);
        Desk.Wait(0.5);
        Desk.Tap("CardMainUI/Main/Tabs/TenDraw/Normal");
        Desk.Wait(0.3);
        Desk.Shoot("draw");
        Desk.Tap("CardMainUI/Main/TenDraw/Ten");
        Desk.Until("the drawn cards", static () => Desk.Seen("CardGetUI") != null);
        Desk.Wait(1);
        Desk.Shoot("drawing");
        Desk.Wait(2.5);
        Desk.Shoot("drawn");
        Desk.Tap("CardGetUI/Enough");
        Desk.Tap("CardMainUI/Main/Tabs/Formation/Normal");
        Desk.Wait(0.3);
        Desk.Tap("CardMainUI/Main/Formation/Owned/Grid/cardItemFormation000");
        var cards = ClientCI.GetClientCI()!.cardManager;
        Desk.Until("a card is active", () => cards.card.battleCards[0] > 0);
        Desk.Wait(0.3);
        Desk.Shoot("battle");
        // The window and the server must calculate the same total.
        Assert.Equal(before + Sum(Rules.Atb.Attack), Fighter(Account)[Rules.Atb.Attack]);
        Desk.Tap("CardMainUI/TopBar(Clone)/Close");
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        LookAtRankings();

        int Sum(int attribute)
        {
            cards.CalculateBaseAtb(out var all, out _);
            cards.CalculateActiveAtb(out var active, out _);
            cards.CalculateYokeAtb(out var sets, out _);
            return all[attribute] + active[attribute] + sets[attribute];
        }
    }

    void LookAtRankings()
    {
        Desk.Tap("FunctionRoot/Corner/FirstChild/Open");
        Desk.Wait(0.5);
        Desk.Tap("FunctionRoot/Corner/FirstChild/Detail/Rankings");
        Desk.Until("the rankings", static () => ListOf(RanklistType.Level) is { Size: > 0 });
        Desk.Wait(0.5);
        Desk.Shoot("best");
        // The help button for the cards must have disappeared with their window.
        Assert.Null(Desk.Seen("TopBarUI/Corner/Help"));
        var list = Desk.PlaceOf(Desk.Seen("RankingListUI/Ranks/Ground")!);
        // Dragging loads further entries. The limit of 60 drags ends the loop if the list never
        // completes, and the wait below then reports the failure.
        for (var i = 0; i < 60 && ListOf(RanklistType.Level) is { Status: not DataStatus.Complete }; i++)
            Desk.Hold(list - new Vector2(0f, 150f), list + new Vector2(0f, 150f), 0.12);
        Desk.Until("the third page", static () => ListOf(RanklistType.Level) is { Status: DataStatus.Complete, Size: > 60 });
        // The loop above stops as soon as the data is complete, which can be before the end of the
        // list is in view, so a few more drags follow.
        for (var i = 0; i < 6; i++) Desk.Hold(list - new Vector2(0f, 150f), list + new Vector2(0f, 150f), 0.12);
        Desk.Wait(1.5);
        Desk.Shoot("last");
    }

    /// <summary>
    /// Returns null until the manager exists. The waits treat that as not loaded yet, but the drag
    /// loop would end at once, so it must run after the first wait.
    /// </summary>
    static IRanklist? ListOf(RanklistType list) => RankingListManager.CheckInstance() ? RankingListManager.Instance.GetRanklist(list) : null;
}
