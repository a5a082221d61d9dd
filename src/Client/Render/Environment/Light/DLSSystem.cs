using Engine;

namespace AreaTOD;

/// <summary>
/// Cycles through several prebuilt lighting scenarios of a scene, such as times of day, and fades between them. Each has its own lightmaps, sky, fog
/// and sun. If the object also has an <see cref="AreaTODManager"/>, this component must come first.
/// </summary>
public partial class DLSSystem : Component
{
    const string Sun = "mainlight";

    // The settings of each scenario.
    public int groupSum;
    public Texture[] lightScenario = [], skyboxTexSrc = [];
    public Colour[] fogColorSrc = [], ambientLightSrc = [], mainLightColorSrc = [];
    public float[] fogDensitySrc = [], mainLightIntensitySrc = [];
    public Vector2[] fogLinearFogStartEndSrc = [], skyboxTexUVAnimSrc = [];
    public Vector3[] mainLightDirSrc = [];

    public SceneObject? skyboxObj;
    public float timeInterval = 10f, timeFade = 5f;
    public int lightMapStride, currentScenario, nextSceneario;
    public float currentFadingProcess;
    float timeNeedToFade = 1f, timeNextSwitch;
    bool inFadingProcess, notifyed, m_bDlsDisable, m_bRenderSettingSaved;
    Material? skyboxMat;
    Vector4 skyboxTexUVAnim;
    Scenario current, next;
    Light? mainLight;
    AreaTODManager? areaTODManager;
    FogSetting originalFog;
    Colour originalGroundLight, m_cOriginalAmbientLightColor = Colour.White, m_cOriginalMainLightColor = Colour.White;
    float m_fOriginalMainLightIntensity;
    Quaternion m_qOriginalMainLightRotation = Quaternion.Identity;

    /// <summary>The settings of a scenario, except for its textures.</summary>
    struct Scenario
    {
        public FogSetting Fog;
        public Colour Ambient, Sun;
        public float Intensity;
        public Quaternion Direction;
    }

    public override void OnWake()
    {
        int[] lengths = [fogDensitySrc.Length, fogLinearFogStartEndSrc.Length, ambientLightSrc.Length, mainLightColorSrc.Length,
            mainLightIntensitySrc.Length, mainLightDirSrc.Length];
        if (!Array.Exists(lengths, length => length != fogColorSrc.Length) && fogColorSrc.Length >= Math.Max(1, groupSum)) return;
        DebugLogger.LogError($"Disabled the light cycle of {Name}: its lists must all have the same length, with at least one entry for each scenario.");
        (Enabled, m_bDlsDisable) = (false, true);
    }

    public override void OnStart()
    {
        EngineEffectsInterface.RegisterFinishedCollectingSceneMaterialListener(NotifyFinishedCollectingSceneMaterial);
        EngineEffectsInterface.RegisterDLSSystem(this);
    }

    public override void OnDestroyed() => EngineEffectsInterface.UnRegisterFinishedCollectingSceneMaterialListener(NotifyFinishedCollectingSceneMaterial);

    public void NotifyFinishedCollectingSceneMaterial()
    {
        if (notifyed || m_bDlsDisable) return;
        mainLight = SceneObject.Find(Sun).Lives(out var sun) ? sun.Get<Light>() : null;
        SaveRenderSettings();
        if (groupSum >= 2)
        {
            notifyed = true;
            lightMapStride = lightScenario.Length / groupSum;
            skyboxMat = skyboxObj != null && skyboxObj.Get<Renderer>().Lives(out var sky) ? sky.SharedMaterial : null;
            timeNextSwitch = Clock.Now + timeInterval;
            ProcessConflictMaterial();
            ReplaceShaderToDLSShader();
            UpdateCurrentLightmap();
        }
        areaTODManager = Get<AreaTODManager>();
        UpdateCurrentRenderSettingAndMainlight();
        RefreshRenderSettingAndMainLight();
        if (areaTODManager != null) (areaTODManager.FogInited, areaTODManager.m_bMainLightInited) = (true, true);
    }

    void SaveRenderSettings()
    {
        if (m_bRenderSettingSaved) return;
        (originalFog, m_cOriginalAmbientLightColor, originalGroundLight, m_bRenderSettingSaved) = (FogSetting.Present, RenderSettings.Ambient, RenderSettings.AmbientGround, true);
        if (mainLight != null)
            (m_cOriginalMainLightColor, m_fOriginalMainLightIntensity, m_qOriginalMainLightRotation) = (mainLight.Colour, mainLight.Intensity, mainLight.Transform.Rotation);
    }

    /// <summary>Sets the ambient light. The light reflected by the ground changes in proportion.</summary>
    void SetAmbient(Colour sky)
    {
        RenderSettings.Ambient = sky;
        RenderSettings.AmbientGround = originalGroundLight * (Brightness(sky) / MathF.Max(Brightness(m_cOriginalAmbientLightColor), 0.01f));

        static float Brightness(Colour colour) => colour.r + colour.g + colour.b;
    }

