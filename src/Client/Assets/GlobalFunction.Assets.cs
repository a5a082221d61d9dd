/*
 * Gets a texture through ResourceManager, giving null when the result is no Texture.
 */
using Engine;

public static partial class GlobalFunction
{
    public static Texture? LoadResourceAsTexture(string textureName) => ResourceManager.LoadResource(textureName, typeof(Texture)) as Texture;
}
