/*
 * Keeps the renderers in the widget's object tree in step with the widget's place in its window.
 * The off-screen quad gives the widget a draw call, and at the end of a frame that call's render
 * queue goes to the materials collected on wake, while the panel's sorting order and clip regions
 * go to the renderers. The last values are remembered, so nothing is copied until one changes.
 */
using Engine;
using WidgetKit;

/// <summary>Gives a particle effect a position in the drawing order of a window's widgets.</summary>
public class UIEffectWidget : Widget
{
    const float FarOutside = -10_000f;

    readonly List<Renderer> mRenderers = [];
    readonly List<Material> mMatInstances = [];
    Renderer? mRender;
    int queue = -1, order;
    ClipRegion[] clips = [];

    public override Material? Material => mRender != null ? mRender.OwnMaterial : null;
    public override Texture? Texture => Material.Lives(out var material) ? material.MainTexture : null;

    public override void OnWake()
    {
        base.OnWake();
        mRender = Get<Renderer>();
        Object.GetAllInTree(inactive: true, mRenderers);
        foreach (var renderer in mRenderers) mMatInstances.AddRange(renderer.OwnMaterials);
    }

    /// <summary>Adds a quad outside the screen. A widget that draws nothing has no draw call, and therefore no position in the drawing order.</summary>
    public override void OnFill(List<Vector3> vertices, List<Vector2> uv, List<Colour> colours)
    {
        // The lists may already hold other vertices, so handlers get the quad's start index: after
        // 8 vertices the quad occupies 8 to 11.
        var first = vertices.Count;
        vertices.AddRange([new(FarOutside, 0f, FarOutside), new(FarOutside, 0f, FarOutside - 1f), new(FarOutside - 1f, 0f, FarOutside - 1f), new(FarOutside - 1f, 0f, FarOutside)]);
        uv.AddRange([new(1f, 1f), new(1f, 0f), new(0f, 1f), new(0f, 0f)]);
        colours.AddRange([Colour.White, Colour.White, Colour.White, Colour.White]);
        AfterFill?.Invoke(this, first, vertices, uv, colours);
    }

    public override void OnFrameEnd()
    {
        if (DrawCall is not { } call) return;
        if (queue != call.RenderQueue)
        {
            queue = call.RenderQueue;
            foreach (var material in mMatInstances)
                if (material != null) material.Queue = queue;
        }
        // Arrays are compared by reference, so a new clip array counts as a change even with equal
        // contents. Without a live panel the old values stay.
        if (!Panel.Find(Transform).Lives(out var panel) || order == panel.SortingOrder && clips == panel.EffectClips) return;
        (order, clips) = (panel.SortingOrder, panel.EffectClips);
        foreach (var renderer in mRenderers)
        {
            if (renderer == null) continue;
            renderer.SortingOrder = order;
            if (renderer is ParticleRenderer particles) particles.Clips = clips;
        }
    }

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var material in mMatInstances)
            if (material != null) Destroy(material);
        mMatInstances.Clear();
    }
}
