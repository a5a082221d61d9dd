/*
 * Holds what a scene object needs to show a model: its table row, load state, scale, colours and
 * controllers. InitVisualManager creates the visual manager on a root object, and
 * DressVisualManager initialises it from objModelID and takes over the manager's object as
 * modelObj. Therefore objModelID and objScale have to be set before that call. Several virtual
 * methods are empty or return a neutral value, so that subclasses override just what they support.
 */
using Engine;

/// <summary>An object of the scene that shows a model.</summary>
public class ModelObjWLP : ObjWLP
{
    public enum ModelState { NotLoad = 0, LoadingAndToHide = 1, LoadingAndToShow = 2, LoadedAndHide = 3, LoadedAndShowed = 4 }

    protected static readonly int HideLayer = Layers.Number("HideLayer");

    ModelState modelState;

    /// <summary>Row of the role models; what the object looks like when nothing changes it.</summary>
    public int objModelID;
    public SceneObject? modelObj;
    public string animationPath = "", modelPath = "";
    protected MaterialEffectController? m_MaterialeffectController;
    public RagdollEnabler? ragdollEnabler;
    public AnimationController? animationController;
    public ModelVisualManager? visualManager;
    public float objScale = 1f;
    uint fashionHairColorHSB, fashionEquipColorHSB;

    public MaterialEffectController? materialeffectController => m_MaterialeffectController;

    public void SetModelState(ModelState state) => modelState = state;
    public ModelState GetModelState() => modelState;
    public bool ModelIsLoadingOrLoaded() => modelState != ModelState.NotLoad;

    /// <summary>
    /// During loading the state gives the answer, afterwards the layer does. An object in
    /// LoadedAndHide that is not on HideLayer therefore counts as shown, and one in LoadedAndShowed
    /// that was moved there does not.
    /// </summary>
    public bool GetIsModelShow() => modelState switch
    {
        ModelState.LoadingAndToShow => true,
        ModelState.LoadedAndHide or ModelState.LoadedAndShowed => Object.Layer != HideLayer,
        _ => false,
    };

    /// <summary>
    /// Without a visual manager this returns false and delFinish is not passed on.
    /// </summary>
    public virtual bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3) =>
        visualManager != null && visualManager.SetEquipVisualWithMainBoneCbk(equipVisuals, delFinish, param1, param2, param3);

    public virtual bool InitVisualManager(SceneObject root)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(root, false);
        return visualManager != null && DressVisualManager(visualManager, 0, 0);
    }

    protected bool DressVisualManager(ModelVisualManager manager, int weapon, int profession)
    {
        // Init comes before the manager's object is read and scaled. The scale is replaced, not
        // multiplied: an objScale of 1.5 gives 1.5 on all three axes, whatever was there before.
        manager.Init(objModelID, weapon, (GlobalDefine.Profession)profession, null);
        modelObj = manager.Object;
        modelObj.Transform.LocalScale = Vector3.One * objScale;
        return true;
    }

    public virtual int GetObjModelIDIncludeChangeModel() => objModelID;
    /// <summary>
    /// This base class keeps its model, which fits the -1 here and the false from IsModelChanged.
    /// </summary>
    public virtual int ChangeModel(int roleModelID) => -1;
    public void ChangeModelBack(int changeModelID) { }
    public virtual bool IsModelChanged() => false;
    public virtual void InitVisualComponents() { }
    public virtual void InitMaterialEffectController(bool noUseShadow) { }
    public virtual void OnCache() { }
    public virtual void OnModelLoaded() { }

    public void SetFashionHairColor(uint colour) => fashionHairColorHSB = colour;
    public void SetFashionEquipColor(uint colour) => fashionEquipColorHSB = colour;
    public uint GetFashionHairColorHSB() => fashionHairColorHSB;
    public uint GetFashionEquipColorHSB() => fashionEquipColorHSB;

    public override void OnDestroyed() => m_MaterialeffectController = null;
}
