using System.Buffers.Binary;
using Connection;
using Google.Protobuf;
using WLPNetwork.Packet;

public partial class ClientNetMng
{
    /// <summary>The number of bytes before the body: two for the route and two for the message ID.</summary>
    internal const int FrameHeadSize = 4;

    /// <summary>The number of bytes to clear after a frame so that it is not followed by data of an earlier one.</summary>
    internal const int ClearedMargin = 128;

    // The first two bytes of a frame. They specify the target server and whether the game or a script encoded the body.
    internal const ushort ToGameServer = 0xFE00;
    internal const ushort ToSecondServer = 0x0090;
    internal const ushort ToGameServerFromScripts = 0xFD00;
    internal const ushort ToSecondServerFromScripts = 0x0190;

    static readonly byte[] m_buf = new byte[ClientNetLogic.BUF_SIZE_MAX];

    public void SendPacket(PacketDistributed? pPacket) => Send(pPacket, ToGameServer);

    /// <summary>Sends a message to the server that manages relations between players. Empty messages are not sent.</summary>
    public void SendPacketToSRS(PacketDistributed? pPacket) => Send(pPacket, ToSecondServer);

    static void Send(PacketDistributed? packet, ushort route)
    {
        if (packet == null) return;
        if (!packet.IsInitialized()) throw new UninitializedMessageException("Request data have not set");
        var size = packet.SerializedSize();
        if (route == ToSecondServer && size < 1) return;

        Array.Clear(m_buf, 0, size + ClearedMargin);
        packet.WriteTo(m_buf.AsSpan(FrameHeadSize, size));
        WriteHead(m_buf, route, (int)packet.GetPacketID());
        SendCmd(m_buf, size + FrameHeadSize);
    }

    internal static void WriteHead(Span<byte> frame, ushort route, int id)
    {
        BinaryPrimitives.WriteUInt16BigEndian(frame, route);
        BinaryPrimitives.WriteUInt16BigEndian(frame[2..], (ushort)id);
    }

    /// <summary>Sends a record in the older format. Its first field contains its type.</summary>
    public static int SendOldClientData(object pack)
    {
        SendCmd(m_buf, LegacyLayout.Write(pack, m_buf));
        return 0;
    }

    public static void SendData_Bytes(byte[]? bytes, int nSize)
    {
        if (bytes == null || nSize < 1) return;
        if (nSize > bytes.Length)
        {
            DebugLogger.LogError($"Cannot send {nSize} bytes from an array of {bytes.Length} bytes.");
            return;
        }
        SendCmd(bytes, nSize);
    }

    public static int SendCmd(byte[] pPacket, int iSize)
    {
        var result = ConnectionLibrary.Current.SendCmd(pPacket, iSize);
        if (result < 0) DebugLogger.LogWaring($"Cannot send a frame of {iSize} bytes. The error code is {result}.");
        return result;
    }
}

/// <summary>Thrown when a message lacks a required field.</summary>
public class UninitializedMessageException(string message) : IOException(message);
