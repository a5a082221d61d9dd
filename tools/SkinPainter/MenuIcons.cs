using SkiaSharp;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Signs of the menu bar and the function buttons, to lie on a round button.</summary>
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
    }
}
