using System.Reflection;

namespace Engine;

/// <summary>An asset's bytes as they lay in a bundle, with what is needed to find others. They are gone once the asset was read.</summary>
public readonly record struct AssetData(string Name, string File, ReadOnlyMemory<byte> Bytes, IAssetLinks Links);

/// <summary>
/// An asset type that can lie in bundles. Every such type of an assembly is found by <see cref="ComponentTypes.Offer"/>.
/// </summary>
public interface IPackedAsset<out T> where T : EngineObject
{
    /// <summary>The mark that the packer writes, such as "picture".</summary>
    static abstract string Kind { get; }

    /// <summary>None, or an exception, for damaged data. May run on any thread for texts.</summary>
    static abstract T? Read(AssetData data);
}

/// <summary>Which type reads which kind of packed asset.</summary>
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
