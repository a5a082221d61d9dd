/*
 * Tests the script engine itself: what Lua code may reach, how values and calls cross between C#
 * and Lua, and how runaway scripts are stopped. The constructor gives each test case a fresh
 * ScriptState that is registered and started, with its messages collected in log. Tests replace
 * Loader or Host where they need to play the part of the game. Scripts run through Run, which
 * returns their results as an array or throws a ScriptException; after a failure the same state is
 * often used again to show that it still works.
 */
using Scripting;

public sealed class ScriptStateTests : IDisposable
{
    readonly ScriptState state = new();
    readonly List<string> log = [];

    public ScriptStateTests()
    {
        // Set before Register and Start, so messages from these two would be collected as well.
        state.Log = (_, text) => log.Add(text);
        state.Register();
        state.Start();
    }

    public void Dispose() => state.Dispose();

    /// <summary>
    /// 9007199254740993 is 2^53 + 1, which a double cannot hold, so it is passed as text. Lua's ==
    /// does not convert between types, hence int64.New(5) == 5 is false. The long find has about
    /// two million start positions that each match two million letters before failing at 'b', so a
    /// naive search would take far too long.
    /// </summary>
    [Theory]
    [InlineData("return 1 + 1", 2.0)]
    [InlineData("return 'a' .. 'ü'", "aü")]
    [InlineData("return true", true)]
    [InlineData("return nil", null)]
    [InlineData("return 5L", null, "malformed number")]
    [InlineData("setfenv(1, {a = 3}) return a", 3.0)]
    [InlineData("return select('#', unpack({1, 2, 3}))", 3.0)]
    [InlineData("return tostring(int64.New('9007199254740993') + 1)", "9007199254740994")]
    [InlineData("return int64.New(5) == 5", false)]
    [InlineData("return int64.New(5) == int64.New('5')", true)]
    [InlineData("return int64.New(5) < 6", null, "attempt to compare")]
    [InlineData("return 'id ' .. int64.New(-7)", "id -7")]
    [InlineData("return require('cjson').encode({1, 2})", "[1,2]")]
    [InlineData("return ('a'):rep(4e6):find(('a'):rep(2e6) .. 'b', 1, true)", null)]
    [InlineData("error('oops')", null, "oops")]
    [InlineData("local t = nil; return t.x", null, "attempt to index")]
    public void A_script_returns_the_expected_result(string text, object? result, string? error = null)
    {
        if (error != null)
            Assert.Contains(error, Assert.Throws<ScriptException>(() => state.Run(text)).Text);
        else
            Assert.Equal([result], state.Run(text));
    }

    /// <summary>
    /// A dotted path also needs its table to exist, because indexing nil would raise an error
    /// instead of returning nil. In the last case "or nil" turns a false from getmetatable into
    /// nil.
    /// </summary>
    [Theory]
    [InlineData("io")]
    [InlineData("os.execute")]
    [InlineData("os.remove")]
    [InlineData("os.getenv")]
    [InlineData("package.loadlib")]
    [InlineData("newproxy")]
    [InlineData("loadfile")]
    [InlineData("dofile")]
    [InlineData("debug.getregistry")]
    [InlineData("debug.setmetatable")]
    [InlineData("string.dump")]
    [InlineData("script")]
    [InlineData("getmetatable(int64.New(1)) or nil")]
    public void Scripts_cannot_access_unsafe_functions(string path) => Assert.Equal([null], state.Run("return " + path));

    /// <summary>
    /// loadstring and load report failure by returning nil and a message, and assert turns that
    /// into the error that is checked.
    /// </summary>
    [Theory]
    [InlineData("return require('ffi')", "not found")]
    [InlineData("return require('string.buffer')", "not found")]
    [InlineData("return assert(loadstring('\\27LJ\\2'))", "attempt to load")]
    [InlineData("return assert(load(function() return '\\27LJ\\2' end))", "attempt to load")]
    public void Native_code_and_bytecode_are_rejected(string text, string error) =>
        Assert.Contains(error, Assert.Throws<ScriptException>(() => state.Run(text)).Text);

    [Fact]
    public void Only_known_modules_are_loaded() =>
        Assert.Equal(["_G bit cjson cjson.safe coroutine debug jit math os package protocol string table"],
            state.Run("local names = {} for name in pairs(package.loaded) do table.insert(names, name) end table.sort(names) return table.concat(names, ' ')"));

