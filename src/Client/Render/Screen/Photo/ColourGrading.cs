using Engine;

/// <summary>Exchanges colours by a table: 16 squares of 16 by 16 beside each other, one for each step of blue.</summary>
public class ColourGrading : EEImageEffectBase
{
    static readonly int table = Shader.PropertyId("_LutTex"), share = Shader.PropertyId("_Blend");

    public Texture? LutBlendTexture;

    /// <summary>0 leaves the picture as it is.</summary>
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
