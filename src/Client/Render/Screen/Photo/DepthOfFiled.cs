using Engine;

/// <summary>
/// Blurs everything beyond a certain distance. A second camera renders only the closer objects, and the image stays sharp where they are visible.
/// </summary>
public class DepthOfFiled : EEImageEffectBase
{
    const float MaxBlur = 50f;

    static readonly int blurred = Shader.PropertyId("_BlurTex"), near = Shader.PropertyId("_NearTex"), way = Shader.PropertyId("_Offsets"), factors = Shader.PropertyId("_Factors");

    public float focalDistance = 10f, nearBlurScale, farBlurScale = 50f, samplerScale = 1.5f;

    /// <summary>How many times the image is halved in size before it is blurred.</summary>
    public int downSample = 1;
    Camera? own, nearCamera;

    public override void OnWake()
    {
        shader = Shader.Find("Hidden/DepthOfField");
        own = Get<Camera>();
    }

    public override void OnFrameEnd()
    {
        if (own == null || GameWindow.Width == 0) return;
        if (nearCamera == null)
        {
            var eye = new SceneObject("NearCamera");
            eye.Transform.SetParent(Transform, false);
            nearCamera = eye.Add<Camera>();
            (nearCamera.Clear, nearCamera.Background, nearCamera.Depth) = (ClearMode.Colour, new Colour(0f, 0f, 0f, 0f), own.Depth - 1f);
        }
        int width = GameWindow.Width >> downSample, height = GameWindow.Height >> downSample;
        if (nearCamera.Target.Lives(out var seen) && (seen.Width, seen.Height) != (width, height))
        {
            DestroyNow(seen);
            nearCamera.Target = null;
        }
        if (nearCamera.Target == null) nearCamera.Target = new RenderTexture(width, height, 24);
        (nearCamera.CullingMask, nearCamera.FieldOfView, nearCamera.Near, nearCamera.Far, nearCamera.Enabled) =
            (own.CullingMask, own.FieldOfView, own.Near, MathF.Max(own.Near + 0.1f, focalDistance), Enabled);
    }

    public override void OnDisabled()
    {
        base.OnDisabled();
        if (!nearCamera.Lives(out var eye)) return;
        if (eye.Target != null) Destroy(eye.Target);
        Destroy(eye.Object);
        nearCamera = null;
    }

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (!material.Lives(out var lens) || nearCamera == null || nearCamera.Target == null)
        {
            Draw.Copy(source, target);
            return;
        }
        RenderTexture first = RenderTexture.Rent(source.Width >> downSample, source.Height >> downSample), second = RenderTexture.Rent(first.Width, first.Height);
        lens.Set(way, new Vector4(0f, samplerScale, 0f, 0f));
        Draw.Copy(source, first, lens, 0);
        lens.Set(way, new Vector4(samplerScale, 0f, 0f, 0f));
        Draw.Copy(first, second, lens, 0);
        lens.Set(blurred, second);
        lens.Set(near, nearCamera.Target);
        lens.Set(factors, new Vector4(Maths.Clamp01(nearBlurScale / MaxBlur), Maths.Clamp01(farBlurScale / MaxBlur), 0f, 0f));
        Draw.Copy(source, target, lens, 1);
        first.Return();
        second.Return();
    }
}
