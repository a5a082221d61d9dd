namespace WLPNetwork.Packet;

/// <summary>Handles one type of packet in the older format.</summary>
public interface IPacketHandler
{
    /// <summary>
    /// Returns a negative value if the packet is damaged, in which case none of its data is kept. Otherwise, returns the number of bytes read, or 0.
    /// </summary>
    int ParseFromBytes(byte[] packBuf, int nPackBufSize);

    int DoProcessing();
}

/// <summary>The handlers of the older packet format.</summary>
public class PacketHandlerMng
{
    static PacketHandlerMng? m_Instace;

    readonly Dictionary<int, IPacketHandler> m_HandlersDict = [];

    PacketHandlerMng()
    {
        AddPacketHandler((int)PNLCMD.PNLCMD_PLAYER_CHARACTER_RPL, new PNLCMD_PLAYER_CHARACTER_RPL_Handler());
        AddPacketHandler((int)PacketType_STC.STC_INITSCN, new SSTC_InitScn_Handler());
    }

    static PacketHandlerMng() => GameStatics.EndWithGame(static () => m_Instace = null);

    public static PacketHandlerMng GetInstance() => m_Instace ??= new PacketHandlerMng();

    /// <summary>Adds a handler, unless there is already one for this type of packet.</summary>
    public void AddPacketHandler(int nPackID, IPacketHandler packHandler) => m_HandlersDict.TryAdd(nPackID, packHandler);

    public IPacketHandler? GetPacketHandler(int nPackID) => m_HandlersDict.GetValueOrDefault(nPackID);
}
