/*
 * Measures what our script bindings cost at startup and per call. MeasureBinding times the
 * registration of the classes in a new ScriptState. MeasureCalls then runs the same two loops
 * through ScriptState and through PlainState, which calls the Lua library directly: one loop calls
 * from C# into a script, the other from a script into C#. Each loop makes Calls calls, so a loop's
 * time can be converted to nanoseconds per call.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Scripting;

[assembly: ScriptExport(typeof(Benchmarks.Adder), "Adder")]

namespace Benchmarks;

/// <summary>
/// Does almost nothing, so that the loop measures the call and not the method. Scripts find it
/// under the name given in the attribute above.
/// </summary>
public static class Adder
{
    public static float Add(float a, float b, float c) => a + b + c;
}

/// <summary>The cost of binding many classes, and of calls in both directions. Calls are compared with the same calls through plain native functions.</summary>
public sealed class ScriptingBenchmarks : IBenchmark
{
    const int Calls = 1_000_000;

    public string Group => "lua";

    public void Run(Results results)
    {
        // Must come first: MeasureCalls registers the classes too, and after that there would be
        // no first run left to measure.
        MeasureBinding(results);
        MeasureCalls(results);
    }

    /// <summary>
    /// Measures the binding of sample classes, which the project file generates in release builds only. Classes are bound once per process, so this
    /// measures the first run.
    /// </summary>
    static void MeasureBinding(Results results)
    {
        double time = 0, allocated = 0;
        using var state = new ScriptState();
        // The allocation counter belongs to a thread, so it is read on the thread that does the
        // binding. Join ensures that both results are written before they are used, and that the
        // state is never used by two threads at once.
        var worker = new Thread(() =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            time = Results.Once(state.Register);
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        });
        worker.Start();
        worker.Join();
        // Without this check, a build that lacks the sample classes would report a very good time
        // for binding almost nothing.
        if (!state.Run<bool>("return Sample599 ~= nil"))
            throw new InvalidOperationException("The sample classes are missing. Run this in a release build.");
        results.Report("binding 600 classes with 20 members each", time, "ms");
        results.Report("bytes allocated by binding", allocated, "bytes");
    }

    static void MeasureCalls(Results results)
    {
        using var state = new ScriptState();
        state.Register();
        using var plain = new PlainState();

        // The local variable keeps the lookup of Adder.Add out of the loop. PlainState uses the
        // same script with its own Add, so the difference lies in the calls.
        state.Run("function Take(a, b, c) end function Loop(n) local add = Adder.Add for i = 1, n do add(i, 2, 3) end end");
        ScriptFunction take = state.Function("Take")!, loop = state.Function("Loop")!;
        Report("calling a script function with 3 numbers", () => CallScript(take), plain.CallScript);
        Report("calling a method of the game with 3 numbers", () => RunLoop(loop), plain.RunLoop);
        return;

        void Report(string name, Action ours, Action bare)
        {
            results.Report(name, Nanoseconds(ours), "ns");
            results.Report("the same with native functions only", Nanoseconds(bare), "ns");
            results.Report("bytes allocated by a million calls", Results.AllocatedBytes(ours), "bytes");
        }
    }

    /// <summary>
    /// A run makes a million calls, so milliseconds per run equal nanoseconds per call: 25 ms are
    /// 25 ns.
    /// </summary>
    static double Nanoseconds(Action run) => Results.Milliseconds(run) * 1e6 / Calls;

    static void CallScript(ScriptFunction function)
    {
        for (var i = 0; i < Calls; i++)
        {
            function.Begin();
            // A float holds whole numbers exactly up to 16,777,216, so no value of i is rounded.
            function.Push((float)i);
            function.Push(2f);
            function.Push(3f);
            function.Call(0);
            function.End();
        }
    }

    /// <summary>
    /// Enters the script once. The million calls that are measured go from there back to Adder.Add.
    /// </summary>
    static void RunLoop(ScriptFunction loop)
    {
        loop.Begin();
        loop.Push(Calls);
        loop.Call(0);
        loop.End();
    }

    /// <summary>The Lua interpreter without our bindings, error messages, types and objects, for comparison.</summary>
    sealed unsafe class PlainState : IDisposable
    {
        const string Library = "gamelua";
        /// <summary>
        /// The pseudo-index of the table of globals in Lua 5.1 and LuaJIT. Lua 5.2 removed it, so
        /// the library must have the older interface.
        /// </summary>
        const int Globals = -10002;

        readonly nint state = luaL_newstate();

        public PlainState()
        {
            // Pushes the function without captured values; lua_setfield then pops it and stores it
            // as a global. This must happen before RunLoop, because Loop looks up Add when it is
            // called.
            lua_pushcclosure(state, &Add, 0);
            lua_setfield(state, Globals, "Add\0"u8);
            // Lua expects C strings, so every constant passed to it ends with an explicit zero
            // byte.
            Run("function Take(a, b, c) end function Loop(n) local add = Add for i = 1, n do add(i, 2, 3) end end\0"u8);
        }

        public void CallScript()
        {
            for (var i = 0; i < Calls; i++)
            {
                lua_getfield(state, Globals, "Take\0"u8);
                lua_pushnumber(state, i);
                lua_pushnumber(state, 2);
                lua_pushnumber(state, 3);
                // The call pops the function and its three arguments and asks for no results, so
                // the stack is as high as before and does not grow over a million rounds.
                Check(lua_pcall(state, 3, 0, 0));
            }
        }

        public void RunLoop()
        {
            lua_getfield(state, Globals, "Loop\0"u8);
            lua_pushnumber(state, Calls);
            Check(lua_pcall(state, 1, 0, 0));
        }

        public void Dispose() => lua_close(state);

        void Run(ReadOnlySpan<byte> text)
        {
            // Loading compiles the text and leaves it on the stack as a function. Calling that
            // function defines the globals.
            Check(luaL_loadstring(state, Start(text)));
            Check(lua_pcall(state, 0, 0, 0));
        }

        /// <summary>
        /// Lua returns 0 for success from both loading and calling.
        /// </summary>
        static void Check(int result)
        {
            if (result != 0) throw new InvalidOperationException("The plain script failed.");
        }

        /// <summary>
        /// Lua calls this through a function pointer; C# code cannot call it directly. The
        /// arguments are at stack positions 1 to 3, and the return value is the number of results:
        /// add(5, 2, 3) pushes 10 and returns 1.
        /// </summary>
        [UnmanagedCallersOnly]
        static int Add(nint state)
        {
            lua_pushnumber(state, lua_tonumber(state, 1) + lua_tonumber(state, 2) + lua_tonumber(state, 3));
            return 1;
        }

        static void lua_getfield(nint state, int index, ReadOnlySpan<byte> name) => lua_getfield(state, index, Start(name));
        static void lua_setfield(nint state, int index, ReadOnlySpan<byte> name) => lua_setfield(state, index, Start(name));

        /// <summary>Returns a pointer to a constant. This is safe because constants are part of the assembly image, which never moves.</summary>
        static byte* Start(ReadOnlySpan<byte> constant) => (byte*)Unsafe.AsPointer(ref MemoryMarshal.GetReference(constant));

        /// <summary>
        /// No entry points are given, so the method names are the names looked up in the library
        /// and cannot be changed freely.
        /// </summary>
        [DllImport(Library)] static extern nint luaL_newstate();
        [DllImport(Library)] static extern void lua_close(nint state);
        [DllImport(Library)] static extern int luaL_loadstring(nint state, byte* text);
        [DllImport(Library)] static extern void lua_pushcclosure(nint state, delegate* unmanaged<nint, int> function, int values);
        [DllImport(Library)] static extern void lua_getfield(nint state, int index, byte* name);
        [DllImport(Library)] static extern void lua_setfield(nint state, int index, byte* name);
        [DllImport(Library)] static extern void lua_pushnumber(nint state, double value);
        [DllImport(Library)] static extern double lua_tonumber(nint state, int index);
        [DllImport(Library)] static extern int lua_pcall(nint state, int arguments, int results, int handler);
    }
}
