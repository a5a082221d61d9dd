/*
 * Records the time of the last touch and tells subscribers about touches, through one shared
 * instance.
 */
using Engine;

// Stand-in: only the idle time, fed by nobody.
public class UIEventDefaultHandler
{
    public static void OnLoadNewScene() { }
    public static bool IsClickEventGotoWorldObj = true;
    public static void ConfigUIEventDefaultHandler(SceneObject root) { }

    public static UIEventDefaultHandler Instance { get; } = new();
    public event Action? HasTouchEvent;
    float lastTouch;
    /// <summary>
    /// The comparison is strict, so a window of 0 seconds never counts as touched.
    /// </summary>
    public bool HasUserTouchEvent(float seconds) => Clock.RealNow - lastTouch < seconds;
    public void ClearUserTouchTime() => lastTouch = Clock.RealNow;

    public void Touched()
    {
        // The time is set before the event is raised, so a subscriber that asks HasUserTouchEvent
        // already sees this touch.
        ClearUserTouchTime();
        HasTouchEvent?.Invoke();
    }
}
