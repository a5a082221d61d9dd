using Engine;

namespace LuaFramework;

/// <summary>The window that tells of an update before the login.</summary>
public class UIUpdateNoticeModule : UIModule
{
    public static UIUpdateNoticeModule? Instance;

    /// <summary>Runs once, when the window is gone.</summary>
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
