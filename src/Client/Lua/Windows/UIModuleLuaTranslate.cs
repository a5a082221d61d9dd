/*
 * Sends window events to one script function, OnTableBetterCall, which tells windows apart by
 * their table and events by their number. Each Call overload starts with Begin, adds its own
 * arguments and finishes the call. Events are dropped while there is no script function to receive
 * them.
 */
using Scripting;

namespace LuaFramework;

/// <summary>Forwards a window's events to its script module.</summary>
public class UIModuleLuaTranslate(ScriptTable? table) : IDisposable
{
    /// <summary>The event numbers that scripts receive.</summary>
    public enum FuncID
    {
        /// <summary>
        /// Begin sends these values as integers, so changing a number changes the event that the
        /// scripts see.
        /// </summary>
        Awake = 1,
        Start = 2,
        OnEnable = 3,
        OnDisable = 4,
        OnDestroy = 5,
        OnClick = 6,
        OnMouseOver = 7,
        OnMouseOut = 8,
        OnPress = 9,
        OnRelease = 10,
        OnDoubleClick = 11,
        OnTriggerEnter = 12,
        OnTweenFinished = 13,
        OnTypeWriterFinished = 14,
        OnInputChange = 15,
        OnInputSubmit = 16,
        OnInputSelect = 17,
        OnDeselect = 18,
        OnSelect = 19,
        OnDrag = 20,
        OnDragEnd = 21,
        HandleCloseUI = 22,
    }

    ScriptTable? m_TableInLua = table;
    ScriptFunction? _function;

    /// <summary>The script function that receives all window events, or null until the scripts have started.</summary>
    public ScriptFunction? function
    {
        get
        {
            // A function that is no longer alive is looked up again.
            if (_function is { Alive: true })
                return _function;
            var lua = LuaManager.GetInstance();
            return lua == null ? null : _function = lua.GetFunction("OnTableBetterCall");
        }
    }

    public void Call(FuncID id) => Begin(id)?.Finish();

    /// <summary>
    /// For example, OnDrag with a movement sends the table, 20 and the movement, in that order.
    /// </summary>
    public void Call<T>(FuncID id, T argument)
    {
        if (Begin(id) is not { } call) return;
        call.Push(argument);
        call.Finish();
    }

    public void Call<T1, T2>(FuncID id, T1 first, T2 second)
    {
        if (Begin(id) is not { } call) return;
        call.Push(first);
        call.Push(second);
        call.Finish();
    }

    public void Call<T1, T2, T3>(FuncID id, T1 first, T2 second, T3 third)
    {
        if (Begin(id) is not { } call) return;
        call.Push(first);
        call.Push(second);
        call.Push(third);
        call.Finish();
    }

    /// <summary>
    /// Returns the function with its call still open, so the caller must finish it. The table is
    /// pushed even if it is null, which keeps the event number in second place.
    /// </summary>
    ScriptFunction? Begin(FuncID id)
    {
        if (function is not { } call) return null;
        call.Begin();
        call.Push(m_TableInLua);
        call.Push((int)id);
        return call;
    }

    public void Dispose()
    {
        // The table passed to the constructor is released too, so this object owns it. Clearing
        // the fields makes a second call harmless.
        m_TableInLua?.Dispose();
        m_TableInLua = null;
        _function?.Dispose();
        _function = null;
    }
}
