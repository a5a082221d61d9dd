/*
 * Pack fills the account's bag, and the test then uses the items one after another on screen. Look
 * taps an item's cell in the bag and Choose taps a button in the tips that open, so Choose always
 * follows Look. Results are mostly read from the client's own data through Player and Self, not
 * from the windows. The order matters, because the sword that is enhanced near the end must have
 * been equipped first.
 */
using Engine;
using Server.Accounts;
using Server.Items;
using WidgetKit;
using static GlobalDefine;

namespace Tour;

/// <summary>Using items: equipping a sword, drinking tea, selling stones, enhancing the sword and calling a companion.</summary>
public sealed class ItemStation() : Station(Village, x: 66, z: 62, level: 5, prepare: Pack)
{
    const int OldSword = 101, Sword = 103, Tea = 5, Iron = 303, Stone = 311, Whistle = 401;
    const string Bag = "BackPackUI", Dialog = "ItemBatchFunc/Parts";

    static void Pack(AccountStore accounts)
    {
        // Needs an account that already has a character.
        var goods = accounts.Find(Account)!.Characters[0].Goods;
        goods.Money = 100;
        ushort id = 0;
        // The ids run from 1 to 6 in list order. The old sword starts in the hand, and the other
        // items fill places 1 to 5.
        foreach (var (kind, place, count) in (ReadOnlySpan<(int, int, int)>)[(OldSword, ItemPos_EquipHand, 1), (Sword, 1, 1), (Tea, 2, 5),
            (Iron, 3, 9), (Stone, 4, 30), (Whistle, 5, 1)])
            goods.Items.Add(new Item { Id = ++id, Kind = kind, Place = (ushort)place, Count = count });
    }

    [Fact]
    public void Items_can_be_equipped_used_sold_and_enhanced()
    {
        // Lowers the health so far that the tea has something to heal; the later check waits for
        // more than 200.
        Fighter(Account).Atbs[Rules.Atb.Health] = 40;
        Desk.Press('b');
        Desk.Until("the bag", static () => Desk.Seen(Bag) != null);
        Look(Sword);
        Desk.Until("both tips", static () => Buttons.Any());
        Desk.Wait(0.3);
        Desk.Shoot("tips");
        Choose("Equip");
        // An empty hand yields null, which does not equal the sword, so the wait simply goes on.
        Desk.Until("the sword is equipped", static () => Player.GetItemByPos(ItemPos_EquipHand)?.ModelID == Sword);

        Look(Tea);
        Choose("Use");
        Desk.Until("the potion works", static () => Self!.hitPoint > 200);

        Look(Stone);
        Choose("Sell");
        // The whole stack of 30 has to be chosen, because the check below wants no stone left.
        Desk.Tap(Dialog + "/Number/Most");
        Desk.Shoot("sale");
        Desk.Tap(Dialog + "/Reply/OK");
        Desk.Until("they are sold", static () => Player.GetItemNum(Stone) == 0);

        Look(Whistle);
        Choose("Use");
        Desk.Until("the companion appears", static () => Self!.myPartner != null);
        Desk.Until("the companion stands beside the player on the bridge", static () => IsBeside(Self!.Transform.Position, Self.myPartner!.Transform.Position));

        // The sword is in the hand by now, but Look searches the whole bag window and so still
        // finds its cell.
        Look(Sword);
        Choose("Enhance");
        Desk.Tap("ForgeUI/Strengthen/Do");
        Desk.Until("the sword is enhanced", static () => Player.GetItemByPos(ItemPos_EquipHand)!.ReinforceLevel == 1);
        Desk.Wait(0.3);
        Desk.Shoot("forge");
        Desk.Tap("ForgeUI/Close");
        Desk.Tap(Bag + "/Close");
        Desk.Until("the village", static () => Desk.Seen(Bag) == null);
        WalkTo(new Vector3(74f, 0f, 62f), near: 1f);
        Desk.Wait(0.5);
        Desk.Shoot("partner");
    }

    /// <summary>
    /// The companion must keep more than 2 units away, and the walkable path towards it must end
    /// within 0.1 of it, so nothing impassable lies between them.
    /// </summary>
    static bool IsBeside(Vector3 hero, Vector3 companion) =>
        Vector3.Distance(hero, companion) > 2f && PathFinder.GetWalkablePos(hero, companion, out var reached) && Vector3.Distance(reached, companion) < 0.1f;

    static ClientCI Player => ClientCI.GetClientCI()!;

    static IEnumerable<Label> Buttons => In<Label>("ItemTipsCmpUI").Where(static label => label.Object.Name == "lb_btn_name");

    /// <summary>
    /// A window that is not open gives an empty sequence, which lets callers poll until it appears.
    /// </summary>
    static IEnumerable<T> In<T>(string window) where T : Component => Desk.Seen(window).Lives(out var seen) ? seen.GetAllInTree<T>(false) : [];

    void Look(int kind)
    {
        ItemCell? cell = null;
        // The condition stores the cell it finds, so the tap goes to the very cell that ended the
        // wait.
        Desk.Until($"the cell of {kind}", () => (cell = In<ItemCell>(Bag).FirstOrDefault(cell => cell.itemData?.ModelID == kind)) != null);
        Desk.Wait(0.3);
        Desk.TapAt(Desk.PlaceOf(cell!.Object));
    }

    void Choose(string action)
    {
        Label? button = null;
        Desk.Until(action, () => (button = Buttons.FirstOrDefault(label => label.Text == action)) != null);
        Desk.Wait(0.2);
        Desk.TapAt(Desk.PlaceOf(button!.Object));
    }
}
