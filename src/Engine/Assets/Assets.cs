namespace Engine;

// Stand-in: no bundles yet; everything opens as "none".

/// <summary>A file of packed assets. Opening reads its directory only and fails with none.</summary>
public sealed partial class Bundle : EngineObject
{
    public static Bundle? Open(string path) => null;
    public static Bundle? Open(byte[] data) => null;
    public static BundleOpen OpenAsync(string path) => new();
    public bool Contains(string name) => false;
    public T? Read<T>(string name) where T : EngineObject => null;
    public EngineObject? Read(string name, Type type) => null;
    /// <summary>Higher priority is served first.</summary>
    public AssetRead ReadAsync(string name, Type type, int priority = 0) => new();
    /// <summary>In the order of the file.</summary>
    public T[] ReadAll<T>() where T : EngineObject => [];
    /// <summary>Destroyed assets become none for every holder at once.</summary>
    public void Close(bool destroyAssets) { }
}

public sealed class BundleOpen : Operation
{
    public Bundle? Bundle { get; internal set; }
    protected override bool WorkDone => true;
}

public sealed class AssetRead : Operation
{
    public EngineObject? Asset { get; internal set; }
    protected override bool WorkDone => true;
}

public sealed partial class BundleManifest : EngineObject
{
    public string[] AllBundles() => [];
    /// <summary>Transitive, in a stable order.</summary>
    public string[] AllDependencies(string bundleName) => [];
}

public sealed partial class TextAsset : EngineObject
{
    public byte[] Bytes { get; init; } = [];
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
}

/// <summary>Assets that ship inside the program's packaged folder, by path without extension.</summary>
public static partial class BuiltIn
{
    public static EngineObject? Load(string path, Type? type = null) => null;
    public static T? Load<T>(string path) where T : EngineObject => Load(path, typeof(T)) as T;
    public static void Release(EngineObject? asset) { }
}

public static partial class AssetStore
{
    public static Operation ReleaseUnused() => new AssetRead();
    public static void ClearCache() { }
    public static IEnumerable<(EngineObject Asset, long Bytes)> All(Type type) => [];
}
