/*
 * Turns the JSON of a template field into a ValuePlan, which later makes the real value for a copy
 * of the template. Read is the entry point and is also called again for list elements and nested
 * members, so a bad one is reported by itself. ReadAs picks a converter by field type. Converters
 * throw on a mismatch and Read logs it, while failed lookups log through Refuse; a null result
 * therefore means that a fault has been reported. References become indices and slots from
 * reader.Objects, so the objects and components they name must be listed there beforehand.
 */
using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>Reads a value of a template and converts it to the type of its field.</summary>
sealed class ValueReader(TemplateReader reader, int owner, string place)
{
    /// <summary>Logs an error and returns null if the value does not match the type.</summary>
    public ValuePlan? Read(JsonElement json, Type type)
    {
        try
        {
            // A field of type int? is read as int. Nothing is lost, because a boxed int? that has
            // a value is a boxed int.
            return ReadAs(json, Nullable.GetUnderlyingType(type) ?? type);
        }
        catch (Exception e) when (e is InvalidOperationException or FormatException or OverflowException or ArgumentException)
        {
            var text = json.GetRawText();
            return Refuse($"{(text.Length > 60 ? text[..60] + "..." : text)} is not a valid {type.Name}");
        }
    }

    /// <summary>
    /// Two numbers are enough: [1, 2] gives (1, 2, 0). A direct caller gets an exception for bad
    /// input, since the logging happens in Read.
    /// </summary>
    public static Vector3 Vector(JsonElement json)
    {
        var v = Numbers(json, 2, 3);
        return new Vector3(v[0], v[1], v.Length > 2 ? v[2] : 0f);
    }

    /// <summary>Reads three Euler angles in degrees, or the four components of a quaternion.</summary>
    public static Quaternion Rotation(JsonElement json) =>
        Numbers(json, 3, 4) is { Length: 4 } q ? new Quaternion(q[0], q[1], q[2], q[3]) : Quaternion.FromEuler(Vector(json));

    /// <summary>
    /// Returns null so that a caller can report a fault and give up in a single expression.
    /// </summary>
    ValuePlan? Refuse(string what)
    {
        reader.Fault(place, what);
        return null;
    }

    /// <summary>
    /// The order of the tests matters. Simple has to run before Nested, or a struct such as Vector3
    /// would be read member by member. Types that no test accepts end in the refusal at the bottom.
    /// </summary>
    ValuePlan? ReadAs(JsonElement json, Type type)
    {
        // Null has to be handled before Simple, which would store the text "null" in a string
        // field.
        if (json.ValueKind == JsonValueKind.Null) return type.IsValueType ? Refuse($"null is not a valid {type.Name}") : new SameValue(null);
        // A number is taken as it is, even if no enum member has that value. Names are matched
        // without regard to case.
        if (type.IsEnum) return new SameValue(json.ValueKind == JsonValueKind.Number ? Enum.ToObject(type, json.GetInt64()) : Enum.Parse(type, json.GetString()!, true));
        if (typeof(EngineObject).IsAssignableFrom(type)) return Reference(json.GetString()!, type);
        if (type == typeof(EventBinding)) return Binding(json.GetString()!);
        if (type == typeof(Curve)) return new CurveValue(ReadCurve(json));
        if (type == typeof(object)) return Any(json);
        // Null from Simple means that the type is not one of its types, so the search goes on.
        if (Simple(json, type) is { } simple) return new SameValue(simple);
        if (ElementOf(type) is { } element) return List(json, type, element);
        // Abstract types are excluded because Record creates an instance of exactly this type.
        if (json.ValueKind == JsonValueKind.Object && !type.IsAbstract) return Nested(json, type);
        return Refuse($"a field of type {type.Name} cannot be set in a template");
    }

