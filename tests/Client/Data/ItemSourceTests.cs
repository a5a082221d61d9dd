/*
 * Checks how items written with named fields become rows in several tables. The constructor fills
 * a temporary folder with the small tables that the names refer to and with the three items in
 * Things. A test may overwrite one of these files; then TableSources.Read turns the folder into
 * table text, or TableWriter.WriteAll also checks rows and references while packing. The script
 * tables are made from the same result. Dispose deletes the folder with its output.
 */
using System.Text.Json.Nodes;
using ContentBuilder.Tables;

namespace Client.Tests.Data;

/// <summary>Tests for items written with named fields, and the tables generated from them.</summary>
public sealed class ItemSourceTests : IDisposable
{
    const string Things = """
        [
          { "id": 7, "name": "Oar", "type": "Sword", "for": "Ferrymen", "price": 60, "worth": 5, "picture": "sword_ferry", "text": "Wet.",
            "held": { "Weapon_R": "sword_ferry" }, "traits": { "Attack": [10, 2] } },
          { "id": 8, "name": "Coat", "type": "Coat", "picture": "dress", "text": "Dry.", "bodies": { "player_male": "male_silk" } },
          { "id": 9, "name": "Gown", "type": "Coat", "picture": "dress", "text": "Red.", "bodies": { "player_male": "male_festival" }, "colours": ["FF0000"] }
        ]
        """;

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("things-");

    public ItemSourceTests()
    {
        Write("ItemType", """[{ "TypeId": 101, "Type": "Sword" }, { "TypeId": 301, "Type": "Coat" }]""");
        Write("PlayerCombination", """[{ "Id": 1, "Combination": "1*5", "Display": "Ferrymen" }]""");
        Write("GameAtb", """[{ "Id": 24, "TraitName": "Attack" }]""");
        Write("ItemReinfoce", """[{ "Id": 1 }, { "Id": 2 }]""");
        Write("ArmorVisual", """[{ "Id": 1, "RoleModelIDJianKe": 4, "RoleModelIDSanXian": 5 }]""");
        Write("RoleModel", """[{ "Id": 4, "ResPath": "player_male", "Size": 3 }, { "Id": 5, "ResPath": "player_female" }]""");
        Write("items/all", Things);
    }

    public void Dispose() => folder.Delete(recursive: true);

    void Write(string name, string text)
    {
        var path = Path.Combine(folder.FullName, name + ".json");
        // Names such as "items/all" contain a subfolder, which has to exist before the file is
        // written.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>
    /// Generated rows come before the handwritten ones, so row 0 of RoleModel is the body made for
    /// item 8. It has its own ResPath but keeps Size 3 from player_male, and its number is 10080.
    /// ArmorVisual points to it in the column that held model 4, while the column with model 5
    /// stays as it was. ReinforceLimit 2 matches the two rows of ItemReinfoce, and a missing
    /// "worth" gives SellValue -1.
    /// </summary>
    [Theory]
    [InlineData("ItemBase", 0, "Type", "101")]
    [InlineData("ItemBase", 0, "RoleLimit", "1")]
    [InlineData("ItemBase", 0, "Basis", "[24]")]
    [InlineData("ItemBase", 0, "Total", "[2]")]
    [InlineData("ItemBase", 0, "ReinforceLimit", "2")]
    [InlineData("ItemBase", 0, "VisualID", "7")]
    [InlineData("ItemBase", 1, "SellValue", "-1")]
    [InlineData("ItemBase", 2, "Fishion", "[9,-65535,0]")]
    [InlineData("ItemShop", 0, "Money", "60")]
    [InlineData("HangingVisual", 0, "HangingModelIDYouXia", "[7]")]
    [InlineData("ArmorVisual", 0, "RoleModelIDJianKe", "10080")]
    [InlineData("ArmorVisual", 0, "RoleModelIDSanXian", "5")]
    [InlineData("RoleModel", 0, "Size", "3")]
    [InlineData("RoleModel", 0, "ResPath", "\"male_silk\"")]
    public void Items_become_table_rows(string table, int row, string column, string value) =>
        Assert.Equal(value, JsonNode.Parse(TableSources.Read(folder.FullName)[table])![row]![column]!.ToJsonString());

    [Theory]
    [InlineData("\"Oar\", \"type\": \"Sword\"", "\"Oar\", \"type\": \"Spoon\"", "all.json, line 2: there is no item type Spoon")]
    [InlineData("\"Attack\"", "\"Charm\"", "all.json, line 3: there is no attribute Charm")]
    [InlineData("\"male_silk\"", "\"male_wool\"", "all.json, line 4: there is no model male_wool")]
    [InlineData("\"id\": 8", "\"id\": 7", "all.json, line 4: the id 7 is already taken by another item")]
    public void An_error_is_reported_with_its_line(string right, string wrong, string message)
    {
        Write("items/all", Things.Replace(right, wrong));
        Assert.StartsWith(message, Assert.Throws<TableSourceException>(() => TableSources.Read(folder.FullName)).Message);
    }

    /// <summary>
    /// The 0 in Item and the -1 in SrcSceneID count as no reference, so the faults are about 70 and
    /// 9. A table without a file counts as empty. The rows given here replace the file that the
    /// constructor may have written for the same table.
    /// </summary>
    [Theory]
    [InlineData("ItemReinfoce", """{ "Id": 1 }, { "Id": 3 }""", "ItemReinfoce: rows must be numbered from 1 without gaps, but 2 is missing")]
    [InlineData("Teleport", """{ "Id": 4 }, { "Id": 4 }""", "Teleport: there is more than one row with the key 4")]
    [InlineData("Teleport", """{ "Id": 4, "SrcSceneID": -1, "DstSceneID": 9 }""", "Teleport, Id 4: DstSceneID 9 does not exist in SceneInfo, which is empty")]
    [InlineData("MissionDictionary", """{ "Id": 4 }""", "MissionDictionary, Id 4: Id 4 does not exist in MissionBaseNew, which is empty")]
    [InlineData("WelfareTime", """{ "Id": 1, "Item": [0, 7, 70] }""", "WelfareTime, Id 1: Item 70 does not exist in ItemBase. Available rows: 7, 8, 9")]
    public void Invalid_rows_are_rejected(string table, string rows, string fault)
    {
        Write(table, $"[{rows}]");
        Assert.Contains(fault, Assert.Throws<TableSourceException>(() => TableWriter.WriteAll(folder.FullName, Path.Combine(folder.FullName, "out"))).Message);
    }

    [Fact]
    public void Scripts_get_the_same_rows()
    {
        var script = ScriptTables.Write(TableSources.Read(folder.FullName));
        // The price of item 7 makes a shop row in the script as well, with the item's id as its
        // key.
        Assert.Contains("[7] = { Id = 7, Item = 7, Money = 60, },", script);
        Assert.Contains("Name = \"Oar\"", script);
    }
}
