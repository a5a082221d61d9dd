/*
 * Builds the character models that windows show, in two stages. A Create method instantiates the
 * prefab and calls Dress, which initialises the model and requests its equipment with a callback.
 * The callback then marks the model as shown, sets up its visuals and, except for models with
 * their own camera, places it in the window. A returned root may therefore still be loading.
 */
using Engine;

public partial class ObjManager
{
    const string FakeModelRoot = "Prefab/Model/FakeModelRoot";
    const float WindowScale = 320f;

    public SceneObject? CreatePlayer(int[] equipVisuals, int profession, int roleModelID, int roleAttrID, string name) =>
        CreateWindowModel(equipVisuals, profession, roleModelID, roleAttrID, name, AsycCreatePlayerFinish);

    public SceneObject? CreateFakeModel(int[] equipVisuals, int profession, int roleModelID, int roleAttrID, string name) =>
        CreateWindowModel(equipVisuals, profession, roleModelID, roleAttrID, name, AsycCreateFakeModelFinish);

    SceneObject? CreateWindowModel(int[] equipVisuals, int profession, int roleModelID, int roleAttrID, string name, ModelVisualManager.LoadMainBoneFinish loadFinish)
    {
        var root = ResourceManager.InstantiateResource(FakeModelRoot, name);
        // The condition covers both tests: a null root is returned as it is, without Dress, and
        // only a root that Dress rejects goes to Refuse.
        return root == null || Dress(Component<FakeModelObj>(root), equipVisuals, profession, roleModelID, roleAttrID, loadFinish) ? root : Refuse(root);
    }

    /// <summary>Creates a model with its own camera, which renders it to a texture. Returns null if there are too many.</summary>
    public SceneObject? CreateFakeModelRT(int[] equipVisuals, int profession, int roleModelID, int roleAttrID, string name)
    {
        // Checked before anything is instantiated, so running out of IDs leaves no object behind.
        if (!FakeModelObj.IsHasFreeFakeObjID()) return null;
        var root = ResourceManager.InstantiateResource(FakeModelRoot, name);
        if (root == null) return null;
        var model = Component<FakeModelObj>(root);
        // The ID must come before AddFakeObjToRootNode, which derives the position from it.
        model.SetFakeObjID(FakeModelObj.AllocFakeObjID());
        AddFakeObjToRootNode(root);
        return Dress(model, equipVisuals, profession, roleModelID, roleAttrID, AsycCreateFakeModelFinishRT) ? root : Refuse(root);
    }

    static bool Dress(FakeModelObj model, int[] equipVisuals, int profession, int roleModelID, int roleAttrID, ModelVisualManager.LoadMainBoneFinish loadFinish)
    {
        (model.objProfession, model.objAttrID, model.objModelID) = (profession, roleAttrID, roleModelID);
        model.InitFakeRoleAttr();
        // The checks stop at the first failure, so no equipment is requested for a model that the
        // caller will refuse.
        if (!model.InitFakeRoleModel() || !model.InitVisualManager(profession, roleModelID)) return false;
        // Set before the request, so that a callback that runs at once does not have its
        // LoadedAndShowed state overwritten.
        model.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        model.SetEquipVisual(equipVisuals, loadFinish, model.Object, null, null);
        return true;
    }

    void AsycCreatePlayerFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        // The model may have been destroyed while its equipment was loading, in which case there
        // is nothing left to finish.
        if (!Loaded<FakeModelObj>(manager, arg1).Lives(out var model)) return;
        Finish(model, true);
        PutInWindow(model);
        model.Transform.Euler = new Vector3(0f, 180f, 0f);
        model.Object.SetLayer(arenaLayer, true);
        model.OnModelLoaded();
    }

    void AsycCreateFakeModelFinish(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        if (!Loaded<FakeModelObj>(manager, arg1).Lives(out var model)) return;
        Finish(model, true);
        PutInWindow(model);
        model.AdjustModelPos(model.objModelID);
        model.Transform.Euler = new Vector3(0f, 180f, 0f);
        model.Transform.LocalScale = Vector3.One * WindowScale;
        model.OnModelLoaded();
    }

    /// <summary>
    /// Sets no parent, rotation or scale, because CreateFakeModelRT has already placed the model
    /// under its own root.
    /// </summary>
    void AsycCreateFakeModelFinishRT(ModelVisualManager manager, object? arg1, object? arg2, object? arg3)
    {
        if (!Loaded<FakeModelObj>(manager, arg1).Lives(out var model)) return;
        Finish(model, false);
        model.OnModelLoaded();
    }

    static void Finish(FakeModelObj model, bool noShadow)
    {
        model.SetModelState(ModelObjWLP.ModelState.LoadedAndShowed);
        model.InitVisualComponents();
        model.InitMaterialEffectController(noShadow);
    }

    static void PutInWindow(FakeModelObj model)
    {
        // A parent that was assigned before loading finished is kept; UIRoot is only the fallback.
        if (model.Transform.Parent == null) Put(model.Object, Scene?.UIRoot);
    }
}