    [Fact]
    public void Modules_are_loaded_once_by_their_exact_names()
    {
        List<string> asked = [];
        // The loader receives the name exactly as it was asked for, backslashes included.
        // Returning null means that there is no such script.
        state.Loader = name =>
        {
            asked.Add(name);
            return name.EndsWith("Bag.lua") ? "Bag = { Size = 7 } return Bag"u8.ToArray() : null;
        };
        state.Require(@"Game\UI\Bag.lua");
        state.Require(@"Game\UI\Bag.lua");
        // Checked before the failing Require below, which also asks the loader and would add a
        // second name.
        Assert.Equal([@"Game\UI\Bag.lua"], asked);
        Assert.Equal(7, state.Table("Bag")!.Get<int>("Size"));
        Assert.Contains("no script 'Nowhere'", Assert.Throws<ScriptException>(() => state.Require("Nowhere")).Text);
    }

    [Fact]
    public void Calls_pass_arguments_and_results()
    {
        state.Run("Say = { Join = function(a, b, c) return a .. b, c end }");
        var join = state.Function("Say.Join")!;
        // One call goes in fixed steps: Begin, a Push for each argument, Call with the number of
        // results, then reading the results, and End. CallAll does the same in one step but
        // returns the results as an array.
        join.Begin();
        join.Push("x");
        join.Push(4);
        join.Push(2.5f);
        join.Call(2);
        Assert.Equal("x4", join.Result<string>(0));
        Assert.Equal(2.5f, join.Result<float>(1));
        join.End();
        Assert.Equal(["ab", true], join.CallAll("a", "b", true));

        Assert.Null(state.Function("Say.Nothing"));
        Assert.Null(state.Table("Nobody.Nothing"));
        // A failed lookup returns null and logs a message instead of throwing. Comparing the whole
        // log also shows that nothing else was reported.
        Assert.Equal(["script function 'Say.Nothing' not found", "script table 'Nobody.Nothing' not found"], log);
    }

    [Fact]
    public void An_object_keeps_its_identity_while_scripts_reference_it()
    {
        var list = new List<int> { 4, 5 };
        // The first Keep turns the list into 4, 5, 6, then writes 3.9 to index 0, which is stored
        // as 3, and returns the length 3. The second call finds kept set and compares it with the
        // new argument, so one object must always give the same script value.
        state.Run("""
            function Keep(x) if kept then return kept == x end kept = x kept:Add(6) kept[0] = 3.9 return #kept end
            function Forget() kept = nil end
            """);
        var keep = state.Function("Keep")!;
        Assert.Equal([3.0], keep.CallAll(list));
        Assert.Equal([true], keep.CallAll(list));
        Assert.Equal([3, 5, 6], list);
        var held = state.ObjectCount;
        state.Function("Forget")!.CallAll();
        state.CollectAll();
        // The object is released only after both steps: the script forgets it and a collection
        // runs.
        Assert.Equal(held - 1, state.ObjectCount);
    }

    [Fact]
    public void A_hook_can_stop_an_endless_loop()
    {
        // Run the loop first so that it is compiled before the hook is set.
        state.Run("function Spin(n) local i = 0 while i ~= n do i = i + 1 end end Spin(1e6)");
        // i counts up from 0 and never equals -1, so only the hook can end this loop. LuaJIT's
        // compiled code does not normally check hooks, which makes this the difficult case.
        var error = Assert.Throws<ScriptException>(() => state.Run("debug.sethook(function() error('too long') end, '', 100000) Spin(-1)"));
        Assert.Contains("too long", error.Text);
        state.Run("debug.sethook() Spin(1e6)");
    }

