using Engine;
using static GlobalDefine;

public enum VisibleListType { Invalid = 0, Normal = 1, StrongFriend = 2, StrongEnemy = 3, OutOfView = 4 }

/// <summary>
/// Everybody in the scene: the main player, other players, NPCs and monsters, actors of cutscenes. One that rests in the registry's
/// pool, or is held between two scenes, counts as none: see <see cref="bIsInUse"/>.
/// </summary>
public partial class ClientCha : ModelObjWLP
{
    public delegate void OnShowStateChanged(ClientCha sender, ModelState modelState);
    public delegate void OnDeadDelegate(ClientCha cha);

    public enum ModelCommandType { Invalid = 0, None = 1, ShowCommand = 2, HideCommand = 3 }

    /// <summary>Milliseconds of one step of the clock that move messages count in.</summary>
    public const int FRAME_DELAY = 20;

    // The running scene's line, as the server named it on entering.
    public static int CurLine, CurLineUniqueID, LineMax, CurLogicServerID;

    /// <summary>The main player's object id in scenes whose monsters the client makes.</summary>
    public static long PlayerScnID;
    public static long MainPlayerCharID = -1;
    public static uint timesvr;
    public static double frame;
    public static float timebase;

    /// <summary>Milliseconds on the server's clock.</summary>
    public static float CurrentTime() => Clock.UnscaledNow * 1000f + timesvr - timebase;

    static ClientCha() => GameStatics.EndWithGame(Forget);

    /// <summary>What the last server said counts no more.</summary>
    static void Forget()
    {
        (MainPlayerCharID, PlayerScnID, CurLine, CurLineUniqueID, LineMax, timesvr, frame, timebase) = (-1, 0, 0, 0, 0, 0, 0, 0f);
    }

    public ClientChaType clientChaType;

    /// <summary>Bits of <see cref="ClientRelationType"/>: what this player is to the main player.</summary>
    public int clientChaRelationType;

    public Mover? controller;
    public ClientCI? clientCI;
    public ChaStateFlagManager? chaStateFlagManager;
    public StateManager? stateManager;
    public CastManager? castManager;
    public BuffManager? buffManager;
    public SpeechBubbleManager? speechBubbleManager;
    public MountMng? mountManager;
    public MethodMain? currMethod;
    public UIHeadInfoHolder? headInfoHodler;
    public AIToolkit.AIEntity? aiEntity;
    PathFinder? mPathFinder;
    public readonly ChaShadow shadow = new();
    public readonly Enemy_Filter enemyFilter = new();
    public Dictionary<string, Transform?> childCachedTransform = [];

    /// <summary>False while the character rests in a pool or waits for the next scene, and once it is destroyed.</summary>
    public bool bIsInUse = true;
    public override bool IsNone => base.IsNone || !bIsInUse;

    // Who it is.
    long charID = 1;
    public int chaProfession, chaSex, chaLevel, vipLevel, atbSin, monsterUID;
    string m_Name = "", Title_ = "";
    public int NameStyle, TitleStyle;
    public bool isFakePlayer, bIsBoss;
    bool bPlayer, bMainPlayer;
    public int curLine_mainPlayer, lineMax_mainPlayer;

    /// <summary>The state that the server named, used until there is a state machine.</summary>
    public RoleState stateBeforeInit;
    public float stateTimeBeforeInit;

    // What the table rows say.
    public int defaultWeaponVisualID, aiCharacter;
    public bool bCanNoUseShadow, bIsCanSelect = true, bIsDeadFloat, bIsDeadBreakUp;
    public float chaCollisionRaduis = 1f, chaRotationVel = 1500f;
    public readonly int[] chaEquipVisual = new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>Who waits for something to happen to the character.</summary>
    sealed class Listeners
    {
        public Action<ClientCha>? onClientChaDestroyByEngine;
        public OnDeadDelegate? onDeadDelegate;

        /// <summary>Called once each, by the next flight that they fit.</summary>
        public Action? OnPlayerBeginQingGong, OnPlayerBeginLastQingGong, OnPlayerQiongGongEnded;
    }

    Listeners listeners = new();

    public ref Action<ClientCha>? onClientChaDestroyByEngine => ref listeners.onClientChaDestroyByEngine;
    public ref OnDeadDelegate? onDeadDelegate => ref listeners.onDeadDelegate;
    public ref Action? OnPlayerBeginQingGong => ref listeners.OnPlayerBeginQingGong;
    public ref Action? OnPlayerBeginLastQingGong => ref listeners.OnPlayerBeginLastQingGong;
    public ref Action? OnPlayerQiongGongEnded => ref listeners.OnPlayerQiongGongEnded;

    /// <summary>The main player's lag, as the game's clock measured it last.</summary>
    public float NetSpeed;

    public long GetcharID() => charID;
    public void SetcharID(long id) => charID = id;
    /// <summary>As text: script numbers don't hold all 64 bits.</summary>
    public string GetClientCharIDForLua() => charID.ToString(System.Globalization.CultureInfo.InvariantCulture);
    public bool IsPlayer() => bPlayer;
    public void SetIsPlayer(bool isPlayer) => bPlayer = isPlayer;
    public bool IsMainPlayer() => bMainPlayer;
    public void SetIsMainPlayer(bool isMainPlayer) => bMainPlayer = isMainPlayer;
    public void SetClientCI(ClientCI? data) => clientCI = data;
    public ClientCI? GetClientCI() => clientCI;
    public bool IsAICharacter(ChaAICharacter bits) => (aiCharacter & (int)bits) != 0;

    bool IsOtherPlayer => bPlayer && !bMainPlayer;
    static bool IsOnline => GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine;
    static ClientCha? MainPlayer => ObjManager.Instance.PlayerCha;
}
