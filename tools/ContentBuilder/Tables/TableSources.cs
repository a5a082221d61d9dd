using System.Text.Json;
using System.Text.Json.Nodes;
using ContentBuilder.Skills;
using ModelMaker;

namespace ContentBuilder.Tables;

/// <summary>The rows of all tables: those that were written by hand, and those that the skills make.</summary>
public static class TableSources
{
    static readonly JsonDocumentOptions lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly Lazy<Dictionary<string, IReadOnlySet<string>>> clips = new(static () => Studio.Models.AsParallel()
        .ToDictionary(static m => m.Key + "_clips", static m => (IReadOnlySet<string>)m.Value().Clips.Select(static c => c.Name).ToHashSet()));

    /// <summary>Rows in JSON by table, for <see cref="TableWriter"/>; tables without a row are left out.</summary>
    /// <param name="folder">Holds "&lt;Table&gt;.json", and skills in "skills".</param>
    public static IReadOnlyDictionary<string, string> Read(string folder)
    {
        if (!Directory.Exists(folder)) return new Dictionary<string, string>();
        var rows = Directory.GetFiles(folder, "*.json").ToDictionary(static path => Path.GetFileNameWithoutExtension(path), File.ReadAllText);
        foreach (var (table, made) in ReadSkills(folder, rows))
        {
            if (rows.TryGetValue(table, out var written)) foreach (var row in Parse(table, written)) made.Add(row!.DeepClone());
            rows[table] = made.ToJsonString();
        }
        return rows;
    }

    static Dictionary<string, JsonArray> ReadSkills(string folder, Dictionary<string, string> rows)
    {
        var skills = new SkillTables(new Names(
            table => rows.TryGetValue(table, out var text) ? Parse(table, text) : [],
            static file => clips.Value.GetValueOrDefault(file) ?? new HashSet<string>()));
        if (Path.Combine(folder, "skills") is var source && !Directory.Exists(source)) return skills.Made;
        var faults = new List<string>();
        foreach (var path in Directory.GetFiles(source, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                skills.Add(SourceValue.Read(path));
            }
            catch (TableSourceException fault)
            {
                faults.Add(fault.Message);
            }
        }
        skills.Finish();
        return faults.Count == 0 ? skills.Made : throw new TableSourceException(string.Join('\n', faults));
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
