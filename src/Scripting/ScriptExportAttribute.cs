namespace Scripting;

/// <summary>
/// Offers a class, structure, enumeration or delegate type to the scripts. The bindings are written at compile time, in
/// the assembly that carries the attribute, for the type's public constructors, methods, fields, properties and events.
/// </summary>
/// <param name="type">The type; generic ones closed: <c>typeof(Singleton&lt;ObjManager&gt;)</c>.</param>
/// <param name="name">Its path from the scripts' globals; the full name when left out.</param>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ScriptExportAttribute(Type type, string? name = null) : Attribute
{
    public Type Type { get; } = type;
    public string? Name { get; } = name;
}

/// <summary>Keeps a member of an exported type away from the scripts.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class HideFromScriptsAttribute : Attribute;
