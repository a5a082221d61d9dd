/// <summary>Loads textures from bundles for scripts.</summary>
public static class TextureManager
{
    /// <summary>
    /// The texture is not returned here. The request is queued, and delFinish is the way to receive
    /// the result.
    /// </summary>
    public static void LoadTexture(string texturePath, bool stopOnChgScn, BundleManager.LoadSingleFinish? delFinish, object? param1 = null,
        object? param2 = null, object? param3 = null) => BundleManager.LoadTextureInQueue(texturePath, stopOnChgScn, delFinish, param1, param2, param3);

    /// <summary>
    /// Use the same path in DecreaseBundleRef, since both pass it on unchanged.
    /// </summary>
    public static void IncreaseBundleRef(string texturePath) => BundleManager.IncreaseBundleAssetsRef(texturePath);
    public static void DecreaseBundleRef(string texturePath) => BundleManager.DecreaseBundleAssetsRef(texturePath);
}
