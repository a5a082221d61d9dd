/*
 * Checks the lookups of TableTools against a few rows per table. The constructor replaces the
 * static table loader with one that packs the text in Rows, and Dispose restores it; both call
 * Reset so that tables loaded earlier are not used again.
 */
using ContentBuilder.Tables;
using Engine;
using GCGame.Table;

namespace Client.Tests.Data;

[Collection("tables")]
public sealed class TableToolsTests : IDisposable
{
    readonly Func<string, byte[]?> loader = TableManager.LoadFunc;

    static readonly Dictionary<string, string> Rows = new()
    {
        ["Teleport"] = """[{ "Id": 2, "SrcSceneID": 7 }, { "Id": 3, "SrcSceneID": 8 }, { "Id": 3, "SrcSceneID": 7 }, { "Id": 1, "SrcSceneID": 7 }]""",
        ["GameFunctionOpenFlag"] = """[{ "Id": 1, "ServerFlagIndex": 5 }, { "Id": 2 }, { "Id": 3, "ServerFlagIndex": 5 }]""",
        ["SceneInfo"] = """[{ "Id": 7, "LocalCopyScn": 1 }, { "Id": 8 }]""",
        ["ClientMonsterGenerator"] = """[{ "Id": 7 }, { "Id": 8 }]""",
    };

    public TableToolsTests()
    {
        // The file name without its ending is the table name. A table that Rows lacks is packed
        // without rows.
        TableManager.LoadFunc = file =>
        {
            var table = file[..^".bin.bytes".Length];
            return TableWriter.Write(table, Rows.GetValueOrDefault(table, "[]"));
        };
        TableManager.Reset();
    }

    public void Dispose()
    {
        TableManager.LoadFunc = loader;
        TableManager.Reset();
    }

    /// <summary>
    /// The first row with Id 3 belongs to scene 8 and wins over the second, so scene 7 keeps 2 and
    /// 1, in the order of the rows.
    /// </summary>
    [Fact]
    public void Teleports_of_a_scene_are_ordered_by_key() =>
        Assert.Equal([2, 1], TableTools.GetSenceTeleport(7).Select(row => row.Id));

    [Fact]
    public void A_repeated_server_flag_keeps_its_first_function() =>
        Assert.Equal([(5, 1)], TableTools.GetFunctionOpenFlagWithFlagIndex().Select(entry => (entry.Key, entry.Value.Id)));

    /// <summary>
    /// Scene 8 has a generator row but no LocalCopyScn, and scene 9 has no row; both give an empty
    /// list, not null.
    /// </summary>
    [Theory]
    [InlineData(7, 1)]
    [InlineData(8, 0)]
    [InlineData(9, 0)]
    public void Only_local_scenes_have_client_monsters(int scene, int monsters) =>
        Assert.Equal(monsters, TableTools.GetClientMonstersBySceneId(scene)!.Count);

    /// <summary>
    /// The fourth part sets alpha when there are exactly four; with three or five parts alpha is 1.
    /// Two parts are too few and give zero throughout.
    /// </summary>
    [Theory]
    [InlineData("1-0.5-0", 1, 0.5, 0, 1)]
    [InlineData("1-0.5-0-0.25", 1, 0.5, 0, 0.25)]
    [InlineData("1-0.5-0-0.25-9", 1, 0.5, 0, 1)]
    [InlineData("1-0.5", 0, 0, 0, 0)]
    public void Colours_are_parsed_from_text(string text, float red, float green, float blue, float alpha) =>
        Assert.Equal(new Colour(red, green, blue, alpha), TableTools.ConvertStringToColor(text));
}
