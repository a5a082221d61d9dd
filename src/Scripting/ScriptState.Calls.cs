using System.Text;

namespace Scripting;

/// <summary>Calls from the game into scripts.</summary>
public sealed unsafe partial class ScriptState
{
    readonly CallStack frames = new();

    /// <summary>The game's exception that caused the script error currently being raised.</summary>
    Exception? cause;

    /// <summary>Returns the global function with this dotted name. If there is none, logs that and returns null.</summary>
    public ScriptFunction? Function(string path) => Find<ScriptFunction>(path);

    /// <summary>Returns the global table with this dotted name. If there is none, logs that and returns null.</summary>
    public ScriptTable? Table(string path) => Find<ScriptTable>(path);

    /// <summary>Runs script source code and returns all its results.</summary>
    public object?[] Run(string text, string chunk = "LuaState") => Run(Encoding.UTF8.GetBytes(text), chunk);

    /// <summary>Loads and runs a script file and returns all its results.</summary>
    public object?[] RunFile(string name) => Run(ReadFile(name), "@" + name);

    object?[] Run(byte[] text, string chunk)
    {
        BeginChunk(text, chunk);
        return CallAll([]);
    }

    /// <summary>Runs script source code and returns its first result.</summary>
    public T? Run<T>(string text, string chunk = "LuaState") => Run<T>(Encoding.UTF8.GetBytes(text), chunk);

    /// <summary>Loads and runs a script file and returns its first result.</summary>
    public T? RunFile<T>(string name) => Run<T>(ReadFile(name), "@" + name);

    T? Run<T>(byte[] text, string chunk)
    {
        BeginChunk(text, chunk);
        Call(1);
        var result = Result<T?>(0);
        End();
        return result;
    }

    byte[] ReadFile(string name) => Loader(name) ?? throw new ScriptException($"script '{name}' not found");

    /// <summary>Loads a module unless it has been loaded before, like <c>require</c> in scripts.</summary>
    public void Require(string name)
    {
        if (!Begin("require"))
            return;
        Push(name);
        Call(0);
        End();
    }

    /// <summary>
    /// Starts a call to the global function with this dotted name. Continue with <see cref="Push"/>, <see cref="Call"/>, <see cref="Result"/> and
    /// <see cref="End"/>. If there is no such function, logs that and returns false without starting a call.
    /// </summary>
    public bool Begin(string path)
    {
        var handler = PushFound(path);
        if (Native.lua_type(current, -1) == Native.TypeFunction)
            return true;
        Native.lua_settop(current, handler - 1);
        frames.Pop();
        Log(ScriptLog.Missing, $"script function '{path}' not found");
        return false;
    }

    internal int Begin(ScriptFunction function) =>
        Begin(function.Alive ? function.Reference : throw new ObjectDisposedException(nameof(ScriptFunction)));

    int Begin(int reference)
    {
        if (Environment.CurrentManagedThreadId != owner)
            throw new InvalidOperationException("Scripts can only run on the thread that created their state.");
        var handler = Native.gate_begin(gate, Open(), reference);
        if (handler == 0)
            throw new ScriptException("stack overflow");
        frames.Push(handler);
        return handler;
    }

    /// <summary>Adds an argument.</summary>
    public void Push<T>(T value) => ScriptValues.Push(this, current, value);

    public void PushBytes(ReadOnlySpan<byte> bytes) => ScriptValues.PushBytes(current, bytes);

    /// <summary>Runs the function. If the script fails, the call is ended and the stack restored before the exception is thrown.</summary>
    public void Call(int results)
    {
        if (Native.gate_call(gate, current, frames.Top, results) != 0)
            throw Fail();
    }

    /// <summary>Returns the result with this index, from 0.</summary>
    public T Result<T>(int index)
    {
        try
        {
            return ScriptValues.Read<T>(this, current, frames.Top + 1 + index)!;
        }
        catch (Exception)
        {
            End();
            throw;
        }
    }

