using SkiaSharp;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Icons for the menu bar and the feature buttons, drawn on top of a round button.</summary>
static class MenuIcons
{
    public static void Draw(Sheet sheet)
    {
        foreach (var (name, symbol) in new (string, SKPath)[]
        {
            ("menu_bag", Symbols.Bag), ("menu_skill", Symbols.Book), ("menu_guild", Symbols.Flag), ("menu_achievement", Symbols.Cup), ("menu_card", Symbols.Card),
            ("menu_mount", Symbols.Horse), ("menu_setting", Symbols.Gear), ("menu_friend", Symbols.People), ("menu_mission", Symbols.Scroll), ("menu_mail", Symbols.Letter),
            ("menu_shop", Symbols.Coin), ("menu_map", Symbols.Map), ("menu_chat", Symbols.Chat), ("menu_forge", Symbols.Hammer), ("menu_home", Symbols.House),
            ("menu_gift", Symbols.Gift), ("menu_fight", Symbols.Swords), ("menu_event", Symbols.Lantern), ("menu_rank", Symbols.Star), ("menu_rest", Symbols.Lotus), ("menu_ride", Symbols.Horseshoe),
            ("menu_photo", Symbols.Painting),
        }) Marks.Sign(sheet, name, symbol, GoldShine, GoldLight, Gold, 80);
        // Markers above the heads of NPCs with a mission to accept or turn in.
        Marks.Sign(sheet, "mission_tag_n", SKPath.ParseSvgPathData("M36 4 L64 4 L57 62 L43 62 Z M50 70 A13 13 0 1 0 50.1 70 Z"), GoldShine, Hex(0xFFD25A), GoldDeep, 80);
        Marks.Sign(sheet, "mission_tag_d", SKPath.ParseSvgPathData("M8 54 L24 38 L41 55 L76 14 L93 29 L43 88 Z"), Hex(0xE8FFF0), JadeLight, Jade, 80);
        // Icons that announce a new skill or a newly unlocked feature.
        Marks.Sign(sheet, "jiesuo_jineng", Symbols.Star, GoldShine, GoldLight, GoldDark, 80);
        Marks.Sign(sheet, "jiesuo_gongneng", Symbols.Lantern, Hex(0xFFE2A0), Hex(0xFF9A4A), Red, 80);
    }
}
