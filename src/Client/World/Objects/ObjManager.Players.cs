/*
 * Creates the main player and the other players, which load their models at different times.
 * CreateMainPlayer first tries the character kept by CacheMainPlayer and otherwise instantiates
 * one; both ways lead to CreateMainPlayerInternal_InitProperty, which requests the model at once.
 * CreateOtherPlayer registers the character without a model and leaves its equipment in
 * ObjCreateInitMap. LoadChaModel later takes that entry out and passes it to the equipment queue.
 * In both cases a load callback calls FinishModel.
 */
using Engine;
using static GlobalDefine;

public partial class ObjManager
{
    EngineObject? OtherPlayerObjPrefab;

    /// <summary>The parent of all characters in the scene.</summary>
    public Transform? ClientChaRoot;

    /// <summary>The equipment of other players whose models have not been loaded yet.</summary>
    readonly Dictionary<int, int[]> ObjCreateInitMap = [];

    /// <summary>Creates the main player's character, or reuses the one from the previous scene.</summary>
    public void CreateMainPlayer(Obj_Init_Data? data)
    {
        if (data == null || ReUseMainPlayer(data)) return;
        RemoveDeadPlayer();
        // A former body has just been destroyed and counts as null, so a character left here is
        // still registered and a second one must not be created.
        if (PlayerCha != null) return;
        var root = ResourceManager.InstantiateResource("Prefab/Model/PlayerRoot", "MainPlayer");
        if (root == null) return;
        AddPlayerToRootNode(root);
        var cha = root.Get<ClientCha>();
        if (cha == null)
        {
            // Without the script on the root, a child carries it, and cha.Object is then the child
            // rather than the root.
            var child = new SceneObject("MainPlayer");
            child.Transform.SetParent(root.Transform, false);
            cha = child.Add<ClientCha>();
        }
        CreateMainPlayerInternal_InitProperty(cha, data);
    }

    /// <summary>If the player's previous body is still waiting to be removed, destroys it now so that it does not interfere with the new one.</summary>
    void RemoveDeadPlayer()
    {
        // ClearPlayerData unregisters a player at once, while a delayed Destroy keeps the body.
        // For id 42, GetObj(42) then no longer returns this character, which marks it as a
        // leftover.
        if (PlayerCha.Lives(out var former) && GetObj(former.objID) != former) EngineObject.DestroyNow(former.Object);
    }

    /// <summary>
    /// Returns true whenever a kept character was found, and false only if CreateMainPlayer has to
    /// build one.
    /// </summary>
    public bool ReUseMainPlayer(Obj_Init_Data data)
    {
        if (_MainPlayerTemp is not { IsDoomed: false } cha) return false;
        var control = _MainPlayerControl;
        (_MainPlayerTemp, _MainPlayerControl) = (null, null);
        AddPlayerToRootNode(cha.Object);
        // This has to come before the setup call, which returns at once for a character that
        // compares equal to null, as cached ones do.
        cha.bIsInUse = true;
        cha.ClearDataForReuse();
        cha.OnWake();
        cha.Object.Active = true;
        cha.materialeffectController?.ReuseFromPool();
        CreateMainPlayerInternal_InitProperty(cha, data);
        if (cha == null) return true;
        cha.OnStart();
        if (control == null) control = cha.Get<PlayerControl>();
        if (control == null) return true;
        control.Enabled = true;
        control.ReUsePlayerControl();
        control.bIsInUse = true;
        return true;
    }

    public void CreateMainPlayerInternal_InitProperty(ClientCha cha, Obj_Init_Data data)
    {
        if (cha == null) return;
        PlayerCha = cha;
        ValidType(cha, ClientChaType.ClientCha_MainPlayer, "CreateMainPlayer PlayerRoot");
        if (ClientCI.GetClientCI() is { } record) record.iPlayerScnID = data.m_ObjID;
        cha.curLine_mainPlayer = ClientCha.CurLine;
        cha.lineMax_mainPlayer = ClientCha.LineMax;
        cha.SetIsMainPlayer(true);
        cha.SetIsPlayer(true);
        SetIdentity(cha, data);
        cha.CreateHeadInfo();
        if (!cha.InitObjAttr() || !cha.InitChaRoleModel() || !cha.InitVisualManager(cha.Object))
        {
            // The destroyed character compares equal to null although PlayerCha still refers to
            // it, so a later CreateMainPlayer can start again.
            EngineObject.DestroyNow(cha.Object);
            return;
        }
        cha.InitMountManager();
        Place(cha, data);
        cha.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        // Bypasses the queue, so the main player does not wait behind other characters. The
        // callback ignores the load if the data in arg2 is null.
        cha.SetEquipVisual(data.m_EquipVisual, AsycCreateMainPlayerModelFinish, cha.Object, data, null);
        GameManager.gameManager.PlayerDataPool.currentRoleData?.UpdateChaEquipVisual(data.m_EquipVisual);
        RegisterEnvironment(cha);
        RecreateAI(cha);
        if (MainUILogic.Instance().Lives(out var hud)) hud.CheckShowedUICollection();
    }

    void AsycCreateMainPlayerModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        // PlayerCha is null after CacheMainPlayer or RemoveAllObj, so a load that finishes between
        // scenes is dropped.
        if (manager == null || arg1 is not SceneObject root || root == null || arg2 == null || PlayerCha == null) return;
        if (!root.Get<ClientCha>().Lives(out var cha))
        {
            DebugLogger.LogError("mainPlayer Script is null");
            return;
        }
        FinishModel(cha, false, ModelObjWLP.ModelState.LoadedAndShowed);
        Scripts.Call("OnMainPlayerCreated", null, null, null, null);
        Scripts.RaiseUIEvent("PlayerFrameLogic", "UpdateData");
        if (ExpLogic.Instance().Lives(out var experience)) experience.UpdateMsg();
        // A reused character may already have this component.
        if (root.Get<InitTest>() == null) root.Add<InitTest>();
        if (SceneSoundsMng.Instance.Lives(out var sounds)) sounds.SetTrans(cha.cachedTransform);
        LoginData.UpdateRoleSexInfo();
    }

    /// <summary>Creates another player's character. Its model is loaded when the character comes into view.</summary>
    public void CreateOtherPlayer(Obj_Init_Data? data)
    {
        if (data == null)
        {
            DebugLogger.LogError("CreateOtherPlayer Obj_Init_Data data is null");
            return;
        }
        if (allClientChaIdInScene.ContainsKey(data.m_ObjID))
        {
            DebugLogger.LogError($"create  other player failed because client already has another player {data.m_ObjID}");
            return;
        }
        if (ClientChaRoot == null) DebugLogger.LogError("CreateOtherPlayer ClientChaRoot is null");
        if (!Make(ref OtherPlayerObjPrefab, "Prefab/Model/OtherPlayerRoot", data.m_ObjID.ToString(), ClientChaRoot).Lives(out var root)) return;
        var cha = Component<ClientCha>(root);
        ValidType(cha, ClientChaType.ClientCha_OtherPlayer, "CreateOtherPlayer otherPlayerCha");
        cha.SetcharID(data.m_CharID);
        cha.SetIsMainPlayer(false);
        cha.SetIsPlayer(true);
        SetIdentity(cha, data);
        // The steps stop at the first failure, whose message is kept; null means that all three
        // succeeded.
        var fault = !cha.InitObjAttr() ? $"initobjAttr is error attrid is {cha.objAttrID}"
            : !cha.InitChaRoleModel() ? $"InitChaRoleModel is error modelId is {cha.objModelID}"
            : !cha.InitVisualManager(root) ? "otherPlayerCha.InitVisualManager is error " : null;
        if (fault != null)
        {
            DebugLogger.LogError("create other player " + fault);
            EngineObject.DestroyNow(root);
            return;
        }
        cha.InitMountManager();
        Place(cha, data);
        allPlayerChaIdInScene[cha.objID] = cha;
        cha.SetModelState(ModelObjWLP.ModelState.NotLoad);
        // The spread copies the array, so later changes to the data do not reach the map. The
        // entry must exist before CheckVisible, in case that leads to LoadChaModel.
        ObjCreateInitMap[cha.objID] = [.. data.m_EquipVisual];
        cha.CreateHeadInfo();
        cha.CheckVisible();
    }

    /// <summary>Loads the model of a player who has become visible.</summary>
    public bool LoadChaModel(ClientCha? cha)
    {
        if (cha == null)
        {
            DebugLogger.LogError("Load Cha Model cha obj is null");
            return false;
        }
        // Removing the entry marks the model as requested, so a second call for the same character
        // fails. It also has to go before AddInitEquipVisualQueue, which would otherwise refresh
        // the entry and leave it behind.
        if (!ObjCreateInitMap.Remove(cha.objID, out var visuals))
        {
            DebugLogger.LogError("LoadChaModel error equipArgs is null");
            return false;
        }
        AddInitEquipVisualQueue(cha, visuals, AsycCreateOtherPlayerModelFinish, cha.Object, null, null);
        RegisterEnvironment(cha);
        return true;
    }

    /// <summary>Sets up another player's model after it has loaded. Whether it is shown depends on the limit for visible players.</summary>
    void AsycCreateOtherPlayerModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        if (Loaded<ClientCha>(manager, arg1).Lives(out var cha)) FinishModel(cha, false, null);
    }
}
