using Engine;
using GCGame;
using static GlobalDefine;

/// <summary>
/// Takes the player to a place, a figure or a thing, also in another scene or line. Whatever interrupts the run, it goes on as soon as
/// he stands still again.
/// </summary>
public class AutoSearchManager : Component
{
    public delegate void AutoSearchFinish(ObjWLP? target, object? param1, object? param2);

    public const float UPDATE_INTERVAL = 0.5f;
    const float MountAfter = 3f, There = 0.01f, SameGoal = 0.0001f, WalksOn = 1f;
    const int None = -1, AnyAttr = 0, NotWhileFollowing = 9678, NotWithSpirits = 15027, MayNotLeave = 8431, MaxRequests = 10;

    public static AutoSearchManager? instance;

    public int targetScnID = None, targetLineID = None, targetAttrID = None, targetObjID = None;
    public Vector3 targetPos;
    public ObjType targetObjType = ObjType.OBJTYPE_INVALID;
    /// <summary>Below 0 for any distance.</summary>
    public float targetSearchRaduis = 2f;

    /// <summary>The run ends as soon as what is looked for comes near.</summary>
    public bool needSearchEachFrame = true;
    public bool isAutoSearching;
    public AutoSearchFinish? delSearchFinish;
    public object? param1, param2;
    public float updateTime = UPDATE_INTERVAL, autoMountTime;

    /// <summary>Metres between those who go to the same place, until the player has taken his side of it.</summary>
    float apart;

    /// <summary>How often the other scene has been asked for. A server that refuses doesn't answer.</summary>
    int asks;

    /// <summary>How often he has made room for friends.</summary>
    int steps;

    static ClientCha? Player => ObjManager.Instance.PlayerCha;
    static int RunningScene => GameManager.gameManager.RunningScene;

