namespace Engine;

/// <summary>A scene in an open bundle. Most assets in the same bundle belong to the scene, so they can be preloaded over several frames.</summary>
sealed class PackedScene(Bundle bundle, string name)
{
    const int BytesPerFrame = 4 << 20;
    int next = bundle.Name == BuiltIn.BundleId ? bundle.Count : 0;

    /// <summary>Gets the preloading progress, from 0 to 1.</summary>
    public float Ahead => (float)next / bundle.Count;

    public void ReadAhead()
    {
        if (next < bundle.Count && bundle != null) next = bundle.ReadSome(next, BytesPerFrame);
    }

    public Template? Read() => bundle != null && bundle.Read(name, typeof(SceneTemplate)) is SceneTemplate scene ? scene.Template : null;
}
