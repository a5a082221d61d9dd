using System.Reflection;

namespace Engine;

/// <summary>The unpacked bytes of an asset, and access to the assets it refers to. The bytes are only valid while the asset is being read.</summary>
public readonly record struct AssetData(string Name, string File, ReadOnlyMemory<byte> Bytes, IAssetLinks Links);

/// <summary>An asset type that can be stored in bundles. <see cref="ComponentTypes.Offer"/> registers all such types of an assembly.</summary>
public interface IPackedAsset<out T> where T : EngineObject
{
    /// <summary>Gets the name of the type in bundles, such as "picture".</summary>
    static abstract string Kind { get; }

    /// <summary>Reads an asset. Returns null or throws if the data is damaged. Text assets may be read on any thread.</summary>
    static abstract T? Read(AssetData data);
}

/// <summary>Maps the type names used in bundles to the types that read them.</summary>
static class AssetKinds
{
    public sealed record Reader(Type Type, Func<AssetData, EngineObject?> Read);

    static readonly Dictionary<string, Reader> readers = [];

    static AssetKinds() => Offer(typeof(AssetKinds).Assembly);

    public static void Offer(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsGenericTypeDefinition) continue;
            foreach (var face in type.GetInterfaces())
                if (face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IPackedAsset<>) && face.GetGenericArguments()[0] == type)
                    add.MakeGenericMethod(type).Invoke(null, null);
        }
    }

    public static Reader? Find(string kind)
    {
        lock (readers) return readers.GetValueOrDefault(kind);
    }

    static readonly MethodInfo add = typeof(AssetKinds).GetMethod(nameof(Add), BindingFlags.Static | BindingFlags.NonPublic)!;

    static void Add<T>() where T : EngineObject, IPackedAsset<T>
    {
        lock (readers) readers[T.Kind] = new Reader(typeof(T), static data => T.Read(data));
    }
}
