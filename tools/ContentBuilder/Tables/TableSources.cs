using System.Text.Json;
using System.Text.Json.Nodes;
using ContentBuilder.Items;
using ContentBuilder.Skills;
using GCGame.Table;
using ModelMaker;

namespace ContentBuilder.Tables;

/// <summary>Reads the rows of all tables, including those generated from skills, buffs and items.</summary>
public static class TableSources
{
    static readonly JsonDocumentOptions lenient =
        new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    /// <summary>The names of animation clips, keyed by file. Generating a character takes a while, so it is only done if its clips are needed.</summary>
    static readonly Dictionary<string, Lazy<IReadOnlySet<string>>> clips = Studio.Models.ToDictionary(
        static m => m.Key + "_clips", static m => new Lazy<IReadOnlySet<string>>(() => m.Value().Clips.Select(static c => c.Name).ToHashSet()));

    /// <summary>Returns the rows in JSON, keyed by table, for <see cref="TableWriter"/>. Tables without rows are left out.</summary>
    /// <param name="folder">The folder with "&lt;Table&gt;.json" files and the subfolders "skills", "buffs" and "items".</param>
    public static IReadOnlyDictionary<string, string> Read(string folder)
    {
        if (!Directory.Exists(folder)) return new Dictionary<string, string>();
        var rows = new Dictionary<string, JsonArray>();
        ReadEach(folder, path => rows[Path.GetFileNameWithoutExtension(path)] = ReadRows(path));
        var names = new Names(
            table => rows.GetValueOrDefault(table, []),
            static file => clips.TryGetValue(file, out var names) ? names.Value : new HashSet<string>());
        GiveMissions(rows.GetValueOrDefault("MissionDictionary", []), rows.GetValueOrDefault("NPCDialogNew", []), names);
        var (buffs, skills, items) = (new BuffTables(names), new SkillTables(names), new ItemTables(names));
        ReadEach(folder + "/buffs", path => buffs.AddNames(SourceValue.Read(path)));
        ReadEach(folder + "/buffs", path => buffs.Add(SourceValue.Read(path)));
        ReadEach(folder + "/skills", path => skills.Add(SourceValue.Read(path)));
        skills.Finish();
        ReadEach(folder + "/items", path => items.Add(SourceValue.Read(path)));
        foreach (var (table, made) in buffs.Made.Concat(skills.Made).Concat(items.Made))
        {
            foreach (var row in rows.GetValueOrDefault(table, [])) made.Add(row!.DeepClone());
            rows[table] = made;
        }
        return rows.ToDictionary(static table => table.Key, static table => table.Value.ToJsonString());
    }

    /// <summary>Reads all files in a folder, then reports all errors together.</summary>
    static void ReadEach(string folder, Action<string> read)
    {
        if (!Directory.Exists(folder)) return;
        var faults = new List<string>();
        foreach (var path in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                read(path);
            }
            catch (TableSourceException fault)
            {
                faults.Add(fault.Message);
            }
        }
        if (faults.Count > 0) throw new TableSourceException(string.Join('\n', faults));
    }

    /// <summary>Returns the handwritten rows of a table, including the columns they copy from their templates.</summary>
    public static JsonArray ReadRows(string path)
    {
        var table = Path.GetFileNameWithoutExtension(path);
        try
        {
            var rows = JsonNode.Parse(File.ReadAllText(path), documentOptions: lenient) as JsonArray
                ?? throw new TableSourceException($"{table}: the rows must be in an array");
            for (var i = 0; i < rows.Count; i++)
            {
                if (rows[i] is not JsonObject row) throw new TableSourceException($"{table}, row {i + 1}: a row must be an object");
                if (row.Remove("template", out var template)) FillIn(table, row, template, rows.Take(i));
            }
            return rows;
        }
        catch (JsonException fault)
        {
            var line = fault.LineNumber is { } above ? $", line {above + 1}" : "";
            throw new TableSourceException($"{table}{line}: {fault.Message}", fault);
        }
    }

    static void FillIn(string table, JsonObject row, JsonNode? template, IEnumerable<JsonNode?> above)
    {
        var key = TableDescriptors.All.Single(t => t.Name == table).Columns[0].Name;
        var full = above.FirstOrDefault(other => JsonNode.DeepEquals(other![key], template))
            ?? throw new TableSourceException($"{table}, {key} {row[key]}: there is no row {template} above it to use as a template");
        foreach (var (column, value) in full.AsObject()) row.TryAdd(column, value?.DeepClone());
    }

    /// <summary>Adds each mission to the dialogues of the NPC who offers it and the NPC it is turned in to.</summary>
    static void GiveMissions(JsonArray missions, JsonArray talks, Names names)
    {
        foreach (var talk in talks) talk!["MissionID"] = new JsonArray();
        foreach (var mission in missions)
            foreach (var column in (string[])["AcceptNpcDataID", "CompleteNpcDataID"])
            {
                if (names.RowOf("RoleAttr", "Id", $"{mission![column]}") is not { } role) continue;
                var talk = names.RowOf("NPCDialogNew", "Id", $"{role["DialogID"]}")
                    ?? throw new TableSourceException($"MissionDictionary, Id {mission["Id"]}: {column} {role["Id"]} has no dialogue. Set its DialogID in RoleAttr");
                var known = talk["MissionID"]!.AsArray();
                if (!known.Any(id => JsonNode.DeepEquals(id, mission["Id"]))) known.Add(mission["Id"]!.DeepClone());
            }
    }
}
