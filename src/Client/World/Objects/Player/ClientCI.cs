using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// The data of the logged-in player. It is kept until the next login, whereas the character is set up again in each scene. Attributes and flags that
/// do not exist are 0, and setting them has no effect.
/// </summary>
public partial class ClientCI
{
    const int AttributeCount = (int)CharAtb.ChgAtb_Max, BigAttributeCount = (int)CharBigAtb.ChgBigAtb_Max;
    const int BigSin = 9, FirstTongSkill = (int)WlpFlag.TongSkill_Begin, TongSkills = 7;

    // The start time and duration of the last scene change.
    public static DateTime beginLoadScnTime;
    public static TimeSpan loadingScnTime;

    /// <summary>Whether the player's moves are held back after a reconnection, until the server has sent the player's position.</summary>
    public static bool bWaitingServerPosition;
    public static bool bWaitingLongPath;
    public static NetConnectState bNetConnectState = NetConnectState.NetConnect;
    static ClientNetMng? m_ClientNetLogic;

    static ClientCI() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        bWaitingServerPosition = bWaitingLongPath = bFindPathClientOnly = false;
        bNetConnectState = NetConnectState.NetConnect;
        m_ClientNetLogic = null;
    }

    int[] iAtb = new int[AttributeCount], iBaseAtb = new int[AttributeCount];
    readonly long[] iBigAtb = new long[BigAttributeCount];
    readonly byte[] bFlag = new byte[PlayerMaxFlagNum];
    readonly int[] worldFlag = new int[WorldMaxFlagNum];
    ClientCha? clientCha;

    public List<PlayerSkillUnit> playerSkillUnits = [];
    public readonly float[] WayPoints = new float[256];
    public int iAtbModelID;
    public long nCharID;
    public int nCreateTime;
    public readonly int[] chaEquipVisual = new int[(int)EquipVisual.EQUIPVISUAL_MAX];
    public string Name = "";

    /// <summary>The input direction when a move was last reported to the server.</summary>
    public Vector3 lastWantDirection;

    /// <summary>The ID of the scene that is loading or visible.</summary>
    public int iCurScnID = -1;

    /// <summary>The object ID of the character, or -1 if there is none.</summary>
    public int iPlayerScnID = -1;

    public bool IsHaveTongWar { get; set; }
    public uint CurServerLv { get; set; }
    public uint CurServerOpenDay { get; set; }
    public bool IsInBattleStatus { get; set; }
    public float LeftBattleStatusTimes { get; set; }
    public int CombatStrengthDisplay { get; set; }
    public bool isHaveSkillLearnOrUp, isRecording;
    public int pushGiftID, pushGiftEndTime, pushGiftState;
    public int[] gemSpiritPropertyArray = new int[128], gemSpiritPropertyIDArray = new int[128], gemSpiritPropertyLockArray = new int[128];

    public readonly Dictionary<int, int> m_MissionState = [];
    public Dictionary<int, int> PlayerMissionState => m_MissionState;
    public CardManager cardManager { get; set; }
    public SkillLogicManager SkillManager { get; } = new();

    public ClientCI()
    {
        cardManager = new CardManager(this);
        m_ClientNetLogic = ClientNetMng.GetInstance();
    }

    /// <summary>Returns the main player's data, or null before the first connection and login.</summary>
    public static ClientCI? GetClientCI()
    {
        var net = ClientNetMng.GetInstance();
        return net == null ? null : net.clientCI;
    }

    public void Init(GC_Init_ClientCI initData)
    {
        (iAtbModelID, nCharID, nCreateTime) = (initData.NAtbModelID, initData.NCharID, initData.NCreateTime);
        if (initData.HasNServerTimeZoneS) AIToolkit.GameTimer.ServerTimeZone = initData.NServerTimeZoneS;
        bFindPathClientOnly = bWaitingServerPosition = false;
        bNetConnectState = NetConnectState.NetConnect;
        InitWhenCreate();
    }

    /// <summary>Resets the data. Also used for scenes that run without a server.</summary>
    public void InitWhenCreate()
    {
        iCurScnID = iPlayerScnID = -1;
        InitBags();
        InitAtb();
        InitBigtAtb();
        InitFlag();
        m_delayTime = 0f;
        Scripts.Call("ClientCI.InitWhenCreate");
        if (GameManager.gameManager != null) GameManager.gameManager.BeginReqServerTimeLoop();
    }

    public void InitAtb() => (iAtb, iBaseAtb) = (new int[AttributeCount], new int[AttributeCount]);
    public void InitBigtAtb() => Array.Clear(iBigAtb);

    internal void InitFlag()
    {
        Array.Clear(bFlag);
        Scripts.Call("ClientCIFlagManager.Clear");
        Array.Clear(worldFlag);
        Scripts.Call("WorldFlagManager.CleanUp");
    }

    public void InitSkillUnit(int count) => playerSkillUnits = [];

    public bool AddSkillUnit(short skillID, short skillLevel, short skillPosition)
    {
        playerSkillUnits.Add(new PlayerSkillUnit(skillID, skillLevel, skillPosition));
        return true;
    }

    static T At<T>(T[] values, int index) => (uint)index < (uint)values.Length ? values[index] : default!;

    public int GetAtb(int atb) => At(iAtb, atb);
    public int GetAtb(CharAtb atb) => At(iAtb, (int)atb);
    public int GetBaseAtb(int atb) => At(iBaseAtb, atb);
    public int GetBaseAtb(CharAtb atb) => At(iBaseAtb, (int)atb);
    public long GetBigtAtb(int atb) => At(iBigAtb, atb);
    public long GetBigtAtb(CharBigAtb atb) => At(iBigAtb, (int)atb);
    public byte GetFlag(int flag) => At(bFlag, flag);
    public byte GetFlag(WlpFlag flag) => At(bFlag, (int)flag);
    public int GetWorldFlag(int flag) => At(worldFlag, flag);

    /// <summary>Returns up to four consecutive flags as one number. The first flag is the lowest byte.</summary>
    public int GetFlags(int startIndex, int byteSize)
    {
        if (startIndex < 0 || byteSize is < 1 or > 4 || startIndex > PlayerMaxFlagNum - byteSize) return 0;
        var value = 0;
        for (var i = 0; i < byteSize; i++) value |= bFlag[startIndex + i] << (8 * i);
        return value;
    }

    public int GetFlags(WlpFlag startIndex, int byteSize) => GetFlags((int)startIndex, byteSize);

    public ClientCha? GetClientCha() => clientCha;
    public void SetClientChaNull() => clientCha = null;
    public long GetCharID() => nCharID;
    public int atbModelID => iAtbModelID;
    public string GetClientCICharIDForLua() => nCharID.ToString(System.Globalization.CultureInfo.InvariantCulture);
    public bool IsMyself(long id) => id >= 1 && id == nCharID;
    public bool IsSmallSin() => GetAtb(CharAtb.ChgAtb_Sin) is >= 1 and <= BigSin;
    public bool IsBigSin() => GetAtb(CharAtb.ChgAtb_Sin) > BigSin;
    public bool IsInDuelScn() => SceneMng.IsDuelScn(RunningScene);
    public double GetChangeSceneTime() => loadingScnTime.TotalSeconds;
    public int GetScnLineUniqID() => SceneLineInfoData.Instance.UniqueIdOf(ClientCha.CurLine);
    public int GetScnTongID() => SceneMng.IsTongScene(RunningScene) ? GetScnLineUniqID() : 0;
    public int GetTongSkillLevel(int skillIndex) => skillIndex is >= 0 and < TongSkills ? GetFlag(FirstTongSkill + skillIndex) : 0;
    public void NotifyTongSkillUpdate() { }
    public void DealGCNotifyCombatStrengthModify() { }
    public bool IsHasBuff(int buffType) => clientCha.Lives(out var cha) && cha.buffManager?.HasBuff(buffType) == true;

    static Tab_SceneInfo? RunningScene => TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0);

    public void SetEquipVisualData(int[]? equipVisuals)
    {
        if (equipVisuals != null) Array.Copy(equipVisuals, chaEquipVisual, Math.Min(equipVisuals.Length, chaEquipVisual.Length));
    }
}
