/*
 * Turns table rows into load requests, and records what has to be given back later.
 * PreLoadBundle_ChangeSceneType queues a scene's rows and Load starts each one; the callbacks then
 * take a bundle reference or keep a cutscene instance, while characters are created directly.
 * HasLoadComplete is polled until the characters have bodies. Effects requested through
 * PreLoadEffect go through a separate queue, one at a time. The two ReleaseBundle methods return
 * the references and remove the characters and cutscenes.
 */
using Engine;
using GCGame.Table;

/// <summary>Preloads the assets that a table lists for each scene, and keeps them for as long as the table specifies.</summary>
public class BundlePreLoadManager
{
    enum BundleType { Effect = 1, Model = 2, Animation = 3, Cutscene = 4, SceneNpc = 5, CutsceneActor = 6, Sound = 7 }
    enum PreLoadType { ForScene = 1, ForLogin = 2 }

    const int FirstCity = 17, SceneNpcCamp = 9;

    public static BundlePreLoadManager Instance { get; private set; } = new();
    public static bool bHasCallPreLoadBundle_StartGameType;

    /// <summary>
    /// Rows by scene ID, fetched at the first request. Key 0 holds the rows that are loaded once,
    /// together with the first scene entered.
    /// </summary>
    Dictionary<int, List<Tab_ClientPreLoadBundleConfig>>? m_PreLoadResourceConfig;
    readonly Queue<Tab_ClientPreLoadBundleConfig> loadQueue = new();
    /// <summary>
    /// The head is the effect being loaded. It stays in the queue until its callback arrives.
    /// </summary>
    readonly Queue<string> effectQueue = new();
    /// <summary>
    /// Each entry stands for one bundle reference taken by this class, so adding or removing a key
    /// must go with an increase or decrease.
    /// </summary>
    readonly List<string> StartGamePreLoadBundleKey = [], ChangeScenePreLoadBundleKey = [];
    public readonly Dictionary<int, List<ActorObj>> ActorObjDic = [];
    readonly Dictionary<int, SceneObject> CutSceneObj = [];
    readonly List<ActorObj> SceneNPCObj = [];
    bool bCurrentSceneNeedPreLoadCutScene;

    /// <summary>Requests all assets listed for the scene. Returns false if there are none.</summary>
    public bool PreLoadBundle_ChangeSceneType(int sceneId)
    {
        // Scene 0 is the login scene. Its key in the table is used for the rows that are loaded
        // once, so it must not be treated as a scene's own list.
        if (sceneId == 0) return false;
        m_PreLoadResourceConfig ??= TableManager.GetClientPreLoadBundleConfig();
        // Only scene 17 depends on the flag: there, cutscenes and their actors are left out unless
        // it is 1. A missing ClientCI gives null, which also counts as not set.
        bCurrentSceneNeedPreLoadCutScene = sceneId != FirstCity || ClientCI.GetClientCI()?.GetFlag(GlobalDefine.WlpFlag.FirstZhuCheng) == 1;
        loadQueue.Clear();
        foreach (var row in m_PreLoadResourceConfig.GetValueOrDefault(sceneId) ?? [])
            if (bCurrentSceneNeedPreLoadCutScene || (BundleType)row.BundleType is not (BundleType.Cutscene or BundleType.CutsceneActor)) loadQueue.Enqueue(row);
        // If the table has no key 0, the flag stays false and the lookup is repeated at the next
        // scene.
        if (!bHasCallPreLoadBundle_StartGameType && m_PreLoadResourceConfig.TryGetValue(0, out var always))
        {
            bHasCallPreLoadBundle_StartGameType = true;
            foreach (var row in always) loadQueue.Enqueue(row);
        }
        // Read before the loop below empties the queue. True means that rows were requested, not
        // that they have loaded.
        var any = loadQueue.Count > 0;
        while (loadQueue.TryDequeue(out var row)) Load(row);
        return any;
    }

    void Load(Tab_ClientPreLoadBundleConfig row)
    {
        // A row whose ID is missing from its table matches no case and is skipped without a
        // message.
        switch ((BundleType)row.BundleType)
        {
            case BundleType.Effect when TableManager.GetEffectsByID(row.BundleConfigID, 0) is { } effect:
                BundleManager.LoadEffectInQueue(effect.EffectPathLow, true, PreLoadBundleCallBack, row);
                break;
            case BundleType.Model when TableManager.GetRoleModelByID(row.BundleConfigID, 0) is { } model:
                BundleManager.LoadModelInQueue(model.ResPath, true, PreLoadBundleCallBack, row);
                break;
            case BundleType.Animation when TableManager.GetRoleModelByID(row.BundleConfigID, 0) is { } model:
                BundleManager.LoadAnimationInQueue(model.AnimPath, true, PreLoadBundleCallBack, row);
                break;
            case BundleType.Cutscene when bCurrentSceneNeedPreLoadCutScene && TableManager.GetCutScenePathByID(row.BundleConfigID, 0) is { } cutscene:
                // Type 1 has one cutscene for each profession, so the lower-case profession name
                // is appended to the path.
                BundleManager.LoadCutsceneInQueue(cutscene.Path + (cutscene.CutSceneType == 1 ? ProfessionName() : ""), true, PreLoadBundleCallBack, row);
                break;
            case BundleType.SceneNpc:
                AddSceneNpc(row);
                break;
            // The scene's own rows were already filtered, but those under key 0 were not, so the
            // flag is checked again here and for cutscenes.
            case BundleType.CutsceneActor when bCurrentSceneNeedPreLoadCutScene && ActorOn(ActorObj.CreatePreLoadModel(row.BundleConfigID)).Lives(out var actor):
                actor.ActorLifeTimeType = (LifeTimeType)row.LifeTime;
                ActorsOf(row.BundleConfigID).Add(actor);
                break;
            case BundleType.Sound when row.Args1.Length > 0:
                BundleManager.LoadSoundInQueue(row.Args1, true, PreLoadSoundBundleCallBack, row);
                break;
        }
    }

