namespace Engine;

/// <summary>A scene in an open bundle. What lies beside it there is mostly its own, and can be read ahead a little in each frame.</summary>
sealed class PackedScene(Bundle bundle, string name)
{
    const int BytesPerFrame = 4 << 20;
    int next = bundle.Name == BuiltIn.BundleId ? bundle.Count : 0;

    /// <summary>0 to 1.</summary>
    public float Ahead => (float)next / bundle.Count;

    public void ReadAhead()
    {
        if (next < bundle.Count && bundle != null) next = bundle.ReadSome(next, BytesPerFrame);
    }

    public Template? Read() => bundle != null && bundle.Read(name, typeof(SceneTemplate)) is SceneTemplate scene ? scene.Template : null;
}
