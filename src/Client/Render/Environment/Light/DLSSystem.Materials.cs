using Engine;

namespace AreaTOD;

// Materials that can blend between two lighting scenarios.
public partial class DLSSystem
{
    const string Fading = "LIGHTMAFADING_ON";

    static readonly int firstMap = Shader.PropertyId("_LightMap1"), secondMap = Shader.PropertyId("_LightMap2"), firstSky = Shader.PropertyId("_SkyTex1"),
        secondSky = Shader.PropertyId("_SkyTex2"), speed = Shader.PropertyId("_RotationSpeed"), share = Shader.PropertyId("_LerpWeight");

    /// <summary>The blending shaders, selected by part of the original shader's name. The last one is the default.</summary>
    static readonly (string Part, string Blending)[] shaders =
    [
        ("Cutout/VegetationBend", "Transparent/Cutout/VegetationBend/UnlitBlendingLightmap"), ("Cutout/Diffuse", "Transparent/Cutout/UnlitBlendingLightmap"),
        ("T4MShaders/ShaderModel2/Diffuse/T4M 4 Textures", "T4MShaders/ShaderModel2/Diffuse/T4M 4 Textures/UnlitBlendingLightmap"), ("", "Custom/UnlitBlendingLightmap"),
    ];

    static IEnumerable<(Material Material, MaterialRelatedInfo Info)> Bound =>
        AreaTODManager.m_SceneMaterialDic.Where(static entry => entry.Value.resolvedLightmapIndex >= 0 && entry.Key != null).Select(static entry => (entry.Key, entry.Value));

    /// <summary>Creates copies of materials whose renderers use different lightmaps, because a material can only have one.</summary>
    void ProcessConflictMaterial()
    {
        if (EngineEffectsInterface.GetAreaTODManager() == null) return;
        var copies = new List<(Material, MaterialRelatedInfo)>();
        foreach (var (material, info) in AreaTODManager.m_SceneMaterialDic)
        {
            var own = info.lightmapIndex.Where(index => index < lightMapStride).DefaultIfEmpty(-1).Min();
            info.resolvedLightmapIndex = own;
            foreach (var other in info.lightmapIndex.Where(index => index < lightMapStride && index != own))
            {
                var copy = new Material(material);
                var moved = info.renderWhoReferenceMe.Where(renderer => renderer != null && renderer.LightmapIndex == other).ToList();
                foreach (var renderer in moved) renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, shared => ReferenceEquals(shared, material) ? copy : shared);
                info.renderWhoReferenceMe.RemoveAll(moved.Contains);
                copies.Add((copy, new MaterialRelatedInfo
                {
                    haveMainColor = info.haveMainColor, orignalMainColor = info.orignalMainColor, beAlphaTransparnt = info.beAlphaTransparnt, beInstanced = true,
                    lightmapIndex = [other], resolvedLightmapIndex = other, renderWhoReferenceMe = moved,
                }));
            }
            info.lightmapIndex = [own];
        }
        foreach (var (copy, info) in copies) AreaTODManager.m_SceneMaterialDic.Add(copy, info);
    }

    static void ReplaceShaderToDLSShader()
    {
        foreach (var (material, info) in Bound)
        {
            if (material.Shader == null) continue;
            var name = material.Shader.Name;
            var blending = Shader.Find(Array.Find(shaders, entry => name.Contains(entry.Part)).Blending);
            // If there is no blending shader, the material keeps its current lighting.
            if (blending == null) continue;
            info.orignalShader = material.Shader;
            material.Shader = blending;
            material.Keyword(Fading, false);
        }
    }

    public void UpdateCurrentLightmap()
    {
        Show(currentScenario, firstMap, firstSky);
        if (currentScenario < skyboxTexUVAnimSrc.Length) (skyboxTexUVAnim.x, skyboxTexUVAnim.y) = (skyboxTexUVAnimSrc[currentScenario].x, skyboxTexUVAnimSrc[currentScenario].y);
        if (skyboxMat != null) skyboxMat.Set(speed, skyboxTexUVAnim);
    }

    public void UpdateNextLightmap()
    {
        Show(nextSceneario, secondMap, secondSky);
        if (nextSceneario < skyboxTexUVAnimSrc.Length) (skyboxTexUVAnim.z, skyboxTexUVAnim.w) = (skyboxTexUVAnimSrc[nextSceneario].x, skyboxTexUVAnimSrc[nextSceneario].y);
        if (skyboxMat != null) skyboxMat.Set(speed, skyboxTexUVAnim);
    }

    void Show(int scenario, int map, int sky)
    {
        foreach (var (material, info) in Bound)
            if (info.resolvedLightmapIndex + lightMapStride * scenario is var index && index < lightScenario.Length) material.Set(map, lightScenario[index]);
        if (skyboxMat != null && scenario < skyboxTexSrc.Length) skyboxMat.Set(sky, skyboxTexSrc[scenario]);
    }

    public void UpdateLerpWeight(float lerpWeight)
    {
        foreach (var (material, _) in Bound) material.Set(share, lerpWeight);
        if (skyboxMat != null) skyboxMat.Set(share, lerpWeight);
    }

    public void EnableLightmapFading(bool enable)
    {
        foreach (var (material, _) in Bound) material.Keyword(Fading, enable);
        if (skyboxMat != null) skyboxMat.Keyword(Fading, enable);
    }
}
