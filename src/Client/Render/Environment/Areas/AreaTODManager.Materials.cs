using Engine;

namespace AreaTOD;

// The materials of the scene, which take its tint.
public partial class AreaTODManager
{
    const int Lightmaps = 200;
    const string Untouched = "NoTOD", RainyGround = "DynamicRainyTerrain";

    static readonly string[] tinted = ["Default", "Water", "Terrain", "Ground"], wetShaders = ["Custom Bump Specular VF", "T4M 4 Custom 2 Bump VF"];

    public static readonly Dictionary<Material, MaterialRelatedInfo> m_SceneMaterialDic = [];
    public static readonly List<Material> wetObjectMaterialList = [];
    int[] eliLayerArray = [];

    static AreaTODManager() => GameStatics.EndWithGame(static () =>
    {
        m_SceneMaterialDic.Clear();
        wetObjectMaterialList.Clear();
        m_bNeedUpdateCalculate = m_bNeedUpdateApply = true;
    });

    void CollectMaterials()
    {
        m_SceneMaterialDic.Clear();
        wetObjectMaterialList.Clear();
        eliLayerArray = Array.ConvertAll(tinted, static name => Layers.Number(name));
        foreach (var renderer in SceneObject.FindAll<Renderer>()) RegisterSceneObject(renderer.Object, null);
    }

    /// <param name="obj">Its materials join those of the scene.</param>
    /// <param name="mats">What its materials were copied from, place by place: copies share what is known of them.</param>
    public bool RegisterSceneObject(SceneObject obj, Material[]? mats)
    {
        if (obj.Name == RainyGround || obj.Tag == Untouched || !eliLayerArray.Contains(obj.Layer) || obj.Get<Particles>() != null || !obj.Get<Renderer>().Lives(out var renderer))
            return false;
        var isRay = GodRayRoot != null && (obj == GodRayRoot || obj.Transform.IsBelow(GodRayRoot.Transform));
        var materials = renderer.SharedMaterials;
        for (var i = 0; i < materials.Length; i++)
        {
            var material = materials[i];
            if (material == null) continue;
            if (mats != null && !m_SceneMaterialDic.ContainsKey(material))
            {
                if (i < mats.Length && mats[i] != null && m_SceneMaterialDic.TryGetValue(mats[i], out var origin)) m_SceneMaterialDic.Add(material, origin);
                continue;
            }
            if (!m_SceneMaterialDic.TryGetValue(material, out var info)) m_SceneMaterialDic.Add(material, info = Describe(material, isRay));
            if ((uint)renderer.LightmapIndex < Lightmaps)
            {
                info.lightmapIndex.Add(renderer.LightmapIndex);
                info.renderWhoReferenceMe.Add(renderer);
            }
            if (material.Shader != null && Array.Exists(wetShaders, material.Shader.Name.Contains) && !wetObjectMaterialList.Contains(material))
                wetObjectMaterialList.Add(material);
        }
        return true;
    }

    static MaterialRelatedInfo Describe(Material material, bool isRay)
    {
        var hasColour = material.Has("_Color");
        return new MaterialRelatedInfo { haveMainColor = hasColour, orignalMainColor = hasColour ? material.Colour : Colour.White, beAlphaTransparnt = isRay };
    }

    public void UnRegisterSceneObject(SceneObject obj)
    {
        if (!obj.Get<Renderer>().Lives(out var renderer)) return;
        foreach (var material in renderer.SharedMaterials)
            if (material != null) m_SceneMaterialDic.Remove(material);
    }

    static void TintMaterials(Colour tint)
    {
        foreach (var (material, info) in m_SceneMaterialDic)
        {
            if (!info.haveMainColor || material == null) continue;
            var colour = info.orignalMainColor * tint;
            // Whatever fades at the moment keeps doing so.
            if (!info.beAlphaTransparnt) colour.a = material.Colour.a;
            material.Colour = colour;
        }
    }

    /// <summary>Models stay in memory for the next scene: their materials get back what they had. Only copies of this scene go.</summary>
    public override void OnDestroyed()
    {
        TintMaterials(Colour.White);
        UpdateWetControl(0f);
        foreach (var (material, info) in m_SceneMaterialDic)
        {
            if (material == null) continue;
            if (info.beInstanced) Destroy(material);
            else if (info.orignalShader != null) material.Shader = info.orignalShader;
        }
        m_SceneMaterialDic.Clear();
        wetObjectMaterialList.Clear();
    }
}
