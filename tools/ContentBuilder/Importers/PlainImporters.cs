/*
 * Turns files that need no conversion into assets: each importer passes the source bytes on
 * unchanged, and they differ only in extensions, asset kind and, for scripts, an asset name that
 * ends in ".lua".
 */
namespace ContentBuilder;

/// <summary>Imports text and binary files unchanged.</summary>
sealed class TextImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".txt", ".bytes", ".xml", ".csv"];
    public void Import(SourceAsset source) => source.Add("text", source.Bytes);
}

sealed class ScriptImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".lua"];
    public void Import(SourceAsset source) => source.Add("text", source.Bytes, source.Name + ".lua");
}

sealed class SoundImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".ogg", ".wav"];
    public void Import(SourceAsset source) => source.Add("sound", source.Bytes);
}
