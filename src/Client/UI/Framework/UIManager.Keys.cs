using Engine;
using WidgetKit;

// Decides what receives keyboard input. As with clicks, only visible controls do. A text field, a message box or the death window takes all keys.
// Code that only observes keys, such as the tutorial, ignores these rules.
public partial class UIManager
{
    /// <summary>These are determined before any key is handled so that a key that opens or closes a window or text field does nothing else.</summary>
    bool isTyping, keysAnswerBox, isTaken, wasFree;

    /// <summary>The time in seconds after typing during which keys may still be meant for a text field, such as the next chat line.</summary>
    const float TypingPause = 1.5f;

    float lastTypedAt = float.NegativeInfinity;

    /// <summary>The window that receives number keys, or null. If another window has opened the number pad, this is the number pad.</summary>
    UIPathData? askedForNumber;

    static readonly UIPathData[] asksForNumbers = [UIInfo.NumPad, UIInfo.ItemBatchFunc, UIInfo.CountUI];

    void UpdateKeyFocus()
    {
        isTyping = InputState.Typing || PopupList.IsOpen;
        keysAnswerBox = !isTyping && MessageBoxLogic.HasKeys;
        if (isTyping || keysAnswerBox && WasJustTyping && IsOtherKeyPressed) lastTypedAt = Clock.UnscaledNow;
        isTaken = isTyping || IsDeathUIShow() || IsDrawn(UIInfo.MessageBox);
        askedForNumber = isTaken ? null : Find(asksForNumbers, static (windows, window) => windows.IsDrawn(window));
        isTaken |= askedForNumber != null;
        wasFree = !isTaken && IsMainScreenFree;
    }

    /// <summary>Windows that can be in front of others, topmost first. When the player goes back, they are closed before the window behind them.</summary>
    internal static readonly UIPathData[] overlayWindows =
        [UIInfo.NumPad, UIInfo.HelpInfoUI, UIInfo.PlayerSelector, UIInfo.ItemBatchFunc, UIInfo.CountUI, UIInfo.ToolTipsUI, UIInfo.ItemTipsCmpUI];

    /// <summary>Windows that open automatically when no others are open.</summary>
    static readonly UIPathData[] automaticWindows = [UIInfo.MessageBox, UIInfo.HouGongGao, UIInfo.RewardUIRoot];

    /// <summary>
    /// Whether the player is reading, choosing or typing something. Windows that open automatically wait until this is false. Tooltips don't count,
    /// because they disappear by themselves.
    /// </summary>
    public bool IsPlayerBusy => IsPopUIShow() || IsStoryUIShow() || IsMenuPopUIShow() || IsDeathUIShow() || InputField.Focused != null || PopupList.IsOpen
        || Find(automaticWindows, static (windows, window) => windows.IsUILoading(window.name)) != null
        || IsUIShow(UIInfo.MessageBox) || Find(overlayWindows, static (windows, window) => windows.IsUIShow(window)) != null;

    /// <summary>Returns the first window that meets a condition. It makes no allocations, because it is called every frame.</summary>
    UIPathData? Find(UIPathData[] among, Func<UIManager, UIPathData, bool> isIt)
    {
        foreach (var window in among)
            if (isIt(this, window)) return window;
        return null;
    }

    bool IsDrawn(UIPathData window) => GetUIGameObject(window).Lives(out var shown) && KitCamera.Shows(shown);

    /// <summary>Whether nothing covers the main screen, so keys control the player's character.</summary>
    internal bool IsMainScreenFree => !IsHideLayer(UIPathData.UIType.TYPE_BASE) && !SubUIShow() && !IsUIShow(UIInfo.MessageBox);

    /// <summary>Whether Enter and Escape answer the message box.</summary>
    internal static bool KeysAnswerBox => m_instance != null && m_instance.keysAnswerBox;

    /// <summary>
    /// Whether a key is pressed that does not answer the message box. In that case, the player has not noticed the box yet and is still typing the
    /// next chat line.
    /// </summary>
    static bool IsOtherKeyPressed => InputState.AnyKeyPressed && !InputState.KeyPressed(Keys.Enter) && !InputState.KeyPressed(Keys.Escape);

    /// <summary>Whether the player was typing a moment ago, so keys may still be meant for a text field.</summary>
    internal static bool WasJustTyping => m_instance != null && Clock.UnscaledNow < m_instance.lastTypedAt + TypingPause;

    /// <summary>Whether number keys are entered in this window.</summary>
    internal static bool IsAskedForNumber(UIPathData window) => m_instance != null && m_instance.askedForNumber == window;

    /// <summary>Whether Escape goes back. It does not while it leaves a text field or a drop-down list, or answers the message box.</summary>
    internal static bool MayGoBack => m_instance == null || !m_instance.isTyping && !m_instance.keysAnswerBox;

    /// <summary>Whether a window or control receives keyboard input.</summary>
    public static bool HearsKeys(SceneObject? part) => m_instance != null && !m_instance.isTaken && part != null && KitCamera.Shows(part);

    /// <summary>Whether a key may trigger the same action as this button on the main screen.</summary>
    public static bool HeroHearsKeys(SceneObject? button) => m_instance != null && m_instance.wasFree && m_instance.IsMainScreenFree && HearsKeys(button);
}
