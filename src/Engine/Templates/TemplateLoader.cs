/*
 * Turns JSON text into a Template, a list of object, component and value plans from which copies
 * are built later. TemplateLoader.Load parses the text and hands the root to a TemplateReader made
 * for that one file. AddObject walks the tree depth first, appending to Objects and queueing
 * component fields in unread; only when the tree is complete does Read resolve those fields.
 * Parents therefore have lower indexes than their children, which the searches and BuildAll rely
 * on. Embedded templates are copied into the same list with their indexes shifted. Faults are
 * logged and reading goes on.
 */
using System.Text.Json;

namespace Engine;

/// <summary>Finds the assets that a template refers to: "bundle:asset", ":asset" for the same bundle, or "builtin:path".</summary>
public interface IAssetLinks
{
    /// <summary>
    /// For embedding, null or anything that is not a Template counts as missing: the loader logs a
    /// fault and puts a cube in its place.
    /// </summary>
    EngineObject? Find(string reference, Type type);
}

/// <summary>
/// Loads object trees from JSON. The format is described in README.md in this folder. Errors are logged with file, object, component and field, and
/// only the faulty part is skipped.
/// </summary>
public static class TemplateLoader
{
    /// <summary>
    /// Without these options, a comment or trailing comma would raise a JsonException and the whole
    /// file would be lost.
    /// </summary>
    static readonly JsonDocumentOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Returns null if the text is not valid JSON.</summary>
    public static Template? Load(ReadOnlyMemory<byte> json, string file, IAssetLinks? links = null)
    {
        try
        {
            // Some Windows editors add a byte order mark.
            if (json.Span.StartsWith("\uFEFF"u8)) json = json[3..];
            // Elements are views into this document, including those queued in unread, so Read has
            // to finish with them before the document is disposed on return.
            using var document = JsonDocument.Parse(json, options);
            return new TemplateReader(file, links).Read(document.RootElement);
        }
        catch (JsonException e)
        {
            Log.Error($"{file}, line {e.LineNumber + 1}: not valid JSON: {e.Message}");
            return null;
        }
    }

    public static Template? Load(string json, string file = "template", IAssetLinks? links = null) =>
        Load(System.Text.Encoding.UTF8.GetBytes(json), file, links);
}

/// <summary>Converts a file to a <see cref="Template"/>. It reads all objects and components before the fields, which may refer to any of them.</summary>
sealed class TemplateReader(string file, IAssetLinks? links)
{
    readonly Template template = new();
    /// <summary>
    /// Fields wait here in file order. The order matters because values are applied in sequence, so
    /// a later value for the same member wins.
    /// </summary>
    readonly List<(int Object, ComponentPlan Component, JsonElement Fields)> unread = [];

    internal List<ObjectPlan> Objects => template.Objects;
    internal IAssetLinks? Links => links;

    /// <summary>
    /// Accepts two forms: an object with "objects", which lists the top-level trees and may add
    /// settings and a name, or a single tree, whose root also names the template.
    /// </summary>
    public Template Read(JsonElement root)
    {
        if (root.ValueKind != JsonValueKind.Object)
        {
            // The result is an empty template, not null, and Embed treats an empty one as missing.
            Fault("the file", "must contain a JSON object");
            return template;
        }
        if (root.TryGetProperty("objects", out var all))
        {
            foreach (var o in Items(all, "objects")) AddObject(o, -1);
            if (root.TryGetProperty("settings", out var settings)) ReadSettings(settings);
            if (root.TryGetProperty("name", out var name)) template.Name = name.GetString() ?? "";
        }
        else
        {
            AddObject(root, -1);
            template.Name = Objects.Count > 0 ? Objects[0].Name : "";
        }
        // Runs last so that a field can refer to an object further down the file. Values for
        // embedded components land behind the copied ones and thereby override them.
        foreach (var (o, component, fields) in unread) ReadFields(o, component, fields);
        return template;
    }

