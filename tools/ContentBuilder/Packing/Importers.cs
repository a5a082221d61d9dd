using System.Reflection;
using ContentBuilder.Art;
using ModelMaker;

namespace ContentBuilder;

/// <summary>All importers and producers of this program.</summary>
static class Importers
{
    static readonly (string Extension, IAssetImporter Importer)[] byLength =
        [.. All<IAssetImporter>().SelectMany(static i => i.Extensions.Select(e => (e, i))).OrderByDescending(static p => p.e.Length)];

    /// <summary>All producers, slowest first to keep the total time short.</summary>
    public static IReadOnlyList<IContentProducer> Producers { get; } = [.. Studio.Works.Select(static work => new ArtProducer(work)), .. All<IContentProducer>()];

    public static IAssetImporter? For(string file) => byLength.FirstOrDefault(p => file.EndsWith(p.Extension, StringComparison.OrdinalIgnoreCase)).Importer;

    /// <summary>Returns the file name without the extension that its importer handles, for example without ".atlas.json".</summary>
    public static string Stem(string file)
    {
        var known = byLength.FirstOrDefault(p => file.EndsWith(p.Extension, StringComparison.OrdinalIgnoreCase)).Extension;
        return known is null ? Path.GetFileNameWithoutExtension(file) : file[..^known.Length];
    }

    static T[] All<T>() => [.. Assembly.GetExecutingAssembly().GetTypes()
        .Where(static t => typeof(T).IsAssignableFrom(t) && t.GetConstructor(Type.EmptyTypes) is not null)
        .OrderBy(static t => t.FullName, StringComparer.Ordinal).Select(static t => (T)Activator.CreateInstance(t)!)];
}
