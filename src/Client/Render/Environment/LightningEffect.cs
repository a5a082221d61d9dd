/*
 * Reports zero for both factors, so no flash adds any light.
 */
using Engine;

namespace AreaTOD;

// Stand-in: no lightning flashes.
public class LightningEffect : Component
{
    public virtual float GetLightningBrightnessFactor() => 0f;
    public virtual float GetPostEffectFactor() => 0f;
}
