using System.Reflection;

namespace Engine;

/// <summary>Sets the name under which templates and scripts find a component type. Defaults to the type's name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TemplateType : Attribute
{
    public string? Name { get; init; }
}

/// <summary>Finds component types by name, in registered assemblies only.</summary>
public static class ComponentTypes
{
    static readonly Dictionary<string, Type> byName = new(StringComparer.Ordinal);
    static readonly HashSet<Assembly> offered = [];

    static ComponentTypes() => Offer(typeof(ComponentTypes).Assembly);

    /// <summary>Registers all component types of an assembly under their short and full names, and its asset types.</summary>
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
