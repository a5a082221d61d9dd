using Engine;
using GCGame;
using static GlobalDefine;

/// <summary>
/// Takes the player to a position, a character or an object, including in other scenes and in other lines (parallel copies of a scene). If the run is
/// interrupted, it continues as soon as the player stands still.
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
    /// <summary>How close to the target the player has to get. Below 0 means that any distance is enough.</summary>
    public float targetSearchRaduis = 2f;

    /// <summary>Whether the run ends as soon as the target is in range, without completing the path.</summary>
    public bool needSearchEachFrame = true;
    public bool isAutoSearching;
    public AutoSearchFinish? delSearchFinish;
    public object? param1, param2;
    public float updateTime = UPDATE_INTERVAL, autoMountTime;

    /// <summary>The distance between players who go to the same place, in metres. Set to 0 once the player has their own destination.</summary>
    float apart;

    /// <summary>The number of requests to enter the other scene. The server does not reply if it refuses one, so the run ends after too many.</summary>
    int asks;

    /// <summary>The number of times the player has moved on because other players were in the way.</summary>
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

    /// <summary>Starts a run to a position or target.</summary>
    /// <param name="scnID">The scene, or 0 or less for the current one.</param>
    /// <param name="lineID">The line, or 0 or less for any.</param>
    /// <param name="objID">The ID of a specific target, or 0 or less for none.</param>
    /// <param name="attrID">The attribute ID of any suitable target, or 0 or less for none.</param>
    /// <param name="objType">The type of objects that <paramref name="attrID"/> refers to.</param>
    /// <param name="searchRaduis">How close to the target the player has to get.</param>
    /// <param name="searchEachFrame">Whether to stop as soon as the target is in range, without completing the path.</param>
    /// <param name="delFinish">Called on arrival. If null, the player interacts with the target instead.</param>
    /// <param name="apart">The distance between players who go to the same place, in metres.</param>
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

    /// <summary>
    /// Returns a destination next to the given position so that players do not all stop at the same point. If there is an obstacle, returns the
    /// position itself.
    /// </summary>
    /// <param name="apart">The distance between neighbouring destinations, in metres.</param>
    /// <param name="endsBefore">Whether the run ends as soon as the target is in range. The destinations are then arranged at right angles to the path.</param>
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

    /// <summary>
    /// If other players are standing in the same place, moves the player to a free one. Returns false if this is not necessary or there is none.
    /// </summary>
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
            ShowSceneClosed();
            return false;
        }
        return RequestScene(data);
    }

    static void ShowSceneClosed() => MessageBoxLogic.OpenOKBox(GCGame.Table.StrDictionary.GetClientDictionaryString("#{7743}"));

    bool RequestScene(ClientCI data)
    {
        if (++asks <= MaxRequests) return data.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, targetScnID, targetLineID, -1, false);
        ShowSceneClosed();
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

    /// <summary>Mounts, unless the player is mounted or in auto-combat.</summary>
    public static bool AutoMount() =>
        Player is { mountManager.mountID: < 1 } && ClientCI.GetClientCI() is not { isAutoFighting: true } && GameManager.gameManager.MountDataMgr.MountUpDown(false);

    /// <summary>Continues a run that was interrupted.</summary>
    public void ContinueRunToPos()
    {
        if (!isAutoSearching || RunningScene < 1 || SceneMng.IsCutsceneScn(RunningScene)) return;
        if (!Player.Lives(out var player) || player.IsQingGongState() || player.IsMoving) return;
        if (RunningScene == targetScnID && (targetLineID < 1 || targetLineID == ClientCha.CurLineUniqueID))
        {
            (targetPos, apart) = (OwnSide(player, targetPos, apart, needSearchEachFrame && Math.Max(targetObjID, targetAttrID) > AnyAttr), 0f);
            MainPlayerRunToPos(targetPos);
        }
        else if (player.castManager?.IsCasting() != true && ClientCI.GetClientCI() is { } data && !RequestScene(data)) StopSearch();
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
        // Do this first, because stopping the run may call this method again.
        CleanUp();
        if (Player.Lives(out var player)) player.StopRun();
    }

    /// <summary>Called when the player has arrived.</summary>
    public void OnSearchFinish()
    {
        if (!isAutoSearching || RunningScene != targetScnID || !Player.Lives(out var player)) return;
        // Search a larger area if the player has moved aside, because the target may have walked on in the meantime.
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

    /// <summary>Returns the target if it is within the radius, otherwise null.</summary>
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
