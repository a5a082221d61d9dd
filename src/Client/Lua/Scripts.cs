using Engine;
using Scripting;

/// <summary>
/// Calls script functions for code that must continue even if they fail. Calls are ignored until the scripts have started, and script errors are
/// logged instead of thrown.
/// </summary>
public static class Scripts
{
    /// <summary>Returns the function's results, or null if it was not called or failed.</summary>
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

    public static object?[]? CallModule(string module, string function, params object?[] args) => Dispatch("UIBehavior", module, function, args);

    /// <summary>Notifies a script module of an event in the user interface, such as a click on a button in a tooltip.</summary>
    public static object?[]? RaiseUIEvent(string module, string function, params object?[] args) => Dispatch("OnUIEvent", module, function, args);

    static object?[]? Dispatch(string dispatcher, string module, string function, object?[] args) =>
        Call(dispatcher, module, null, function, args.Length > 0 ? args : null);
}
