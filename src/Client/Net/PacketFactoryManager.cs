namespace SPacket.SocketInstance;

/// <summary>The result of a message handler. Only tests read it.</summary>
public enum PACKET_EXE
{
    PACKET_EXE_ERROR = 0,
    PACKET_EXE_BREAK = 1,
    PACKET_EXE_CONTINUE = 2,
    PACKET_EXE_NOTREMOVE = 3,
    PACKET_EXE_NOTREMOVE_ERROR = 4,
}

/// <summary>
/// Handles all messages with a certain ID. The implementations are generated. To handle a message, add a partial class to the folder of the feature,
/// with the method <c>partial void Handle(message, ref result)</c>.
/// </summary>
public interface Ipacket
{
    /// <summary>Returns a <see cref="PACKET_EXE"/>.</summary>
    uint Execute(PacketDistributed? packet);
}

public interface PacketFactory
{
    MessageID GetPacketID();
}

/// <summary>Finds the handler of a message by its ID.</summary>
public abstract class PacketFactoryManager
{
    readonly Dictionary<MessageID, PacketFactory> m_Factories = [];
    readonly Ipacket?[] m_HandlerDic = new Ipacket?[(int)MessageID.PACKET_SIZE];

    public abstract bool Init();

    /// <summary>Adds a factory, unless there is already one for its message ID.</summary>
    public void AddFactory(PacketFactory pFactory) => m_Factories.TryAdd(pFactory.GetPacketID(), pFactory);

    /// <summary>Adds a handler, unless there is already one for this message ID.</summary>
    public void AddPacketHander(MessageID nMID, Ipacket packetHander) => m_HandlerDic[(ushort)nMID] ??= packetHander;

    public Ipacket? GetPacketHandler(MessageID nMID) => m_HandlerDic[(ushort)nMID];

    /// <summary>Does nothing, because handlers are kept until the process ends.</summary>
    public void RemovePacket(Ipacket pPacket) { }
}

public class PacketException(string message) : IOException(message)
{
    public static PacketException PacketReadError(string msg) => new("PacketException ReadError:" + msg);
    public static PacketException PacketExecuteError(string msg) => new("PacketException ExecuteError:" + msg);
    public static PacketException PacketCreateError(string msg) => new("PacketException CreateError:" + msg);
}
