/*
 * Checks that equipment changes of a second character show up in this client. AddBea stores the
 * character and her items before the server starts. The test then logs her in through
 * SecondPlayer, sends item requests over her connection, and watches this client's copy of her
 * through Carries and Colour.
 */
using Server.Accounts;
using Server.Items;
using static GlobalDefine;

namespace Tour;

/// <summary>Another player's equipment.</summary>
public sealed class OutfitStation() : Station(Village, x: 106, z: 52, prepare: AddBea)
{
    const int Sword = 102, Coat = 202, Dress = 402;

    static readonly int[] things = [Sword, Coat, Dress];

    static void AddBea(AccountStore accounts)
    {
        var bea = accounts.AddHero("bea", "secret", Village, 104, 52, level: 5);
        // Places start at 1, so Sword goes to place 1, Coat to 2 and Dress to 3.
        for (ushort i = 0; i < things.Length; i++)
            bea.Goods.Items.Add(new Item { Id = (ushort)things[i], Kind = things[i], Place = (ushort)(i + 1), Count = 1 });
    }

    [Fact]
    public void Another_player_changes_equipment()
    {
        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("bea appears", static () => Find("bea") != null);
        Desk.Wait(1);
        Desk.Shoot("before");
        bea.Ask(ItemOperateType.EquipItem, Sword);
        Desk.Until("the new sword is visible", static () => Carries("sword_lamp"));
        bea.Ask(ItemOperateType.EquipItem, Coat);
        Desk.Wait(2);
        Desk.Shoot("blade-and-robe");
        bea.Ask(ItemOperateType.UseItem, Dress);
        Desk.Until("the dress is visible", static () => Colour != 0);
        Desk.Wait(1);
        Desk.Shoot("dress");
        // Kept for comparison, because using the dress again must give another colour, and 0
        // counts as no visible dress.
        var first = Colour;
        bea.Ask(ItemOperateType.UseItem, Dress);
        Desk.Until("the dress changes its colour", () => Colour != 0 && Colour != first);
        Desk.Wait(1);
        Desk.Shoot("its-other-colour");
    }

    /// <summary>
    /// Throws while bea is not in the scene, so wait for her to appear before reading this.
    /// </summary>
    static uint Colour => Find("bea")!.GetFashionEquipColorHSB();

    static bool Carries(string weapon) => Find("bea")!.Object.GetAllInTree<Engine.Transform>(true).Any(part => part.Name.Contains(weapon, StringComparison.Ordinal));
}
