/*
 * Looks up the numeric IDs of shared shader properties once, so that code which sets them on
 * materials need not pass the names each time. The IDs are readonly and stay valid when Forget
 * resets the rest of the class.
 */
using Engine;

// The IDs of shader properties that many materials share.
public static partial class EngineEffectsInterface
{
    /// <summary>
    /// The class has a static constructor, so these lookups run on the first access to any of its
    /// static members, and Shader.PropertyId must already be usable then. Each string has to match
    /// the name in the shader exactly, including case and underscore; the field name has no
    /// influence on the lookup.
    /// </summary>
    public static readonly int
        ShaderPropertyID_CollidTime1 = Shader.PropertyId("_CollidTime1"),
        ShaderPropertyID_CollidTime2 = Shader.PropertyId("_CollidTime2"),
        ShaderPropertyID_Interval = Shader.PropertyId("_Interval"),
        ShaderPropertyID_ColliInfo = Shader.PropertyId("_ColliInfo"),
        ShaderPropertyID_Color = Shader.PropertyId("_Color"),
        ShaderPropertyID_RimColor = Shader.PropertyId("_RimColor"),
        // This property has no underscore in the shaders either.
        ShaderPropertyID_RimPower = Shader.PropertyId("RimPower"),
        ShaderPropertyID_lightinfo = Shader.PropertyId("_lightinfo"),
        ShaderPropertyID_FinalColorScale = Shader.PropertyId("_FinalColorScale"),
        ShaderPropertyID_Amount = Shader.PropertyId("_Amount"),
        ShaderPropertyID_IceEfFadingProgress = Shader.PropertyId("_IceEfFadingProgress"),
        ShaderPropertyID_DissolveSrc = Shader.PropertyId("_DissolveSrc"),
        ShaderPropertyID_IceTex = Shader.PropertyId("_IceTex"),
        ShaderPropertyID_TintColor = Shader.PropertyId("_TintColor"),
        ShaderPropertyID_ReflectionCube = Shader.PropertyId("_ReflectionCube"),
        ShaderPropertyID_MaskTex2 = Shader.PropertyId("_MaskTex2"),
        ShaderPropertyID_DyeColor1 = Shader.PropertyId("_DyeColor1"),
        ShaderPropertyID_DyeColor2 = Shader.PropertyId("_DyeColor2"),
        ShaderPropertyID_GhostLife = Shader.PropertyId("_GhostLife"),
        ShaderPropertyID_StartTime = Shader.PropertyId("_StartTime"),
        ShaderPropertyID_FogColor = Shader.PropertyId("_FogColor"),
        ShaderPropertyID_FogFactor = Shader.PropertyId("_FogFactor"),
        ShaderPropertyID_shadowIntensity = Shader.PropertyId("_shadowIntensity");
}
