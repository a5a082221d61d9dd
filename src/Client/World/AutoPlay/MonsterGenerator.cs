/*
 * Turns a scene's generator rows into waves of monsters, keeps track of them and decides when the
 * next wave comes. Init must fill heapDataCollection before OnStart, which creates the first wave
 * if waves follow automatically. GenHeap passes the entries of a wave to GenMonster, which creates
 * each character and records it in monsterDic under its MonsterUID. OnMonsterDead either removes
 * the entry or arranges a replacement; when the current wave's list becomes empty, GenNextHeap
 * moves on. The death of a boss can also end the scene, through OnCopySceneFinish and a delayed
 * Leave.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A monster that appears when another one dies.</summary>
public class SummonInfo
{
    public int attrID, bornSkill;
    /// <summary>
    /// Offset along the world axes from the place where the dead monster lies; it is not turned
    /// with the monster.
    /// </summary>
    public Vector3 bornOffsetPostion;
    public Quaternion bornRotation = Quaternion.Identity;
    public float delayTime;
}

/// <summary>A monster in a wave.</summary>
public class GenMonsterInfo
{
    /// <summary>
    /// MonsterUID is 0 until GenMonster assigns it. It then links this entry to its character in
    /// monsterDic.
    /// </summary>
    public int attrID, bornSkill, aiGroup, MonsterUID;
    public Vector3 bornPostion;
    public Quaternion bornRotation = Quaternion.Identity;
    /// <summary>
    /// Only the first element is used, see HandleSummon.
    /// </summary>
    public List<SummonInfo>? summons;
    public bool bIsBOSS, bIsPlayer;

    public GenMonsterInfo() { }

    public GenMonsterInfo(int attrID, Vector3 bornPostion, Quaternion bornRotation, int aiGroup, bool bIsBOSS, bool bIsPlayer) =>
        (this.attrID, this.bornPostion, this.bornRotation, this.aiGroup, this.bIsBOSS, this.bIsPlayer) = (attrID, bornPostion, bornRotation, aiGroup, bIsBOSS, bIsPlayer);
}

/// <summary>Creates waves of monsters that exist only on this client. In some scenes, the player leaves automatically after the boss dies.</summary>
public partial class MonsterGenerator : Component
{
    public class HeapDataCollection
    {
        /// <summary>
        /// Entries that still count for the wave. Dead monsters without a replacement are removed,
        /// and an empty list ends the wave.
        /// </summary>
        public List<GenMonsterInfo> monsters = [];
    }

    /// <summary>
    /// NextMonsterUID increments before it returns, so the first ID given out is 3, not
    /// FirstFreeId.
    /// </summary>
    const int WavesFollow = 1, NoHeap = -1, FirstFreeId = 2;
    const string ExitText = "5247";
    const int ExitScene = 2;
    const float ExitSeconds = 10f;

    public static MonsterGenerator? Instance { get; private set; }

    /// <summary>The waves in the order in which they appear.</summary>
    public HeapDataCollection[] heapDataCollection = [];

    /// <summary>All monsters created by this object, including dead ones.</summary>
    public readonly Dictionary<int, ClientCha> monsterDic = [];
    public int MonsterGUIDCounter = FirstFreeId, currentActiveHeap = NoHeap;
    public bool bAutoGenerateMonster, bAutoExitCopyScene;

    /// <summary>
    /// Null before the first wave and after the last. The cast to uint turns -1 into 4294967295, so
    /// one comparison rejects both ends.
    /// </summary>
    List<GenMonsterInfo>? ActiveMonsters => (uint)currentActiveHeap < (uint)heapDataCollection.Length ? heapDataCollection[currentActiveHeap].monsters : null;
    static ClientCha? Player => ObjManager.Instance.PlayerCha;

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        // Another generator may have set Instance to itself in the meantime; that reference must
        // stay.
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public void Init(int RunningSceneID)
    {
        nextUpdateTime = Clock.Now + ArrowInterval;
        if (TableManager.GetClientMonsterGeneratorByID(RunningSceneID) is not { Count: > 0 } rows) return;
        // The row with the lowest Priority sets the flags for the whole scene. Rows that share a
        // Priority form one wave: 1, 1, 5 gives a wave of two monsters and then a wave of one.
        // GroupBy keeps the sorted order.
        var sorted = rows.OrderBy(static row => row.Priority).ToList();
        (bAutoGenerateMonster, bAutoExitCopyScene) = (sorted[0].GenerateType == WavesFollow, sorted[0].AutoExitCopyScene != 0);
        heapDataCollection =
        [
            .. sorted.GroupBy(static row => row.Priority).Select(static wave => new HeapDataCollection
            {
                monsters = [.. wave.Select(static row => new GenMonsterInfo(row.AttrID, new Vector3(row.PosX, 0f, row.PosZ),
                    Quaternion.FromEuler(0f, row.FaceDirection, 0f), row.AIGroup, row.IsBoss, row.IsPlayer))],
            }),
        ];
    }

    public override void OnStart()
    {
        if (!bAutoGenerateMonster) return;
        currentActiveHeap = NoHeap;
        GenNextHeap();
    }

    public void GenNextHeap()
    {
        // After the last wave, the index equals the array length: with two waves it goes from -1
        // to 0, 1 and 2. GenHeap(2) then returns false, the way pointer is turned off and
        // ActiveMonsters is null, so RemoveFromWave starts no further wave.
        currentActiveHeap++;
        ShowWayPointer(GenHeap(currentActiveHeap));
    }

    public bool GenHeap(int heapid)
    {
        if ((uint)heapid >= (uint)heapDataCollection.Length) return false;
        currentActiveHeap = heapid;
        // Iterates over a copy, because GenMonster removes the entry from the list if creation
        // fails, and changing a list during foreach throws.
        foreach (var monster in heapDataCollection[heapid].monsters.ToArray()) GenMonster(monster);
        return true;
    }

    /// <summary>Creates one monster per frame.</summary>
    public System.Collections.IEnumerator GenMonsterEnumerator(int heapid)
    {
        if ((uint)heapid >= (uint)heapDataCollection.Length) yield break;
        foreach (var monster in heapDataCollection[heapid].monsters.ToArray())
        {
            GenMonster(monster);
            yield return Wait.Frame;
        }
    }

    public void GenMonster(GenMonsterInfo info)
    {
        // Skip the player's ID. It comes from the server, so it may be in the same range.
        do info.MonsterUID = NextMonsterUID();
        while (info.MonsterUID == ClientCha.PlayerScnID || ObjManager.Instance.GetObj(info.MonsterUID) != null);
        var (x, z) = FreePlace(info);
        var record = new Obj_Init_Data { m_ObjID = info.MonsterUID, m_RoleAttrID = info.attrID, m_fX = x, m_fZ = z };
        if (info.bIsPlayer) ObjManager.Instance.CreateOtherPlayer(record);
        else ObjManager.Instance.CreateNPCWlp(record);
        if (!ObjManager.Instance.GetObj(info.MonsterUID).Lives(out var monster))
        {
            Log.Error($"Cannot create monster {info.attrID}. Check its rows in RoleAttr and RoleModel.");
            // A monster that was not created can never die, so its entry would keep the wave from
            // ending.
            RemoveFromWave(info);
            return;
        }
        monster.SetChaAtb((int)CharAtb.ChgAtb_Level, TableManager.GetRoleAttrByID(info.attrID, 0)?.Level ?? 0, false);
        monster.IsDoingAI = true;
        monster.GetGroup = info.aiGroup;
        monster.SetIsPlayer(info.bIsPlayer);
        monster.SetPositionWLP(x, z);
        monster.SetChaRotation(info.bornRotation, false, false);
        monster.isDie = false;
        // Read back after SetPositionWLP, so it is the place really used, not the one in info.
        monster.BornPostion = monster.Transform.Position;
        monsterDic[info.MonsterUID] = monster;
    }

    /// <summary>Returns the monster's position, or the nearest free one if that is inside an obstacle.</summary>
    static (float X, float Z) FreePlace(GenMonsterInfo info)
    {
        float x = info.bornPostion.x, z = info.bornPostion.z;
        Navigation.FindNearestPassablePos(ref x, ref z);
        if (x != info.bornPostion.x || z != info.bornPostion.z)
            Log.Warning($"Monster {info.attrID} was moved to ({x}, {z}), because its position ({info.bornPostion.x}, {info.bornPostion.z}) is inside an obstacle.");
        return (x, z);
    }

    public int NextMonsterUID() => ++MonsterGUIDCounter;

    /// <summary>
    /// Only lists the entry, which the wave then waits for; GenMonster must create the character.
    /// Does nothing if no wave is current.
    /// </summary>
    public void AddMonsterToCurrentHeap(GenMonsterInfo info) => ActiveMonsters?.Add(info);

    public ClientCha? GetFirstMonster() => GetGroupMonsterByIdx(currentActiveHeap, 0);

    public ClientCha? GetGroupMonsterByIdx(int nGroupIdx, int nIdx) =>
        (uint)nGroupIdx < (uint)heapDataCollection.Length && heapDataCollection[nGroupIdx].monsters is var monsters && (uint)nIdx < (uint)monsters.Count
            ? MonsterOf(monsters[nIdx]) : null;

    /// <summary>Returns the monster's character, or null if the object has been reused for another one.</summary>
    ClientCha? MonsterOf(GenMonsterInfo info) =>
        monsterDic.TryGetValue(info.MonsterUID, out var monster) && monster != null && monster.objID == info.MonsterUID ? monster : null;

    public ClientCha? GetNearestMonster(Vector3 playerPos)
    {
        ClientCha? nearest = null;
        var best = float.MaxValue;
        foreach (var info in ActiveMonsters ?? [])
        {
            if (!MonsterOf(info).Lives(out var monster) || monster.isDie) continue;
            // Squared distances have the same order as distances and need no root. Height counts
            // here as well.
            var distance = (monster.Transform.Position - playerPos).LengthSquared;
            if (distance < best) (nearest, best) = (monster, distance);
        }
        return nearest;
    }

    public Vector3 GetNearestMonsterPostion(Vector3 playerPos) => GetNearestMonster(playerPos).Lives(out var monster) ? monster.Transform.Position : Vector3.Zero;

    public void OnMonsterDead(int monsterUID)
    {
        foreach (var heap in heapDataCollection)
        {
            // Searches all waves, since the monster need not belong to the current one. Unknown
            // IDs are ignored.
            if (heap.monsters.Find(monster => monster.MonsterUID == monsterUID) is not { } dead) continue;
            if (!HandleSummon(dead, heap)) RemoveFromWave(dead);
            // Comes last, because RemoveFromWave may start a wave and turn on the way pointer,
            // which OnCopySceneFinish turns off again.
            if (dead.bIsBOSS) OnCopySceneFinish();
            return;
        }
    }

    /// <summary>Removes a monster. If it was the last one of the current wave, the next wave starts.</summary>
    void RemoveFromWave(GenMonsterInfo info)
    {
        foreach (var heap in heapDataCollection) heap.monsters.Remove(info);
        if (ActiveMonsters is { Count: 0 } && bAutoGenerateMonster) GenNextHeap();
    }

    /// <summary>Replaces a dead monster after a delay. The wave does not end in the meantime. Returns false if the monster has no replacement.</summary>
    bool HandleSummon(GenMonsterInfo info, HeapDataCollection heap)
    {
        if (info.summons is not [var summon, ..]) return false;
        var next = new GenMonsterInfo { attrID = summon.attrID, bornSkill = summon.bornSkill };
        // Added while the dead monster's entry is still listed, so a wave of one holds two entries
        // during the delay and is never empty.
        heap.monsters.Add(next);
        StartTask(Summon(info, next, summon, heap));
        return true;
    }

    System.Collections.IEnumerator Summon(GenMonsterInfo info, GenMonsterInfo next, SummonInfo summon, HeapDataCollection heap)
    {
        yield return Wait.Seconds(summon.delayTime);
        var place = info.bornPostion;
        // The dead character may be gone after the delay. The replacement then starts from the
        // position at which the old monster was to appear.
        if (MonsterOf(info).Lives(out var dead))
        {
            (place, next.bornRotation) = (dead.Transform.Position, dead.Transform.Rotation);
            ObjManager.Instance.RemoveObj(dead.objID, 0f);
        }
        next.bornPostion = place + summon.bornOffsetPostion;
        // Removes the old entry directly, so that no wave check runs yet, and before the new
        // monster is created. If GenMonster fails, RemoveFromWave can then find the list empty and
        // start the next wave.
        heap.monsters.Remove(info);
        GenMonster(next);
    }

    void OnCopySceneFinish()
    {
        if (!bAutoExitCopyScene) return;
        if (FunctionRootLogic.Instance().Lives(out var functions)) (functions.ExitStrKey, functions.ExitTime) = (ExitText, (int)ExitSeconds);
        ClientCI.GetClientCI()?.StopAutoFight();
        ShowWayPointer(false);
        var done = CG_ClientCopyScene.Take();
        done.NType = 1;
        done.SendPacket();
        CallLater(nameof(ReqExitCopySceneSuccess), ExitSeconds);
    }

    /// <summary>
    /// Success, failure and time-out all leave the scene in the same way.
    /// </summary>
    public void ReqExitCopySceneSuccess() => Leave();
    public void ReqExitCopySceneFailed() => Leave();
    public void OnTimeUpDelegate() => ReqExitCopySceneFailed();

    static void Leave() => ClientCI.GetClientCI()?.SendChangeScene(CG_ChangeScene.TYPE.ExitFB, ExitScene, 0, -1, true);

    public void OnMainPlayerDead()
    {
        ShowWayPointer(false);
        Scripts.RaiseUIEvent("ReviveManager", "ShowUI", 2, 10, true);
    }
}
