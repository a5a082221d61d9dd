/*
 * Blends the colours of areas and weather into one tint and applies it to the main light, the
 * shadows and the materials. OnStart gathers the materials, the light and the active areas. After
 * that, OnFrame runs CalculateTOD, in which MixAreas starts the colour, MixWeather covers part of
 * it and lightning brightens it, and then UpdateTOD, which does its work when the colour has
 * changed or the light is marked for an update. The fog is mixed and written in MixAreas. The two
 * static flags switch the calculating and the applying half for all managers.
 */
using Engine;

namespace AreaTOD;

/// <summary>Information about a material of the scene, such as its original colour.</summary>
public class MaterialRelatedInfo
{
    public Colour orignalMainColor = Colour.White;
    public Shader? orignalShader;
    /// <summary>
    /// TintMaterials skips a material without haveMainColor, and lets the tint set the alpha if
    /// beAlphaTransparnt is set. With beInstanced, OnDestroyed destroys the material instead of
    /// restoring its shader.
    /// </summary>
    public bool beAlphaTransparnt, haveMainColor, beInstanced;
    public HashSet<int> lightmapIndex = [];
    public int resolvedLightmapIndex = -1;
    public List<Renderer> renderWhoReferenceMe = [];
}

/// <summary>
/// Controls the atmosphere of a scene. It blends the fog and colours of areas by distance, adds weather and lightning, and tints the light and the
/// materials with the result. Without it, the scene keeps its original look.
/// </summary>
public partial class AreaTODManager : Component
{
    const string Sun = "mainlight", MainCameraName = "Main Camera";

    /// <summary>The highest wetness that counts as dry. Weather that clears up ends slightly above 0.</summary>
    const float Dry = 0.03f;

    /// <summary>
    /// A blend of ordinary colours has no negative channels, so storing this as the last colour
    /// makes UpdateTOD see a change and apply the next colour.
    /// </summary>
    static readonly Colour unknown = new(-1f, -1f, -1f, -1f);
    static readonly int wetControl = Shader.PropertyId("_WetControl");

    public static bool m_bNeedUpdateCalculate = true, m_bNeedUpdateApply = true;

    public SceneObject? TargetObject, GodRayRoot;
    public float MaxShadowIntensity = 0.7f, MinShadowIntensity = 0.3f;
    public List<AreaBinding?> m_AreaBindings = [];
    public List<GlobalTOD?> m_GlobalTODs = [];
    public bool EnableTerrainWetEffect;
    public Light? MainLight;

    /// <summary>
    /// Holds one weight per entry of m_AreaBindings at the same index. OnStart sizes it once, so an
    /// area added to the bindings later needs a weight too, or MixAreas would index past the end.
    /// </summary>
    readonly List<float> m_AreaWeights = [];
    Colour m_cCurrentBlendColor = Colour.White, m_cLastBlendColor = Colour.White;
    /// <summary>
    /// BaseFog is the scene's own fog and serves as the share that no area covers. It holds zeros
    /// until CalculateTOD has stored the fog.
    /// </summary>
    internal FogSetting BaseFog;
    FogSetting currentFog;
    internal Colour m_cOriginalLightColor;
    internal float m_cOriginalLightIntensity;
    /// <summary>
    /// m_bMainLightNeedUpdate makes UpdateTOD refresh the light even if the colour is unchanged.
    /// m_bMainLightInited guards the two original values above, which mean nothing before it is
    /// set.
    /// </summary>
    internal bool m_bMainLightNeedUpdate = true, m_bMainLightInited;
    bool m_bFogInited, areaTODEnable = true, globalTODEnable = true, MainLightDirIsDirty = true;
    float currentWetFactor;

    /// <summary>Whether the scene's original fog has been stored.</summary>
    public bool FogInited { get => m_bFogInited; set => m_bFogInited = value; }

    public bool AreaTODEnable
    {
        get => areaTODEnable;
        set
        {
            areaTODEnable = value;
            foreach (var area in Living(m_AreaBindings)) area.Enabled = value;
        }
    }

