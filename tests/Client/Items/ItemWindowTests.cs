/*
 * Drives the item windows as a player would and checks what they show and which requests they
 * send. A test first calls Stage, which sets up the client and the player, then Give, which
 * delivers items through the handler of the server message. It then opens a window through Lua or
 * UIManager, taps widgets and steps frames until the result has loaded. Windows, client and tables
 * are reached through static members, so tests that replace the connection or the table loader
 * restore them in a finally block. Requests are counted in the frames of a RecordedLibrary.
 */
using ClientTests.Net;
using Connection;
using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using WidgetKit;
using static GlobalDefine;

/// <summary>Tests for the bag, item tooltips and forge, with the real window templates and server messages.</summary>
public sealed class ItemWindowTests
{
    const uint New = 1, Quiet = 0x80000;
    /// <summary>
    /// ID of the last item given. Give raises it first, so the first item on a stage has ID 1.
    /// Tests set it back to 1 to make the next item take over ID 2 from an existing one.
    /// </summary>
    static int nextId;

    /// <summary>
    /// Must run before Give, since it restarts the IDs and creates the client that receives the
    /// items. The player gets level 5 and profession 1, which the double-click test relies on: item
    /// 103 suits this player, while 113 is for another class.
    /// </summary>
    static ContentStage Stage(int width = 1280)
    {
        nextId = 0;
        var stage = new ContentStage(width);
        ClientNetMng.GetInstance().CreateMainClientCI().InitWhenCreate();
        var self = VillageWorld.CreateSelf();
        self.Name = "Moqin";
        var player = ClientCI.GetClientCI()!;
        foreach (var (atb, value) in (ReadOnlySpan<(CharAtb, int)>)
                 [(CharAtb.ChgAtb_Level, 5), (CharAtb.ChgAtb_Profesion, 1), (CharAtb.ChgAtb_RoleAttrID, 2), (CharAtb.ChgAtb_Sex, 1),
                     (CharAtb.ChgAtb_AP, 60), (CharAtb.ChgAtb_MaxHP, 900)])
            player.SetAtb((int)atb, value, 0);
        return stage;
    }

    /// <summary>Gives the player a new item with the values of its table row.</summary>
    static SItemUnitClient Give(int kind, int place, int count = 1, params (ItemTraitType Kind, int Atb, uint Value)[] more)
    {
        // The kind must exist in ItemBase, because its row is used without a check.
        var row = TableManager.GetItemBaseByID(kind, 0)!;
        var message = new GC_Item_Changed
        {
            WID = (uint)++nextId, NChangeDesc = New | Quiet, WNewPos = (uint)place, BNewNum = (uint)count, UNewModelID = (uint)kind,
            WNewType = (uint)row.Type, WNewNeedLevel = (uint)row.Level,
            BNewBindType = (uint)row.Binding,
        };
        // Unlike GetSItemDataByModelID, this copies each Basis entry without skipping any. Initial
        // must be at least as long as Basis, or the index fails. Basic traits get BType 1 and
        // refined ones BType 2, and the extra traits follow with the kind chosen by the caller.
        for (var i = 0; i < row.Basis.Length; i++)
            message.AddANewTrait(new SItemTraitPB { WAtbType = (uint)row.Basis[i], WData = (uint)row.Initial[i], BType = 1, BTraitDesc = 2 });
        for (var i = 0; i < row.Refine.Length; i++)
            message.AddANewTrait(new SItemTraitPB { WAtbType = (uint)row.Refine[i], WData = (uint)row.Refineinitial[i], BType = 2, BTraitDesc = 2 });
        foreach (var (trait, atb, value) in more) message.AddANewTrait(new SItemTraitPB { WAtbType = (uint)atb, WData = value, BType = (uint)trait, BTraitDesc = 2 });
        // Has to follow all the loops, since it counts the traits added so far.
        message.BNewTraitNum = (uint)message.aNewTraitCount;
        // The handler stores the item in the client, so the returned object is the one that the
        // windows show, and tests can change it directly.
        new GC_ITEM_CHANGEDHandler().Execute(message);
        return ClientCI.GetClientCI()!.GetItemByID((ushort)nextId)!;
    }

