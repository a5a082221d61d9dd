/*
 * Creates the object that carries a character's body and reports the body as loaded.
 * CreateModelVisualManager hangs this object below the root, and SetEquipVisualWithMainBoneCbk
 * then answers its caller. Clips and ragdolls accept calls without effect.
 */
using Engine;

// Stand-in: bodies aren't built; every body counts as loaded at once.
public class ModelVisualManager : Component
{
    public delegate void LoadMainBoneFinish(ModelVisualManager manager, object? param1, object? param2, object? param3);

    public static ModelVisualManager? CreateModelVisualManager(SceneObject? root, bool isMainPlayer)
    {
        if (root == null) return null;
        var model = new SceneObject("ModelObj");
        model.Transform.SetParent(root.Transform, false);
        // Set by hand so that the new object starts on the same layer as its root.
        model.Layer = root.Layer;
        return model.Add<ModelVisualManager>();
    }

    public void Init(int defaultRoleModelID, int defaultWeaponVisualID, GlobalDefine.Profession profession, SceneObject? root) { }
    public bool EnableEquipVisual(GlobalDefine.EquipVisual slot, bool enable) => true;

    public bool SetEquipVisualWithMainBoneCbk(int[]? equipVisuals, LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3)
    {
        // Runs before the method returns, so the caller must have ready whatever the callback
        // uses. equipVisuals isn't read and may be null.
        delFinish?.Invoke(this, param1, param2, param3);
        return true;
    }
}

// Stand-in: no clips are played.
public class AnimationController : Component
{
    public void SetLockFrameTime(float seconds) { }
    public void ApplyAnimationReset() { }
    public void AlwaysAnimate() { }
}

// Stand-in: nobody falls apart.
public class RagdollEnabler : Component
{
    public void DeactiveRagdoll() { }
}
