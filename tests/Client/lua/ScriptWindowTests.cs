/*
 * Starts the real client on the packed content in an offscreen window and follows single UI
 * windows from opening to closing. The order of the setup matters: first the desktop window, then
 * the headless world, then the game's start, and last the UI bundles, which the windows are built
 * from. The tests open a window, wait until it is shown, and read its labels, sprites and objects
 * by their index. Tap and Shoot stand in for the player's finger and eye.
 */
using System.Collections;
using ContentBuilder;
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>A window that nothing but its script opens, fills and closes, in the real client with the real content.</summary>
public sealed class ScriptWindowTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so the window is already open when the
    /// world is created. If it can't be opened, the test fails with the reason given.
    /// </summary>
    private readonly DesktopWindow window =
        DesktopWindow.Open("Scripts", 1280, 720, out string? why, offscreen: true) ?? throw new InvalidOperationException(why);
    private readonly Headless world;

    public ScriptWindowTests()
    {
        // Static state of the game outlives a test, so it is cleared before the world is created
        // and again after it is disposed of.
        GameStatics.Forget();
        world = Headless.Create(new HeadlessOptions { Content = PackedContent.Folder });
        GameStart.Begin();
        // The start takes many steps. Yielding between them lets other threads get on with their
        // work, and the high limit allows for a slow machine.
        Assert.True(world.StepUntil(() => { Thread.Yield(); return LuaManager.IsValid() && UIManager.Instance != null; }, 100_000));
        world.TakeErrors(); // what the login scene still lacks is not at stake here
        IEnumerator[] bundles =
        [
            BundleManager.LoadManifest(), BundleManager.LoadFontUI(), BundleManager.LoadCommonUI(), BundleManager.LoadLoginCommonUI(),
            BundleManager.LoadMainUI(),
        ];
        // The bundles are loaded one after the other: each task must be done before the next one
        // starts.
        foreach (IEnumerator bundle in bundles)
        {
            TaskHandle load = GameManager.gameManager.StartTask(bundle);
            Assert.True(world.StepUntil(() => load.Done));
        }
    }

    public void Dispose()
    {
        // The world goes first, while the window it was created after is still open.
        world.Dispose();
        GameStatics.Forget();
        window.Dispose();
    }

    [Fact]
    public void The_announcement_opens_tells_and_closes()
    {
        LuaManager lua = LuaManager.GetInstance();
        // The test only calls a function of the scripts; opening the window is left to them and
        // takes some steps.
        lua.BetterCallFunction("MissionManager.SetMissionLoginState", true);
        Assert.True(world.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao)));
        var module = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.HouGongGao)!;
        world.Step(3);
        Shoot("announcement");
        Assert.Contains("Lanternlake", module.List_Label[1].Text);

        // The toggle has to be set before the button is pressed, because the button closes the
        // window. Its state must then be found in the preferences.
        Tap(module.List_Toggle[0].Object);
        Tap(module.List_Button[0].Object);
        world.Step(2);
        Assert.False(UIManager.Instance.IsUIShow(UIInfo.HouGongGao));
        Assert.True(PlayerPreferenceData.ShowHouGongGaoOnceInDay);
        // The script must drop its reference to the closed window. In Lua, tostring turns nil into
        // the text "nil", which can be compared like any other string.
        Assert.Equal("nil", lua.DoString<string>("return tostring(HouGongGao.window)"));
    }

    [Fact]
    public void A_notice_shows_for_a_while()
    {
        UIManager.ShowUI(UIInfo.CentreNotice);
        Assert.True(world.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.CentreNotice)));
        // The notice is added only after the window is shown, when there is a label to take it.
        CentreNoticeLogic.AddNotice("The wind rises");
        var module = UIManager.Instance!.GetUILogic<UIModule>(UIInfo.CentreNotice)!;
        world.Step(3);
        Shoot("notice");
        Assert.Equal(("The wind rises", true), (module.List_Label[0].Text, module.List_Object[0].Active));
        Assert.True(world.StepUntil(() => !module.List_Object[0].Active, 12, 0.3f));
    }

    [Fact]
    public void The_target_frame_shows_who_is_looked_at()
    {
        // This character belongs to no scene: the frame gets its name and attributes from the
        // component alone.
        var wolf = new SceneObject("wolf").Add<ClientCha>();
        (wolf.Name, wolf.objAttrID) = ("Grey wolf", 1);
        var target = new TargetFrameLogic();
        target.ChangeTarget(wolf);
        Assert.True(world.StepUntil(() => UIManager.Instance!.IsUIShow(UIInfo.TargetFrameRoot)));
        // The bars show fractions: 30 / 120 = 0.25 for the first and 5 / 10 = 0.5 for the second.
        target.ChangeHP(30, 120);
        target.ChangePZ(5, 10);
        world.Step(3);
        Shoot("target");
        OneBloodBarLogic frame = OneBloodBarLogic.Instance()!;
        Assert.Equal(("Grey wolf", "30/120"), (frame.List_Label[0].Text, frame.List_Label[2].Text));
        Assert.Equal((0.25f, 0.5f), (frame.List_Sprite[0].FillAmount, frame.List_Sprite[1].FillAmount));
        Assert.True(target.IsSameTarget(wolf));
        Assert.False(target.IsSameTarget(new SceneObject("other").Add<ClientCha>()));
        target.HideUI();
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.TargetFrameRoot));
    }

    private void Tap(SceneObject target)
    {
        var widget = target.Get<Widget>()!;
        // The world takes taps in screen coordinates. The widget's centre is therefore turned from
        // local to world space, and then to the screen by the camera that draws the widget's
        // layer.
        world.Tap(KitCamera.ForLayer(target.Layer)!.Camera.WorldToScreen(widget.Transform.ToWorld(widget.LocalCentre)));
    }

    private void Shoot(string name)
    {
        // One more step draws the latest changes, and the picture is read before the window
        // presents it.
        world.Step();
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        window.Present();
        // CreateDirectory accepts a folder that already exists, and a picture of the same name is
        // overwritten.
        string folder = Directory.CreateDirectory(Path.Combine(PackedContent.Root, "artifacts", "pictures")).FullName;
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), picture.ToPng());
    }

    /// <summary>The game's own packed content, brought up to date: quick when nothing changed.</summary>
    private static class PackedContent
    {
        /// <summary>
        /// Static fields are set in the order of their text, and Pack reads Root. Root must
        /// therefore stay above Folder.
        /// </summary>
        public static readonly string Root = Path.GetDirectoryName(Path.GetDirectoryName(ScriptFiles.Folder))!;
        public static readonly string Folder = Pack();

        private static string Pack()
        {
            string cache = Path.Combine(Root, ".cache");
            new Packer(Path.Combine(Root, "content"), Path.Combine(cache, "content"), cache).Pack();
            return Path.Combine(cache, "content");
        }
    }
}
