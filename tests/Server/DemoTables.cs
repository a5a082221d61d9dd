using ContentBuilder.Tables;
using Server.World;

namespace Server.Tests;

/// <summary>The tables of the demo content, read from their sources.</summary>
static class DemoTables
{
    const string Ending = ".bin.bytes";

    static readonly Lazy<IReadOnlyDictionary<string, string>> rows = new(static () => TableSources.Read(Path.Combine(Root(), "content", "tables")));

    /// <summary>Returns the content without maps so that there are no obstacles.</summary>
    public static GameContent Read() => new(static file =>
        file.EndsWith(Ending, StringComparison.Ordinal) && file[..^Ending.Length] is var table ? TableWriter.Write(table, rows.Value.GetValueOrDefault(table, "[]")) : null);

    static string Root()
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (!at.EnumerateFiles("*.slnx").Any())
            at = at.Parent!;
        return at.FullName;
    }
}
