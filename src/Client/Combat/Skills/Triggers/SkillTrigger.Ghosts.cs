/*
 * Leaves fading copies of the caster's body and weapon at the place where they were. LeaveGhost
 * prepares the shared material and pool, gathers the parts, and for each part lets GhostLook
 * collect textures and colours, takes an object from the pool in Place and starts it with Init.
 * From then on GhostLifeControl runs on its own and puts the object back into ghostPool when its
 * life is over. The root, base material, pool and part lists are static and thus shared by all
 * triggers, while the tinted materials are kept per character in its material controller.
 */
using Engine;
using static EngineEffectsInterface;
using static GlobalDefine;

// Afterimages of the caster and their weapon.
public partial class SkillTrigger
{
    const string ModelName = "ModelObj", EffectTag = "Effect";
    const int MaxParts = 5, MinIdle = 10, MaxIdle = 30;

    /// <summary>The parent of all afterimages, which is kept between scenes.</summary>
    static SceneObject? ghostRoot;
    static Material? ghostMat;
    internal static KRGameObjectPool? ghostPool;

    /// <summary>
    /// Working lists that Gather clears and refills, so their contents are only valid until the
    /// next afterimage.
    /// </summary>
    static readonly List<SkinnedRenderer> ghostBodyMeshRenders = new(MaxParts);
    static readonly List<MeshRenderer> ghostWeaponMeshFilters = new(MaxParts);

    /// <summary>
    /// Drops the static references when the game ends, so that PrepareGhosts builds everything anew
    /// if it is called again.
    /// </summary>
    static SkillTrigger() => GameStatics.EndWithGame(static () =>
    {
        (ghostRoot, ghostMat, ghostPool) = (null, null, null);
        ghostBodyMeshRenders.Clear();
        ghostWeaponMeshFilters.Clear();
    });

    void LeaveGhost(MethodBase run, ClientCha source)
    {
        if (IsActorGhostEffectEnable() && run.GetTriggerTransform().Lives(out var place) && FindModel(place).Lives(out var model)) LeaveGhost(source, model, GhostLife);
    }

    /// <summary>Leaves a single afterimage of the whole character.</summary>
    /// <param name="life">How long it takes to fade, in seconds.</param>
    internal static void LeaveGhost(ClientCha source, SceneObject model, float life)
    {
        // PrepareGhosts has to come first, because OwnGhost and Place rely on ghostMat and
        // ghostPool being set. Too many body parts also prevent the weapon's afterimage.
        if (source.materialeffectController is not { } materials || !PrepareGhosts() || !Gather(model, ghostBodyMeshRenders)) return;
        var look = new GhostLook(OwnGhost(ref materials.GhostBodyMat, source, "_GhostBodyMatInstance"));
        foreach (var body in ghostBodyMeshRenders)
        {
            look.Take(body);
            // Checked before a mesh is rented, so a failed placement doesn't take one out of the
            // spare meshes.
            if (!Place(body).Lives(out var ghost)) continue;
            var pose = GhostLifeControl.RentMesh();
            // Freezes the current pose in a mesh of its own, so the image doesn't follow the
            // animation. As isNewMesh is true, that mesh goes to the spare meshes or is destroyed
            // afterwards.
            body.Bake(pose);
            ghost.Init(life, pose, look.Dressed(), isNewMesh: true, selfCtrl: true);
        }
        if (!Gather(model, ghostWeaponMeshFilters) || ghostWeaponMeshFilters.Count == 0) return;
        // Starts again from the default colours, so nothing is carried over from the body to the
        // weapon.
        look = new GhostLook(OwnGhost(ref materials.GhostWeaponMat, source, "_GhostWeaponMatInstance"));
        foreach (var weapon in ghostWeaponMeshFilters)
        {
            if (weapon.Mesh == null) continue;
            look.Take(weapon);
            // The weapon's own mesh is shown without baking. It must be passed with isNewMesh
            // false, or it would be recycled while the weapon still uses it.
            if (Place(weapon).Lives(out var ghost)) ghost.Init(life, weapon.Mesh, look.Dressed(), isNewMesh: false, selfCtrl: true);
        }
    }

    float GhostLife => floatData[0] / ANIM_FPS;

