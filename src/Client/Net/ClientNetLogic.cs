using System.Buffers.Binary;
using Connection;
using Engine;
using Scripting;
using SPacket.SocketInstance;
using WLPNetwork.Packet;

/// <summary>Passes each received packet to a message handler, to the scripts, or to a handler of the older format, depending on its type.</summary>
public class ClientNetLogic
{
    /// <summary>The maximum size of a packet, and the size of the send buffer.</summary>
    public static readonly int BUF_SIZE_MAX = 262_144;

    /// <summary>The maximum size of a message body.</summary>
    public static readonly int BUF_ONESIZE = 131_072;

    /// <summary>How long the server keeps a player in the game while the application is in the background, in milliseconds.</summary>
    public static readonly int DROPTIME = 301_000;

    const byte LastLegacyType = 250;
    const byte MessageType = 251;
    const byte ScriptType = 252;
    const int HeadSize = 4;
    const int TextConnectionLost = 5161, TextLoggedInElsewhere = 5162;

    /// <summary>
    /// The maximum number of faulty records per call. Each one takes time, mostly for logging, so any further records wait for the next call.
    /// </summary>
    const int MaxFaults = 20;

    static ClientNetLogic? m_Instance;

    readonly byte[] m_PackBuf = new byte[BUF_SIZE_MAX];
    readonly PacketFactoryManager m_PacketFactoryManager = new PacketFactoryManagerInstance();
    readonly ScriptFunction? RecNetPacket_Lua;
    ClientNetRecvBuf? m_ClientNetRecvBuf;
    bool bIsInGame;
    /// <summary>Whether a lost connection has been reported and the player has not confirmed the message yet.</summary>
    bool isLossOpen;
    int faults;

    ClientNetLogic()
    {
        m_PacketFactoryManager.Init();
        if (LuaManager.IsValid()) RecNetPacket_Lua = LuaManager.GetInstance().GetFunction("RecNetPacket");
    }

    public static ClientNetLogic GetInstance() => m_Instance ??= new ClientNetLogic();

    /// <summary>Discards the instance when the game ends, because its script function belongs to the old scripts.</summary>
    static ClientNetLogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    /// <summary>Sets whether the player is in the game. A lost connection is only reported while this is true.</summary>
    public void SetIsInGame(bool bIn) => (bIsInGame, isLossOpen) = (bIn, false);

    public bool IsInGame() => bIsInGame;

    /// <summary>
    /// Processes the records left over from the last call, then everything received since. A packet that cannot be processed is logged and skipped.
    /// </summary>
    public void Logic()
    {
        m_ClientNetRecvBuf ??= ClientNetRecvBuf.GetInstance();
        faults = 0;
        if (!DispatchRecords(m_ClientNetRecvBuf)) return;
        m_ClientNetRecvBuf.Clear();
        m_ClientNetRecvBuf.SetCurDataSize(RecvAllCmds(m_ClientNetRecvBuf.DataBuffer, m_ClientNetRecvBuf.DataBufferSize));
        if (!DispatchRecords(m_ClientNetRecvBuf)) return;
        WatchConnection();
    }

    public int RecvAllCmds(byte[] pPackBuf, int nBufSize) => ConnectionLibrary.Current.RecvAllCmds(pPackBuf, nBufSize);

    /// <summary>Returns false if the remaining records have to wait, either until a scene has loaded or because there were too many faults.</summary>
    bool DispatchRecords(ClientNetRecvBuf records)
    {
        while (records.HasMore)
        {
            var size = records.GetOneDataPack(m_PackBuf, BUF_SIZE_MAX);
            if (size < 0)
            {
                LogFault($"Discarded {records.SkipOne()} from the server.");
                continue;
            }
            if (size == 0) LogFault("Discarded an empty packet from the server.");
            else DealSafely(size);
            if (ClientNetMng.IsLoadingScene || faults >= MaxFaults) return false;
        }
        return true;
    }

    void DealSafely(int size)
    {
        try
        {
            DealOneDataPack(m_PackBuf, size);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            faults++;
        }
    }

    void LogFault(string fault)
    {
        DebugLogger.LogError(fault);
        faults++;
    }

