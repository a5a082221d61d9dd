/*
 * Builds the visible model of the selected character in three stages. LoadPlayer hides the
 * previews and requests the scene for the character's race, OnSceneLoaded prepares that scene and
 * starts Build, and OnBodyLoaded finishes the model once its equipment has been loaded. The later
 * stages run as callbacks, so each first checks that its character is still the wanted one. Only
 * the last stage sets IsLoadModelFinish, which unlocks the button for entering the game.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

// The model of the selected character, in the preview scene of its race.
public partial class RoleChooseController
{
    const string RootName = "ChooseRoleRoot";

    /// <summary>
    /// Two role numbers share each scene. An unknown number gives null, and LoadPlayer then loads
    /// no scene and leaves the previews hidden.
    /// </summary>
    static string? PreviewOf(int roleAttr) => roleAttr switch
    {
        1 or 5 => "YaoZu",
        2 or 6 => "RenZu",
        3 or 7 => "XianZu",
        4 or 8 => "YouXia",
        9 or 10 => "wuzun",
        11 or 12 => "FeiYu",
        13 or 14 => "QuanShi",
        _ => null,
    };

    public void LoadPlayer()
    {
        if (m_curRoleIndex < 0 || m_curRoleIndex >= Roles.Count || m_LoginUILogic == null) return;
        // Forgetting the old figure here makes OnBodyLoaded ignore a body that is still loading
        // for the previous selection.
        curChooseRoleObj = null;
        foreach (var preview in Previews)
        {
            preview.CurrertPlayer.SetShown(false);
            preview.ChooseCamera.SetShown(false);
        }
        var role = Roles[m_curRoleIndex];
        if (PreviewOf(role.ModelVisualID) is { } name) m_LoginUILogic.StartLoadRoleChooseScene(name, loaded => OnSceneLoaded(loaded, role));
    }

    void OnSceneLoaded(string name, LoginData.PlayerRoleData role)
    {
        // The window may have been closed or another character selected while the scene was loading.
        if (IsNone || m_LoginUILogic == null || m_curRoleIndex < 0 || m_curRoleIndex >= Roles.Count || Roles[m_curRoleIndex] != role) return;
        m_LoginUILogic.CreateRoleClick(name);
        if (!m_LoginUILogic.PreviewOf(name).Lives(out var preview) || preview.CurrertPlayer == null) return;
        Prepare(preview);
        Build(preview.CurrertPlayer, role);
    }

    static void Prepare(NewPlayerSceneInfo preview)
    {
        preview.CurrertPlayer.SetShown(true);
        // The previous model has to go before Build adds a new child with the same name, or both
        // would stand in the same place.
        RemoveChild(preview.CurrertPlayer, RootName);
        preview.NewPlayer1.SetShown(false);
        preview.NewPlayer2.SetShown(false);
        preview.ChooseCamera.SetShown(true);
        preview.SceneIdleCamera1.SetShown(false);
        preview.SceneIdleCamera2.SetShown(false);
        LoginUILogic.ResetRotations(preview);
    }

    /// <summary>
    /// Creates the root with its collider, mouse rotation and two effect positions, then has the
    /// figure load its equipment. The figure needs its objAttrID before the Init calls, because
    /// that number selects the character.
    /// </summary>
    void Build(SceneObject parent, LoginData.PlayerRoleData role)
    {
        var root = Child(RootName, parent, Vector3.Zero);
        var body = root.Add<CapsuleCollider>();
        (body.Center, body.Radius, body.Height, body.Axis) = (Vector3.Up, 2f, 1f, 1);
        spinWithMouse = root.Add<DragSpin>();
        spinWithMouse.target = root.Transform;
        var figure = curChooseRoleObj = root.Add<ChooseRoleObj>();
        figure.SkillEffectPos0 = Child("SkillEffectPos0", root, new Vector3(0f, 0f, 1.92f));
        figure.SkillEffectPos2 = Child("SkillEffectPos2", root, Vector3.Zero);
        figure.objAttrID = role.ModelVisualID;
        // The steps run in this order and stop at the first failure. IsLoadModelFinish is then not
        // set for this character.
        if (!figure.InitObjAttr() || !figure.InitChooseRoleObjModel() || !figure.InitVisualManager(root))
        {
            Log.Error($"Cannot show a character, because the role {role.ModelVisualID} has no model.");
            return;
        }
        figure.SetFashionHairColor(role.nFashionHairColor);
        figure.SetFashionEquipColor(role.nFashionEquipColor);
        figure.SetEquipVisual(role.chaEquipVisual, (manager, owner, _, _) => OnBodyLoaded(manager, owner, figure, role), figure, null, null);
    }

    void OnBodyLoaded(ModelVisualManager? manager, object? owner, ChooseRoleObj figure, LoginData.PlayerRoleData role)
    {
        // The body arrives later, so the figure may have been replaced or destroyed by now. The
        // final comparison with null is separate from the comparison with curChooseRoleObj, which
        // is also true if both are null.
        if (manager == null || owner is null || IsNone || figure != curChooseRoleObj || figure == null) return;
        figure.InitVisualComponents();
        figure.InitMaterialEffectController(true);
        GroundSpot.StandInForSun(figure.Object);
        PlayFootEffect(role.nLingYunBuffID, figure.SkillEffectPos2);
        PlayFootEffect(role.nFaXiangBuffID, figure.SkillEffectPos2);
        EngineEffectsInterface.HangEffectAutoHideApply(figure.materialeffectController);
        IsLoadModelFinish = true;
    }

    static void PlayFootEffect(int buff, SceneObject? where)
    {
        // Buffs without a table row, without an effect row or with a FootEffect of zero or less
        // show nothing.
        if (TableManager.GetBuffTableByID(buff, 0) is not { } row || TableManager.GetBuffEffectByID(row.EffectID, 0) is not { FootEffect: > 0 } effect) return;
        GameManager.gameManager.EffectManager.PlayEffect(effect.FootEffect, where, Vector3.Zero, Quaternion.Identity, -1f, out _);
    }

    static SceneObject Child(string name, SceneObject parent, Vector3 position)
    {
        var child = new SceneObject(name);
        child.Transform.SetParent(parent.Transform, false);
        child.Transform.LocalPosition = position;
        return child;
    }
}
