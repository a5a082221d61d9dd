/*
 * Turns init data into NPCs, items and objects to gather. Each creation method copies a template
 * through Make, fetches its script with Component, runs the setup steps and destroys the copy if
 * one fails. Only then is the object registered and its visuals requested, and a callback finishes
 * the NPC or gathering object once the model is loaded. An NPC is taken from the cache if
 * possible; new and reused ones both pass through CreateNPCWlp_InitProperty. SetIdentity, Place,
 * FinishModel and RecreateAI also serve the player code.
 */
using AIToolkit;
using Engine;
using static GlobalDefine;

// Creates NPCs, items and objects to gather, and contains the code that all types share.
public partial class ObjManager
{
    EngineObject? NPCPlayerObjPrefab, ItemObjPrefab, CollectItemObjPrefab;

    /// <summary>Creates an NPC or monster, or reuses one of the same type.</summary>
    public void CreateNPCWlp(Obj_Init_Data? data)
    {
        // The tests run from left to right and the last one does work: on a cache hit it has
        // already set the character up. The duplicate test comes first so that no cached character
        // is spent on an id that is already in the scene.
        if (data == null || allClientChaIdInScene.ContainsKey(data.m_ObjID) || GetOneCachedNpc(data.m_RoleAttrID, data) != null) return;
        if (!Make(ref NPCPlayerObjPrefab, "Prefab/Model/NPCRoot", data.m_ObjID.ToString(), null).Lives(out var root)) return;
        AddPlayerToRootNode(root);
        var cha = Component<ClientCha>(root);
        ValidType(cha, ClientChaType.ClientCha_NPC, "CreateNPCWlp npcCha");
        CreateNPCWlp_InitProperty(cha, data);
    }

    public ClientCha? GetOneCachedNpc(int attrId, Obj_Init_Data data)
    {
        // Cached characters compare equal to null, so the type pattern is used; a test with ==
        // would treat a hit as a miss.
        if (TakeCachedNpc(attrId) is not ClientCha cha) return null;
        cha.ClearDataForReuse();
        cha.bIsInUse = true;
        cha.Object.Active = true;
        cha.Object.Name = data.m_ObjID.ToString();
        cha.OnWake();
        CreateNPCWlp_InitProperty(cha, data);
        // The setup destroys the object when a step fails. Null then makes CreateNPCWlp build a
        // new character from the template.
        if (cha == null) return null;
        cha.OnStart();
        return cha;
    }

    public void CreateNPCWlp_InitProperty(ClientCha cha, Obj_Init_Data data)
    {
        cha.SetcharID(data.m_CharID);
        cha.SetIsMainPlayer(false);
        cha.SetIsPlayer(false);
        cha.GetGroup = data.m_Param1;
        SetIdentity(cha, data);
        cha.CreateHeadInfo();
        if (!cha.InitObjAttr() || !cha.InitChaRoleModel() || !cha.InitVisualManager(cha.Object))
        {
            EngineObject.DestroyNow(cha.Object);
            return;
        }
        Place(cha, data);
        cha.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        AddInitEquipVisualQueue(cha, data.m_EquipVisual, AsycCreateNPCModelFinish, cha.Object, data, null);
        // A reused character still has this component, so it is torn down and set up again instead
        // of being added twice.
        if (cha.Get<ClientCha_NPC>().Lives(out var talker)) talker.OnDestroyed();
        else talker = cha.Object.Add<ClientCha_NPC>();
        talker.InitClientCha_NPC();
        if (SceneMng.Instance.bLocalCopyScn) RecreateAI(cha);
        cha.TriggerSpeech(SpeechBubbleManager.SpeechEvent.SPEECHEVENT_BORN, 0f, 0, 0);
    }