    static object? Simple(JsonElement json, Type type)
    {
        if (type == typeof(bool)) return json.GetBoolean();
        // Other JSON is kept as its source text, so 5 becomes "5".
        if (type == typeof(string)) return json.ValueKind == JsonValueKind.String ? json.GetString() : json.GetRawText();
        if (type == typeof(int)) return json.ValueKind == JsonValueKind.Number ? json.GetInt32() : LayerMask(json);
        // Text allows values that JSON numbers cannot express, such as "Infinity". The invariant
        // culture keeps "0.5" independent of the system language.
        if (type == typeof(float)) return json.ValueKind == JsonValueKind.String ? float.Parse(json.GetString()!, CultureInfo.InvariantCulture) : json.GetSingle();
        // Takes the primitives not handled above. Decimal holds a long exactly, and a number that
        // is too large, such as 300 for a byte, overflows and is reported by Read.
        if (type.IsPrimitive) return Convert.ChangeType(json.GetDecimal(), type, CultureInfo.InvariantCulture);
        if (type == typeof(Vector2)) return (Vector2)Vector(json);
        if (type == typeof(Vector3)) return Vector(json);
        if (type == typeof(Vector4)) return Numbers(json, 4, 4) is var v ? new Vector4(v[0], v[1], v[2], v[3]) : null;
        if (type == typeof(Quaternion)) return Rotation(json);
        if (type == typeof(Rect)) return Numbers(json, 4, 4) is var r ? new Rect(r[0], r[1], r[2], r[3]) : null;
        if (type == typeof(Bounds)) return Numbers(json, 6, 6) is var b ? new Bounds(new Vector3(b[0], b[1], b[2]), new Vector3(b[3], b[4], b[5])) : null;
        if (type == typeof(Colour)) return ReadColour(json);
        return null;
    }

    /// <summary>Reads a layer mask from one or more names: "UIBase" or ["UIBase", "UIPop"].</summary>
    static int LayerMask(JsonElement json)
    {
        var names = json.ValueKind == JsonValueKind.Array ? json.EnumerateArray().Select(static x => x.GetString()!).ToArray() : [json.GetString()!];
        var mask = 0;
        // Sets one bit per layer: numbers 3 and 5 give 8 | 32 = 40. An unknown name fails the
        // whole mask instead of being left out.
        foreach (var name in names) mask |= Layers.Number(name) is >= 0 and var n ? 1 << n : throw new FormatException();
        return mask;
    }

