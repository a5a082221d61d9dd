/*
 * Keeps the original colour of the materials in the scene and writes tinted colours derived from
 * it. CollectMaterials empties the static collections and passes the renderers it finds to
 * RegisterSceneObject; objects that appear later use the same method, and UnRegisterSceneObject
 * drops them again. TintMaterials runs over the resulting dictionary whenever a new blend colour
 * is applied. OnDestroyed undoes tint and wetness before it clears the collections, which outlive
 * a single manager because they are static.
 */
using Engine;

namespace AreaTOD;

// The materials of the scene, which are tinted by areas and weather.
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
        // Must be filled before the loop, because RegisterSceneObject rejects an object whose
        // layer is not in this array. While it is empty, every registration returns false.
        eliLayerArray = Array.ConvertAll(tinted, static name => Layers.Number(name));
        foreach (var renderer in SceneObject.FindAll<Renderer>()) RegisterSceneObject(renderer.Object, null);
    }

    /// <param name="obj">The object whose materials are added.</param>
    /// <param name="mats">
    /// The originals of the object's materials in the same order, if its materials are copies. A copy shares the information about its original.
    /// </param>
    public bool RegisterSceneObject(SceneObject obj, Material[]? mats)
    {
        if (obj.Name == RainyGround || obj.Tag == Untouched || !eliLayerArray.Contains(obj.Layer) || obj.Get<Particles>() != null || !obj.Get<Renderer>().Lives(out var renderer))
            return false;
        // Materials at or below GodRayRoot take their alpha from the tint, while others keep their
        // current alpha.
        var isRay = GodRayRoot != null && (obj == GodRayRoot || obj.Transform.IsBelow(GodRayRoot.Transform));
        var materials = renderer.SharedMaterials;
        for (var i = 0; i < materials.Length; i++)
        {
            var material = materials[i];
            if (material == null) continue;
            // A copy is matched to its original by position, so the copy at index 1 looks up
            // mats[1]. It gets the same info object, and so its tint starts from the original's
            // colour and not from a colour that was already tinted when the copy was made.
            if (mats != null && !m_SceneMaterialDic.ContainsKey(material))
            {
                if (i < mats.Length && mats[i] != null && m_SceneMaterialDic.TryGetValue(mats[i], out var origin)) m_SceneMaterialDic.Add(material, origin);
                continue;
            }
            if (!m_SceneMaterialDic.TryGetValue(material, out var info)) m_SceneMaterialDic.Add(material, info = Describe(material, isRay));
            // The cast turns a negative index into a huge number, so one comparison rejects both
            // -1 and 200.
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

    /// <summary>
    /// Takes the current colour as the original, so it has to run before the material is first
    /// tinted. RegisterSceneObject ensures one call per material by looking in the dictionary
    /// first.
    /// </summary>
    static MaterialRelatedInfo Describe(Material material, bool isRay)
    {
        var hasColour = material.Has("_Color");
        return new MaterialRelatedInfo { haveMainColor = hasColour, orignalMainColor = hasColour ? material.Colour : Colour.White, beAlphaTransparnt = isRay };
    }

    /// <summary>
    /// Looks up the materials that the renderer holds now. Copies must therefore be unregistered
    /// before the renderer gets its originals back, or the originals' entries would be removed
    /// instead.
    /// </summary>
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
            // Starting from the stored original keeps tints from piling up: red 0.8 under a tint
            // of 0.5 becomes 0.4, and a white tint later brings back 0.8.
            var colour = info.orignalMainColor * tint;
            // Keep the current alpha, because the material may be fading.
            if (!info.beAlphaTransparnt) colour.a = material.Colour.a;
            material.Colour = colour;
        }
    }

    /// <summary>
    /// Restores the original materials, because models stay in memory for the next scene. Only copies that were made for this scene are destroyed.
    /// </summary>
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
