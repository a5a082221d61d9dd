/*
 * Plays item requests through a whole server in memory and checks both its state and the packets
 * that players receive. The constructor opens an arena and lets "ada" enter. A test then gives her
 * items, usually sends a request through Order, and compares her goods, attributes and messages
 * with fixed numbers. Requests take effect only when the arena or the server is stepped, so each
 * check follows such a step. Taking packets removes them from the client, so what one check reads
 * is gone for the next.
 */
using Rules;
using Server.Combat;
using Server.Items;
using Server.Tests.Combat;

namespace Server.Tests.Items;

public class OrderTests
{
    /// <summary>
    /// The values travel as the request type and come back in NOptType. 9 is also a request, which
    /// the test about lacking space declares for itself.
    /// </summary>
    const uint Use = 1, Wear = 2, TakeOff = 3, Sell = 4, Strengthen = 5, Refine = 6, SetGem = 7, TakeGemOut = 8, ToWarehouse = 10, ToBag = 11;

    readonly Arena arena = Bazaar.Open();
    readonly GameClient ada;

    /// <summary>
    /// xUnit creates a new instance for each test case, so item IDs, places and money start afresh
    /// every time.
    /// </summary>
    public OrderTests() => ada = arena.Enter("ada");

    Goods Goods => arena.Server.GoodsOf("ada");

    (uint Result, uint Reason) Order(uint request, uint id, uint first = 0, uint second = 0, params uint[] heaps)
    {
        // Sends one request, lets the server handle it and returns its answer. Single demands
        // exactly one waiting answer, so answers to anything sent outside this method must be
        // taken beforehand. Result is 0 for success and 1 for a refusal, and Reason can hold an
        // Outcome.
        ada.Order(request, id, first, second, heaps);
        arena.Pass(1);
        var answer = ada.Take<GC_Item_Operate_Rst>(MessageID.PACKET_GC_ITEM_OPERATE_RST).Single();
        // The answer must repeat the item and the request, or a test could judge the wrong
        // operation.
        Assert.Equal((id, request), (answer.WID, answer.NOptType));
        return (answer.NData1, answer.NData2);
    }

    [Fact]
    public void Equipment_raises_attributes_and_is_visible_to_others()
    {
        var bea = arena.Enter("bea");
        uint sword = arena.Server.Give("ada", Bazaar.Sword), better = arena.Server.Give("ada", Bazaar.GoodSword);
        var fighter = arena.FighterOf("ada");
        int attack = fighter.Atbs[Atb.Attack], health = fighter.Atbs[Atb.MaxHealth];
        arena.Pass(1);
        // Drops the messages about the two gifts, so that the list checked below starts with the
        // first sword being put on.
        ada.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED);

