/*
 * Defines the steps by which the visible item of an equipment slot is loaded, and carries them out
 * for the body. PrepareLoadVisualItem tells whether a load is needed, LoadVisualItem requests it,
 * and OnLoadFinish takes the answer, with IsWanted to drop outdated ones. VisualItemArmor picks a
 * body from the armour and the profession and hands a copy to the manager's ExchangeBody.
 * Preparing a new body clears isMainModelBoneLoadFinish, which keeps hanging items from loading
 * until the body is in place.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>The visible item of an equipment slot.</summary>
public class VisualItemBase(ModelVisualManager manager, EquipVisual slot)
{
    public int equipVisualID = -1;
    /// <summary>Below 0 while the item is hidden. Counts the calls that hide it.</summary>
    public int enableNum;
    public ItemLoadState loadState = ItemLoadState.LOADSTATE_INVALID;
    public ModelVisualManager manager = manager;
    public EquipVisual equipVisual = slot;

    public bool enable => enableNum >= 0;

    public virtual ItemLoadState GetLoadState() => loadState;

    /// <summary>Whether a load request still matches the selected item.</summary>
    public virtual bool IsWanted(ModelVisualManager.LoadModelParameter parameter) => manager != null && parameter.visualID == equipVisualID;

    /// <summary>Called when a bundle has loaded. Returns false if this failed or the request is outdated.</summary>
    public virtual bool OnLoadFinish(string bundleName, EngineObject? template, ModelVisualManager.LoadModelParameter parameter) =>
        template != null && IsWanted(parameter);

    public virtual bool PrepareLoadVisualItem(int visualID) => false;
    public virtual bool LoadVisualItem(ModelVisualManager.LoadModelFinish? delFinish, object? param1, object? param2, object? param3) => false;
    public virtual void RelocateItem(SceneObject newRoot) { }
    /// <summary>
    /// Calls have to be paired. From 0, hiding makes -1 and showing again makes 0; two hides need
    /// two shows.
    /// </summary>
    public virtual void EnableItem(bool enable) => enableNum += enable ? 1 : -1;
    public virtual void OnModelDestroy() { }
}

/// <summary>The body. Its model depends on the armour and the profession.</summary>
public class VisualItemArmor(ModelVisualManager manager, EquipVisual slot) : VisualItemBase(manager, slot)
{
    /// <summary>
    /// currVisualModelID is the body in use and visualModelID the one wanted. They differ while a
    /// new body loads.
    /// </summary>
    public int currVisualModelID = -1, visualModelID = -1;

    public override bool PrepareLoadVisualItem(int visualID)
    {
        var model = GetRoleModelID(visualID);
        // The same body is already there or on its way. The old equipVisualID is kept, so a
        // running request still passes IsWanted.
        if (model == visualModelID && loadState is ItemLoadState.LOADSTATE_LOADING or ItemLoadState.LOADSTATE_LOAD_FINISH) return false;
        manager.isMainModelBoneLoadFinish = false;
        (equipVisualID, visualModelID, loadState) = (visualID, model, ItemLoadState.LOADSTATE_READY_TO_LOAD);
        return true;
    }

    /// <summary>
    /// Tries the armour's own row, then the default armour of the profession, then the default
    /// model. Without a profession, only the default model is left.
    /// </summary>
    int GetRoleModelID(int visualID)
    {
        if (manager.profession == Profession.PROFESSION_INVALID) return manager.defaultRoleModelID;
        var armour = TableManager.GetArmorVisualByID(visualID, 0);
        if (armour is null && TableManager.GetProfessionByID((int)manager.profession, 0) is { } row) armour = TableManager.GetArmorVisualByID(row.DefaultArmorVisual, 0);
        return armour is null ? manager.defaultRoleModelID : BodyOf(armour, manager.profession);
    }

    static int BodyOf(Tab_ArmorVisual row, Profession profession) => (int)profession switch
    {
        1 => row.RoleModelIDJianKe,
        2 => row.RoleModelIDSanXian,
        3 => row.RoleModelIDLiShi,
        4 => row.RoleModelIDYouXia,
        5 => row.RoleModelIDNvJianKe,
        6 => row.RoleModelIDNanSanXian,
        7 => row.RoleModelIDNvLiShi,
        8 => row.RoleModelIDNanYouXia,
        9 => row.RoleModelIDNanWuZun,
        10 => row.RoleModelIDNvWuZun,
        11 => row.RoleModelIDNanYuZu,
        12 => row.RoleModelIDNvYuZu,
        13 => row.RoleModelIDNanQuanShi,
        14 => row.RoleModelIDNvQuanShi,
        _ => -1,
    };

    public override bool LoadVisualItem(ModelVisualManager.LoadModelFinish? delFinish, object? param1, object? param2, object? param3)
    {
        if (manager == null || loadState != ItemLoadState.LOADSTATE_READY_TO_LOAD || TableManager.GetRoleModelByID(visualModelID, 0) is not { } model) return false;
        loadState = ItemLoadState.LOADSTATE_LOADING;
        var parameter = new ModelVisualManager.LoadModelParameter(this, equipVisualID, visualModelID, delFinish, param1, param2, param3);
        if (manager.LoadModel(manager.modelRootObj, model.ResPath, parameter, model.AnimPath)) return true;
        // The request did not start, so a later call may try again.
        loadState = ItemLoadState.LOADSTATE_READY_TO_LOAD;
        return false;
    }

    /// <summary>
    /// One visual ID can lead to different bodies, for example after a change of profession, so the
    /// model is compared as well.
    /// </summary>
    public override bool IsWanted(ModelVisualManager.LoadModelParameter parameter) => base.IsWanted(parameter) && parameter.visualModelID == visualModelID;

    public override bool OnLoadFinish(string bundleName, EngineObject? template, ModelVisualManager.LoadModelParameter parameter)
    {
        if (!IsWanted(parameter)) return false;
        var body = template != null ? SceneObject.Copy(template) : null;
        if (body == null)
        {
            DebugLogger.LogError($"Cannot create the model {bundleName}.");
            loadState = ItemLoadState.LOADSTATE_READY_TO_LOAD;
            if (manager.ownerModelObj != null) manager.ownerModelObj.CancelChange(manager);
            return false;
        }
        // Counted before the old body is exchanged, so that a bundle used by both does not drop to
        // zero in between.
        BundleManager.IncreaseBundleAssetsRef(bundleName);
        manager.ExchangeBody(body, OnModelDestroy);
        loadState = ItemLoadState.LOADSTATE_LOAD_FINISH;
        manager.isMainModelBoneLoadFinish = true;
        // Changed only after ExchangeBody, because OnModelDestroy uses it to find the bundle of
        // the old body.
        currVisualModelID = visualModelID;
        return true;
    }

    public override void OnModelDestroy()
    {
        if (currVisualModelID != -1 && TableManager.GetRoleModelByID(currVisualModelID, 0) is { } model) BundleManager.DecreaseBundleAssetsRef(model.ResPath);
        var owner = manager.ownerModelObj;
        // modelRootObj must still be the body that is going away when this runs.
        if (owner != null && owner.materialeffectController is { } materials && manager.modelRootObj != null) materials.NotifyGameObjectDetached(manager.modelRootObj);
    }
}
