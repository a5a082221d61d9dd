using System.Text;

namespace Scripting;

/// <summary>Calls from the game into scripts, look-ups and chunks.</summary>
public sealed unsafe partial class ScriptState
{
    readonly CallStack frames = new();

    /// <summary>The game's exception behind the script error that is on its way up.</summary>
    Exception? cause;

    /// <summary>A global function by its dotted path; a miss is logged and gives none.</summary>
    public ScriptFunction? Function(string path) => Find<ScriptFunction>(path);

    /// <summary>A global table by its dotted path; a miss is logged and gives none.</summary>
    public ScriptTable? Table(string path) => Find<ScriptTable>(path);

    /// <summary>Runs a text and gives all that it returns.</summary>
    public object?[] Run(string text, string chunk = "LuaState") => Run(Encoding.UTF8.GetBytes(text), chunk);

    /// <summary>Runs a script file through the loader and gives all that it returns.</summary>
    public object?[] RunFile(string name) => Run(ReadFile(name), "@" + name);

    object?[] Run(byte[] text, string chunk)
    {
        BeginChunk(text, chunk);
        return CallAll([]);
    }

    /// <summary>Runs a text and gives its first result as T.</summary>
    public T? Run<T>(string text, string chunk = "LuaState") => Run<T>(Encoding.UTF8.GetBytes(text), chunk);

    /// <summary>Runs a script file and gives its first result as T.</summary>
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

    /// <summary>Loads a module once, as a script's own <c>require</c> does.</summary>
    public void Require(string name)
    {
        if (!Begin("require"))
            return;
        Push(name);
        Call(0);
        End();
    }

    /// <summary>
    /// Begins a call of a global function by its dotted path. Gives false, and logs, when there is none; then nothing has
    /// begun. Goes on with <see cref="Push"/>, <see cref="Call"/>, <see cref="Result"/> and <see cref="End"/>.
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
            throw new InvalidOperationException("scripts run on the thread that opened them");
        var handler = Native.gate_begin(gate, Open(), reference);
        if (handler == 0)
            throw new ScriptException("stack overflow");
        frames.Push(handler);
        return handler;
    }

    /// <summary>Passes one more argument.</summary>
    public void Push<T>(T value) => ScriptValues.Push(this, current, value);

    public void PushBytes(ReadOnlySpan<byte> bytes) => ScriptValues.PushBytes(current, bytes);

    /// <summary>Makes the call. When the script fails, the call is over and its stack restored before the exception.</summary>
    public void Call(int results)
    {
        if (Native.gate_call(gate, current, frames.Top, results) != 0)
            throw Fail();
    }

    /// <summary>Result n of the call, from 0 on.</summary>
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

    /// <summary>Makes a call that has begun with the elements as arguments, ends it and gives all results.</summary>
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

    /// <summary>Leaves what a path names on the stack, above the error handler of a call that has begun.</summary>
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

    /// <summary>Turns the error on the stack into an exception, once the stack is as it was before the call.</summary>
    ScriptException Fail()
    {
        var text = Text(current, -1) ?? "unknown error";
        End();
        var trace = text.LastIndexOf("\nstack traceback:", StringComparison.Ordinal);
        (var inner, cause) = (cause, null);
        return trace < 0 ? new ScriptException(text, "", inner) : new ScriptException(text[..trace], text[(trace + 1)..], inner);
    }

    /// <summary>Leaves an exception's text for the gate, which raises it in the script once no managed frame is left.</summary>
    void HandOver(Exception exception)
    {
        cause = exception is ScriptException ? exception.InnerException : exception;
        Native.lua_settop(current, 0);
        Push(exception is ScriptException script ? script.Text : $"{exception.GetType().Name}: {exception.Message}");
    }

    /// <summary>The places of the calls that are under way, the innermost last.</summary>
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
