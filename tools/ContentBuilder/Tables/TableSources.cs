using System.Text.Json;
using System.Text.Json.Nodes;
using ContentBuilder.Items;
using ContentBuilder.Skills;
using ModelMaker;

namespace ContentBuilder.Tables;

/// <summary>The rows of all tables: those that were written by hand, and those that skills, buffs and things make.</summary>
public static class TableSources
{
    static readonly JsonDocumentOptions lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>By file. Figures take long to make, so only those are that somebody asks for.</summary>
    static readonly Dictionary<string, Lazy<IReadOnlySet<string>>> clips = Studio.Models.ToDictionary(
        static m => m.Key + "_clips", static m => new Lazy<IReadOnlySet<string>>(() => m.Value().Clips.Select(static c => c.Name).ToHashSet()));

    /// <summary>Rows in JSON by table, for <see cref="TableWriter"/>; tables without a row are left out.</summary>
    /// <param name="folder">Holds "&lt;Table&gt;.json", skills in "skills", buffs in "buffs" and things in "items".</param>
    public static IReadOnlyDictionary<string, string> Read(string folder)
    {
        if (!Directory.Exists(folder)) return new Dictionary<string, string>();
        var rows = Directory.GetFiles(folder, "*.json").ToDictionary(static path => Path.GetFileNameWithoutExtension(path), File.ReadAllText);
        var names = new Names(
            table => rows.TryGetValue(table, out var text) ? Parse(table, text) : [],
            static file => clips.TryGetValue(file, out var names) ? names.Value : new HashSet<string>());
        var (buffs, skills, items) = (new BuffTables(names), new SkillTables(names), new ItemTables(names));
        ReadEach(folder + "/buffs", buffs.AddNames);
        ReadEach(folder + "/buffs", buffs.Add);
        ReadEach(folder + "/skills", skills.Add);
        skills.Finish();
        ReadEach(folder + "/items", items.Add);
        foreach (var (table, made) in buffs.Made.Concat(skills.Made).Concat(items.Made))
        {
            if (rows.TryGetValue(table, out var written)) foreach (var row in Parse(table, written)) made.Add(row!.DeepClone());
            rows[table] = made.ToJsonString();
        }
        return rows;
    }

    /// <summary>Tells of the faults of all files at once.</summary>
    static void ReadEach(string folder, Action<SourceValue> read)
    {
        if (!Directory.Exists(folder)) return;
        var faults = new List<string>();
        foreach (var path in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                read(SourceValue.Read(path));
            }
            catch (TableSourceException fault)
            {
                faults.Add(fault.Message);
            }
        }
        if (faults.Count > 0) throw new TableSourceException(string.Join('\n', faults));
    }

    static JsonArray Parse(string table, string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: lenient)!.AsArray();
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            throw new TableSourceException($"{table}: {fault.Message}", fault);
        }
    }
}
