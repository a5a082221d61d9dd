using Engine;

public partial class ModelVisualManager
{
    /// <summary>The parameters of a load request. They show whether the request is still current when the bundle arrives.</summary>
    public class LoadModelParameter(VisualItemBase item, int visualID, int visualModelID, LoadModelFinish? delFinish, object? param1, object? param2, object? param3)
    {
        public VisualItemBase visualItem = item;
        public int visualID = visualID, visualModelID = visualModelID;
        public LoadModelFinish? delFinish = delFinish;
        public object? param1 = param1, param2 = param2, param3 = param3;
    }

    /// <summary>Loads a model. If there are animations, they are loaded first so that the model appears in its idle pose.</summary>
    internal bool LoadModel(SceneObject? root, string? modelPath, LoadModelParameter parameter, string? animPath = null)
    {
        if (root == null || string.IsNullOrEmpty(modelPath)) return false;
        if (string.IsNullOrEmpty(animPath))
        {
            BundleManager.LoadModelInQueue(modelPath, false, OnLoadModelFinish, root, parameter);
            return true;
        }
        BundleManager.LoadAnimationInQueue(animPath, false, (bundle, _, _, _, _) =>
        {
            if (this == null) return;
            if (animController != null && parameter.visualItem.IsWanted(parameter))
            {
                animController.InitAnimation(bundle);
                animController.OnLoadAnimationFinish(bundle);
            }
            BundleManager.LoadModelInQueue(modelPath, false, OnLoadModelFinish, root, parameter);
        });
        return true;
    }

    void OnLoadModelFinish(string bundleName, EngineObject? template, object? param1, object? param2, object? param3)
    {
        if (this == null || param1 is not SceneObject root || root == null || param2 is not LoadModelParameter parameter) return;
        var item = parameter.visualItem;
        var stood = isMainModelBoneLoadFinish;
        var taken = item.OnLoadFinish(bundleName, template, parameter);
        if (!stood && isMainModelBoneLoadFinish) FinishBody(parameter);
        if (item.GetLoadState() != ItemLoadState.LOADSTATE_LOAD_FINISH) return;
        if (ownerModelObj != null)
        {
            ownerModelObj.ConfirmFashionHairColor();
            ownerModelObj.ConfirmFashionEquipColor();
        }
        parameter.delFinish?.Invoke(modelRootObj, taken ? item : null, parameter.param1, parameter.param2, parameter.param3);
    }

    void FinishBody(LoadModelParameter parameter)
    {
        if (animController != null)
        {
            animController.RefreshAnimationComponent();
            if (isFirstLoadMainBone) animController.RefreshAnimationRoot();
        }
        isFirstLoadMainBone = false;
        var waiting = mainBoneLoadFinishCallBackList;
        mainBoneLoadFinishCallBackList = [];
        foreach (var (call, p1, p2, p3) in waiting)
        {
            try { call?.Invoke(this, p1, p2, p3); }
            catch (Exception e) { Log.Exception(e); }
        }
        foreach (var other in equipVisualItems) other?.LoadVisualItem(parameter.delFinish, parameter.param1, parameter.param2, parameter.param3);
        // Notify the buffs, because armour or a model change may have replaced the body.
        if (ownerCha != null) ownerCha.buffManager?.OnModelLoadFinish();
    }

    /// <summary>Replaces the body and moves everything attached to it to the bones of the new one.</summary>
    internal void ExchangeBody(SceneObject body, Action releaseFormer)
    {
        RelocateHangingItem(body);
        releaseFormer();
        var root = modelRootObj.Transform;
        for (var former = root.ChildCount; former > 0; former--) DestroyNow(root.Child(0).Object);
        while (body.Transform.ChildCount > 0) body.Transform.Child(0).SetParent(root, false);
        if (ownerModelObj != null && ownerModelObj.materialeffectController is { } materials) materials.NotifyGameObjectAttached(modelRootObj);
        AdjustModelBones();
        DestroyNow(body);
        modelRootObj.SetLayer(modelRootObj.Layer, true);
    }

    /// <summary>Applies the current pose to the new bones so that the bind pose is never visible.</summary>
    void AdjustModelBones()
    {
        if (animController == null || !animController.modelAnimation.Lives(out var player)) return;
        var (held, state) = (!player.Enabled, animController.currAnimationState);
        var stateHeld = held && state is { Enabled: false };
        if (held) player.Enabled = true;
        if (stateHeld) state!.Enabled = true;
        player.Sample();
        if (stateHeld) state!.Enabled = false;
        if (held) player.Enabled = false;
    }

    public void RelocateHangingItem(SceneObject? newRoot)
    {
        if (newRoot == null) return;
        foreach (var item in equipVisualItems) item?.RelocateItem(newRoot);
        MoveEffects(modelRootObj, newRoot);
    }

    /// <summary>Moves attached effects to the bones with the same names on another model. Those without a matching bone are left behind.</summary>
    internal static void MoveEffects(SceneObject body, SceneObject newBody)
    {
        foreach (var point in body.GetAllInTree<HangingPoint>(true))
        {
            if (!FindBone(newBody, point.Name).Lives(out var bone)) continue;
            var successor = bone.Get<HangingPoint>().Lives(out var present) ? present : bone.Object.Add<HangingPoint>();
            successor.TakeOver(point);
        }
    }

    /// <summary>Returns the first object with this name, including inactive ones, or null. An empty name never matches.</summary>
    public static Transform? FindBone(SceneObject below, string name)
    {
        if (name.Length == 0) return null;
        if (below.Name == name) return below.Transform;
        for (var i = 0; i < below.Transform.ChildCount; i++)
            if (FindBone(below.Transform.Child(i).Object, name).Lives(out var found)) return found;
        return null;
    }
}
