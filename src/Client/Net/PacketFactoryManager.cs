namespace SPacket.SocketInstance;

/// <summary>What a handler says about its message. Nothing depends on it beyond tests and logs.</summary>
public enum PACKET_EXE
{
    PACKET_EXE_ERROR = 0,
    PACKET_EXE_BREAK = 1,
    PACKET_EXE_CONTINUE = 2,
    PACKET_EXE_NOTREMOVE = 3,
    PACKET_EXE_NOTREMOVE_ERROR = 4,
}

/// <summary>
/// Handles every message of one id. The classes are generated; one that does work gets it from a partial class
/// with the method <c>partial void Handle(message, ref result)</c> in the folder of its topic.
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

/// <summary>Finds the handler of a message by its id.</summary>
public abstract class PacketFactoryManager
{
    readonly Dictionary<MessageID, PacketFactory> m_Factories = [];
    readonly Ipacket?[] m_HandlerDic = new Ipacket?[(int)MessageID.PACKET_SIZE];

    /// <summary>Registers every handler and factory.</summary>
    public abstract bool Init();

    /// <summary>The first factory of an id stays.</summary>
    public void AddFactory(PacketFactory pFactory) => m_Factories.TryAdd(pFactory.GetPacketID(), pFactory);

    /// <summary>The first handler of an id stays.</summary>
    public void AddPacketHander(MessageID nMID, Ipacket packetHander) => m_HandlerDic[(ushort)nMID] ??= packetHander;

    public Ipacket? GetPacketHandler(MessageID nMID) => m_HandlerDic[(ushort)nMID];

    /// <summary>Handlers stay for the life of the process.</summary>
    public void RemovePacket(Ipacket pPacket) { }
}

public class PacketException(string message) : IOException(message)
{
    public static PacketException PacketReadError(string msg) => new("PacketException ReadError:" + msg);
    public static PacketException PacketExecuteError(string msg) => new("PacketException ExecuteError:" + msg);
    public static PacketException PacketCreateError(string msg) => new("PacketException CreateError:" + msg);
}