    /// <summary>
    /// The window loads over several frames, so its object is awaited first and then gets five more
    /// steps to fill its cells. The result belongs to this opening; a test that closes and reopens
    /// the bag fetches it again.
    /// </summary>
    static SceneObject OpenBag(ContentStage stage, BackPackActiveFuncType page = BackPackActiveFuncType.Bag)
    {
        LuaManager.GetInstance().DoString($"BackPackManager.ShowUI({(int)page})");
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.BackPackMenu) != null));
        stage.Run.Step(5);
        return UIManager.Instance!.GetUIGameObject(UIInfo.BackPackMenu)!;
    }

    /// <summary>
    /// Throws if no cell shows the item, for example when the page is not filled yet.
    /// </summary>
    static ItemCell CellOf(SceneObject window, SItemUnitClient item) => window.GetAllInTree<ItemCell>(false).First(cell => cell.itemData == item);

    /// <summary>
    /// Waits for exactly this number of tips, since a second one for the equipped item can appear
    /// beside the first. While the window does not exist, the list is empty and the wait goes on.
    /// </summary>
    static ToolTipsManager[] Tips(ContentStage stage, int count)
    {
        ToolTipsManager[] Shown() => UIManager.Instance!.GetUIGameObject(UIInfo.ItemTipsCmpUI).Lives(out var tips) ? [.. tips.GetAllInTree<ToolTipsManager>(false)] : [];
        Assert.True(stage.Run.StepUntil(() => Shown().Length == count), $"{count} tips were expected.");
        stage.Run.Step(3);
        return Shown();
    }

    /// <summary>Returns the left, bottom, right and top edges in pixels.</summary>
    static Vector4 AreaOf(Widget widget)
    {
        // Corners 0 and 2 lie diagonally opposite, so they are enough for all four edges. In the
        // result, z is the right edge and w the top one.
        var corners = widget.WorldCorners;
        var camera = KitCamera.ForLayer(widget.Object.Layer)!.Camera;
        Vector3 low = camera.WorldToScreen(corners[0]), high = camera.WorldToScreen(corners[2]);
        return new Vector4(low.x, low.y, high.x, high.y);
    }

    // The widths of screens with aspect ratios from 4:3 to 21:9.
    [Theory]
    [InlineData(960)]
    [InlineData(1280)]
    [InlineData(1680)]
    public void Item_tips_open_side_by_side_without_covering_the_bag(int width)
    {
        using var stage = Stage(width);
        // The equipped 101 is what 103 and the other 101 are compared with, so these two open two
        // tips. Items 222 and 284 open only one.
        Give(101, ItemPos_EquipHand);
        // Gives one full stack of each kind in the table, at places 1, 2, 3 and so on, so the bag
        // is also checked with all icons and the largest counts.
        var all = TableManager.GetItemBase().Keys.Order().Select((kind, i) => Give(kind, i + 1, TableManager.GetItemBaseByID(kind, 0)!.StackNum)).ToArray();
        var window = OpenBag(stage);
        var cells = window.GetAllInTree<ItemCell>(false).Where(static cell => cell.cellType == ItemCell.ItemCellType.CellType_BackPack_InBackPack).ToArray();
        // The left edge of the leftmost bag cell is the limit that no tip may cross.
        var firstCell = cells.Min(static cell => AreaOf(cell.bgSprite).x);
        stage.Shoot($"bag-{width}");
        foreach (var (kind, tips) in (ReadOnlySpan<(uint, int)>)[(103, 2), (222, 1), (101, 2), (284, 1)])
        {
            stage.Tap(CellOf(window, all.First(item => item.ModelID == kind)).Object);
            var shown = Tips(stage, tips);
            stage.Shoot($"tip-{width}-{kind}");
            foreach (var tip in shown)
            {
                // The tip has to stay on the screen, which is 720 pixels high at each width, and
                // end before the first cell.
                var area = AreaOf(tip.ItemTipsBg!);
                Assert.True(area is { x: >= 0f, y: >= 0f } && area.z <= firstCell && area.w <= 720f,
                    $"The tip of {kind} covers {area.x} to {area.z} horizontally and {area.y} to {area.w} vertically, but cells start at {firstCell}.");
                // The button panel is measured only while it is enabled, and may reach one pixel
                // further because of rounding.
                if (tip.tipsBtnBk!.Enabled)
                    Assert.True(AreaOf(tip.tipsBtnBk).z <= firstCell + 1f, $"The buttons of {kind} end at {AreaOf(tip.tipsBtnBk).z}; cells start at {firstCell}.");
            }
            // The next tap closes this tooltip and opens the next one.
            stage.Run.Step(12);
        }
    }

    [Fact]
    public void The_parts_of_a_tip_are_in_order_and_start_at_the_top()
    {
        using var stage = Stage();
        // The additional traits fill the random section and include one of the kind RewashRandom.
        var sword = Give(103, 1, more: [(ItemTraitType.Random, 20, 5), (ItemTraitType.Random, 21, 6), (ItemTraitType.RewashRandom, 22, 7)]);
        var window = OpenBag(stage);
        stage.Tap(CellOf(window, sword).Object);
        var tip = Tips(stage, 1)[0];
        // Each child is named after the first component found on it. Whatever is not a title, line
        // or bar counts as "price", so the check of ItemSellPrice below confirms what the last
        // part really is.
        var parts = tip.ItemTips_UITable!.ChildList().Select(static part => part.Object.Get<ItemTraitTitle>() != null ? "title" : part.Object.Get<ItemTraitData>() != null ? "line"
            : part.Object.Get<ProgressBar>() != null ? "bar" : "price");
        Assert.Equal("title line line title bar line line title line line price", string.Join(' ', parts));
        Assert.Equal("640", tip.ItemTips_UITable.ChildList()[^1].Object.Get<ItemSellPrice>()!.sellPrice_Data!.Text);
        // The list scrolls, while the text above it is fixed. The top of the first title may be at
        // most one pixel above the bottom of the last fixed label.
        var first = tip.ItemTips_UITable.ChildList()[0].Object.Get<ItemTraitTitle>()!.traitType!;
        var above = tip.ItemTips_UITable_UnScroll!.ChildList()[^1].Object.GetInTree<Label>()!;
        Assert.True(AreaOf(first).w <= AreaOf(above).y + 1f, "The list overlaps the text above it.");
        stage.Shoot("tip-long");
        // Compares the order of the buttons too, for an item that lies in the bag and is not worn.
        Assert.Equal(["Equip", "Sell"], tip.toolTipButtonContainer!.ChildList().Select(static b => b.Find("lb_btn_name")!.Object.Get<Label>()!.Text));
    }

    [Theory]
    [InlineData(103, 5, true)]
    [InlineData(103, 4, false)] // Requires level 5.
    [InlineData(113, 5, false)] // For another class.
    public void A_double_click_equips_a_suitable_item_and_otherwise_shows_its_tip(int kind, int level, bool fits)
    {
        using var stage = Stage();
        // Replaces the level 5 set by Stage, and has to happen before the bag is opened and the
        // item is tapped.
        ClientCI.GetClientCI()!.SetAtb((int)CharAtb.ChgAtb_Level, level, 0);
        var item = Give(kind, 1);
        // An item that binds when equipped asks for confirmation first. The open message box
        // therefore shows that the double click tried to equip it, without any answer from a
        // server.
        item.BindType = (byte)ItemBindType.EquipBind;
        var cell = CellOf(OpenBag(stage), item).Object;
        // Two taps with no steps between them are close enough to count as a double click.
        stage.Tap(cell);
        stage.Tap(cell);
        stage.Run.Step(20);
        Assert.Equal(fits, MessageBoxLogic.IsAnyOpen);
        // An unsuitable item must still give a reaction, so its tip has to be visible instead of
        // the message box.
        if (!fits) Assert.True(Tips(stage, 1)[0].ItemTipsBg!.Object.ActiveInTree);
    }

    [Fact]
    public void A_late_confirmation_never_applies_to_another_item()
    {
        var former = ConnectionLibrary.Current;
        var library = new RecordedLibrary();
        // Set before the stage is created, so that requests end up in the list of frames. The
        // stage is disposed at the end of the try block, before the finally block puts the former
        // connection back.
        ConnectionLibrary.Current = library;
        try
        {
            using var stage = Stage();
            // Two stacks of the same kind: 30 with ID 1 and 5 with ID 2. The dialog is opened for
            // the smaller one, so the maximum of 35 needs both.
            Give(311, 1, 30);
            var dialog = Ask(stage, Give(311, 2, 5));
            Assert.Equal(("1", "4"), (dialog.m_number.InputNum!.Text, dialog.m_price.lb_cost!.Text));
            dialog.onNumMaxBtn();
            dialog.onOkBtn();
            // This sells all 5 items in this stack, and then the rest from the other stack.
            Assert.Equal(2, Orders());

            // The old dialog has to be gone before Ask waits for the next one, or Ask would return
            // the old one at once.
            stage.Run.StepUntil(static () => ItemBatchFunc.Instance == null);
            // No server answers here, so the stack with ID 2 is still in the client after the
            // sale.
            dialog = Ask(stage, ClientCI.GetClientCI()!.GetItemByID(2)!);
            var line = new SceneObject("line").Add<MyShopItem>();
            line.SetInfo(311, ShopType.SellItem, 5, 2);
            // The sword takes over ID 2 while the dialog and the shop line still refer to the
            // stack. Confirming either must send nothing, so the count stays at 2.
            nextId = 1;
            var sword = Give(103, 3);
            dialog.onOkBtn();
            line.On_OKButton_Click();
            Assert.Equal(2, Orders());

            // In the first round the sword is still the item with ID 2, so confirming sends the
            // third order. In the second, item 221 takes over that ID while the box is open, and
            // the count must stay at 3.
            foreach (var isAnother in (bool[])[false, true])
            {
                sword.BindType = (byte)ItemBindType.EquipBind;
                ItemTipsManager.HandleTipsEquip(sword);
                Assert.True(stage.Run.StepUntil(static () => MessageBoxLogic.Instance() != null));
                nextId = 1;
                if (isAnother) Give(221, 3);
                MessageBoxLogic.Instance()!.MessageBoxOK();
                Assert.Equal(3, Orders());
                // Waits for the box to close, as the next round would otherwise find this one and
                // confirm it.
                stage.Run.StepUntil(static () => MessageBoxLogic.Instance() == null);
            }
        }
        finally
        {
            ConnectionLibrary.Current = former;
        }

        // Selling and equipping requests start with the same characters, so one count covers the
        // whole test.
        int Orders() => library.Frames.Count(static frame => frame.StartsWith("FE000070", StringComparison.Ordinal));

        static ItemBatchFunc Ask(ContentStage stage, SItemUnitClient item)
        {
            // Open the dialog with the "Sell" button in the item's tooltip, which closes while the dialog opens.
            var tip = new SceneObject("tip").Add<ToolTipsManager>().Object.Add<ItemTipsManager>();
            tip.InitContent(item, null, Vector3.Zero, 0);
            tip.OnTipsSellBtnClick(tip.Object);
            // The dialog exists before its item cell has loaded, so both are awaited.
            Assert.True(stage.Run.StepUntil(static () => ItemBatchFunc.Instance != null && ItemBatchFunc.Instance.m_item.itemCell != null));
            return ItemBatchFunc.Instance!;
        }
    }

    [Fact]
    public void A_reopened_tip_shows_only_the_new_item()
    {
        using var stage = Stage();
        Give(101, ItemPos_EquipHand);
        SItemUnitClient sword = Give(103, 1), hat = Give(221, 2), stone = Give(311, 3, 9);
        // Both tips are requested without a frame between them, so the second request arrives
        // while the first is still being carried out. Only the hat's tip may remain.
        foreach (var item in (SItemUnitClient[])[sword, hat]) ItemTipsCmpManager.ShowUI(item, Vector3.Zero, 3, 0f);
        var tip = Tips(stage, 1)[0];
        // The tooltip is rebuilt while parts of the previous build are still loading.
        var builder = tip.Get<ItemTipsManager>()!;
        foreach (var item in (SItemUnitClient[])[hat, stone]) builder.InitContent(item, null, Vector3.Zero, 0);
        Assert.True(stage.Run.StepUntil(() => tip.Object.Active));
        // Removed parts can stay in the tree until they are destroyed, so doomed ones are left
        // out. Exactly one name must be left, that of the item passed last.
        Assert.Equal(["Moss Stone"], tip.Object.GetAllInTree<ItemBaseInfo>(true).Where(static part => !part.Object.IsDoomed).Select(static part => part.itemName!.Text));

        ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Sell, null, stone, 0);
        Assert.True(stage.Run.StepUntil(static () => ItemBatchFunc.Instance != null && ItemBatchFunc.Instance.m_item.itemCell != null));
        var dialog = ItemBatchFunc.Instance!;
        // Fills the open dialog a second time. The container must then hold one cell, not two.
        dialog.InitItemBatchUI(ItemBatchFuncType.Item_Buy, null, stone, 2_000_000_000, 0, 0, 0);
        dialog.onNumMaxBtn();
        stage.Run.Step(2);
        // The price exceeds 32 bits.
        Assert.Equal((1, "198000000000"), (dialog.m_item.itemcellContainer!.Transform.ChildCount, dialog.m_price.lb_cost!.Text));
    }

    [Fact]
    public void Quick_buying_suggests_the_missing_amount()
    {
        using var stage = Stage();
        var stone = Give(311, 1, 2);
        UIManager.ShowUI(UIInfo.ItemBatchFunc, (_, _) => ItemBatchFunc.Instance!.InitItemBatchUI(ItemBatchFuncType.Item_FastBuy, null, stone, 10, 1, 5, 9));
        Assert.True(stage.Run.StepUntil(static () => ItemBatchFunc.Instance is { m_price.isUsing: true }));
        // The player owns 2 of the 5 that are needed, so 3 are suggested at a price of 10 each.
        Assert.Equal(("3", "30"), (ItemBatchFunc.Instance!.m_number.InputNum!.Text, ItemBatchFunc.Instance.m_price.lb_cost!.Text));
    }

    /// <summary>While the number pad is open, it receives all key presses. "N" is a click on the number, and "B" a click beside the pad.</summary>
    [Fact]
    public void Enter_confirms_the_amount()
    {
        using var stage = Stage();
        GameManager.gameManager.RunningScene = VillageWorld.Village;
        var tea = Give(5, 1, 15);
        // Enter first closes an open pad and only then confirms the dialog, so "N2\r" uses nothing
        // and "N2\r\r" uses 2. A click beside the pad keeps the number, whereas Escape brings back
        // the 15 from before. A pad closed without any digit gives 1.
        foreach (var (keys, expected) in (ReadOnlySpan<(string, int?)>)
                 [("\r", 15), ("N2\r", null), ("N2\r\r", 2), ("N12\b\r\r", 1), ("N2B", null), ("N2B\r", 2), ("N2\u001b\r", 15), ("N\r\r", 1)])
        {
            int? used = null;
            // The callback runs only on confirmation, so the count stays null as long as the
            // dialog has not been confirmed.
            ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Use, count => used = count, tea, 0);
            Assert.True(stage.Run.StepUntil(static () => ItemBatchFunc.Instance != null && ItemBatchFunc.Instance.m_item.itemCell != null));
            stage.Run.Step(3);
            foreach (var key in keys)
            {
                if (key == 'N') stage.Tap(ItemBatchFunc.Instance!.m_number.InputNum!.Object);
                else if (key == 'B') stage.Run.Tap(new Vector2(20f, 20f));
                else stage.Run.PressKey(key);
                stage.Run.Step(10);
            }
            // The dialog must be closed exactly when an amount is expected. The keys are part of
            // both tuples so that a failure names its case.
            Assert.Equal((keys, expected, expected != null), (keys, used, ItemBatchFunc.Instance == null));
            // Closes the dialog that unconfirmed cases leave open, since the next case needs a new
            // one.
            UIManager.CloseUI(UIInfo.ItemBatchFunc);
            stage.Run.Step(3);
        }
    }

    /// <summary>Effects at the feet are requested immediately, but models load later.</summary>
    [Fact]
    public void Characters_have_an_attachment_point_at_their_feet_before_their_model_loads()
    {
        using var stage = Stage();
        var player = VillageWorld.Self;
        // No frame is stepped between creating a character and searching it, so nothing that loads
        // later can supply the point.
        var shown = FakeModelObj.CreateFakeModelRT(player.chaEquipVisual, 1, 0, 2, "", 0, 0, 0, 0f)!;
        Assert.NotNull(GlobalFunction.FindChildByName(shown.Transform, "SkillEffectPos2", true));
        var start = Obj_Init_Data.Instance;
        // The instance is shared, so values from an earlier use have to be cleared before the new
        // ones are set.
        start.CleanUp();
        (start.m_ObjID, start.m_RoleAttrID) = (70_000, 211);
        ObjManager.Instance.CreateNPCWlp(start);
        Assert.NotNull(GlobalFunction.FindChildByName(ObjManager.Instance.GetObj<ObjWLP>(70_000)!.Transform, "SkillEffectPos2", false));
    }

    [Fact]
    public void Closing_the_forge_returns_to_the_bag_only_if_it_was_opened_from_there()
    {
        using var stage = Stage();
        var sword = Give(103, ItemPos_EquipHand);
        OpenBag(stage);
        Assert.True(Forge(cameFromBag: true));
        LuaManager.GetInstance().DoString("ForgeUI:HandleCloseUI()");
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.BackPackMenu)), "The forge does not return to the bag.");
        stage.Run.Step(5);

        // Leaves a request to return to the bag behind: the bag is opened over the forge and
        // closed by itself. The forge opened next does not come from the bag, so this old request
        // must have no effect.
        Assert.True(Forge(cameFromBag: true));
        OpenBag(stage);
        UIManager.CloseUI(UIInfo.BackPackMenu);
        stage.Run.Step(5);
        Assert.True(Forge(cameFromBag: false));
        LuaManager.GetInstance().DoString("ForgeUI:HandleCloseUI()");
        // A wait for a condition cannot show that something does not happen, so a fixed 30 steps
        // give the bag time to appear by mistake.
        stage.Run.Step(30);
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.BackPackMenu));

        bool Forge(bool cameFromBag)
        {
            // Open the forge in the same way as the button in an item's tooltip.
            if (cameFromBag) UIManager.moduleStack.PushModule(UIInfo.BackPackMenu, "BackPackManager.ShowUIForStack", false, true);
            LuaManager.GetInstance().DoString($"ForgeUI.Open(1, {sword.Pos})");
            return stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ForgeMenu));
        }
    }

    [Fact]
    public void A_faulty_part_leaves_the_rest_of_the_tip_intact()
    {
        using var stage = Stage();
        var former = TableManager.LoadFunc;
        // Makes a single table unavailable and passes the other files on to the former loader.
        TableManager.LoadFunc = file => file.Contains("SpecialShopCoin") ? null : former(file);
        try
        {
            // Drops tables that are already loaded, so that they are read again through the
            // replaced loader.
            TableManager.Reset();
            ItemTipsCmpManager.ShowUI(Give(103, 1), Vector3.Zero, 0, 0f);
            // The price part needs the missing table and fails, but the trait lines must still be
            // there, and the error must name the part.
            Assert.NotEmpty(Tips(stage, 1)[0].Object.GetAllInTree<ItemTraitData>(false));
            Assert.Contains(stage.Run.TakeErrors(), static error => error.StartsWith("Cannot show SellPrice"));
        }
        finally
        {
            // The loader is restored before the reset, so the tables are read again from the
            // complete set and later tests do not see the gap.
            TableManager.LoadFunc = former;
            TableManager.Reset();
        }
    }

    [Fact]
    public void Shop_warehouse_and_forge_show_their_items()
    {
        using var stage = Stage();
        var sword = Give(103, ItemPos_EquipHand);
        // The place decides which page shows an item: 1 to 3 lie in the bag and 251 in the
        // warehouse, while 450 is a gem slot.
        foreach (var (kind, place, count) in (ReadOnlySpan<(int, int, int)>)[(281, 1, 3), (303, 2, 40), (301, 3, 30), (284, 450, 1), (5, 251, 20), (202, 276, 1)])
            Give(kind, place, count);
        var window = OpenBag(stage, BackPackActiveFuncType.SelfShop);
        stage.Shoot("shop");
        Assert.Contains(window.GetAllInTree<Label>(false), static label => label.Text == "Ferry Blade");
        Assert.DoesNotContain(window.GetAllInTree<Label>(false), static label => label.Text == "Ash Bow");
        window = OpenBag(stage, BackPackActiveFuncType.WareHouse);
        stage.Shoot("warehouse");
        // Both the cell type and the model are checked, since the bag cells beside the warehouse
        // also hold items.
        Assert.Contains(window.GetAllInTree<ItemCell>(false), static cell => cell is { cellType: ItemCell.ItemCellType.CellType_ItemCell_WareHouse, itemData.ModelID: 5 });
        UIManager.CloseUI(UIInfo.BackPackMenu);
        // Open the window in the same way as the main menu, which always shows the bag, regardless of the page that was open last.
        UIManager.ShowUI(UIInfo.BackPackMenu);
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.BackPackMenu)));
        stage.Run.Step(5);
        Assert.Contains(UIManager.Instance!.GetUIGameObject(UIInfo.BackPackMenu)!.GetAllInTree<Label>(false), static label => label.Text == "Bag");
        UIManager.CloseUI(UIInfo.BackPackMenu);
        var hat = Give(221, ItemPos_EquipHand + 4);
        // The first number selects the forge page: 1 strengthens, 2 refines and 3 holds the gems.
        // The hat has nothing to refine, so its page must show the message instead of values.
        foreach (var (work, piece, seen) in (ReadOnlySpan<(int, SItemUnitClient, string)>)
                 [(1, sword, "Attack  38 → 44"), (2, hat, "This item cannot be refined."), (2, sword, "Critical  10 → 13"), (3, sword, "Ember")])
        {
            LuaManager.GetInstance().DoString($"ForgeUI.Open({work}, {piece.Pos})");
            // From the second case on the window exists already and this returns at once. The five
            // steps that follow give the page time to change.
            Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.GetUIGameObject(UIInfo.ForgeMenu) != null));
            stage.Run.Step(5);
            stage.Shoot($"forge-{work}");
            var texts = UIManager.Instance!.GetUIGameObject(UIInfo.ForgeMenu)!.GetAllInTree<Label>(false).Select(static label => label.Text).ToArray();
            Assert.Contains(texts, text => text.Contains(seen));
            Assert.DoesNotContain(texts, static text => text.Contains("0 of 0"));
        }
    }

    [Fact]
    public void A_tap_inserts_a_gem()
    {
        var former = ConnectionLibrary.Current;
        var library = new RecordedLibrary();
        ConnectionLibrary.Current = library;
        try
        {
            using var stage = Stage();
            var sword = Give(103, ItemPos_EquipHand);
            // The second item given, so it has ID 2, which the expected request contains.
            var gem = Give(281, 1, 3);
            LuaManager.GetInstance().DoString($"ForgeUI.Open(3, {sword.Pos})");
            ItemCellGem? line = null;
            // The condition also stores the line it finds. The line appears later than the window,
            // so both are awaited together.
            Assert.True(stage.Run.StepUntil(() => UIManager.Instance!.GetUIGameObject(UIInfo.ForgeMenu).Lives(out var forge)
                && (line = forge.GetAllInTree<ItemCellGem>(false).FirstOrDefault(line => line.itemData == gem)) != null));
            stage.Run.Step(30);
            line!.OnClick();
            // After the first byte of the frame comes the request to insert item 2 as a gem into slot 450.
            Assert.Contains(library.Frames, static frame => frame.EndsWith("0000700802100718C203", StringComparison.Ordinal));
        }
        finally
        {
            ConnectionLibrary.Current = former;
        }
    }

    /// <summary>The "Buy" and "Sell" buttons of the dialog cover the lower edge of the offer "Lake Tear".</summary>
    [Fact]
    public void Repeated_clicks_on_a_dialog_do_not_reach_the_offer_behind_it()
    {
        using var stage = Stage();
        var tea = Give(5, 1, 15);
        var window = OpenBag(stage, BackPackActiveFuncType.SelfShop);
        Widget first = Offer("Blue Lotus Tea"), behind = Offer("Lake Tear");
        // Eight pixels above the lower edge of the offer, where a dialog button lies over it. The
        // same point therefore answers the dialog or hits the offer, depending on what is open.
        var spot = new Vector2(728f, AreaOf(behind).y + 8f);

        // Runs the same clicks for a purchase and a sale, as both dialogs have their buttons at
        // this spot.
        foreach (var answers in (Action[])[() => Ask(() => stage.Tap(first.Object)), () => Ask(() => ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Sell, null, tea, 0))])
        {
            answers();
            // Each click takes two frames of 1/30 s.
            for (var press = 0; press < 8; press++)
            {
                stage.Run.Tap(spot);
                stage.Run.Step(10);
                Assert.Null(ItemBatchFunc.Instance);
            }
            Ask(() => stage.Tap(first.Object));
            // One click answers the dialog. After 15 frames, half a second, the next click is a
            // new one and may open the offer. Closing with Enter is followed by the same wait.
            stage.Run.Tap(spot);
            stage.Run.Step(15);
            Ask(() => stage.Run.Tap(spot));
            stage.Run.PressKey(Keys.Enter);
            stage.Run.Step(15);
            Ask(() => stage.Run.Tap(spot));
            // Repeated clicks on the offer do not confirm the dialog either.
            for (var press = 0; press < 3; press++)
            {
                stage.Run.Tap(spot);
                stage.Run.Step(6);
            }
            // With the 6 frames after the last click this makes 15, so the next click counts as
            // deliberate and closes the dialog.
            stage.Run.Step(9);
            Assert.NotNull(ItemBatchFunc.Instance);
            stage.Run.Tap(spot);
            stage.Run.Step(15);
            Assert.Null(ItemBatchFunc.Instance);
        }

        // At a low frame rate, even the fastest clicks take a long time.
        Ask(() => stage.Tap(first.Object));
        // Each step here is one frame of 0.4 s, so a click lasts 0.8 s. The first closes the
        // dialog, and the next two must still count as repeated.
        for (var press = 0; press < 3; press++)
        {
            InputFeed.PointerDown(spot);
            stage.Run.Step(0.4f);
            InputFeed.PointerUp(spot);
            stage.Run.Step(0.4f);
        }
        // Gives a dialog that was opened by mistake time to load, so that the check below would
        // notice it.
        stage.Run.Step(10);
        Assert.Null(ItemBatchFunc.Instance);

        // The label is a child of the offer, so its parent is the widget to tap and measure.
        Widget Offer(string name) => window.GetAllInTree<Label>(false).First(label => label.Text == name).Transform.Parent!.Object.Get<Widget>()!;

        // Fails if the dialog does not load soon, which is also how the test notices an offer that
        // wrongly ignores a click.
        void Ask(Action opens)
        {
            opens();
            Assert.True(stage.Run.StepUntil(static () => ItemBatchFunc.Instance != null && ItemBatchFunc.Instance.m_item.itemCell != null, 30));
            stage.Run.Step(2);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Offers_fit_into_the_window_after_it_is_resized(bool isCovered)
    {
        using var stage = Stage();
        var sword = Give(103, ItemPos_EquipHand);
        var window = OpenBag(stage, BackPackActiveFuncType.SelfShop);
        // The widths go up and down, so columns have to be both added and removed, down to a
        // single one.
        foreach (var (width, columns) in (ReadOnlySpan<(int, int)>)[(960, 2), (1280, 3), (800, 1), (1680, 4)])
        {
            // Here the bag lies under the forge during the resize and can only adapt when it is
            // shown again. The pushed entry makes the forge return to it.
            if (isCovered)
            {
                UIManager.moduleStack.PushModule(UIInfo.BackPackMenu, "BackPackManager.ShowUIForStack", false, true);
                LuaManager.GetInstance().DoString($"ForgeUI.Open(1, {sword.Pos})");
                Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ForgeMenu)));
            }
            stage.Run.Resize(width, 720);
            stage.Run.Step(3);
            if (isCovered)
            {
                LuaManager.GetInstance().DoString("ForgeUI:HandleCloseUI()");
                Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.BackPackMenu)));
                stage.Run.Step(3);
                // The bag shown after the return may be another object, so the old reference is
                // not used for measuring.
                window = UIManager.Instance!.GetUIGameObject(UIInfo.BackPackMenu)!;
            }
            var stand = AreaOf(window.Transform.Find("Stage")!.Object.Get<Widget>()!);
            var offers = window.GetAllInTree<Button>(false).Where(static button => button.Name.StartsWith("Offer", StringComparison.Ordinal))
                .Select(static button => AreaOf(button.Get<Widget>()!)).ToArray();
            // Offers in one column share their left edge, so the number of different edges is the
            // number of columns. Rounding hides tiny differences. This check also fails without
            // any offers, in which case the one below would pass.
            Assert.Equal(columns, offers.DistinctBy(static area => MathF.Round(area.x)).Count());
            Assert.All(offers, area => Assert.True(area.x >= stand.x && area.z <= stand.z, $"{area} lies outside of {stand} at a width of {width}."));
        }
    }

    [Fact]
    public void The_forge_accepts_no_click_before_its_price_is_shown()
    {
        // Answers as Lua fields. The second belongs to strengthening and the third to refining,
        // while the first is for neither and must not end the wait for them.
        const string others = "wID = 1, nOptType = 3, nData1 = 0", strengthened = "wID = 1, nOptType = 5, nData1 = 0", refined = "wID = 1, nOptType = 6, nData1 = 0";
        var former = ConnectionLibrary.Current;
        var library = new RecordedLibrary();
        ConnectionLibrary.Current = library;
        try
        {
            using var stage = Stage();
            SItemUnitClient sword = Give(103, ItemPos_EquipHand), hat = Give(221, ItemPos_EquipHand + 4);
            Give(303, 1, 40);
            Give(301, 2, 90);
            // Money and both materials are plentiful, so a disabled button can only mean that the
            // forge is waiting.
            ClientCI.GetClientCI()!.SetBigtAtb((int)CharBigAtb.ChgBigAtb_Money, 5000);
            Open(1, sword);
            // Three quick taps must send one request, as the first one disables the button.
            Press(3);
            Assert.Equal((1, false), (Orders(), IsAwake()));
            // None of the following steps is a response to the request, so the button must stay disabled.
            Open(2, sword);
            Press(1);
            Open(1, sword);
            UIManager.CloseUI(UIInfo.ForgeMenu);
            stage.Run.Step(5);
            Open(1, sword);
            Receive(others);
            Press(1);
            Assert.Equal((1, false), (Orders(), IsAwake()));

            // The wait belongs to the piece: the hat can be worked on while the sword is still
            // waiting.
            Open(1, hat);
            Assert.True(IsAwake());
            Open(1, sword);
            // The level is raised before the answer arrives, so the price shown afterwards is that
            // of the next level.
            sword.ReinforceLevel = 1;
            Receive(strengthened);
            // The new price must have been visible for a moment, no matter how long a frame takes.
            stage.Run.Step(1f);
            Press(2);
            Assert.Equal((1, false), (Orders(), IsAwake()));
            // After 15 short frames the new price, 80, has been visible long enough and the button
            // works again.
            stage.Run.Step(15);
            Assert.Equal(("80", true), (Button().Parent!.Find("Price")!.Object.Get<Label>()!.Text, IsAwake()));

            // Refining has a wait of its own, which ends with its own answer. The tap after it
            // must send exactly one more request.
            Open(2, sword);
            Press(3);
            Assert.Equal((2, false), (Orders(), IsAwake()));
            Receive(refined);
            stage.Run.Step(16);
            Press(1);
            Assert.Equal((3, false), (Orders(), IsAwake()));
            // After a scene change, the window no longer waits for a response.
            LuaManager.GetInstance().DoString("OnMainPlayerCreated()");
            Assert.True(IsAwake());

            void Open(int work, SItemUnitClient piece)
            {
                LuaManager.GetInstance().DoString($"ForgeUI.Open({work}, {piece.Pos})");
                Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ForgeMenu)));
                stage.Run.Step(5);
            }

            void Press(int times)
            {
                // Taps the button even while it is disabled, since ignoring such taps is what is
                // being tested.
                for (var i = 0; i < times; i++) stage.Tap(Button().Object);
            }

            // Encodes the answer with the Lua protocol and passes it to the Lua entry point for
            // packets, so decoding is covered as well. The doubled braces become the single ones
            // of a Lua table.
            static void Receive(string answer) =>
                LuaManager.GetInstance().DoString($"RecNetPacket({(int)MessageID.PACKET_GC_ITEM_OPERATE_RST}, require('protocol').encode('GC_Item_Operate_Rst', {{ {answer} }}))");

            // Searched anew on each call, because the test closes and reopens the window.
            static Transform Button() => UIManager.Instance!.GetUIGameObject(UIInfo.ForgeMenu)!.GetAllInTree<Button>(false).First(static button => button.Name == "Do").Transform;
            static bool IsAwake() => Button().Object.Get<Button>()!.Enabled;
            int Orders() => library.Frames.Count(static frame => frame.StartsWith("FD000070", StringComparison.Ordinal));
        }
        finally
        {
            ConnectionLibrary.Current = former;
        }
    }
}
