namespace Scripting;

/// <summary>
/// Offers a class, structure, enumeration or delegate type to the scripts. The bindings are written at compile time, in
/// the assembly that carries the attribute, for the type's public constructors, methods, fields, properties and events.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ScriptExportAttribute : Attribute
{
    /// <param name="type">The type; generic ones closed: <c>typeof(Singleton&lt;ObjManager&gt;)</c>.</param>
    /// <param name="name">Its path from the scripts' globals; the full name when left out.</param>
    public ScriptExportAttribute(Type type, string? name = null) { }

    /// <param name="names">Full names of types; those that this build lacks are passed over. "*" stands for all of the namespace.</param>
    public ScriptExportAttribute(params string[] names) { }

    /// <summary>The namespace of the named types, which scripts don't see: they write bare names.</summary>
    public string? Namespace { get; set; }

    /// <summary>Members that stay hidden, for types that can't carry <see cref="HideFromScriptsAttribute"/>.</summary>
    public string[]? Without { get; set; }
}

/// <summary>Keeps a member of an exported type away from the scripts.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class HideFromScriptsAttribute : Attribute;

/// <summary>Marks a byte array that scripts read as text of their own, not as an array of the game.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BytesAsTextAttribute : Attribute;