    void AsycCreateNPCModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        if (Loaded<ClientCha>(manager, arg1).Lives(out var cha)) FinishModel(cha, cha.bCanNoUseShadow, ModelObjWLP.ModelState.LoadedAndShowed);
    }

    /// <summary>Creates an item that was dropped for the main player.</summary>
    public void CreateItem(Obj_Init_Data? data)
    {
        if (data == null || !Make(ref ItemObjPrefab, "Prefab/Model/ItemRoot", data.m_ObjID.ToString(), null).Lives(out var root)) return;
        AddItemToRootNode(root);
        var item = Component<ClientItemObj>(root);
        item.objID = data.m_ObjID;
        item.ItemModelID = data.m_RoleAttrID;
        // The same field holds the group for an NPC and the count for an item.
        item.ItemNum = data.m_Param1;
        if (!item.InitObjAttr() || !item.InitItemRoleModel() || !item.InitVisualManager(root))
        {
            EngineObject.DestroyNow(root);
            return;
        }
        AddObj(item.objID, item);
        item.SetPositionWLP(data.m_fX, data.m_fZ);
        item.Owner = PlayerCha;
        item.SetEquipVisual(data.m_EquipVisual, AsycCreateItemModelFinish, root, data, null);
    }

    void AsycCreateItemModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3) { }

    public void CreateCollectObj(Collect_Init_Data? data)
    {
        if (data == null || !Make(ref CollectItemObjPrefab, "Prefab/Model/CollectItemRoot", data.m_ObjID.ToString(), null).Lives(out var root)) return;
        AddPlayerToRootNode(root);
        var thing = Component<ClientCollectObj>(root);
        thing.objID = data.m_ObjID;
        thing.objAttrID = data.m_AttrID;
        if (!thing.InitObjAttr() || !thing.InitCollectObjModel() || !thing.InitVisualManager(root))
        {
            EngineObject.DestroyNow(root);
            return;
        }
        AddObj(thing.objID, thing);
        thing.SetPositionWLP(data.m_fX, data.m_fZ);
        thing.Transform.Euler = Facing(data.m_fDir);
        thing.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        // Passes one zero per equipment slot, since no equipment is taken from the init data.
        thing.SetEquipVisual(new int[(int)EquipVisual.EQUIPVISUAL_MAX], AsycCreateCollectObjModelFinish, root, null, null);
        // Scripts are told right away, without waiting for the load callback.
        Scripts.Call("ClientCollectObjManager.AddCollecrObj", data.m_ObjID, data.m_AttrID, thing);
    }

    void AsycCreateCollectObjModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        if (!Loaded<ClientCollectObj>(manager, arg1).Lives(out var thing)) return;
        thing.InitMaterialEffectController(true);
        thing.SetModelState(ModelObjWLP.ModelState.LoadedAndShowed);
        thing.OnModelLoaded();
    }

    /// <summary>Copies a built-in template, which is loaded once.</summary>
    static SceneObject? Make(ref EngineObject? template, string path, string name, Transform? parent)
    {
        // The caller's own field is filled through ref, so a later call skips the load. If the
        // load gives null, the field stays null and the next call tries again.
        if (template == null) template = ResourceManager.LoadResource(path);
        return SceneObject.Copy(template, parent, name: name);
    }

    static T Component<T>(SceneObject root) where T : Component, new() => root.Get<T>().Lives(out var found) ? found : root.Add<T>();

    static T? Loaded<T>(ModelVisualManager manager, object? root) where T : Component =>
        manager != null && root is SceneObject o && o != null ? o.Get<T>() : null;

    /// <summary>
    /// Logs a wrong type and corrects it, and creation goes on. Only the copy is changed, so a
    /// template with the wrong type logs an error for each copy.
    /// </summary>
    static void ValidType(ClientCha cha, ClientChaType type, string who)
    {
        if (cha.clientChaType == type) return;
        DebugLogger.LogError($"{who} ClientChaType is wrong:{cha.clientChaType}");
        cha.clientChaType = type;
    }

    static void SetIdentity(ClientCha cha, Obj_Init_Data data)
    {
        cha.objID = data.m_ObjID;
        cha.objAttrID = data.m_RoleAttrID;
        cha.chaProfession = data.m_nProfession;
        cha.chaSex = data.m_nSex;
        cha.objModelID = data.m_RoleModelID;
        // The state is only stored here. FinishModel starts it at the stored time after loading,
        // so a character that was already in a state resumes there.
        cha.stateBeforeInit = data.m_CurrState;
        cha.stateTimeBeforeInit = data.m_CurrStateTime;
    }

    /// <summary>Registers the character, sets its position, and adds its unit to the path finder.</summary>
    void Place(ClientCha cha, Obj_Init_Data data)
    {
        AddObj(cha.objID, cha);
        cha.SetPositionWLP(data.m_fX, data.m_fZ);
        cha.SetChaRotation(Facing(data.m_fDir), true, true);
        cha.PathFinderIns.SetObjID((uint)cha.objID);
    }

    /// <summary>
    /// Turns around the vertical axis: 1.5708 radians become 90 degrees.
    /// </summary>
    static Vector3 Facing(float radians) => new(0f, radians * Maths.RadToDeg, 0f);

    static void RecreateAI(ClientCha cha)
    {
        // DestroyNow removes the old component before the new one is added, so a reused character
        // does not have two.
        if (cha.Get<AIEntity>().Lives(out var old)) EngineObject.DestroyNow(old);
        cha.aiEntity = cha.Object.Add<AIEntity>();
        AIEnityManager.instance.AddEntity(cha.aiEntity);
        cha.aiEntity.Init(true);
    }

    static void RegisterEnvironment(ClientCha cha)
    {
        EngineEffectsInterface.RegisterChaToVegetationCollision(cha.cachedTransform, cha.IsMainPlayer());
        EngineEffectsInterface.RegisterChaToWaterArea(cha.cachedTransform);
    }

    /// <summary>Sets up the animations, materials and state after the model has loaded.</summary>
    static void FinishModel(ClientCha cha, bool noShadow, ModelObjWLP.ModelState? state)
    {
        cha.InitVisualComponents();
        cha.InitMaterialEffectController(noShadow);
        cha.InitStateManager((int)cha.stateBeforeInit, cha.stateTimeBeforeInit);
        // Other players pass null, which leaves their model state to the code that limits visible
        // players.
        if (state is { } known) cha.SetModelState(known);
        cha.OnModelLoaded();
    }
}
