/*
 * Offers the game one entry to its scripts, the instance that registers itself in OnWake. Calls
 * have no effect, and those with a result return null, so callers must take null as no answer.
 */
using Engine;
using Scripting;
using System.Collections;

// Stand-in: no script runs.
public class LuaManager : Component
{
    static LuaManager? m_Instance;
    public override void OnWake() => m_Instance = this;
    /// <summary>
    /// Null before OnWake, in spite of the return type.
    /// </summary>
    public static LuaManager GetInstance() => m_Instance!;

    public IEnumerator StartLua()
    {
        yield break;
    }

    public void CallFunction(string funcName) { }
    public void CallFunction(string funcName, int value) { }
    public object?[]? CallFunction(string funcName, object?[] args) => null;
    public object?[]? CallLuaFunctionScript(string funcName, string module, ScriptTable? table, string moduleFunc, object?[]? args) => null;
    public ScriptFunction? GetFunction(string funcName) => null;
    public void SendEvent(string p_event, object?[]? p_param) { }
}
