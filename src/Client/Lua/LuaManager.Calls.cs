using System.Runtime.CompilerServices;
using Engine;
using Scripting;

/// <summary>
/// The game's calls to script functions. Before the scripts have started and after they have ended, calls are ignored and logged. The same applies to
/// functions that the scripts do not define. Errors in scripts are thrown to the caller.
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
    /// Passes each element as a separate argument. Returns all results, or null if the function was not called. Numbers are returned as double.
    /// </summary>
    public object?[]? CallFunction(string name, object?[]? args) => Begin(name) ? m_lua!.CallAll(args ?? []) : null;

    public void CallFunction(string name, byte value) => CallWith(name, value);
    public void CallFunction(string name, int value) => CallWith(name, value);
    public void CallFunction(string name, long value) => CallWith(name, value);
    public void CallFunction(string name, EngineObject? value) => CallWith(name, value);
    public void BetterCallFunction(string name, bool value) => CallWith(name, value);
    public void BetterCallFunction(string name, string? value) => CallWith(name, value);

    /// <summary>Passes the list as a single argument.</summary>
    [OverloadResolutionPriority(-1)]
    public void CallFunction<T>(string name, List<T>? value) => CallWith(name, value);

    /// <summary>
    /// Passes the array as a single argument. Specify the type argument, because the elements of an object array are otherwise passed separately.
    /// </summary>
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
    /// Calls a function of a script module through a dispatcher script function, "UIBehavior" or "OnUIEvent". The module is identified by its name or
    /// its table. Returns the function's results, or null if the dispatcher does not exist.
    /// </summary>
    public object?[]? CallLuaFunctionScript(string name, string? module, ScriptTable? table, string? moduleFunc, object?[]? args) =>
        CallFunction(name, [module, table, moduleFunc, args]);

    public void SendEvent(string name, params object?[]? args)
    {
        if (m_lua != null)
            CallFunction("OnEvent", [name, args is { Length: > 0 } ? args : null]);
    }

    public ScriptFunction? GetFunction(string name) => Ready() ? m_lua!.Function(name) : null;

    public ScriptTable? GetLuaTable(string path) => Ready() ? m_lua!.Table(path) : null;

    /// <summary>
    /// Has a script fill an entry in a list whose entries have different heights. Returns the entry's height, or 0 if the script does not return one.
    /// </summary>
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

    /// <summary>Sets the maximum duration of each of the following calls. Null restores the default.</summary>
    internal void LimitCalls(TimeSpan? time) => m_lua?.SetBudget(time ?? ScriptState.DefaultTime, ScriptState.DefaultMemory);

    public void CallRequire(string path)
    {
        // Templates specify a file and scripts a module. Use the same name for both so that the script only runs once.
        if (Ready()) m_lua!.Require(path.EndsWith(".lua", StringComparison.Ordinal) ? path[..^".lua".Length] : path);
    }

    /// <summary>Runs a full garbage collection of the scripts' memory.</summary>
    public void LuaGC()
    {
        if (Ready()) m_lua!.CollectAll();
    }
}
