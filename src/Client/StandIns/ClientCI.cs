// Stand-in: the main player's data are missing.
public class ClientCI
{
    public int[] gemSpiritPropertyIDArray = new int[128];
    public SkillLogicManager SkillManager { get; } = new();
    /// <summary>
    /// Goes through the connection, so the result is null both before ClientNetMng has woken and
    /// while it holds no clientCI.
    /// </summary>
    public static ClientCI? GetClientCI()
    {
        var net = ClientNetMng.GetInstance();
        return net == null ? null : net.clientCI;
    }


    // The part that the connection needs.
    public static bool bWaitingServerPosition;
    public static bool bFindPathClientOnly;
    public static NetConnectState bNetConnectState = NetConnectState.NetConnect;
    public static DateTime beginLoadScnTime;
    public static TimeSpan loadingScnTime;
    public bool IsBigSin() => false;
    public const float sendFindPathDistance = 25f;
    public bool isAutoFollowing, isHalfFollowing, isAutoFighting;
    public bool isAutoMining => false;
    public Engine.Vector3 lastWantDirection;
    public void StopAutoFight() { }
    public void StopAutoMining() { }
    public void OnLongPathEnd() { }
    /// <summary>
    /// Ends at its first step, so a coroutine that waits for it goes on without a path or a move
    /// being awaited.
    /// </summary>
    public System.Collections.IEnumerator WaitPathToSendMove() { yield break; }
    public int iAtbModelID;
    public long nCharID;
    public int nCreateTime;
    /// <summary>
    /// Init doesn't set the two scene IDs, so they stay -1 until other code assigns them.
    /// </summary>
    public int iCurScnID = -1;
    public int iPlayerScnID = -1;

    /// <summary>
    /// Takes over the player's identity and resets the movement and connection flags. Those are
    /// static, so values from an earlier ClientCI would otherwise stay in force.
    /// </summary>
    public void Init(GC_Init_ClientCI initData)
    {
        (iAtbModelID, nCharID, nCreateTime) = (initData.NAtbModelID, initData.NCharID, initData.NCreateTime);
        // The time zone is optional in the message; if it is absent, the zone set before is kept.
        if (initData.HasNServerTimeZoneS) AIToolkit.GameTimer.ServerTimeZone = initData.NServerTimeZoneS;
        bFindPathClientOnly = bWaitingServerPosition = false;
        bNetConnectState = NetConnectState.NetConnect;
        if (GameManager.gameManager != null) GameManager.gameManager.BeginReqServerTimeLoop();
    }

    /// <summary>
    /// Ends only the wait for a position; bNetConnectState and bFindPathClientOnly keep their
    /// values.
    /// </summary>
    public static void ClearNetBreak() => bWaitingServerPosition = false;
    public void Update(float time) { }

    public int GetFlag(int flag) => 0;
    public long GetCharID() => nCharID;
    public int GetAtb(GlobalDefine.CharAtb atb) => 0;
    public int GetFlags(int first, int count) => 0;
    public void ClearNeedFastUseItem() { }
}
