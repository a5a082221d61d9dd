using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Measures the memory used by engine objects. The sizes of textures, meshes, sounds and clips are exact, and the others are estimates.</summary>
public static class MemoryUse
{
    static readonly Dictionary<Type, (FieldInfo[] Links, long Bytes)> types = [];

    /// <summary>Returns the name, type and size in bytes of all objects of a type, including inactive ones. The list keeps no references to them.</summary>
    public static List<(string Name, string Type, long Bytes)> Sample(Type type)
    {
        var met = new Dictionary<EngineObject, long>(ReferenceEqualityComparer.Instance);
        var open = new Stack<EngineObject>();
        foreach (var (asset, bytes) in AssetStore.All(typeof(EngineObject))) Meet(asset, bytes);
        foreach (var root in Scenes.AllRoots()) Meet(root, 0);
        foreach (var batch in DrawBatch.All) Meet(batch, 0);
        while (open.TryPop(out var next)) Follow(next);
        var found = new List<(string, string, long)>();
        foreach (var (o, packed) in met)
            if (type.IsInstanceOfType(o)) found.Add((o.Name, o.GetType().Name, FactsOf(o.GetType()).Bytes + Math.Max(packed, o.HeldBytes)));
        return found;

        void Meet(EngineObject? o, long bytes)
        {
            if (o != null && met.TryAdd(o, bytes)) open.Push(o);
        }

        void Follow(EngineObject o)
        {
            if (o is SceneObject thing)
            {
                for (var i = 0; i < thing.ComponentCount; i++) Meet(thing.ComponentAt(i), 0);
                for (var i = 0; i < thing.Transform.ChildCount; i++) Meet(thing.Transform.Child(i).Object, 0);
            }
            if (o is Material material)
                foreach (var texture in material.Textures) Meet(texture, 0);
            foreach (var link in FactsOf(o.GetType()).Links)
            {
                var value = link.GetValue(o);
                if (value is EngineObject one) Meet(one, 0);
                else if (value is IReadOnlyList<EngineObject?> several)
                    for (var i = 0; i < several.Count; i++) Meet(several[i], 0);
            }
        }
    }

    /// <summary>Returns the fields that refer to other engine objects, and the size of an instance excluding the objects it refers to.</summary>
    static (FieldInfo[] Links, long Bytes) FactsOf(Type type)
    {
        if (types.TryGetValue(type, out var known)) return known;
        var links = new List<FieldInfo>();
        for (var at = type; at != null && at != typeof(EngineObject); at = at.BaseType)
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (field.FieldType.IsAssignableTo(typeof(EngineObject)) || field.FieldType.IsAssignableTo(typeof(IReadOnlyList<EngineObject?>))) links.Add(field);
        var before = GC.GetAllocatedBytesForCurrentThread();
        GC.SuppressFinalize(RuntimeHelpers.GetUninitializedObject(type));
        return types[type] = ([.. links], GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
