/*
 * Turns each buff of a source file into a row of BuffTable and the rows it points to: two texts in
 * StrDictionary, one BuffEffect row if it has looks, and one BuffValue row for each change.
 * AddNames first puts the names and ids into the shared Names object, from which Add later
 * resolves references between buffs. Every row is created by NewRow, which collects it in Made by
 * table. Row ids are computed from the buff's id, so the links need no lookup.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace ContentBuilder.Skills;

/// <summary>Converts buffs written with named fields into table rows. The IDs of all rows that belong to a buff start with the buff's ID.</summary>
sealed class BuffTables(Names names)
{
    /// <summary>
    /// Buff 12 has its name at 41012, its description at 42012 and its changes at 120 to 129. To
    /// keep these ranges apart, buff ids must stay below 1000 and a buff can have no more than ten
    /// changes.
    /// </summary>
    const int NamesFrom = 41000, TextsFrom = 42000, PerBuff = 10;

    /// <summary>The rows created so far, keyed by table.</summary>
    public Dictionary<string, JsonArray> Made { get; } = [];

    /// <summary>Registers the names of all buffs in a file. Call this for all files before <see cref="Add"/>, because buffs can refer to each other.</summary>
    public void AddNames(SourceValue file)
    {
        foreach (var buff in file.Items)
        {
            var id = (int)buff["id"].Number;
            // The id is tested first because the dictionary is keyed by name, so TryAdd alone
            // would only notice a repeated name.
            if (names.Buffs.ContainsValue(id) || !names.Buffs.TryAdd(buff["name"].Text, id)) throw buff["id"].Fault($"the id {id} or the name is already taken by another buff");
        }
    }

    public void Add(SourceValue file)
    {
        foreach (var buff in file.Items) AddBuff(buff, (int)buff["id"].Number);
    }

    void AddBuff(SourceValue buff, int id)
    {
        buff.CheckNames(BuffFields.Buff, "id", "name", "text", "excludes", "hidden", "looks", "changes");
        var row = NewRow("BuffTable", "Id", id);
        row.Fill(buff, BuffFields.Buff, names);
        // A buff without "hidden" is shown.
        row.Put("ScreenShow", -1, buff.Find("hidden") is not { Flag: true });
        row.Put("BuffIcon", -1, $"buff_{id}");
        row.Put("BuffName", -1, AddText(NamesFrom + id, buff["name"]));
        row.Put("BuffDes", -1, AddText(TextsFrom + id, buff["text"]));
        // Buffs without a registered name are looked up by id in the handwritten rows. Without
        // "excludes" the array is empty.
        row.Put("ExcludBuffIDs", -1, new JsonArray([.. (buff.Find("excludes")?.Items ?? []).Select(other => (JsonNode)names.Find(Means.Buff, other))]));
        if (buff.Find("looks") is { } looks)
        {
            row.Put("EffectID", -1, id);
            AddLooks(looks, id);
        }
        var changes = buff.Find("changes")?.Items ?? [];
        for (var i = 0; i < changes.Count; i++) AddChange(changes[i], id * PerBuff + i);
        // Must use the same formula as the loop above, or the buff would point to missing rows.
        row.Put("ValueTableID", -1, new JsonArray([.. changes.Select((_, i) => (JsonNode)(id * PerBuff + i))]));
    }

    int AddText(int id, SourceValue text)
    {
        NewRow("StrDictionary", "Id", id).Put("StrDictionary", -1, text.Text);
        return id;
    }

    void AddLooks(SourceValue looks, int id)
    {
        looks.CheckNames(BuffFields.Looks, ["effects", "lights", .. BuffFields.Rims.Select(static rim => rim.Name)]);
        var row = NewRow("BuffEffect", "Id", id);
        row.Fill(looks, BuffFields.Looks, names);
        foreach (var (name, column) in BuffFields.Rims)
            if (looks.Find(name) is { } colour) row.Put(column, -1, Parts(colour));
        if (looks.Find("lights") is { } skills) row.Put("HighLightSkillID", -1, new JsonArray([.. skills.Items.Select(static skill => (JsonNode)(int)skill.Number)]));
        var effects = looks.Find("effects")?.Items ?? [];
        if (effects.Count > 2) throw looks["effects"].Fault("a buff can have at most two effects besides the one at the feet");
        for (var i = 0; i < effects.Count; i++)
        {
            effects[i].CheckNames(BuffFields.Effect);
            // The shift puts the second effect at index 1 of each column. If the first one left a
            // field out, Put fills index 0 with 0 or an empty string.
            row.Fill(effects[i], BuffFields.Effect, names, shift: i);
        }
    }

    void AddChange(SourceValue change, int id)
    {
        change.CheckNames(BuffFields.Change, "of");
        var row = NewRow("BuffValue", "Id", id);
        row.Put("ValueType", -1, BuffFields.Changeable.TryGetValue(change["of"].Text, out var what)
            ? what : throw change["of"].Fault($"buffs can only change these: {string.Join(", ", BuffFields.Changeable.Keys)}"));
        // "by" and "to" share the column Value, so "to" wins if both are given.
        row.Fill(change, BuffFields.Change, names);
    }

    /// <summary>Returns red, green, blue and optionally alpha, each from 0 to 255.</summary>
    static JsonArray Parts(SourceValue colour)
    {
        if (colour.Text.Length is not (6 or 8) || !uint.TryParse(colour.Text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out _))
            throw colour.Fault("a colour must be written as RRGGBB or RRGGBBAA");
        // "FF8000" becomes 255, 128, 0.
        return [.. Convert.FromHexString(colour.Text).Select(static part => (JsonNode)(int)part)];
    }

    Row NewRow(string table, string key, int id)
    {
        var row = new Row(table);
        row.Put(key, -1, id);
        if (!Made.TryGetValue(table, out var rows)) Made[table] = rows = [];
        // The row is added while still almost empty. Callers fill the same object afterwards, so
        // their values appear in Made.
        rows.Add((JsonNode)row.Values);
        return row;
    }
}
