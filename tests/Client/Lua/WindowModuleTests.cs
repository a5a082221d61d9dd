/*
 * Runs windows that are controlled by a script against a LuaManager in a headless world. The
 * constructor starts Lua with the script files and a Bag script that writes the calls it receives
 * to a list. The tests create a window with the Window helper, cause events on its module and read
 * the list back through Events. Lua has to be started first, because creating a window already
 * calls script functions.
 */
using System.Text;
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>Tests for windows that are controlled by a script. They are created in code instead of from a template.</summary>
public sealed class WindowModuleTests : IDisposable
{
    readonly Headless world = Headless.Create();
    readonly SceneObject game = new("game");
    readonly LuaManager lua;

    public WindowModuleTests()
    {
        GameManager.IsLoadInThread = false;
        lua = game.Add<LuaManager>();
        // The one bundle named here cannot be loaded, which causes the single error that is
        // expected after the start.
        LuaManager.LuaBundleNames = ["none"];
        foreach ((var bundle, var text) in ScriptFiles.All())
            lua.Loader.AddScripts(bundle, [text]);
        // The functions made by note store their name and the number of arguments after self, so
        // OnSelect(false) gives "OnSelect1". Tables made by Bag.New find events through __index,
        // so they share one list, while number is their own.
        lua.Loader.AddScripts("lua_ui.assetbundle", [ScriptFiles.Text("Bag.lua", Encoding.UTF8.GetBytes("""
            Bag = { events = {} }
            local function note(name) Bag[name] = function(self, ...) table.insert(self.events, name .. select("#", ...)) end end
            for name in ("Awake Start OnEnable OnDisable OnDestroy OnSelect OnDeselect OnDrag HandleCloseUI"):gmatch("%a+") do note(name) end
            function Bag:OnClick(button) table.insert(self.events, "click " .. button.Name) end
            function Bag.New() Bag.made = (Bag.made or 0) + 1 return setmetatable({ number = Bag.made }, { __index = Bag }) end
            """))]);
        lua.StartTask(lua.StartLua());
        Assert.Equal(["asset bundle create from memory failed"], world.TakeErrors());
        Assert.Null(lua.StartError);
    }

    public void Dispose()
    {
        EngineObject.DestroyNow(game);
        world.Dispose();
        GameManager.IsLoadInThread = true;
    }

    string Events => lua.DoString<string>("return table.concat(Bag.events, ' ')")!;

    static T Window<T>(Action<T> fill) where T : UIWindowModule, new()
    {
        // The object stays inactive until fill has set the path or name, because Awake runs on
        // activation and needs them.
        var window = new SceneObject("window") { Active = false };
        var module = window.Add<T>();
        fill(module);
        window.Active = true;
        return module;
    }

    [Fact]
    public void A_script_module_is_notified_of_all_events_of_its_window()
    {
        UIModule module = Window<UIModule>(module => module.ModulePath = @"UI\Bag.lua");
        Assert.Equal(("UI/Bag.lua", "Bag"), (module.ModulePath, module.ModuleName));
        world.Step();
        module.Btn_OnClick(new SceneObject("ok"));
        module.OnSelect(false);
        module.OnDeselect(module.Object);
        module.OnDrag(new Vector2(1, 2));
        module.HandleCloseUI();
        module.Object.Active = false;
        // The window is already inactive, so destroying it must not report OnDisable a second
        // time.
        EngineObject.DestroyNow(module.Object);
        Assert.Equal("Awake1 OnEnable0 Start0 click ok OnSelect1 OnDeselect1 OnDrag1 HandleCloseUI0 OnDisable0 OnDestroy0", Events);
    }

    [Theory]
    [InlineData("Bag", "Given")]
    [InlineData("/Bag", "Given")]
    [InlineData("", "Given")]
    public void A_path_without_a_folder_keeps_the_name_from_the_template(string path, string name)
    {
        // The empty scripts let the paths be loaded. The tuple assigns ModulePath first and
        // ModuleName second, so "Given" is in place when the window wakes up.
        lua.Loader.AddScripts("lua.assetbundle", [ScriptFiles.Text("Bag.lua", []), ScriptFiles.Text("/Bag.lua", [])]);
        Assert.Equal(name, Window<UIModule>(module => (module.ModulePath, module.ModuleName) = (path, "Given")).ModuleName);
    }

    [Fact]
    public void Each_module_has_its_own_script_table()
    {
        lua.CallRequire("UI/Bag.lua");
        var first = Window<UILogicModule>(module => module.moduleName = "Bag");
        var second = Window<UILogicModule>(module => module.moduleName = "Bag");
        Assert.Equal((1, 2), (first.TableInLua!.Get<int>("number"), second.TableInLua!.Get<int>("number")));
        Assert.Same(second, second.TableInLua.Get<UILogicModule>("uiLogicModule"));
        EngineObject.DestroyNow(second.Object);
        Assert.Null(second.TableInLua);
        // A second call after the table has been released must do nothing.
        second.OnDestroyed();
        Assert.Null(Window<UILogicModule>(module => module.moduleName = "").TableInLua);
    }

    [Fact]
    public void A_script_error_only_affects_one_event()
    {
        UIModule module = Window<UIModule>(module => module.ModulePath = "UI/Bag.lua");
        // The error must be logged once and not leave OnClick, so that the following OnSelect
        // still reaches the script.
        lua.DoString("function Bag:OnClick() error('no bag') end");
        var button = new SceneObject("ok").Add<Button>();
        button.onClick.Add(new EventBinding { Target = module, Method = "Btn_OnClick", Argument = button.Object });
        button.OnClick();
        Assert.Contains("no bag", Assert.Single(world.TakeErrors()));
        module.OnSelect(true);
        Assert.EndsWith("OnSelect1", Events);
    }
}
