using Engine;
using WidgetKit;

/// <summary>
/// Handles clicks that hit no widget. They select or approach an object in the world, or make the player walk. This component is also notified of
/// clicks on widgets, closes windows when the player clicks outside them, and stores the time of the last input.
/// </summary>
public partial class UIEventDefaultHandler : Component
{
    const int NoGuide = -1, GuideWaits = 1;
    const int ClickSound = 1106;

    /// <summary>Whether a click outside all widgets closes windows.</summary>
    public static bool IsClickTriggerCloseUI = true;

    /// <summary>Whether a click outside all widgets is passed on to the world. It is set together with the window layer that receives input.</summary>
    public static bool IsClickEventGotoWorldObj;

    /// <summary>Called once, on the next press or release.</summary>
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

    static UIEventDefaultHandler() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        allNeedClickEmptyAreaToCloseUI.Clear();
        hits.Clear();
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

    /// <summary>Called for all clicks.</summary>
    /// <param name="obj">The widget that was clicked, or this component's object if the click hit no widget.</param>
    public void HandlerUICameraOnClickCallBack(SceneObject obj)
    {
        NewBieGuideManager.Instance.HandleClick(obj);
        if (obj == Object) return;
        PlayClick(obj);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea, obj);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha, obj);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI, obj);
    }

    /// <summary>Plays the click sound, but only for controls that respond to clicks.</summary>
    static void PlayClick(SceneObject obj)
    {
        var answers = obj.Get<Button>() is { Enabled: true } || obj.Get<Toggle>() is { Enabled: true } || obj.Get<PopupList>() is { Enabled: true };
        if (answers && GameManager.gameManager != null && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(ClickSound);
    }

    /// <summary>Called for clicks that hit no widget.</summary>
    public void OnClick()
    {
        if (currentGuideId == GuideWaits)
        {
            NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.EmptyArea, GuideWaits);
            GuideMainUIEmptyAreaLogic.CloseGuideMainUIEmptyAreaLogic();
            currentGuideId = NoGuide;
        }
        if (IsClickEventGotoWorldObj && !IsRegistUIOpenClickEvent()) Handle3DWorldClickEvent();
        else HitNothing();
        if (!IsClickTriggerCloseUI) return;
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickUIEmptyArea);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyArea);
        CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI);
    }

    /// <summary>Starts a tutorial step that waits for a click outside all windows.</summary>
    public void GuideClickEmptyArea(int stringDic)
    {
        currentGuideId = GuideWaits;
        GuideMainUIEmptyAreaLogic.ShowGuideMainUIEmptyAreaLogic(stringDic);
    }
}
