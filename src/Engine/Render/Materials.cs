namespace Engine;

public sealed partial class Shader : EngineObject
{
    private static readonly Dictionary<string, int> ids = [];
    private static readonly List<string> names = [];

    // Stand-in: every name finds a shader without programs.
    private static readonly Dictionary<string, Shader> known = [];

    public bool Supported => true;

    /// <summary>None when absent.</summary>
    public static Shader? Find(string name)
    {
        if (!known.TryGetValue(name, out var shader)) known[name] = shader = new Shader { Name = name };
        return shader;
    }

    /// <summary>One fixed number per name for the whole process.</summary>
    public static int PropertyId(string name)
    {
        lock (ids)
        {
            if (ids.TryGetValue(name, out var id)) return id;
            ids[name] = id = names.Count;
            names.Add(name);
            return id;
        }
    }

    public static string PropertyName(int id)
    {
        lock (ids) return names[id];
    }
}

/// <summary>A shader with its values. Values of unknown properties are ignored.</summary>
public sealed partial class Material : EngineObject
{
    private readonly Dictionary<int, object> values = [];
    private readonly HashSet<string> keywords = [];

    public Material(Shader? shader) => Shader = shader;

    public Material(Material copy)
    {
        Shader = copy.Shader;
        Name = copy.Name;
        Queue = copy.Queue;
        foreach (var (id, value) in copy.values) values[id] = value;
        foreach (var k in copy.keywords) keywords.Add(k);
    }

    /// <summary>Changing it keeps the values of equal names.</summary>
    public Shader? Shader { get; set; }
    /// <summary>Smaller queues are drawn first: 2000 solid, 3000 transparent.</summary>
    public int Queue { get; set; } = 2000;
    public int Passes => 1;

    public Texture? MainTexture
    {
        get => GetTexture("_MainTex");
        set => Set("_MainTex", value);
    }

    public Colour Colour
    {
        get => GetColour("_Color");
        set => Set("_Color", value);
    }

    public Vector2 MainScale { get; set; } = Vector2.One;
    public Vector2 MainOffset { get; set; }

    public bool Has(int id) => values.ContainsKey(id);
    public bool Has(string name) => Has(Shader.PropertyId(name));

    public float GetFloat(int id) => values.GetValueOrDefault(id) is float f ? f : 0f;
    public int GetInt(int id) => (int)GetFloat(id);
    public Colour GetColour(int id) => GetVector(id);
    public Vector4 GetVector(int id) => values.GetValueOrDefault(id) is Vector4 v ? v : default;
    public Texture? GetTexture(int id) => values.GetValueOrDefault(id) as Texture;
    public float GetFloat(string name) => GetFloat(Shader.PropertyId(name));
    public int GetInt(string name) => GetInt(Shader.PropertyId(name));
    public Colour GetColour(string name) => GetColour(Shader.PropertyId(name));
    public Vector4 GetVector(string name) => GetVector(Shader.PropertyId(name));
    public Texture? GetTexture(string name) => GetTexture(Shader.PropertyId(name));

    public void Set(int id, float v) => values[id] = v;
    public void Set(int id, int v) => values[id] = (float)v;
    public void Set(int id, Colour v) => values[id] = (Vector4)v;
    public void Set(int id, Vector4 v) => values[id] = v;
    public void Set(int id, Texture? v)
    {
        if (v == null) values.Remove(id);
        else values[id] = v;
    }

    public void Set(string name, float v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, int v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Colour v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Vector4 v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Texture? v) => Set(Shader.PropertyId(name), v);

    public void Keyword(string keyword, bool on)
    {
        if (on) keywords.Add(keyword);
        else keywords.Remove(keyword);
    }

    public bool HasKeyword(string keyword) => keywords.Contains(keyword);
}
