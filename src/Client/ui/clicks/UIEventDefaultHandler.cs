using Engine;
using WidgetKit;

/// <summary>
/// Gets the clicks that hit no widget: they select or approach what stands in the world, or send the player walking. It also hears
/// every click on a widget, closes windows that asked for a click elsewhere, and knows when the player last touched anything.
/// </summary>
public partial class UIEventDefaultHandler : Component
{
    const int EmptyAreaGuide = 19, NoGuide = -1, GuideWaits = 1;

    /// <summary>A click on no widget closes windows.</summary>
    public static bool IsClickTriggerCloseUI = true;

    /// <summary>A click on no widget goes to the world. Set with the layer of windows that gets the events.</summary>
    public static bool IsClickEventGotoWorldObj;

    /// <summary>Called once, at the next press or release.</summary>
    public Action? HasTouchEvent;

    float UIEventFireTimeSinceStart;
    int currentGuideId = NoGuide;

    public static UIEventDefaultHandler? Instance { get; private set; }

    public static void ConfigUIEventDefaultHandler(SceneObject parent)
    {
        var handler = new SceneObject("UIEventDefaultHandler");
        handler.Transform.SetParent(parent.Transform, false);
        handler.Add<UIEventDefaultHandler>();
    }

    public override void OnWake()
    {
        KitCamera.FallThrough = Object;
        KitCamera.OnClick += HandlerUICameraOnClickCallBack;
        KitCamera.OnPress = PressHook;
        Instance = this;
    }

    public override void OnDestroyed() => KitCamera.OnClick -= HandlerUICameraOnClickCallBack;

    internal static void Forget()
    {
        allNeedClickEmptyAreaToCloseUI.Clear();
        (IsClickTriggerCloseUI, IsClickEventGotoWorldObj, Instance) = (true, false, null);
    }

    public static void OnLoadNewScene()
    {
        if (Instance != null) Instance.ClearUserTouchTime();
    }

    public void ClearUserTouchTime() => UIEventFireTimeSinceStart = Clock.RealNow;
    public float GetUIEventFireTimeSinceStart() => UIEventFireTimeSinceStart;
    public bool HasUserTouchEvent(float timeEvent) => Clock.RealNow - UIEventFireTimeSinceStart < timeEvent;

    void PressHook(SceneObject pressed, bool down)
    {
        ClearUserTouchTime();
        var waiting = HasTouchEvent;
        HasTouchEvent = null;
        waiting?.Invoke();
    }

    /// <summary>A click on any widget, also on this one.</summary>
    public void HandlerUICameraOnClickCallBack(SceneObject obj)
    {
        Singleton<NewBieGuideManager>.Instance.HandleClick(obj);
        if (obj == Object) return;
        CloseForClickOn(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, obj);
        CloseForClickOn(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha, obj);
        CloseForClickOn(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI, obj);
    }

    /// <summary>A click on no widget.</summary>
    public void OnClick()
    {
        if (currentGuideId == GuideWaits)
        {
            Singleton<NewBieGuideManager>.Instance.ClickEvent_Trigger(EmptyAreaGuide, GuideWaits);
            GuideMainUIEmptyAreaLogic.CloseGuideMainUIEmptyAreaLogic();
            currentGuideId = NoGuide;
        }
        if (IsClickEventGotoWorldObj && !IsRegistUIOpenClickEvent()) Handle3DWorldClickEvent();
        else HitNothing();
        if (!IsClickTriggerCloseUI) return;
        CloseForClickOnNothing(ClickEmptyAreaToCloseUIType.ClickUIEmptyArea);
        CloseForClickOnNothing(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI);
        CloseForClickOnNothing(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea);
        CloseForClickOnNothing(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI);
    }

    /// <summary>Waits for a click beside all windows, as a step of the guide.</summary>
    public void GuideClickEmptyArea(int stringDic)
    {
        currentGuideId = GuideWaits;
        GuideMainUIEmptyAreaLogic.ShowGuideMainUIEmptyAreaLogic(stringDic);
    }
}