    internal void Fault(string place, string what) => Log.Error($"{file}: {place}: {what}.");

    /// <summary>
    /// Gives for example "Tank/Turret/Gun". The recursion ends because a parent's index is lower
    /// than its child's.
    /// </summary>
    internal string PathOf(int i) => Objects[i].Parent < 0 ? Objects[i].Name : $"{PathOf(Objects[i].Parent)}/{Objects[i].Name}";

    /// <summary>Returns the index of a child by path ("a/b"), or -1 if there is none. A parent of -1 stands for the top level.</summary>
    internal int ChildAt(int parent, ReadOnlySpan<char> path)
    {
        var cut = path.IndexOf('/');
        var first = cut < 0 ? path : path[..cut];
        // Children come after their parent, so the search can start there; for -1 it starts at 0.
        for (var i = parent + 1; i < Objects.Count; i++)
        {
            if (Objects[i].Parent != parent || !first.SequenceEqual(Objects[i].Name)) continue;
            if (cut < 0) return i;
            // If several siblings are called "a" and only the second contains "b", "a/b" is still
            // found, because a failed descent moves on to the next sibling.
            if (ChildAt(i, path[(cut + 1)..]) is >= 0 and var found) return found;
        }
        return -1;
    }

    void AddObject(JsonElement json, int parent)
    {
        if (json.ValueKind != JsonValueKind.Object)
        {
            Fault(parent < 0 ? "the top level" : PathOf(parent), $"a child must be an object, not {json.ValueKind}");
            return;
        }
        // A missing name, or one that is not a string, becomes empty. Such a child never matches
        // an existing one.
        var name = json.TryGetProperty("name", out var n) && n.ValueKind == JsonValueKind.String ? n.GetString()! : "";
        var layerGiven = json.TryGetProperty("layer", out _);

        // In an embedded template, a child with the name of an existing one changes that child.
        var at = parent >= 0 && name.Length > 0 && IsEmbedded(parent) ? ChildAt(parent, name) : -1;
        if (at < 0)
        {
            // Both ways of adding append to the list, so this is the index of the new object or of
            // the embedded root.
            at = Objects.Count;
            var embeds = json.TryGetProperty("template", out var other);
            if (!embeds || !Embed(other, parent, name))
            {
                // A layer of -1 means not set. A root keeps it so that a template embedding this
                // one can supply the layer.
                Objects.Add(new ObjectPlan { Name = name, Parent = parent, Layer = parent < 0 ? -1 : Objects[parent].Layer });
                if (embeds) Objects[at].Components.Add(Cube());
            }
            else if (!layerGiven)
            {
                InheritLayer(at, parent < 0 ? -1 : Objects[parent].Layer);
            }
        }
        var plan = Objects[at];
        // The object's own keys come before its children, wherever they stand in the file: new
        // children copy the layer, and SetLayer would otherwise overwrite layers the children
        // chose.
        foreach (var key in json.EnumerateObject())
        {
            // Each key has its own try, so "active": 1 is reported and skipped while the other
            // keys still count.
            try
            {
                ReadKey(plan, at, key);
            }
            catch (Exception e) when (e is InvalidOperationException or FormatException)
            {
                Fault(PathOf(at), $"\"{key.Name}\" cannot be {key.Value.GetRawText()}");
            }
        }
        if (json.TryGetProperty("components", out var components))
            foreach (var c in Items(components, PathOf(at))) AddComponent(at, c);
        if (json.TryGetProperty("children", out var children))
            foreach (var child in Items(children, PathOf(at))) AddObject(child, at);
    }