    static SceneObject? FindModel(Transform place)
    {
        // Looks only at direct children and takes the first active one with the right name.
        for (var i = 0; i < place.ChildCount; i++)
            if (place.Child(i).Object is { Name: ModelName, Active: true } model) return model;
        return null;
    }

    /// <summary>Loads the material and the template for afterimages. Returns false if they are missing.</summary>
    static bool PrepareGhosts()
    {
        if (ghostMat == null) ghostMat = BuiltIn.Load<Material>("Material/ghost_roll_mat");
        if (ghostRoot == null)
        {
            ghostRoot = new SceneObject("GhostRoot");
            ghostRoot.Survive();
        }
        // The pool stays null if the template cannot be created, so the next afterimage tries
        // again.
        if (ghostPool is null && ResourceManager.InstantiateResource("Prefab/GhostRollPrefab", "GhostRollPrefab").Lives(out var template))
        {
            template.Active = false;
            template.Transform.SetParent(ghostRoot.Transform, false);
            ghostPool = new KRGameObjectPool("GhostPool", template, MinIdle, MaxIdle);
        }
        return ghostPool is not null && ghostMat != null;
    }

    /// <summary>Finds the parts to show, excluding effects and shadows. Returns false if there are too many.</summary>
    static bool Gather<T>(SceneObject model, List<T> parts) where T : Renderer
    {
        parts.Clear();
        model.GetAllInTree(false, parts);
        parts.RemoveAll(static part => part.Name == MaterialInstanceHolder.ShadowName);
        // Shadows are already gone here, but effects still count: 4 visible parts and 2 effects
        // make 6, which is over the limit of 5.
        if (parts.Count > MaxParts) return false;
        parts.RemoveAll(static part => part.Object.Tag == EffectTag);
        return true;
    }

    static Material OwnGhost(ref Material? own, ClientCha source, string ending)
    {
        // Created once per character and stored through the reference, so later afterimages reuse
        // it.
        if (own == null) own = new Material(ghostMat!) { Name = source.Object.Name + ending };
        return own;
    }

    /// <summary>Creates an afterimage at the current position of a part.</summary>
    static GhostLifeControl? Place(Renderer part)
    {
        if (!ghostPool!.CreateObject().Lives(out var ghost) || !ghost.Get<GhostLifeControl>().Lives(out var life)) return null;
        (ghost.Transform.Position, ghost.Transform.Rotation, ghost.Transform.LocalScale) = (part.Transform.Position, part.Transform.Rotation, part.Transform.WorldScale);
        ghost.SetLayer(part.Object.Layer, true);
        ghost.Active = true;
        return life;
    }

    /// <summary>
    /// The textures and colours that afterimages copy from the original materials. All parts share the first texture found. A part without a colour
    /// uses that of the previous part.
    /// </summary>
    struct GhostLook(Material material)
    {
        static readonly Colour grey = MaterialEffectController.DefaultDyeColor;
        Texture? picture, mask;
        Colour hair = grey, cloth = grey;

        /// <summary>
        /// Textures are only filled while they are null, but colours are overwritten by each part
        /// that has them. If the first part is dyed red and the second has no dye colour, both
        /// appear red.
        /// </summary>
        public void Take(Renderer part)
        {
            foreach (var shared in part.SharedMaterials)
            {
                if (shared == null) continue;
                if (picture == null) picture = shared.MainTexture;
                if (mask == null) mask = shared.GetTexture(ShaderPropertyID_MaskTex2);
            }
            if (part.SharedMaterial is not { IsNone: false } look) return;
            if (look.Has(ShaderPropertyID_DyeColor1)) hair = look.GetColour(ShaderPropertyID_DyeColor1);
            if (look.Has(ShaderPropertyID_DyeColor2)) cloth = look.GetColour(ShaderPropertyID_DyeColor2);
        }

        /// <summary>
        /// Changes and returns the same material on each call, so the result has to be handed to
        /// Init before the next part is dressed.
        /// </summary>
        public readonly Material Dressed()
        {
            material.MainTexture = picture != null ? picture : BuiltIn.Load<Texture>("Texture/Effect_ghost");
            if (mask != null) material.Set(ShaderPropertyID_MaskTex2, mask);
            material.Set(ShaderPropertyID_DyeColor1, hair);
            material.Set(ShaderPropertyID_DyeColor2, cloth);
            return material;
        }
    }
}
