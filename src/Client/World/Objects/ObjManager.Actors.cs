/*
 * Builds actors for cutscenes, windows and scene backgrounds from one shared template. Each public
 * method copies it through MakeActor, attaches the copy to a root, stores the ids with Identify
 * and prepares the model with Dress. It then requests the equipment, either through the per-tick
 * queue or directly, and returns the root without waiting for the model. The load callback ends in
 * FinishActor, which shows the model. A setup step that fails destroys the copy and gives the
 * caller null.
 */
using Engine;
using static GlobalDefine;

// Characters that exist only on this client: actors in cutscenes, background characters and models in windows.
public partial class ObjManager
{
    static readonly int actorLayer = Layers.Number("DramaActor"), arenaLayer = Layers.Number("ArenaLayer");

    EngineObject? ActorObjPrefab;

    /// <summary>Creates an actor that looks like a player.</summary>
    public SceneObject? CreateMainPlayerActorObj(int[] equipVisuals, int profession, int roleModelID, int roleAttrID, int actorID, uint hairColour,
        uint equipColour, int buffID1, int buffID2)
    {
        if (roleModelID == -1 || !MakeActor(actorID, "CreateMainPlayerActorObj PlayerRoot").Lives(out var root)) return null;
        AddActorToRootNode(root);
        if (!root.Get<ActorObj>().Lives(out var actor)) return root;
        Identify(actor, profession, roleModelID, actorID);
        actor.objAttrID = roleAttrID;
        // AddObj comes only after both setup steps succeed, so Refuse has no registration to undo.
        if (!actor.InitObjAttr() || !Dress(actor)) return Refuse(root);
        AddObj(actorID, actor);
        AddInitEquipVisualQueue(actor, equipVisuals, AsycActorRoleModelFinish, root, null, null);
        actor.SetFashionHairColor(hairColour);
        actor.SetFashionEquipColor(equipColour);
        // Ids of zero or below mean no buff: 0 and 1201 add a single buff, and 0 and 0 add none.
        foreach (var buff in (ReadOnlySpan<int>)[buffID1, buffID2])
            if (buff > 0) actor.buffManager?.AddBuff(BuffFactory.CreateBuff(buff, actor));
        return root;
    }

    public SceneObject? CreateAcotrObjModel(int[] equipVisuals, int profession, int roleModelID, int actorID)
    {
        var root = InternalCreateActorObjModel(equipVisuals, profession, roleModelID, actorID);
        if (root != null && root.Get<ActorObj>().Lives(out var actor)) AddObj(actorID, actor);
        return root;
    }

    /// <summary>Creates an actor without registering it, because its cutscene starts later.</summary>
    public SceneObject? CreatePreLoadActorObjModel(int[] equipVisuals, int profession, int roleModelID, int actorID) =>
        InternalCreateActorObjModel(equipVisuals, profession, roleModelID, actorID);

    /// <summary>
    /// Sends the equipment request straight to SetEquipVisual instead of the queue, so it does not
    /// count towards the per-tick limit. It neither registers the actor nor calls InitObjAttr;
    /// CreateAcotrObjModel adds the registration afterwards.
    /// </summary>
    SceneObject? InternalCreateActorObjModel(int[] equipVisuals, int profession, int roleModelID, int actorID)
    {
        if (roleModelID == -1 || !MakeActor(actorID, "InternalCreateActorObjModel clientActorObj").Lives(out var root)) return null;
        AddActorToRootNode(root);
        if (!root.Get<ActorObj>().Lives(out var actor)) return root;
        Identify(actor, profession, roleModelID, actorID);
        if (!Dress(actor)) return Refuse(root);
        actor.SetEquipVisual(equipVisuals, AsycActorRoleModelFinish, root, null, null);
        return root;
    }

    /// <summary>Creates a background character of the scene.</summary>
    public SceneObject? CreateSceneNPCModel(int[] equipVisuals, int profession, int roleModelID, int actorID)
    {
        if (roleModelID == -1 || !MakeActor(actorID, "CreateSceneNPCModel PlayerRoot").Lives(out var root)) return null;
        AddSceneNpcToRootNode(root);
        if (!root.Get<ActorObj>().Lives(out var actor)) return root;
        actor.BelongsToScene = true;
        Identify(actor, profession, roleModelID, actorID);
        if (!Dress(actor)) return Refuse(root);
        // AddObj is not called here, so the returned root is the caller's handle to the character.
        AddInitEquipVisualQueue(actor, equipVisuals, CreateSceneNPCModelFinish, root, null, null);
        return root;
    }

    SceneObject? MakeActor(int actorID, string who)
    {
        if (!Make(ref ActorObjPrefab, "Prefab/Model/ActorObjRoot", "Actor_" + actorID, null).Lives(out var root)) return null;
        ValidType(Component<ActorObj>(root), ClientChaType.ClientCha_CutScene_Actor, who);
        return root;
    }

    /// <summary>
    /// Has to run before Dress, which passes objID on to the path finder.
    /// </summary>
    static void Identify(ActorObj actor, int profession, int roleModelID, int actorID) =>
        (actor.chaProfession, actor.objModelID, actor.objID) = (profession, roleModelID, actorID);

    static bool Dress(ActorObj actor)
    {
        if (!actor.InitChaRoleModel() || !actor.InitVisualManager(actor.Object)) return false;
        // Navigation.RemoveUnit gets the id through the same cast, so both sides use the same key.
        actor.PathFinderIns.SetObjID((uint)actor.objID);
        actor.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        return true;
    }

    static SceneObject? Refuse(SceneObject root)
    {
        EngineObject.DestroyNow(root);
        return null;
    }

    void AsycActorRoleModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3) => FinishActor(arg1, true);
    void CreateSceneNPCModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3) => FinishActor(arg1, false);

    static void FinishActor(object? root, bool onStage)
    {
        // The type pattern looks only at the runtime type, so the second test and Lives are needed
        // to stop when the object was destroyed during loading.
        if (root is not SceneObject o || o == null || !o.Get<ActorObj>().Lives(out var actor)) return;
        actor.SetModelState(ModelObjWLP.ModelState.LoadedAndShowed);
        actor.InitVisualComponents();
        actor.InitMaterialEffectController(actor.bCanNoUseShadow);
        actor.InitStateManager((int)RoleState.STATE_IDLE, 0f);
        // Only actors on stage change layer here; background characters keep the one they have.
        if (onStage) o.SetLayer(actorLayer, true);
        actor.OnModelLoaded();
    }
}
