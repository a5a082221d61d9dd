using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// The public read-write properties of this assembly's components are data: copies of living objects take them over.
/// Elsewhere only fields are.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class PropertiesAreData : Attribute;

/// <summary>Copies of living objects leave this property out: it is worked out from others, or belongs to one object alone.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotCopied : Attribute;

/// <summary>A field or property that templates set by name.</summary>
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

/// <summary>Which members of a type templates may set, and which of them a copy takes over.</summary>
sealed class Members
{
    static readonly ConcurrentDictionary<Type, Members> known = new();
    readonly Dictionary<string, Member> exact = new(StringComparer.Ordinal), anyCase = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>What copies of living objects take over without a template having named it.</summary>
    public List<Member> Copied { get; } = [];

    public static Members Of(Type type) => known.GetOrAdd(type, static t => new Members(t));

    /// <summary>By exact name, else whatever the case: templates write properties with a small first letter.</summary>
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
                // An override replaces what the base type declared.
                var member = new Member(p);
                Copied.RemoveAll(m => m.Name == p.Name);
                exact[p.Name] = member;
                if (data && member.Readable && !p.IsDefined(typeof(NotCopied))) Copied.Add(member);
            }
        }
        foreach (var member in exact.Values.OrderBy(static m => m.Public)) anyCase[member.Name] = member;
    }
}
