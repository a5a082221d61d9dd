namespace Engine;

/// <summary>Works on what its camera has drawn, in component order.</summary>
public abstract partial class ImageEffect : Component
{
    /// <summary>It would leave the picture as it is: the camera passes it over.</summary>
    protected internal virtual bool IsNeutral => false;

    public virtual void OnImage(RenderTexture source, RenderTexture target) => Draw.Copy(source, target);
}

public static partial class Draw
{
    static Material? plain;

    /// <summary>Draws one texture over another, or over the screen, through a material's pass; -1 for all of them.</summary>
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

    /// <summary>A thin line in the world, for looking at paths and areas.</summary>
    public static void Line(Vector3 a, Vector3 b, Colour colour, float seconds = 0f) => DebugLines.Add(a, b, colour, seconds);
}
