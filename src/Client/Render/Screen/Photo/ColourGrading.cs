using Engine;

/// <summary>
/// Replaces colours using a lookup texture. The texture consists of 16 squares side by side, one for each level of blue, with 16 by 16 colours each.
/// </summary>
public class ColourGrading : EEImageEffectBase
{
    static readonly int table = Shader.PropertyId("_LutTex"), share = Shader.PropertyId("_Blend");

    public Texture? LutBlendTexture;

    /// <summary>The strength of the effect. 0 leaves the image unchanged.</summary>
    public float BlendAmount;

    protected override bool IsNeutral => BlendAmount <= 0f || LutBlendTexture == null;

    public override void OnWake() => shader = Shader.Find("Hidden/ColourGrading");

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (IsNeutral || !material.Lives(out var grading))
        {
            Draw.Copy(source, target);
            return;
        }
        grading.Set(table, LutBlendTexture);
        grading.Set(share, BlendAmount);
        Draw.Copy(source, target, grading);
    }
}
