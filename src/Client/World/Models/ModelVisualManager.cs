using Engine;
using GCGame.Table;
using static GlobalDefine;

public enum ItemLoadState { LOADSTATE_INVALID = -1, LOADSTATE_READY_TO_LOAD = 0, LOADSTATE_LOADING = 1, LOADSTATE_LOAD_FINISH = 2 }

/// <summary>
/// Assembles a model from a body and smaller models that are attached to its bones. An array with a visual ID for each equipment slot defines the
/// parts.
/// </summary>
public partial class ModelVisualManager : Component
{
    public delegate void LoadMainBoneFinish(ModelVisualManager manager, object? param1, object? param2, object? param3);
    public delegate void LoadModelFinish(SceneObject modelRoot, VisualItemBase? item, object? param1, object? param2, object? param3);

    public SceneObject modelRootObj = null!;
    public int defaultRoleModelID, defaultWeaponVisualID;
    public Profession profession;
    public ClientCha? ownerCha;
    public AnimationController? animController;
    public ModelObjWLP? ownerModelObj;
    public bool isMainModelBoneLoadFinish, isMainPlayer;

    readonly VisualItemBase?[] equipVisualItems = new VisualItemBase?[(int)EquipVisual.EQUIPVISUAL_MAX];
    readonly VisualItemEquipHanging?[] otherHangingVisualItems = new VisualItemEquipHanging?[MAX_OTHERHANGING_NUM];
    List<(LoadMainBoneFinish? Call, object? P1, object? P2, object? P3)> mainBoneLoadFinishCallBackList = [];
    bool isFirstLoadMainBone = true;

    /// <summary>Returns the manager of the first active "ModelObj" below the root, creating both if necessary. Ignores the mount's model.</summary>
    public static ModelVisualManager? CreateModelVisualManager(SceneObject? root, bool isMainPlayer)
    {
        if (root == null) return null;
        var model = FindModel(root);
        if (model == null)
        {
            model = new SceneObject("ModelObj") { Layer = root.Layer };
            model.Transform.SetParent(root.Transform, false);
        }
        var manager = model.Get<ModelVisualManager>().Lives(out var present) ? present : model.Add<ModelVisualManager>();
        manager.animController = AnimationController.CreateAnimationController(model, manager, isMainPlayer);
        manager.ownerModelObj = root.Get<ModelObjWLP>();
        manager.isMainPlayer = isMainPlayer;
        return manager;
    }

    static SceneObject? FindModel(SceneObject below)
    {
        for (var i = 0; i < below.Transform.ChildCount; i++)
        {
            var child = below.Transform.Child(i).Object;
            if (!child.Active || child.IsDoomed || child.Name == "MountModelObj") continue;
            if (child.Name == "ModelObj") return child;
            if (FindModel(child).Lives(out var found)) return found;
        }
        return null;
    }

    public void Init(int defaultRoleModelID, int defaultWeaponVisualID, Profession profession, SceneObject? root)
    {
        (this.defaultRoleModelID, this.defaultWeaponVisualID, this.profession) = (defaultRoleModelID, defaultWeaponVisualID, profession);
        if (animController == null) animController = AnimationController.CreateAnimationController(Object, this, false);
        if (ownerModelObj == null && Transform.Parent.Lives(out var parent)) ownerModelObj = parent.Get<ModelObjWLP>();
        ownerCha = ownerModelObj as ClientCha;
        modelRootObj = root != null ? root : Object;
        if (animController != null && TableManager.GetRoleModelByID(defaultRoleModelID, 0) is { } model) animController.InitAnimation(model.AnimPath);
        equipVisualItems[(int)EquipVisual.EQUIPVISUAL_WEAPON] ??= new VisualItemEquipHanging(this, EquipVisual.EQUIPVISUAL_WEAPON);
        equipVisualItems[(int)EquipVisual.EQUIPVISUAL_ARMOR] ??= new VisualItemArmor(this, EquipVisual.EQUIPVISUAL_ARMOR);
    }

