/*
 * Frames message bodies that scripts have already encoded and hands them to ClientNetMng, which
 * also carries out slot selection and scene changes. Both public send methods end in Send and
 * differ only in the route. They share one buffer, so each message overwrites the previous frame.
 */
using Engine;

/// <summary>Sends messages that scripts have encoded.</summary>
public class ClientNetMngForLua : Component
{
    static ClientNetMngForLua? m_Instance;

    readonly byte[] m_buf = new byte[m_nBufLen];
    const int m_nBufLen = 65_536;

    public static ClientNetMngForLua Instance
    {
        get
        {
            if (m_Instance == null && GameManager.gameManager != null) m_Instance = GameManager.gameManager.ClientNetMngForLua;
            return m_Instance!;
        }
    }

    public void SendMessage(int nPacketID, LuaMessageBuffer? buf) => Send(nPacketID, buf, ClientNetMng.ToGameServerFromScripts);

    public void SendMessageToSRS(int nPacketID, LuaMessageBuffer? buf) => Send(nPacketID, buf, ClientNetMng.ToSecondServerFromScripts);

    void Send(int id, LuaMessageBuffer? body, ushort route)
    {
        if (id < 1 || body == null) return;
        if (body.buffer == null)
        {
            DebugLogger.LogError($"Cannot send message {id} from a script because it has no body.");
            return;
        }
        var size = body.buffer.Length;
        // The head takes 4 of the 65,536 bytes, so a body may have at most 65,532.
        if (size > m_nBufLen - ClientNetMng.FrameHeadSize)
            throw new ArgumentException($"Cannot send message {id} from a script because it is too long ({size} bytes).");

        // The margin counts from the body size without the head: a body of 10 bytes clears 138, of
        // which the frame fills 14. Near the limit, the buffer's length caps it.
        Array.Clear(m_buf, 0, Math.Min(m_nBufLen, size + ClientNetMng.ClearedMargin));
        body.buffer.CopyTo(m_buf, ClientNetMng.FrameHeadSize);
        ClientNetMng.WriteHead(m_buf, route, id);
        ClientNetMng.SendData_Bytes(m_buf, size + ClientNetMng.FrameHeadSize);
    }

    public void SendSelectChar(int nSlected)
    {
        if (nSlected < 0)
        {
            DebugLogger.LogError($"There is no character slot {nSlected}.");
            return;
        }
        ClientNetMng.SendSelectChar(nSlected);
        // The request is sent even if the list lacks this slot; the current role then stays
        // unchanged.
        if (nSlected < LoginData.loginRoleList.Count) GameManager.gameManager.PlayerDataPool.currentRoleData = LoginData.loginRoleList[nSlected];
    }

    public void EnterScene(int sceneId) => ClientNetMng.EnterScene(sceneId);
}
