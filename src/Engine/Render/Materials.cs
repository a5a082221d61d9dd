/*
 * Holds a shader's property values in a small array that is searched by property ID, next to the
 * enabled keywords, an optional queue and the scale and offset of the main texture. Every Set
 * overload ends in Write, which drops IDs that the shader does not declare, and then in Store,
 * which replaces or appends the value. Revision ties the rest together: Variant recalculates its
 * mask only when Revision has moved on, so a new setter that affects drawing has to raise it as
 * well.
 */
namespace Engine;

/// <summary>A shader with values for its properties. Values for properties that the shader does not have are ignored.</summary>
public sealed partial class Material : EngineObject
{
    internal static readonly int MainTextureId = Shader.PropertyId("_MainTex");
    static readonly int mainColour = Shader.PropertyId("_Color");

    /// <summary>
    /// Holds numbers or a texture: setting one through Set clears the other.
    /// </summary>
    struct Value
    {
        public int Id;
        public Vector4 Numbers;
        public Texture? Texture;
    }

    readonly HashSet<string> keywords = [];
    Value[] values = [];
    /// <summary>
    /// Slots of the array from this index on are spare capacity and must not be read.
    /// </summary>
    int valueCount;
    Shader? shader;
    int? queue;
    uint variant;
    /// <summary>
    /// Starts below the first Revision, 0, so that the mask is calculated on first use.
    /// </summary>
    int variantRevision = -1;
    Vector2 mainScale = Vector2.One, mainOffset;

    public Material(Shader? shader) => Shader = shader;

    /// <summary>
    /// Copies the fields directly instead of going through the Shader property, because the values
    /// already include the defaults. The array and keywords are duplicated, so later changes stay
    /// separate, but the textures are shared.
    /// </summary>
    public Material(Material copy)
    {
        Name = copy.Name;
        shader = copy.shader;
        queue = copy.queue;
        mainScale = copy.mainScale;
        mainOffset = copy.mainOffset;
        values = [.. copy.values];
        valueCount = copy.valueCount;
        foreach (var k in copy.keywords) keywords.Add(k);
    }

    /// <summary>Increases with every change so that values are only sent to the graphics card when necessary.</summary>
    internal int Revision { get; private set; }

    /// <summary>The shader. When it is changed, properties with the same name keep their values.</summary>
    public Shader? Shader
    {
        get => shader;
        set
        {
            shader = value;
            Revision++;
            if (value == null) return;
            // Only fills gaps. Values that the new shader does not declare stay stored, so they
            // apply again if a shader that declares them is set later.
            foreach (var p in value.Source.Properties)
                if (Find(p.Id) < 0) Store(p.Id, p.Default, null);
        }
    }

    /// <summary>The render queue. Lower queues are drawn first: 2000 is for opaque and 3000 for transparent objects. Defaults to that of the shader.</summary>
    public int Queue
    {
        get => queue ?? (shader != null ? shader.Queue : 2000);
        set => queue = value;
    }

    public int Passes => shader != null ? shader.Source.Passes.Count : 0;

    public Texture? MainTexture
    {
        get => GetTexture(MainTextureId);
        set => Set(MainTextureId, value);
    }

    public Colour Colour
    {
        get => GetColour(mainColour);
        set => Set(mainColour, value);
    }

    public Vector2 MainScale
    {
        get => mainScale;
        set => (mainScale, Revision) = (value, Revision + 1);
    }

    public Vector2 MainOffset
    {
        get => mainOffset;
        set => (mainOffset, Revision) = (value, Revision + 1);
    }

    /// <summary>
    /// Asks the shader, not the stored values, so it is false for everything while there is no
    /// shader.
    /// </summary>
    public bool Has(int id) => shader != null && shader.Declares(id, out _);
    public bool Has(string name) => Has(Shader.PropertyId(name));

