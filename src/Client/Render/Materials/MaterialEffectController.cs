using Engine;

/// <summary>
/// Controls the look of a model's materials (transparency, ice, gold, rim light, dissolving and dyes), its shadow, and the visibility of the effects
/// attached to it. Each model has its own copies of its materials so that other models are not affected.
/// </summary>
public partial class MaterialEffectController
{
    public delegate int DelegateGetRenderCategory(SceneObject thing);

    /// <summary>The alpha above which a model counts as opaque.</summary>
    public const float Opaque = 0.999f;

    public static Shader? ShaderTransparent_2, ShaderTransparent_s, ShaderGoldSculpture, ShaderNPC_MagicDoor;
    public static Texture? dissolveMap, iceMap, ClothMaskDefaultMap;
    public static CubeMap? CubeGoldReflection;
    public static readonly Colour DefaultDyeColor = new(0.5f, 0.5f, 0.5f, 1f), GoldEnvColor = new(1f, 0.86f, 0.734f, 1f);

    readonly SceneObject Owner;
    readonly ClientCha? mOwnerClientCha;
    readonly DelegateGetRenderCategory GetRenderCategory;
    public readonly int MaterailCateroryNum;
    public bool isMainPlayer, isOtherPlayer, isUIFakeModel;

    /// <summary>Whether the effects attached to the model may be shown. Only a limited number of other players can show theirs.</summary>
    public bool HangEffectEnabled;

    // The arrays have one entry per category.
    readonly MaterialPropertyFader[] PropertyFader;
    readonly List<MaterialProerptyHolder>[] MaterialHolder;
    readonly List<ParticleSystemProerptyHolder>[] MaterialHolderParticle;
    readonly List<MaterialInstanceHolder> MaterialInstanceHolders = [];

    /// <summary>The materials for afterimages of the body and the weapon. They are set by the code that creates the afterimages.</summary>
    public Material? GhostBodyMat, GhostWeaponMat;

    static MaterialEffectController() => GameStatics.EndWithGame(static () => FakeShadowMaterial = FakeShadowUIMaterial = null);

    public MaterialEffectController(SceneObject owner, DelegateGetRenderCategory? getRenderCategory, int materialCategoryNum, bool canUseShadow)
    {
        MakeSharedShadows();
        (Owner, bCanUseShadow) = (owner, canUseShadow);
        mOwnerClientCha = owner.Get<ClientCha>();
        isMainPlayer = mOwnerClientCha != null && mOwnerClientCha.IsMainPlayer();
        isOtherPlayer = mOwnerClientCha != null && mOwnerClientCha.IsPlayer() && !isMainPlayer;
        isUIFakeModel = mOwnerClientCha == null;
        HangEffectEnabled = isMainPlayer || isUIFakeModel;
        GetRenderCategory = getRenderCategory ?? DefaultGetRenderCategory;
        MaterailCateroryNum = materialCategoryNum;
        PropertyFader = [.. Enumerable.Range(0, materialCategoryNum).Select(static _ => new MaterialPropertyFader())];
        MaterialHolder = [.. Enumerable.Range(0, materialCategoryNum).Select(static _ => new List<MaterialProerptyHolder>())];
        MaterialHolderParticle = [.. Enumerable.Range(0, materialCategoryNum).Select(static _ => new List<ParticleSystemProerptyHolder>())];
        Register(owner, inactive: false, isAttached: false);
        MakeSimpleShadow();
        EngineEffectsInterface.RegisterMaterialEffectController(this);
    }

    public static int DefaultGetRenderCategory(SceneObject thing) => 0;

    /// <summary>Called by the owner once per frame.</summary>
    public void Update()
    {
        for (var i = 0; i < MaterailCateroryNum; i++) PropertyFader[i].UpdateFadingProcess(i, MaterialHolder[i], MaterialHolderParticle[i], ref mShadowFactor);
        PlaceFakeShadow();
    }

    public Vector3 GetOwnerPosition() => Owner.Transform.Position;

    /// <summary>Removes all effects before the model is stored for reuse.</summary>
    public void ResetToPool()
    {
        for (var category = 0; category < MaterailCateroryNum; category++)
        {
            PropertyFader[category].ClearFader();
            foreach (var effect in MaterialHolderParticle[category])
            {
                effect.noDisable = false;
                effect.Restore();
            }
            foreach (var holder in MaterialHolder[category]) (holder.material.Shader, holder.material.Colour) = (holder.orginalShader, holder.orginalColor);
            SetMaterialColorFinalScale(1f, category);
            foreach (var keyword in (string[])[RimLight, Ice, Dissolve]) SwitchMaterialKeyWord(category, keyword, false);
        }
        (isGoldMaterialEffectOn, bMagicDoorEnabled, mShadowFactor) = (false, false, 1f);
        EngineEffectsInterface.HangEffectAutoHideRelease(this);
        EngineEffectsInterface.UnRegisterMaterialEffectController(this);
    }

    public void ReuseFromPool()
    {
        EngineEffectsInterface.HangEffectAutoHideApply(this);
        EngineEffectsInterface.RegisterMaterialEffectController(this);
    }

    public void Dispose()
    {
        EngineEffectsInterface.HangEffectReleaseOnDispose(this);
        EngineEffectsInterface.UnRegisterMaterialEffectController(this);
        foreach (var effects in MaterialHolderParticle)
            foreach (var effect in effects) effect.Restore();
        for (var i = MaterialInstanceHolders.Count - 1; i >= 0; i--)
        {
            MaterialInstanceHolders[i].Restore();
            EngineObject.DestroyNow(MaterialInstanceHolders[i]);
        }
        MaterialInstanceHolders.Clear();
        foreach (var own in (Material?[])[FakeShadowMaterialInstance, GhostBodyMat, GhostWeaponMat]) EngineObject.Destroy(own);
        FakeShadowMaterialInstance = GhostBodyMat = GhostWeaponMat = null;
        EngineObject.DestroyNow(SimpleShadowInstance);
    }
}
