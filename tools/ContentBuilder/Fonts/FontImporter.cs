using System.Text.Json;

namespace ContentBuilder.Fonts;

internal sealed class FontImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".font.json"];

    public void Import(SourceAsset source)
    {
        try { source.Add("font", FontPacker.Pack(source.Path, source.Bytes)); }
        catch (Exception e) when (e is InvalidDataException or JsonException or KeyNotFoundException) { throw source.Fault(e.Message); }
    }
}
