using Engine;
using Scripting;

/// <summary>
/// What the game tells its scripts in passing. Before they have started nothing happens, and an error in them is logged: whoever
/// calls goes on in any case.
/// </summary>
public static class Scripts
{
    /// <summary>Gives the function's results; null when it wasn't called or failed.</summary>
    public static object?[]? Call(string function, params object?[] args)
    {
        if (!LuaManager.IsValid()) return null;
        try
        {
            return LuaManager.GetInstance().CallFunction(function, args);
        }
        catch (ScriptException error)
        {
            Log.Error($"{function} failed: {error.Message}");
            return null;
        }
    }

    /// <summary>Runs a function of a script module.</summary>
    public static object?[]? CallModule(string module, string function, params object?[] args) => Dispatch("UIBehavior", module, function, args);

    /// <summary>Tells a script module of something that its windows may show.</summary>
    public static object?[]? RaiseUIEvent(string module, string function, params object?[] args) => Dispatch("OnUIEvent", module, function, args);

    static object?[]? Dispatch(string dispatcher, string module, string function, object?[] args) =>
        Call(dispatcher, module, null, function, args.Length > 0 ? args : null);
}
