using Engine;

/// <summary>
/// What a model's materials show: how transparent it is, ice, gold, the glow around it, dissolving, dyes; its shadow on the ground, and
/// whether the effects that hang on it are seen. Each model has copies of its materials, so that others who look alike keep theirs.
/// </summary>
public partial class MaterialEffectController
{
    public delegate int DelegateGetRenderCategory(SceneObject thing);

    /// <summary>Above this a figure counts as solid.</summary>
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

    /// <summary>The other players' are rationed.</summary>
    public bool HangEffectEnabled;

    // One of each for every category.
    readonly MaterialPropertyFader[] PropertyFader;
    readonly List<MaterialProerptyHolder>[] MaterialHolder;
    readonly List<ParticleSystemProerptyHolder>[] MaterialHolderParticle;
    readonly List<MaterialInstanceHolder> MaterialInstanceHolders = [];

    /// <summary>For the after-images of the body and of what it carries. Their maker fills them.</summary>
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
        Take(owner, inactive: false, isAttached: false);
        MakeSimpleShadow();
        EngineEffectsInterface.RegisterMaterialEffectController(this);
    }

    public static int DefaultGetRenderCategory(SceneObject thing) => 0;

    /// <summary>Called by the owner once a frame.</summary>
    public void Update()
    {
        for (var i = 0; i < MaterailCateroryNum; i++) PropertyFader[i].UpdateFadingProcess(i, MaterialHolder[i], MaterialHolderParticle[i], ref mShadowFactor);
        PlaceFakeShadow();
    }

    public Vector3 GetOwnerPosition() => Owner.Transform.Position;

    /// <summary>The model rests until somebody else uses it. Nothing of what it went through may show then.</summary>
    public void ResetToPool()
    {
        for (var category = 0; category < MaterailCateroryNum; category++)
        {
            PropertyFader[category].ClearFader();
            foreach (var effect in MaterialHolderParticle[category])
            {
                effect.noDisable = false;
                effect.GiveBack();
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
            foreach (var effect in effects) effect.GiveBack();
        for (var i = MaterialInstanceHolders.Count - 1; i >= 0; i--)
        {
            MaterialInstanceHolders[i].GiveBack();
            EngineObject.DestroyNow(MaterialInstanceHolders[i]);
        }
        MaterialInstanceHolders.Clear();
        foreach (var own in (Material?[])[FakeShadowMaterialInstance, GhostBodyMat, GhostWeaponMat]) EngineObject.Destroy(own);
        FakeShadowMaterialInstance = GhostBodyMat = GhostWeaponMat = null;
        EngineObject.DestroyNow(SimpleShadowInstance);
    }
}
