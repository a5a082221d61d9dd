using Engine;

/// <summary>The fog, ambient light and sky of a scene.</summary>
public class RenderSettingData
{
    public string name = "";
    public bool fog = true;
    public Colour fogColor = Colour.Grey, ambientLightScene = Colour.White, ambientLightCharacter = Colour.White;
    public FogMode fogMode = FogMode.Linear;
    public float fogDensity = 1f, fogStartDistance = -20f, fogEndDistance = 800f;
    public Material? skybox;
}

/// <summary>Switches between sets of render settings. Set 0 is not applied at the start, because the scene already has its own settings.</summary>
public class RenderSettingSwitch : Component
{
    public enum RenderSettingScn { YaoZuXuanRen = 0, XianZuXuanRen = 1, RenZuXuanRen = 2, XuanJueScene = 3 }

    public List<RenderSettingData> renderSettingDatas = [];
    public int m_currentIndex;
    public string selectedName = "";

    /// <summary>Whether to use the ambient light for scenes. If not, the ambient light for characters is used.</summary>
    public bool isScene;
    int currentIndex, lastIndex;

    public void SetRenderSettingCurIndex(int index) => m_currentIndex = index;

    public override void OnFrame()
    {
        currentIndex = m_currentIndex;
        if ((uint)currentIndex >= (uint)renderSettingDatas.Count)
        {
            selectedName = "";
            return;
        }
        if (currentIndex == lastIndex) return;
        lastIndex = currentIndex;
        var set = renderSettingDatas[currentIndex];
        selectedName = set.name;
        (RenderSettings.Fog, RenderSettings.FogColour, RenderSettings.FogMode, RenderSettings.FogDensity) = (set.fog, set.fogColor, set.fogMode, set.fogDensity);
        (RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.Sky) = (set.fogStartDistance, set.fogEndDistance, set.skybox);
        RenderSettings.Ambient = isScene ? set.ambientLightScene : set.ambientLightCharacter;
    }
}

/// <summary>Shifts the animation of a moving sky in time.</summary>
public class SkyScrollTimeOffset : Component
{
    public float timeOffset;

    public override void OnStart() => Apply();
    public override void OnEnabled() => Apply();

    void Apply()
    {
        if (Get<MeshRenderer>().Lives(out var sky) && sky.OwnMaterial.Lives(out var material)) material.Set("_TimeOffset", Clock.SinceSceneLoad + timeOffset);
    }
}
