/*
 * Checks item cells and the grids, equipment panel, bag and shop rows that show items, all without
 * a display. The test framework creates the class anew for each test, so each has its own world
 * with the small tables below and a player of profession 2, level 5 and sex 2. Tests put items
 * into the player's data with Own and build the widgets by hand with Part and CellTemplate. A cell
 * gets its item from SetData, and its widgets follow with UpdateCell; grids do the same for their
 * cells when they are refreshed.
 */
using ClientTests.Net;
using Connection;
using Engine;
using WidgetKit;
using static GlobalDefine;

public sealed class ItemCellTests : IDisposable
{
    /// <summary>
    /// The rows fit the player set up below. Item 850 is limited to combination 1, professions 2
    /// and 3, so profession 2 can use it. Item 851 is limited to combination 2, profession 4, so it
    /// cannot be used. Item 5 has one icon for each sex. Attribute 5 counts towards strength with
    /// ratio 1, so the power given to Own is the value compared.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null,
        ("ItemBase", """
            [{ "Id": 5, "Type": 1402, "Quality": 2, "ChartletPath": [1, 2], "CdType": 3, "CDTime": 10 }, { "Id": 6, "Type": 1402, "ChartletPath": [1], "SellValue": 3000000 },
             { "Id": 850, "Type": 850, "RoleLimit": 1 }, { "Id": 851, "Type": 851, "RoleLimit": 2 }, { "Id": 901, "Type": 1001, "GemLv": 2 }, { "Id": 902, "Type": 1021, "GemLv": 5 }]
            """),
        ("ItemIcon", """[{ "IconId": 1, "IconName": "his" }, { "IconId": 2, "IconName": "hers" }]"""),
        ("PlayerCombination", """[{ "Id": 1, "Combination": "2*3" }, { "Id": 2, "Combination": "4" }]"""),
        ("CombatStrength", """[{ "Id": 1, "AtbId": 5, "IsEquipCount": 1, "ConverRatio": 1 }]""")).Open();

    public ItemCellTests()
    {
        VillageWorld.CreateSelf();
        Data.SetAtb((int)CharAtb.ChgAtb_Profesion, 2, 0);
        Data.SetAtb((int)CharAtb.ChgAtb_Level, 5, 0);
        Data.SetAtb((int)CharAtb.ChgAtb_Sex, 2, 0);
    }

    public void Dispose() => world.Dispose();

    static ClientCI Data => ClientCI.GetClientCI()!;

    /// <summary>
    /// Adds an item to the player's data and then moves it to its position. The power becomes the
    /// value of its only trait, which has the attribute listed in CombatStrength.
    /// </summary>
    static SItemUnitClient Own(ushort id, ushort pos, uint model, ushort type, ushort count = 1, uint power = 0, ushort level = 0)
    {
        var item = new SItemUnitClient { ID = id, ModelID = model, Type = type, Num = count, NeedLevel = level, TraitNum = 1 };
        (item.GetTrait(0)!.AtbType, item.GetTrait(0)!.Data, item.GetTrait(0)!.TraitDesc) = (5, power, 2);
        Data.AddItem(item);
        Data.ChangeItemPos(item, pos);
        return item;
    }

    /// <summary>
    /// Each widget gets a child object of its own, so a cell can hide one without hiding the
    /// others.
    /// </summary>
    static T Part<T>(SceneObject below) where T : Component, new()
    {
        var part = new SceneObject(typeof(T).Name);
        part.Transform.SetParent(below.Transform, false);
        return part.Add<T>();
    }

    static SceneObject CellTemplate()
    {
        var root = new SceneObject("cell");
        var cell = root.Add<ItemCell>();
        (cell.itemNum, cell.posName) = (Part<Label>(root), Part<Label>(root));
        (cell.ItemIcon, cell.bgSprite, cell.borderSprite, cell.fillterSprite) = (Part<Sprite>(root), Part<Sprite>(root), Part<Sprite>(root), Part<Sprite>(root));
        (cell.selectedSprite, cell.bindIcon, cell.powerArrowSprite, cell.canNotEquipSprite, cell.cdPic) =
            (Part<Sprite>(root), Part<Sprite>(root), Part<Sprite>(root), Part<Sprite>(root), Part<Sprite>(root));
        return root;
    }

    [Fact]
    public void A_cell_shows_its_item_and_amount()
    {
        var cell = CellTemplate().Get<ItemCell>()!;
        var potion = Own(1, 3, 5, 1402, 2);
        potion.BindType = (byte)ItemBindType.Bind;
        Assert.True(cell.SetData(potion));
        Assert.False(cell.SetData(potion));
        cell.UpdateCell();
        Assert.Equal(("2", "hers", "Common_icon_02_02", true), (cell.itemNum.Text, cell.ItemIcon.SpriteName, cell.borderSprite.SpriteName, cell.bindIcon!.Object.Active));
        // The owner's sex goes before the player's: 1 picks the first icon although the player's
        // is 2. A single item shows no number.
        potion.OwnerSex = 1;
        potion.Num = 1;
        cell.UpdateCell();
        Assert.Equal(("", "his"), (cell.itemNum.Text, cell.ItemIcon.SpriteName));
        cell.SetLocked(true);
        // The lock belongs to the cell and not to the item, so it stays when the cell is emptied.
        cell.SetData(null);
        cell.UpdateCell();
        Assert.Equal((false, true, true), (cell.ItemIcon.Object.Active, cell.posName.Object.Active, cell.IsLocked()));
    }

    // The model, required level and power of the item, whether it is marked as unusable, and the arrow for the comparison with the equipped item.
    [Theory]
    [InlineData(850u, 1, 20u, false, "Common_icon_09")]
    [InlineData(850u, 1, 10u, false, "")]
    [InlineData(850u, 1, 5u, false, "Common_icon_08")]
    [InlineData(850u, 6, 20u, true, "Common_icon_09")]
    [InlineData(851u, 1, 20u, true, "")]
    public void Equipment_is_compared_with_the_equipped_item(uint model, ushort level, uint power, bool isForbidden, string arrow)
    {
        // The equipped ring has power 10, so 20 and 5 give different arrows and 10 gives none.
        // Level 6 is above the player's 5, which forbids the item but keeps its arrow. The item
        // for profession 4 is forbidden and has no arrow.
        Own(1, ItemPos_EquipRing, 850, 850, power: 10);
        var cell = CellTemplate().Get<ItemCell>()!;
        cell.SetData(Own(2, 4, model, (ushort)model, power: power, level: level));
        cell.UpdateCell();
        // A hidden arrow counts as an empty name, whatever sprite it still holds.
        Assert.Equal((isForbidden, arrow), (cell.canNotEquipSprite!.Object.Active, cell.powerArrowSprite!.Object.Active ? cell.powerArrowSprite.SpriteName : ""));
    }

    [Fact]
    public void A_cooldown_covers_the_cell()
    {
        var cell = CellTemplate().Get<ItemCell>()!;
        cell.SetData(Own(1, 3, 5, 1402));
        // Cooldowns are kept by type, not by item. Item 5 has type 3 with a duration of 10, so 4
        // remaining fills 0.4 of the picture.
        Data.SetItemCD(3, 4f);
        cell.UpdateCDPic(5);
        Assert.Equal((true, 0.4f), (cell.cdPic!.Object.Active, cell.cdPic.FillAmount));
        // If the table contains no duration, the cell is fully covered during the cooldown.
        Data.SetItemCD(0, 4f);
        // Item 6 names no cooldown type and therefore uses type 0.
        cell.UpdateCDPic(6);
        Assert.Equal(1f, cell.cdPic.FillAmount);
        Data.SetItemCD(0, 0f);
        cell.UpdateCDPic(6);
        Assert.False(cell.cdPic.Object.Active);
    }

    [Theory]
    [InlineData(Movement.Horizontal, -1, 3)]
    [InlineData(Movement.Horizontal, 4, 0)]
    [InlineData(Movement.Horizontal, 5, 1)]
    [InlineData(Movement.Vertical, -1, 1)]
    [InlineData(Movement.Vertical, 1, 3)]
    [InlineData(Movement.Vertical, 0, 0)]
    public void Page_numbers_wrap_around(Movement movement, int real, int page)
    {
        var grid = new SceneObject("grid").Add<ItemCellGridManager>();
        // Before Init there are no pages to wrap around, and the result is 0.
        Assert.Equal(0, grid.RealIndexToLogicIndex(7));
        grid.ScrollView = new SceneObject("area").Add<ScrollArea>();
        grid.ScrollView.Movement = movement;
        // 100 places with 25 on a page make 4 pages. Horizontal indexes count up, so 5 becomes
        // page 1 and -1 page 3. Vertical ones count down, so -1 is page 1 and 1 wraps to page 3.
        grid.Init(100, 25, 1);
        Assert.Equal(page, grid.RealIndexToLogicIndex(real));
    }

    // The last grid has only one page, so it cannot be swiped.
    [Theory]
    [InlineData(Movement.Horizontal, 100, 0, 3)]
    [InlineData(Movement.Vertical, 100, -3, 0)]
    [InlineData(Movement.Horizontal, 25, 0, 0)]
    public void Players_can_swipe_from_the_first_page_to_the_last(Movement movement, int places, int lowest, int highest)
    {
        var root = new SceneObject("grid");
        var grid = root.Add<ItemCellGridManager>();
        (grid.ScrollView, grid.WrapContent) = (new SceneObject("area").Add<ScrollArea>(), Part<WrapList>(root));
        grid.ScrollView.Movement = movement;
        // Init writes the limits into the wrap list, which must be linked before. Four pages give
        // 0 to 3 when horizontal, but -3 to 0 when vertical, where later pages have lower indexes.
        grid.Init(places, 25, 1);
        Assert.Equal((lowest, highest, false), (grid.WrapContent.LowestIndex, grid.WrapContent.HighestIndex, grid.WrapContent.IsEndless));
    }

    [Fact]
    public void Equipped_items_are_in_their_slots_and_extra_cells_look_like_the_template()
    {
        var root = new SceneObject("panel");
        var panel = root.Add<EquipPosModuelManager>();
        var template = CellTemplate();
        template.Get<ItemCell>()!.bgSprite.SpriteName = "plain";
        (panel.prototype, panel.equipPosRoot) = (template, new SceneObject("places"));
        for (var i = 0; i < 9; i++) new SceneObject($"{i}").Transform.SetParent(panel.equipPosRoot.Transform, false);
        // The nine cells begin at the first equipment position and reach beyond the last one. A
        // cell after ItemPos_EquipEnd has no slot image of its own and keeps the template's
        // "plain".
        panel.Init(9, 9, ItemPos_EquipBegin);
        panel.InitItemCellGrid(ItemCell.ItemCellType.CellType_Equip_InBackPack, SItemUnitClient.IsItemInEquip);
        var ring = Own(1, ItemPos_EquipRing, 850, 850);
        panel.RefreshItem(null);
        Assert.Equal(ring, panel.GetItemCell(ItemPos_EquipRing)!.itemData);
        Assert.Equal(("Common_icon_emptyequip_08", "plain"),
            (((ItemCell)panel.GetItemCell(ItemPos_EquipEnd)!).bgSprite.SpriteName, ((ItemCell)panel.GetItemCell(ItemPos_EquipEnd + 1)!).bgSprite.SpriteName));
    }

    [Fact]
    public void Shop_prices_can_exceed_32_bits()
    {
        var line = new SceneObject("line").Add<MyShopItem>();
        line.m_LPrice = Part<Label>(line.Object);
        // 1000 items at 3,000,000 each make 3,000,000,000, more than the 2,147,483,647 that an int
        // can hold.
        line.SetInfo(6, ShopType.SellItem, 1000, 1);
        line.On_MaxButton_Click();
        Assert.Equal("3000000000", line.m_LPrice.Text);
    }

    [Fact]
    public void A_shop_row_is_cleared_if_the_next_item_is_unknown()
    {
        var link = new RecordedLibrary();
        ConnectionLibrary.Current = link;
        var line = new SceneObject("line").Add<MyShopItem>();
        (line.m_LPrice, line.m_LTips, line.m_SIcon) = (Part<Label>(line.Object), Part<Label>(line.Object), Part<Sprite>(line.Object));
        // The row first shows a known item, because only then could an old icon or price remain.
        // Item 99 has no row in ItemBase, so confirming it must send nothing.
        line.SetInfo(6, ShopType.SellItem, 10, Own(1, 1, 6, 1402).ID);
        Assert.Equal("his", line.m_SIcon.SpriteName);
        line.SetInfo(99, ShopType.SellItem, 10, 2);
        line.On_AddButton_Click();
        Assert.Equal(("0", "", ""), (line.m_LPrice.Text, line.m_LTips.Text, line.m_SIcon.SpriteName));
        line.On_OKButton_Click();
        Assert.Empty(link.Frames);
    }

    [Fact]
    public void A_bag_shows_its_pages_and_keeps_the_selection()
    {
        for (ushort i = 1; i <= 5; i++) Own(i, i, 5, 1402);
        var root = new SceneObject("bag");
        var bag = root.Add<ItemCellGridManager>();
        (bag.prototype, bag.PageGrid) = (CellTemplate(), Part<GridLayout>(root));
        for (var i = 0; i < 2; i++) new SceneObject($"{i}").Transform.SetParent(bag.PageGrid.Transform, false);
        // Two pages of four cells start at position 1, so item 1 lies in cell 0. With six unlocked
        // slots, cells 6 and 7 are locked.
        bag.Init(8, 4, 1);
        bag.InitItemCellGrid(ItemCell.ItemCellType.CellType_BackPack_InBackPack, SItemUnitClient.IsItemInBag);
        bag.SetUnLockedSlotNum(6);
        bag.SetCellSelectType(ItemContainer.ItemSelectType.Many);
        bag.RefreshItem(null);
        // All five items match, but the selection stops at two.
        bag.SelectItem(SItemUnitClient.IsItemDrug, 2);
        bag.RefreshPage(0, 0);
        bag.RefreshPage(1, 1);
        Assert.Equal("1 2 3 4 5 - -# -#", string.Join(' ', Enumerable.Range(0, 8).Select(i => bag.GetCell((ushort)i)!)
            .Select(static c => $"{c.itemData?.ID.ToString() ?? "-"}{(c.IsLocked() ? "#" : "")}")));
        Assert.Equal([1, 2], bag.GetSelectItemList());
        // Adding an item that is already selected takes it out of the selection.
        bag.AddSelectedItem(2);
        bag.UpdateSelectedCell();
        Assert.Equal((true, false), (((ItemCell)bag.GetCell(0)!).selectedSprite!.Object.Active, ((ItemCell)bag.GetCell(1)!).selectedSprite!.Object.Active));
    }

    /// <summary>Six pages with one cell each, displayed by three objects. Swiping between the jumps changes the order of the objects.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(-2)]
    public void Scripts_can_jump_from_page_to_page(int pagesSwiped)
    {
        // The same width is used for the clip area, the distance of the pages and the wrap list,
        // so one page fills the view.
        const int Width = 200;
        for (ushort i = 1; i <= 6; i++) Own(i, i, 5, 1402);
        // The bag stays inactive until its references are set.
        SceneObject view = new("view"), root = new("bag") { Active = false };
        var panel = view.Add<Panel>();
        (panel.Clipping, panel.BaseClip) = (Clipping.Clip, new Vector4(0f, 0f, Width, Width));
        var area = view.Add<ScrollArea>();
        area.Movement = Movement.Horizontal;
        var pages = Part<GridLayout>(view);
        for (var i = 0; i < 3; i++)
        {
            var page = new SceneObject($"{i}");
            page.Transform.SetParent(pages.Transform, false);
            page.Transform.LocalPosition = new Vector3(i * Width, 0f, 0f);
        }
        var bag = root.Add<ItemCellGridManager>();
        (bag.prototype, bag.PageGrid, bag.ScrollView) = (CellTemplate(), pages, area);
        (bag.WrapContent, bag.CenterOnChild) = (pages.Object.Add<WrapList>(), pages.Object.Add<CentreOnChild>());
        bag.WrapContent.ItemSize = Width;
        root.Active = true;
        bag.Init(6, 1, 1);
        bag.InitItemCellGrid(ItemCell.ItemCellType.CellType_BackPack_InBackPack, SItemUnitClient.IsItemInBag);
        bag.RefreshItem(null);
        world.Game.Step(3);
        // The order mixes jumps in both directions and includes the longest one, from page 5 to
        // page 0.
        foreach (var page in (int[])[3, 1, 5, 0, 4, 2])
        {
            bag.GoToPage(page);
            bag.RefreshUI();
            world.Game.Step(60);
            Assert.Equal((page, page + 1), (bag.GetCurCenterPageLogicPageIndex(), ((ItemCell)bag.GetCurFirstCell()!).itemData!.ID));
            // The positions of the view and the centred page must cancel out: a page at x = 600
            // needs the view at x = -600.
            Assert.Equal(0f, view.Transform.LocalPosition.x + bag.CenterOnChild.CentredObject!.Transform.LocalPosition.x, 1f);
            for (var i = 0; i < Math.Abs(pagesSwiped); i++)
            {
                // Moving by -200 goes one page forward, by 200 one page back. Beyond the first or
                // last page, the bounds pull the view back before Recenter chooses the page to
                // rest on.
                area.MoveRelative(new Vector3(-Width * Math.Sign(pagesSwiped), 0f, 0f));
                area.RestrictWithinBounds(true);
                bag.CenterOnChild.Recenter();
                world.Game.Step(30);
            }
        }
    }

    [Fact]
    public void Gems_are_sorted_by_level_and_unknown_ones_are_equal()
    {
        SItemUnitClient weak = new() { ModelID = 901 }, strong = new() { ModelID = 902 }, unknown = new() { ModelID = 1 };
        // The result is the second level minus the first: 5 - 2 = 3 sorts the weaker gem after the
        // stronger one. Model 1 has no row in ItemBase and comes before a known gem.
        Assert.Equal((3, -1, 0, 0), (GemInfoGridManager.ItemCmpFunc(weak, strong), GemInfoGridManager.ItemCmpFunc(unknown, weak),
            GemInfoGridManager.ItemCmpFunc(unknown, unknown), GemInfoGridManager.ItemCmpFunc(null, null)));
    }
}
