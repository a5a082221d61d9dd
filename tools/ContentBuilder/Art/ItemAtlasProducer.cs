/*
 * Draws the icons into a temporary folder and lets AtlasPacker treat it like any folder of images.
 * The folder is deleted even if drawing or packing fails.
 */
using ContentBuilder.Atlases;
using ModelMaker;

namespace ContentBuilder.Art;

/// <summary>Packs all item icons into an atlas in the bundle that every window can use.</summary>
sealed class ItemAtlasProducer : IContentProducer
{
    const string Atlas = "ui/commondata/logincommon.bundle/items.atlas";

    public IReadOnlyList<string> Folders => ["goods"];

    public string Version => CodeVersion.Of(typeof(ItemAtlasProducer), typeof(Engine.EngineObject), typeof(Studio));

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content)
    {
        var folder = Directory.CreateTempSubdirectory("goods-");
        try
        {
            // The key becomes the file name and thereby the sprite's name in the atlas, so keys
            // must be unique and valid in file names.
            ItemIcons.All.AsParallel().ForAll(picture => File.WriteAllBytes(Path.Combine(folder.FullName, picture.Key + ".png"), picture.Value()));
            File.WriteAllText(Path.Combine(folder.FullName, "atlas.json"), """{ "pixelSize": 0.5 }""");
            return [(Atlas, AtlasPacker.Pack(folder.FullName))];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
