/*
 * Packs two skin atlases and two fonts from the content folder and gives tests the objects read
 * from them. Each asset has two stages: a Lazy runs the packer once and keeps its bytes, and a
 * property turns those bytes into an Atlas or KitFont on first use.
 */
using ContentBuilder.Atlases;
using ContentBuilder.Fonts;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>The game's own fonts and pictures, packed from their sources once for all tests.</summary>
internal static class Skin
{
    private static readonly string ui = Path.Combine(Root(), "content", "ui");
    private static readonly Lazy<byte[]> common = new(() => AtlasPacker.Pack(Path.Combine(ui, "skin", "common"))),
        hud = new(() => AtlasPacker.Pack(Path.Combine(ui, "skin", "main"))), main = new(() => PackFont("main")), title = new(() => PackFont("title"));
    /// <summary>
    /// The properties fill these again whenever the comparison with null holds. The packed bytes
    /// are kept, so a second read does not repeat the slow packing.
    /// </summary>
    private static Atlas? commonAtlas, hudAtlas;
    private static KitFont? mainFont, titleFont;

    public static Atlas Common => commonAtlas != null ? commonAtlas : commonAtlas = Atlas.Read("common", common.Value);
    public static Atlas Hud => hudAtlas != null ? hudAtlas : hudAtlas = Atlas.Read("main", hud.Value);
    public static KitFont Main => mainFont != null ? mainFont : mainFont = KitFont.Read("main", main.Value);
    public static KitFont Title => titleFont != null ? titleFont : titleFont = KitFont.Read("title", title.Value);

    private static byte[] PackFont(string name)
    {
        var file = Path.Combine(ui, "commondata", "font.bundle", name + ".font.json");
        return FontPacker.Pack(file, File.ReadAllBytes(file));
    }

    private static string Root()
    {
        // Climbs from the test binaries to the nearest folder with a solution file. Above the root
        // of the drive, Parent is null, which ends the loop and leads to the exception.
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (at is not null && at.GetFiles("*.slnx").Length == 0) at = at.Parent;
        return at?.FullName ?? throw new InvalidOperationException("The tests don't run inside the source tree.");
    }
}
