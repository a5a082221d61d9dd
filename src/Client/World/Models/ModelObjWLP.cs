/*
 * Connects a scene object with its model, animation, ragdoll and material effects.
 * InitVisualManager creates the manager of the own model, and DressVisualManager initialises it
 * and sets modelObj, from which InitVisualComponents then takes the animation components.
 * InitMaterialEffectController creates or reactivates the material controller and applies the
 * stored colours. A temporary model change runs through the last two steps again with another
 * modelObj.
 */
using Engine;
using GCGame.Table;

/// <summary>A scene object with a 3D model.</summary>
public partial class ModelObjWLP : ObjWLP
{
    public enum ModelState { NotLoad = 0, LoadingAndToHide = 1, LoadingAndToShow = 2, LoadedAndHide = 3, LoadedAndShowed = 4 }

    /// <summary>
    /// GetIsModelShow treats a loaded object on this layer as hidden.
    /// </summary>
    protected internal static readonly int HideLayer = Layers.Number("HideLayer");

    ModelState modelState;

    /// <summary>The ID of the object's own model, regardless of temporary changes.</summary>
    public int objModelID;
    /// <summary>
    /// The model in use: the own manager's object or, during a change, the root of the temporary
    /// model once its body is loaded.
    /// </summary>
    public SceneObject? modelObj;
    public string animationPath = "", modelPath = "";
    /// <summary>
    /// Survives caching: OnCache only resets it, and InitMaterialEffectController registers the
    /// same instance again.
    /// </summary>
    protected MaterialEffectController? m_MaterialeffectController;
    public RagdollEnabler? ragdollEnabler;
    public AnimationController? animationController;
    public AnimationEventListener? animationEventListener;
    public ClipPlayer? modelAnimation;
    /// <summary>
    /// Manages the own model only. A temporary model has its own manager in
    /// changeModelVisualManager.
    /// </summary>
    public ModelVisualManager? visualManager;
    public float objScale = 1f;

    public MaterialEffectController? materialeffectController => m_MaterialeffectController;

    public void SetModelState(ModelState state) => modelState = state;
    public ModelState GetModelState() => modelState;
    public bool ModelIsLoadingOrLoaded() => modelState != ModelState.NotLoad;

    /// <summary>
    /// Once the model is loaded, the object's current layer decides, not which of the two loaded
    /// states is set.
    /// </summary>
    public bool GetIsModelShow() => modelState switch
    {
        ModelState.LoadingAndToShow => true,
        ModelState.LoadedAndHide or ModelState.LoadedAndShowed => Object.Layer != HideLayer,
        _ => false,
    };

    /// <summary>
    /// Returns false if there is no manager yet. The callback runs immediately if the body is
    /// already loaded, otherwise after loading.
    /// </summary>
    public virtual bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3) =>
        visualManager != null && visualManager.SetEquipVisualWithMainBoneCbk(equipVisuals, delFinish, param1, param2, param3);

    public virtual bool InitVisualManager(SceneObject root)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(root, false);
        return visualManager != null && DressVisualManager(visualManager, 0, 0);
    }

    /// <summary>
    /// Needs objModelID and objScale to be set beforehand, because Init selects the model's
    /// animations by the ID and the scale is applied only here.
    /// </summary>
    protected bool DressVisualManager(ModelVisualManager manager, int weapon, int profession)
    {
        manager.Init(objModelID, weapon, (GlobalDefine.Profession)profession, null);
        modelObj = manager.Object;
        modelObj.Transform.LocalScale = Vector3.One * objScale;
        return true;
    }

    /// <summary>Finds the components of a newly created model and starts its idle animation.</summary>
    public virtual void InitVisualComponents()
    {
        if (modelObj != null)
        {
            modelAnimation = modelObj.Get<ClipPlayer>();
            // Looked up only when null, so whoever switches to another model must clear the field
            // first, as TakeModel does.
            if (animationController == null) animationController = modelObj.Get<AnimationController>();
            // An animation that is already current is not interrupted by the idle one.
            if (animationController != null && animationController.currAnimationState is null) StandIdle(animationController);
        }
        if (animationEventListener == null) animationEventListener = AnimationEventListener.CreateAnimationEventListener(modelObj);
        if (animationEventListener != null) animationEventListener.InitAnimationEventListener(this);
        SetUpRagdoll();
    }

    void StandIdle(AnimationController controller)
    {
        // Uses the ID of the visible change, if there is one, so that a temporary model plays its
        // own idle animation.
        if (TableManager.GetRoleModelByID(GetObjModelIDIncludeChangeModel(), 0) is not { } model) return;
        // Restore the flag that disables the next blend, because it is meant for the animation after this one.
        var notFade = controller.GetNextAnimNotFade();
        controller.PlayAnimation(model.IdleAnim, false, WrapMode.Loop);
        controller.SetNextAnimNotFade(notFade);
    }

    /// <summary>Enables ragdolls for NPCs. Players do not have them.</summary>
    void SetUpRagdoll()
    {
        if (ragdollEnabler == null) ragdollEnabler = Get<RagdollEnabler>();
        // Objects that are not a ClientCha also take the other branch and lose an existing
        // enabler.
        if (this is ClientCha cha && !cha.IsPlayer())
        {
            if (ragdollEnabler != null) ragdollEnabler.ReUseComponent();
            else ragdollEnabler = Object.Add<RagdollEnabler>();
        }
        else if (ragdollEnabler != null)
        {
            Destroy(ragdollEnabler);
            ragdollEnabler = null;
        }
    }

    public virtual void InitMaterialEffectController(bool noUseShadow)
    {
        // Shadows need the consent of both the caller and the scene. Without scene logic they are
        // off.
        var useShadow = !noUseShadow && GameManager.gameManager.SceneLogic is var scene && scene != null && scene.useShadow;
        if (m_MaterialeffectController is null)
        {
            m_MaterialeffectController = new MaterialEffectController(Object, null, 1, useShadow);
        }
        else
        {
            m_MaterialeffectController.bCanUseShadow = useShadow;
            EngineEffectsInterface.RegisterMaterialEffectController(m_MaterialeffectController);
        }
        CastShadowFromSceneLight();
        // During a change the own model is hidden beside the temporary one, and the controller is
        // told about it as well.
        if (IsModelChanged() && visualManager != null) m_MaterialeffectController.NotifyGameObjectAttached(visualManager.Object);
        // Colours that were set before the controller existed take effect here.
        ConfirmFashionHairColor();
        ConfirmFashionEquipColor();
    }

    /// <summary>Aligns the shadow with the scene's main light. Returns false if there is none.</summary>
    protected bool CastShadowFromSceneLight()
    {
        // The result only tells whether there is a light. It is true even if there is no
        // controller to receive the direction.
        if (!EngineEffectsInterface.m_SceneMainLight.Lives(out var light)) return false;
        var shine = light.Transform.Forward;
        m_MaterialeffectController?.SetShadowDirection(shine.x, shine.y, shine.z);
        return true;
    }

    /// <summary>Called when the object is stored for later reuse.</summary>
    public virtual void OnCache() => m_MaterialeffectController?.ResetToPool();
    public virtual void OnModelLoaded() => EngineEffectsInterface.HangEffectAutoHideApply(m_MaterialeffectController);

    public override void OnDestroyed()
    {
        // Unlike OnCache, this gives the controller up for good. With the field null, later
        // Confirm calls do nothing.
        m_MaterialeffectController?.Dispose();
        m_MaterialeffectController = null;
    }
}
