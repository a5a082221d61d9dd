/*
 * Builds the leap points of a scene from table rows and starts a leap when the player comes close.
 * InitTeleports hands each row to its point through RefreshInfo, and a timer then runs Check,
 * which measures the distance and calls Trigger. Trigger starts the leap directly in local play
 * and otherwise asks the server. m_bValid and m_fLastInvaildTime together decide when a point may
 * fire again, and IsCanPlaySounds links the departure sound to the arrival sound.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A leap point. Players who come near leap to the next point in the chain.</summary>
public class KRQingGongPoint : Component
{
    public static string QingGongPointRoot = "qingGongPointRoot";
    const string Model = "CJ_QingGongPoint";
    const int LeaveSound = 109, ArriveSound = 110;
    const float CheckEvery = 0.1f, Rest = 3f, Never = 10000f, AnswerTime = 0.5f, Hundredths = 100f;

    public static SceneObject? qingGongRoot;
    public static bool IsCanPlaySounds;

    public int ActiveRadius = 3;

    /// <summary>
    /// Whether the point makes the player leap. After a leap, the player has to leave the point before it works again. If the leap did not take
    /// place, the point works again after a few seconds.
    /// </summary>
    public bool m_bValid = true;
    /// <summary>
    /// Rest is counted from this time. During a leap it lies in the future, which keeps the point
    /// switched off.
    /// </summary>
    public float m_fLastInvaildTime;
    public Tab_QingGongPoint? portalData;

    static KRQingGongPoint() => GameStatics.EndWithGame(static () => IsCanPlaySounds = false);

    /// <summary>Creates the leap points of a scene and removes those of the previous one.</summary>
    public static void InitTeleports(int runingScene) =>
        qingGongRoot = ScenePoints.Build(qingGongRoot, QingGongPointRoot, Model, runingScene, TableTools.GetSenceQingGongPoint(runingScene), static (place, row) =>
        {
            place.Transform.Position = new Vector3(row.SrcPosX, row.SrcPosY, row.SrcPosZ);
            var point = place.Get<KRQingGongPoint>().Lives(out var present) ? present : place.Add<KRQingGongPoint>();
            // The collider's radius is cut to whole units, so 2.9 becomes 2. Without a collider,
            // the point keeps its own radius.
            point.RefreshInfo(row, place.Get<SphereCollider>().Lives(out var shape) ? (int)shape.Radius : point.ActiveRadius);
            if (row.EffectID > 0 && GameManager.gameManager.EffectManager.Lives(out var effects))
                effects.PlayEffect(row.EffectID, place, Vector3.Zero, Quaternion.Identity, -1f, out _);
        });

    public static bool IsMainPlayer() => false;
    public static bool IsPlayer() => false;

    public void RefreshInfo(Tab_QingGongPoint row, int activeRadius) => (portalData, ActiveRadius) = (row, activeRadius);

    public override void OnStart() => CallRepeatedly(nameof(Check), CheckEvery, CheckEvery);

    internal void Check()
    {
        // A point with no neighbour in either direction is skipped. A missing row passes this test
        // and is turned away in Trigger.
        if (!Object.ActiveInTree || portalData is { NextPointID: < 1, PrePointID: < 1 }) return;
        if (ObjManager.Instance.PlayerCha.Lives(out var player))
        {
            // With the time 10000 seconds ahead, the Rest test below fails, so a player who lands
            // here has to walk out of the radius first. If a leap is requested at 20 but never
            // starts, the time stays 20 and the point works again at 23.
            if (player.IsQingGongState()) (m_bValid, m_fLastInvaildTime) = (false, Clock.Now + Never);
            else if (Vector3.Distance(Transform.Position, player.Transform.Position) > ActiveRadius) (m_bValid, m_fLastInvaildTime) = (true, Clock.Now);
            else if (m_bValid) Trigger(player);
        }
        if (!m_bValid && Clock.Now - m_fLastInvaildTime >= Rest) m_bValid = true;
    }

    void Trigger(ClientCha player)
    {
        if (portalData is not { } row) return;
        (m_bValid, m_fLastInvaildTime) = (false, Clock.Now);
        if (GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local) player.BeginQingGong(row.Id);
        else if (MayLeap(player)) RequestLeap(player, row.Id);
    }

    /// <summary>
    /// The point is already switched off when this is asked, so after a refusal a player who stays
    /// has to wait until Rest has passed. A missing state manager counts as a refusal, which
    /// RequestLeap relies on.
    /// </summary>
    static bool MayLeap(ClientCha player) =>
        !player.IsEnbleFlag(RoleFlagType.ESCORT) && !player.IsEnbleFlag(RoleFlagType.YOUJIE)
        && player.animationController != null && player.stateManager?.CanChangeState(RoleState.STATE_QINGGONG_BEGIN) == true;

    /// <summary>Requests a leap from the server. The player waits until it replies.</summary>
    static void RequestLeap(ClientCha player, int point)
    {
        player.stateManager!.ChangeState(RoleState.STATE_PREPARE_SKILL, AnswerTime, false);
        var here = player.transCached.Position;
        var request = CG_Client_Obj_Move.Take();
        request.Posx = (uint)(here.x * Hundredths);
        request.Posz = (uint)(here.z * Hundredths);
        // For a leap, this field carries the point's ID instead of an angle, and Dx carries the
        // height.
        request.FDirRad = (uint)point;
        request.Dx = (int)(here.y * Hundredths);
        request.MoveType = (uint)PathFinder.MoveStatus.QingGongStatus;
        request.SendPacket();
    }

    public static void PlayPortalSounds(int ID, bool boo)
    {
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(LeaveSound, 1f);
        IsCanPlaySounds = boo;
    }

    public static void DealPortalSounds()
    {
        if (!IsCanPlaySounds) return;
        IsCanPlaySounds = false;
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(ArriveSound, 1f);
    }
}
