/*
 * Takes objects out of the scene and decides whether they are destroyed, kept for a while or
 * reused. RemoveObj unregisters a character at once; a player's body is left to the engine's
 * delayed Destroy, while an NPC goes to the cache, is destroyed, or waits in DelayDeleteDict until
 * UpdateLogic handles it. On the way to another game scene, CacheMainPlayer sets the main player
 * aside before RemoveAllObj clears the rest, and CreateMainPlayer picks it up again.
 */
using Engine;
using static GlobalDefine;

public partial class ObjManager
{
    /// <summary>Characters whose bodies remain for a while, with the times at which they are removed.</summary>
    readonly Dictionary<ClientCha, float> DelayDeleteDict = [];
    readonly List<ClientCha> DelayDeleteTempList = [];

    /// <summary>The main player's character and its control during a scene change.</summary>
    ClientCha? _MainPlayerTemp;
    PlayerControl? _MainPlayerControl;

    /// <summary>
    /// Only characters use the delay; things to gather and items go at once. An id that is in no
    /// map still gives true.
    /// </summary>
    public bool RemoveObj(int id, float delayTime)
    {
        var done = true;
        if (allClientChaIdInScene.ContainsKey(id)) done = RemoveChaInternal(id, delayTime);
        else if (!RemoveThing(allCollectObjIdInScene, id)) RemoveThing(allItemObjIdInScene, id);
        if (IsPrivate(id, out var bit)) privateIDArray[bit] = false;
        return done;
    }

    static bool RemoveThing(Dictionary<int, ObjWLP> kind, int id)
    {
        if (!kind.Remove(id, out var thing)) return false;
        if (thing != null) EngineObject.Destroy(thing.Object);
        return true;
    }

    bool RemoveChaInternal(int id, float delayTime)
    {
        if (!allClientChaIdInScene.TryGetValue(id, out var obj))
        {
            DebugLogger.LogError("Delte cha but not exist " + id);
            return false;
        }
        // If the character was already destroyed elsewhere, only its map entries are left to
        // remove.
        if (obj is not ClientCha cha || cha == null)
        {
            allPlayerChaIdInScene.Remove(id);
            allClientChaIdInScene.Remove(id);
            return true;
        }
        if (cha.IsPlayer())
        {
            ClearPlayerData(cha, delayTime);
            EngineObject.Destroy(cha.Object, delayTime);
            return true;
        }
        // Without a cache and without a delay, an NPC still enters DelayDeleteDict, due now, and
        // the next UpdateLogic with a later clock destroys it.
        ClearNPCData(cha, delayTime);
        // Actors in cutscenes are never reused, so they are destroyed immediately if there is no delay.
        if (delayTime > 0f || !useCache && cha is not ActorObj) DelayDeleteDict[cha] = Clock.RealNow + delayTime;
        else if (!AddOneNpc(cha.objAttrID, cha)) EngineObject.Destroy(cha.Object);
        return true;
    }

    void ClearPlayerData(ClientCha cha, float delayTime)
    {
        EngineEffectsInterface.UnRegisterChaToVegetationCollision(cha.cachedTransform);
        EngineEffectsInterface.UnRegisterChaToWaterArea(cha.cachedTransform);
        cha.OnWillDestroy(delayTime);
        Navigation.RemoveUnit((uint)cha.objID);
        ObjCreateInitMap.Remove(cha.objID);
        allClientChaIdInScene.Remove(cha.objID);
        allPlayerChaIdInScene.Remove(cha.objID);
    }

    /// <summary>
    /// NPC setup does not call RegisterEnvironment, so there is nothing of that kind to undo here.
    /// </summary>
    void ClearNPCData(ClientCha cha, float delayTime)
    {
        allClientChaIdInScene.Remove(cha.objID);
        cha.OnWillDestroy(delayTime);
        Navigation.RemoveUnit((uint)cha.objID);
    }

    public void DeleteAttachedObjs(ClientCha cha) { }