    /// <summary>Returns the profession of the selected role. Its character does not exist yet, because it is created after the scene has loaded.</summary>
    static string ProfessionName() => ((GlobalDefine.Profession)GameManager.gameManager.PlayerDataPool.Profession).ToString().ToLowerInvariant();

    void AddSceneNpc(Tab_ClientPreLoadBundleConfig row)
    {
        if (!ActorOn(ActorObj.CreatePreLoadSceneNpc(row.BundleConfigID)).Lives(out var figure)) return;
        figure.SetIsPlayer(false);
        figure.SetPositionWLP(row.PositionX, row.PositionY);
        figure.SetChaRotation(new Vector3(0f, row.Rotation, 0f), true, true);
        figure.GetGroup = SceneNpcCamp;
        figure.SetDie(false, false);
        SceneNPCObj.Add(figure);
    }

    static ActorObj? ActorOn(SceneObject? figure) => figure != null ? figure.Get<ActorObj>() : null;
    static bool HasBody(ActorObj figure) => figure.GetModelState() is ModelObjWLP.ModelState.LoadedAndShowed or ModelObjWLP.ModelState.LoadedAndHide
        || figure.visualManager.Lives(out var visuals) && visuals.HasBodyFailed;

    void PreLoadBundleCallBack(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3)
    {
        // The row that Load passed along with the request.
        var row = (Tab_ClientPreLoadBundleConfig)param1!;
        var cutscene = (BundleType)row.BundleType == BundleType.Cutscene;
        // A cutscene listed for a scene takes no reference here; the instance made below is kept
        // instead. One listed for login gets both.
        if ((PreLoadType)row.PreLoadType == PreLoadType.ForLogin) Hold(StartGamePreLoadBundleKey, nameof(StartGamePreLoadBundleKey), modelName, row);
        else if ((PreLoadType)row.PreLoadType == PreLoadType.ForScene && !cutscene) Hold(ChangeScenePreLoadBundleKey, nameof(ChangeScenePreLoadBundleKey), modelName, row);
        if (!cutscene || resObj == null) return;
        var instance = SceneObject.Copy(resObj, GameManager.gameManager.Transform);
        if (instance == null) return;
        if (instance.Get<Cutscene>().Lives(out var player)) player.Optimize();
        // Only one instance is kept for each ID, so a repeated load replaces the earlier one.
        if (CutSceneObj.Remove(row.BundleConfigID, out var earlier)) EngineObject.Destroy(earlier);
        CutSceneObj[row.BundleConfigID] = instance;
    }

    static void Hold(List<string> keys, string list, string name, Tab_ClientPreLoadBundleConfig row)
    {
        // An asset listed twice gets a single reference and keeps the lifetime of the first row.
        if (keys.Contains(name))
        {
            DebugLogger.LogError($"{list} has key {name}");
            return;
        }
        keys.Add(name);
        BundleManager.IncreaseBundleAssetsRef(name);
        BundleManager.SetResourcePreLoadMeta(name, (LifeTimeType)row.LifeTime);
    }

    void PreLoadSoundBundleCallBack(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3)
    {
        // Sounds are not checked for duplicates. Two loads of one sound give two references and
        // two keys, which are released one by one.
        BundleManager.IncreaseBundleAssetsRef(modelName);
        BundleManager.SetResourcePreLoadMeta(modelName, (LifeTimeType)((Tab_ClientPreLoadBundleConfig)param1!).LifeTime);
        ChangeScenePreLoadBundleKey.Add(modelName);
    }

    public void ReleasePreLoadAssetForFirstUse(string nameKey)
    {
        // Remove takes out one key and returns false if there is none, so a reference is given
        // back only if it was held, and not again at the scene change.
        if (ChangeScenePreLoadBundleKey.Remove(nameKey)) BundleManager.DecreaseBundleAssetsRef(nameKey);
    }

