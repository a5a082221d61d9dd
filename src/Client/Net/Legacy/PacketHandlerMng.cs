namespace WLPNetwork.Packet;

/// <summary>Handles the packets of one type of the older format.</summary>
public interface IPacketHandler
{
    /// <summary>Returns the bytes read. Negative when the packet is damaged; then nothing of it was taken over.</summary>
    int ParseFromBytes(byte[] packBuf, int nPackBufSize);

    int DoProcessing();
}

/// <summary>The handlers of the older format, which live as long as the process.</summary>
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

    /// <summary>The first handler of a type stays.</summary>
    public void AddPacketHandler(int nPackID, IPacketHandler packHandler) => m_HandlersDict.TryAdd(nPackID, packHandler);

    public IPacketHandler? GetPacketHandler(int nPackID) => m_HandlersDict.GetValueOrDefault(nPackID);
}
