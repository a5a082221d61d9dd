/*
 * Times two kinds of data handling: network messages and game tables. For messages, it parses and
 * writes one example body over and over, in alternating rounds of our classes and the plain
 * Google.Protobuf class, and reports both speeds and their ratio. For tables, it generates rows as
 * JSON, has TableWriter turn them into files in memory, and makes TableManager load these through
 * a replaced LoadFunc. Messages come first, and the previous LoadFunc is put back at the end.
 */
using System.Text;
using ContentBuilder.Tables;
using GCGame.Table;
using Google.Protobuf;
using SPacket.SocketInstance;

namespace Benchmarks;

/// <summary>
/// Compares our message classes with ordinary Google.Protobuf code for the same message, and measures how long it takes to load all tables with 2,000
/// rows each.
/// </summary>
public sealed class SchemaBenchmarks : IBenchmark
{
    // Use short rounds, so at least some of them are not interrupted by other load on the machine.
    const int Messages = 5_000, Rounds = 200;

    public string Group => "schema";

    public void Run(Results results)
    {
        MeasureMessages(results);
        MeasureTables(results);
    }

    static void MeasureMessages(Results results)
    {
        // This has to come before ExampleBody and the rounds below, because it measures a first
        // run, including the compilation of the code it calls.
        results.Report("creating pools and handlers at startup", Results.Once(MakePoolsAndHandlers), "ms");
        var body = ExampleBody();
        // Both ways of writing take a slice of this buffer, so a message that grew beyond the
        // original length would throw.
        var output = new byte[body.Length];
        var (ours, plain) = (0d, 0d);
        Results.Settle(() =>
        {
            ParseAndWrite(body, output);
            ParseAndWritePlain(body, output);
        });
        // The two alternate so that a change in the machine's load affects both. The highest speed
        // counts, because interruptions can only lower it.
        for (var round = 0; round < Rounds; round++)
        {
            ours = Math.Max(ours, PerSecond(ParseAndWrite, body, output));
            plain = Math.Max(plain, PerSecond(ParseAndWritePlain, body, output));
        }
        if (!output.AsSpan().SequenceEqual(body)) throw new InvalidOperationException("A message changed when it was parsed and written again.");

        // The length is part of the name under which the target is looked up. If the example
        // message changes its size, the entry in targets.json must change too.
        results.Report($"messages of {body.Length} bytes parsed and written", ours, "/s");
        results.Report("the same with Google.Protobuf", plain, "/s");
        results.Report("speed relative to Google.Protobuf", ours / plain, "times");
        // The name in the example message also has 29 bytes. The cost of copying such a string is
        // measured alone and subtracted, which leaves what the message classes allocate
        // themselves.
        var name = ByteString.CopyFrom(new byte[29]);
        var nameBytes = Results.AllocatedBytes(() => ByteString.CopyFrom(name.Span));
        results.Report("bytes allocated per message", Results.AllocatedBytes(() => ParseAndWrite(body, output)) - nameBytes, "bytes");
    }

    static void MakePoolsAndHandlers()
    {
        var pools = new ObjPoolManager();
        pools.Init();
        GameManager.InitPacketBareObjectPools(pools);
        new PacketFactoryManagerInstance().Init();
    }

    /// <summary>Returns the message for a player who comes into view, with 13 pieces of equipment, 12 attributes and a name. It is 240 bytes long.</summary>
    static byte[] ExampleBody()
    {
        var message = GC_Create_Obj.Take();
        message.NID = 70_000;
        message.NRoleAttrID = 1_200_000;
        message.NGroup = 3;
        message.FDirRad = 314;
        message.NInitSpr = 1;
        message.FPosX = 1_234_567;
        message.FPosY = 7_654_321;
        message.CharID = 1UL << 60;
        message.ITongID = 1_000_000_000;
        message.NLevel = 80;
        message.NServerGroupID = 12_345;
        for (uint slot = 0; slot < 13; slot++) message.AddNEquipModelID(3_000_000 + slot);
        for (uint attribute = 0; attribute < 12; attribute++) message.AddNCharAtb(2_500_000 + attribute);
        message.BytesStrName = ByteString.CopyFrom(Encoding.ASCII.GetBytes("A name of twenty-nine letters"));
        message.NCurrState = 1;
        message.NCurrStateTime = 30_000;
        message.NIsDef = 0;
        message.NIsDie = 0;
        message.NProfession = 4;
        message.NRoleModelID = 2_100_000;
        message.NSex = 1;
        message.NFashionHairColor = 4_000_000_000;
        message.NFashionEquipColor = 4_000_000_000;
        return message.ToByteArray();
    }

