/*
 * Parses older server packets into public fields of their handlers. Most handlers pass a delegate
 * that reads the layout through PackParser to Parse.Into, which starts the parser, runs the
 * delegate and stores the result only if no read ran past the end. A failed packet thus leaves the
 * handler's previous value in place. The delegates rely on the static parser state that Into has
 * just set up, so they must not start another parse.
 */
namespace WLPNetwork.Packet;

// Current servers send messages instead of these packets. The handlers parse them but have no effect.

public class PACKET_OBJ_MOVE_Handler : IPacketHandler
{
    public SPacket_ServerObjMove m_MovePack;

    /// <summary>
    /// Object initializers run from top to bottom, so the order of these assignments is the order
    /// of the bytes, and moving one changes what others read. The packet needs 1 + 2 + 1 + 2 + 2 +
    /// 1 = 9 bytes; any beyond that are ignored.
    /// </summary>
    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref m_MovePack, packBuf, nPackBufSize, false, static () => new SPacket_ServerObjMove
    {
        bType = PackParser.ToByte(),
        unID = PackParser.ToUInt16(),
        bMoveType = PackParser.ToByte(),
        unPar1 = PackParser.ToUInt16(),
        unPar2 = PackParser.ToUInt16(),
        bReserve = PackParser.ToByte()
    });

    public int DoProcessing() => 0;
}

public class SPacket_CreateObjHandler : IPacketHandler
{
    public SSTC_ObjCreate m_CreatePack;

    /// <summary>
    /// Returns 1 + 4 + 2 + 1 + 4 + 1 + 4 + 4 = 21 for a complete packet, because tellsSize is true.
    /// </summary>
    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref m_CreatePack, packBuf, nPackBufSize, true, static () => new SSTC_ObjCreate
    {
        bType = PackParser.ToByte(),
        wID = PackParser.ToUInt32(),
        wModel = PackParser.ToUInt16(),
        bGroup = PackParser.ToByte(),
        fDirRad = PackParser.ToFloat(),
        bInitSpr = PackParser.ToByte(),
        fPosX = PackParser.ToFloat(),
        fPosY = PackParser.ToFloat()
    });

    public int DoProcessing() => 0;
}

public class SPacket_CreateNpcHandler : IPacketHandler
{
    public SSTC_NpcCreate m_CreatePack;

    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref m_CreatePack, packBuf, nPackBufSize, true, static () => new SSTC_NpcCreate
    {
        bType = PackParser.ToByte(),
        wID = PackParser.ToUInt16(),
        wModel = (ushort)PackParser.ToUInt32(),
        bGroup = PackParser.ToByte(),
        fDirRad = PackParser.ToFloat(),
        fPosZ = PackParser.ToFloat(),
        fPosX = PackParser.ToFloat()
    });

    public int DoProcessing() => 0;
}

public class SSTC_ObjDestroy_Handler : IPacketHandler
{
    public SSTC_ObjDestroy m_DestroyPack;

    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref m_DestroyPack, packBuf, nPackBufSize, true, static () => new SSTC_ObjDestroy
    {
        bType = PackParser.ToByte(),
        wID = PackParser.ToUInt16(),
        b = PackParser.ToByte(),
        wSrcID = PackParser.ToUInt16()
    });

    public int DoProcessing() => 0;
}

public class PACKET_TALK_INT_Handler : IPacketHandler
{
    public SSTC_InitIDTalk InitIDTalk = new([]);

    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref InitIDTalk, packBuf, nPackBufSize, false, static () =>
    {
        // Both IDs must be read before RestOfTalks, which uses up the remaining packet. A 12-byte
        // packet leaves 8 bytes after them, which is 4 talk IDs.
        var (npc, talk) = (PackParser.ToUInt16(), PackParser.ToUInt16());
        return new SSTC_InitIDTalk(Parse.RestOfTalks()) { wNPCID = npc, wNPCTalkID = talk };
    });

    public int DoProcessing() => 0;
}

public class PACKET_TALK_STR_Handler : IPacketHandler
{
    public SSTC_StrDTalk StrTalk = new([]);
    public SPacket_StrPack<SSTC_StrDTalk> packet_strPack = new();

    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Parse.Into(ref StrTalk, packBuf, nPackBufSize, false, static () =>
    {
        var npc = PackParser.ToUInt16();
        return new SSTC_StrDTalk(Parse.RestOfTalks()) { wNPCID = npc };
    });

    public int DoProcessing() => 0;
}

public class PNLCMD_PLAYER_LOGIN_RPL_Handler : IPacketHandler
{
    /// <summary>
    /// Reads no fields: the result is 0, or the error from Init for a null buffer (-1) or a size
    /// below 1 (-2).
    /// </summary>
    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Math.Min(PackParser.Init(packBuf, nPackBufSize), 0);
    public int DoProcessing() => 0;
}

public class PNLCMD_PLAYER_CAPTCHA_RPL_Handler : IPacketHandler
{
    public int ParseFromBytes(byte[] packBuf, int nPackBufSize) => Math.Min(PackParser.Init(packBuf, nPackBufSize), 0);
    public int DoProcessing() => 0;
}

static class Parse
{
    /// <summary>
    /// Parses a packet and stores it if it is complete. Returns the number of bytes read (0 if <paramref name="tellsSize"/> is false), or a negative
    /// error code.
    /// </summary>
    public static int Into<T>(ref T target, byte[] pack, int size, bool tellsSize, Func<T> read)
    {
        var started = PackParser.Init(pack, size);
        if (started < 0) return started;
        var value = read();
        // The readers return 0 past the end instead of throwing, so one check after all reads is
        // enough. The target is still untouched here.
        if (PackParser.IsTooShort) return PackParser.TooShort;
        target = value;
        return tellsSize ? PackParser.GetParsedSize() : 0;
    }

    /// <summary>Reads talk IDs up to the end of the packet.</summary>
    public static ushort[] RestOfTalks()
    {
        // Computed before the loop, because each read changes GetParsedSize. An odd last byte is
        // left unread: 5 bytes yield 2 IDs. After a failed read nothing remains, so the array is
        // empty.
        var talks = new ushort[Math.Max(0, PackParser.GetPackSize() - PackParser.GetParsedSize()) / 2];
        for (var i = 0; i < talks.Length; i++) talks[i] = PackParser.ToUInt16();
        return talks;
    }
}
