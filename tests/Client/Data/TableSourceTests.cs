/*
 * Checks what TableSources.Read does with handwritten rows: it resolves templates, adds missions
 * to dialogues and reports faults with their table and, where known, the row or line. Each test
 * writes its own tables into a temporary folder, and AssertRow compares one row of the result as
 * JSON.
 */
using System.Text.Json.Nodes;
using ContentBuilder.Tables;

namespace Client.Tests.Data;

/// <summary>Tests for handwritten rows and the values that the packer adds to them.</summary>
public sealed class TableSourceTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tables-");

    public void Dispose() => folder.Delete(recursive: true);

    void Write(string table, string rows) => File.WriteAllText($"{folder}/{table}.json", rows);

    void AssertRow(string table, int index, string row)
    {
        var made = JsonNode.Parse(TableSources.Read(folder.FullName)[table])![index];
        // The actual row is passed as the message, so a failure shows it.
        Assert.True(JsonNode.DeepEquals(JsonNode.Parse(row), made), made?.ToJsonString());
    }

    /// <summary>
    /// Templates form a chain: row 5 gets HitAnim from row 3 through row 4. The written Size 0
    /// counts as a value and is not replaced by 3. The field "template" is left out of the result.
    /// </summary>
    [Fact]
    public void A_row_inherits_missing_values_from_its_template()
    {
        Write("RoleModel", """[{ "Id": 3, "Name": "Moth", "Size": 3, "HitAnim": ["hit"] }, { "Id": 4, "template": 3, "Size": 0 }, { "Id": 5, "template": 4, "Name": "Wasp" }]""");
        AssertRow("RoleModel", 1, """{ "Id": 4, "Name": "Moth", "Size": 0, "HitAnim": ["hit"] }""");
        AssertRow("RoleModel", 2, """{ "Id": 5, "Name": "Wasp", "Size": 0, "HitAnim": ["hit"] }""");
    }

    /// <summary>
    /// A mission reaches a dialogue through the DialogID of its character. Mission 5 starts and
    /// ends with character 102 but is listed once. The order is that of the mission rows, hence 7,
    /// 5, 6.
    /// </summary>
    [Fact]
    public void Characters_who_start_or_end_a_mission_offer_it_in_their_dialogue()
    {
        Write("RoleAttr", """[{ "Id": 101, "DialogID": 1 }, { "Id": 102, "DialogID": 2 }]""");
        Write("NPCDialogNew", """[{ "Id": 1 }, { "Id": 2 }, { "Id": 3 }]""");
        Write("MissionDictionary", """[{ "Id": 7, "CompleteNpcDataID": 102 }, { "Id": 5, "AcceptNpcDataID": 102, "CompleteNpcDataID": 102 }, { "Id": 6, "AcceptNpcDataID": 101, "CompleteNpcDataID": 102 }]""");
        AssertRow("NPCDialogNew", 0, """{ "Id": 1, "MissionID": [6] }""");
        AssertRow("NPCDialogNew", 1, """{ "Id": 2, "MissionID": [7, 5, 6] }""");
        AssertRow("NPCDialogNew", 2, """{ "Id": 3, "MissionID": [] }""");
    }

    [Theory]
    [InlineData("RoleModel", """{ "Id": 4, "template": 5 }, { "Id": 5 }""", "RoleModel, Id 4: there is no row 5 above it to use as a template")]
    [InlineData("RoleModel", """{ "Id": 4, "Size": 1, "Size": 2 }""", "RoleModel: ")]
    [InlineData("RoleModel", """{ "Id": 4 }, 5""", "RoleModel, row 2: a row must be an object")]
    [InlineData("RoleModel", "{ \"Id\": 4 },\n{ \"Id\": 5 \"Size\": 1 }", "RoleModel, line 2: ")]
    [InlineData("MissionDictionary", """{ "Id": 8, "AcceptNpcDataID": 201 }""", "MissionDictionary, Id 8: AcceptNpcDataID 201 has no dialogue")]
    public void An_error_is_reported_with_its_row(string table, string rows, string message)
    {
        Write("RoleAttr", """[{ "Id": 201, "DialogID": -1 }]""");
        Write(table, $"[{rows}]");
        Assert.StartsWith(message, Assert.Throws<TableSourceException>(() => TableSources.Read(folder.FullName)).Message);
    }
}
