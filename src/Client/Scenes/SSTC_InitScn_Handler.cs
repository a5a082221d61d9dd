/*
 * Takes in the server's order to enter a scene in two steps. ParseFromBytes stores the packet and
 * sets m_IsParsed, and DoProcessing clears that flag, so that one parsed packet is acted on once.
 * DoProcessing first copies the packet into state shared with the rest of the client. It then
 * restarts the scene in place or starts a full load, depending on whether the old and new scenes
 * use the same file.
 */
using Engine;
using GCGame.Table;

namespace WLPNetwork.Packet;

/// <summary>Handles the packet that moves the player to a scene.</summary>
public class SSTC_InitScn_Handler : IPacketHandler
{
    const int SceneWithoutNetwork = 81;
    const int LocalCopyForOne = 2;
    const int FirstLocalScene = 1;

    SSTC_InitScn m_InitScnPack;
    bool m_IsParsed;

    public int ParseFromBytes(byte[] packBuf, int nPackBufSize)
    {
        // Cleared first so that a failed parse does not leave an earlier packet waiting to be
        // processed.
        m_IsParsed = false;
        var started = PackParser.Init(packBuf, nPackBufSize);
        if (started < 0) return started;
        // Each call takes the next bytes of the buffer and initialisers run in written order, so
        // the order of these lines is the packet's layout and must not change.
        var pack = new SSTC_InitScn
        {
            bType = PackParser.ToByte(),
            iServerScnTick = PackParser.ToUInt32(),
            unScnID = PackParser.ToUInt16(),
            unSee = PackParser.ToUInt16(),
            unID = PackParser.ToInt64(),
            timesvr = PackParser.ToUInt32(),
            lineIndex = PackParser.ToUInt16(),
            lineMax = PackParser.ToUInt16(),
            iCopyScnID = PackParser.ToUInt32(),
            fChaPosX = PackParser.ToFloat(),
            fChaPosZ = PackParser.ToFloat()
        };
        // A packet that ran short is noticed only after all fields have been read. The partly
        // filled object is then dropped, and m_InitScnPack keeps its previous value.
        var size = PackParser.GetParsedSize();
        PackParser.Clear();
        if (PackParser.IsTooShort) return PackParser.TooShort;
        (m_InitScnPack, m_IsParsed) = (pack, true);
        return size;
    }

    public int DoProcessing()
    {
        // If there is no player yet, the flag stays set, so a later call can still process this
        // packet.
        if (!m_IsParsed || ClientCI.GetClientCI() is not { } player) return 0;
        m_IsParsed = false;
        int sceneId = m_InitScnPack.unScnID;
        // Read before iCurScnID is overwritten below, because the cleanup and the choice between
        // restart and load both depend on the scene being left.
        var currentId = ClientNetMng.GetInstance() == null ? SceneWithoutNetwork : player.iCurScnID;
        var current = TableManager.GetSceneInfoByID(currentId, 0);
        var next = TableManager.GetSceneInfoByID(sceneId, 0);

        SetSharedState(player);
        if (current != null && next != null && current.LocalCopyScn == LocalCopyForOne) LeaveLocalCopy(currentId);
        player.iCurScnID = sceneId;
        // Files are compared, not IDs, so two scenes that share a file restart in place. If either
        // table row is missing, the scene is loaded in full.
        if (current != null && next != null && current.FileName == next.FileName)
            RestartScene(sceneId);
        else
            ClientNetMng.EnterScene(sceneId);

        Scripts.RaiseUIEvent("ArenaManager", "OnChangeScn");
        if (GameManager.gameManager != null) GameManager.gameManager.OnChangeScene(sceneId);
        return 0;
    }

    void SetSharedState(ClientCI player)
    {
        ClientCha.MainPlayerCharID = m_InitScnPack.unID;
        ClientCha.PlayerScnID = 0;
        ClientCha.timesvr = m_InitScnPack.timesvr;
        ClientCha.frame = ClientCha.CurrentTime() / ClientCha.FRAME_DELAY;
        ClientCha.CurLine = m_InitScnPack.lineIndex;
        ClientCha.LineMax = m_InitScnPack.lineMax;
        ClientCha.CurLineUniqueID = (int)m_InitScnPack.iCopyScnID;
        // The packet has no height. SceneLogic looks up the ground height itself when it places
        // the camera at this position.
        GameManager.gameManager.PlayerDataPool.EnterSceneCache.EnterScenePos = new Vector3(m_InitScnPack.fChaPosX, 0f, m_InitScnPack.fChaPosZ);
        player.iPlayerScnID = -1;
        ClientCI.beginLoadScnTime = DateTime.Now;
    }

    /// <summary>Called when the player returns from a scene that ran only on this client.</summary>
    static void LeaveLocalCopy(int sceneId)
    {
        if (sceneId == FirstLocalScene) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.OutJuejiScene);
        if (GameManager.gameManager != null) GameManager.gameManager.CloseUIAfterExitJingXiang();
        GameManager.ShowWater();
    }

    /// <summary>Restarts the scene without loading anything, because the next scene uses the same file.</summary>
    static void RestartScene(int sceneId)
    {
        var game = GameManager.gameManager;
        if (game == null) return;
        game.ReloadLevelWithoutReloadScn(sceneId);
        game.RunningScene = sceneId;
        Scripts.Call("NeedUpdateModuleData");
        Scripts.Call("NeedCloseModuleUI");
    }
}
