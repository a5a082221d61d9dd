namespace Engine;

/// <summary>An effect on a camera's image. The effects of a camera run in component order.</summary>
public abstract partial class ImageEffect : Component
{
    /// <summary>Whether the effect can be skipped, because it would not change the image.</summary>
    protected internal virtual bool IsNeutral => false;

    public virtual void OnImage(RenderTexture source, RenderTexture target) => Draw.Copy(source, target);
}

public static partial class Draw
{
    static Material? plain;

    /// <summary>
    /// Copies a texture to another one, or to the screen if the target is null. If a material is given, its shader can change the image. A pass of -1
    /// runs all passes of the shader.
    /// </summary>
    public static void Copy(Texture from, RenderTexture? to, Material? material = null, int pass = -1)
    {
        if (from == null || Rendering.Device is not { } device) return;
        if (material == null)
        {
            if (plain == null) plain = new Material(Shader.Find("Hidden/Copy"));
            material = plain;
        }
        device.Copy(from, to, material, pass);
    }

    /// <summary>Draws a thin line in the world for debugging.</summary>
    public static void Line(Vector3 a, Vector3 b, Colour colour, float seconds = 0f) => DebugLines.Add(a, b, colour, seconds);
}
