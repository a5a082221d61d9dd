using Engine;

/// <summary>A copy of a material that effects may change, with its original colour and shader.</summary>
public sealed class MaterialProerptyHolder(Material material) : IEquatable<MaterialProerptyHolder>
{
    public Colour orginalColor = material.Colour;
    public Shader? orginalShader = material.Shader;
    public Material material = material;

    public bool Equals(MaterialProerptyHolder? other) => other is not null && ReferenceEquals(material, other.material);
    public override bool Equals(object? other) => Equals(other as MaterialProerptyHolder);
    public override int GetHashCode() => material.GetHashCode();
}

/// <summary>A renderer that belongs to an effect attached to a model.</summary>
public sealed class ParticleSystemProerptyHolder : IEquatable<ParticleSystemProerptyHolder>
{
    /// <summary>Unused instances. They are pooled, because effects come and go all the time in a fight.</summary>
    static readonly Stack<ParticleSystemProerptyHolder> free = [];
    static readonly int tint = EngineEffectsInterface.ShaderPropertyID_TintColor, colour = EngineEffectsInterface.ShaderPropertyID_Color;

    /// <summary>Whether the effect stays visible regardless of the quality level and the player's settings.</summary>
    public bool noDisable;
    /// <summary>The particles, or null if the effect is a mesh.</summary>
    public Particles? ps;
    public Renderer renderer = null!;
    public Colour orgianlColor;
    public float alphaFactor;

    /// <summary>The renderer's shared materials, or null if it has no materials of its own yet.</summary>
    Material[]? sharedmats;
    bool isHidden;

    public static ParticleSystemProerptyHolder Of(Renderer renderer, bool noDisable)
    {
        if (!free.TryPop(out var holder)) holder = new ParticleSystemProerptyHolder();
        (holder.renderer, holder.noDisable, holder.alphaFactor, holder.isHidden, holder.sharedmats) = (renderer, noDisable, 1f, false, null);
        holder.ps = renderer is ParticleRenderer ? renderer.Get<Particles>() : null;
        holder.orgianlColor = renderer.SharedMaterial is { IsNone: false } look && look.Has(tint) ? look.GetColour(tint) : Colour.White;
        return holder;
    }

    public void ReturnToPool()
    {
        (renderer, ps, sharedmats) = (null!, null, null);
        free.Push(this);
    }

    /// <summary>Sets the opacity. The effect only gets a material of its own when the opacity first changes.</summary>
    public void SetAlpha(float alpha)
    {
        alphaFactor = alpha;
        if (renderer == null || sharedmats is null && alpha >= 1f || renderer.SharedMaterial is not { IsNone: false } look) return;
        var id = renderer is not ParticleRenderer && look.Has(colour) ? colour : tint;
        if (!look.Has(id)) return;
        sharedmats ??= renderer.SharedMaterials;
        var own = renderer.OwnMaterial!;
        own.Set(id, own.GetColour(id) with { a = id == tint ? orgianlColor.a * alpha : alpha });
    }

    /// <summary>Shows or hides the effect. Does nothing if the state is unchanged, so finished effects are not played again.</summary>
    public void Show(bool show)
    {
        if (noDisable || renderer == null || isHidden != show) return;
        isHidden = !show;
        if (ps == null) renderer.Enabled = show;
        else if (show) ps.Play();
        else Silence();
    }

    public void Silence()
    {
        if (ps == null) return;
        ps.Stop();
        ps.Clear();
    }

    /// <summary>Restores the original materials and visibility, because the effect may be reused on another model.</summary>
    public void Restore()
    {
        alphaFactor = 1f;
        if (renderer == null) return;
        if (isHidden && ps == null) (renderer.Enabled, isHidden) = (true, false);
        if (sharedmats is null) return;
        foreach (var own in renderer.SharedMaterials) EngineObject.Destroy(own);
        renderer.SharedMaterials = sharedmats;
        sharedmats = null;
    }

    public bool Equals(ParticleSystemProerptyHolder? other) => other is not null && ReferenceEquals(renderer, other.renderer);
    public override bool Equals(object? other) => Equals(other as ParticleSystemProerptyHolder);
    public override int GetHashCode() => renderer.GetHashCode();
}

/// <summary>Gives a renderer its own copies of its materials so that effects do not change other models, and creates its shadow.</summary>
public class MaterialInstanceHolder : Component
{
    public const string ShadowName = "FakeShadowObj";

    Renderer? renderComponent;
    Material[] sharedmats = [];
    public Material[] mats = [];
    public Material[]? shadowmats;
    public SceneObject? shadowObject;

    /// <summary>The renderer. The first access copies its materials.</summary>
    public Renderer? RenderComponent
    {
        get
        {
            if (renderComponent == null && Get<Renderer>().Lives(out var found))
            {
                (renderComponent, sharedmats) = (found, found.SharedMaterials);
                mats = found.OwnMaterials;
            }
            return renderComponent;
        }
    }

    /// <summary>Creates the shadow. It is a second material if the renderer has only one. Otherwise it needs a renderer of its own.</summary>
    public void GenFakeShadow(Material shadow)
    {
        if (mats.Length == 0 || RenderComponent is not { IsNone: false } renderer) return;
        if (mats.Length == 1) shadowmats ??= [mats[0], shadow];
        else if (shadowObject == null) shadowObject = Double(renderer, shadow);
    }

    SceneObject Double(Renderer renderer, Material shadow)
    {
        var o = new SceneObject(ShadowName) { Layer = Object.Layer };
        o.Transform.SetParent(Transform, false);
        Renderer twin = renderer is SkinnedRenderer body ? Double(body, o.Add<SkinnedRenderer>()) : Double((MeshRenderer)renderer, o.Add<MeshRenderer>());
        twin.SharedMaterials = [.. Enumerable.Repeat(shadow, mats.Length)];
        twin.CastsShadow = false;
        return o;
    }

    static SkinnedRenderer Double(SkinnedRenderer body, SkinnedRenderer twin)
    {
        (twin.Mesh, twin.Bones, twin.RootBone) = (body.Mesh, body.Bones, body.RootBone);
        return twin;
    }

    static MeshRenderer Double(MeshRenderer thing, MeshRenderer twin)
    {
        twin.Mesh = thing.Mesh;
        return twin;
    }

    public void ToggleFakeShadow(bool show)
    {
        if (shadowObject.Lives(out var twin)) twin.Get<Renderer>()!.Enabled = show;
        else if (shadowmats is not null && RenderComponent is { IsNone: false } renderer) renderer.OwnMaterials = show ? shadowmats : mats;
    }

    public void CleanFakeShadow()
    {
        shadowmats = null;
        DestroyNow(shadowObject);
        shadowObject = null;
    }

    public void ResetForReuse() { }

    /// <summary>
    /// Gives the renderer its shared materials back. The controller calls this too, because <see cref="OnDestroyed"/> is not called for components
    /// that were never active.
    /// </summary>
    public void Restore()
    {
        CleanFakeShadow();
        foreach (var own in mats) Destroy(own);
        mats = [];
        if (renderComponent != null) renderComponent.SharedMaterials = sharedmats;
        renderComponent = null;
    }

    public override void OnDestroyed() => Restore();
}
