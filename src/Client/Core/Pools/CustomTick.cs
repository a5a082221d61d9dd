using Engine;
using WidgetKit;

/// <summary>
/// Updates registered objects at a fixed point in the frame. The widget kit uses this for its rectangles. They are only updated in a frame in which
/// one of them becomes visible and in the next one, because their anchors do not move at other times.
/// </summary>
public class CustomTick<T> where T : class, ICustomTick
{
    const int RoomForRectangles = 1024;

    public static CustomTick<T> UIRectInstace = new(RoomForRectangles, true, false);

    /// <summary>The latest frame in which a rectangle became visible.</summary>
    public static int uiOpenFrame = -2;

    readonly UIScriptPool<T> scriptPool;
    readonly bool bCallUpdate;
    readonly bool bCallLateUpdate;

    public CustomTick(int poolSize, bool bCallUpdate, bool bCallLateUpdate)
    {
        scriptPool = new UIScriptPool<T>(poolSize);
        this.bCallUpdate = bCallUpdate;
        this.bCallLateUpdate = bCallLateUpdate;
    }

    public void AddScript(T script) => script.SetIndex(scriptPool.Add(script));

    public void RemoveScript(T script)
    {
        scriptPool.Remove(script.GetIndex());
        script.SetIndex(-1);
    }

    /// <summary>Removes all objects without notifying them.</summary>
    public void ClearAllScript() => scriptPool.Clear();

    public void OnUpdate()
    {
        if (Clock.Frame > uiOpenFrame + 1 || !bCallUpdate) return;
        // The next slot is read after the call, so the loop ends early if an object removes itself.
        for (var slot = scriptPool.headFull; slot >= 0; slot = scriptPool.list[slot].nextIndex) scriptPool.list[slot].obj?.OnCustomUpdate();
    }

    public void OnLateUpdate()
    {
        if (!bCallLateUpdate) return;
        for (var slot = scriptPool.headFull; slot >= 0; slot = scriptPool.list[slot].nextIndex) scriptPool.list[slot].obj?.OnCustomLateUpdate();
    }
}

/// <summary>Registers the kit's rectangles while they are visible.</summary>
static class RectangleTicks
{
    static RectangleTicks() => GameStatics.EndWithGame(static () =>
    {
        KitRect.Shown = KitRect.Hidden = null;
        CustomTick<KitRect>.uiOpenFrame = -2;
    });

    public static void Install()
    {
        KitRect.Shown = rectangle =>
        {
            CustomTick<KitRect>.uiOpenFrame = Clock.Frame;
            CustomTick<KitRect>.UIRectInstace.AddScript(rectangle);
        };
        KitRect.Hidden = CustomTick<KitRect>.UIRectInstace.RemoveScript;
    }
}
