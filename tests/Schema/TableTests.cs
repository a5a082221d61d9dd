/*
 * Checks that the generated FlatBuffers row classes read back what TableWriter makes from JSON,
 * and that damaged input fails in a controlled way. Rows and Filter do the round trip in memory:
 * JSON becomes bytes, a TableFile wraps them, and the root or its first row is returned. Other
 * tests bypass these helpers to read a buffer built by hand, bytes with one value overwritten, and
 * files cut short. The last two cover TableWriter alone, which must refuse bad rows with a
 * TableSourceException.
 */
using ContentBuilder.Tables;
using GCGame.Table;
using Google.FlatBuffers;

namespace Schema.Tests;

/// <summary>Tests for reading rows through their generated classes, including files that are damaged or written by other tools.</summary>
[Collection("tables")]
public class TableTests
{
    static Tab_StrFilter Filter(string row) => Rows<Tabs_StrFilter>("StrFilter", $"[{row}]").GetData(0)!;

    /// <summary>
    /// A FlatBuffers file starts with the offset of its root table, so GetInt(0) is the position
    /// that __init needs. Using __init lets one generic helper serve different root classes.
    /// </summary>
    static TRoot Rows<TRoot>(string table, string json) where TRoot : IFlatbufferObject, new()
    {
        var file = new TableFile(table, TableWriter.Write(table, json));
        var root = new TRoot();
        root.__init(file.GetInt(0), file);
        return root;
    }

    [Fact]
    public void Columns_are_read_as_written()
    {
        var row = Filter("""{ "Id": 7, "SzString": "禁词", "Type": [true, false, true] }""");
        Assert.Equal((7, "禁词", 3, 3), (row.Id, row.SzString, row.TypeLength, row.getTypeCount()));
        Assert.Equal([true, false, true], row.Type);
        // The accessors differ outside the list: GetTypebyIndex returns false for 3 and -1, while
        // GetType throws for such an index.
        Assert.Equal((true, false, true, false, false), (row.GetType(2), row.GetType(1), row.GetTypebyIndex(0), row.GetTypebyIndex(3), row.GetTypebyIndex(-1)));
        // The counts are bytes, not characters: two characters of three UTF-8 bytes each give 6,
        // and three one-byte flags give 3.
        Assert.Equal((6, 3), (row.GetSzStringBytes()!.Value.Count, row.GetTypeBytes()!.Value.Count));
        Assert.Same(row.SzString, row.SzString);
        Assert.Same(row.Type, row.Type);
    }

    [Fact]
    public void Every_column_type_keeps_its_range()
    {
        // An unsigned column would lose -1 and a signed byte would lose 200, so these values catch
        // a column read with the wrong type.
        var scene = Rows<Tabs_SceneInfo>("SceneInfo", """[{ "ScnType": -1, "CityType": 200, "ThingLimit": -2147483648, "DefaultPitch": 1.5, "NeerScn": [3, -4] }]""").GetData(0)!;
        Assert.Equal((-1, 200, int.MinValue, 1.5f), (scene.ScnType, scene.CityType, scene.ThingLimit, scene.DefaultPitch));
        Assert.Equal((8, 3, -4), (scene.GetNeerScnBytes()!.Value.Count, scene.GetNeerScn(0), scene.GetNeerScnbyIndex(1)));
    }

    [Fact]
    public void Missing_columns_return_default_values()
    {
        var filter = Filter("{}");
        Assert.Equal((0, "", 0), (filter.Id, filter.SzString, filter.TypeLength));
        Assert.Empty(filter.Type);
        Assert.Equal((false, false), (filter.GetType(0), filter.GetTypebyIndex(0)));
        Assert.Null(filter.GetSzStringBytes());
        Assert.Null(filter.GetTypeBytes());

        var help = Rows<Tabs_HelpInfo>("HelpInfo", "[{}]").GetData(0)!;
        // For a missing list of strings GetExplain gives null, but GetExplainbyIndex gives an
        // empty string.
        Assert.Equal((null, ""), (help.GetExplain(0), help.GetExplainbyIndex(0)));
        Assert.Empty(help.Explain);
    }

    /// <summary>A packed colour uses all 32 bits.</summary>
    [Fact]
    public void Large_numbers_keep_all_their_digits()
    {
        // 16777217 is 2^24 + 1, the first whole number a float cannot hold. Passing through a
        // float would turn it into 16777216.
        var row = Rows<Tabs_ItemBase>("ItemBase", """[{ "Id": 16777217, "Fishion": [-1598779135, 2147483647] }]""").Data[0];
        Assert.Equal(16777217, row.Id);
        Assert.Equal([-1598779135, 2147483647], row.Fishion);
    }

    [Fact]
    public void An_empty_table_has_no_rows()
    {
        var root = Rows<Tabs_ItemBase>("ItemBase", "[]");
        // Read as little-endian: the root table is at 8, the vtable at 4 has size 4 and table size
        // 4, and the table points 4 bytes back to it. No list is stored at all, which is why
        // GetData(0) returns null below instead of throwing.
        Assert.Equal("080000000400040004000000", Convert.ToHexStringLower(TableWriter.Write("ItemBase", "[]")));
        Assert.Equal((0, 0), (root.DataLength, root.Data.Length));
        Assert.Null(root.GetData(0));
        Assert.Null(root.GetDatabyIndex(0));
    }

