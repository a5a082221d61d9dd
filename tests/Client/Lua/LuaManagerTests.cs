/*
 * Follows a LuaManager through its life: binding classes on a thread, running the main script,
 * calls between game and scripts, and destruction. The constructor adds the manager to a scene
 * object, and most tests then call Start, which supplies scripts and steps the world until the
 * start task is done. Calls into scripts are rejected before that. Messages are gathered twice, in
 * log and in the world's own list of errors, so a test that looks at one may have to clear the
 * other.
 */
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using LuaFramework;
using Scripting;

public sealed class LuaManagerTests : IDisposable
{
    /// <summary>
    /// Many tests here cause errors on purpose and compare them, so an error must not fail the
    /// world by itself.
    /// </summary>
    readonly Headless world = Headless.Create(new HeadlessOptions { ErrorsFail = false });
    readonly List<string> log = [];
    readonly SceneObject game = new("game");
    readonly LuaManager lua;

    public LuaManagerTests()
    {
        // Listening starts before the manager is added, so that messages from its creation are
        // caught too.
        Log.Received += Listen;
        lua = game.Add<LuaManager>();
    }

    public void Dispose()
    {
        // The object may already be gone, as in The_game_can_end_while_a_script_is_running, so
        // destroying it twice has to work.
        EngineObject.DestroyNow(game);
        // The event is static: without this, it would keep this instance alive and go on sending
        // it the messages of later tests.
        Log.Received -= Listen;
        world.Dispose();
    }

    void Listen(string text, string trace, LogKind kind)
    {
        // Plain messages are dropped; the other kinds are kept.
        if (kind != LogKind.Log) log.Add(text);
    }

    /// <summary>Starts the scripts of the demo content, or the given main script.</summary>
    void Start(string? main = null)
    {
        // An empty list is reported as an error but lets the start go on, whereas null makes it
        // fail, as A_missing_main_script_is_reported_too shows. The message is taken out and log
        // is cleared, so that tests see only what follows.
        LuaManager.LuaBundleNames = [];
        Assert.Equal(["Set LuaBundleNames error"], world.TakeErrors());
        log.Clear();
        if (main != null)
            lua.Loader.AddScripts("lua_system_kr.assetbundle", [ScriptFiles.Text("Main.lua", Encoding.UTF8.GetBytes(main))]);
        else
            foreach ((var bundle, var text) in ScriptFiles.All())
                lua.Loader.AddScripts(bundle, [text]);
        var start = lua.StartTask(lua.StartLua());
        // Each round needs both parts: the sleep gives the binding thread real time, and the step
        // moves the task on. Without the sleep, the 1000 rounds could be over before the thread
        // is.
        for (var i = 0; i < 1000 && !start.Done; i++)
        {
            Thread.Sleep(1);
            world.Step();
        }
        Assert.True(start.Done);
    }

    /// <summary>
    /// Rejected calls return null or zero instead of throwing. Six calls are made but only five
    /// messages are expected, so one call is turned away silently.
    /// </summary>
    [Fact]
    public void Calls_before_the_start_and_after_the_end_are_rejected()
    {
        lua.CallFunction("ReLogin");
        Assert.Null(lua.CallFunction("ReLogin", [1]));
        Assert.Equal(0f, lua.OnInitUnevenContent("List", "tag", null, 1));
        Assert.Equal(0, lua.DoString<int>("return 1"));
        EngineObject.DestroyNow(lua);
        lua.CallFunction("ReLogin");
        lua.SendEvent("Closed");
        Assert.Equal([.. Enumerable.Repeat("m_lua:False, luaStartComplete:False", 4), "m_lua:True, luaStartComplete:False"], log);
        Assert.False(LuaManager.IsValid());
        // The same messages must also have reached the world as errors.
        Assert.Equal(log, world.TakeErrors());
    }

