/*
 * Sets up a small game world for item tests and gives short ways to act in it. Open returns a new
 * Arena whose tables are written here as JSON, so the prices, limits and stack sizes that tests
 * expect come from these rows. Give changes a character's goods directly on the server, while
 * Order and Buy send the messages of a client. Such a request has no effect on the server until
 * the test lets the arena or server run on.
 */
using GCGame.Table;
using Server.Items;
using Server.Tests.Combat;

namespace Server.Tests.Items;

/// <summary>An arena with items of every type, and methods to use them in tests.</summary>
static class Bazaar
{
    /// <summary>
    /// Herb to Whistle must equal the Ids of ItemBase rows in Open, because Give looks kinds up by
    /// these numbers.
    /// </summary>
    public const int Herb = 1, HealthDrink = 5, Sword = 101, GoodSword = 102, Robe = 103, ForeignSword = 104, MasterSword = 105, Gem = 201,
        Ore = 301, Essence = 302, Dress = 401, Whistle = 402, Fury = 1;

    /// <summary>
    /// A test that passes a path can later open another arena with the same data. The rows are
    /// chosen for edge cases: two swords from offer 2 cost 4,000,000,000, which is more than an int
    /// can hold, and ForeignSword and MasterSword differ from Sword in role and level so that a new
    /// character cannot use them. ItemReinfoce has only levels 1 and 2, so a sword of strength 2
    /// has no next level.
    /// </summary>
    public static Arena Open(string? file = null) => new()
    {
        DataFile = file,
        ["ItemBase"] = """
            [{"Id": 1, "Type": 1601, "StackNum": 10, "SellValue": 3, "IsCanStore": true},
             {"Id": 5, "Type": 1402, "StackNum": 10, "SellValue": 2, "CdType": 1, "CDTime": 10, "IsCanStore": true},
             {"Id": 101, "Type": 101, "StackNum": 1, "Level": 1, "RoleLimit": 1, "SellValue": 40, "Binding": 3, "VisualID": 2, "IsCanStore": true,
              "Basis": [24, 21], "Initial": [15, 50], "Total": [10, 0], "ReinforceLimit": 2, "Refine": [26], "Refineinitial": [0], "Refinetotal": [20], "RefineLimit": 2, "RefineExp": 30},
             {"Id": 102, "Type": 101, "StackNum": 1, "SellValue": 90, "VisualID": 3, "Basis": [24], "Initial": [25]},
             {"Id": 103, "Type": 301, "StackNum": 1, "SellValue": 50, "VisualID": 7, "IsCanStore": true, "Basis": [26], "Initial": [5]},
             {"Id": 104, "Type": 101, "StackNum": 1, "RoleLimit": 2, "VisualID": 4},
             {"Id": 105, "Type": 101, "StackNum": 1, "Level": 9, "VisualID": 4},
             {"Id": 201, "Type": 1001, "StackNum": 5, "SellValue": 10, "IsCanStore": true, "Basis": [24], "Initial": [4]},
             {"Id": 301, "Type": 1205, "StackNum": 20, "SellValue": 5, "IsCanStore": true},
             {"Id": 302, "Type": 1203, "StackNum": 20, "SellValue": 5, "RefineExp": 60, "IsCanStore": true},
             {"Id": 401, "Name": "Moth dress", "Type": 1501, "StackNum": 1, "SellValue": -1, "Fishion": [9, 1001, 1002, 2001, 2002]},
             {"Id": 402, "Name": "Lantern moth", "Type": 1502, "StackNum": 1, "SellValue": -1}]
            """,
        ["PlayerCombination"] = """[{"Id": 1, "Combination": "1*5"}, {"Id": 2, "Combination": "2*11"}]""",
        ["ItemShop"] = """[{"Id": 1, "Item": 5, "Money": 4}, {"Id": 2, "Item": 101, "Money": 2000000000}]""",
        ["ItemReinfoce"] = """
            [{"Id": 1, "Percentage": 0.5, "Materials1": 301, "Num1": 2, "Price": 10, "Probability": 1},
             {"Id": 2, "Percentage": 1, "Materials1": 301, "Num1": 3, "Price": 20, "Probability": 1}]
            """,
        ["ItemRefine"] = """[{"Id": 1, "Percentage": 0.5, "Materials1": 100}, {"Id": 2, "Percentage": 1, "Materials1": 200}]""",
        ["Drugs"] = """[{"Id": 1, "Blood": 120, "Magic": 40}]""",
        ["ItemCombine"] = """[{"Id": 1, "Combination": "201", "CombinationNum": "3", "Cost": 10, "Result": "102"}]""",
        ["HuoBanZong"] = """[{"Id": 3, "RoleAttrId": 201, "ItemId": 402}]""",
        ["CombatStrength"] = """[{"Id": 1, "AtbId": 24, "IsRoleCount": 1, "IsEquipCount": 1, "ConverRatio": 2}]""",
        ["BuffTable"] = """[{"Id": 1, "BuffType": 1, "AddType": 2, "Time": 9, "ValueTableID": [1]}]""",
        ["BuffValue"] = """[{"Id": 1, "ValueType": 24, "Value": 70}]"""
    };

    /// <summary>
    /// The account must exist and have a character, so call this after the player has entered. It
    /// looks only at the first character.
    /// </summary>
    public static Goods GoodsOf(this GameServer server, string name) => server.Accounts.Find(name)!.Characters[0].Goods;

    /// <summary>Gives a character items and returns the ID of the newest stack.</summary>
    public static uint Give(this GameServer server, string name, int kind, int count = 1)
    {
        var goods = server.GoodsOf(name);
        // Add returns the number of items that did not fit, so anything but 0 means that the test
        // has filled the bag by mistake.
        Assert.Equal(0, goods.Add(server.Content!.Items[kind], count));
        // If the items only fill up a stack that is already there, this is the ID of that older
        // stack: 3 herbs and then 4 herbs make one stack of 7.
        return goods.Items.Last(item => item.Kind == kind).Id;
    }

    /// <summary>Sends an item request as the client's windows and scripts do.</summary>
    public static void Order(this GameClient client, uint request, uint id, uint first = 0, uint second = 0, params uint[] heaps)
    {
        var order = new CG_Item_Operate_Req();
        order.SetWID(id);
        order.SetNOptType(request);
        order.SetNData1(first);
        // With 0 the field stays unset in the message, so a test cannot use this method to send an
        // explicit 0 here.
        if (second > 0)
            order.SetNData2(second);
        // These are the IDs of further stacks that the request uses, such as the essence that
        // refines a sword.
        foreach (var heap in heaps)
            order.AddWNeedID(heap);
        client.Send(order, MessageID.PACKET_CG_ITEM_OPERATE_REQ);
    }

    /// <summary>
    /// The offer is the Id of an ItemShop row and not an item kind. Offer 1 sells health drinks for
    /// 4 coins each.
    /// </summary>
    public static void Buy(this GameClient client, int offer, int count)
    {
        var order = new CG_ItemShop_bug();
        order.SetNShopID(offer);
        order.SetNNums(count);
        client.Send(order, MessageID.PACKET_CG_ITEMSHOP_BUG);
    }
}