    /// <summary>
    /// Takes a message from CreatePacket and gives it back at the end, so nothing may use the
    /// message after ResetAndRecycle.
    /// </summary>
    static void ParseAndWrite(byte[] body, byte[] output)
    {
        var message = PacketDistributed.CreatePacket(MessageID.PACKET_GC_CREATE_OBJ);
        message.ParseFrom(body, body.Length);
        message.WriteTo(output.AsSpan(0, message.SerializedSize()));
        message.ResetAndRecycle();
    }

    /// <summary>
    /// Needs a new object for each message, because MergeFrom adds to what is already there: the
    /// repeated fields would grow with every run.
    /// </summary>
    static void ParseAndWritePlain(byte[] body, byte[] output)
    {
        var message = new Plain.CreateObj();
        message.MergeFrom(body);
        message.WriteTo(output.AsSpan(0, message.CalculateSize()));
    }

    /// <summary>
    /// Converts milliseconds per round to messages per second. If 5,000 messages take 10 ms, the
    /// result is 5,000,000 / 10 = 500,000.
    /// </summary>
    static double PerSecond(Action<byte[], byte[]> handle, byte[] body, byte[] output) =>
        Messages * 1000 / Results.Once(() =>
        {
            for (var i = 0; i < Messages; i++) handle(body, output);
        });

    static void MeasureTables(Results results)
    {
        const int rows = 2_000;
        // The keys must be exactly the names that TableManager passes to LoadFunc, or the lookup
        // below throws.
        var files = TableDescriptors.All.AsParallel()
            .ToDictionary(table => table.Name + ".bin.bytes", table => TableWriter.Write(table, ExampleRows(table, rows)));
        var load = TableManager.LoadFunc;
        // Each load gets its own copy, so all five rounds start from the same bytes whatever the
        // loader does with its array. The copying is part of the measured time.
        TableManager.LoadFunc = name => (byte[])files[name].Clone();

        // Taken after the files were created, so that they do not count as memory of the tables.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var time = Enumerable.Range(0, 5).Min(static _ => Results.Once(static () =>
        {
            TableManager.Reset();
            TableManager.InitAll();
        }));
        // The tables of the last round are still loaded here. They must not be reset before this
        // line.
        var memory = GC.GetTotalMemory(forceFullCollection: true) - before;
        results.Report($"{files.Count} tables of {rows:N0} rows loaded and indexed", time, "ms");
        results.Report("memory of the tables relative to their files", memory / (double)files.Values.Sum(file => (long)file.Length), "times");
        TableManager.Reset();
        TableManager.LoadFunc = load;
    }

    /// <summary>Returns rows with a different value in every column, like real tables.</summary>
    static string ExampleRows(TableDescriptor table, int count)
    {
        // Builds a JSON array with one object per row. Secret columns are left out, and a vector
        // column gets the same value three times.
        var text = new StringBuilder("[");
        for (var row = 1; row <= count; row++)
        {
            text.Append(row == 1 ? "{" : ",{");
            for (var column = 0; column < table.Columns.Count; column++)
            {
                var (name, type, isVector, isSecret, _) = table.Columns[column];
                if (isSecret) continue;
                // Values follow from the row, which starts at 1. A uint8 stays between 1 and 255:
                // row 254 gives 255, and row 255 gives 1 again. Other numbers are row + column, so
                // row 3 has 5 in column 2. A string in the first column is just the row number,
                // which makes it unique.
                var value = type switch
                {
                    "bool" => "true",
                    "uint8" => $"{row % 255 + 1}",
                    "string" => column == 0 ? $"\"{row}\"" : $"\"{name} {row}\"",
                    _ => $"{row + column}",
                };
                text.Append(column == 0 ? "" : ",").Append('"').Append(name).Append("\":").Append(isVector ? $"[{value},{value},{value}]" : value);
            }
            text.Append('}');
        }
        return text.Append(']').ToString();
    }
}
