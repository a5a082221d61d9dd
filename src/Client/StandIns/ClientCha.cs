/*
 * Holds a character's state for movement and targets, and answers questions about it, many of them
 * with fixed values. clientChaType decides whether it is a player or the main player, and isDie
 * whether it can look for a path. SetPositionWLP really moves the transform, while SetChaRotation
 * only stores the rotation. The methods for running, sending moves and using skills have no
 * effect, so callers must go by their results.
 */
using Engine;

// Stand-in: characters have no data and no model.
public class ClientCha : ObjWLP
{
    public const int FRAME_DELAY = 20;
    public static long MainPlayerCharID = -1;
    public static long PlayerScnID;
    public static uint timesvr;
    public static double frame;
    public static float timebase;
    public static int CurLine;
    public static int LineMax;
    public static int CurLineUniqueID;

    /// <summary>
    /// The result is in milliseconds. With the clock at 2 seconds, timesvr 5000 and timebase 1500,
    /// it is 2000 + 5000 - 1500 = 5500.
    /// </summary>
    public static float CurrentTime() => Clock.UnscaledNow * 1000f + timesvr - timebase;

    public bool HasRoleFlag(int flag) => false;
    public void StopRun() { }
    public void DestroyScreenFlash() { }
    public Dictionary<string, Transform?> childCachedTransform = [];
    /// <summary>
    /// Leads to the same transform as transCached, so a change through one name shows through the
    /// other.
    /// </summary>
    public Transform cachedTransform => Transform;
    public UIHeadInfoHolder? headInfoHodler;
    public ClientChaTongInfo TongInfo { get; } = new();
    public string Title => "";
    public int TitleStyle;
    // What movement needs.
    public GlobalDefine.ClientChaType clientChaType;
    public ClientCI? clientCI;
    public readonly ChaShadow shadow = new();
    public Quaternion chaRotation = Quaternion.Identity;
    public Vector3 lastMovePos, lastSendDirection, lastFace;
    public float lastFindPathTime;
    /// <summary>
    /// A character starts as stopped. IsMoving and bStoped are separate fields that nothing here
    /// keeps in step, so code that changes one must see to the other.
    /// </summary>
    public bool IsMoving, bStoped = true, isDie;
    public int targetObjID = -1, targetNpcID = -1;
    public ClientCha? targetNPC;
    public StateManager? stateManager;
    public PathFinder PathFinderIns { get; } = new();
    public Transform transCached => Transform;
    public bool IsDoingAI => false;
    /// <summary>
    /// Relies on the order of the enum: each kind up to ClientCha_OtherPlayer counts as a player,
    /// so a new kind that isn't one must come after it.
    /// </summary>
    public bool IsPlayer() => clientChaType <= GlobalDefine.ClientChaType.ClientCha_OtherPlayer;
    public bool IsMainPlayer() => clientChaType == GlobalDefine.ClientChaType.ClientCha_MainPlayer;
    public bool IsForceMoving() => false;
    public bool IsCanSelect() => true;
    /// <summary>
    /// GetSpeed returns 5 here, so only isDie makes a difference.
    /// </summary>
    public bool IsCanFindPath() => !isDie && GetSpeed() > 0f;
    public bool IsAICharacter(GlobalDefine.ChaAICharacter bits) => false;
    public bool IsEnbleFlag(GlobalDefine.RoleFlagType flag) => true;
    public bool IsMyEnemy(ClientCha target) => IsEnemy(this, target);
    /// <summary>
    /// False for each pair, so IsMyEnemy and Enemy_Filter find no enemies either.
    /// </summary>
    public static bool IsEnemy(ClientCha? source, ClientCha? target) => false;
    public float GetSpeed() => 5f;
    public ulong GetcharID() => 0;
    /// <summary>
    /// Takes the height from the path finder at x and z, so the character's former height is lost.
    /// </summary>
    public void SetPositionWLP(float x, float z) => Transform.Position = new Vector3(x, PathFinder.GetHeight(x, z), z);
    /// <summary>
    /// Both overloads ignore force and immediately and leave the transform as it is; read
    /// chaRotation for the result.
    /// </summary>
    public void SetChaRotation(Quaternion rotation, bool force, bool immediately) => chaRotation = rotation;
    public void SetChaRotation(Vector3 euler, bool force, bool immediately) => chaRotation = Quaternion.FromEuler(euler);
    public void ResetShadow() { }
    public void ResetShadowRotation() { }
    public void OnJoyStickReset() { }
    public void OnPathFinish() { }
    public void PlayerStoped(bool send) { }
    public void StopAIAction() { }
    public void RunTo(Vector3 point) { }
    public ClientCha? GetTargetCha() => null;
    public void SendTargetChaID(int id) { }
    public bool MoveDirection(Vector3 direction, out Vector3 outdirection, bool force)
    {
        // An out parameter must be set even when the move is refused, so the direction goes back
        // unchanged. Callers must check the result, not outdirection.
        outdirection = direction;
        return false;
    }

    public void SendChaMove(Vector3 position, Quaternion rotation, PathFinder.MoveStatus status, Vector3 direction, int frame) { }
    public bool CanUseSkill(int group, bool ignoreInterrupt) => false;
    public bool SendSkill(int group, Vector3 direction, int targetId, int step) => false;
    public bool IsUseSkillManaPointOk(int group) => true;
    public int GetMethodGroupIDByIndex(int index) => 0;
    public SpeechBubbleManager? speechBubbleManager;
    public void HideOrShowEffect(bool bShowEffect) { }
}