    /// <summary>
    /// Whether all preloaded characters have their models. A model that could not be loaded counts as loaded. Also hides the cutscene actors that are
    /// ready.
    /// </summary>
    public bool HasLoadComplete()
    {
        // Only characters are checked; effects, sounds and other assets may still be loading when
        // this returns true.
        if (loadQueue.Count > 0 || SceneNPCObj.Any(static f => f != null && !HasBody(f))) return false;
        foreach (var actor in ActorObjDic.Values.SelectMany(static a => a))
        {
            if (actor == null) continue;
            if (!HasBody(actor)) return false;
            // Runs before later actors are checked. If the first actor is ready and the second is
            // not, the first is already hidden although the result is false.
            actor.Object.Active = false;
        }
        return true;
    }

    /// <summary>
    /// Opens an effect's bundle and keeps it until the scene ends so that the effect can be played without delay. Bundles are opened one at a time.
    /// </summary>
    public void PreLoadEffect(string path)
    {
        if (path.Length == 0 || effectQueue.Contains(path) || ChangeScenePreLoadBundleKey.Contains(path)) return;
        effectQueue.Enqueue(path);
        // Only a path added to an empty queue starts a load. With three paths, the second and
        // third are started by KeepAndLoadNext.
        if (effectQueue.Count == 1) BundleManager.LoadEffectInQueue(path, true, KeepAndLoadNext);
    }

    /// <summary>
    /// The reported name must equal the queued path. Otherwise the head stays in place and no
    /// further effect is started until the queue is cleared.
    /// </summary>
    void KeepAndLoadNext(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3)
    {
        // Ignore the effect if the scene that requested it has ended.
        if (!effectQueue.TryPeek(out var awaited) || awaited != modelName) return;
        effectQueue.Dequeue();
        ChangeScenePreLoadBundleKey.Add(modelName);
        BundleManager.IncreaseBundleAssetsRef(modelName);
        if (effectQueue.TryPeek(out var next)) BundleManager.LoadEffectInQueue(next, true, KeepAndLoadNext);
    }

    public void ReleaseBundle_ChangeSceneType()
    {
        // Emptied so that a callback still under way finds no matching head and takes no reference
        // for the scene that has ended.
        effectQueue.Clear();
        ReleaseAssets(ChangeScenePreLoadBundleKey);
        ReleaseFigures();
    }

    public void ReleaseBundle_ReturnToLoginType()
    {
        // Lets the first scene after the next login load the rows under key 0 again.
        bHasCallPreLoadBundle_StartGameType = false;
        ReleaseAssets(StartGamePreLoadBundleKey);
        ReleaseFigures();
    }

    static void ReleaseAssets(List<string> keys)
    {
        foreach (var key in keys) BundleManager.DecreaseBundleAssetsRef(key);
        // Without this, a second release would give back references that are no longer held.
        keys.Clear();
    }

    /// <summary>
    /// Cutscenes handed out by GetCutSceneObj have left the dictionary, so they are not destroyed
    /// here.
    /// </summary>
    void ReleaseFigures()
    {
        loadQueue.Clear();
        foreach (var actor in ActorObjDic.Values.SelectMany(static a => a))
            if (actor != null) actor.ReleaseByIsCacheObj();
        ActorObjDic.Clear();
        foreach (var figure in SceneNPCObj)
            if (figure != null) EngineObject.Destroy(figure.Object);
        SceneNPCObj.Clear();
        foreach (var cutscene in CutSceneObj.Values) EngineObject.Destroy(cutscene);
        CutSceneObj.Clear();
    }

    /// <summary>Returns a preloaded cutscene, which the caller then owns, or null if there is none.</summary>
    public SceneObject? GetCutSceneObj(int cutSceneId) => CutSceneObj.Remove(cutSceneId, out var cutscene) && cutscene != null ? cutscene : null;

    /// <summary>
    /// Stores an actor under its own model ID and hides it. From then on HasLoadComplete checks it,
    /// and ReleaseFigures releases it.
    /// </summary>
    public void AddActorObjToDic(ActorObj actorObjLogic)
    {
        ActorsOf(actorObjLogic.objModelID).Add(actorObjLogic);
        actorObjLogic.Object.Active = false;
    }

    /// <summary>
    /// Creates and stores an empty list for a new model, so callers can add to the result directly.
    /// </summary>
    List<ActorObj> ActorsOf(int roleModel)
    {
        if (!ActorObjDic.TryGetValue(roleModel, out var actors)) ActorObjDic[roleModel] = actors = [];
        return actors;
    }

    /// <summary>Moves the preloaded characters to the ground height of the new scene.</summary>
    public void OnEnterScenToInitSceneNpcObjPos()
    {
        // The figure's own x and z are passed back unchanged; the height is left to
        // SetPositionWLP.
        foreach (var figure in SceneNPCObj)
            if (figure != null) figure.SetPositionWLP(figure.Transform.Position.x, figure.Transform.Position.z);
    }

    static BundlePreLoadManager() => GameStatics.EndWithGame(Forget);

    /// <summary>
    /// The new instance starts with empty lists and no table rows, so the table is fetched again.
    /// Code that stored the old Instance would keep using the old lists.
    /// </summary>
    static void Forget()
    {
        Instance = new BundlePreLoadManager();
        bHasCallPreLoadBundle_StartGameType = false;
    }
}
