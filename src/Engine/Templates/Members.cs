using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Marks an assembly in which the public read-write properties of components are data, which is included when an object is copied. In other
/// assemblies, only fields are.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class PropertiesAreData : Attribute;

/// <summary>Excludes a property or field when an object is copied, because it is derived from others or belongs to one object only.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotCopied : Attribute;

/// <summary>A field or property that templates can set by name.</summary>
sealed class Member
{
    readonly FieldInfo? data;
    readonly MethodInvoker? get, set;

    public Member(FieldInfo field)
    {
        data = field;
        (Name, Type) = (field.Name, field.FieldType);
        Public = field.IsPublic;
    }

    public Member(PropertyInfo property)
    {
        set = MethodInvoker.Create(property.SetMethod!);
        if (property.GetMethod is { IsPublic: true } getter) get = MethodInvoker.Create(getter);
        (Name, Type) = (property.Name, property.PropertyType);
        Public = true;
    }

    public string Name { get; }
    public Type Type { get; }
    public bool Public { get; }
    public bool Readable => data is not null || get is not null;

    public object? Get(object target) => data is not null ? data.GetValue(target) : get!.Invoke(target);

    public void Set(object target, object? value)
    {
        if (data is not null) data.SetValue(target, value);
        else set!.Invoke(target, value);
    }
}

/// <summary>The members of a type that templates can set, and those that are included when an object is copied.</summary>
sealed class Members
{
    static readonly ConcurrentDictionary<Type, Members> known = new();
    readonly Dictionary<string, Member> exact = new(StringComparer.Ordinal), anyCase = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Gets the members that are always copied, even if the template does not mention them.</summary>
    public List<Member> Copied { get; } = [];

    public static Members Of(Type type) => known.GetOrAdd(type, static t => new Members(t));

    /// <summary>Finds a member by its exact name, or else ignoring case, because templates write properties with a lower-case first letter.</summary>
    public Member? Find(string name) => exact.GetValueOrDefault(name) ?? anyCase.GetValueOrDefault(name);

    Members(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var line = new Stack<Type>();
        for (var at = type; at is not null && at != typeof(object) && at != typeof(ValueType) && at != typeof(Component); at = at.BaseType) line.Push(at);
        foreach (var at in line)
        {
            foreach (var f in at.GetFields(own))
            {
                if (f.IsInitOnly || f.Name[0] == '<' || !(f.IsPublic || f.Name.StartsWith("m_", StringComparison.Ordinal))) continue;
                var member = new Member(f);
                exact[f.Name] = member;
                if (f.IsPublic && !f.IsDefined(typeof(NonSerializedAttribute)) && !f.IsDefined(typeof(NotCopied))) Copied.Add(member);
            }
            var data = at.Assembly.IsDefined(typeof(PropertiesAreData));
            foreach (var p in at.GetProperties(own))
            {
                if (p.SetMethod is not { IsPublic: true } || p.GetIndexParameters().Length > 0) continue;
                // An override replaces the property of the base type.
                var member = new Member(p);
                Copied.RemoveAll(m => m.Name == p.Name);
                exact[p.Name] = member;
                if (data && member.Readable && !p.IsDefined(typeof(NotCopied))) Copied.Add(member);
            }
        }
        foreach (var member in exact.Values.OrderBy(static m => m.Public)) anyCase[member.Name] = member;
    }
}
