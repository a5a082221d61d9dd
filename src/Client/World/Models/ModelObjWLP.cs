using Engine;
using GCGame.Table;

/// <summary>An object of the scene that shows a model.</summary>
public partial class ModelObjWLP : ObjWLP
{
    public enum ModelState { NotLoad = 0, LoadingAndToHide = 1, LoadingAndToShow = 2, LoadedAndHide = 3, LoadedAndShowed = 4 }

    protected internal static readonly int HideLayer = Layers.Number("HideLayer");

    ModelState modelState;

    /// <summary>Row of the role models; what the object looks like when nothing changes it.</summary>
    public int objModelID;
    public SceneObject? modelObj;
    public string animationPath = "", modelPath = "";
    protected MaterialEffectController? m_MaterialeffectController;
    public RagdollEnabler? ragdollEnabler;
    public AnimationController? animationController;
    public AnimationEventListener? animationEventListener;
    public ClipPlayer? modelAnimation;
    public ModelVisualManager? visualManager;
    public float objScale = 1f;

    public MaterialEffectController? materialeffectController => m_MaterialeffectController;

    public void SetModelState(ModelState state) => modelState = state;
    public ModelState GetModelState() => modelState;
    public bool ModelIsLoadingOrLoaded() => modelState != ModelState.NotLoad;

    public bool GetIsModelShow() => modelState switch
    {
        ModelState.LoadingAndToShow => true,
        ModelState.LoadedAndHide or ModelState.LoadedAndShowed => Object.Layer != HideLayer,
        _ => false,
    };

    public virtual bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3) =>
        visualManager != null && visualManager.SetEquipVisualWithMainBoneCbk(equipVisuals, delFinish, param1, param2, param3);

    public virtual bool InitVisualManager(SceneObject root)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(root, false);
        return visualManager != null && DressVisualManager(visualManager, 0, 0);
    }

    protected bool DressVisualManager(ModelVisualManager manager, int weapon, int profession)
    {
        manager.Init(objModelID, weapon, (GlobalDefine.Profession)profession, null);
        modelObj = manager.Object;
        modelObj.Transform.LocalScale = Vector3.One * objScale;
        return true;
    }

    /// <summary>Takes the parts of a model that has just been built, and lets it stand.</summary>
    public virtual void InitVisualComponents()
    {
        if (modelObj != null)
        {
            modelAnimation = modelObj.Get<ClipPlayer>();
            if (animationController == null) animationController = modelObj.Get<AnimationController>();
            if (animationController != null && animationController.currAnimationState is null) StandIdle(animationController);
        }
        if (animationEventListener == null) animationEventListener = AnimationEventListener.CreateAnimationEventListener(modelObj);
        if (animationEventListener != null) animationEventListener.InitAnimationEventListener(this);
        SetUpRagdoll();
    }

    void StandIdle(AnimationController controller)
    {
        if (TableManager.GetRoleModelByID(GetObjModelIDIncludeChangeModel(), 0) is not { } model) return;
        // The flag is meant for what plays next, not for this.
        var notFade = controller.GetNextAnimNotFade();
        controller.PlayAnimation(model.IdleAnim, false, WrapMode.Loop);
        controller.SetNextAnimNotFade(notFade);
    }

    /// <summary>Only figures that nobody plays fall apart.</summary>
    void SetUpRagdoll()
    {
        if (ragdollEnabler == null) ragdollEnabler = Get<RagdollEnabler>();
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
        if (IsModelChanged() && visualManager != null) m_MaterialeffectController.NotifyGameObjectAttached(visualManager.Object);
        ConfirmFashionHairColor();
        ConfirmFashionEquipColor();
    }

    /// <summary>False when the scene has no main light.</summary>
    protected bool CastShadowFromSceneLight()
    {
        if (!EngineEffectsInterface.m_SceneMainLight.Lives(out var light)) return false;
        var shine = light.Transform.Forward;
        m_MaterialeffectController?.SetShadowDirection(shine.x, shine.y, shine.z);
        return true;
    }

    /// <summary>The object rests until the next scene.</summary>
    public virtual void OnCache() => m_MaterialeffectController?.ResetToPool();
    public virtual void OnModelLoaded() => EngineEffectsInterface.HangEffectAutoHideApply(m_MaterialeffectController);

    public override void OnDestroyed()
    {
        m_MaterialeffectController?.Dispose();
        m_MaterialeffectController = null;
    }
}
