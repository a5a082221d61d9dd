/*
 * Replaces an object's model temporarily and restores it later. ChangeModel hides the own model,
 * records the change and has ShowChange build a second ModelVisualManager, whose model
 * ChangeModelFinish puts into use once the body is loaded. ChangeModelBack removes a change by its
 * ID and shows the one before it or, if none is left, the own model. The list, the ID bits and the
 * temporary manager are separate state that must be kept in step.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public partial class ModelObjWLP
{
    /// <summary>A temporary model change.</summary>
    public class ChangeModelParameter
    {
        public int changeModelID = -1, changeModelRoleID = -1;
    }

    const int EquipSlots = 13;

    /// <summary>Gets or sets the active model changes. The last one is visible. Scripts may set elements to null.</summary>
    public List<ChangeModelParameter?> changeModelList
    {
        get;
        set => field = value ?? throw new ArgumentException("The list of model changes must not be null.");
    } = new(MAX_CHANGE_MODEL_NUM);
    ModelVisualManager? changeModelVisualManager;
    /// <summary>
    /// Bit n is set while ID n is taken. With IDs 0 and 2 in use the value is 0b101, and the lowest
    /// clear bit gives 1 as the next ID.
    /// </summary>
    int usedChangeIds;

    public virtual bool IsModelChanged() => changeModelList.Count > 0;
    public virtual int GetObjModelIDIncludeChangeModel() => changeModelList is [.., { } last] ? last.changeModelRoleID : objModelID;

    /// <summary>
    /// Changes the model temporarily. Returns an ID for <see cref="ChangeModelBack"/>, or -1 if this is already the object's own model, the model is
    /// unknown, or there are too many changes.
    /// </summary>
    public virtual int ChangeModel(int roleModelID)
    {
        if (roleModelID == objModelID || TableManager.GetRoleModelByID(roleModelID, 0) is not { } model) return -1;
        var id = System.Numerics.BitOperations.TrailingZeroCount(~usedChangeIds);
        if (id >= MAX_CHANGE_MODEL_NUM) return -1;
        usedChangeIds |= 1 << id;
        // CreateModelVisualManager skips inactive models, so the own model must be hidden before
        // ShowChange, which would otherwise get the own manager back.
        visualManager.SetShown(false);
        changeModelList.Add(new ChangeModelParameter { changeModelID = id, changeModelRoleID = roleModelID });
        // The temporary model on display is already the requested one, so the new entry shares it.
        if (changeModelVisualManager != null && changeModelVisualManager.defaultRoleModelID == roleModelID) return id;
        ShowChange(model);
        return id;
    }

    void ShowChange(Tab_RoleModel model)
    {
        // The former temporary model has to be gone first, or CreateModelVisualManager would find
        // and reuse it.
        EndShownChange();
        changeModelVisualManager = ModelVisualManager.CreateModelVisualManager(Object, false);
        if (changeModelVisualManager == null) return;
        changeModelVisualManager.Init(model.Id, 0, GlobalDefine.Profession.PROFESSION_INVALID, null);
        // The callback runs within this call if the body is already loaded, otherwise when it
        // arrives.
        changeModelVisualManager.SetEquipVisualWithMainBoneCbk(new int[EquipSlots], ChangeModelFinish, null, null, null);
        changeModelVisualManager.Transform.LocalScale = Vector3.One * model.Scale;
    }

    void ChangeModelFinish(ModelVisualManager manager, object? param1, object? param2, object? param3)
    {
        if (manager == null) return;
        if (visualManager != null) ModelVisualManager.MoveEffects(visualManager.Object, manager.modelRootObj);
        TakeModel(manager.modelRootObj);
        InitMaterialEffectController(false);
    }

    /// <summary>Removes the temporary model and returns its attached effects to the object's own model.</summary>
    void EndShownChange()
    {
        if (changeModelVisualManager == null) return;
        // Effects must leave before the model is destroyed, because HangingPoint.OnDestroyed stops
        // those still attached.
        if (visualManager != null) ModelVisualManager.MoveEffects(changeModelVisualManager.Object, visualManager.Object);
        DestroyNow(changeModelVisualManager.Object);
        changeModelVisualManager = null;
    }

    /// <summary>Cancels a change whose model cannot be loaded, so that the object does not stay invisible.</summary>
    internal void CancelChange(ModelVisualManager manager)
    {
        if (!ReferenceEquals(manager, changeModelVisualManager)) return;
        // Null entries go too, so the last element read below is not null. The IDs stay taken
        // until ChangeModelBack frees them.
        changeModelList.RemoveAll(change => change == null || change.changeModelRoleID == manager.defaultRoleModelID);
        if (changeModelList.Count == 0) ShowOwnModel();
        else if (TableManager.GetRoleModelByID(changeModelList[^1]!.changeModelRoleID, 0) is { } model) ShowChange(model);
    }

    /// <summary>
    /// Clears the cached animation components first, because InitVisualComponents looks them up
    /// only when they are null and would keep those of the former model.
    /// </summary>
    void TakeModel(SceneObject model)
    {
        animationController = null;
        animationEventListener = null;
        modelObj = model;
        InitVisualComponents();
    }

    public void ChangeModelBack(int changeModelID)
    {
        // The ID is freed even if its entry is already gone. The range check matters for -1,
        // because shifting by -1 would address bit 31.
        if (changeModelID is >= 0 and < MAX_CHANGE_MODEL_NUM) usedChangeIds &= ~(1 << changeModelID);
        var at = changeModelList.FindIndex(c => c?.changeModelID == changeModelID);
        if (at < 0) return;
        // Must be determined before the removal. With changes A and B, ending A leaves B visible,
        // while ending B brings A back.
        var shown = at == changeModelList.Count - 1;
        changeModelList.RemoveAt(at);
        if (changeModelList.Count == 0) ShowOwnModel();
        else if (shown && changeModelList[^1]?.changeModelRoleID is > 0 and var next && (changeModelVisualManager == null || changeModelVisualManager.defaultRoleModelID != next)
            && TableManager.GetRoleModelByID(next, 0) is { } model) ShowChange(model);
    }

    /// <summary>Resets model changes and colours before the object is reused.</summary>
    protected void ResetAppearance()
    {
        // The list can be altered from outside, so a temporary model may still exist when it is
        // empty.
        if (IsModelChanged() || changeModelVisualManager != null)
        {
            changeModelList.Clear();
            ShowOwnModel();
        }
        usedChangeIds = 0;
        (fashionHairColor, fashionEquipColor, fashionHairColorHSB, fashionEquipColorHSB) = (null, null, 0, 0);
    }

    void ShowOwnModel()
    {
        EndShownChange();
        if (visualManager == null) return;
        visualManager.Object.Active = true;
        TakeModel(visualManager.Object);
        if (animationController != null) animationController.RefreshAnimationComponent();
    }
}
