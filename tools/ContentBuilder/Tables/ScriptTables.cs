/*
 * Builds Lua source that assigns a global named Tables, with a nested table for each shown name
 * and the rows inside it by key. Write goes through the table descriptors, parses the JSON of each
 * table and leaves the values to Append, which calls itself for nested objects and lists and uses
 * AppendText for strings. They all write to the same StringBuilder in output order.
 */
using System.Text;
using System.Text.Json;
using GCGame.Table;

namespace ContentBuilder.Tables;

/// <summary>Writes a Lua script that contains the tables shown in windows. This way, scripts and the server use the same prices.</summary>
public static class ScriptTables
{
    /// <summary>
    /// Tables missing from this list stay out of the script, even if there are rows for them.
    /// </summary>
    static readonly string[] shown =
        ["Fashion", "HuoBanZong", "ItemBase", "ItemCombine", "ItemIcon", "ItemRefine", "ItemReinfoce", "ItemShop", "ItemType", "MissionDictionary", "NPCDialogNew", "RoleAttr",
         "SpecialShopCoin"];

    /// <param name="rows">The rows in JSON, keyed by table.</param>
    public static string Write(IReadOnlyDictionary<string, string> rows)
    {
        var script = new StringBuilder("-- Tables.ItemBase[5].Name: rows by their keys. Written by the packer.\nTables = {\n");
        foreach (var table in TableDescriptors.All.Where(static t => shown.Contains(t.Name)).OrderBy(static t => t.Name, StringComparer.Ordinal))
        {
            script.Append(table.Name).Append(" = {\n");
            // A table without rows is parsed as an empty list and still appears in the script, so
            // Lua code finds an empty table instead of nil.
            using var document = JsonDocument.Parse(rows.GetValueOrDefault(table.Name, "[]"), new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            foreach (var row in document.RootElement.EnumerateArray())
            {
                // The first column is the key and must be present, as GetProperty throws
                // otherwise. Raw text keeps the quotes of a string key: 5 gives [5], and "a" gives
                // ["a"].
                script.Append('[').Append(row.GetProperty(table.Columns[0].Name).GetRawText()).Append("] = ");
                Append(script, row);
                script.Append(",\n");
            }
            script.Append("},\n");
        }
        return script.Append("}\n").ToString();
    }

    static void Append(StringBuilder script, JsonElement value)
    {
        switch (value.ValueKind)
        {
            case JsonValueKind.Object:
                script.Append("{ ");
                foreach (var member in value.EnumerateObject())
                {
                    // Names are written without quotes, so they must be valid Lua names.
                    // {"Id":5,"Name":"Axe"} becomes { Id = 5, Name = "Axe", } and Lua permits the
                    // last comma.
                    script.Append(member.Name).Append(" = ");
                    Append(script, member.Value);
                    script.Append(", ");
                }
                script.Append('}');
                break;
            case JsonValueKind.Array:
                script.Append("{ ");
                foreach (var item in value.EnumerateArray())
                {
                    Append(script, item);
                    script.Append(", ");
                }
                script.Append('}');
                break;
            case JsonValueKind.String:
                AppendText(script, value.GetString()!);
                break;
            default:
                // Numbers, true and false are written the same way in Lua as in JSON.
                script.Append(value.GetRawText());
                break;
        }
    }

    static void AppendText(StringBuilder script, string text)
    {
        script.Append('"');
        // GetString has already decoded the JSON escapes, so characters that would end or alter a
        // Lua string are escaped again here.
        foreach (var c in text)
            script.Append(c switch { '"' => "\\\"", '\\' => "\\\\", '\n' => "\\n", '\r' => "\\r", _ => c.ToString() });
        script.Append('"');
    }
}
