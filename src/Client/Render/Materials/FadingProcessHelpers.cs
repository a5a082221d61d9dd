using Engine;

/// <summary>
/// Fades a shader property to a target value. Each frame covers part of the remaining distance, so the fade is linear at any frame rate, and
/// continues from the current value if something else changes the property.
/// </summary>
public abstract class FadingProcessHelper(int propertyId, float duration, float start, FadingProcessHelper.DelegateCallbackFadingDone? done)
{
    /// <summary>Called for each material when the fade is complete.</summary>
    public delegate void DelegateCallbackFadingDone(int category, MaterialProerptyHolder material);

    public int ShaderPropertyID = propertyId;
    /// <summary>The progress of the fade, from 0 to 1.</summary>
    public float fadingProcess = start;
    public float fadingDuration = duration;
    public DelegateCallbackFadingDone? callBackFadingDone = done;

    public virtual void UpdateProcess() => fadingProcess = MathF.Min(fadingProcess + Clock.Delta / fadingDuration, 1f);
    public abstract void UpdateProperty(MaterialProerptyHolder holder);
    public virtual void UpdateParticleSystemProperty(ParticleSystemProerptyHolder effect) { }

    public bool IsFadingComplete() => fadingProcess >= 1f || fadingDuration <= 0f;

    /// <summary>
    /// Returns the part of the remaining distance to cover in this frame. It is 1 at the end, so the target is reached even while game time is
    /// paused.
    /// </summary>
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
        // The end of a rim light fade must not reset the shader, or a golden body would lose its gold.
        if (!IsGlow && IsFadingComplete() && targetValue > MaterialEffectController.Opaque) holder.material.Shader = holder.orginalShader;
    }

    public override void UpdateParticleSystemProperty(ParticleSystemProerptyHolder effect)
    {
        // Rim light only applies to the body, not to the effects attached to it.
        if (!IsGlow && effect.renderer != null)
            effect.SetAlpha(Maths.Lerp(effect.alphaFactor, targetValue, GetTargetWeight()));
    }
}

public class ColorFadingHelper(Colour target, int propertyId, float duration, float start = 0f, FadingProcessHelper.DelegateCallbackFadingDone? done = null)
    : FadingProcessHelper(propertyId, duration, start, done)
{
    public Colour targetValue = target;

    /// <summary>Restarts the fade with a new target, for continuous pulsing.</summary>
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

/// <summary>Dissolves a model and fades out its shadow.</summary>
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
