using Engine;

/// <summary>An object that turns transparent while it blocks the view of the player.</summary>
public class AutoTransparent
{
    public static bool m_bNeedUpdate = true, bRunFunction = true;

    public SceneObject? owner;
    public float TargetTransparency, FadeInTimeout, FadeOutTimeout;
    /// <summary>Whether this entry can be released, because the object is opaque again or has been destroyed.</summary>
    public bool isNeedDestroy;

    Renderer? renderer;
    Material[] mats = [], shadermats = [];
    float m_Transparency = 1f;
    /// <summary>Whether the object still blocks the view. Each update resets it, so it has to be set every frame.</summary>
    bool shouldBeTransparent = true;

    public void BeTransparent() => shouldBeTransparent = true;

    /// <summary>Replaces the object's materials with transparent copies.</summary>
    public void Begin(Renderer hiding)
    {
        (owner, renderer) = (hiding.Object, hiding);
        shadermats = hiding.SharedMaterials;
        mats = hiding.OwnMaterials;
        foreach (var mat in mats)
        {
            var name = mat.Shader.Lives(out var shader) ? shader.Name : "";
            var seenThrough = Shader.Find(name == "Legacy Shaders/Diffuse" ? "Diffuse_OccTransparent" : name + "_OccTransparent");
            if (seenThrough != null) mat.Shader = seenThrough;
        }
        EngineEffectsInterface.RegisterMats(owner, shadermats);
    }

    public void Update()
    {
        if (owner == null || renderer == null)
        {
            isNeedDestroy = true;
            return;
        }
        if (!bRunFunction || !m_bNeedUpdate) return;
        renderer.Enabled = EngineEffectsInterface.CanAutoTransparent();
        if (shouldBeTransparent) m_Transparency = MathF.Max(TargetTransparency, m_Transparency - (1f - TargetTransparency) * Clock.Delta / FadeInTimeout);
        else if (m_Transparency >= 1f)
        {
            isNeedDestroy = true;
            return;
        }
        else m_Transparency += (1f - TargetTransparency) * Clock.Delta / FadeOutTimeout;
        foreach (var mat in mats)
        {
            if (mat == null)
            {
                DebugLogger.LogError("AutoTransparent.Update() mats is null! objName=" + owner.Name);
                continue;
            }
            var colour = mat.GetColour(EngineEffectsInterface.ShaderPropertyID_Color);
            mat.Set(EngineEffectsInterface.ShaderPropertyID_Color, colour with { a = m_Transparency });
        }
        shouldBeTransparent = false;
    }

    /// <summary>Restores the original materials and resets this entry for reuse.</summary>
    public void Release()
    {
        if (owner != null && renderer != null)
        {
            renderer.Enabled = true;
            EngineEffectsInterface.UnRegisterMats(owner);
            renderer.SharedMaterials = shadermats;
        }
        foreach (var mat in mats) EngineObject.Destroy(mat);
        Reset();
    }

    public void Reset()
    {
        (owner, renderer, mats, shadermats) = (null, null, [], []);
        (m_Transparency, isNeedDestroy, shouldBeTransparent) = (1f, false, true);
    }
}