    void ReadKey(ObjectPlan plan, int at, JsonProperty key)
    {
        switch (key.Name)
        {
            case "active":
                plan.Active = key.Value.GetBoolean();
                break;
            case "layer":
                var layer = key.Value.ValueKind == JsonValueKind.Number ? key.Value.GetInt32() : Layers.Number(key.Value.GetString()!);
                if (layer is < 0 or > 31) Fault(PathOf(at), $"there is no layer {key.Value.GetRawText()}");
                else SetLayer(at, layer);
                break;
            case "tag":
                plan.Tag = key.Value.GetString()!;
                break;
            case "position":
                plan.Position = ValueReader.Vector(key.Value);
                break;
            case "rotation":
                plan.Rotation = ValueReader.Rotation(key.Value);
                break;
            case "scale":
                // A single number scales evenly: 2 becomes (2, 2, 2).
                plan.Scale = key.Value.ValueKind == JsonValueKind.Number ? Vector3.One * key.Value.GetSingle() : ValueReader.Vector(key.Value);
                break;
            // AddObject handles these keys itself; they are listed only to keep them from being
            // reported as unknown.
            case "name" or "template" or "components" or "children":
                break;
            default:
                Fault(PathOf(at), $"an object has no \"{key.Name}\"");
                break;
        }
    }

    void AddComponent(int at, JsonElement json)
    {
        var typeName = json.ValueKind == JsonValueKind.String ? json.GetString()
            : json.ValueKind == JsonValueKind.Object && json.TryGetProperty("type", out var t) ? t.GetString() : null;
        if (typeName is null)
        {
            Fault(PathOf(at), "a component needs a \"type\"");
            return;
        }
        if (ComponentTypes.Find(typeName) is not { } type)
        {
            Fault(PathOf(at), $"there is no component type {typeName}");
            return;
        }
        // In an embedded object, a component of exactly the same type is changed instead of added.
        // Elsewhere, naming a type twice gives two components.
        var known = IsEmbedded(at) ? Objects[at].Components.Find(c => c.Type == type) : null;
        if (known is null) Objects[at].Components.Add(known = new ComponentPlan(type, template.ComponentSlots++));
        if (json.ValueKind == JsonValueKind.Object) unread.Add((at, known, json));
    }

    void ReadFields(int at, ComponentPlan component, JsonElement json)
    {
        var members = Members.Of(component.Type);
        foreach (var key in json.EnumerateObject())
        {
            switch (key.Name)
            {
                case "type":
                    break;
                case "enabled":
                    // Only a literal false disables the component.
                    component.Enabled = key.Value.ValueKind != JsonValueKind.False;
                    break;
                // Fields that are themselves called "type" or "enabled" have to be in this object.
                case "fields" when key.Value.ValueKind == JsonValueKind.Object:
                    foreach (var field in key.Value.EnumerateObject()) ReadField(field);
                    break;
                default:
                    ReadField(key);
                    break;
            }
        }

        void ReadField(JsonProperty key)
        {
            // Reads like "Tank/Gun: Turret.speed". It is kept in the plan too, so errors while
            // copying can name the field.
            var place = $"{PathOf(at)}: {component.Type.Name}.{key.Name}";
            if (members.Find(key.Name) is not { } member)
            {
                Fault(place, "there is no such field");
                return;
            }
            // The default scope (0, 0) means that references count from the start of this
            // template, even for a field of an embedded object.
            if (new ValueReader(this, at, place).Read(key.Value, member.Type) is { } value)
                component.Values.Add(new MemberPlan(member, value, default, $"{file}: {place}"));
        }
    }

    void ReadSettings(JsonElement json)
    {
        foreach (var key in json.EnumerateObject())
        {
            var property = typeof(RenderSettings).GetProperties().FirstOrDefault(p => p.Name.Equals(key.Name, StringComparison.OrdinalIgnoreCase));
            if (property is not { SetMethod.IsPublic: true }) Fault("settings", $"there is no setting {key.Name}");
            else if (new ValueReader(this, -1, $"settings: {key.Name}").Read(key.Value, property.PropertyType) is { } value)
                template.Settings.Add(new SettingPlan(property, value));
        }
    }

    /// <summary>
    /// Indexes of objects copied from other templates. Children and components given for these are
    /// matched with existing ones before anything is added.
    /// </summary>
    readonly HashSet<int> embedded = [];
    bool IsEmbedded(int at) => embedded.Contains(at);