    public bool GlobalTODEnable
    {
        get => globalTODEnable;
        set
        {
            globalTODEnable = value;
            foreach (var weather in Living(m_GlobalTODs)) weather.Enabled = value;
        }
    }

    static IEnumerable<T> Living<T>(List<T?> components) where T : EngineObject => components.Where(static component => component != null)!;

    public override void OnStart()
    {
        m_bMainLightInited = false;
        PrepareLightning();
        // A single missing area switches the whole object off, and none of the steps below run.
        if (m_AreaBindings.Exists(static area => area == null))
        {
            Object.Active = false;
            return;
        }
        EngineEffectsInterface.RegisterAreaTODManager(this);
        if (TargetObject == null) TargetObject = SceneObject.Find(MainCameraName);
        CollectMaterials();
        EngineEffectsInterface.OnNotifySceneMaterialCollected();
        if (SceneObject.Find(Sun).Lives(out var sun) && sun.Get<Light>().Lives(out var light))
        {
            MainLight = light;
            if (!m_bMainLightInited) (m_cOriginalLightColor, m_cOriginalLightIntensity, m_bMainLightInited) = (light.Colour, light.Intensity, true);
        }
        else
        {
            DebugLogger.LogWaring($"The scene {Scenes.Active.Name} has no light called {Sun}, so areas and weather cannot change its light.");
        }
        // Forces the first UpdateTOD to apply its colour, even if that colour is plain white.
        m_cLastBlendColor = unknown;
        // Areas that are inactive now are dropped for good. The weights are added afterwards so
        // that both lists have the same length.
        m_AreaBindings.RemoveAll(static area => area == null || !area.Object.ActiveInTree);
        m_AreaWeights.AddRange(m_AreaBindings.Select(static _ => 0f));
    }

    /// <summary>Adds colour grading to the camera. Lightning uses it to change the colours of the screen.</summary>
    static void PrepareLightning()
    {
        if (!Camera.Main.Lives(out var camera) || camera.Get<ColourGrading>() != null) return;
        var picture = camera.Object.Add<ColourGrading>();
        picture.LutBlendTexture = BuiltIn.Load<Texture>("Samples/Lightning");
        EngineEffectsInterface.InitColorGradingEffect(picture);
    }

    public override void OnFrame()
    {
        if (m_bNeedUpdateCalculate) CalculateTOD();
        // Turning this flag off holds back the light, the materials and the wetness, but not the
        // fog, which MixAreas has already written.
        if (!m_bNeedUpdateApply) return;
        UpdateTOD();
        if (!EnableTerrainWetEffect) return;
        // The weight of the weather doubles as the wetness, and disabled weather counts as 0,
        // which dries the ground.
        foreach (var weather in m_GlobalTODs)
            if (weather != null) UpdateWetControl(globalTODEnable ? weather.GetCurrentWeight() : 0f);
    }

    void CalculateTOD()
    {
        // Stores the fog in the first frame in which it is on and not black. This has to come
        // before MixAreas, whose result overwrites the render settings.
        if (!m_bFogInited && RenderSettings.Fog && RenderSettings.FogColour != Colour.Black) (BaseFog, currentFog, m_bFogInited) = (FogSetting.Present, FogSetting.Present, true);
        if (areaTODEnable) MixAreas();
        if (!globalTODEnable) return;
        MixWeather();
        if (TargetObject != null) MoveEffects(TargetObject.Transform.Position);
        var flash = EngineEffectsInterface.GetLightningBrightnessFactor();
        if (flash <= 0f) return;
        var dark = m_cCurrentBlendColor;
        // Moves each colour channel towards 1 by the share of the flash: 0.4 with a flash of 0.5
        // becomes 0.4 + 0.6 * 0.5 = 0.7. Alpha stays, so the shadow strength is not affected.
        m_cCurrentBlendColor = new Colour(dark.r + (1f - dark.r) * flash, dark.g + (1f - dark.g) * flash, dark.b + (1f - dark.b) * flash, dark.a);
    }

