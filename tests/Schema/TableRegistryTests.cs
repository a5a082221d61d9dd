/*
 * Tests how TableManager loads, indexes and reloads tables, and what it logs when files are
 * missing or damaged. The test class itself plays the host and the asset bundle, so paths, log
 * entries and opened bundles can be inspected in its fields. Since the manager is static, the
 * constructor and Dispose wrap each test: they clear the loaded tables, install and remove the
 * host, and restore the loader. Most tests replace LoadFunc, often through Serve. The others use
 * the installed loader with a temporary folder.
 */
using ContentBuilder.Tables;
using GCGame.Table;

namespace Schema.Tests;

/// <summary>Tests for the table registry. The whole process shares it, so test classes that use it must not run in parallel.</summary>
[Collection("tables")]
public sealed class TableRegistryTests : IDisposable, ITableHost, ITableBundle
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    /// <summary>
    /// Field initialisers run before the constructor body and the test, so this is the loader as it
    /// was before any replacement.
    /// </summary>
    readonly Func<string, byte[]?> loader = TableManager.LoadFunc;
    readonly List<string> log = [];
    readonly List<string> bundled = [];
    /// <summary>
    /// While this is null, opening the bundle fails.
    /// </summary>
    Dictionary<string, byte[]>? bundle;

    public TableRegistryTests()
    {
        TableManager.Reset();
        TableManager.Host = this;
        TableManager.bHasCopyTableToPersistentFolder = true;
    }

    public void Dispose()
    {
        TableManager.LoadFunc = loader;
        TableManager.Host = null;
        TableManager.bHasCopyTableToPersistentFolder = false;
        // Without this, rows loaded by this test would still be there for the next one.
        TableManager.Reset();
        Directory.Delete(folder, recursive: true);
    }

    string ITableHost.PersistentDataPath => folder;
    string ITableHost.StreamingAssetsPath => "/streaming";
    void ITableHost.LogWarning(string text) => log.Add("warning: " + text);
    void ITableHost.LogError(string text) => log.Add("error: " + text);

    ITableBundle? ITableHost.OpenBundle(string path)
    {
        // Attempts are recorded even if they fail, so tests can count them.
        bundled.Add(path);
        return bundle == null ? null : this;
    }

    byte[]? ITableBundle.Load(string fileName) => bundle!.GetValueOrDefault(fileName);

    /// <summary>Serves the given table from memory, and all others as empty tables. Returns a function that returns the number of reads so far.</summary>
    static Func<int> Serve(string table, string json)
    {
        // The counter is shared by the loader and the returned function. It is raised atomically,
        // because tables may be loaded by several threads.
        var reads = 0;
        var bytes = TableWriter.Write(table, json);
        TableManager.LoadFunc = name =>
        {
            Interlocked.Increment(ref reads);
            // The suffix is cut off to get the table name, for which an empty table is written.
            return name == table + ".bin.bytes" ? bytes : TableWriter.Write(name[..^".bin.bytes".Length], "[]");
        };
        return () => reads;
    }

    [Fact]
    public void Rows_are_found_by_key_in_file_order()
    {
        var reads = Serve("StrDictionary", """
            [{ "Id": 5, "StrDictionary": "A" }, { "Id": 3, "StrDictionary": "B" }, { "Id": 5, "StrDictionary": "C" }, { "Id": 9 }, { "StrDictionary": "D" }]
            """);
        // A negative index is answered with null before the file is even read.
        Assert.Null(TableManager.GetStrDictionaryByID(5, -1));
        Assert.Equal(0, reads());

        // Keys appear in the order of their first row. The two rows with 5 share an entry, and the
        // row without an Id gets key 0.
        Assert.Equal([5, 3, 9, 0], TableManager.GetStrDictionary().Keys);
        Assert.Equal(["A", "C"], TableManager.GetStrDictionaryByID(5)!.Select(row => row.StrDictionary));
        Assert.Equal("C", TableManager.GetStrDictionaryByID(5, 1)!.StrDictionary);
        Assert.Null(TableManager.GetStrDictionaryByID(5, 2));
        Assert.Null(TableManager.GetStrDictionaryByID(4));
        Assert.Null(TableManager.GetStrDictionaryByID(4, 0));
        Assert.Same(TableManager.GetStrDictionary(), TableManager.GetStrDictionary());
        Assert.Equal(1, reads());
    }

    [Theory]
    [InlineData("HuodongTime", """{ "Id": 255 }""", 255)]
    [InlineData("NPCSkillAll", """{ "Id": -5 }""", -5)]
    [InlineData("RoleName", """{ "Id": "12" }""", 12)]
    public void Keys_of_every_type_are_converted_to_numbers(string table, string row, int key)
    {
        Serve(table, $"[{row}]");
        // The accessor is looked up by name, because the row type differs per table. The
        // non-generic interface allows one check for them all.
        var index = (System.Collections.IDictionary)typeof(TableManager).GetMethod("Get" + table)!.Invoke(null, null)!;
        Assert.True(index.Contains(key));
    }

    [Fact]
    public void A_row_with_an_invalid_text_key_is_skipped_and_logged()
    {
        Serve("RoleName", """[{ "Id": "1" }, { "Id": "one" }, { "Id": "2" }]""");
        Assert.Equal([1, 2], TableManager.GetRoleName().Keys);
        // Rows are counted from 0, so row 1 is the second one. The rows around it stay available.
        Assert.Equal("error: Ignored row 1 of table RoleName, because its key is not a number", Assert.Single(log));
    }

    [Fact]
    public void Loading_all_tables_reads_every_file_once_even_during_look_ups()
    {
        var reads = Serve("StrDictionary", """[{ "Id": 1 }]""");
        var rows = new Tab_StrDictionary[8];
        Parallel.For(0, rows.Length, i =>
        {
            // Half of the iterations load everything while the others only look up a row, so both
            // ways of loading compete for the same table.
            if (i % 2 == 0) new TableManager().InitTable();
            rows[i] = TableManager.GetStrDictionaryByID(1, 0)!;
        });
        Assert.All(rows, row => Assert.Same(rows[0], row));
        // One read per table shows that no thread loaded a file a second time.
        Assert.Equal(TableDescriptors.All.Count, reads());

        TableManager.Reset();
        Assert.NotSame(rows[0], TableManager.GetStrDictionaryByID(1, 0));
    }

    [Fact]
    public void Loading_all_tables_stops_at_a_missing_file()
    {
        var names = new List<string>();
        TableManager.LoadFunc = name =>
        {
            names.Add(name);
            // The fourth file is missing. The recorded names prove that loading follows the order
            // of TableDescriptors.All and asks for nothing after the failure.
            return names.Count == 4 ? null : TableWriter.Write("ItemBase", "[]");
        };
        var error = Assert.Throws<FileNotFoundException>(() => TableManager.InitAll());
        Assert.Equal(TableDescriptors.All.Take(4).Select(table => table.Name + ".bin.bytes"), names);
        Assert.Contains("ActiveBounsMap.bin.bytes", error.Message);
    }

    [Fact]
    public void A_damaged_file_is_reported_without_allocating_memory_for_its_counts()
    {
        // This file claims to contain two billion rows.
        TableManager.LoadFunc = _ => Convert.FromHexString("0C000000" + "0600080004000000" + "08000000" + "04000000" + "FFFFFF7F");
        // The last four bytes are the little-endian number 2,147,483,647. The allocation limit
        // proves that the count is checked against the file before memory is reserved for it.
        var before = GC.GetAllocatedBytesForCurrentThread();
        var error = Assert.Throws<ArgumentOutOfRangeException>(() => TableManager.GetItemBase());
        Assert.Contains("ItemBase.bin.bytes", error.Message);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }

    [Fact]
    public void Files_are_read_from_the_persistent_folder_and_then_from_the_bundle()
    {
        var tables = Directory.CreateDirectory(folder + "/ResData/Tables").FullName;
        // This test keeps the installed loader, because the order of its sources is what is being
        // checked.
        File.WriteAllBytes(tables + "/Adaptive.bin.bytes", TableWriter.Write("Adaptive", """[{ "Id": 1 }]"""));
        bundle = new() { ["KeyCode.bin.bytes"] = TableWriter.Write("KeyCode", """[{ "Id": 2 }]""") };

        Assert.Equal([1], TableManager.GetAdaptive().Keys);
        // The bundle is not opened as long as the file is in the folder.
        Assert.Empty(bundled);
        Assert.Equal([2], TableManager.GetKeyCode().Keys);
        Assert.Equal(["/streaming/Tables/tablefilelist.assetbundle"], bundled);
        Assert.Empty(log);

        // Missing in both places: the loader logs an error, and the accessor throws.
        Assert.Throws<FileNotFoundException>(() => TableManager.GetHelper());
        Assert.Equal(["error: The table bundle has no file Helper.bin.bytes"], log);
    }

    [Fact]
    public void Missing_folders_and_bundles_are_logged()
    {
        // With this flag off, the loader logs a warning and turns to the bundle, which cannot be
        // opened here. It then returns null instead of throwing.
        TableManager.bHasCopyTableToPersistentFolder = false;
        Assert.Null(TableManager.LoadFunc("Adaptive.bin.bytes"));
        Assert.Equal(
        [
            "warning: Load Table Adaptive.bin.bytes Before Copy Table to Persistent Folder ",
            "error: Get TableFileBundle error Bundle is null with path /streaming/Tables/tablefilelist.assetbundle",
            "error: tableAssetBundle is null Adaptive.bin.bytes",
        ], log);
        // A failed attempt is not remembered, so the second call tries to open the bundle again.
        TableManager.LoadFunc("Adaptive.bin.bytes");
        Assert.Equal(2, bundled.Count);
    }
}