    static Colour ReadColour(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.String) return Colour.Parse(json.GetString()) ?? throw new FormatException();
        var c = Numbers(json, 3, 4);
        return new Colour(c[0], c[1], c[2], c.Length > 3 ? c[3] : 1f);
    }

    /// <summary>
    /// Both limits are inclusive. Callers index the result without further checks, so the minimum
    /// must cover the elements they read unconditionally.
    /// </summary>
    static float[] Numbers(JsonElement json, int least, int most)
    {
        var found = json.EnumerateArray().Select(static x => x.GetSingle()).ToArray();
        return found.Length >= least && found.Length <= most ? found : throw new FormatException();
    }

    /// <summary>Reads a curve. It is a list of keys [time, value, in-slope, out-slope], or an object with "keys", "before" and "after".</summary>
    static Curve ReadCurve(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Object)
        {
            var curve = ReadCurve(json.GetProperty("keys"));
            if (json.TryGetProperty("before", out var before)) curve.Before = Enum.Parse<CurveWrap>(before.GetString()!, true);
            if (json.TryGetProperty("after", out var after)) curve.After = Enum.Parse<CurveWrap>(after.GetString()!, true);
            return curve;
        }
        // Slope uses neighbouring keys, so the keys must be in order of time. Keys with equal
        // times stay in their written order, and the slope between them is 0 to avoid dividing by
        // zero.
        var keys = json.EnumerateArray().Select(static k => Numbers(k, 2, 4)).OrderBy(static k => k[0]).ToArray();
        // Keys without slopes are connected by straight lines.
        float Slope(int i) => i < 0 || i + 1 >= keys.Length || keys[i + 1][0] == keys[i][0] ? 0f : (keys[i + 1][1] - keys[i][1]) / (keys[i + 1][0] - keys[i][0]);
        // For [0, 0], [2, 1], [3, 1], the middle key gets in-slope 0.5 and out-slope 0. A key with
        // three numbers uses the third for both slopes, because k[^1] is then k[2].
        return new Curve([.. keys.Select((k, i) => k.Length == 2 ? new CurveKey(k[0], k[1], Slope(i - 1), Slope(i)) : new CurveKey(k[0], k[1], k[2], k[^1]))]);
    }

    /// <summary>
    /// Matches arrays and List&lt;T&gt; itself, not classes derived from it or list interfaces.
    /// </summary>
    static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    /// <summary>
    /// A bad element does not fail the list. Floats [1, "x", 3] become 1, 0, 3 with a fault logged,
    /// whereas a bad event handler is dropped.
    /// </summary>
    ValuePlan List(JsonElement json, Type type, Type element)
    {
        // A single value counts as a list with one element, because most event lists have only one handler.
        var items = json.ValueKind == JsonValueKind.Array ? json.EnumerateArray().ToArray() : [json];
        var plans = new List<ValuePlan>();
        foreach (var item in items)
            if (Read(item, element) is { } plan) plans.Add(plan);
            // Keep an empty element in other lists, because code may rely on the indices.
            else if (element != typeof(EventBinding)) plans.Add(new SameValue(element.IsValueType ? Activator.CreateInstance(element) : null));
        return new Sequence(type, element, [.. plans]);
    }

    /// <summary>
    /// An unknown or invalid member is reported and skipped, and the others are still set. Members
    /// that the JSON leaves out keep what the constructor gives them. If a key occurs twice, the
    /// later value is set last.
    /// </summary>
    Record Nested(JsonElement json, Type type)
    {
        var members = Members.Of(type);
        var values = new List<(Member, ValuePlan)>();
        foreach (var key in json.EnumerateObject())
        {
            if (members.Find(key.Name) is not { } member) Refuse($"{type.Name} has no field {key.Name}");
            else if (Read(key.Value, member.Type) is { } value) values.Add((member, value));
        }
        return new Record(type, [.. values]);
    }

    /// <summary>
    /// Serves fields of type object and handler arguments, where the JSON alone decides the type.
    /// The '@' case must come before plain text.
    /// </summary>
    ValuePlan? Any(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.String when json.GetString()! is ['@', ..] s => Reference(s, typeof(object)),
        JsonValueKind.String => new SameValue(json.GetString()),
        JsonValueKind.Number => new SameValue(json.TryGetInt32(out var i) ? i : json.GetSingle()),
        JsonValueKind.True or JsonValueKind.False => new SameValue(json.GetBoolean()),
        _ => throw new FormatException(),
    };

    /// <summary>Reads a reference to an object or component of the template ("@path" or "@path:Component") or to an asset.</summary>
    ValuePlan? Reference(string text, Type type)
    {
        if (text.Length == 0) return new SameValue(null);
        if (text[0] != '@') return Asset(text, type);
        var cut = text.IndexOf(':');
        var at = ObjectAt(cut < 0 ? text.AsSpan(1) : text.AsSpan(1, cut - 1));
        if (at < 0) return Refuse($"there is no object {text}");
        if (cut >= 0) return ComponentOn(at, text[(cut + 1)..]);
        if (type.IsAssignableFrom(typeof(SceneObject))) return new InnerObject(at);
        if (type == typeof(Transform)) return new InnerTransform(at);
        // Takes the first component that fits. The plan stores its slot, because the component
        // itself differs from copy to copy.
        var component = reader.Objects[at].Components.Find(c => type.IsAssignableFrom(c.Type));
        return component is null ? Refuse($"{text} has no {type.Name}") : new InnerComponent(component.Slot);
    }

    ValuePlan? ComponentOn(int at, string typeName)
    {
        if (typeName == nameof(Transform)) return new InnerTransform(at);
        return ComponentPlanOn(at, typeName) is { } found ? new InnerComponent(found.Slot) : Refuse($"{reader.PathOf(at)} has no component {typeName}");
    }

    ComponentPlan? ComponentPlanOn(int at, string typeName)
    {
        var type = ComponentTypes.Find(typeName);
        // With a known type, derived components match too. Otherwise the exact type name has to
        // match.
        return reader.Objects[at].Components.Find(c => type is not null ? type.IsAssignableFrom(c.Type) : c.Type.Name == typeName);
    }

    ValuePlan? Asset(string reference, Type type)
    {
        // A field for an object or component can refer to a template, which is represented by its prototype.
        var asTemplate = type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type);
        var found = reader.Links?.Find(reference, asTemplate ? typeof(Template) : type);
        if (found == null)
        {
            // The fault is logged even when a replacement is returned.
            var refused = Refuse($"there is no {(asTemplate ? "template" : type.Name)} {reference}");
            // Show a visible replacement for missing textures and meshes.
            return type.IsAssignableFrom(typeof(Picture)) && typeof(Texture).IsAssignableFrom(type) ? new SameValue(Picture.Replacement())
                : type == typeof(Mesh) ? new SameValue(Mesh.Cube()) : refused;
        }
        if (!asTemplate) return new SameValue(found);
        var original = ((Template)found).Prototype;
        if (type == typeof(SceneObject)) return new SameValue(original);
        return original.Get(type) is { } c ? new SameValue(c) : Refuse($"{reference} has no {type.Name}");
    }

    /// <summary>
    /// Finds an object by path. Paths are relative to the owner ("a/b", "../a") or start at the top ("/a/b"). If there is only one tree, "/" is its
    /// root.
    /// </summary>
    int ObjectAt(ReadOnlySpan<char> path)
    {
        // A negative index stands for the level above the roots.
        var at = owner;
        if (path.StartsWith("/"))
        {
            path = path[1..];
            // Index 0 is used as the single root, so that root must come first in the list. "/a"
            // is then a child of the root; with several trees, "a" is itself a root.
            at = reader.Objects.Count(static o => o.Parent < 0) == 1 ? 0 : -1;
            if (at < 0 && path.Length > 0) return reader.ChildAt(-1, path);
        }
        while (path is ".." || path.StartsWith("../"))
        {
            // Stepping up from a root gives a negative index, and a further ".." must stop here
            // before it is used to index the list.
            if (at < 0) return -1;
            at = reader.Objects[at].Parent;
            path = path.Length > 3 ? path[3..] : default;
        }
        return path.Length == 0 || path is "." || at < 0 ? at : reader.ChildAt(at, path);
    }

    /// <summary>
    /// Reads an event handler: "@path:Component.Method", optionally with an argument such as "…Method(5)", "(\"text\")", "(true)", "(@path)" or
    /// "(sender)".
    /// </summary>
    ValuePlan? Binding(string text)
    {
        int colon = text.IndexOf(':'), dot = colon < 0 ? -1 : text.IndexOf('.', colon), bracket = dot < 0 ? -1 : text.IndexOf('(', dot);
        if (text is not ['@', ..] || dot < 0 || (bracket >= 0 && text[^1] != ')')) return Refuse($"an event handler must have the form \"@path:Component.Method\", not \"{text}\"");
        var at = ObjectAt(text.AsSpan(1, colon - 1));
        if (at < 0) return Refuse($"there is no object {text[..colon]}");
        var typeName = text[(colon + 1)..dot];
        if (ComponentPlanOn(at, typeName) is not { } component) return Refuse($"{reader.PathOf(at)} has no component {typeName}");
        var method = bracket < 0 ? text[(dot + 1)..] : text[(dot + 1)..bracket];
        // BindingValue stores just the name, so a wrong method is reported here, while the
        // template is read.
        if (NamedMethods.Find(component.Type, method) is not { IsPublic: true }) return Refuse($"{component.Type.Name} has no public method {method}");
        var argument = bracket < 0 ? new SameValue(null) : Argument(text[(bracket + 1)..^1].Trim());
        // A null argument has already been reported, and the whole handler is dropped with it.
        return argument is null ? null : new BindingValue(new InnerComponent(component.Slot), method, argument);
    }

    ValuePlan? Argument(string text)
    {
        if (text.Length == 0) return new SameValue(null);
        if (text == "sender") return new InnerObject(owner);
        if (text[0] == '@') return Reference(text, typeof(object));
        using var json = JsonDocument.Parse(text);
        // Any copies the value out of the element, so the plan stays usable after the document is
        // disposed. Arrays and objects throw, and Read then reports the whole handler text.
        return Any(json.RootElement);
    }
}
