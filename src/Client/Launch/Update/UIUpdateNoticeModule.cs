using Engine;

namespace LuaFramework;

/// <summary>The window that announces an update before login.</summary>
public class UIUpdateNoticeModule : UIModule
{
    public static UIUpdateNoticeModule? Instance;

    /// <summary>Called once when the window has been closed.</summary>
    public Action? OnClose;

    public override void OnWake() => Instance = this;

    public override void OnStart()
    {
        var lua = LuaManager.GetInstance();
        if (lua == null)
            Log.Error("LuaManager is null");
        else
            lua.CallLuaFunctionScript("UIBehavior", ModuleName, null, "Start", [this]);
    }

    public override void OnDestroyed()
    {
        Instance = null;
        base.OnDestroyed();
        (var close, OnClose) = (OnClose, null);
        close?.Invoke();
    }
}