    /// <summary>Removes the bodies whose time is up. Called every frame.</summary>
    public void UpdateLogic()
    {
        if (DelayDeleteDict.Count == 0) return;
        // A body is due only once the deadline has passed: with a delay of 2 at time 100, it stays
        // at 102 and goes at 102.1.
        var now = Clock.RealNow;
        foreach (var (cha, deadline) in DelayDeleteDict)
            if (cha == null || deadline < now) DelayDeleteTempList.Add(cha!);
        foreach (var cha in DelayDeleteTempList)
        {
            DelayDeleteDict.Remove(cha);
            if (cha != null && !(useCache && AddOneNpc(cha.objAttrID, cha))) EngineObject.Destroy(cha.Object);
        }
        DelayDeleteTempList.Clear();
    }

    public void RemoveAllObj()
    {
        // RemoveChaInternal changes the map, so the loop runs over a copy of the ids.
        foreach (var id in allClientChaIdInScene.Keys.ToArray()) RemoveChaInternal(id, 0f);
        foreach (var id in allCollectObjIdInScene.Keys.ToArray()) RemoveThing(allCollectObjIdInScene, id);
        foreach (var id in allItemObjIdInScene.Keys.ToArray()) RemoveThing(allItemObjIdInScene, id);
        PlayerCha = null!;
        allPlayerChaIdInScene.Clear();
        allClientChaIdInScene.Clear();
        ObjCreateInitMap.Clear();
        InitEquipVisulaQueue.Clear();
        privateIDArray.SetAll(false);
        // Must follow the loop over the characters, which can itself put NPCs into the cache or
        // DelayDeleteDict.
        ClearAllCachedNpc();
        foreach (var cha in DelayDeleteDict.Keys)
            if (cha != null) EngineObject.Destroy(cha.Object);
        DelayDeleteDict.Clear();
        GameManager.gameManager.MethodManager?.ForgetTargets();
    }

    /// <summary>
    /// A character held in _MainPlayerTemp is not touched, so CreateMainPlayer can still reuse it.
    /// </summary>
    public void OnEnterScene() => RemoveAllObj();

    public void OnLeaveSceneAndGoLoginScene()
    {
        RemoveAllObj();
        RemoveCachedPlayer();
    }

    public void OnLeaveSceneAndGoGameScene()
    {
        // Takes the player out of the maps first; in the other order RemoveAllObj would destroy
        // it.
        CacheMainPlayer();
        RemoveAllObj();
    }

    /// <summary>Keeps the main player's character for the next scene.</summary>
    public void CacheMainPlayer()
    {
        // A leftover body compares equal to null after this, so it is not carried into the next
        // scene.
        RemoveDeadPlayer();
        var cha = PlayerCha;
        if (cha == null) return;
        if (cha.clientChaType != ClientChaType.ClientCha_MainPlayer)
        {
            DebugLogger.LogError($"CacheMainPlayer clientChaType error {cha.clientChaType}");
            return;
        }
        ClearPlayerData(cha, 0f);
        ChangeClientChaParent(cha);
        _MainPlayerControl = cha.Get<PlayerControl>();
        if (_MainPlayerControl != null)
        {
            _MainPlayerControl.Enabled = false;
            _MainPlayerControl.ClearState();
            _MainPlayerControl.mainCamera = null!;
            _MainPlayerControl.bIsInUse = false;
        }
        cha.OnCache();
        cha.Object.Active = false;
        cha.bIsInUse = false;
        ClientCI.GetClientCI()?.SetClientChaNull();
        _MainPlayerTemp = cha;
        PlayerCha = null!;
    }

    void RemoveCachedPlayer()
    {
        // The kept character compares equal to null, so IsDoomed shows whether it still exists.
        if (_MainPlayerTemp is { IsDoomed: false } held) EngineObject.Destroy(held.Object);
        _MainPlayerTemp = null;
        _MainPlayerControl = null;
    }
}