    [Fact]
    public void Rows_are_created_on_each_access_except_through_the_cached_array()
    {
        var root = Rows<Tabs_StrFilter>("StrFilter", """[{ "Id": 1 }, { "Id": 2 }]""");
        Assert.NotSame(root.GetData(1), root.GetData(1));
        Assert.Same(root.Data[1], root.GetDatabyIndex(1));
        Assert.Equal([1, 2], root.Data.Select(row => row.Id));
        Assert.Null(root.GetDatabyIndex(2));
    }

    /// <summary>Any byte except 0 is true, and bytes 4 to 7 may contain an identifier.</summary>
    [Fact]
    public void Files_of_other_writers_are_read_correctly()
    {
        var builder = new FlatBufferBuilder(64);
        builder.StartVector(1, 2, 1);
        // The builder fills a vector from the back, so adding 0 and then 2 stores [2, 0], which
        // reads as true, false.
        builder.AddByte(0);
        builder.AddByte(2);
        var flags = builder.EndVector();
        builder.StartTable(3);
        // Slot 2 is Type. Slots 0 and 1 stay unset, so Id and SzString must return their defaults.
        builder.AddOffset(2, flags.Value, 0);
        builder.Finish(builder.EndTable(), "TEST");

        var row = Tab_StrFilter.GetRootAsTab_StrFilter(new ByteBuffer(builder.SizedByteArray()));
        Assert.Equal([true, false], row.Type);
        Assert.Equal((0, ""), (row.Id, row.SzString));
    }

    [Fact]
    public void An_index_outside_a_list_is_an_error()
    {
        var row = Filter("""{ "Id": 7, "SzString": "a", "Type": [true] }""");
        Assert.Throws<ArgumentOutOfRangeException>(() => row.GetType(1));
        Assert.Throws<ArgumentOutOfRangeException>(() => row.GetType(-1));
        Assert.Throws<ArgumentOutOfRangeException>(() => Rows<Tabs_StrFilter>("StrFilter", "[{}]").GetData(1));
    }

    /// <summary>Reading a damaged file must either return a value or throw the range error. It must not allocate memory based on damaged counts.</summary>
    [Fact]
    public void A_damaged_byte_does_no_harm()
    {
        var bytes = TableWriter.Write("HelpInfo", """[{ "Id": 1, "IsAutoPush": true, "Explain": ["one", "two"], "Picture": ["three"] }, { "Id": 2, "Explain": [] }]""");
        // In the highest byte of a count or offset, 0x7F makes it huge and 0x80 or 0xFF makes it
        // negative, while 0x00 clears whatever was there. Each value is tried at each position, on
        // a fresh copy.
        foreach (var value in new byte[] { 0x00, 0x7F, 0x80, 0xFF })
            for (var at = 0; at < bytes.Length; at++)
            {
                var damaged = (byte[])bytes.Clone();
                damaged[at] = value;
                var before = GC.GetAllocatedBytesForCurrentThread();
                try
                {
                    var root = Tabs_HelpInfo.GetRootAsTabs_HelpInfo(new TableFile("HelpInfo", damaged));
                    foreach (var row in root.Data)
                        if (row != null) _ = (row.Id, row.IsAutoPush, row.Explain, row.Picture);
                }
                catch (ArgumentOutOfRangeException)
                {
                }
                // The limit also covers the TableFile and a thrown exception. An array sized by a
                // count near two billion would far exceed it.
                Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 20_000);
            }
    }

    [Fact]
    public void A_truncated_file_does_no_harm()
    {
        var bytes = TableWriter.Write("StrFilter", """[{ "Id": 1, "SzString": "word", "Type": [true] }]""");
        for (var length = 0; length < bytes.Length; length++)
        {
            try
            {
                // Opening the root belongs inside the try, because a very short file can already
                // fail here. An exception of another type escapes and fails the test.
                var root = Tabs_StrFilter.GetRootAsTabs_StrFilter(new TableFile("StrFilter", bytes[..length]));
                if (root.DataLength > 0 && root.GetData(0) is { } row) _ = (row.Id, row.SzString, row.Type);
            }
            catch (ArgumentOutOfRangeException)
            {
            }
        }
    }

    /// <summary>
    /// Messages identify a row by its Id, not its position: the row with Id 3 is the second one.
    /// 2147483648 is one more than an int can hold. The last case is cut off, so the JSON error
    /// itself must arrive as a TableSourceException that names the table.
    /// </summary>
    [Theory]
    [InlineData("""[{ "Id": 7 }, { "Id": 3, "Word": "x" }]""", "StrFilter, Id 3: there is no column Word")]
    [InlineData("""[{ "Id": 1 }, { "Id": 1.5 }]""", "StrFilter, Id 1.5: 1.5 is not a valid value for Id")]
    [InlineData("""[{ "Id": 2147483648 }]""", "2147483648 is not a valid value for Id")]
    [InlineData("""[{ "SzString": null }]""", "null is not a valid value for SzString")]
    [InlineData("""[{ "Type": true }]""", "true is not a valid value for Type")]
    [InlineData("""{ "Id": 1 }""", "must be in an array")]
    [InlineData("""[{ "Id": 1 """, "StrFilter: ")]
    public void Invalid_rows_are_rejected(string json, string fault) =>
        Assert.Contains(fault, Assert.Throws<TableSourceException>(() => TableWriter.Write("StrFilter", json)).Message);

    [Fact]
    public void Secrets_are_rejected_in_table_files() =>
        Assert.Throws<TableSourceException>(() => TableWriter.Write("WechatSDKInfo", """[{ "Id": 1, "WeChatAppSecret": "x" }]"""));
}
