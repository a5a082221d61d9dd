/*
 * Switches the ground to a shader for wet surfaces and passes changes between wet and dry on to
 * the water areas. OnStart finds the shaders, the animator and the ripple camera, swaps the
 * material's shader and then registers the component. After that, setAnimatorTrigger starts the
 * animation, its clips call SetWet, and OnFrame tells the areas when the state has changed.
 */
using Engine;

/// <summary>The effects of rain on the ground: wet surfaces, ripples and water areas.</summary>
public class TerrainEffectControl : Component
{
    const string Ground = "T4MShaders/ShaderModel2/Diffuse/T4M 4 Textures ColorNormal", BumpGround = "T4MShaders/ShaderModel2/Diffuse/T4M 4 Custom 2 Bump", Wet = " VF";

    static Shader? TerrainColorMapShader, Terrain2BumpShader;

    /// <summary>Whether the ground is wet. Set by its animation.</summary>
    public bool isWet;
    public List<WaterArea?> waterArea = [];
    public Texture? CubeMap;
    Renderer? m_renderer;
    /// <summary>
    /// The state last sent to the water areas. It starts as dry, so the areas hear nothing until
    /// the ground first becomes wet.
    /// </summary>
    bool m_bLastState;

    /// <summary>Whether the quality level allows the effect.</summary>
    public bool m_bEnabled = true;
    Shader? m_OriginalTerrainShader;
    SceneObject? m_RippleCamObj;
    Animator? m_Animator, m_ExtraAnimator;

    static TerrainEffectControl() => GameStatics.EndWithGame(static () => TerrainColorMapShader = Terrain2BumpShader = null);

    public override void OnStart()
    {
        // The shaders are static, so the ground components share them and the lookup is skipped
        // once they are found. If either is missing, the start ends here without registering.
        if (TerrainColorMapShader == null) TerrainColorMapShader = Shader.Find(Ground + Wet);
        if (Terrain2BumpShader == null) Terrain2BumpShader = Shader.Find(BumpGround + Wet);
        if (TerrainColorMapShader == null || Terrain2BumpShader == null) return;
        if (CubeMap == null) CubeMap = ResourceManager.LoadResource("ETAFX_Rainy_EnvLDR", typeof(Texture)) as Texture;
        m_Animator = Get<Animator>();
        // Runs backwards, so the first child with a camera wins if there are several.
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
            if (Transform.Child(i).Object.Get<Camera>() != null) m_RippleCamObj = Transform.Child(i).Object;
        m_renderer = Get<Renderer>();
        if (m_renderer == null)
        {
            Enabled = false;
            return;
        }
        if (RenderSettings.Lightmaps.Length == 0) return;
        Prepare(m_renderer);
        EngineEffectsInterface.RegisterTerrainEffectControl(this);
    }

    void Prepare(Renderer ground)
    {
        if (!ground.SharedMaterial.Lives(out var material) || material.Shader == null) return;
        m_OriginalTerrainShader = material.Shader;
        // Only the two known ground shaders have a wet variant. A material with another shader is
        // left unchanged.
        var wet = m_OriginalTerrainShader.Name switch { Ground => TerrainColorMapShader, BumpGround => Terrain2BumpShader, _ => null };
        if (wet == null) return;
        material.Shader = wet;
        // The cast turns a negative index into a very large number, so one comparison rejects both
        // negative and too high indices.
        if ((uint)ground.LightmapIndex < (uint)RenderSettings.Lightmaps.Length) material.Set("_LightMap", RenderSettings.Lightmaps[ground.LightmapIndex]);
    }

    public override void OnFrame()
    {
        // While the effect is disabled, a change of isWet is not recorded, so it reaches the areas
        // on the first frame after enabling.
        if (!m_bEnabled || isWet == m_bLastState) return;
        m_bLastState = isWet;
        foreach (var area in waterArea)
            if (area != null) area.WetAreaEnable(isWet);
    }

    public void SetWetTerrainEffectEnable(bool enable)
    {
        m_bEnabled = enable;
        foreach (var area in waterArea)
            if (area != null) area.Object.SetActive(enable);
        if (m_RippleCamObj != null) m_RippleCamObj.SetActive(enable);
        if (m_Animator != null) m_Animator.Enabled = enable;
        if (m_ExtraAnimator != null) m_ExtraAnimator.Object.SetActive(enable);
    }

    public void setAnimatorTrigger(bool isReverse)
    {
        // A missing or disabled main animator also holds back the trigger of the extra one.
        if (m_Animator == null || !m_Animator.Enabled) return;
        m_Animator.Trigger(isReverse ? "End" : "Start");
        if (m_ExtraAnimator != null) m_ExtraAnimator.Trigger(isReverse ? "End" : "Start");
    }

    /// <summary>Called by the ground's animation clips, which cannot set fields directly.</summary>
    public void SetWet(int wet) => isWet = wet != 0;

    public void SetExTraAnimator(Animator animator) => m_ExtraAnimator = animator;
}