    /// <summary>Inserts the first tree of another template, with a name and parent given by this file.</summary>
    bool Embed(JsonElement reference, int parent, string name)
    {
        if (reference.ValueKind != JsonValueKind.String || links?.Find(reference.GetString()!, typeof(Template)) is not Template other || other.Objects.Count == 0)
        {
            Fault(parent < 0 ? name : $"{PathOf(parent)}/{name}", $"there is no template {reference.GetRawText()}");
            return false;
        }
        // Must be taken before anything is appended, as it is the offset for all copied indexes.
        // With 3 objects and 5 slots present, the other template's object 1 with parent 0 becomes
        // object 4 with parent 3, and its slot 2 becomes 7.
        var scope = new InnerScope(Objects.Count, template.ComponentSlots);
        foreach (var plan in other.Objects)
        {
            embedded.Add(Objects.Count);
            // Plans are rebuilt rather than shared, because this file may change their name, layer
            // and values, which must not affect the other template. Offsets of nested scopes add
            // up: (2, 1) becomes (5, 6) in the example above.
            Objects.Add(new ObjectPlan
            {
                Name = plan.Name, Parent = plan.Parent < 0 ? parent : plan.Parent + scope.FirstObject, Active = plan.Active, Layer = plan.Layer, Tag = plan.Tag,
                Position = plan.Position, Rotation = plan.Rotation, Scale = plan.Scale,
                Components = [.. plan.Components.Select(c => new ComponentPlan(c.Type, c.Slot + scope.FirstComponent)
                {
                    Enabled = c.Enabled,
                    Values = [.. c.Values.Select(v => v with { Scope = new InnerScope(v.Scope.FirstObject + scope.FirstObject, v.Scope.FirstComponent + scope.FirstComponent) })],
                })],
            });
        }
        template.ComponentSlots += other.ComponentSlots;
        // Without a name in this file, the root keeps the one from its own template.
        if (name.Length > 0) Objects[scope.FirstObject].Name = name;
        return true;
    }

    /// <summary>Returns a visible replacement for a missing template.</summary>
    ComponentPlan Cube()
    {
        var members = Members.Of(typeof(MeshRenderer));
        // This is an ordinary plan with its own slot and two member values, so building a copy
        // needs no special case for missing templates.
        return new ComponentPlan(typeof(MeshRenderer), template.ComponentSlots++)
        {
            Values =
            [
                new MemberPlan(members.Find(nameof(MeshRenderer.Mesh))!, new SameValue(Mesh.Cube()), default, file),
                new MemberPlan(members.Find(nameof(Renderer.SharedMaterial))!, new SameValue(new Material(Shader.Find(Rendering.ErrorShader))), default, file),
            ],
        };
    }

    /// <summary>Sets the layer of embedded objects that have none of their own.</summary>
    void InheritLayer(int first, int layer)
    {
        // Going to the end of the list is right only directly after Embed, when nothing but the
        // embedded objects follows.
        for (var i = first; i < Objects.Count; i++)
            if (Objects[i].Layer < 0) Objects[i].Layer = layer;
    }

    /// <summary>Sets the layer of an object and its existing children, which come from an embedded template.</summary>
    void SetLayer(int at, int layer)
    {
        // Replaces layers the embedded template had set as well. A newly added plain object has no
        // children yet, so only its own layer changes.
        Objects[at].Layer = layer;
        for (var i = at + 1; i < Objects.Count; i++)
            if (Objects[i].Parent == at) SetLayer(i, layer);
    }

    IEnumerable<JsonElement> Items(JsonElement list, string place)
    {
        // An empty result after the fault lets callers loop without a check.
        if (list.ValueKind == JsonValueKind.Array) return list.EnumerateArray();
        Fault(place, $"expected a list, not {list.ValueKind}");
        return [];
    }
}
