namespace Engine;

/// <summary>Works on what its camera has drawn, in component order.</summary>
public abstract partial class ImageEffect : Component
{
    public virtual void OnImage(RenderTexture source, RenderTexture target) => Draw.Copy(source, target);
}

public static partial class Draw
{
    /// <summary>Draws one texture over another, or over the screen, through a material's pass.</summary>
    public static void Copy(Texture from, RenderTexture? to, Material? material = null, int pass = -1) { }
    public static void Line(Vector3 a, Vector3 b, Colour colour, float seconds = 0f) { }
}
