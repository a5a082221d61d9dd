/*
 * Fills a window model from the role tables, dresses it and plays its animations. InitFakeRoleAttr
 * has to run before InitVisualManager, which passes on the default weapon read there. Whenever a
 * change of equipment has loaded, OnChangeEquipEnd calls InitVisualComponents, which takes over
 * the visual manager's animation controller, connects the event listener and starts the idle clip.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public partial class FakeModelObj
{
    /// <summary>Reads the default weapon. Returns false if the character is not in the tables.</summary>
    public bool InitFakeRoleAttr()
    {
        if (TableManager.GetRoleAttrByID(objAttrID, 0) is not { } row) return false;
        objDefaultWeaponVisualID = row.DefaultWeaponVisualID;
        return true;
    }

    public bool InitFakeRoleModel()
    {
        // A model ID that is already set takes precedence. Only an ID below 1 is replaced by the
        // one from the character's row.
        if (objModelID < 1 && TableManager.GetRoleAttrByID(objAttrID, 0) is { } row) objModelID = row.ModelId;
        if (TableManager.GetRoleModelByID(objModelID, 0) is not { } model) return false;
        (animationPath, modelPath, objScale) = (model.AnimPath, model.ResPath, model.FakeModelScale);
        return true;
    }

    public bool InitVisualManager(int profession, int roleModelID)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(Object, false);
        return visualManager != null && DressVisualManager(visualManager, objDefaultWeaponVisualID, profession);
    }

    public void ResetModelObjProfession(int profession, int defaultRoleModelID, int defaultWeaponVisualID)
    {
        // Stored even without a visual manager, whereas the other two values are then dropped.
        objProfession = profession;
        if (visualManager == null) return;
        visualManager.profession = (Profession)profession;
        (visualManager.defaultRoleModelID, visualManager.defaultWeaponVisualID) = (defaultRoleModelID, defaultWeaponVisualID);
    }

    public override bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3)
    {
        if (!base.SetEquipVisual(equipVisuals, delFinish, param1, param2, param3)) return false;
        // Registered in addition to the caller's delFinish, so that the components are renewed
        // whether or not the caller passed a callback.
        visualManager!.AddMainBoneLoadFinishCallBack(OnChangeEquipEnd, param1, param2, param3);
        return true;
    }

    public void OnChangeEquipEnd(ModelVisualManager manager, object? param1, object? param2, object? param3)
    {
        if (manager != null) InitVisualComponents();
    }

    public override void InitVisualComponents()
    {
        if (visualManager == null) return;
        // If the manager has no controller, the previous one stays in use.
        if (visualManager.animController != null)
        {
            animationController = visualManager.animController;
            modelAnimation = animationController.modelAnimation;
        }
        animationEventListener = AnimationEventListener.CreateAnimationEventListener(visualManager.Object);
        if (animationEventListener != null) animationEventListener.InitAnimationEventListener(this);
        // The object already has this layer. The call passes it on to the newly loaded parts
        // beneath it.
        Object.SetLayer(Object.Layer, true);
        PlayIdleAnimation();
    }

    /// <summary>
    /// Read from the table each time, so it follows a change of objModelID. Null if there is no
    /// row, and PlayIdleAnimation then leaves the current clip alone.
    /// </summary>
    string? Idle => TableManager.GetRoleModelByID(objModelID, 0)?.IdleAnim;

    public void PlayIdleAnimation()
    {
        if (animationController != null && Idle is { } clip) animationController.PlayAnimation(clip, false, WrapMode.Loop, 0f);
    }

    /// <summary>Plays a clip once and then returns to the idle animation.</summary>
    public void InsertPlayAnimationTemporary(string clip)
    {
        if (animationController == null) return;
        // The first clip needs WrapMode.Once, because the sequence moves on only when the player
        // no longer reports it as playing, which a looping clip would prevent. If there is no idle
        // clip, the empty name ends the sequence.
        animationController.PlayAnimationGroup(
        [
            new AnimationParameter { animationName = clip, wrapMode = WrapMode.Once, crossFadeTime = 0.3f },
            new AnimationParameter { animationName = Idle ?? "", wrapMode = WrapMode.Loop, crossFadeTime = 0.3f },
        ]);
    }

    public void StopAnimation()
    {
        if (animationController != null) animationController.StopAniamtion();
    }

    /// <summary>
    /// After StopAnimation this still returns the last clip, because stopping does not clear the
    /// name.
    /// </summary>
    public string GetCurPlayAnimation() => animationController != null ? animationController.currAnimationName ?? "" : "";

    /// <summary>
    /// The event carries no argument, so scripts cannot tell from it which model has loaded.
    /// </summary>
    public override void OnModelLoaded() => Scripts.RaiseUIEvent("UIUnlockGW", "OnFakeModelObjLoaded");
}
