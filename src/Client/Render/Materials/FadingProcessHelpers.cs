using Engine;

/// <summary>
/// Moves a shader property to its target in a given time. Each frame covers its share of the way that is left: so the value goes in a
/// straight line at any frame rate, also from where somebody else put it meanwhile.
/// </summary>
public abstract class FadingProcessHelper(int propertyId, float duration, float start, FadingProcessHelper.DelegateCallbackFadingDone? done)
{
    /// <summary>Called for each material once the target is reached.</summary>
    public delegate void DelegateCallbackFadingDone(int category, MaterialProerptyHolder material);

    public int ShaderPropertyID = propertyId;
    /// <summary>From 0 to 1.</summary>
    public float fadingProcess = start;
    public float fadingDuration = duration;
    public DelegateCallbackFadingDone? callBackFadingDone = done;

    public virtual void UpdateProcess() => fadingProcess = MathF.Min(fadingProcess + Clock.Delta / fadingDuration, 1f);
    public abstract void UpdateProperty(MaterialProerptyHolder holder);
    public virtual void UpdateParticleSystemProperty(ParticleSystemProerptyHolder effect) { }

    public bool IsFadingComplete() => fadingProcess >= 1f || fadingDuration <= 0f;

    /// <summary>How much of the way that is left belongs to this frame. The end is reached even while time stands still.</summary>
    protected float GetTargetWeight() => IsFadingComplete() ? 1f : MathF.Min(Clock.Delta / fadingDuration / (1f - fadingProcess), 1f);
}

public class AlphaFadingHelper(float target, int propertyId, float duration, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public float targetValue = target;

    bool IsGlow => ShaderPropertyID == EngineEffectsInterface.ShaderPropertyID_RimColor;

    public override void UpdateProperty(MaterialProerptyHolder holder)
    {
        if (!holder.material.Has(ShaderPropertyID)) return;
        var colour = holder.material.GetColour(ShaderPropertyID);
        colour.a = Maths.Lerp(colour.a, targetValue, GetTargetWeight());
        holder.material.Set(ShaderPropertyID, colour);
        // A full glow says nothing about the body: one of gold stays so.
        if (!IsGlow && IsFadingComplete() && targetValue > MaterialEffectController.Opaque) holder.material.Shader = holder.orginalShader;
    }

    public override void UpdateParticleSystemProperty(ParticleSystemProerptyHolder effect)
    {
        // The glow around a body leaves alone what hangs on it.
        if (!IsGlow && effect.renderer != null)
            effect.SetAlpha(Maths.Lerp(effect.alphaFactor, targetValue, GetTargetWeight()));
    }
}

public class ColorFadingHelper(Colour target, int propertyId, float duration, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public Colour targetValue = target;

    /// <summary>For one that beats on and on.</summary>
    public void Restart(Colour target, float duration) => (targetValue, fadingDuration, fadingProcess) = (target, duration, 0f);

    public override void UpdateProperty(MaterialProerptyHolder holder)
    {
        if (holder.material.Has(ShaderPropertyID))
            holder.material.Set(ShaderPropertyID, Colour.Lerp(holder.material.GetColour(ShaderPropertyID), targetValue, GetTargetWeight()));
    }
}

public class FloatFadingHelper(float target, int propertyId, float duration, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public float targetValue = target;

    public override void UpdateProperty(MaterialProerptyHolder holder)
    {
        if (holder.material.Has(ShaderPropertyID))
            holder.material.Set(ShaderPropertyID, Maths.Lerp(holder.material.GetFloat(ShaderPropertyID), targetValue, GetTargetWeight()));
    }
}

public class VectorFadingHelper(Vector4 target, int propertyId, float duration, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public Vector4 targetValue = target;

    public override void UpdateProperty(MaterialProerptyHolder holder)
    {
        if (!holder.material.Has(ShaderPropertyID)) return;
        var w = GetTargetWeight();
        holder.material.Set(ShaderPropertyID, holder.material.GetVector(ShaderPropertyID) * (1f - w) + targetValue * w);
    }
}

/// <summary>Lets a body dissolve, and its shadow with it.</summary>
public class DissolveFadingHelper(int propertyId, float duration, Material? fakeShadow, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public Material? fakeShadow = fakeShadow;

    public override void UpdateProperty(MaterialProerptyHolder holder)
    {
        if (holder.material.Has(ShaderPropertyID))
            holder.material.Set(ShaderPropertyID, Maths.Lerp(holder.material.GetFloat(ShaderPropertyID), 1f, GetTargetWeight()));
    }

    public override void UpdateProcess()
    {
        if (fakeShadow.Lives(out var shadow))
            shadow.Set(EngineEffectsInterface.ShaderPropertyID_shadowIntensity,
                Maths.Lerp(shadow.GetFloat(EngineEffectsInterface.ShaderPropertyID_shadowIntensity), 0f, GetTargetWeight()));
        base.UpdateProcess();
    }
}