    Scenario Read(int index) => new()
    {
        Fog = new FogSetting(fogColorSrc[index], fogDensitySrc[index], fogLinearFogStartEndSrc[index].x, fogLinearFogStartEndSrc[index].y),
        Ambient = ambientLightSrc[index], Sun = mainLightColorSrc[index], Intensity = mainLightIntensitySrc[index], Direction = Quaternion.FromEuler(mainLightDirSrc[index]),
    };

    public void UpdateCurrentRenderSettingAndMainlight() => current = Read(currentScenario);
    public void UpdateNextRenderSettingAndMainlight() => next = Read(nextSceneario);

    public void RefreshRenderSettingAndMainLight()
    {
        float p = inFadingProcess ? currentFadingProcess : 0f, left = 1f - p;
        if (areaTODManager != null)
        {
            areaTODManager.BaseFog = current.Fog * left + next.Fog * p;
            areaTODManager.m_cOriginalLightColor = current.Sun * left + next.Sun * p;
            areaTODManager.m_cOriginalLightIntensity = current.Intensity * left + next.Intensity * p;
            areaTODManager.m_bMainLightNeedUpdate = true;
        }
        SetAmbient(current.Ambient * left + next.Ambient * p);
        if (mainLight != null) mainLight.Transform.Rotation = p > 0f ? Quaternion.Lerp(current.Direction, next.Direction, p) : current.Direction;
    }

    public void FadeToNextScenario(float fadeTime)
    {
        if (lightScenario.Length <= 1) return;
        nextSceneario = (currentScenario + 1) % groupSum;
        UpdateNextLightmap();
        EnableLightmapFading(true);
        BeginFade(fadeTime);
    }

    /// <summary>Fades the fog, the ambient light and the sun to another scenario. The lightmaps only change at the end.</summary>
    public void FadeToScenario(int index, float fadeTime)
    {
        if ((uint)index >= (uint)groupSum) return;
        nextSceneario = index;
        UpdateNextLightmap();
        BeginFade(fadeTime);
    }

    void BeginFade(float seconds)
    {
        UpdateLerpWeight(0f);
        UpdateNextRenderSettingAndMainlight();
        // With a duration of 0, the fade is completed in the next frame.
        (timeNeedToFade, currentFadingProcess, inFadingProcess) = (seconds, seconds > 0f ? 0f : 1f, true);
    }

    /// <summary>Returns to the first scenario, which is used at quality levels without a light cycle.</summary>
    public void ShowFirstScenario()
    {
        if (notifyed && (currentScenario != 0 || inFadingProcess)) FinishFade(0);
    }

    void FinishFade(int scenario)
    {
        (inFadingProcess, currentScenario) = (false, scenario);
        UpdateCurrentLightmap();
        EnableLightmapFading(false);
        UpdateCurrentRenderSettingAndMainlight();
        RefreshRenderSettingAndMainLight();
    }

    public override void OnFrame()
    {
        if (groupSum < 2 || !notifyed) return;
        if (inFadingProcess && currentFadingProcess < 1f)
        {
            currentFadingProcess = MathF.Min(currentFadingProcess + Clock.Delta / timeNeedToFade, 1f);
            UpdateLerpWeight(currentFadingProcess);
            RefreshRenderSettingAndMainLight();
        }
        if (inFadingProcess && currentFadingProcess >= 1f) FinishFade(nextSceneario);
        if (Clock.Now <= timeNextSwitch) return;
        timeNextSwitch = Clock.Now + timeInterval;
        FadeToNextScenario(timeFade);
    }

    public void switchDLS(bool enable)
    {
        if (enable)
        {
            if (EngineEffectsInterface.GetQualityLevel() != QualityLevel.High || m_bDlsDisable) return;
            SetRunning(true);
            if (m_bRenderSettingSaved) RefreshRenderSettingAndMainLight();
            return;
        }
        if (m_bRenderSettingSaved)
        {
            originalFog.Apply();
            (RenderSettings.Ambient, RenderSettings.AmbientGround) = (m_cOriginalAmbientLightColor, originalGroundLight);
            if (mainLight != null)
                (mainLight.Colour, mainLight.Intensity, mainLight.Transform.Rotation) = (m_cOriginalMainLightColor, m_fOriginalMainLightIntensity, m_qOriginalMainLightRotation);
        }
        SetRunning(false);
    }

    /// <summary>
    /// Enables or disables the whole object, or only this component if the object also has an <see cref="AreaTODManager"/>, which is switched
    /// separately.
    /// </summary>
    internal void SetRunning(bool isRunning)
    {
        if (Get<AreaTODManager>() != null) Enabled = isRunning && !m_bDlsDisable;
        else Object.SetActive(isRunning);
    }
}
