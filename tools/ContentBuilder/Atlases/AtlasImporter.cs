namespace ContentBuilder.Atlases;

/// <summary>
/// Each folder of "ui/skin" becomes one atlas of that name, in the bundle "ui/commondata/" + name.
/// </summary>
internal sealed class SkinProducer : IContentProducer
{
    public IReadOnlyList<string> Folders => ["ui/skin"];

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content)
    {
        var skin = Path.Combine(content, "ui", "skin");
        if (!Directory.Exists(skin)) yield break;
        foreach (var folder in Directory.EnumerateDirectories(skin).Order(StringComparer.Ordinal))
        {
            var name = Path.GetFileName(folder);
            byte[] atlas;
            try { atlas = AtlasPacker.Pack(folder); }
            catch (InvalidDataException e) { throw new ContentException(e.Message); }
            yield return ($"ui/commondata/{name}.bundle/{name}.atlas", atlas);
        }
    }
}

internal sealed class AtlasImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".atlas"];
    public void Import(SourceAsset source) => source.Add("atlas", source.Bytes);
}
