/*
 * Sends messages from Lua, lets the C# message classes decode and encode them again, and delivers
 * the result back to Lua, which compares it with what it sent. Table and Value build the Lua
 * source of a message from its protobuf descriptor. Start prepares Lua before the network is set
 * up. Faults are collected rather than asserted one by one, so a single run names all the failing
 * messages.
 */
using System.Text;
using Engine;
using Google.Protobuf.Reflection;

namespace ClientTests.Net;

/// <summary>Tests every message class, including those that the demo does not use.</summary>
public class AllMessageTests
{
    const byte FromScripts = 0xFC;
    const int Head = 4;

    /// <summary>
    /// Send clears isSame first, so a reply that never arrives counts as a fault and not as the
    /// success of the previous message. The second loop in same finds fields that exist only in the
    /// reply.
    /// </summary>
    const string Script = """
        require("System_KR/Packets")
        function Main() end
        ClientNetMngForLua = { Instance = ClientNetMngForLua.New() }

        -- Compare values as text, because 64-bit values are objects.
        local function same(a, b)
          if type(a) ~= "table" or type(b) ~= "table" then return tostring(a) == tostring(b) end
          for key, value in pairs(a) do if not same(value, b[key]) then return false end end
          for key in pairs(b) do if a[key] == nil then return false end end
          return true
        end

        function Send(name, message)
          isSame = nil
          Packets.On(name, function(back) isSame = same(message, back) end)
          Packets.Send(name, message)
        end
        """;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scripts_can_send_and_receive_every_field_of_every_message(bool isExtreme)
    {
        using var world = new NetWorld(beforeNet: Start);
        var faults = new List<string>();
        for (var id = 1; id < (int)MessageID.PACKET_SIZE; id++)
        {
            // Ids without a message class or descriptor are skipped and are not faults.
            if (PacketDistributed.CreatePacket((MessageID)id) is not { } server || MessageDescriptors.Of(server.GetType().Name) is not { } type) continue;
            world.ClearRecords();
            LuaManager.GetInstance().DoString($"Send(\"{type.Name}\", {Table(type, isExtreme, 0)})");
            if (world.Library.Frames.Count != 1)
            {
                faults.Add($"{type.Name} was not sent: {string.Join(' ', world.Errors)}");
                continue;
            }
            var body = Convert.FromHexString(world.Library.Frames[0])[Head..];
            // The server decodes the message, encodes it again and sends it back.
            var read = server.ParseFrom(body);
            var written = new byte[read.SerializedSize()];
            read.WriteTo(written.AsSpan());
            if (!read.IsInitialized()) faults.Add($"{type.Name} is missing a required field");
            // The reply has the same four-byte head that was cut from the sent frame, with the id
            // in bytes 2 and 3, low byte first: id 300 becomes 2C 01.
            world.Library.Deliver([FromScripts, 0, (byte)id, (byte)(id >> 8), .. written]);
            world.Step();
            if (!LuaManager.GetInstance().DoString<bool>("return isSame == true")) faults.Add($"{type.Name} came back with other values");
        }
        Assert.True(faults.Count == 0, string.Join("; ", faults));
    }

    /// <summary>Returns a message with all its fields as a Lua table.</summary>
    static string Table(MessageDescriptor type, bool isExtreme, int depth)
    {
        if (depth > 3) return "{}";
        // Nested messages are left out at depth 3, which ends the recursion for types that contain
        // themselves.
        var fields = type.Fields.InFieldNumberOrder().Where(field => depth < 3 || field.FieldType != FieldType.Message).Select(field =>
        {
            var value = field.FieldType == FieldType.Message ? Table(field.MessageType, isExtreme, depth + 1) : Value(field, isExtreme);
            return $"{field.Name} = {(field.IsRepeated ? $"{{ {value}, {value} }}" : value)}";
        });
        return $"{{ {string.Join(", ", fields)} }}";
    }

    /// <summary>
    /// Ordinary numbers derive from the field number, so swapped fields are noticed. Adding 200
    /// makes a varint longer than one byte: field 3 gives 203, above the 127 that fit in one. The
    /// value 0.5 is exact in both float and double, so its text survives the round trip.
    /// </summary>
    static string Value(FieldDescriptor field, bool isExtreme) => field.FieldType switch
    {
        FieldType.Int32 or FieldType.SInt32 or FieldType.SFixed32 or FieldType.Enum => isExtreme ? "-2147483648" : $"{field.FieldNumber}",
        FieldType.UInt32 or FieldType.Fixed32 => isExtreme ? "4294967295" : $"{field.FieldNumber + 200}",
        FieldType.Int64 or FieldType.SInt64 or FieldType.SFixed64 => isExtreme ? "int64.New(\"-9223372036854775808\")" : $"int64.New(\"{field.FieldNumber}\")",
        FieldType.UInt64 or FieldType.Fixed64 => isExtreme ? "int64.New(\"9223372036854775807\")" : $"int64.New(\"{field.FieldNumber}\")",
        FieldType.Bool => "true",
        FieldType.Float or FieldType.Double => "0.5",
        _ => isExtreme ? "\"\"" : "\"lamp\"",
    };

    static void Start(GameManager game)
    {
        var lua = game.Object.Add<LuaManager>();
        LuaManager.LuaBundleNames = [];
        lua.Loader.AddScripts("lua_system_kr.assetbundle",
            [ScriptFiles.Text("Main.lua", Encoding.UTF8.GetBytes(Script)), ScriptFiles.Text("Packets.lua", File.ReadAllBytes($"{ScriptFiles.Folder}/System_KR/Packets.lua"))]);
        var start = lua.StartTask(lua.StartLua());
        // Start-up may need several frames, so each pass sleeps for 1 ms and steps one. After 5000
        // passes the wait ends, and the assertion below fails if Lua is still not valid.
        for (var i = 0; i < 5000 && !start.Done; i++)
        {
            Thread.Sleep(1);
            FrameLoop.Step(0.001f);
        }
        Assert.True(LuaManager.IsValid());
    }
}