    void MixAreas()
    {
        if (TargetObject == null) return;
        var place = TargetObject.Transform.Position;
        var sum = 0f;
        for (var i = 0; i < m_AreaBindings.Count; i++) sum += m_AreaWeights[i] = m_AreaBindings[i].Lives(out var area) && area.Area.Lives(out var shape) ? shape.Weight(place) : 0f;
        // Overlapping areas are scaled down to a sum of 1, and a sum below 1 is filled up with
        // white and the original fog. Weights of 0.9 and 0.6 become 0.6 and 0.4 with nothing left
        // over; a single weight of 0.6 stays as it is and leaves 0.4.
        var total = MathF.Max(sum, 1f);
        var left = MathF.Max(1f - sum, 0f);
        m_cCurrentBlendColor = Colour.White * left;
        currentFog = BaseFog * left;
        for (var i = 0; i < m_AreaBindings.Count; i++)
        {
            if (!m_AreaBindings[i].Lives(out var area)) continue;
            var weight = m_AreaWeights[i] / total;
            area.CustomFunc(weight);
            area.SetEffectWeight(weight);
            m_cCurrentBlendColor += area.BlendColor * weight;
            currentFog += new FogSetting(area.fogColor, area.fogDensity, area.fogStart, area.fogEnd) * weight;
        }
        // Before the original fog is stored, the mix contains zeros for the uncovered share and
        // must not reach the scene.
        if (m_bFogInited) currentFog.Apply();
    }

    void MixWeather()
    {
        var sum = 0f;
        foreach (var weather in m_GlobalTODs)
            if (weather != null) sum += weather.GetCurrentWeight();
        // Weather covers the area colour in proportion to its weight. With an area channel of 0.8
        // and one weather of weight 0.25 and channel 0.4, the result is 0.8 * 0.75 + 0.4 * 0.25 =
        // 0.7. If the weights add up to more than 1, nothing of the area colour remains and they
        // are divided by their sum.
        m_cCurrentBlendColor *= MathF.Max(1f - sum, 0f);
        foreach (var weather in m_GlobalTODs)
            if (weather != null) m_cCurrentBlendColor += weather.GetCurrentColor() * (weather.GetCurrentWeight() / MathF.Max(sum, 1f));
    }

    void MoveEffects(Vector3 place)
    {
        foreach (var weather in m_GlobalTODs)
            if (weather != null && weather.EffectMoveWithCamera) weather.Transform.Position = place + weather.EffectCameraOffset;
        foreach (var area in m_AreaBindings)
            if (area != null && area.IsEffectMoveWithCamera()) area.Transform.Position = place + area.GetEffectCameraOffset();
    }

    void UpdateTOD()
    {
        if (m_cCurrentBlendColor != m_cLastBlendColor)
        {
            m_cLastBlendColor = m_cCurrentBlendColor;
            ApplyTODEffect();
        }
        else if (m_bMainLightNeedUpdate)
        {
            // The tint is the same as before, so the walk over the materials can be skipped.
            updateMainLight();
        }
    }

    public void ApplyTODEffect()
    {
        updateMainLight();
        TintMaterials(m_cCurrentBlendColor);
        // Has to come last, because the light update reads alpha as the shadow strength and
        // TintMaterials passes it on to the god rays.
        m_cCurrentBlendColor.a = 1f;
    }

    void updateMainLight()
    {
        var tint = m_cCurrentBlendColor;
        if (MainLight != null && m_bMainLightInited)
        {
            MainLight.Colour = tint * m_cOriginalLightColor;
            // The intensity follows the mean of the three channels, on top of the tinted colour. A
            // tint of (0.9, 0.6, 0.3) has a mean of 0.6 and turns an intensity of 1.5 into 0.9.
            MainLight.Intensity = m_cOriginalLightIntensity * (tint.r + tint.g + tint.b) / 3f;
        }
        // Alpha 0 gives the minimum and alpha 1 the maximum. With the default limits, 0.5 gives
        // 0.3 + 0.4 * 0.5 = 0.5.
        EngineEffectsInterface.SetShadowIntensity(MinShadowIntensity + (MaxShadowIntensity - MinShadowIntensity) * Maths.Clamp01(tint.a));
        // The flag stays up until there is a light, so the direction is sent at the first update
        // that has one.
        if (MainLightDirIsDirty && MainLight != null)
        {
            EngineEffectsInterface.SetShadowDirection(MainLight.Transform.Forward, true);
            MainLightDirIsDirty = false;
        }
        m_bMainLightNeedUpdate = false;
    }

