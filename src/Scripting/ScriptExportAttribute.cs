namespace Scripting;

/// <summary>
/// Makes a class, structure, enumeration or delegate type available to scripts. The bindings for its public constructors, methods, fields, properties
/// and events are generated at compile time, in the assembly with this attribute.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ScriptExportAttribute : Attribute
{
    /// <param name="type">The type. Generic types need their type arguments, as in <c>typeof(Singleton&lt;ObjManager&gt;)</c>.</param>
    /// <param name="name">The dotted name that scripts use. By default, this is the type's full name.</param>
    public ScriptExportAttribute(Type type, string? name = null) { }

    /// <param name="names">The full names of types. Types that do not exist in this build are skipped. "*" stands for all types in the namespace.</param>
    public ScriptExportAttribute(params string[] names) { }

    /// <summary>Gets or sets the namespace of the named types. Scripts use these types without it.</summary>
    public string? Namespace { get; set; }

    /// <summary>Gets or sets the members to hide, for types that cannot use <see cref="HideFromScriptsAttribute"/>.</summary>
    public string[]? Without { get; set; }
}

/// <summary>Hides a member of an exported type from scripts.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class HideFromScriptsAttribute : Attribute;

/// <summary>Makes a byte array available to scripts as a string instead of an array object.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BytesAsTextAttribute : Attribute;
