/*
 * Turns the role ID in objAttrID into a preview: table rows give the model, its size and the
 * default weapon, and InitVisualManager dresses the model under a root object. InitObjAttr has to
 * run before InitVisualManager, because it fills in defaultWeaponVisualID.
 */
using Engine;
using GCGame;
using GCGame.Table;

/// <summary>The selected character, as shown in its preview scene.</summary>
public class ChooseRoleObj : ModelObjWLP
{
    public int defaultWeaponVisualID;

    /// <summary>Where effects on the character are played.</summary>
    public SceneObject? SkillEffectPos0, SkillEffectPos2;

    public override bool InitObjAttr()
    {
        if (TableManager.GetRoleAttrByID(objAttrID, 0) is not { } role) return false;
        (objModelID, defaultWeaponVisualID) = (role.ModelId, role.DefaultWeaponVisualID);
        return true;
    }

    public bool InitChooseRoleObjModel()
    {
        // Below 1, no model has been set yet, so the role's row supplies it. An unknown role gives
        // 0.
        if (objModelID < 1) objModelID = TableManager.GetRoleAttrByID(objAttrID, 0)?.ModelId ?? 0;
        if (TableManager.GetRoleModelByID(objModelID, 0) is not { } model) return false;
        SetRadius(model.Radius);
        SetHeight(model.Height);
        (animationPath, modelPath) = (model.AnimPath, model.ResPath);
        return true;
    }

    public override bool InitVisualManager(SceneObject root)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(root, false);
        return visualManager != null && DressVisualManager(visualManager, defaultWeaponVisualID, Utils.GetProfessionID(objAttrID));
    }
}
