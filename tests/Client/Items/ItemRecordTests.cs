/*
 * Checks the item record and its static lookups against a few small tables that the fixture
 * receives as JSON. xUnit creates a new instance of the class for each test case, so a fixture is
 * built before the case and disposed after it. Lookups by model ID read these tables, while the
 * tests of flags and sorting work only with values set on the record itself. The expected numbers
 * can be recalculated from the rows below, so a changed row usually needs changed expectations.
 */
using static GlobalDefine;

public sealed class ItemRecordTests : IDisposable
{
    /// <summary>
    /// Sword has a full row, Ring a SellValue of -1, and Bare a type without an equipment slot.
    /// </summary>
    const uint Sword = 150, Ring = 850, Bare = 950;

    /// <summary>
    /// Several entries exist to be left out. The ConverRatio of 9 has no IsEquipCount, so counting
    /// it would raise each combat power below. Attribute 0 in Basis must not become a trait, and
    /// the random pool lists three attributes but has a TraitPoolNum of 2.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["ItemBase"] = """
            [{ "Id": 150, "Name": "Sword", "Type": 150, "Quality": 5, "Level": 3, "Basis": [5, 0, 7, 8], "Initial": [100, 50, 30, 9], "Total": [40, 0, 0],
               "Refine": [6], "Refineinitial": [10], "Refinetotal": [25], "RefineExp": 7, "MinRandNum": 1 },
             { "Id": 850, "Type": 850, "SellValue": -1 }, { "Id": 950, "Type": 950 }, { "Id": 200, "Type": 200 }]
            """,
        ["CombatStrength"] = """
            [{ "Id": 1, "AtbId": 5, "ConverRatio": 9 }, { "Id": 2, "AtbId": 5, "IsEquipCount": 1, "ConverRatio": 1.5 },
             { "Id": 3, "AtbId": 6, "IsEquipCount": 1, "ConverRatio": 0.33 }]
            """,
        ["ItemReinfoce"] = """[{ "Id": 1, "Percentage": 0.5 }, { "Id": 2, "Percentage": 1.25 }]""",
        ["ItemRefine"] = """[{ "Id": 1, "Percentage": 0.1, "Materials1": 10 }, { "Id": 2, "Percentage": 0.5, "Materials1": 20 }]""",
        ["ItemRandomTrait"] = """[{ "Id": 1, "TraitPoolNum": 2, "Attr": [5, 6, 7], "Min": [1, 2, 3], "Max": [10, 20, 30], "IsCent": [false, true, true] }]""",
    });

    public void Dispose() => game.Dispose();

    [Fact]
    public void Values_outside_an_items_lists_are_ignored()
    {
        // If index 64 were stored, reading 61 to 64 would return 1 << 24 instead of 0. Lengths of
        // 5 and -1 also give 0, and int.MaxValue covers an overflow when the length is added to
        // the start.
        var item = new SItemUnitClient();
        item.SetFlag(64, 1);
        item.SetGemData(32, 1);
        item.SetFuShiData(6, 1, 1);
        Assert.False(item.isHasGem() || item.isHasFuShi());
        item.SetFlag(11, 1);
        Assert.Equal((1, 0, 0, 0, 0), (item.GetFlags(11, 4), item.GetFlags(61, 4), item.GetFlags(0, 5), item.GetFlags(0, -1), item.GetFlags(int.MaxValue, 4)));
        // Four flags form one int with the lowest index as the lowest byte. Index 14 is the top
        // byte of 11 to 14, so 128 sets the sign bit, and the 1 from index 11 is added.
        item.SetFlag(14, 128);
        Assert.Equal(int.MinValue + 1, item.GetFlags(ItemFlag.Quenching, 4));
        // The server may send a trait count that exceeds the actual number.
        item.TraitNum = 200;
        // Index 24 is below the TraitNum of 200, so a check against TraitNum alone would not
        // reject it.
        Assert.Null(item.GetTrait(1, 5));
        Assert.Null(item.GetTrait(24));
        Assert.Equal(0u, SItemUnitClient.CalcCombatPower(item));
    }

    [Fact]
    public void Items_are_sorted_by_type_model_and_binding()
    {
        static SItemUnitClient Item(ushort type, uint model = 1, byte bind = 1, ushort id = 0) => new() { Type = type, ModelID = model, BindType = bind, ID = id };
        List<SItemUnitClient> items = [Item(1203), Item(101, 2), Item(101, 1, 3), Item(101, 1, 1, 9), Item(101, 1, 1, 5), Item(101, 1, 2), Item(1001)];
        // Types do not follow their numbers: 1203 comes before 101, and 101 before 1001. Within a
        // type the model decides, then the binding in the order 2, 1, 3, and finally the ID. The
        // array must be filled before the list is reversed, because it picks the items by index.
        SItemUnitClient[] ordered = [items[0], items[5], items[4], items[3], items[2], items[1], items[6]];
        items.Reverse();
        items.Sort();
        Assert.Equal(ordered, items);
        // Items that differ only in their ID return the difference, here 5 - 9.
        Assert.Equal(-4, Item(101, id: 5).CompareTo(Item(101, id: 9)));
        Assert.Throws<ArgumentException>(() => items[0].CompareTo(null));
    }

    /// <summary>
    /// 65535 means that there is no slot, both for a type that cannot be worn and for model 1,
    /// which has no row.
    /// </summary>
    [Theory]
    [InlineData(Sword, 551)]
    [InlineData(Ring, 554)]
    [InlineData(Bare, 65535)]
    [InlineData(200u, 65535)]
    [InlineData(1u, 65535)]
    public void Each_kind_of_equipment_has_its_slot(uint model, ushort pos) => Assert.Equal(pos, SItemUnitClient.GetFitEquipPos(model));

    /// <summary>
    /// Slots count from 551, with four gem places, one zhuan place and six rune places each. Slot
    /// 558 is seven further: 450 + 7 * 4 = 478, 482 + 7 = 489 and 1161 + 7 * 6 = 1203. Slot 559 is
    /// past the last one and gives 0.
    /// </summary>
    [Theory]
    [InlineData(558, 478, 489, 1203)]
    [InlineData(551, 450, 482, 1161)]
    [InlineData(559, 0, 0, 0)]
    public void Each_slot_has_its_own_places_for_gems_and_runes(ushort slot, int gems, int zhuan, int runes) =>
        Assert.Equal((gems, zhuan, runes), (SItemUnitClient.GetGemItemBeginPosOfCurEquipPos(slot, false),
            SItemUnitClient.GetGemItemBeginPosOfCurEquipPos(slot, true), SItemUnitClient.GetQiHunBeginPosByCurEquipPos(slot)));

    [Fact]
    public void Only_active_traits_add_combat_power()
    {
        // The third trait lies within TraitNum but has no TraitDesc, so its 1000 must not count.
        // The rest gives (100 + 20) * 1.5 + 10 * 0.33 = 183.3, or 153.3 without ExtData, and the
        // fraction is dropped.
        var item = new SItemUnitClient { TraitNum = 3 };
        (item.GetTrait(0)!.AtbType, item.GetTrait(0)!.Data, item.GetTrait(0)!.ExtData, item.GetTrait(0)!.TraitDesc) = (5, 100, 20, 2);
        (item.GetTrait(1)!.AtbType, item.GetTrait(1)!.Data, item.GetTrait(1)!.TraitDesc) = (6, 10, 3);
        (item.GetTrait(2)!.AtbType, item.GetTrait(2)!.Data) = (5, 1000);
        Assert.Equal((183u, 153u), (SItemUnitClient.CalcCombatPower(item), SItemUnitClient.CalcCombatPowerIgnoreExtData(item)));
    }

    [Fact]
    public void A_new_item_gets_the_values_of_its_table_row()
    {
        // The three traits are 5 and 7 from Basis and 6 from Refine. Trait 7 has no CombatStrength
        // row, so the power is 100 * 1.5 + 10 * 0.33, cut to 153.
        var sword = SItemUnitClient.GetSItemDataByModelID(Sword)!;
        Assert.Equal((3, 100u, 30u, 10u), (sword.TraitNum, sword.GetTraitData(1, 5), sword.GetTraitData(1, 7), sword.GetTraitData(2, 6)));
        Assert.Equal((150, 3, 153u, 0), (sword.Type, sword.NeedLevel, sword.CombatPower, sword.Pos));
        Assert.Null(SItemUnitClient.GetSItemDataByModelID(7));
    }

    [Fact]
    public void Upgrade_values_come_from_the_next_level_or_from_the_last_one()
    {
        // Reinforcing goes from level 0 to 1 and adds 40 * 0.5 = 20. Refining goes from 1 to 2 and
        // adds 25 * 0.5 = 12.5, cut to 12. Attribute 5 is not in Refine and gets 0.
        var sword = new SItemUnitClient { ModelID = Sword, RefineExp = 15, RefineLevel = 1 };
        Assert.Equal((20, 12, 0), (sword.GetReinforceNextLevlAddValue(5), sword.GetRefineNextLevelAddValue(6), sword.GetRefineNextLevelAddValue(5)));
        // There is no level 3, so the row of level 2 applies: 40 * 1.25 = 50.
        sword.ReinforceLevel = 2;
        Assert.Equal(50, sword.GetReinforceNextLevlAddValue(5));
        // Level 1 has used up 10 materials. The total is the item's own 15 plus the 7 of its row,
        // and 15 - 10 = 5 is left.
        Assert.Equal((10, 22, 5), (sword.GetEquipRefineActualExp(), sword.GetEquipRefineTotalExp(), sword.GetCurLevelLeftRefineExp()));
        // The sum must stop at the last row, 10 + 20 = 30. A ushort counter running up to and
        // including this level would never end.
        sword.RefineLevel = ushort.MaxValue;
        Assert.Equal(30, sword.GetEquipRefineActualExp());
    }

    [Fact]
    public void Random_trait_values_come_from_the_pool_of_the_model()
    {
        // MinRandNum of the sword names pool 1, where attribute 6 is second, so its limits and its
        // share flag are the second entries of their lists.
        SItemUnitClient.GetItemRadomTraitValue(Sword, 6, out var least, out var most);
        SItemUnitClient.GetItemRadomTraitIsPercentage(Sword, 6, out var isShare);
        Assert.Equal((2u, 20u, true), (least, most, isShare));
        // The pool only uses its first two entries, so the trait in the third one has no values.
        SItemUnitClient.GetItemRadomTraitValue(Sword, 7, out least, out most);
        Assert.Equal((0u, 0u), (least, most));
    }

    /// <summary>
    /// Only a number between "[Q:" and the next "]" is replaced by a colour. In "[Q:[-]" that
    /// bracket belongs to "[-]", which leaves "[-" as the number, so the text stays as it is.
    /// </summary>
    [Theory]
    [InlineData("[Q:5]Sword[-]", "[F89214]Sword[-]", true)]
    [InlineData("[Q:7]Gold[-]", "[FFFF00]Gold[-]", true)]
    [InlineData("[Q:x]text[-]", "[Q:x]text[-]", false)]
    [InlineData("[Q:3text", "[Q:3text", false)]
    [InlineData("[Q:[-]", "[Q:[-]", false)]
    [InlineData("plain", "plain", false)]
    public void A_notice_can_start_with_a_quality_tag(string text, string shown, bool isSpecial) =>
        Assert.Equal((shown, isSpecial), (SItemUnitClient.ParseNotice(text, out var special), special));

    [Fact]
    public void Item_names_have_the_colour_of_their_quality()
    {
        Assert.Equal(("[F89214]", "[ffffff]", "Sword", ""), (SItemUnitClient.GetItemTextColorByModelID(150), SItemUnitClient.GetItemTextColorByModelID(1),
            SItemUnitClient.GetItemName(150), SItemUnitClient.GetItemName(1)));
        // A quality without a frame of its own, such as 8 or -1, falls back to the first one.
        Assert.Equal(("Common_icon_02_05", "Common_icon_02_01", "Common_icon_02_01"),
            (SItemUnitClient.GetBoarderSpriteName(5), SItemUnitClient.GetBoarderSpriteName(8), SItemUnitClient.GetBoarderSpriteName(-1)));
        // The sword's row has no SellValue and still allows selling; -1 or a missing row forbids
        // it.
        Assert.Equal((true, false, false), (SItemUnitClient.IsItemCanSell(Sword), SItemUnitClient.IsItemCanSell(Ring), SItemUnitClient.IsItemCanSell(1)));
    }
}
