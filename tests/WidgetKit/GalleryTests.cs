using Engine;
using EngineTests;
using WidgetKit;
using static WidgetKitTests.Build;

namespace WidgetKitTests;

/// <summary>Every control in the game's own look, touched as a player would.</summary>
public class GalleryTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(960, 540)]
    public void Shows(int width, int height)
    {
        using var stage = new Stage(width, height);
        var root = Root();
        Gallery.Window(root);
        Gallery.Hud(root);
        stage.Shoot(4, $"gallery-{width}");
    }
}

internal static class Gallery
{
    public static SceneObject Window(SceneObject root)
    {
        var window = Child(root, "Gallery");
        var panel = window.Add<Panel>();
        panel.Depth = 10;
        Sprite(window, "window", 0, 0, 640, 440, 0);
        Sprite(window, "title", 0, 216, 320, 42, 3);
        TitleStyle(Label(window, "侠客行囊  Gallery", 0, 217, 24, 4, font: Skin.Title));
        Button(window, "", 300, 204, 36, 36, "close", 6);

        string[] tabs = ["装备", "技能", "灯谜"];
        for (var i = 0; i < tabs.Length; i++)
        {
            Sprite(window, i == 0 ? "tab_on" : "tab", -248 + i * 104, 164, 100, 36, 1);
            Label(window, tabs[i], -248 + i * 104, 162, 18, 4);
        }
        Sprite(window, "panel", 0, -30, 600, 350, 1);

        Button(window, "进入江湖", -210, 106);
        Button(window, "取消", -70, 106, picture: "button_dark");
        Button(window, "删除", 70, 106, picture: "button_red");
        Button(window, "暂不可用", 210, 106).Enabled = false;

        Sprite(window, "input", -180, 50, 220, 36, 2);
        Label(window, "请输入姓名…", -280, 50, 16, 3, Pivot.Left).Colour = new Colour(0.6f, 0.56f, 0.5f);
        Sprite(window, "input_focus", -180, 8, 220, 36, 2);
        Label(window, "Lanternlake 灯湖", -280, 8, 16, 3, Pivot.Left);

        Sprite(window, "check_box", -20, 50, depth: 2);
        Sprite(window, "check_mark", -20, 50, depth: 3);
        Label(window, "记住我", 0, 50, 16, 3, Pivot.Left);
        Sprite(window, "radio", 90, 50, depth: 2);
        Sprite(window, "radio_dot", 90, 50, depth: 3);
        Label(window, "简体", 110, 50, 16, 3, Pivot.Left);
        Sprite(window, "radio", 170, 50, depth: 2);
        Label(window, "繁體", 190, 50, 16, 3, Pivot.Left);
        Sprite(window, "track", 80, 10, 240, 12, 2);
        Sprite(window, "bar_jade", 20, 10, 120, 12, 3);
        Sprite(window, "thumb", 80, 10, depth: 4);

        string[] bars = ["bar_red", "bar_blue", "bar_gold", "bar_purple"];
        for (var i = 0; i < bars.Length; i++)
        {
            Sprite(window, "track", -180, -34 - i * 18, 224, 14, 2);
            Sprite(window, bars[i], -200 - i * 12, -34 - i * 18, 184 - i * 24, 12, 3);
        }

        for (var i = 0; i < 3; i++)
        {
            Sprite(window, i == 1 ? "row_on" : "row", 130, -44 - i * 42, 320, 38, 2);
            Sprite(window, i switch { 0 => "fwq_lc", 1 => "fwq_bm", _ => "fwq_wh" }, -10, -44 - i * 42, depth: 3);
            Label(window, i switch { 0 => "一区  灯湖夜泊", 1 => "二区  剑门雪", _ => "三区  听雨楼" }, 10, -44 - i * 42, 18, 3, Pivot.Left);
            Label(window, i switch { 0 => "[86CDB6]流畅[-]", 1 => "[E88466]爆满[-]", _ => "[A9A39B]维护[-]" }, 276, -44 - i * 42, 16, 3, Pivot.Right);
        }
        for (var i = 0; i < 6; i++)
        {
            Sprite(window, i == 0 ? "slot" : $"slot_{i}", -268 + i * 56, -160, 54, 54, 2);
            if (i is 1 or 4) Sprite(window, "slot_select", -268 + i * 56, -160, depth: 4);
        }
        Sprite(window, "paper", 190, -176, 210, 50, 2);
        Label(window, "灯火阑珊处，有人等你归来。", 190, -176, 15, 3).Colour = new Colour(0.2f, 0.15f, 0.11f);
        return window;
    }

    public static void Hud(SceneObject root)
    {
        var hud = Child(root, "HUD");
        Sprite(hud, "player_bars", -390, 268, atlas: Skin.Hud, depth: 0);
        Sprite(hud, "head_2", -526, 266, 80, 80, 1, Skin.Hud);
        Sprite(hud, "head_frame", -526, 266, 96, 96, 2, Skin.Hud);
        Label(hud, "27", -526, 228, 13, 3);
        Label(hud, "沈青灯", -478, 290, 16, 3, Pivot.Left);
        Sprite(hud, "track", -400, 270, 160, 14, 1);
        Sprite(hud, "bar_red", -410, 270, 138, 12, 2);
        Sprite(hud, "track", -400, 252, 160, 12, 1);
        Sprite(hud, "bar_blue", -430, 252, 98, 10, 2);
        Sprite(hud, "3", -438, 234, 60, 20, 2, Skin.Hud);

        Sprite(hud, "map_frame", 480, 240, 140, 140, 2, Skin.Hud);
        Sprite(hud, "map_self", 480, 240, depth: 3, atlas: Skin.Hud);
        string[] menu = ["menu_bag", "menu_skill", "menu_guild", "menu_mount", "menu_setting"];
        for (var i = 0; i < menu.Length; i++)
        {
            Sprite(hud, "round", 540 - i * 54, 138, 50, 50, 1);
            Sprite(hud, menu[i], 540 - i * 54, 138, 30, 30, 2, Skin.Hud);
        }

        Sprite(hud, "stick_base", -450, -200, atlas: Skin.Hud, depth: 0);
        Sprite(hud, "stick", -430, -184, atlas: Skin.Hud, depth: 1);

        Skill(hud, "skill_attack", 490, -240, 96, "attack_frame");
        string[] skills = ["skill_flame", "skill_ice", "skill_wind", "skill_bolt", "skill_palm"];
        for (var i = 0; i < skills.Length; i++)
        {
            var (s, c) = MathF.SinCos(MathF.PI * (0.48f + i * 0.155f));
            Skill(hud, skills[i], 490 + c * 124f, -240 + s * 124f, 60, "skill_frame");
        }
        var mask = Sprite(hud, "skill_mask", 490 + MathF.Cos(MathF.PI * 0.79f) * 124f, -240 + MathF.Sin(MathF.PI * 0.79f) * 124f, 56, 56, 3, Skin.Hud);
        mask.Type = SpriteType.Filled;
        mask.Invert = true;
        mask.FillAmount = 0.62f;
    }

    private static void Skill(SceneObject hud, string picture, float x, float y, int size, string frame)
    {
        Sprite(hud, picture, x, y, size - 6, size - 6, 2, Skin.Hud);
        Sprite(hud, frame, x, y, size + 4, size + 4, 4, Skin.Hud);
    }
}
