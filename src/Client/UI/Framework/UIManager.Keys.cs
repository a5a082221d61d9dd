using Engine;
using WidgetKit;

// For whom the keys are. As with presses, nothing hears one that isn't drawn; a field, a question and the death window take them all.
// Who only listens, as the guide does, asks nobody.
public partial class UIManager
{
    /// <summary>Settled before anybody acts on a key: one that closes a field or a window, or opens it, does nothing else.</summary>
    bool isTyping, isAsked, isTaken, wasFree;

    /// <summary>Seconds in which whoever has sent a line may still press keys for the next one.</summary>
    const float WritesOn = 1.5f;

    float wroteAt = float.NegativeInfinity;

    /// <summary>Which window asks for a number: the pad's own keys come before the question that it serves.</summary>
    UIPathData? askedForNumber;

    static readonly UIPathData[] asksForNumbers = [UIInfo.NumPad, UIInfo.ItemBatchFunc, UIInfo.CountUI];

    void SettleKeys()
    {
        isTyping = InputState.Typing || PopupList.IsOpen;
        isAsked = !isTyping && MessageBoxLogic.HasKeys;
        if (isTyping || isAsked && HasJustWritten && IsOtherKeyPressed) wroteAt = Clock.UnscaledNow;
        isTaken = isTyping || IsDeathUIShow() || IsDrawn(UIInfo.MessageBox);
        askedForNumber = isTaken ? null : Find(asksForNumbers, static (windows, window) => windows.IsDrawn(window));
        isTaken |= askedForNumber != null;
        wasFree = !isTaken && IsMainScreenFree;
    }

    /// <summary>What can lie over another window, the uppermost first. The way back closes it before that one.</summary>
    internal static readonly UIPathData[] overWindows =
        [UIInfo.NumPad, UIInfo.HelpInfoUI, UIInfo.PlayerSelector, UIInfo.ItemBatchFunc, UIInfo.CountUI, UIInfo.ToolTipsUI, UIInfo.ItemTipsCmpUI];

    /// <summary>Windows that open by themselves as soon as nothing else does.</summary>
    static readonly UIPathData[] uncalled = [UIInfo.MessageBox, UIInfo.HouGongGao, UIInfo.RewardUIRoot];

    /// <summary>The player reads, chooses or writes something: what he hasn't called for waits until he is done. Tips go by themselves.</summary>
    public bool IsPlayerBusy => IsPopUIShow() || IsStoryUIShow() || IsMenuPopUIShow() || IsDeathUIShow() || InputField.Focused != null || PopupList.IsOpen
        || Find(uncalled, static (windows, window) => windows.IsUILoading(window.name)) != null
        || IsUIShow(UIInfo.MessageBox) || Find(overWindows, static (windows, window) => windows.IsUIShow(window)) != null;

    /// <summary>Asked in every frame: it leaves no garbage.</summary>
    UIPathData? Find(UIPathData[] among, Func<UIManager, UIPathData, bool> isIt)
    {
        foreach (var window in among)
            if (isIt(this, window)) return window;
        return null;
    }

    bool IsDrawn(UIPathData window) => GetUIGameObject(window).Lives(out var shown) && KitCamera.Shows(shown);

    /// <summary>Nothing lies over the main screen: the hero does what he is told.</summary>
    internal bool IsMainScreenFree => !IsHideLayer(UIPathData.UIType.TYPE_BASE) && !SubUIShow() && !IsUIShow(UIInfo.MessageBox);

    /// <summary>Whether keys answer the box.</summary>
    internal static bool IsAsked => m_instance != null && m_instance.isAsked;

    /// <summary>One that answers nothing: whoever has no eyes for the box writes his whole next line, and sends it.</summary>
    static bool IsOtherKeyPressed => InputState.AnyKeyPressed && !InputState.KeyPressed(Keys.Enter) && !InputState.KeyPressed(Keys.Escape);

    /// <summary>Keys may still be meant for a field.</summary>
    internal static bool HasJustWritten => m_instance != null && Clock.UnscaledNow < m_instance.wroteAt + WritesOn;

    /// <summary>Whether keys give this window its number.</summary>
    internal static bool IsAskedForNumber(UIPathData window) => m_instance != null && m_instance.askedForNumber == window;

    /// <summary>Whether Escape leads back: it first leaves the field or the drop-down that is in use, or answers the box.</summary>
    internal static bool MayGoBack => m_instance == null || !m_instance.isTyping && !m_instance.isAsked;

    /// <summary>Whether keys are for a window, or for something in it.</summary>
    public static bool HearsKeys(SceneObject? part) => m_instance != null && !m_instance.isTaken && part != null && KitCamera.Shows(part);

    /// <summary>Whether keys are for the hero, who has this button for the same.</summary>
    public static bool HeroHearsKeys(SceneObject? button) => m_instance != null && m_instance.wasFree && m_instance.IsMainScreenFree && HearsKeys(button);
}
