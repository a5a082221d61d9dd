/*
 * Tests the debugger window through simulated taps and through direct calls to its pages. Tests
 * that need the visible window call Open, which starts a game in developer mode. Tap then looks up
 * a text among those recorded in Gui.Shown, presses it and steps the game, so that the result can
 * be checked. Other tests fetch a page with Page, or create one, and call its methods directly.
 */
using System.Net;
using Engine;
using KRCommon;
using LogNode = KRCommon.LogManager.LogNode;

public class DebuggerTests
{
    static DebuggerManager Debugger => GameManager.Debugger;
    static T Page<T>(string path) => (T)Debugger.GetDebuggerWindow(path)!;
    static bool Shows(string text) => Gui.Shown.Any(shown => shown.Text.Contains(text));

    static Vector2 PlaceOf(string text)
    {
        var place = Gui.Shown.First(shown => shown.Text.Contains(text)).Place;
        // The point lies 3 units inside the left edge. GUI places count y from the top but pointer
        // positions from the bottom, so in a window 720 high a centre at 100 becomes 620.
        return new Vector2(place.x + 3f, GameWindow.Height - place.Centre.y);
    }

    static void Tap(GameFixture game, string text)
    {
        game.Run.Tap(PlaceOf(text));
        game.Step(2);
    }

    /// <summary>Starts the game in developer mode and opens the debugger window.</summary>
    static GameFixture Open()
    {
        // The game must not start yet, because GameStart.Begin has to choose developer mode first.
        var game = new GameFixture(start: false);
        GameStart.Begin("Login", forDevelopers: true);
        game.StartGame();
        game.Step(3);
        Tap(game, "FPS");
        return game;
    }

    [Fact]
    public void Players_cannot_open_the_debugger()
    {
        // Unlike Open, this does not ask for developer mode. The test then tries a direct call, a
        // delayed call by name, a Lua message and the key codes 1 to 310.
        using var game = new GameFixture();
        Debugger.OnClickFpsButton();
        Debugger.CallLater(nameof(DebuggerManager.OnClickFpsButton), 0f);
        GameManager.gameManager.LuaManager.DoString("SceneObject.Find('DebuggerManager'):Send('OnClickFpsButton')");
        foreach (var key in Enumerable.Range(1, 310)) game.Run.PressKey(key);
        game.Step(5);
        Assert.Empty(Gui.Shown);
        game.TakeErrors();
    }

    [Fact]
    public void Pages_are_listed_in_their_order_of_registration()
    {
        using var game = new GameFixture();
        Assert.Equal(["Console", "Information", "Profiler", "Settings", "Game"], Debugger.DebuggerWindowRoot.GetDebuggerWindowNames());
        Assert.Equal(["Summary", "Memory", "Simple Sample Tools"], Page<IDebuggerWindowGroup>("Profiler").GetDebuggerWindowNames());
        Assert.Equal(["All", "Texture", "Mesh", "Material", "AnimationClip", "AudioClip", "Font", "SceneObject", "Component"],
            Page<IDebuggerWindowGroup>("Profiler/Memory").GetDebuggerWindowNames());
        Assert.IsType<DebuggerManager.LuaWindow>(Debugger.GetDebuggerWindow("Game/Lua"));
        Assert.Null(Debugger.GetDebuggerWindow("Information/Nothing"));
        var page = new Broken();
        Assert.Equal("Debugger window 'Console' has been registered.", Assert.Throws<ArgumentException>(() => Debugger.RegisterDebuggerWindow("Console", page)).Message);
        Assert.Equal("Debugger window has been registered, can not create debugger window group.",
            Assert.Throws<ArgumentException>(() => Debugger.RegisterDebuggerWindow("Console/Extra", page)).Message);
        Assert.Equal("Path is invalid.", Assert.Throws<ArgumentException>(() => Debugger.RegisterDebuggerWindow("", page)).Message);
        // A slash at the end or the start leaves one part of the path empty. Such a path is
        // accepted, and the same string finds the page again.
        Debugger.DebuggerWindowRoot.RegisterDebuggerWindow("Tools/", page);
        Debugger.DebuggerWindowRoot.RegisterDebuggerWindow("/Page", page);
        Assert.Same(page, Debugger.GetDebuggerWindow("Tools/"));
        Assert.Same(page, Debugger.GetDebuggerWindow("/Page"));
    }