    internal IEnumerable<Texture?> Textures => values.Take(valueCount).Select(static value => value.Texture);
    /// <summary>
    /// A slot has 4 bytes for the ID, 16 for the numbers and 8 for the reference, padded to 32.
    /// Spare slots count, but the textures themselves do not.
    /// </summary>
    protected internal override long HeldBytes => values.Length * 32L;

    public float GetFloat(int id) => GetVector(id).x;
    public int GetInt(int id) => (int)GetFloat(id);
    public Colour GetColour(int id) => GetVector(id);
    /// <summary>
    /// An ID without a stored value gives zeros.
    /// </summary>
    public Vector4 GetVector(int id) => Find(id) is >= 0 and var i ? values[i].Numbers : default;
    /// <summary>
    /// A texture whose IsNone is true is reported as null.
    /// </summary>
    public Texture? GetTexture(int id) => Find(id) is >= 0 and var i && values[i].Texture is { IsNone: false } t ? t : null;
    public float GetFloat(string name) => GetFloat(Shader.PropertyId(name));
    public int GetInt(string name) => GetInt(Shader.PropertyId(name));
    public Colour GetColour(string name) => GetColour(Shader.PropertyId(name));
    public Vector4 GetVector(string name) => GetVector(Shader.PropertyId(name));
    public Texture? GetTexture(string name) => GetTexture(Shader.PropertyId(name));

    public void Set(int id, float v) => Write(id, new Vector4(v, 0f, 0f, 0f), null);
    /// <summary>
    /// Integers are kept as floats, so those beyond 16,777,216 can be rounded.
    /// </summary>
    public void Set(int id, int v) => Write(id, new Vector4(v, 0f, 0f, 0f), null);
    public void Set(int id, Colour v) => Write(id, v, null);
    public void Set(int id, Vector4 v) => Write(id, v, null);
    public void Set(int id, Texture? v) => Write(id, default, v);
    public void Set(string name, float v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, int v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Colour v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Vector4 v) => Set(Shader.PropertyId(name), v);
    public void Set(string name, Texture? v) => Set(Shader.PropertyId(name), v);

    public void Keyword(string keyword, bool on)
    {
        // Add and Remove return false if nothing changed, so repeating a call does not raise
        // Revision.
        if (on ? keywords.Add(keyword) : keywords.Remove(keyword)) Revision++;
    }

    public bool HasKeyword(string keyword) => keywords.Contains(keyword);

    /// <summary>Gets a bit mask of the shader's keywords that are enabled.</summary>
    internal uint Variant
    {
        get
        {
            if (variantRevision == Revision || shader is null) return variant;
            variant = 0;
            var offered = shader.Source.Keywords;
            // Bit i stands for the shader's keyword i. If it offers A, B and C, and A and C are
            // enabled, the mask is 1 | 4 = 5.
            for (var i = 0; i < offered.Count; i++)
                if (keywords.Contains(offered[i])) variant |= 1u << i;
            variantRevision = Revision;
            return variant;
        }
    }

    int Find(int id)
    {
        for (var i = 0; i < valueCount; i++)
            if (values[i].Id == id) return i;
        return -1;
    }

    void Write(int id, Vector4 numbers, Texture? texture)
    {
        if (!Has(id)) return;
        Store(id, numbers, texture);
    }

    void Store(int id, Vector4 numbers, Texture? texture)
    {
        var i = Find(id);
        if (i < 0)
        {
            // The capacity grows from 0 to 8, 16, 32 and so on.
            if (valueCount == values.Length) Array.Resize(ref values, Math.Max(8, valueCount * 2));
            i = valueCount++;
        }
        else if (ReferenceEquals(values[i].Texture, texture) && values[i].Numbers.Equals(numbers))
        {
            // An equal value leaves Revision alone, which avoids sending the material's values
            // again.
            return;
        }
        values[i] = new Value { Id = id, Numbers = numbers, Texture = texture };
        Revision++;
    }
}
