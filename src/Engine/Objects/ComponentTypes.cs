using System.Reflection;

namespace Engine;

/// <summary>Offers a component type to templates and scripts, under its own name unless another is given.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TemplateType : Attribute
{
    public string? Name { get; init; }
}

/// <summary>Component types by name. Only assemblies that were offered count.</summary>
public static class ComponentTypes
{
    static readonly Dictionary<string, Type> byName = new(StringComparer.Ordinal);
    static readonly HashSet<Assembly> offered = [];

    static ComponentTypes() => Offer(typeof(ComponentTypes).Assembly);

    /// <summary>Makes every concrete component type of the assembly known by its short and its full name, and its asset types by their kinds.</summary>
    public static void Offer(Assembly assembly)
    {
        lock (byName)
        {
            if (!offered.Add(assembly)) return;
            AssetKinds.Offer(assembly);
            foreach (var type in assembly.GetTypes())
            {
                if (type.IsAbstract || type.IsGenericTypeDefinition || !typeof(Component).IsAssignableFrom(type) || type == typeof(Transform)) continue;
                byName.TryAdd(type.Name, type);
                byName[type.FullName!.Replace('+', '.')] = type;
                if (type.GetCustomAttribute<TemplateType>()?.Name is { } name) byName[name] = type;
            }
        }
    }

    public static Type? Find(string name)
    {
        lock (byName) return byName.GetValueOrDefault(name);
    }
}
