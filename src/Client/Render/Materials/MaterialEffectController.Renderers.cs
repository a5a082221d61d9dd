/*
 * Sorts the renderers below a model or an attached object into effects and skins, kept in
 * per-category lists that fades, shadows and quality changes walk later. Register collects the
 * tree, RegisterEffect records particles and tagged meshes, and RegisterSkin gives a mesh its own
 * materials. Detaching undoes this through the two Release methods. Both directions take the list
 * index from GetRenderCategory, so an object must yield the same category when detached as when
 * attached, or its entries are not found.
 */
using Engine;

// The renderers of the model and of the effects attached to it.
public partial class MaterialEffectController
{
    const string EffectTag = "Effect", LastingEffectTag = "EffectNoDisable", SimpleShadowName = "SimpleShadowPanelObject";
    const int DefaultRenderers = 20;

    public void NotifyGameObjectAttached(SceneObject attached)
    {
        // Remove objects that were destroyed without being detached.
        MaterialInstanceHolders.RemoveAll(static holder => holder == null);
        foreach (var effects in MaterialHolderParticle) effects.RemoveAll(static effect => effect.renderer == null);
        // New effects start out as shown, so this hides them if the current settings do not allow
        // them.
        if (Register(attached, inactive: true, isAttached: true)) SetQualityLevel(EngineEffectsInterface.GetQualityLevel());
    }

    public void NotifyGameObjectDetached(SceneObject detached)
    {
        if (!FindCategory(detached, out var category)) return;
        ListPool.Instance.Get<Renderer>(out List<Renderer> renderers, DefaultRenderers);
        detached.GetAllInTree(true, renderers);
        foreach (var renderer in renderers)
        {
            if (renderer == null) continue;
            if (renderer.Get<MaterialInstanceHolder>().Lives(out var holder)) Release(holder, category);
            if (IsEffect(renderer)) Release(renderer, category);
        }
        ListPool.Instance.Remove(renderers);
    }

    void Release(MaterialInstanceHolder holder, int category)
    {
        // Must come before CleanFakeShadow. It puts the plain materials back on a renderer that
        // has the shadow as second material, and it can't do so once shadowmats is null.
        holder.ToggleFakeShadow(false);
        holder.CleanFakeShadow();
        MaterialInstanceHolders.Remove(holder);
        var known = MaterialHolder[category];
        for (var i = known.Count - 1; i >= 0; i--)
            if (Array.IndexOf(holder.mats, known[i].material) >= 0) known.RemoveAt(i);
    }

    void Release(Renderer renderer, int category)
    {
        var at = FindEffect(renderer, category);
        if (at < 0) return;
        var effect = MaterialHolderParticle[category][at];
        MaterialHolderParticle[category].RemoveAt(at);
        // Restore needs the renderer and the shared materials, which ReturnToPool clears.
        // Afterwards Of may hand out the same instance again, so keep no reference to it.
        effect.Restore();
        effect.ReturnToPool();
    }

    /// <summary>
    /// Returns the index of a renderer among the effects in its category, or -1. Uses a loop instead of a lambda expression to avoid allocations,
    /// because buffs come and go all the time in a fight.
    /// </summary>
    int FindEffect(Renderer renderer, int category)
    {
        var effects = MaterialHolderParticle[category];
        for (var i = 0; i < effects.Count; i++)
            if (ReferenceEquals(effects[i].renderer, renderer)) return i;
        return -1;
    }

    /// <summary>Registers the renderers below an object. Returns false if its category is invalid.</summary>
    bool Register(SceneObject root, bool inactive, bool isAttached)
    {
        if (!FindCategory(root, out var category)) return false;
        ListPool.Instance.Get<Renderer>(out List<Renderer> renderers, DefaultRenderers);
        root.GetAllInTree(inactive, renderers);
        foreach (var renderer in renderers)
        {
            // Shadow objects hang below the model too. Registered as skins, they would get
            // material copies and shadows of their own.
            if (renderer == null || renderer.Name is MaterialInstanceHolder.ShadowName or SimpleShadowName) continue;
            if (IsEffect(renderer)) RegisterEffect(renderer, category);
            else if (renderer is MeshRenderer or SkinnedRenderer) RegisterSkin(renderer, category, isAttached);
        }
        ListPool.Instance.Remove(renderers);
        return true;
    }

    bool FindCategory(SceneObject root, out int category)
    {
        category = GetRenderCategory(root);
        if (IsCategory(category)) return true;
        DebugLogger.LogError("incorrect category");
        return false;
    }

    /// <summary>
    /// The casts test both bounds at once, because a negative number becomes a huge one. With two
    /// categories, 0 and 1 pass, while 2 and -1 (4294967295) fail.
    /// </summary>
    bool IsCategory(int category) => (uint)category < (uint)MaterailCateroryNum;
    static bool IsEffect(Renderer renderer) => renderer is ParticleRenderer || renderer.Object.Tag is EffectTag or LastingEffectTag;

    void RegisterEffect(Renderer renderer, int category)
    {
        if (renderer is not (ParticleRenderer or MeshRenderer or SkinnedRenderer) || FindEffect(renderer, category) >= 0)
            return;
        MaterialHolderParticle[category].Add(ParticleSystemProerptyHolder.Of(renderer, renderer.Object.Tag == LastingEffectTag));
    }

    void RegisterSkin(Renderer renderer, int category, bool isAttached)
    {
        var holder = renderer.Get<MaterialInstanceHolder>().Lives(out var present) ? present : renderer.Object.Add<MaterialInstanceHolder>();
        // The first access to RenderComponent copies the materials, so it must happen before mats
        // is read below.
        if (MaterialInstanceHolders.Contains(holder) || holder.RenderComponent == null) return;
        MaterialInstanceHolders.Add(holder);
        foreach (var material in holder.mats)
        {
            if (material.Shader is not { IsNone: false } shader || !shader.Name.Contains("Custom/ShaderForNPC") && !shader.Name.Contains("Custom/ShaderForPlayer")) continue;
            // Records the current colour and shader, which ResetToPool puts back, so it must be
            // created before Gild gets the material.
            var known = new MaterialProerptyHolder(material);
            MaterialHolder[category].Add(known);
            Fill(material, EngineEffectsInterface.ShaderPropertyID_DissolveSrc, dissolveMap);
            Fill(material, EngineEffectsInterface.ShaderPropertyID_IceTex, iceMap);
            Fill(material, EngineEffectsInterface.ShaderPropertyID_MaskTex2, ClothMaskDefaultMap);
            if (isAttached && isGoldMaterialEffectOn) Gild(material);
        }
        // EnableFakeShadow returns early while the shadow is on, so a renderer attached in that
        // time gets its shadow here.
        if (isAttached && bShadowEnabled && FakeShadowMaterialInstance.Lives(out var shadow)) holder.GenFakeShadow(shadow);
        CastShadow(holder, bShadowEnabled);
    }

    static void Fill(Material material, int id, Texture? usual)
    {
        // Fills only an empty slot, so a map that the model brings along is kept.
        if (usual != null && material.Has(id) && material.GetTexture(id) == null) material.Set(id, usual);
    }
}
