/*
 * Checks the client's handlers for the binary packets that are not protobuf messages, mostly with
 * packets encoded by the server's LegacyPackets. A handler works in two calls that belong
 * together: ParseFromBytes reads the packet into the handler and returns the number of bytes used,
 * or a negative number if the packet is cut short, and DoProcessing then applies what was read.
 * The effects are visible in static login data, in the network manager's client data or in the
 * calls recorded by the library.
 */
using Server.Accounts;
using Server.Net;
using WLPNetwork.Packet;

namespace ClientTests.Net;

public sealed class LegacyTests : IDisposable
{
    /// <summary>
    /// Equipment has 13 entries with different values at index 0 and index 12, so that a shift at
    /// either end is noticed.
    /// </summary>
    static readonly Character Moth = new()
    {
        Id = 7, Name = "林夕", Icon = 3, Model = 2, CreatedAt = 99, Level = 12, Equipment = [5, .. new int[11], 6]
    };

    readonly NetWorld world = new();
    readonly PNLCMD_PLAYER_CHARACTER_RPL_Handler characters = new();

    public LegacyTests() => LoginData.loginRoleList.Clear();

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_character_list_is_read_in_order()
    {
        var packet = LegacyPackets.CharacterList([Moth, new Character { Id = 8, Name = "Moth", Icon = 1, Model = 1, CreatedAt = 1 }], 1);
        // The list takes 90 bytes plus 98 for each character, so two characters make 286 bytes.
        Assert.Equal(90 + 2 * 98, packet.Length);
        Assert.Equal(packet.Length, characters.ParseFromBytes(packet, packet.Length));
        characters.DoProcessing();

        var role = LoginData.loginRoleList[0];
        // The guid is the position in the list and not the character's ID: Moth has the ID 7 but
        // gets 0, and the next character gets 1.
        Assert.Equal((0ul, "林夕", 3, 2, 12), (role.guid, role.name, role.type, role.ModelVisualID, role.level));
        Assert.Equal((5, 6), (role.chaEquipVisual[0], role.chaEquipVisual[12]));
        Assert.Equal((1ul, "Moth"), (LoginData.loginRoleList[1].guid, LoginData.loginRoleList[1].name));
    }

    /// <summary>
    /// The last value lists the requests that the client sends on its own after the answer. An
    /// empty text means that it sends none, and an additional request would also fail the
    /// comparison.
    /// </summary>
    [Theory]
    [InlineData(2, 0, "EnterGame")]
    [InlineData(2, -12, "CharListReq")]
    [InlineData(3, -1, "CharListReq")]
    [InlineData(3, 0, "")]
    [InlineData(0, -10, "")]
    [InlineData(0, -11, "")]
    [InlineData(0, -12, "CharListReq")]
    public void Responses_lead_to_the_next_step(int command, int result, string call)
    {
        var packet = LegacyPackets.CharacterAnswer((CharacterCommand)command, (CharacterResult)result, null, 1);
        characters.ParseFromBytes(packet, packet.Length);
        characters.DoProcessing();
        Assert.Equal(call, string.Join(",", world.Library.Calls));
    }

    /// <summary>Buffers are reused, so a short packet can be followed by remains of an older one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_packet_that_ends_too_early_changes_nothing(bool isList)
    {
        var packet = isList ? LegacyPackets.CharacterList([Moth], 1) : LegacyPackets.EnterScene(102, 7, 5, 1, 3, 4);
        IPacketHandler handler = isList ? characters : new SSTC_InitScn_Handler();
        // A known scene ID, so that any write by a rejected packet shows up in the check after the
        // loop.
        world.Net.CreateMainClientCI().iCurScnID = 55;
        for (var size = 1; size < packet.Length; size++)
        {
            // The array holds the whole packet each time and only size says where it ends, so a
            // handler that looks at the array's length instead would be caught.
            Assert.True(handler.ParseFromBytes(packet, size) < 0, $"{size} bytes were accepted");
            handler.DoProcessing();
        }
        Assert.Empty(LoginData.loginRoleList);
        Assert.Equal(55, world.Net.clientCI!.iCurScnID);
        Assert.False(world.Net.bLoadingScn);

        // The same handler must still accept the complete packet after all the rejected ones.
        Assert.Equal(packet.Length, handler.ParseFromBytes(packet, packet.Length));
        if (isList) return;
        handler.DoProcessing();
        Assert.Equal((102, true, 7L), (world.Net.clientCI.iCurScnID, world.Net.bLoadingScn, ClientCha.MainPlayerCharID));
    }

    [Fact]
    public void Strings_after_a_header_are_read_within_their_bounds()
    {
        var pack = new SPacket_StrPack<SSTC_ObjDestroy> { m_iLen = 9, m_szBuff = [1, 0, 0, 2, 0, 65, 66, 0, 0] };
        var text = new byte[8];
        Assert.Equal(2, pack.GetStrLen(text));
        Assert.Equal(2, pack.GetStr(text));
        Assert.Equal([65, 66, 0], text[..3]);
        // GetStr moves on through the buffer, so the same call that gave the two bytes 65 and 66
        // now gives an empty string.
        Assert.Equal(0, pack.GetStr(text));
        // The stated length of 900 exceeds the three bytes that exist, and the result is an empty
        // string instead of a read past the end.
        Assert.Equal(0, new SPacket_StrPack<SSTC_ObjDestroy> { m_iLen = 900, m_szBuff = [200, 0, 65] }.GetStr(text));
        Assert.Equal(6 + 9 + 2, pack.GetTotleSize());
    }
}