    // An empty string accepts any error message. Nested coroutines can reach different limits first.
    [Theory]
    [InlineData("while true do end", "too long")]
    [InlineData("local function f() return f() end f()", "too long")]
    [InlineData("local n, t = 0, { a = 1, b = 2 } while true do for _, v in pairs(t) do n = n + v end end", "too long")]
    [InlineData("local i = 0 repeat i = i + 1 local t = { i } until false", "too long")]
    [InlineData("while true do pcall(function() while true do end end) end", "too long")]
    [InlineData("local function spin() while true do end end while true do xpcall(spin, spin) end", "too long")]
    [InlineData("while true do coroutine.wrap(function() pcall(function() while true do end end) end)() end", "too long")]
    [InlineData("local function spin() while true do end end while true do pcall(string.gsub, 'a', 'a', spin) end", "too long")]
    [InlineData("debug.sethook(function() end, '', 1000) while true do end", "too long")]
    [InlineData("debug.sethook(function() while true do end end, '', 1000) while true do end", "too long")]
    [InlineData("return ('a'):rep(200):find(('.-'):rep(12) .. 'b')", "too long")]
    [InlineData("local json = require('cjson') json.encode_sparse_array(false, 0, 0) json.encode({ [2^30] = 1 })", "too long")]
    [InlineData("kept = {} while true do kept[#kept + 1] = {} end", "too much memory")]
    [InlineData("while true do pcall(function() local t = {} while true do t[#t + 1] = {} end end) end", "too much memory")]
    [InlineData("local s = 'x' while true do s = s .. s end", "memory")]
    [InlineData("return #string.rep('x', 1e9)", "memory")]
    [InlineData("local function f() return (string.gsub('a', 'a', f)) end f()", "stack overflow")]
    [InlineData("local function f() coroutine.wrap(f)() end f()", "")]
    [InlineData("local function f() assert(coroutine.resume(coroutine.create(f))) end f()", "")]
    [InlineData("local function f() coroutine.wrap(function() table.sort({ 1, 2 }, f) end)() end f()", "")]
    [InlineData("local function f() xpcall(error, function() string.gsub('a', 'a', f) end) end f() error('came back')", "came back")]
    public void Scripts_that_exceed_their_limits_are_stopped(string text, string error)
    {
        // The memory limit is 32 << 20, or 33,554,432 bytes. Many cases catch the error with pcall
        // or xpcall inside an endless loop, so stopping a script once is not enough: the error
        // must keep coming until Run itself returns.
        state.SetBudget(TimeSpan.FromMilliseconds(500), 32 << 20);
        Assert.Contains(error, Assert.Throws<ScriptException>(() => state.Run(text)).Text);
        // The state must stay usable, with room for 100,000 small tables, even after the case that
        // fills the global kept.
        Assert.Equal([3.0], state.Run("local t = {} for i = 1, 1e5 do t[i] = { i } end return t[3][1]"));
    }

    [Fact]
    public void Scripts_that_make_game_functions_run_too_long_are_stopped()
    {
        state.SetBudget(TimeSpan.FromMilliseconds(50), 32 << 20);
        // Nearly all the time is spent in C# here, so few script instructions run between checks.
        // The null result makes each require fail, which pcall hides, and the loop goes on.
        state.Loader = static _ =>
        {
            Thread.SpinWait(1_000_000);
            return null;
        };
        Assert.Contains("too long", Assert.Throws<ScriptException>(() => state.Run("while true do pcall(require, 'x') end")).Text);
    }

    [Fact]
    public void Tasks_can_wait_and_be_stopped()
    {
        var host = new StepHost();
        state.Host = host;
        // Start runs the task up to its first wait, so "start" is already recorded and a Frame
        // wait is pending when Run returns.
        state.Run("""
            steps = {}
            task = Task.Start(function(name)
              table.insert(steps, name)
              Task.Frame() table.insert(steps, "frame")
              Task.Seconds(1.5) table.insert(steps, "seconds")
              Task.FrameEnd() table.insert(steps, "never")
            end, "start")
            """);
        host.Next(new ScriptWait(ScriptWaitKind.Frame, 0, null));
        host.Next(new ScriptWait(ScriptWaitKind.Seconds, 1.5f, null));
        state.Run("Task.Stop(task)");
        // The host still resumes the wait that was pending when the task was stopped. This must do
        // nothing, so "never" is not recorded.
        host.Next(new ScriptWait(ScriptWaitKind.FrameEnd, 0, null));
        Assert.Equal(["start,frame,seconds"], state.Run("return table.concat(steps, ',')"));
        Assert.Contains("only tasks can wait", Assert.Throws<ScriptException>(() => state.Run("Task.Frame()")).Text);
    }

    /// <summary>
    /// Stands in for the game loop. It remembers only the latest wait, so it can serve one task at
    /// a time, and the test decides when that task continues.
    /// </summary>
    sealed class StepHost : IScriptHost
    {
        (ScriptWait wait, Action resume) next;

        public void Wait(ScriptWait wait, Action resume) => next = (wait, resume);

        public void Next(ScriptWait expected)
        {
            // Compared before resuming, because resume runs the task up to its next wait, which
            // overwrites next.
            Assert.Equal(expected, next.wait);
            next.resume();
        }
    }
}
