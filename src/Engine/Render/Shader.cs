namespace Engine;

/// <summary>A shader program with named properties and keywords. Its variants are compiled on first use.</summary>
public sealed partial class Shader : EngineObject
{
    static readonly Dictionary<string, int> ids = [];
    static readonly Dictionary<string, Shader> known = [];
    static bool builtInRead;

    /// <summary>The suffix that selects the transparent version of an opaque shader.</summary>
    const string transparentSuffix = "_OccTransparent";

    internal GpuShader? Gpu;

    Shader(ShaderSource source)
    {
        Source = source;
        Name = source.Name;
    }

    /// <summary>Whether the shader could be compiled on this machine.</summary>
    public bool Supported { get; internal set; } = true;
    public int Queue => Source.Queue;
    internal ShaderSource Source { get; private set; }

    public bool HasKeyword(string keyword) => Source.Keywords.Contains(keyword);
    public bool HasProperty(string property) => Declares(PropertyId(property), out _);

    /// <summary>Finds a shader by name. Returns null if there is none.</summary>
    public static Shader? Find(string name)
    {
        ReadBuiltIn();
        lock (known)
        {
            // If the shader was destroyed together with its bundle, create it again.
            if (known.GetValueOrDefault(name) is { } shader) return shader.Destroyed ? known[name] = new Shader(shader.Source) { Name = name } : shader;
            if (!name.EndsWith(transparentSuffix, StringComparison.Ordinal) || known.GetValueOrDefault(name[..^transparentSuffix.Length]) is not { Destroyed: false } solid) return null;
            return known[name] = new Shader(solid.Source.ToTransparent(name));
        }
    }

    /// <summary>Parses a shader and registers it under the name in its text. Logs errors and returns null if it is invalid.</summary>
    /// <remarks>Text that begins with "//! use NAME" refers to an existing shader.</remarks>
    public static Shader? Read(string file, string text)
    {
        ReadBuiltIn();
        if (text.StartsWith("//! use "))
        {
            var name = text["//! use ".Length..].Split('\n')[0].Trim();
            var known = Find(name);
            if (known == null) Log.Error($"{file}: there is no shader \"{name}\".");
            return known;
        }
        return Register(file, text);
    }

    /// <summary>Returns the ID of a property name, which stays the same while the program runs.</summary>
    public static int PropertyId(string name)
    {
        lock (ids)
        {
            if (ids.TryGetValue(name, out var id)) return id;
            return ids[name] = ids.Count;
        }
    }

    /// <summary>Returns all registered shaders, sorted by name.</summary>
    internal static Shader[] All()
    {
        ReadBuiltIn();
        return [.. known.Values.Where(static s => !s.Destroyed).OrderBy(static s => s.Name, StringComparer.Ordinal)];
    }

    internal static string ReadInclude(string file)
    {
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream("Shaders/" + file)
            ?? throw new FormatException($"the included file {file} does not exist");
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }

    internal bool Declares(int id, out ShaderProperty property)
    {
        foreach (var p in Source.Properties)
        {
            if (p.Id != id) continue;
            property = p;
            return true;
        }
        property = default;
        return false;
    }

    private protected override void Released()
    {
        Gpu?.Dispose();
        Gpu = null;
    }

    static Shader? Register(string file, string text)
    {
        try
        {
            var source = ShaderSource.Parse(file, text);
            if (known.GetValueOrDefault(source.Name) is { Destroyed: false } old)
            {
                // Change the existing shader instead of replacing it so that materials that use it are updated too.
                old.Source = source;
                old.Gpu?.Dispose();
                old.Gpu = null;
                old.Supported = true;
                return old;
            }
            foreach (var other in source.OtherNames) known[other] = new Shader(source) { Name = other };
            return known[source.Name] = new Shader(source);
        }
        catch (FormatException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    static void ReadBuiltIn()
    {
        // The content builder calls this from several threads.
        lock (known)
        {
            if (builtInRead) return;
            builtInRead = true;
            ReadAllBuiltIn();
        }
    }

    static void ReadAllBuiltIn()
    {
        foreach (var name in typeof(Shader).Assembly.GetManifestResourceNames().Order(StringComparer.Ordinal))
            if (name.StartsWith("Shaders/") && name.EndsWith(".shader")) Register(name["Shaders/".Length..], ReadInclude(name["Shaders/".Length..]));
    }
}
