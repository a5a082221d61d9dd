/*
 * Tests automatic drinking and the equipment of new characters with the items from Bazaar. The
 * drinking test sets the fighter's health directly on the server and then counts the drinks that
 * are left.
 */
using Rules;
using Server.Tests.Combat;

namespace Server.Tests.Items;

public class DrinkTests
{
    readonly Arena arena = Bazaar.Open();

    /// <summary>The character drinks when its health is below half, and again when the cooldown has ended.</summary>
    [Theory]
    [InlineData(310, false, 3)]
    [InlineData(290, false, 2)]
    [InlineData(0, true, 3)]
    public void A_wounded_character_drinks_automatically(int health, bool dies, int left)
    {
        var ada = arena.Enter("ada");
        arena.Server.Give("ada", Bazaar.HealthDrink, 3);
        var request = new CG_SetAutoDrink();
        request.SetNSetAutoDrinkHP(50);
        request.SetNSetAutoDrinkMP(50);
        ada.Send(request, MessageID.PACKET_CG_SETAUTODRINK);
        arena.Pass(1);

        // The limit of 50 percent lies between the health values 290 and 310 of the test cases.
        var self = arena.FighterOf("ada");
        self[Atb.Health] = health;
        self.FoughtAt = arena.Battle.Now + 100; // Keeps the character in combat, which prevents other healing.
        arena.Pass(25);
        Assert.Equal(left, arena.Server.GoodsOf("ada").Count(Bazaar.HealthDrink));
        // One drink restores 120, so a health of 290 becomes 290 + (3 - 2) * 120 = 410. A dead
        // character must not drink.
        Assert.Equal(dies ? 0 : health + (3 - left) * 120, self.Atbs[Atb.Health]);

        // Without a first drink there is no cooldown to test.
        if (left == 3)
            return;
        self[Atb.Health] = 100;
        // The cooldown of 10 seconds is 250 steps. At most 225 have passed after this line, and at
        // least 250 after the next 50.
        arena.Pass(25 * 8);
        Assert.Equal(100, self.Atbs[Atb.Health]);
        arena.Pass(25 * 2);
        Assert.Equal(220, self.Atbs[Atb.Health]);
    }

    [Fact]
    public void A_new_character_gets_suitable_equipment()
    {
        // The outfit must be set before Ada enters, because her character is created then.
        arena.Outfit = [Bazaar.ForeignSword, Bazaar.Sword, Bazaar.MasterSword];
        arena.Enter("ada");
        Assert.Equal([(Bazaar.Sword, (ushort)551)], arena.Server.GoodsOf("ada").Items.Select(static item => (item.Kind, item.Place)));
    }
}