    [Fact]
    public void The_demo_scripts_start_and_can_be_called()
    {
        Start();
        Assert.Null(lua.StartError);
        Assert.Equal(["Start load Lua !!!!!"], log);
        // Given an array of arguments, CallFunction returns an array of results. Script numbers
        // come back as double, hence 2.5 and not a float.
        Assert.Equal([false], lua.CallFunction("IsTVSDK", [true]));
        // The script hands back the very same object, not a copy.
        Assert.Same(UIInfo.CentreNotice, lua.DoString<UIPathData>("return UIInfo.CentreNotice"));
        Assert.Equal([2.5], lua.CallFunction("GetMinAttackDistance", []));
        Assert.Equal([false], lua.CallLuaFunctionScript("UIBehavior", "NewbieGuideManager", null, "HasGuideLogic", null));
        lua.CallFunction("MissionManager.ShowUIEvent", [null]);
        world.Step(3);
        // Three frames have run since the start, so this also shows that no function called in
        // each frame is missing.
        Assert.Equal(["Start load Lua !!!!!"], log);
    }

    /// <summary>
    /// Calls to missing script functions are only logged while the game is running, so this test collects the function names from the game's source
    /// code.
    /// </summary>
    [Fact]
    public void The_demo_scripts_define_all_functions_that_the_game_calls()
    {
        Start();
        // Two levels above content/scripts is the folder that also holds src/Client.
        var root = Path.Combine(Path.GetDirectoryName(Path.GetDirectoryName(ScriptFiles.Folder))!, "src", "Client");
        var source = string.Concat(Directory.EnumerateFiles(root, "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText));
        // Finds names written as literals, such as CallFunction("MissionManager.ShowUIEvent", and
        // so on. Names put together at run time are not seen.
        var named = Regex.Matches(source, """(?:CallFunction|GetFunction|Scripts\.Call)(?:<\w+>)?\("([\w.]+)"[,)]""").Select(match => match.Groups[1].Value);
        // Finds module and function given as two literals and joins them: CallModule("A", "B")
        // becomes A.B.
        var dispatched = Regex.Matches(source, """(?:\("(?:UIBehavior|OnUIEvent)", |CallModule\(|RaiseUIEvent\()"(\w+)", (?:null, )?"(\w+)"[,)]""")
            .Select(match => $"{match.Groups[1].Value}.{match.Groups[2].Value}");
        string[] names = [.. named.Concat(dispatched).Distinct()];
        // Guards against patterns that no longer match the source, which would leave nothing to
        // check and let the test pass.
        Assert.True(names.Length > 30);
        // Comparing with an empty text makes a failure list the missing names.
        Assert.Equal("", string.Join(", ", names.Where(name => lua.GetFunction(name) == null)));
    }

    [Fact]
    public void Scripts_are_called_in_every_frame()
    {
        Start("""
            calls = {}
            function Main() end
            function GameManagerLuaInitUIInfo() info = true end
            function MainUpdate(delta, unscaled) table.insert(calls, string.format("update %.2f %.2f", delta, unscaled)) end
            function MainLateUpdate() table.insert(calls, "late") end
            """);
        // Start has already stepped the world, so earlier frames may have left entries in the
        // table.
        lua.DoString("calls = {}");
        // At half speed, a step of 0.1 gives a scaled delta of 0.05 and an unscaled one of 0.10.
        // The scale is static, so it is set back right after the step.
        Clock.Scale = 0.5f;
        world.Step(0.1f);
        Clock.Scale = 1f;
        Assert.Equal("update 0.05 0.10,late", lua.DoString<string>("return table.concat(calls, ',')"));
        Assert.True(lua.DoString<bool>("return info"));
        Assert.Contains("script function 'MainFixedUpdate' not found", log);
    }

    /// <summary>
    /// The four scripts fail at different stages: while compiling, while running, because Main is
    /// missing, and in the function called to set up the windows. Each must leave one error and a
    /// start task that still ends.
    /// </summary>
    [Theory]
    [InlineData("this is no script", "The main script failed", "expected near")]
    [InlineData("function MainUpdate() end error('half way')", "The main script failed", "half way")]
    [InlineData("x = 1", "The main script failed", "defines no function Main")]
    [InlineData("function Main() end function GameManagerLuaInitUIInfo() error('no windows') end", "The main script failed", "no windows")]
    public void A_failing_main_script_is_reported_and_does_not_block_the_start_up(string main, string what, string why)
    {
        Start(main);
        Assert.StartsWith(what, lua.StartError);
        Assert.Contains(why, lua.StartError);
        Assert.Contains(why, Assert.Single(world.TakeErrors()));
        Assert.True(LuaManager.IsValid());
        // In the second case MainUpdate was defined before the error, so a frame after a failed
        // start must not throw either.
        world.Step();
    }

    [Fact]
    public void A_missing_main_script_is_reported_too()
    {
        // With null instead of an empty list, the manager has no bundles to load from. Start
        // cannot be used here because it sets the list itself.
        LuaManager.LuaBundleNames = null;
        lua.StartTask(lua.StartLua());
        // Waits for StartError and not for the end of the task.
        for (var i = 0; i < 1000 && lua.StartError == null; i++)
        {
            Thread.Sleep(1);
            world.Step();
        }
        Assert.Contains("lua_system_krmain.lua", lua.StartError);
        Assert.Equal(["Set LuaBundleNames error", "Lua Manager luaBundleNames is null"], world.TakeErrors()[..2]);
    }

    /// <summary>
    /// The exception is thrown in RegisterClasses, on the binding thread. It has to be carried over
    /// to the start task, which puts its message "no" into StartError.
    /// </summary>
    [Fact]
    public void Classes_that_cannot_be_bound_end_the_start_with_an_error()
    {
        var other = new SceneObject("other").Add<Unbindable>();
        var start = other.StartTask(other.StartLua());
        // Sleeping inside the condition gives the binding thread real time between steps.
        Assert.True(world.StepUntil(() => { Thread.Sleep(1); return start.Done; }));
        Assert.Equal("The game's scripts cannot be loaded: no", other.StartError);
        Assert.Contains("no", Assert.Single(world.TakeErrors()));
        EngineObject.DestroyNow(other.Object);
    }

    /// <summary>
    /// Binding takes at least 100 ms here, so Finished can be true straight after DestroyNow only
    /// if that call waited for the thread.
    /// </summary>
    [Fact]
    public void Destroying_the_manager_waits_for_the_binding_thread()
    {
        var other = new SceneObject("other").Add<Unbindable>();
        other.Seconds = 0.3f;
        EngineObject.DestroyNow(other.Object);
        Assert.True(other.Finished);
    }

    sealed class Unbindable : LuaManager
    {
        /// <summary>
        /// Both fields are shared between the test and the binding thread, hence volatile.
        /// </summary>
        public volatile float Seconds;
        public volatile bool Finished;

        protected override void RegisterClasses(ScriptState state)
        {
            // Gives the test time to set Seconds, which it can do only after Add has created the
            // component. The second sleep then reads the new value.
            Thread.Sleep(100);
            Thread.Sleep((int)(Seconds * 1000));
            Finished = true;
            throw new InvalidOperationException("no");
        }
    }

    [Fact]
    public void Arguments_reach_the_scripts_with_the_right_types()
    {
        // select("#", ...) also counts nil arguments, which the length of a table would not do
        // reliably. The extra brackets around select(i, ...) keep only its first value.
        Start("""
            function Main() end
            function Kinds(...)
              local types = {}
              for i = 1, select("#", ...) do types[i] = type((select(i, ...))) end
              kinds = table.concat(types, " ")
            end
            """);
        // A byte becomes a script number, while a long stays an object, since a double cannot hold
        // every 64-bit value. A list of mixed values is spread into separate arguments, but int[]
        // and List<string> arrive as one object. CallLuaFunctionScript passes on four arguments,
        // and an empty array among them is an object, not nil.
        foreach ((var call, var kinds) in new (Action, string)[]
        {
            (() => lua.CallFunction("Kinds"), ""),
            (() => lua.CallFunction("Kinds", (byte)7), "number"),
            (() => lua.CallFunction("Kinds", 7L), "userdata"),
            (() => lua.CallFunction("Kinds", lua.Object), "userdata"),
            (() => lua.CallFunction("Kinds", [1, "a", null, true]), "number string nil boolean"),
            (() => lua.CallFunction("Kinds", [true]), "boolean"),
            (() => lua.CallFunction("Kinds", new[] { 1, 2 }), "userdata"),
            (() => lua.CallFunction("Kinds", new List<string>()), "userdata"),
            (() => lua.BetterCallFunction("Kinds", "x"), "string"),
            (() => lua.CallFunction("Kinds", "x", 1, true, false), "string number boolean boolean"),
            (() => lua.CallLuaFunctionScript("Kinds", "M", null, "F", []), "string nil string userdata"),
            (() => lua.CallLuaFunctionScript("Kinds", null, null, null, null), "nil nil nil nil"),
        })
        {
            call();
            Assert.Equal(kinds, lua.DoString<string>("return kinds"));
        }
    }

    [Fact]
    public void A_script_error_reaches_the_caller_and_later_calls_work()
    {
        Start("function Main() end function Fail() error('broken') end function Well() return 3 end");
        Assert.Contains("broken", Assert.Throws<ScriptException>(() => lua.CallFunction("Fail")).Text);
        // The failed call must leave the script state usable.
        Assert.Equal([3.0], lua.CallFunction("Well", []));
    }

    [Fact]
    public void The_game_can_end_while_a_script_is_running()
    {
        Start("""
            function Main() end
            function Close(game)
              EngineObject.DestroyNow(game)
              collectgarbage()
              return #Web.Request("GET", "http://127.0.0.1").Error
            end
            """);
        // The script destroys the manager that is running it, so the state has to last until the
        // call returns. The result 0 is the length of the request's Error, and shows that the
        // script ran to its last line.
        Assert.Equal([0.0], lua.CallFunction("Close", [game]));
        Assert.False(LuaManager.IsValid());
    }

    [Fact]
    public void Script_tasks_wait_in_game_time()
    {
        Start("function Main() end Task.Start(function() Task.Seconds(1) done = true end)");
        // Four steps make 0.8 seconds, too short for the one second waited; three more make 1.4.
        // Until then done is nil, which is read as false.
        world.Step(4, 0.2f);
        Assert.False(lua.DoString<bool>("return done"));
        world.Step(3, 0.2f);
        Assert.True(lua.DoString<bool>("return done"));
    }

    /// <summary>
    /// Zero bytes inside a string are kept. A length may shorten the string but not exceed it: 4 is
    /// refused for the 3 bytes of 'abc'. A number in place of the string matches no overload.
    /// </summary>
    [Theory]
    [InlineData("LuaMessageBuffer.New('a\\0b').buffer", "a\0b")]
    [InlineData("LuaMessageBuffer.New('abc', 2).buffer", "ab")]
    [InlineData("LuaMessageBuffer.New('abc', 4)", null, "buffer of 3 bytes")]
    [InlineData("LuaMessageBuffer.New(140737488355328, 4)", null, "no overload")]
    [InlineData("LuaMessageBuffer.New()", null, "no overload")]
    public void Message_buffers_only_accept_strings_from_scripts(string expression, string? bytes, string? error = null)
    {
        Start("function Main() end");
        if (error != null)
            Assert.Contains(error, Assert.Throws<ScriptException>(() => lua.DoString("return " + expression)).Text);
        else
            Assert.Equal(bytes, lua.DoString<string>("return " + expression));
    }

    [Fact]
    public void Scripts_can_encode_and_decode_the_messages_of_the_game()
    {
        Start("function Main() end");
        // An int64 of -1 comes back as 18446744073709551615, which is 2^64 - 1, because senderGuid
        // is read as unsigned. The field strData was not set and must be nil after decoding, not
        // an empty table.
        Assert.Equal("3 7 GC_CHAT", lua.DoString<string>("""
            local protocol = require("protocol")
            local bytes = protocol.encode("GC_CHAT", { chatType = 3, chatInfo = "hi\0", senderGuid = int64.New("-1"), intData = { 7, 8 } })
            local chat = protocol.decode("GC_CHAT", bytes)
            assert(chat.chatInfo == "hi\0" and tostring(chat.senderGuid) == "18446744073709551615")
            assert(#chat.intData == 2 and chat.strData == nil)
            return chat.chatType .. " " .. chat.intData[1] .. " " .. protocol.name(63)
            """));
        // Encoding checks required fields before anything is sent, and decoding refuses bytes that
        // break off too early.
        foreach ((var call, var error) in new[] { ("encode('GC_CHAT', { chatType = 1 })", "is missing the required field chatInfo"), ("decode('GC_CHAT', '\\18\\200')", "incomplete") })
            Assert.Contains(error, Assert.Throws<ScriptException>(() => lua.DoString("require('protocol')." + call)).Text);
    }
}
