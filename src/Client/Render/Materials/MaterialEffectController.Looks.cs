/*
 * Changes how a model's materials look, one category at a time: colour, transparency, ice, rim
 * light, dissolving, gold, a clipping plane and dyes. Most timed effects follow one path: check
 * CanShow, remove the older fader, switch the shader or keyword, write the start value, then add a
 * helper to PropertyFader[category] that moves the property to its target. Untimed changes write
 * straight to the materials in MaterialHolder. Shaders and colours are undone from the originals
 * stored in each holder, and keyword effects by switching the keyword off.
 */
using Engine;
using static EngineEffectsInterface;

// Effects on the surface of the model.
public partial class MaterialEffectController
{
    const string RimLight = "RIMLIGHT_ON", Ice = "IceEffect_ON", Dissolve = "DissolveEffect_ON";
    const float DefaultRimPower = 3f;

    /// <summary>
    /// Looked up once, because MagicDoor passes new plane values every frame.
    /// </summary>
    static readonly int magicDoorNormal = Shader.PropertyId("_MagicDoorNormal"), magicDoorPosition = Shader.PropertyId("_MagicDoorPosition");

    bool bMagicDoorEnabled, isGoldMaterialEffectOn;

    /// <summary>The category of the last magic door effect. Dyes are applied to the same category.</summary>
    int currentInCategory;
    /// <summary>
    /// The dyes last requested. They are stored even if no material could be changed, so the
    /// getters return the request and not the state of a material.
    /// </summary>
    public Colour CurrentHairColor = DefaultDyeColor, CurrentClothColor = DefaultDyeColor;

    /// <summary>Reused by long pulsing effects to avoid allocations.</summary>
    readonly ColorFadingHelper rimBeat = new(default, ShaderPropertyID_RimColor, 0f);

    /// <summary>
    /// Guards the start of an effect. The methods that undo one check only the category, so a look
    /// can still be removed while material effects are disabled.
    /// </summary>
    bool CanShow(int category) => IsMaterialEffectEnable() && IsCategory(category);

    public void FadeToColor(Colour colour, int category, float duration)
    {
        if (!CanShow(category)) return;
        // An older colour fader would keep pulling the property towards its own target, so it has
        // to go first.
        PropertyFader[category].DeleteFader<ColorFadingHelper>();
        if (duration <= 0f) SetMaterialColor(colour, category);
        else PropertyFader[category].AddFader(new ColorFadingHelper(colour, ShaderPropertyID_Color, duration));
    }

    public void FadeToColor(Colour start, Colour end, int category, float duration)
    {
        if (!CanShow(category)) return;
        // Without a duration the end colour is set at once, so writing the start colour would be
        // wasted.
        if (duration > 0f) SetMaterialColor(start, category);
        FadeToColor(end, category, duration);
    }

    public void SetMaterialColor(Colour colour, int category) => SetMaterialProperty(category, ShaderPropertyID_Color, colour);