    public void End()
    {
        Native.lua_settop(current, frames.Pop() - 1);
        if (closing && frames.Count == 0)
            Dispose();
    }

    /// <summary>Runs a started call with the given arguments, ends it, and returns all results.</summary>
    public object?[] CallAll(object?[] args)
    {
        const int all = -1;
        if (args.Length > 32 && Native.gate_room(current, args.Length) == 0)
        {
            End();
            throw new ScriptException("too many arguments");
        }
        foreach (var arg in args)
            Push(arg);
        Call(all);
        var first = frames.Top + 1;
        var count = Native.lua_gettop(current) - first + 1;
        var results = count == 0 ? [] : new object?[count];
        for (var i = 0; i < count; i++)
            results[i] = ScriptValues.ReadAny(this, current, first + i);
        End();
        return results;
    }

    internal TValue? ReadField<TKey, TValue>(ScriptTable table, TKey key)
    {
        Begin(gate->Read);
        Push(table);
        Push(key);
        Call(1);
        var value = Result<TValue?>(0);
        End();
        return value;
    }

    internal void WriteField<TKey, TValue>(ScriptTable table, TKey key, TValue value)
    {
        Begin(gate->Write);
        Push(table);
        Push(key);
        Push(value);
        Call(0);
        End();
    }

    internal int LengthOf(ScriptTable table)
    {
        Push(table);
        var length = (int)Native.lua_objlen(current, -1);
        Native.lua_settop(current, -2);
        return length;
    }

    T? Find<T>(string path) where T : ScriptReference
    {
        PushFound(path);
        var found = ScriptValues.ReadAny(this, current, -1) as T;
        End();
        if (found == null)
            Log(ScriptLog.Missing, $"script {(typeof(T) == typeof(ScriptFunction) ? "function" : "table")} '{path}' not found");
        return found;
    }

    /// <summary>Starts a call, pushes the value with this dotted name onto the stack, and returns the index of the error handler below it.</summary>
    int PushFound(string path)
    {
        var handler = Begin(gate->Find);
        Push(path);
        Call(1);
        return handler;
    }

    int BeginChunk(ReadOnlySpan<byte> text, string name)
    {
        var handler = Begin(gate->OnError);
        Native.lua_settop(current, handler);
        int result;
        fixed (byte* start = text, chunk = Encoding.UTF8.GetBytes(name + '\0'))
            result = Native.gate_load(current, start, (nuint)text.Length, chunk);
        return result == 0 ? handler : throw Fail();
    }

    /// <summary>Ends the call and returns an exception for the error on the stack.</summary>
    ScriptException Fail()
    {
        var text = Text(current, -1) ?? "unknown error";
        End();
        var trace = text.LastIndexOf("\nstack traceback:", StringComparison.Ordinal);
        (var inner, cause) = (cause, null);
        return trace < 0 ? new ScriptException(text, "", inner) : new ScriptException(text[..trace], text[(trace + 1)..], inner);
    }

    /// <summary>Pushes an exception's message onto the stack. The native code raises it as a script error once no managed frame is left.</summary>
    void HandOver(Exception exception)
    {
        cause = exception is ScriptException ? exception.InnerException : exception;
        Native.lua_settop(current, 0);
        Push(exception is ScriptException script ? script.Text : $"{exception.GetType().Name}: {exception.Message}");
    }

    /// <summary>The stack positions of the current calls, with the innermost last.</summary>
    sealed class CallStack
    {
        int[] handlers = new int[16];

        public int Count { get; private set; }

        public int Top => handlers[Count - 1];

        public void Push(int handler)
        {
            if (Count == handlers.Length)
                Array.Resize(ref handlers, Count * 2);
            handlers[Count++] = handler;
        }

        public int Pop() => handlers[--Count];

        public void Cut(int count) => Count = count;
    }
}
