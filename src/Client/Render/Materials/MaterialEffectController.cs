using Engine;

// Stand-in: only the shaders and pictures that its effects will use.
public class MaterialEffectController
{
    public delegate int DelegateGetRenderCategory(SceneObject thing);

    public static Shader? ShaderTransparent_2, ShaderTransparent_s, ShaderGoldSculpture;
    public static Texture? dissolveMap, iceMap, ClothMaskDefaultMap;
    public static CubeMap? CubeGoldReflection;
    public bool bCanUseShadow, isMainPlayer, isOtherPlayer, HangEffectEnabled;
    public static readonly Colour DefaultDyeColor = new(0.5f, 0.5f, 0.5f, 1f);
    public Colour CurrentHairColor = DefaultDyeColor, CurrentClothColor = DefaultDyeColor;
    readonly SceneObject Owner;

    public MaterialEffectController(SceneObject owner, DelegateGetRenderCategory? getRenderCategory, int materialCategoryNum, bool canUseShadow)
    {
        (Owner, bCanUseShadow) = (owner, canUseShadow);
        var cha = owner.Get<ClientCha>();
        isMainPlayer = cha != null && cha.IsMainPlayer();
        isOtherPlayer = cha != null && cha.IsPlayer() && !isMainPlayer;
        HangEffectEnabled = cha == null || isMainPlayer;
        EngineEffectsInterface.RegisterMaterialEffectController(this);
    }

    public void Update() { }
    public void SetMaterialColorFinalScale(float scale, int category) { }
    public void EnableDissolveEffect(int category, float duration) { }
    public void EnableRimLightEffect(Colour color, float power, int category, float duration) { }
    public void EnableRimLightEffect(Colour from, Colour to, float power, int category, float duration) { }
    public void DisableRimLightEffect(int category) { }
    public void FadeToIce(int category, float duration) { }
    public void IceFadingBack(int category, float duration) { }
    public void SetGoldMaterial(int category) { }
    public void RecoverGoldMaterial(int category) { }
    public void DisableSimpleShadow() { }
    public void FadeToAlpha(float alpha, int category, float duration) { }
    public void SetQualityLevel(QualityLevel level) { }
    public void ResumeOnDispose() { }
    public void SetShadowDirection(float x, float y, float z) { }
    public void RefreshShadowIntensity() { }
    public Vector3 GetOwnerPosition() => Owner.Transform.Position;
    public void NotifyGameObjectAttached(SceneObject attached) { }
    public void NotifyGameObjectDetached(SceneObject detached) { }
    public void SetHairColorParam(Colour colour) => CurrentHairColor = colour;
    public void ResetHairColorParam() => CurrentHairColor = DefaultDyeColor;
    public void SetClothColorParam(Colour colour) => CurrentClothColor = colour;
    public void ResetClothColorParam() => CurrentClothColor = DefaultDyeColor;

    public void Dispose()
    {
        EngineEffectsInterface.HangEffectReleaseOnDispose(this);
        EngineEffectsInterface.UnRegisterMaterialEffectController(this);
    }
}
