/*
 * Places effects in a panel's drawing order by giving their renderers the panel's effect sorting
 * order, render queue and clip regions. OnStart finds the panel if none is set, subscribes to its
 * change event and runs the first update; later updates come from that event or from direct calls.
 * The original orders are stored at an effect's first update and serve as offsets from then on.
 */
using Engine;
using WidgetKit;

/// <summary>Draws effects directly in front of their panel, but behind anything that covers the panel, and clips them to its area.</summary>
public class UIEffect_ZPositionHandler : Component
{
    public class RenderOrderData
    {
        /// <summary>
        /// Both arrays share their indexes: entry i of one belongs to entry i of the other.
        /// </summary>
        public Renderer[] renderer = [];
        public int[] originalSortingOrder = [];
    }

    public List<Transform> AllEffects = [];
    public Panel? panel;
    public bool IsRegisterUIEffect = true;
    readonly Dictionary<Transform, RenderOrderData> m_UIEffectsData = [];

    public override void OnStart()
    {
        if (panel == null) panel = Panel.Find(Transform);
        if (panel == null) return;
        panel.TeXiaoChangedEvent += UpdateAllEffect;
        UpdateAllEffect();
        if (!IsRegisterUIEffect) return;
        foreach (var effect in AllEffects)
            if (effect != null) EngineEffectsInterface.RegisterUIEffectObject(effect.Object);
    }

    public override void OnDestroyed()
    {
        if (panel != null) panel.TeXiaoChangedEvent -= UpdateAllEffect;
        foreach (var effect in AllEffects)
            if (effect != null) EngineEffectsInterface.UnRegisterUIEffectObject(effect.Object);
        m_UIEffectsData.Clear();
    }

    public void UpdateAllEffect()
    {
        foreach (var effect in AllEffects) UpdateEffectZValue(effect);
    }

    public void UpdateEffectZValue(Transform? effect)
    {
        if (effect == null || panel == null) return;
        // The orders must be read before the first overwrite, or the offsets would add up. With an
        // original order of 2, panel orders 100 and then 200 give 102 and then 202, not 302.
        if (!m_UIEffectsData.TryGetValue(effect, out var data)) m_UIEffectsData.Add(effect, data = StoreSortingOrders(effect));
        for (var i = 0; i < data.renderer.Length; i++)
        {
            if (!data.renderer[i].Lives(out var renderer)) continue;
            renderer.SortingOrder = panel.panelEffectSortingOrder + data.originalSortingOrder[i];
            if (renderer is ParticleRenderer particles) particles.Clips = panel.EffectClips;
            foreach (var material in renderer.OwnMaterials)
                if (material != null) material.Queue = panel.panelEffectRenderQueue;
        }
    }

    /// <summary>
    /// Returns the original sorting orders of an effect's renderers. They are also stored in its <see cref="EffectControl"/>, which can restore them.
    /// </summary>
    static RenderOrderData StoreSortingOrders(Transform effect)
    {
        ListPool.Instance.Get(out List<Renderer> found, 20);
        effect.Object.GetAllInTree(inactive: true, found);
        // The arrays are copies, because the found list goes back to the pool below.
        var data = new RenderOrderData { renderer = [.. found], originalSortingOrder = [.. found.Select(static renderer => renderer.SortingOrder)] };
        // A control that already holds orders keeps them.
        if (effect.Object.GetInTree<EffectControl>(true).Lives(out var control) && control.UIEffectRendererDic is null or { Count: 0 })
            control.UIEffectRendererDic = found.ToDictionary(static renderer => renderer, static renderer => renderer.SortingOrder);
        ListPool.Instance.Remove(found);
        return data;
    }
}
