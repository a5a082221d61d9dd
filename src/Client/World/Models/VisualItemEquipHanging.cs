/*
 * Loads the hanging models of one equipment slot and attaches them to bones of the body.
 * PrepareLoadVisualItem picks the models for the visual ID and the profession, LoadVisualItem
 * requests them once the body's bones are ready, and OnLoadFinish hangs a copy for each item that
 * uses the loaded model. loadState guards these steps: a load starts only from
 * LOADSTATE_READY_TO_LOAD. A hung item holds one bundle reference, which Hang adds and Release
 * drops. When the body changes, RelocateItem moves the models to the new bones.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Small models that are attached to the bones of the body, such as a weapon or a quiver.</summary>
public class VisualItemEquipHanging(ModelVisualManager manager, EquipVisual slot) : VisualItemBase(manager, slot)
{
    sealed class HangingModelItem(Tab_HangingModel row)
    {
        public readonly int visualModelID = row.Id;
        public readonly string path = row.ResPath, hangingPointName = row.HangingPoint ?? "";
        public readonly float scale = row.Scale;
        public SceneObject? model;
        /// <summary>
        /// Also set when the load could not start or brought no template, so that a failed model
        /// does not hold up IsAllLoadFinish.
        /// </summary>
        public bool isLoadFinish;
        /// <summary>Whether the item holds a reference to the bundle. It keeps the reference if the model is destroyed with a previous body.</summary>
        public bool holdsBundle;
    }

    List<HangingModelItem> items = [];

    public bool IsAllLoadFinish() => items.All(static i => i.isLoadFinish);

    public override bool PrepareLoadVisualItem(int visualID)
    {
        if (manager == null) return false;
        var models = GetHangingModelID(visualID);
        // The order counts too. A missing table row leaves items shorter than models, so the next
        // call with the same ID starts over.
        if (models.SequenceEqual(items.Select(static i => i.visualModelID)))
        {
            // Only the ID differs, not the models. Keep the old ID while they are loading, because the requests refer to it.
            if (items.Count == 0 || loadState != ItemLoadState.LOADSTATE_LOADING) equipVisualID = visualID;
            return false;
        }
        equipVisualID = visualID;
        ClearAllHangingItem();
        foreach (var id in models)
            if (TableManager.GetHangingModelByID(id, 0) is { } row) items.Add(new HangingModelItem(row));
        // Nothing has to be loaded, but the old models are already gone at this point.
        if (models.Length == 0) return false;
        loadState = ItemLoadState.LOADSTATE_READY_TO_LOAD;
        return true;
    }

    int[] GetHangingModelID(int visualID)
    {
        if (visualID < 1 || manager == null || TableManager.GetHangingVisualByID(visualID, 0) is not { } row) return [];
        return (int)manager.profession switch
        {
            1 => row.HangingModelIDJianKe,
            2 => row.HangingModelIDSanXian,
            3 => row.HangingModelIDLiShi,
            4 => row.HangingModelIDYouXia,
            5 => row.HangingModelIDNvJianKe,
            6 => row.HangingModelIDNanSanXian,
            7 => row.HangingModelIDNvLiShi,
            8 => row.HangingModelIDNanYouXia,
            9 => row.HangingModelIDNanWuZun,
            10 => row.HangingModelIDNvWuZun,
            11 => row.HangingModelIDNanYuZu,
            12 => row.HangingModelIDNvYuZu,
            13 => row.HangingModelIDNanQuanShi,
            14 => row.HangingModelIDNvQuanShi,
            _ => row.HangingModelIDDefault,
        };
    }

    /// <summary>Loads the models. Does nothing if the body is not loaded yet, because the method is called again once it is.</summary>
    public override bool LoadVisualItem(ModelVisualManager.LoadModelFinish? delFinish, object? param1, object? param2, object? param3)
    {
        if (manager == null || !manager.isMainModelBoneLoadFinish || loadState != ItemLoadState.LOADSTATE_READY_TO_LOAD) return false;
        // Set before the requests, so that a result set by an answer during LoadModel would not be
        // overwritten.
        loadState = ItemLoadState.LOADSTATE_LOADING;
        var any = false;
        // Items with the same model share one request: models 3, 3 and 5 make two, and
        // OnLoadFinish serves both items of model 3.
        foreach (var group in items.GroupBy(static i => i.visualModelID).ToArray())
        {
            var parameter = new ModelVisualManager.LoadModelParameter(this, equipVisualID, group.Key, delFinish, param1, param2, param3);
            if (manager.LoadModel(manager.modelRootObj, group.First().path, parameter)) any = true;
            else foreach (var item in group) item.isLoadFinish = true;
        }
        // No request is running, so no OnLoadFinish would come to set this.
        if (!any) loadState = ItemLoadState.LOADSTATE_LOAD_FINISH;
        return true;
    }

    public override bool OnLoadFinish(string bundleName, EngineObject? template, ModelVisualManager.LoadModelParameter parameter)
    {
        // A late answer for an earlier visual ID must not touch the current items.
        if (!IsWanted(parameter)) return false;
        foreach (var item in items)
        {
            if (item.visualModelID != parameter.visualModelID) continue;
            item.isLoadFinish = true;
            if (template != null && ModelVisualManager.FindBone(manager.modelRootObj, item.hangingPointName).Lives(out var bone)) Hang(item, template, bone, bundleName);
        }
        ShowItems();
        if (IsAllLoadFinish()) loadState = ItemLoadState.LOADSTATE_LOAD_FINISH;
        return template != null;
    }

    void Hang(HangingModelItem item, EngineObject template, Transform bone, string bundleName)
    {
        // Add the new reference before releasing the old one so that the bundle is not unloaded in between.
        BundleManager.IncreaseBundleAssetsRef(bundleName);
        Release(item, destroy: true);
        var model = SceneObject.Copy(template, bone, name: bundleName);
        if (model == null)
        {
            // No model was made, so the reference added above is given back.
            BundleManager.DecreaseBundleAssetsRef(bundleName);
            return;
        }
        model.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One * item.scale);
        model.SetLayer(bone.Object.Layer, true);
        (item.model, item.holdsBundle) = (model, true);
        Materials()?.NotifyGameObjectAttached(model);
    }

    MaterialEffectController? Materials() => manager.ownerModelObj != null ? manager.ownerModelObj.materialeffectController : null;

    public override void EnableItem(bool enable)
    {
        base.EnableItem(enable);
        // ShowItems reads the enable property, not the parameter, because another call may still
        // hide the item. From 0, two hides and one show leave enableNum at -1, so the models stay
        // hidden.
        ShowItems();
    }

    void ShowItems()
    {
        foreach (var item in items)
            item.model.SetShown(enable);
    }

    public override void RelocateItem(SceneObject newRoot)
    {
        // If the new body lacks the bone, the model stays under its old parent.
        foreach (var item in items)
            if (item.model != null && ModelVisualManager.FindBone(newRoot, item.hangingPointName).Lives(out var bone)) item.model.Transform.SetParent(bone, false);
    }

    public override void OnModelDestroy()
    {
        // The models hang on the body and are left to go with it; here they are only detached from
        // the materials and their references dropped.
        foreach (var item in items) Release(item, destroy: false);
    }

    public void ClearAllHangingItem()
    {
        foreach (var item in items) Release(item, destroy: true);
        items = [];
    }

    void Release(HangingModelItem item, bool destroy)
    {
        // Once the flag is cleared, a second call does nothing, so a reference is not dropped
        // twice.
        if (!item.holdsBundle) return;
        // The material controller is told first, while the model still exists.
        if (item.model != null) Materials()?.NotifyGameObjectDetached(item.model);
        if (destroy) EngineObject.DestroyNow(item.model);
        (item.model, item.holdsBundle) = (null, false);
        // This must name the same bundle that Hang counted under bundleName, or the counts would
        // not balance.
        BundleManager.DecreaseBundleAssetsRef(item.path);
    }
}