    /// <summary>
    /// Throws in the middle of drawing, with a vertical group still open, so the code that catches
    /// the error must also cope with an unfinished layout.
    /// </summary>
    sealed class Broken : DebuggerManager.ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            Gui.BeginVertical("box");
            throw new InvalidOperationException("no ink");
        }
    }

    [Fact]
    public void Every_page_opens_and_an_error_affects_only_its_own_page()
    {
        using var game = Open();
        Debugger.RegisterDebuggerWindow("Broken", new Broken());
        Visit(Debugger.DebuggerWindowRoot);
        Assert.Single(game.TakeErrors(), static error => error.Contains("no ink"));
        Tap(game, "Console");
        Assert.True(Shows("Clear All"));
        Tap(game, "Close");
        Assert.True(Shows("FPS") && !Shows("Console"));

        void Visit(IDebuggerWindowGroup group)
        {
            foreach (var name in group.GetDebuggerWindowNames())
            {
                Tap(game, $"<b>{name}</b>");
                // Goes down into a group before moving on to its next sibling. For a plain page,
                // the selected index must point to the name that was tapped.
                if (group.SelectedWindow is IDebuggerWindowGroup inner) Visit(inner);
                else Assert.Equal(name, group.GetDebuggerWindowNames()[group.SelectedIndex]);
                Assert.Equal(name == "Broken", Shows("This page failed: no ink"));
            }
        }
    }

    [Fact]
    public void The_console_keeps_and_counts_the_last_lines()
    {
        using var game = Open();
        var console = Page<DebuggerManager.ConsoleWindow>("Console");
        for (var i = 0; i < 100_000; i++) console.OnLogMessageReceived(new LogNode(LogKind.Log, $"line {i}", ""));
        game.Step();
        Assert.Equal((300, 0), (console.InfoCount, console.ErrorCount));
        Log.Warning(new string('<', 1 << 20));
        Log.Error("a <color=#00FF00 <b>torn mark");
        game.TakeErrors();
        game.Step(2);
        // The limit of 300 lines covers all kinds together: the two new lines push out the two
        // oldest, which leaves 300 - 2 = 298 infos.
        Assert.Equal((298, 1, 1, 0), (console.InfoCount, console.WarningCount, console.ErrorCount, console.FatalCount));

        Tap(game, "torn mark");
        Assert.True(Shows(nameof(The_console_keeps_and_counts_the_last_lines)));
        Tap(game, "Error (1)");
        Assert.False(Shows("torn mark"));
        // The default of 1 would come back if nothing was stored, so 0 proves that the filter was
        // saved.
        Assert.Equal(0, Preferences.GetInt("Debugger.Console.ErrorFilter", 1));
        Assert.Equal("<color=#ffffffff>[14:03:07.045] x</color>", console.GetLogString(new LogNode(LogKind.Log, "x", "") { LogTime = new DateTime(2026, 1, 2, 14, 3, 7, 45) }));
    }

    /// <summary>
    /// The output must contain the second value of each row. Printed arguments are joined by tabs
    /// up to the first nil, each print ends with two line breaks, and the returned value follows in
    /// red. Endless loops must also be stopped inside pcall, inside a coroutine and after the
    /// script has removed the debug hook.
    /// </summary>
    [Theory]
    [InlineData("print(1, 2)", "<color=#FFFFFF>1\t2\n\n<color=#FF0000></color></color>")]
    [InlineData("return 5", "<color=#FFFFFF><color=#FF0000>5</color></color>")]
    [InlineData("print(1, nil, 2) return ']==] }{'", "<color=#FFFFFF>1\n\n<color=#FF0000>]==] }{</color></color>")]
    [InlineData("print(('x'):rep(5000)) print('more')", "Too much output.")]
    [InlineData("return nothing.here", "attempt to index global 'nothing'")]
    [InlineData("syntax error", "'=' expected near 'error'")]
    [InlineData("while true do end", "Infinite loop!?")]
    [InlineData("while true do pcall(function() while true do end end) end", "Infinite loop!?")]
    [InlineData("coroutine.wrap(function() while true do end end)()", "Infinite loop!?")]
    [InlineData("debug.sethook() while true do end", "ran for too long")]
    [InlineData("return setmetatable({}, { __tostring = function() end })", "attempt to concatenate")]
    public void A_script_always_ends_and_leaves_the_print_function_intact(string chunk, string output)
    {
        using var game = new GameFixture();
        var page = Page<DebuggerManager.LuaWindow>("Game/Lua");
        page.Input = chunk;
        // The text identifies the function object, so a print that was replaced and not put back
        // would give a different text later.
        var print = PrintOfScripts();
        var start = System.Diagnostics.Stopwatch.StartNew();
        page.ExecuteLuaString();
        Assert.InRange(start.Elapsed.TotalSeconds, 0, 5);
        Assert.Contains(output, page.Output);
        page.Input = "return 1 + 1";
        page.ExecuteLuaString();
        Assert.Contains(">2<", page.Output);
        Assert.Equal(print, PrintOfScripts());
        // The latest entry, "return 1 + 1", is still the current input, so one step back leads to
        // the chunk before it.
        page.UsePreviousInput();
        Assert.Equal(chunk, page.Input);

        static string? PrintOfScripts() => LuaManager.GetInstance().DoString<string>("return tostring(print)");
    }

    [Fact]
    public void A_script_can_destroy_the_debugger()
    {
        using var game = Open();
        Tap(game, "Game");
        // Fetched before the script runs, because the script destroys the manager that finds
        // pages. The page object itself can still be read afterwards.
        var page = Page<DebuggerManager.LuaWindow>("Game/Lua");
        page.Input = "EngineObject.DestroyNow(SceneObject.Find('DebuggerManager')) Scenes.Load('Login') return 'done'";
        Tap(game, "Run");
        game.Step(3);
        Assert.Contains("done", page.Output);
    }

    [Fact]
    public void A_script_is_downloaded_and_an_error_page_keeps_the_input()
    {
        using var game = new GameFixture();
        using var web = new HttpListener();
        web.Prefixes.Add("http://127.0.0.1:18473/");
        web.Start();
        var page = Page<DebuggerManager.LuaWindow>("Game/Lua");
        // The second row expects the input of the first: a 404 answer must not replace "return 7"
        // with the error page.
        foreach (var (path, status, body, input) in new[] { ("good.lua", 200, "return 7", "return 7"), ("bad.lua", 404, "<html>", "return 7") })
        {
            var answer = web.GetContextAsync().ContinueWith(asked =>
            {
                asked.Result.Response.StatusCode = status;
                asked.Result.Response.Close(System.Text.Encoding.UTF8.GetBytes(body), willBlock: true);
            });
            page.m_UrlStr = "127.0.0.1:18473/" + path;
            page.StartDownload();
            Assert.Equal("http://127.0.0.1:18473/" + path, page.m_UrlStr);
            Assert.True(game.StepUntil(() =>
            {
                // The page is not open, so the test has to advance the download itself.
                page.UpdateDownload();
                return answer.IsCompleted && !page.IsDownloading;
            }));
            Assert.Equal(input, page.Input);
        }
        Assert.Contains("404", page.Output);
    }

    [Fact]
    public void The_window_opens_at_its_last_position_and_within_the_screen()
    {
        using var game = Open();
        // Pointer y grows upwards, so -56 moves the window down. From a start at (10, 10), the 112
        // by 56 pixels add 100 by 50 window units, which corresponds to a scale of 1.12.
        game.Run.Drag(PlaceOf("DEBUGGER"), PlaceOf("DEBUGGER") + new Vector2(112f, -56f));
        game.Step();
        Assert.Equal(10f, Preferences.GetFloat("Debugger.Window.X", 10f));
        Tap(game, "Close");
        Assert.Equal((110f, 60f), (MathF.Round(Preferences.GetFloat("Debugger.Window.X")), MathF.Round(Preferences.GetFloat("Debugger.Window.Y"))));

        Preferences.Set("Debugger.Window.X", 90_000f);
        Preferences.Set("Debugger.Window.Width", -5f);
        Preferences.Set("Debugger.Window.Scale", 0f);
        var settings = Page<DebuggerManager.GeneralSettingsWindow>("Settings/General");
        settings.Initialize();
        game.Step();
        Tap(game, "FPS");
        // The position is in window units, and the scale turns it into pixels. At least 20 pixels
        // must stay within the right edge.
        Assert.InRange(Debugger.WindowRect.x * Debugger.WindowScale, 0f, GameWindow.Width - 20f);
        // The width is raised from -5 to 100 and the scale from 0 to 0.5.
        Assert.Equal((100f, 0.5f), (Debugger.WindowRect.width, Debugger.WindowScale));
    }

    [Fact]
    public void The_settings_page_resizes_the_window()
    {
        using var game = Open();
        Tap(game, "Settings");
        foreach (var (row, size) in new (string, Func<float>)[] { ("Width:", static () => Debugger.WindowRect.width), ("Height:", static () => Debugger.WindowRect.height) })
        {
            var before = size();
            var label = PlaceOf(row);
            // The slider starts to the right of the label and the "-" button.
            var knob = label + new Vector2(130f * Debugger.WindowScale, 0f);
            game.Run.Drag(knob, knob + new Vector2(100f, 0f));
            game.Step();
            Assert.NotEqual(before, size());
        }
        Tap(game, "Reset Window Settings");
        Assert.Equal((640f, 480f), (Debugger.WindowRect.width, Debugger.WindowRect.height));
    }

    /// <summary>
    /// Units change at powers of 1024, and TB is the largest one: 3L &lt;&lt; 50 bytes are 3 * 1024
    /// = 3072 TB.
    /// </summary>
    [Theory]
    [InlineData(1023, "1023 Bytes")]
    [InlineData(1024, "1.00 KB")]
    [InlineData(1 << 20, "1.00 MB")]
    [InlineData(1 << 30, "1.00 GB")]
    [InlineData(3L << 50, "3072.00 TB")]
    public void Sizes_are_formatted_with_units(long bytes, string text) => Assert.Equal(text, DebuggerManager.RuntimeMemoryInformationWindow<Texture>.GetSizeString(bytes));

    [Fact]
    public void A_memory_sample_counts_duplicates_and_holds_no_references()
    {
        using var game = new GameFixture();
        var page = new DebuggerManager.RuntimeMemoryInformationWindow<EngineObject>();
        // Samples are sorted by size, the largest first. Duplicates agree in name, type and size:
        // ("a", "Mesh", 5) occurs three times, which makes two duplicates with 10 bytes in total.
        // The "Clip" differs in type and does not count.
        page.TakeSample([("a", "Mesh", 5), ("b", "Mesh", 9), ("a", "Mesh", 5), ("a", "Clip", 5), ("a", "Mesh", 5)]);
        Assert.Equal(["b", "a", "a", "a", "a"], page.Samples.Select(static sample => sample.Name));
        Assert.Equal((2, 10L), (page.DuplicateCount, page.DuplicateSize));

        // A separate method creates the objects, so that no local variable here keeps the mesh
        // alive.
        var gone = Sampled(page);
        game.Step(2);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // Objects with a finalizer can outlast the first collection. Once their finalizers have
        // run, the second one can free them.
        GC.Collect();
        Assert.False(gone.IsAlive);

        static WeakReference Sampled(DebuggerManager.RuntimeMemoryInformationWindow<EngineObject> page)
        {
            var thing = new SceneObject("big thing") { Active = false };
            // 65,536 vertices of three 4-byte floats take 786,432 bytes, which is above the
            // 700,000 expected below.
            thing.Add<MeshRenderer>().Mesh = new Mesh { Name = "big mesh", Vertices = new Vector3[1 << 16] };
            page.TakeSample();
            Assert.Contains(page.Samples, static sample => sample is { Name: "big thing", Type: nameof(SceneObject) });
            Assert.Contains(page.Samples, static sample => sample is { Name: "big mesh", Size: > 700_000 });
            var mesh = new WeakReference(thing.Get<MeshRenderer>()!.Mesh);
            EngineObject.DestroyNow(thing);
            return mesh;
        }
    }

    [Fact]
    public void Slow_frames_are_counted_for_every_threshold_they_miss()
    {
        var rows = new List<string>();
        var sampler = new DebuggerManager.FpsSampler([30, 60], (title, content) => rows.Add(title + content));
        sampler.StartSampling();
        // The first frame lasts 0 seconds and is not counted, which leaves 4. The frame of 1/45 s
        // misses only 60 FPS and that of 1/20 s misses both thresholds, so 1 of 4 (25%) is below
        // 30 and 2 of 4 (50%) are below 60.
        foreach (var seconds in new[] { 0f, 1f / 45f, 1f / 20f, 1f / 100f, 1f / 100f }) sampler.Update(seconds, seconds);
        sampler.StopSampling();
        using var game = new GameFixture();
        new SceneObject("page").Add<Drawing>().Draw = sampler.Draw;
        game.Step(2);
        Assert.Contains("Total Frame Count:4", rows);
        Assert.Contains(rows, static row => row.StartsWith("< 30 FPS:1 (25"));
        Assert.Contains(rows, static row => row.StartsWith("< 60 FPS:2 (50"));
    }

    /// <summary>
    /// Runs a test's drawing code while the engine draws. Draw is assigned only after Add has
    /// created the component, so it can be null.
    /// </summary>
    sealed class Drawing : Component
    {
        public Action? Draw;
        public override void OnDevPage() => Draw?.Invoke();
    }
}
