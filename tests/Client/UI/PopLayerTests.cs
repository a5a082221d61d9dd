/*
 * Checks which windows, top bar and background are visible when full-screen windows replace each
 * other. The windows run in a WindowWorld with small test settings, and Lua stubs stand in for the
 * scripts that are called, writing each call into the table told. Open shows a window and runs one
 * frame; Told returns the recorded calls.
 */
using Engine;

/// <summary>Tests for full-screen windows, which are shown one at a time, with the top bar and a background.</summary>
public sealed class PopLayerTests : IDisposable
{
    const string Settings = """
        [{ "Id": 20, "PrefabName": "ArenaUI", "IsBackGroundShow": 1 }, { "Id": 76, "PrefabName": "BeautyUI" },
         { "Id": 9, "PrefabName": "Rename", "IsBackGroundShow": 1 }]
        """;

    const string BackGround = """
        { "name": "BackGroud", "components": [ { "type": "BackGroundLogic", "background": "@Picture" } ], "children": [ { "name": "Picture" } ] }
        """;

    readonly WindowWorld world = new(new() { ["UIDataSetting"] = Settings });

    public PopLayerTests()
    {
        world.Pack(UIInfo.ArenaUI, UIInfo.Beauty, UIInfo.GroupBattleUI, UIInfo.ReName, UIInfo.TopBarUILogic);
        WindowWorld.PackFile("backgroud", ("BackGroud", BackGround));
        LuaManager.GetInstance().DoString("""
            told = {}
            function UIBehavior(module, _, name) told[#told + 1] = module .. "." .. name end
            TopBarUILogic = { SetUIDataID = function(id) told[#told + 1] = "bar " .. tostring(id) end }
            function Told() local all = table.concat(told, ", ") told = {} return all end
            """);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Reading this also clears the record, so each check sees just the calls made since the
    /// previous one.
    /// </summary>
    static string Told => LuaManager.GetInstance().DoString<string>("return Told()")!;

    void Open(UIPathData window)
    {
        UIManager.ShowUI(window);
        world.Step();
        Assert.True(world.Manager.IsUIShow(window));
    }

    [Fact]
    public void The_main_screen_is_hidden_and_restored()
    {
        GameManager.gameManager.RunningScene = 101;
        Open(UIInfo.ArenaUI);
        // 20 is the Id of ArenaUI in Settings, which is passed on to the top bar.
        Assert.Equal("PlayerFrameLogic.HideAll, bar 20", Told);
        Assert.True(world.Manager.IsUIShow(UIInfo.TopBarUILogic));
        UIManager.CloseUI(UIInfo.ArenaUI);
        Assert.False(world.Manager.IsUIShow(UIInfo.TopBarUILogic));
        world.Step(2);
        Assert.Equal("PlayerFrameLogic.HandleCloseUI", Told);
    }

    [Fact]
    public void The_previous_window_is_closed_or_hidden_for_later()
    {
        // This window is only hidden and never destroyed.
        Open(UIInfo.GroupBattleUI);
        var hidden = world.Manager.GetUIGameObject(UIInfo.GroupBattleUI);
        Open(UIInfo.ArenaUI);
        Assert.False(world.Manager.IsUIShow(UIInfo.GroupBattleUI));
        // No frame is run from here on: the hidden object must come back at once, and ArenaUI,
        // which is closed and not just hidden, must be gone just as quickly.
        UIManager.ShowUI(UIInfo.GroupBattleUI);
        Assert.Same(hidden, world.Manager.GetUIGameObject(UIInfo.GroupBattleUI));
        Assert.True(world.Manager.IsUIShow(UIInfo.GroupBattleUI));
        Assert.Null(world.Manager.GetUIGameObject(UIInfo.ArenaUI));
    }

    [Fact]
    public void The_background_is_shown_for_windows_that_need_it()
    {
        Open(UIInfo.BackGround);
        var picture = BackGroundLogic.Instance!.background!;
        Assert.False(picture.Active);
        Open(UIInfo.ArenaUI);
        Assert.Equal((true, 15), (picture.Active, picture.Layer));
        Open(UIInfo.Beauty);
        // The settings of BeautyUI do not ask for a background, so the picture disappears but
        // keeps its layer.
        Assert.Equal((false, 15), (picture.Active, picture.Layer));

        // Smaller windows have their own background.
        Open(UIInfo.ReName);
        var own = world.Manager.GetUIGameObject(UIInfo.ReName)!.Transform.Child(0).Object;
        Assert.Equal((true, (int)UIPathData.UIType.TYPE_MENUPOP), (own.Active, own.Layer));
    }
}
