namespace ContentBuilder.Atlases;

/// <summary>
/// Packs the images in "ui/skin/B/A" into the atlas A of the bundle "ui/commondata/B". The atlas with the basic parts of windows is also added to the
/// built-in assets, because the first scene is shown before any bundle is loaded.
/// </summary>
public sealed class SkinProducer : IContentProducer
{
    const string BuiltInSkin = "skin";

    public IReadOnlyList<string> Folders => ["ui/skin"];

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content)
    {
        var skin = Path.Combine(content, "ui", "skin");
        if (!Directory.Exists(skin)) yield break;
        foreach (var folder in Directory.EnumerateDirectories(skin).SelectMany(Directory.EnumerateDirectories).Order(StringComparer.Ordinal))
        {
            string name = Path.GetFileName(folder), bundle = Path.GetFileName(Path.GetDirectoryName(folder)!);
            byte[] atlas;
            try { atlas = AtlasPacker.Pack(folder); }
            catch (InvalidDataException e) { throw new ContentException(e.Message); }
            yield return ($"ui/commondata/{bundle}.bundle/{name}.atlas", atlas);
            if (name == BuiltInSkin) yield return ($"builtin/Skin/{name}.atlas", atlas);
        }
    }
}

sealed class AtlasImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".atlas"];
    public void Import(SourceAsset source) => source.Add("atlas", source.Bytes);
}
