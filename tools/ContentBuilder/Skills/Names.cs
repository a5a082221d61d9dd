using System.Text.Json.Nodes;

namespace ContentBuilder.Skills;

/// <summary>
/// Finds the IDs of the effects, sounds, buffs, roles and other rows that skills, buffs and items refer to by name, and checks that animation clips
/// exist.
/// </summary>
/// <param name="rows">Returns the handwritten rows of a table.</param>
/// <param name="clipsOf">Returns the names of the clips in an animation file.</param>
sealed class Names(Func<string, JsonArray> rows, Func<string, IReadOnlySet<string>> clipsOf)
{
    readonly Dictionary<string, Dictionary<string, JsonNode>> known = [];

    /// <summary>The IDs of the current skill's units, keyed by name.</summary>
    public Dictionary<string, int> Units { get; set; } = [];

    /// <summary>The IDs of the buffs that were written with named fields, keyed by name.</summary>
    public Dictionary<string, int> Buffs { get; } = [];

    public int Find(Means means, SourceValue value) => means switch
    {
        Means.Effect => Find("Effects", "EffectPath", "EffectID", value, "effect"),
        Means.Sound => Find("Sounds", "Name", "Id", value, "sound"),
        Means.Buff when value.IsText && Buffs.TryGetValue(value.Text, out var buff) => buff,
        Means.Buff => Find("BuffTable", "Id", "Id", value, "buff"),
        Means.Role => Find("RoleAttr", "Id", "Id", value, "role"),
        Means.Body => BodyOf(value),
        Means.Type => Find("ItemType", "Type", "TypeId", value, "item type"),
        Means.Calling => Find("PlayerCombination", "Display", "Id", value, "group of professions"),
        _ => Units.TryGetValue(value.Text, out var unit) ? unit : throw value.Fault($"this skill has no unit {value.Text}"),
    };

    /// <summary>Returns the ID of a role's body model.</summary>
    public int BodyOf(SourceValue role) => Find("RoleAttr", "Id", "ModelId", role, "role");

    public void CheckClip(SourceValue clip, IEnumerable<int> bodies)
    {
        foreach (var body in bodies)
        {
            var file = (string?)RowOf("RoleModel", "Id", body.ToString())?["AnimPath"]
                ?? throw clip.Fault($"RoleModel has no body {body} with an AnimPath");
            if (!clipsOf(file).Contains(clip.Text)) throw clip.Fault($"{file} has no clip {clip.Text}");
        }
    }

    public int AttributeOf(string name, SourceValue at) =>
        (int)(RowOf("GameAtb", "TraitName", name)?["Id"] ?? throw at.Fault($"there is no attribute {name}"))!;

    public int Count(string table) => rows(table).Count;
    public JsonObject FirstRow(string table) => rows(table)[0]!.AsObject();

    int Find(string table, string by, string id, SourceValue value, string what) =>
        (int)(RowOf(table, by, Text(value))?[id] ?? throw value.Fault($"there is no {what} {Text(value)}"))!;

    static string Text(SourceValue value) => value.IsText ? value.Text : value.Number.ToString();

    /// <summary>Returns the first row with the given value in a column, or null if there is none.</summary>
    public JsonNode? RowOf(string table, string by, string name)
    {
        var key = table + "." + by;
        if (!known.TryGetValue(key, out var found))
        {
            known[key] = found = [];
            foreach (var row in rows(table)) if (row![by] is { } value) found.TryAdd(value.ToString(), row);
        }
        return found.GetValueOrDefault(name);
    }
}