    public int DealOneDataPack(byte[]? pack, int nSize)
    {
        if (pack == null) return -1;
        if (nSize < 1) return -2;
        if (nSize > pack.Length || (pack[0] == 0 && nSize < 2)) return Drop(pack, nSize);

        var type = pack[0] == 0 && pack[1] == MessageType ? MessageType : pack[0];
        switch (type)
        {
            case MessageType or ScriptType when nSize < HeadSize || (type == MessageType && nSize - HeadSize > BUF_ONESIZE):
                return Drop(pack, nSize);
            case MessageType:
                HandleMessage(GetPackSubID(pack), pack.AsSpan(HeadSize, nSize - HeadSize));
                break;
            case ScriptType:
                PassToScripts((short)GetPackSubID(pack), pack.AsSpan(HeadSize, nSize - HeadSize));
                break;
            case <= LastLegacyType:
                HandleLegacy(type == 0 ? GetPackCmdID(pack) : type, pack, nSize);
                break;
        }
        return 0;
    }

    int Drop(byte[] pack, int size)
    {
        LogFault($"Discarded a packet of type {pack[0]} because of its invalid size ({size} bytes).");
        return 0;
    }

    void HandleMessage(int id, ReadOnlySpan<byte> body)
    {
        var handler = m_PacketFactoryManager.GetPacketHandler((MessageID)id) ?? throw NotHandled("Can not Create Packet MessageID({0},buff{1})", id, 1);
        var message = PacketDistributed.CreatePacket((MessageID)id) ?? throw NotHandled("Can not Create Inner Packet Data MessageID({0},buff{1})", id, 2);
        try
        {
            var parsed = message.ParseFrom(body) ?? throw NotHandled("Can not Merged Inner Packet Data MessageID({0},buff{1})", id, 3);
            handler.Execute(parsed);
        }
        finally
        {
            message.ResetAndRecycle();
        }
    }

    static PacketException NotHandled(string format, int id, int step) =>
        PacketException.PacketCreateError(string.Format(format, id, step));

    void PassToScripts(int id, ReadOnlySpan<byte> body)
    {
        if (RecNetPacket_Lua == null) return;
        RecNetPacket_Lua.Begin();
        RecNetPacket_Lua.Push(id);
        RecNetPacket_Lua.PushBytes(body);
        RecNetPacket_Lua.Call(0);
        RecNetPacket_Lua.End();
    }

    void HandleLegacy(int type, byte[] pack, int size)
    {
        var handler = PacketHandlerMng.GetInstance().GetPacketHandler(type);
        if (handler == null) return;
        if (handler.ParseFromBytes(pack, size) < 0)
        {
            LogFault($"Discarded a packet of type {type} because it is incomplete ({size} bytes).");
            return;
        }
        handler.DoProcessing();
    }

    /// <summary>
    /// Reports a lost connection. The message is shown again until the player confirms it, because other windows opening at the same time may close
    /// it.
    /// </summary>
    void WatchConnection()
    {
        if (!bIsInGame && !isLossOpen || !CanAsk || ClientNetMng.GetSlotStatus() is not (>= SlotStatus.Lost and var status)) return;
        (bIsInGame, isLossOpen) = (false, true);
        var text = status == SlotStatus.Replaced ? TextLoggedInElsewhere : TextConnectionLost;
        MessageBoxLogic.OpenOKBox(text, -1, OnOKUnconnect, MessageBoxLogic.PASSWORD.SERVER);
    }

    /// <summary>Whether a message box can be shown now. No other box may be open or opening.</summary>
    static bool CanAsk => UIManager.Instance != null && !MessageBoxLogic.IsAnyOpen;

    public void OnOKUnconnect()
    {
        isLossOpen = false;
        if (GameManager.gameManager == null) return;
        SDKCallback.Instance().ClearToken(true);
        GameManager.gameManager.ReLogin();
    }

    public int GetPackType(byte[]? pack) => pack == null ? 0 : pack[0];
    public int GetPackCmdID(byte[]? pack) => pack == null ? 0 : BinaryPrimitives.ReadUInt16LittleEndian(pack);
    public int GetShortPackID(byte[]? pack) => GetPackCmdID(pack);
    public int GetPackSubID(byte[]? pack) => pack == null ? 0 : BinaryPrimitives.ReadUInt16LittleEndian(pack.AsSpan(2));
}
