/*
 * Turns a font description into a "font" asset through FontPacker, and reports bad descriptions as
 * faults of the source.
 */
using System.Text.Json;

namespace ContentBuilder.Fonts;

sealed class FontImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".font.json"];

    public void Import(SourceAsset source)
    {
        try
        {
            // "like" names another font file whose description is used.
            using var json = JsonDocument.Parse(source.Bytes, FontPacker.Notation);
            // Only one step is followed: FontPacker ignores "like", so the other file must list
            // its own "faces".
            var description = json.RootElement.TryGetProperty("like", out var other) ? source.ReadBeside(other.GetString()!) : source.Bytes;
            source.Add("font", FontPacker.Pack(source.Path, description));
        }
        catch (Exception e) when (e is InvalidDataException or JsonException or KeyNotFoundException) { throw source.Fault(e.Message); }
    }
}
