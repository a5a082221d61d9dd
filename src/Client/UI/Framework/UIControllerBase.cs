using Engine;

/// <summary>The base class of window scripts that have a single instance. The window may have several panels, of which one is shown at a time.</summary>
public class UIControllerBase<T> : Component where T : class
{
    public SceneObject?[]? childWindows;
    protected static T? _Instance;

    /// <summary>Returns null if the window has been destroyed or is about to be.</summary>
    public static T? Instance() => _Instance is EngineObject { IsDoomed: false, IsNone: false } ? _Instance : null;
    public static void SetInstance(T? instance) => _Instance = instance;

    public virtual void Release() => _Instance = null;

    public override void OnDestroyed()
    {
        // Keep the instance if the next window of this type has already replaced this one.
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
