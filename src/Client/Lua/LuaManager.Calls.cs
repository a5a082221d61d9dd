using System.Runtime.CompilerServices;
using Engine;
using Scripting;

/// <summary>
/// The game's calls into scripts. Before the scripts have started, and after they have ended, a call is refused and logged.
/// A function that the scripts don't define is logged and passed over; an error in a script is raised to the caller.
/// </summary>
public partial class LuaManager
{
    bool Ready()
    {
        if (m_lua != null && luaStartComplete)
            return true;
        Log.Error($"m_lua:{m_lua == null}, luaStartComplete:{luaStartComplete}");
        return false;
    }

    bool Begin(string name) => Ready() && m_lua!.Begin(name);

    void Finish()
    {
        m_lua!.Call(0);
        m_lua.End();
    }

    public void CallFunction(string name)
    {
        if (!Begin(name)) return;
        Finish();
    }

    /// <summary>
    /// Passes the elements as single arguments and gives all results; null when nothing was called. Numbers come as double.
    /// </summary>
    public object?[]? CallFunction(string name, object?[]? args) => Begin(name) ? m_lua!.CallAll(args ?? []) : null;

    public void CallFunction(string name, byte value) => CallWith(name, value);
    public void CallFunction(string name, int value) => CallWith(name, value);
    public void CallFunction(string name, long value) => CallWith(name, value);
    public void CallFunction(string name, EngineObject? value) => CallWith(name, value);
    public void BetterCallFunction(string name, bool value) => CallWith(name, value);
    public void BetterCallFunction(string name, string? value) => CallWith(name, value);

    /// <summary>Passes the list itself, as one argument.</summary>
    [OverloadResolutionPriority(-1)]
    public void CallFunction<T>(string name, List<T>? value) => CallWith(name, value);

    /// <summary>Passes the array itself, as one argument. Write the type argument: without it an array of objects is spread.</summary>
    [OverloadResolutionPriority(-1)]
    public void CallFunction<T>(string name, T[]? value) => CallWith(name, value);

    public void CallFunction(string name, ScriptTable? table, int value) => CallWith(name, table, value);
    public void CallFunction(string name, ScriptTable? table, int first, int second) => CallWith(name, table, first, second);
    public void CallFunction(string name, ScriptTable? table, int first, float second, int third) => CallWith(name, table, first, second, third);
    public void CallFunction(string name, ScriptTable? table, int first, int second, string? third) => CallWith(name, table, first, second, third);
    public void CallFunction(string name, int first, int second) => CallWith(name, first, second);
    public void CallFunction(string name, int first, string? second, string? third) => CallWith(name, first, second, third);
    public void CallFunction(string name, string? first, int second, bool third, bool fourth) => CallWith(name, first, second, third, fourth);

    void CallWith<T>(string name, T value)
    {
        if (!Begin(name)) return;
        m_lua!.Push(value);
        Finish();
    }

    void CallWith<T1, T2>(string name, T1 first, T2 second)
    {
        if (!Begin(name)) return;
        m_lua!.Push(first);
        m_lua.Push(second);
        Finish();
    }

    void CallWith<T1, T2, T3>(string name, T1 first, T2 second, T3 third)
    {
        if (!Begin(name)) return;
        m_lua!.Push(first);
        m_lua.Push(second);
        m_lua.Push(third);
        Finish();
    }

    void CallWith<T1, T2, T3, T4>(string name, T1 first, T2 second, T3 third, T4 fourth)
    {
        if (!Begin(name)) return;
        m_lua!.Push(first);
        m_lua.Push(second);
        m_lua.Push(third);
        m_lua.Push(fourth);
        Finish();
    }

    /// <summary>
    /// Asks a dispatcher of the scripts ("UIBehavior" or "OnUIEvent") to run a function of a module, named or given by its
    /// table. Gives the function's results, or null when there is no dispatcher.
    /// </summary>
    public object?[]? CallLuaFunctionScript(string name, string? module, ScriptTable? table, string? moduleFunc, object?[]? args) =>
        CallFunction(name, [module, table, moduleFunc, args]);

    /// <summary>Tells the scripts of an event.</summary>
    public void SendEvent(string name, params object?[]? args)
    {
        if (m_lua != null)
            CallFunction("OnEvent", [name, args is { Length: > 0 } ? args : null]);
    }

    public ScriptFunction? GetFunction(string name) => Ready() ? m_lua!.Function(name) : null;

    public ScriptTable? GetLuaTable(string path) => Ready() ? m_lua!.Table(path) : null;

    /// <summary>Returns the height that a script gives an entry of an uneven list, or 0 if it gives none.</summary>
    public float OnInitUnevenContent(string moduleName, string? tag, EngineObject? item, int index)
    {
        if (!Begin(moduleName + ".OnInitUnevenContent")) return 0f;
        m_lua!.Push(tag);
        m_lua.Push(item);
        m_lua.Push(index);
        m_lua.Call(1);
        var height = m_lua.Result<float?>(0) ?? 0f;
        m_lua.End();
        return height;
    }

    public void DoFile(string fileName)
    {
        if (Ready()) m_lua!.RunFile(fileName);
    }

    public T? DoFile<T>(string fileName) => Ready() ? m_lua!.RunFile<T>(fileName) : default;

    public void DoString(string chunk)
    {
        if (Ready()) m_lua!.Run(chunk);
    }

    public T? DoString<T>(string chunk) => Ready() ? m_lua!.Run<T>(chunk) : default;

    /// <summary>How long each of the next calls may take; none for the usual time.</summary>
    internal void LimitCalls(TimeSpan? time) => m_lua?.SetBudget(time ?? ScriptState.DefaultTime, ScriptState.DefaultMemory);

    public void CallRequire(string path)
    {
        // Templates name the file, scripts the module: either way it runs once.
        if (Ready()) m_lua!.Require(path.EndsWith(".lua", StringComparison.Ordinal) ? path[..^".lua".Length] : path);
    }

    /// <summary>A full collection of the scripts' memory.</summary>
    public void LuaGC()
    {
        if (Ready()) m_lua!.CollectAll();
    }
}