    public override void OnStart()
    {
        if (instance == null) instance = this;
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(instance, this)) instance = null;
    }

    /// <param name="scnID">Below 1 for the running scene.</param>
    /// <param name="pos">Where to.</param>
    /// <param name="lineID">Below 1 for any line.</param>
    /// <param name="objID">One thing; below 1 for none.</param>
    /// <param name="attrID">A kind of thing; below 1 for none.</param>
    /// <param name="objType">What <paramref name="attrID"/> counts.</param>
    /// <param name="searchRaduis">How near it must be.</param>
    /// <param name="searchEachFrame">Ends as soon as it is near, also on the way.</param>
    /// <param name="delFinish">Called at the end; without it the player talks to whom he has found.</param>
    /// <param name="apart">Metres between those who go there, too.</param>
    public bool SearchToTarget(int scnID, Vector3 pos, int lineID, int objID, int attrID, ObjType objType, float searchRaduis, bool searchEachFrame,
        AutoSearchFinish? delFinish, object? param1, object? param2, float apart = 0f)
    {
        if (!Player.Lives(out var player) || !MaySearch(player)) return false;
        if (scnID < 1 || scnID == RunningScene) (pos, apart) = (OwnSide(player, pos, apart, searchEachFrame && Math.Max(objID, attrID) > AnyAttr), 0f);
        if (isAutoSearching && IsUnderWayTo(player, pos)) return false;
        var data = ClientCI.GetClientCI();
        data?.StopAutoFight();
        data?.StopAutoMining();
        (targetScnID, targetPos, targetLineID, targetObjID, targetAttrID) = (scnID < 1 ? RunningScene : scnID, pos, lineID, objID, attrID);
        (targetObjType, targetSearchRaduis, needSearchEachFrame) = (objType, searchRaduis, searchEachFrame);
        (delSearchFinish, this.param1, this.param2, isAutoSearching) = (delFinish, param1, param2, true);
        (this.apart, steps) = (apart, 0);
        Scripts.Call("MissionManager.StopAllCoroutine");
        if (IsSearchNeeded(player)) return StartSearch();
        player.StopRun();
        OnSearchFinish();
        return true;
    }

    static bool MaySearch(ClientCha player)
    {
        if (player.IsEnbleFlag(RoleFlagType.YOUJIE)) return false;
        if (ClientCI.GetClientCI() is { } data)
        {
            int? reason = data.isAutoFollowing ? NotWhileFollowing : data.IsHasBuff((int)BuffType.BUFFTYPE_GETHERSPIRIT) ? NotWithSpirits : null;
            if (reason is { } text)
            {
                CentreNoticeLogic.AddNotice(text);
                return false;
            }
        }
        return !(player.Get<PlayerControl>().Lives(out var control) && control.GetPlayerMoveDirection().Length > There);
    }

    /// <summary>Where something is in the way, he goes to the place itself.</summary>
    /// <param name="player">Goes there.</param>
    /// <param name="place">Where to.</param>
    /// <param name="apart">Metres from one side to the next.</param>
    /// <param name="endsBefore">The run ends as soon as what is there comes near: sides lie across the way to it.</param>
    static Vector3 OwnSide(ClientCha player, Vector3 place, float apart, bool endsBefore)
    {
        if (apart <= 0f) return place;
        var side = Rules.Sides.Of((uint)player.objID, apart);
        var aside = new Vector3(side.X, 0f, side.Y);
        var way = place - player.Transform.Position;
        way.y = 0f;
        if (endsBefore && way.Length > There) aside = Quaternion.Look(way) * aside;
        return IsOpen(place, aside) ? place + aside : place;
    }

    internal static bool IsOpen(Vector3 place, Vector3 aside)
    {
        const int looks = 6;
        for (var i = 1; i <= looks; i++)
        {
            if (!SceneMng.Instance.IsPass((int)(place.x + aside.x * i / looks), (int)(place.z + aside.z * i / looks))) return false;
        }
        return true;
    }

    /// <summary>Friends stand where the player would speak to somebody: he goes on to where there is room.</summary>
    bool StepsAside(ClientCha player, ObjWLP? target)
    {
        const int most = 5;
        if (targetSearchRaduis < 0f || steps >= most || !player.IsEnbleFlag(RoleFlagType.MOVE) || !(target as ClientCha).Lives(out var somebody)
            || RoomAmongFriends.Find(player, somebody, targetSearchRaduis) is not { } room) return false;
        steps++;
        (targetPos, needSearchEachFrame) = (room, false);
        MainPlayerRunToPos(targetPos);
        return true;
    }

    static bool IsUnderWayTo(ClientCha player, Vector3 pos) => Flat(player.PathFinderIns.TargetPosition, pos) < SameGoal;
    static float Flat(Vector3 a, Vector3 b) => MathF.Sqrt(GlobalFunction.GetDistance2DSqr(a, b));

    bool IsSearchNeeded(ClientCha player) =>
        RunningScene != targetScnID || !IsInTargetLine(needsData: true)
        || Flat(player.Transform.Position, targetPos) > There && !(needSearchEachFrame && GetFitObject(targetSearchRaduis) != null);

    bool IsInTargetLine(bool needsData) =>
        targetLineID < 1 || (ClientCI.GetClientCI() is { } data ? data.GetScnLineUniqID() == targetLineID : !needsData);

    bool StartSearch()
    {
        if (RunningScene == targetScnID && IsInTargetLine(needsData: false))
        {
            MainPlayerRunToPos(targetPos);
            return true;
        }
        if (ClientCI.GetClientCI() is not { } data) return false;
        if (!Utils.IsSceneCanTransfer(-1))
        {
            CentreNoticeLogic.AddNotice(MayNotLeave);
            StopSearch();
            return false;
        }
        if (!Utils.IsSceneCanChange(targetScnID))
        {
            TellClosed();
            return false;
        }
        return AskForScene(data);
    }

    static void TellClosed() => MessageBoxLogic.OpenOKBox(GCGame.Table.StrDictionary.GetClientDictionaryString("#{7743}"));

    bool AskForScene(ClientCI data)
    {
        if (++asks <= MaxRequests) return data.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, targetScnID, targetLineID, -1, false);
        TellClosed();
        return false;
    }

    public static void MainPlayerRunToPos(Vector3 point)
    {
        if (Player.Lives(out var player) && player.IsEnbleFlag(RoleFlagType.MOVE)) player.RunTo(point);
    }

    public override void OnFrame()
    {
        if (!isAutoSearching || GameManager.gameManager == null || RunningScene < 1) return;
        if (needSearchEachFrame && Player.Lives(out var player) && GetFitObject(targetSearchRaduis) != null)
        {
            player.StopRun();
            OnSearchFinish();
            if (!isAutoSearching) return;
        }
        if (MountDataManager.CanMount(false)) autoMountTime += Clock.Delta;
        if (updateTime > 0f)
        {
            updateTime -= Clock.Delta;
            return;
        }
        ContinueRunToPos();
        if (autoMountTime >= MountAfter) AutoMount();
        updateTime = UPDATE_INTERVAL;
    }

    /// <summary>Nobody walks far who can ride.</summary>
    public static bool AutoMount() =>
        Player is { mountManager.mountID: < 1 } && ClientCI.GetClientCI() is not { isAutoFighting: true } && GameManager.gameManager.MountDataMgr.MountUpDown(false);

    /// <summary>Goes on with a run that something has interrupted.</summary>
    public void ContinueRunToPos()
    {
        if (!isAutoSearching || RunningScene < 1 || SceneMng.IsCutsceneScn(RunningScene)) return;
        if (!Player.Lives(out var player) || player.IsQingGongState() || player.IsMoving) return;
        if (RunningScene == targetScnID && (targetLineID < 1 || targetLineID == ClientCha.CurLineUniqueID))
        {
            (targetPos, apart) = (OwnSide(player, targetPos, apart, needSearchEachFrame && Math.Max(targetObjID, targetAttrID) > AnyAttr), 0f);
            MainPlayerRunToPos(targetPos);
        }
        else if (player.castManager?.IsCasting() != true && ClientCI.GetClientCI() is { } data && !AskForScene(data)) StopSearch();
    }

    public void OnMainPlayerReady()
    {
        asks = 0;
        ContinueRunToPos();
    }

    public void OnFinish() { }

    public void StopSearch()
    {
        if (!isAutoSearching) return;
        // First: whoever stops may ask again.
        CleanUp();
        if (Player.Lives(out var player)) player.StopRun();
    }

    /// <summary>The player has arrived.</summary>
    public void OnSearchFinish()
    {
        if (!isAutoSearching || RunningScene != targetScnID || !Player.Lives(out var player)) return;
        // Whom he has stepped round may have walked on.
        var target = GetFitObject(targetSearchRaduis + (steps > 0 ? WalksOn : 0f));
        if (StepsAside(player, target)) return;
        if (target != null && steps > 0)
        {
            UtilsForLua.FaceToClientCha(target.Transform.Position);
            player.PlayerStoped(true);
        }
        var (call, first, second) = (delSearchFinish, param1, param2);
        CleanUp();
        if (call != null) call(target, first, second);
        else if (target != null) player.SendInteractToNpc(target.objID);
    }

    void CleanUp()
    {
        targetScnID = targetLineID = targetAttrID = targetObjID = None;
        (targetPos, targetObjType, targetSearchRaduis, needSearchEachFrame) = (Vector3.Zero, ObjType.OBJTYPE_INVALID, None, true);
        (isAutoSearching, delSearchFinish, param1, param2) = (false, null, null, null);
        (updateTime, autoMountTime, asks, steps) = (UPDATE_INTERVAL, 0f, 0, 0);
    }

    /// <summary>What the player looks for, if it is within the radius.</summary>
    public ObjWLP? GetFitObject(float searchRaduis)
    {
        if (!Player.Lives(out var player)) return null;
        if (targetObjID >= 1 && ObjManager.Instance.GetObj<ObjWLP>(targetObjID).Lives(out var wanted) && IsWithin(wanted)) return wanted;
        if (targetAttrID <= AnyAttr || targetObjType is not (ObjType.OBJTYPE_CHA or ObjType.OBJTYPE_COLLECT)) return null;
        ObjWLP? nearest = null;
        var best = float.MaxValue;
        using var things = ObjManager.Instance.GetEnumeratorByType(targetObjType);
        while (things.MoveNext())
        {
            if (!things.Current.Value.Lives(out var thing) || thing.objAttrID != targetAttrID || thing.objType != targetObjType || !IsWithin(thing)) continue;
            var distance = GlobalFunction.GetDistance2DSqr(player.Transform.Position, thing.Transform.Position);
            if (distance < best) (nearest, best) = (thing, distance);
        }
        return nearest;

        bool IsWithin(ObjWLP thing) =>
            searchRaduis < 0f || Flat(player.Transform.Position, thing.Transform.Position) - player.GetRadiusWithScale() - thing.GetRadiusWithScale() <= searchRaduis;
    }
}
