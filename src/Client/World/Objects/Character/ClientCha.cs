using Engine;
using static GlobalDefine;

public enum VisibleListType { Invalid = 0, Normal = 1, StrongFriend = 2, StrongEnemy = 3, OutOfView = 4 }

/// <summary>
/// A character in the scene: the main player, another player, an NPC or monster, or an actor in a cutscene. While it is in a pool or kept for the
/// next scene, it compares equal to null, see <see cref="bIsInUse"/>.
/// </summary>
public partial class ClientCha : ModelObjWLP
{
    public delegate void OnShowStateChanged(ClientCha sender, ModelState modelState);
    public delegate void OnDeadDelegate(ClientCha cha);

    public enum ModelCommandType { Invalid = 0, None = 1, ShowCommand = 2, HideCommand = 3 }

    /// <summary>The length of one step of the frame counter in move messages, in milliseconds.</summary>
    public const int FRAME_DELAY = 20;

    // The current line, which is a parallel copy of the scene. The server sends these values when the player enters it.
    public static int CurLine, CurLineUniqueID, LineMax, CurLogicServerID;

    /// <summary>The main player's object ID in scenes where the client creates the monsters.</summary>
    public static long PlayerScnID;
    public static long MainPlayerCharID = -1;
    public static uint timesvr;
    public static double frame;
    public static float timebase;

    /// <summary>Returns the server's time in milliseconds.</summary>
    public static float CurrentTime() => Clock.UnscaledNow * 1000f + timesvr - timebase;

    static ClientCha() => GameStatics.EndWithGame(Forget);

    /// <summary>Clears the values that the last server sent.</summary>
    static void Forget()
    {
        (MainPlayerCharID, PlayerScnID, CurLine, CurLineUniqueID, LineMax, timesvr, frame, timebase) = (-1, 0, 0, 0, 0, 0, 0, 0f);
    }

    public ClientChaType clientChaType;

    /// <summary>The relation to the main player as a combination of <see cref="ClientRelationType"/> flags.</summary>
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

    /// <summary>False while the character is in a pool or kept for the next scene, and after it has been destroyed.</summary>
    public bool bIsInUse = true;
    public override bool IsNone => base.IsNone || !bIsInUse;

    long charID = 1;
    public int chaProfession, chaSex, chaLevel, vipLevel, atbSin, monsterUID;
    string m_Name = "", Title_ = "";
    public int NameStyle, TitleStyle;
    public bool isFakePlayer, bIsBoss;
    bool bPlayer, bMainPlayer;
    public int curLine_mainPlayer, lineMax_mainPlayer;

    /// <summary>The state that the server sent. It is applied when the state manager is created.</summary>
    public RoleState stateBeforeInit;
    public float stateTimeBeforeInit;

    // Values from the character's table rows.
    public int defaultWeaponVisualID, aiCharacter;
    public bool bCanNoUseShadow, bIsCanSelect = true, bIsDeadFloat, bIsDeadBreakUp;
    public float chaCollisionRaduis = 1f, chaRotationVel = 1500f;
    public readonly int[] chaEquipVisual = new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>Callbacks for events that concern the character.</summary>
    sealed class Listeners
    {
        public Action<ClientCha>? onClientChaDestroyByEngine;
        public OnDeadDelegate? onDeadDelegate;

        /// <summary>
        /// Called when the player starts a chain of leaps, starts the last leap of a chain, and lands. The first two are removed after one call.
        /// </summary>
        public Action? OnPlayerBeginQingGong, OnPlayerBeginLastQingGong, OnPlayerQiongGongEnded;
    }

    Listeners listeners = new();

    public ref Action<ClientCha>? onClientChaDestroyByEngine => ref listeners.onClientChaDestroyByEngine;
    public ref OnDeadDelegate? onDeadDelegate => ref listeners.onDeadDelegate;
    public ref Action? OnPlayerBeginQingGong => ref listeners.OnPlayerBeginQingGong;
    public ref Action? OnPlayerBeginLastQingGong => ref listeners.OnPlayerBeginLastQingGong;
    public ref Action? OnPlayerQiongGongEnded => ref listeners.OnPlayerQiongGongEnded;

    /// <summary>The main player's latency when it was last measured, in milliseconds.</summary>
    public float NetSpeed;

    public long GetcharID() => charID;
    public void SetcharID(long id) => charID = id;
    /// <summary>Returns the ID as text, because numbers in scripts cannot hold all 64 bits.</summary>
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
