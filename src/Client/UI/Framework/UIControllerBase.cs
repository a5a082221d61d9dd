using Engine;

/// <summary>Base of window scripts that exist once, with panels of which one shows at a time.</summary>
public class UIControllerBase<T> : Component where T : class
{
    public SceneObject?[]? childWindows;
    protected static T? _Instance;

    /// <summary>None once the window is destroyed or about to go.</summary>
    public static T? Instance() => _Instance is EngineObject { IsDoomed: false, IsNone: false } ? _Instance : null;
    public static void SetInstance(T? instance) => _Instance = instance;

    public virtual void Release() => _Instance = null;

    public override void OnDestroyed()
    {
        // The next window of this kind may stand already.
        if (ReferenceEquals(_Instance, this)) Release();
    }

    public void SwitchWindow(int index)
    {
        if (childWindows is null)
        {
            DebugLogger.LogWaring("child window is not set");
            return;
        }
        if (index >= childWindows.Length)
        {
            DebugLogger.LogWaring($"child window index out range :{index} {childWindows.Length}");
            return;
        }
        for (var i = 0; i < childWindows.Length; i++)
            if (childWindows[i].Lives(out var panel)) panel.Active = i == index;
    }
}
