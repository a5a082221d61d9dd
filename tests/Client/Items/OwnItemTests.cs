/*
 * Feeds item change messages to GC_ITEM_CHANGEDHandler and checks what they leave in ClientCI:
 * bag, warehouse, slot index, script notifications and quick-use suggestions. Cooldown messages
 * and the start conditions of ItemEventMgr are tested against the same data. The tests share the
 * tables declared in world, and Receive builds and runs one message at a time. Order matters, as
 * later steps of a test build on the items left by earlier ones.
 */
using Engine;
using SPacket.SocketInstance;

public sealed class OwnItemTests : IDisposable
{
    const uint New = 1, Gone = 2, Quiet = 0x80000;
    const uint Potion = 5, Ring = 850, BetterRing = 851;

    /// <summary>
    /// Models 5 and 7 share a type, but only 5 has IsFastUse. Models 850 and 851 share a type, so
    /// those rings compete with each other. AtbId 5 is the trait type that Receive sends with
    /// power.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null,
        ("ItemBase", """
            [{ "Id": 5, "Type": 1402, "IsFastUse": 1 }, { "Id": 850, "Type": 850, "IsFastUse": 1 }, { "Id": 851, "Type": 850, "IsFastUse": 1 },
             { "Id": 7, "Type": 1402 }]
            """),
        ("CombatStrength", """[{ "Id": 1, "AtbId": 5, "IsEquipCount": 1, "ConverRatio": 1 }]"""),
        ("ItemEvent", """
            [{ "Id": 1, "FlagValue": [3, 1], "NeedItem": [5, 2] }, { "Id": 2, "FlagValue": [3, 1, 4] }, { "Id": 3, "NeedScn": 101, "NeedPos": [50, 50, 5] },
             { "Id": 4, "NeedMission": [8, 9] }]
            """)).Open();

    public OwnItemTests()
    {
        VillageWorld.CreateSelf();
        Data.iPlayerScnID = 1;
    }

    public void Dispose() => world.Dispose();

    static ClientCI Data => ClientCI.GetClientCI()!;

    /// <summary>
    /// Arguments left null are not assigned, so a message can report a change without a slot, count
    /// or model, which differs from sending zero. A power of 0 adds no trait.
    /// </summary>
    static void Receive(uint id, uint change, uint? place = null, uint? count = null, uint? model = null, uint? type = null, uint power = 0)
    {
        var message = new GC_Item_Changed { WID = id, NChangeDesc = change };
        if (place is { } p) message.WNewPos = p;
        if (count is { } n) message.BNewNum = n;
        if (model is { } m) message.UNewModelID = m;
        if (type is { } t) message.WNewType = t;
        if (power > 0)
        {
            message.BNewTraitNum = 1;
            message.AddANewTrait(new SItemTraitPB { WAtbType = 5, WData = power, BTraitDesc = 2 });
        }
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_CONTINUE, new GC_ITEM_CHANGEDHandler().Execute(message));
    }

    [Fact]
    public void Items_are_added_moved_and_removed()
    {
        Receive(1, New | Quiet, 3, 4, Potion, 1402);
        Receive(2, New | Quiet, 251, 1, Potion, 1402);
        Assert.Equal((4, 1, 0), (Data.GetItemNum((int)Potion), Data.GetItemNum((int)Potion, 0, GlobalDefine.MoveDest.ToWareHouse),
            Data.GetItemNum((int)Potion, 0, GlobalDefine.MoveDest.ToNone)));
        // Item 2 takes the slot of item 1, which has no slot until its own message arrives.
        Receive(2, 8, 3);
        Assert.Equal((2, 2, 0), (Data.GetItemByPos(3)!.ID, Data.ItemList.Count, Data.WareHouseItemList.Count));
        // Slot 251 is free again since item 2 left it. Item 1 takes its 4 potions there, so the
        // single potion of item 2 is the whole bag.
        Receive(1, 8, 251);
        Assert.Equal((1, 1, 1), (Data.GetItemByPos(251)!.ID, Data.GetItemNum((int)Potion), Data.BagItemList.Count));
        // The server reuses the ID before reporting the old item as removed.
        Receive(1, New | Quiet, 5);
        // The message carried no model, so a ModelID of 0 shows that nothing was kept from the old
        // item. Its warehouse slot is released too.
        Assert.Equal((0u, 5, 0), (Data.GetItemByID(1)!.ModelID, Data.GetItemByID(1)!.Pos, Data.WareHouseItemList.Count));
        Receive(1, New | Gone);
        // A count for an unknown ID must not create an item, so item 2 alone remains.
        Receive(99, 4, count: 5);
        Assert.Equal((1, 1), (Data.ItemList.Count, Data.ItemPosDic.Count));
    }

    [Fact]
    public void Scripts_are_notified_of_every_change_with_the_previous_slot()
    {
        LuaManager.GetInstance()
            .DoString("seen = {}  ItemEventLogicManager = { OnItemChanged = function(item, from, change) seen[#seen + 1] = item.ID .. ':' .. from .. ':' .. change end }");
        Receive(1, New, 3);
        Receive(1, 8, 4);
        Receive(1, Gone);
        Receive(1, Gone);
        // Entries read ID, previous slot, change. Four messages give three entries, as the second
        // removal finds no item. A new item reports 0 as its previous slot.
        Assert.Equal("1:0:1 1:3:8 1:4:2", LuaManager.GetInstance().DoString<string>("return table.concat(seen, ' ')"));
    }

    [Fact]
    public void Usable_items_are_suggested_for_quick_use()
    {
        Receive(1, New, 3, 2, 7, 1402);
        Assert.Empty(Data.NeedFastUseItemList);
        Receive(1, New | Quiet, 3, 2, Potion, 1402);
        Assert.Empty(Data.NeedFastUseItemList);
        Receive(1, 4, count: 5);
        Receive(1, 4, count: 1);
        Receive(1, 4 | Quiet, count: 9);
        // The list keeps duplicates: the three count messages leave three entries for ID 1.
        Assert.Equal([1, 1, 1], Data.NeedFastUseItemList);
        // Only the best piece of equipment is suggested.
        Receive(2, New, 4, 1, Ring, 850, power: 10);
        Receive(3, New, 5, 1, BetterRing, 850, power: 20);
        Receive(4, New, 6, 1, Ring, 850, power: 15);
        Assert.Equal([1, 1, 1, 3], Data.NeedFastUseItemList);
    }

    [Fact]
    public void A_suggestion_stays_when_another_item_is_removed()
    {
        Receive(1, New, 3, 1, Potion, 1402);
        Receive(2, New | Quiet, 4, 1, 7, 1402);
        var offers = new SceneObject("Offers").Add<FastUseItemManager>();
        FastUseItemManager.OnInitWindow(true, null);
        var place = offers.Transform.LocalPosition;
        Receive(2, Gone);
        // The window's position tells whether the offer is still open: it stays put while item 1
        // exists and changes once that item goes.
        Assert.Equal((1, place), (FastUseItemManager.lastItemID, offers.Transform.LocalPosition));
        Receive(1, Gone);
        Assert.NotEqual(place, offers.Transform.LocalPosition);
    }

    [Fact]
    public void Used_item_types_cool_down()
    {
        var message = new GC_UpdateItemCD();
        foreach (var seconds in (uint[])[30, 2]) message.AddList(new ItemCDData { Cd_type = 1, Cd_time = seconds });
        message.AddList(new ItemCDData { Cd_type = 2, Cd_time = 0 });
        new GC_UPDATEITEMCDHandler().Execute(message);
        Data.UpdateItemCDLogic(0.5f);
        // Type 1 was sent twice and the later 2 seconds replace the 30, so 0.5 seconds leave 1.5.
        // Type 3 was never sent and reads 0.
        Assert.Equal((1.5f, 0f, 0f, 2), (Data.GetItemCD(1), Data.GetItemCD(2), Data.GetItemCD(3), Data.m_ItemCDList.Count));
        Data.UpdateItemCDLogic(1.6f);
        Assert.Single(Data.m_ItemCDList);
    }

    [Fact]
    public void An_item_event_starts_when_all_conditions_are_met()
    {
        var events = new ItemEventMgr();
        Assert.False(events.Check(1) || events.Check(0) || events.Check(5));
        Data.SetFlag(3, 1);
        // Event 2 passes although its flag list ends with an unpaired 4. Event 1 still lacks its 2
        // potions.
        Assert.Equal((false, true), (events.Check(1), events.Check(2)));
        Receive(1, New | Quiet, 3, 2, Potion, 1402);
        Assert.True(events.Check(1));
        events.Update();
        Assert.Equal(1, events.itemEventID);
        // A position on its own is not enough to start an event.
        Assert.False(events.Check(3));
        LuaManager.GetInstance().DoString("MissionManager = { GetMissionState = function(id) return id == 9 and 1 or 0 end }");
        // One listed mission in state 1 is enough. The tuple is evaluated from left to right, so
        // Check(4) runs before MissionID is read.
        Assert.Equal((true, 9), (events.Check(4), events.MissionID));
    }
}