        Assert.Equal((0u, 0u), Order(Wear, sword));
        Assert.Equal((attack + 15, health + 50), (fighter.Atbs[Atb.Attack], fighter.Atbs[Atb.MaxHealth]));
        Assert.Equal(Binding.Bound, Goods.Find(sword)!.Binding);
        Order(Wear, better);
        // Both swords use place 551. The better one came from bag place 2, so the replaced sword
        // goes exactly there and the swap needs no free place.
        Assert.Equal((551, 2), ((int)Goods.Find(better)!.Place, (int)Goods.Find(sword)!.Place));
        // The order matters to the client: the new sword is reported in 551 before the old one is
        // reported in 2. Messages without a new position concern other properties and are left
        // out.
        Assert.Equal([(sword, 551u), (better, 551u), (sword, 2u)], ada.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED)
            .Where(static change => change.HasWNewPos).Select(static change => (change.WID, change.WNewPos)));
        // The first sword's 15 attack and 50 health are gone and only the better sword's 25 attack
        // counts, so bonuses must not pile up when equipment is swapped.
        Assert.Equal((attack + 25, health), (fighter.Atbs[Atb.Attack], fighter.Atbs[Atb.MaxHealth]));
        var look = bea.Take<GC_Change_Equip>(MessageID.PACKET_GC_CHANGE_EQUIP);
        Assert.Equal([2, 3], look.Select(static look => look.GetNVisualID(0)));
        Assert.Equal((13, true, true), (look[1].nVisualIDCount, look[1].HasNHairColor, look[1].HasNEquipColor));

        Order(TakeOff, better);
        // Place 1 has been free since the first sword was put on, so the better one lands there
        // and not in 2.
        Assert.Equal((attack, 1), (fighter.Atbs[Atb.Attack], (int)Goods.Find(better)!.Place));
        Assert.Equal(0, bea.Take<GC_Change_Equip>(MessageID.PACKET_GC_CHANGE_EQUIP).Single().GetNVisualID(0));
    }

    /// <summary>Combat power is also updated during a fight.</summary>
    [Fact]
    public void Combat_power_changes_at_once_but_not_with_temporary_buffs()
    {
        uint sword = arena.Server.Give("ada", Bazaar.GoodSword), gem = arena.Server.Give("ada", Bazaar.Gem);
        var fighter = arena.FighterOf("ada");
        // Moves the time of the last fight ahead of the clock, so the fighter counts as fighting
        // during the following steps. The first report is the starting power of 80.
        Assert.Equal([80], Told(() => fighter.FoughtAt = arena.Battle.Now + 1000));
        Assert.Equal([130], Told(() => Order(Wear, sword)));
        // The power rises by 50 for the sword and then by 8 for the gem: 80, 130, 138.
        Assert.Equal([138], Told(() => Order(SetGem, gem, 450)));
        Assert.Empty(Told(() => arena.Battle.Give(fighter, Bazaar.Fury, fighter)));
        Assert.Equal([146], Told(() => arena.Server.Players[0].Gain(100)));
        // Only the sword's 50 points go: 146 - 50 = 96. The gem's 8 points remain although no
        // sword is worn.
        Assert.Equal([96], Told(() => Order(TakeOff, sword)));
        Assert.Empty(Told(() => arena.Battle.EndBuffs(fighter, static _ => true, BuffEnd.Ended)));
        // The stored character must hold the value that was last told to the client.
        Assert.Equal(96, arena.Server.Accounts.Find("ada")!.Characters[0].Strength);

        // Applies a change, lets the server run and returns the power values reported since the
        // last call. An empty result means that the client was told nothing.
        int[] Told(Action change)
        {
            const int power = 22;
            change();
            arena.Pass(1);
            // The value is split over entries 1 and 3, the latter counting 256 each: 44 and 1
            // would make 300. Entry 0 tells which flag the list is about.
            return [.. ada.Take<GC_CharFlagChange_Big>(MessageID.PACKET_GC_CHARFLAGCHANGE_BIG).Select(static message => message.nFlagArrayList)
                .Where(static flags => flags[0] == power).Select(static flags => flags[1] + (flags[3] << 8))];
        }
    }

    [Fact]
    public void Stacks_can_be_split_and_combined()
    {
        var herbs = arena.Server.Give("ada", Bazaar.Herb, 8);
        // For the bag, the first number is the target place and the second the count, so 3 of 8
        // herbs move to place 20 and 5 stay.
        Order(ToBag, herbs, first: 20, second: 3);
        Assert.Equal([(1, 5), (20, 3)], Lies());
        Order(ToWarehouse, herbs, first: 2, second: 4);
        // The four herbs arrive in 301, so the first number is not the resulting place here,
        // unlike in a move to the bag.
        Assert.Equal([(1, 1), (20, 3), (301, 4)], Lies());
        arena.Server.Give("ada", Bazaar.Sword);
        // An ID of 0 tidies the bag: the sword moves to place 1 and the heaps of 1 and 3 herbs
        // become one of 4 in place 2. The warehouse stays as it is.
        Order(ToBag, 0);
        Assert.Equal([(1, 1), (2, 4), (301, 4)], Lies());
        // Without a place and a count, the whole heap moves and joins the herbs in the bag: 4 + 4
        // = 8.
        Order(ToBag, (uint)Goods.At(301)!.Id);
        Assert.Equal([(1, 1), (2, 8)], Lies());

        IEnumerable<(int, int)> Lies() => Goods.Items.OrderBy(static item => item.Place).Select(static item => ((int)item.Place, item.Count));
    }

    [Fact]
    public void A_potion_heals_wounded_players_and_then_has_a_cooldown()
    {
        var drinks = arena.Server.Give("ada", Bazaar.HealthDrink, 3);
        var fighter = arena.FighterOf("ada");
        arena.Server.Accounts.Find("ada")!.Characters[0].DrinkHealth = 0; // Prevents automatic drinking.
        // At full health the drink is refused and must not be used up.
        Assert.Equal((1u, 0u), Order(Use, drinks, 1));
        fighter[Atb.Health] = 100;
        // Asks for two drinks, but only one is consumed: the count falls from 3 to 2 and health
        // rises once, from 100 to 220.
        Assert.Equal((0u, 0u), Order(Use, drinks, 2));
        Assert.Equal((220, 2), (fighter.Atbs[Atb.Health], Goods.Count(Bazaar.HealthDrink)));
        Assert.Equal(10u, ada.Take<GC_UpdateItemCD>(MessageID.PACKET_GC_UPDATEITEMCD).Single().GetList(0).Cd_time);
        // Refused because of the cooldown. The same request succeeds after ten more seconds, so
        // health was not the obstacle.
        Assert.Equal((1u, 0u), Order(Use, drinks, 1));
        arena.Server.Step(10);
        Assert.Equal((0u, 0u), Order(Use, drinks, 1));
    }

    [Fact]
    public void Enhancing_costs_money_and_materials_and_raises_attributes()
    {
        var sword = arena.Server.Give("ada", Bazaar.Sword);
        Order(Wear, sword);
        var attack = arena.FighterOf("ada").Atbs[Atb.Attack];
        Assert.Equal((1u, (uint)Outcome.LacksMaterial), Order(Strengthen, sword));
        arena.Server.Give("ada", Bazaar.Ore, 6);
        // The ore is there now but the money is not, and the reason is the same as for missing
        // ore.
        Assert.Equal((1u, (uint)Outcome.LacksMaterial), Order(Strengthen, sword));
        Goods.Earn(35);
        Order(Strengthen, sword);
        Order(Strengthen, sword);
        // Two steps together cost 30 of 35 coins and 5 of 6 pieces of ore.
        Assert.Equal((2, 1, 5L), (Goods.Find(sword)!.Strength, Goods.Count(Bazaar.Ore), Goods.Money));
        Assert.Equal(attack + 10, arena.FighterOf("ada").Atbs[Atb.Attack]);
        Assert.Equal((1u, (uint)Outcome.IsStrongest), Order(Strengthen, sword));
        // Several messages mention the sword, and only the last describes its final state. Its
        // trait value of 10 equals the attack gained.
        var told = ada.Take<GC_Item_Changed>(MessageID.PACKET_GC_ITEM_CHANGED).Last(change => change.WID == sword);
        Assert.Equal((2u, 10u, 50u), (told.WNewReinforceLevel, told.GetANewTrait(0).WExtData, told.UCombatStrength));
    }

    [Fact]
    public void Refining_uses_up_the_offered_items()
    {
        uint sword = arena.Server.Give("ada", Bazaar.Sword), other = arena.Server.Give("ada", Bazaar.Sword), essence = arena.Server.Give("ada", Bazaar.Essence, 5);
        // The sword cannot be refined with itself, and the next request shows that one heap cannot
        // be offered twice. Both must leave the goods untouched, as the counts below confirm.
        Assert.Equal((1u, (uint)Outcome.LacksEssence), Order(Refine, sword, 0, 0, sword));
        Assert.Equal((1u, (uint)Outcome.LacksEssence), Order(Refine, sword, 0, 0, essence, essence));
        Assert.Equal((0u, 0u), Order(Refine, sword, 0, 0, essence, other));
        // One essence is taken from the heap of 5, and the other sword is used up. Together they
        // yield 90, which is not enough for the next level.
        Assert.Equal((0, 90, 4, 1), (Goods.Find(sword)!.Fineness, Goods.Find(sword)!.Essence, Goods.Count(Bazaar.Essence), Goods.Count(Bazaar.Sword)));
        // One essence adds 60, from 90 to 150, which reaches level 1. The other sword therefore
        // gave 30 before.
        Order(Refine, sword, 0, 0, essence);
        Assert.Equal((1, 150), (Goods.Find(sword)!.Fineness, Goods.Find(sword)!.Essence));
    }

    [Fact]
    public void A_socket_takes_only_one_gem_from_a_stack()
    {
        var gems = arena.Server.Give("ada", Bazaar.Gem, 3);
        var attack = arena.FighterOf("ada").Atbs[Atb.Attack];
        Order(SetGem, gems, 450);
        // The socket is already filled, so its gem returns to the bag while another goes in, and
        // the number in the bag stays at 2.
        Order(SetGem, gems, 450);
        Order(SetGem, gems, 451);
        // Gems in sockets are not counted with those in the bag. Two sockets with 4 attack each
        // give 8.
        Assert.Equal((1, attack + 8), (Goods.Count(Bazaar.Gem), arena.FighterOf("ada").Atbs[Atb.Attack]));
        // A gem in a socket is an item of its own, so its ID has to be looked up by place.
        Order(TakeGemOut, Goods.At(450)!.Id);
        Assert.Equal((2, attack + 4), (Goods.Count(Bazaar.Gem), arena.FighterOf("ada").Atbs[Atb.Attack]));
    }

    [Fact]
    public void Buying_and_selling_change_the_money()
    {
        var herbs = arena.Server.Give("ada", Bazaar.Herb, 10);
        Order(Sell, herbs, 7);
        ada.Buy(1, 4);
        ada.Buy(1, 2); // Costs more than the remaining money.
        arena.Pass(1);
        Assert.Equal((5L, 3, 4), (Goods.Money, Goods.Count(Bazaar.Herb), Goods.Count(Bazaar.HealthDrink)));
        // Attribute type 1 carries the money here. It changes with each sale and purchase, so only
        // the last message must match.
        Assert.Equal(5, ada.Take<GC_CharBigAtbChange>(MessageID.PACKET_GC_CHARBIGATBCHANGE).Last(static change => change.NAtbType == 1).NAtbValue);
    }

    [Fact]
    public void An_outfit_changes_colour_and_a_partner_can_be_summoned()
    {
        var bea = arena.Enter("bea");
        uint dress = arena.Server.Give("ada", Bazaar.Dress), whistle = arena.Server.Give("ada", Bazaar.Whistle);
        // The three uses walk through the dress's states: first colours, second colours, taken
        // off.
        for (var i = 0; i < 3; i++)
            Order(Use, dress, 1);
        Assert.Equal([(9, 1001u, 1002u), (9, 2001, 2002), (0, 0, 0)],
            bea.Take<GC_Change_Equip>(MessageID.PACKET_GC_CHANGE_EQUIP).Select(static look => (look.GetNVisualID(5), look.NEquipColor, look.NHairColor)));
        Order(Use, whistle, 1);
        // This player enters after the summoning and must still learn of the partner, who is
        // linked to Ada's figure.
        var late = arena.Enter("cyd").Take<GC_Partner>(MessageID.PACKET_GC_PARTNER).Single();
        Assert.Equal((3u, 3u, arena.FighterOf("ada").Figure.Id, 1u), (late.ReqType, late.NPartnerID, late.NData1, late.NData2));
        // Using the whistle again sends the partner away, which the others see as 0.
        Order(Use, whistle, 1);
        Assert.Equal([1u, 0u], bea.Take<GC_Partner>(MessageID.PACKET_GC_PARTNER).Select(static report => report.NData2));

        // Scripts send these requests. The player does not own the second partner.
        const uint summon = 3;
        foreach (var partner in (uint[])[3, 4])
            ada.Send(new CG_Partner { ReqType = summon, NPartnerID = partner }, MessageID.PACKET_CG_PARTNER, fromScript: true);
        arena.Pass(1);
        // Only partner 3, which the whistle brought, appears to others. The request for 4 results
        // in nothing but a notice to Ada.
        Assert.Equal(1u, bea.Take<GC_Partner>(MessageID.PACKET_GC_PARTNER).Single().NData2);
        Assert.Equal([(int)Notice.CannotYet], Notices());
    }

    IEnumerable<int> Notices() => ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Select(static notice => notice.NNoticeID);

    [Fact]
    public void Items_can_be_combined_into_a_better_one_for_a_price()
    {
        arena.Server.Give("ada", Bazaar.Gem, 5);
        Combine();
        Goods.Earn(25);
        Combine();
        Combine();
        // Only the second attempt succeeds, for 3 gems and 10 coins. The first has gems but no
        // money (3), and the last has 15 coins but only 2 gems (2).
        Assert.Equal((15L, 2, 1), (Goods.Money, Goods.Count(Bazaar.Gem), Goods.Count(Bazaar.GoodSword)));
        Assert.Equal([3, 1, 2], ada.Take<GC_ItemCombine>(MessageID.PACKET_GC_ITEMCOMBINE, route: 0xFC).Select(static answer => answer.CombineResult));

        void Combine()
        {
            ada.Send(new CG_ItemCombine { CombineID = 1 }, MessageID.PACKET_CG_ITEMCOMBINE, fromScript: true);
            arena.Pass(1);
        }
    }

    [Fact]
    public void Players_are_told_when_they_lack_space_or_money()
    {
        var sword = arena.Server.Give("ada", Bazaar.Sword);
        Order(Wear, sword);
        ada.Buy(1, 1);
        arena.Pass(1);
        // The worn sword takes up no bag place, so this many robes fill the bag completely.
        arena.Server.Give("ada", Bazaar.Robe, Storage.Bag.Size);
        // Ada still has no money, yet the notice is about room, so a full bag is reported before
        // the price.
        ada.Buy(1, 1);
        arena.Pass(1);
        // Clears waiting answers, because Order accepts only a single one.
        ada.Take<GC_Item_Operate_Rst>(MessageID.PACKET_GC_ITEM_OPERATE_RST);
        Order(TakeOff, sword);
        const uint inherit = 9;
        Order(inherit, sword);
        ada.Send(new CG_ExtendItemSlot { DestBagType = 1 }, MessageID.PACKET_CG_EXTENDITEMSLOT, fromScript: true);
        arena.Pass(1);
        Assert.Equal([(int)Notice.TooExpensive, (int)Notice.NoRoom, (int)Notice.NoRoom, (int)Notice.CannotYet, (int)Notice.LargestBag], Notices());
    }

    /// <summary>Ada has 5 herbs (1), an equipped sword (2), a robe (3), swords that she cannot use (4 and 5), a dress (6) and 100 coins.</summary>
    [Theory]
    [InlineData(Use, 1u, 1u)] // Cannot be used.
    [InlineData(Use, 77u, 1u)]
    [InlineData(Wear, 1u, 0u)]
    [InlineData(Wear, 2u, 0u)]
    [InlineData(Wear, 4u, 0u)]
    [InlineData(Wear, 5u, 0u)]
    [InlineData(Wear, 65_539u, 0u)] // If only 16 bits of the ID were compared, this would be the robe.
    [InlineData(TakeOff, 3u, 0u)]
    [InlineData(Sell, 1u, 0u)]
    [InlineData(Sell, 1u, 6u)]
    [InlineData(Sell, 1u, uint.MaxValue)]
    [InlineData(Sell, 2u, 1u)]
    [InlineData(Sell, 6u, 1u)]
    [InlineData(Strengthen, 1u, 0u)]
    [InlineData(Refine, 2u, 0u)]
    [InlineData(SetGem, 1u, 450u)]
    [InlineData(TakeGemOut, 1u, 0u)]
    [InlineData(ToWarehouse, 2u, 0u)]
    [InlineData(ToWarehouse, 4u, 0u)] // Cannot be stored.
    [InlineData(ToBag, 1u, 0u)]
    [InlineData(ToBag, 1u, 551u)]
    [InlineData(ToBag, 1u, 1u)]
    [InlineData(ToBag, 1u, 20u, 6u)]
    [InlineData(ToBag, 1u, 2u, 2u)] // The slot already holds another item.
    [InlineData(0u, 1u, 1u)]
    [InlineData(uint.MaxValue, 1u, 1u)]
    public void Impossible_item_requests_are_refused_and_cost_nothing(uint request, uint id, uint first, uint second = 0)
    {
        // IDs are handed out in the order of giving, and the test data depends on it. Once the
        // sword is worn, place 2 is free for the robe, which the case of moving a herb to place 2
        // needs.
        arena.Server.Give("ada", Bazaar.Herb, 5);
        Order(Wear, arena.Server.Give("ada", Bazaar.Sword));
        foreach (var kind in (int[])[Bazaar.Robe, Bazaar.ForeignSword, Bazaar.MasterSword, Bazaar.Dress])
            arena.Server.Give("ada", kind);
        Goods.Earn(100);
        var before = Describe();
        Assert.Equal(1u, Order(request, id, first, second).Result);
        // A refusal alone is not enough: money, places, counts and bindings must be the same as
        // before.
        Assert.Equal(before, Describe());
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, -1)]
    [InlineData(1, 11)]
    [InlineData(2, 20)] // The price does not fit in 32 bits.
    [InlineData(9, 1)]
    public void Invalid_quantities_cannot_be_bought(int offer, int count)
    {
        // With a billion coins, the first cases cannot fail for lack of money. In the case with
        // the huge price, a total cut to 32 bits could look affordable.
        Goods.Earn(1_000_000_000);
        var before = Describe();
        ada.Buy(offer, count);
        arena.Pass(1);
        Assert.Equal(before, Describe());
    }

    /// <summary>
    /// Puts money and items into one text, so that a single comparison covers them and a failure
    /// shows the difference.
    /// </summary>
    string Describe() => $"{Goods.Money}: {string.Join(", ", Goods.Items.Select(static item => $"{item.Id} {item.Kind} {item.Place} {item.Count} {item.Binding}"))}";
}