    public Profession GetProfession() => profession;

    /// <summary>Whether the body could not be loaded.</summary>
    public bool HasBodyFailed => equipVisualItems[(int)EquipVisual.EQUIPVISUAL_ARMOR] is { loadState: ItemLoadState.LOADSTATE_READY_TO_LOAD };

    /// <summary>Sets the visible equipment. All slots are prepared before any is loaded, because a weapon has to wait for a new body.</summary>
    public bool SetEquipVisual(int[]? equipVisuals, LoadModelFinish? delFinish, object? param1, object? param2, object? param3)
    {
        for (var i = 0; i < equipVisualItems.Length && i < equipVisuals?.Length; i++)
            equipVisualItems[i]?.PrepareLoadVisualItem(i == (int)EquipVisual.EQUIPVISUAL_WEAPON ? WeaponFor(equipVisuals[i]) : equipVisuals[i]);
        foreach (var item in equipVisualItems) item?.LoadVisualItem(delFinish, param1, param2, param3);
        return true;
    }

    int WeaponFor(int visual) => TableManager.GetHangingVisualByID(visual, 0) is not null ? visual
        : TableManager.GetProfessionByID((int)profession, 0) is { } row ? row.DefaultWeaponVisual : defaultWeaponVisualID;

    public bool SetEquipVisualWithMainBoneCbk(int[]? equipVisuals, LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3)
    {
        SetEquipVisual(equipVisuals, null, null, null, null);
        AddMainBoneLoadFinishCallBack(delFinish, param1, param2, param3);
        return true;
    }

    /// <summary>Adds a callback for when the body is loaded. If it is already loaded, the callback runs immediately.</summary>
    public void AddMainBoneLoadFinishCallBack(LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3)
    {
        if (isMainModelBoneLoadFinish) delFinish?.Invoke(this, param1, param2, param3);
        else mainBoneLoadFinishCallBackList.Add((delFinish, param1, param2, param3));
    }

    /// <summary>Shows or hides a slot. Calls are counted, so each one that hides it must be matched by one that shows it.</summary>
    public bool EnableEquipVisual(EquipVisual slot, bool enable)
    {
        if ((int)slot < 0 || (int)slot >= equipVisualItems.Length || equipVisualItems[(int)slot] is not { } item) return false;
        item.EnableItem(enable);
        return true;
    }

    internal bool Shows(EquipVisual slot) => equipVisualItems[(int)slot] is { enable: true };

    public bool IsAllEquipLoadFinish() => equipVisualItems.All(static i => i is null || i.GetLoadState() == ItemLoadState.LOADSTATE_LOAD_FINISH);

    /// <summary>Attaches another model, at the first free position if the given one is invalid. Returns the position, or -1 if there is none.</summary>
    public int SetOtherHangingVisual(int position, int hangingVisualID, LoadModelFinish? delFinish, object? param1, object? param2, object? param3)
    {
        if (hangingVisualID <= 0) return -1;
        if (position is < 0 or >= MAX_OTHERHANGING_NUM) position = Array.IndexOf(otherHangingVisualItems, null);
        if (position < 0) return -1;
        var item = otherHangingVisualItems[position] ??= new VisualItemEquipHanging(this, EquipVisual.EQUIPVISUAL_INVALID);
        item.PrepareLoadVisualItem(hangingVisualID);
        item.LoadVisualItem(delFinish, param1, param2, param3);
        return position;
    }

    public void ClearOtherHangingVisual(int position)
    {
        if (position is < 0 or >= MAX_OTHERHANGING_NUM || otherHangingVisualItems[position] is not { } item) return;
        item.ClearAllHangingItem();
        otherHangingVisualItems[position] = null;
    }

    public override void OnDestroyed()
    {
        foreach (var item in equipVisualItems) item?.OnModelDestroy();
        foreach (var item in otherHangingVisualItems) item?.OnModelDestroy();
    }
}