    void RestoreLight()
    {
        // Without the check, a light whose values were not stored would be set to the fields'
        // default values.
        if (m_bMainLightInited && MainLight != null) (MainLight.Colour, MainLight.Intensity) = (m_cOriginalLightColor, m_cOriginalLightIntensity);
    }

    /// <summary>Restores the original light and material colours, but not the fog.</summary>
    public void RecoverOriginalState()
    {
        TintMaterials(Colour.White);
        RestoreLight();
        // If areas are still active, this makes the next frame apply their colours again.
        m_cLastBlendColor = unknown;
        // While weather is enabled it keeps its weights, so it carries on from where it was.
        if (globalTODEnable) return;
        foreach (var weather in Living(m_GlobalTODs)) weather.ClearWeatherWeight();
    }

    public void switchTOD(bool enable)
    {
        if (enable)
        {
            if (EngineEffectsInterface.GetQualityLevel() == QualityLevel.High) SetRunning(true);
            // Switching off has put back the original light but left m_cLastBlendColor alone. If
            // the blend is still the same, UpdateTOD would see no change, so the light has to be
            // requested explicitly.
            m_bMainLightNeedUpdate = true;
            return;
        }
        // Fog and light are put back here, while the material colours are left to
        // RecoverOriginalState.
        if (m_bFogInited) BaseFog.Apply();
        RestoreLight();
        SetRunning(false);
    }

    /// <summary>
    /// Enables or disables the whole object, or only this component if the object also has a <see cref="DLSSystem"/>, which is switched separately.
    /// </summary>
    internal void SetRunning(bool isRunning)
    {
        if (Get<DLSSystem>() != null) Enabled = isRunning;
        else Object.SetActive(isRunning);
    }

    public void TODAudioSwitch(bool isPlay)
    {
        foreach (var weather in Living(m_GlobalTODs))
        {
            weather.EffectAudioSwitch(isPlay);
            if (weather.lightningEffect != null) weather.lightningEffect.EffectAudioSwitch(isPlay);
        }
        foreach (var area in Living(m_AreaBindings)) area.EffectAudioSwitch(isPlay);
    }

    void UpdateWetControl(float factor)
    {
        // The exact comparison spares the walk over the materials while the weather is steady.
        if (factor == currentWetFactor) return;
        currentWetFactor = factor;
        foreach (var material in wetObjectMaterialList)
        {
            if (material == null) continue;
            material.Set(wetControl, factor);
            // The shader variant is switched by a threshold while the value itself is passed on
            // unrounded: 0.02 is stored but leaves the keyword off, and 0.04 turns it on.
            material.Keyword("WET", factor > Dry);
        }
    }
}

/// <summary>Fog settings that can be blended.</summary>
struct FogSetting(Colour colour, float density, float start, float end)
{
    public Colour Colour = colour;
    public float Density = density, Start = start, End = end;

    public static FogSetting Present => new(RenderSettings.FogColour, RenderSettings.FogDensity, RenderSettings.FogStart, RenderSettings.FogEnd);
    /// <summary>
    /// Scaling and adding give a true blend if the shares add up to 1: ends of 100 and 300 with
    /// shares of 0.25 and 0.75 give 25 + 225 = 250.
    /// </summary>
    public static FogSetting operator *(FogSetting fog, float share) => new(fog.Colour * share, fog.Density * share, fog.Start * share, fog.End * share);
    public static FogSetting operator +(FogSetting a, FogSetting b) => new(a.Colour + b.Colour, a.Density + b.Density, a.Start + b.Start, a.End + b.End);

    /// <summary>
    /// Leaves the switch RenderSettings.Fog as it is.
    /// </summary>
    public readonly void Apply() => (RenderSettings.FogColour, RenderSettings.FogDensity, RenderSettings.FogStart, RenderSettings.FogEnd) = (Colour, Density, Start, End);
}