    /// <summary>
    /// Restores the colour kept in each holder, whatever fades or gold have written since.
    /// </summary>
    public void ResetMaterialColor(int category)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Set(ShaderPropertyID_Color, holder.orginalColor);
    }

    public void FadeToAlpha(float alpha, int category, float duration)
    {
        if (!CanShow(category)) return;
        PropertyFader[category].DeleteFader<AlphaFadingHelper>();
        if (duration <= 0f)
        {
            // An immediate change picks the shader from the alpha value, whereas the timed path
            // below always begins with the transparent one.
            SetMaterialShaderAndAlpha(alpha, category);
            return;
        }
        SetMaterialShader(category, null);
        // The helper starts from the alpha the material has now. When it finishes with a target
        // above Opaque, it also puts the original shader back.
        PropertyFader[category].AddFader(new AlphaFadingHelper(alpha, ShaderPropertyID_Color, duration));
    }

    public void FadeToAlpha(float start, float end, int category, float duration)
    {
        if (!CanShow(category)) return;
        PropertyFader[category].DeleteFader<AlphaFadingHelper>();
        SetMaterialShader(category, null);
        // The start alpha is written before the fader is added because the helper continues from
        // the material's current value. From 0 to 1 over 2 seconds, alpha is about 0.5 after 1
        // second.
        SetMaterialAlpha(duration > 0f ? start : end, category);
        if (duration > 0f) PropertyFader[category].AddFader(new AlphaFadingHelper(end, ShaderPropertyID_Color, duration));
    }

    public void SetMaterialShaderAndAlpha(float alpha, int category)
    {
        // The shadow follows the requested alpha even if the category turns out to be invalid.
        mShadowFactor = alpha;
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category])
        {
            // Up to Opaque the material becomes transparent. Above it, a material whose shader
            // name contains "Alpha" gets its original shader back, and any other material is
            // skipped with its colour untouched.
            if (alpha <= Opaque) ChangeShader(holder.material, ShaderTransparent_s);
            else if (holder.material.Shader is { IsNone: false } shader && shader.Name.Contains("Alpha")) holder.material.Shader = holder.orginalShader;
            else continue;
            holder.material.Colour = holder.material.Colour with { a = alpha };
        }
        foreach (var effect in MaterialHolderParticle[category]) effect.SetAlpha(alpha);
    }

    /// <summary>
    /// Leaves the shader alone, so the caller chooses it, as FadeToAlpha does just before.
    /// </summary>
    public void SetMaterialAlpha(float alpha, int category)
    {
        mShadowFactor = alpha;
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Colour = holder.material.Colour with { a = alpha };
        foreach (var effect in MaterialHolderParticle[category]) effect.SetAlpha(alpha);
    }

    /// <param name="shader">The new shader, or null for the transparent one.</param>
    public void SetMaterialShader(int category, Shader? shader)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) ChangeShader(holder.material, shader != null ? shader : ShaderTransparent_s);
    }

    /// <summary>
    /// Restores shaders only. Keywords, colours and other properties keep their current values.
    /// </summary>
    public void ResetMaterialShader(int category)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Shader = holder.orginalShader;
    }

    /// <param name="materialName">Part of the names of the materials to change. An empty string matches all materials.</param>
    public void SetMaterialShaderByName(int category, Shader? shader, string materialName)
    {
        if (!IsCategory(category)) return;
        // Unlike in SetMaterialShader, a null shader is not replaced by the transparent one here,
        // so nothing changes.
        foreach (var holder in MaterialHolder[category])
            if (holder.material.Name.Contains(materialName)) ChangeShader(holder.material, shader);
    }

    /// <summary>Sets the shader of a material. Does nothing if the shader is null, because the bundle that contains it may be missing.</summary>
    static void ChangeShader(Material material, Shader? shader)
    {
        if (shader != null) material.Shader = shader;
    }

    public void FadeToIce(int category, float duration)
    {
        if (!CanShow(category)) return;
        // Removes a melt that is still running. It would pull the progress back to 0 and then
        // switch the ice keyword off.
        PropertyFader[category].DeleteFader(ShaderPropertyID_IceEfFadingProgress);
        SwitchMaterialKeyWord(category, Ice, true);
        // A timed freeze starts at 0 and is raised by the fader; an immediate one goes straight to
        // 1.
        SetMaterialProperty(category, ShaderPropertyID_IceEfFadingProgress, duration > 0f ? 0 : 1);
        if (duration > 0f) PropertyFader[category].AddFader(new FloatFadingHelper(1f, ShaderPropertyID_IceEfFadingProgress, duration));
    }

    public void IceFadingBack(int category, float duration)
    {
        if (!IsCategory(category)) return;
        // The keyword is switched off only in the callback, so the ice stays visible while it
        // melts. The 0f before the callback is the progress of the fade, not a property value: ice
        // at 0.6 melts from 0.6 down to 0.
        if (duration <= 0f) ResetMaterialShader(category);
        else PropertyFader[category].AddFader(new FloatFadingHelper(0f, ShaderPropertyID_IceEfFadingProgress, duration, 0f, (melted, _) => IceFadingBackDone(melted)));
    }

    public void IceFadingBackDone(int category) => SwitchMaterialKeyWord(category, Ice, false);

    public void EnableRimLightEffect(Colour colour, int category, float duration) => EnableRimLightEffect(colour, DefaultRimPower, category, duration);

    public void EnableRimLightEffect(Colour colour, float power, int category, float duration)
    {
        // The rim begins with alpha 0 and only its alpha is raised. With an alpha of 0.8 and a
        // duration of 1 second, it is at about 0.4 after half a second.
        if (!LightRim(colour with { a = 0f }, power, category, duration) || duration <= 0f) return;
        PropertyFader[category].AddFader(new AlphaFadingHelper(colour.a, ShaderPropertyID_RimColor, duration));
    }

    public void EnableRimLightEffect(Colour start, Colour end, float power, int category, float duration)
    {
        // LightRim has to run first: it removes the previous rim fader, so category 0 can add the
        // same rimBeat object again without having it in the list twice.
        if (!LightRim(start, power, category, duration) || duration <= 0f) return;
        rimBeat.Restart(end, duration);
        PropertyFader[category].AddFader(category == 0 ? rimBeat : new ColorFadingHelper(end, ShaderPropertyID_RimColor, duration));
    }

    /// <summary>
    /// Does the part that both rim light methods share. It returns false, with nothing changed, if
    /// the effect may not be shown, and the callers then add no fader.
    /// </summary>
    bool LightRim(Colour colour, float power, int category, float duration)
    {
        if (!CanShow(category)) return false;
        if (duration > 0f) PropertyFader[category].DeleteFader(ShaderPropertyID_RimColor);
        SwitchMaterialKeyWord(category, RimLight, true);
        SetMaterialProperty(category, ShaderPropertyID_RimColor, colour);
        SetMaterialProperty(category, ShaderPropertyID_RimPower, power);
        return true;
    }

    /// <summary>
    /// Only the keyword changes. The colour and power stay in the material, and LightRim writes
    /// both again at the next use.
    /// </summary>
    public void DisableRimLightEffect(int category) => SwitchMaterialKeyWord(category, RimLight, false);

    public void EnableDissolveEffect(int category, float duration)
    {
        if (!CanShow(category)) return;
        PropertyFader[category].DeleteFader(ShaderPropertyID_Amount);
        SwitchMaterialKeyWord(category, Dissolve, true);
        SetMaterialProperty(category, ShaderPropertyID_Amount, 0f);
        // Needs no branch for a duration of 0, because the helper then covers the whole distance
        // in its first update. It also fades the shadow material's intensity to 0 along with the
        // model.
        PropertyFader[category].AddFader(new DissolveFadingHelper(ShaderPropertyID_Amount, duration, FakeShadowMaterialInstance));
    }

    public void DisableDissovleEffect(int category) => SwitchMaterialKeyWord(category, Dissolve, false);

    /// <summary>Sets the brightness of the materials in a category. It is 1 except for a moment after a hit.</summary>
    public void SetMaterialColorFinalScale(float scale, int category) => SetMaterialProperty(category, ShaderPropertyID_FinalColorScale, scale);

    public void SetGoldMaterial(int category)
    {
        // Without the shader, nothing is recoloured and the gold flag keeps its value.
        if (ShaderGoldSculpture == null) return;
        if (IsCategory(category))
            foreach (var holder in MaterialHolder[category]) Gild(holder.material);
        isGoldMaterialEffectOn = true;
    }

    static void Gild(Material material)
    {
        // The shader comes first because materials ignore properties that they don't have, and the
        // reflection below is meant for the gold shader.
        ChangeShader(material, ShaderGoldSculpture);
        material.Set(ShaderPropertyID_Color, GoldEnvColor);
        if (CubeGoldReflection != null) material.Set(ShaderPropertyID_ReflectionCube, CubeGoldReflection);
    }

    public void RecoverGoldMaterial(int category)
    {
        // Gild replaced both the shader and the colour, so both have to be restored.
        ResetMaterialShader(category);
        ResetMaterialColor(category);
        isGoldMaterialEffectOn = false;
    }

    public void SetMagicDoorParamEnable(int category, bool isEnable, string? matName)
    {
        bMagicDoorEnabled = isEnable;
        // Switching off restores every material in the category, not just those matching matName.
        // A missing shader is handled in the same way.
        if (!isEnable || ShaderNPC_MagicDoor == null)
        {
            ResetMaterialShader(category);
            return;
        }
        if (!IsCategory(category)) return;
        SetMaterialShaderByName(category, ShaderNPC_MagicDoor, matName ?? "");
        // Remembered for SetMagicDoorParam and the dyes, and kept after the effect is switched
        // off. Until the first call it is 0.
        currentInCategory = category;
    }

    public void SetMagicDoorParam(Vector3 normal, Vector3 position)
    {
        // MagicDoor calls this every frame, so it returns early while the effect is off.
        if (!bMagicDoorEnabled) return;
        SetMaterialProperty(currentInCategory, magicDoorNormal, normal);
        SetMaterialProperty(currentInCategory, magicDoorPosition, position);
    }

    public Colour GetHairColorParam() => CurrentHairColor;
    public Colour GetClothColorParam() => CurrentClothColor;
    /// <summary>
    /// The assignment inside the call stores the colour before the materials are changed.
    /// </summary>
    public void SetHairColorParam(Colour colour) => SetDyeColor(CurrentHairColor = colour, ShaderPropertyID_DyeColor1);
    public void SetClothColorParam(Colour colour) => SetDyeColor(CurrentClothColor = colour, ShaderPropertyID_DyeColor2);
    public void ResetHairColorParam() => SetHairColorParam(DefaultDyeColor);
    public void ResetClothColorParam() => SetClothColorParam(DefaultDyeColor);
    public void SetDyeColor(Colour colour, int propertyId) => SetMaterialProperty(currentInCategory, propertyId, colour);

    public void SwitchMaterialKeyWord(int category, string keyword, bool isOn)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Keyword(keyword, isOn);
    }

    // Materials ignore properties that they don't have.
    public void SetMaterialProperty(int category, int id, int value) => SetMaterialProperty(category, id, (float)value);
    /// <summary>
    /// A number travels in the x component: 0.5 becomes (0.5, 0, 0, 0). The integer, float and
    /// colour versions all end in the Vector4 one, which checks the category.
    /// </summary>
    public void SetMaterialProperty(int category, int id, float value) => SetMaterialProperty(category, id, new Vector4(value, 0f, 0f, 0f));
    public void SetMaterialProperty(int category, int id, Colour value) => SetMaterialProperty(category, id, (Vector4)value);

    public void SetMaterialProperty(int category, int id, Vector4 value)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Set(id, value);
    }

    public void SetMaterialProperty(int category, int id, Texture? value)
    {
        if (!IsCategory(category)) return;
        foreach (var holder in MaterialHolder[category]) holder.material.Set(id, value);
    }
}
