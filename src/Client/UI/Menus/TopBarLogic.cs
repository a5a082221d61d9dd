/*
 * Fills and operates the bar that windows show along their top. A window gets its bar from Ensure,
 * which starts with every slot hidden, and then calls SetStatusValue for the slots it wants to
 * show. That call activates the slot and hands the values to TopBarItemLogic.Set, which finds the
 * display method by name on first use and writes to the label or sprite. Clicks travel the other
 * way, from the item's listener to the delegate stored by SetClickResponse. The help button is
 * shared through the static HelpUILogic.topBarBtn, which a bar with its own help button takes over
 * when it wakes.
 */
using System.Globalization;
using Engine;
using WidgetKit;

/// <summary>
/// Slots are found by comparing these values with their ID field, so the order of StatusComponents
/// does not matter.
/// </summary>
public enum StatusComponentID { SC_Resource01 = 0, SC_Resource02 = 1, SC_CenterTitle = 2, SC_Content = 3, SC_Max = 4 }

/// <summary>The bar at the top of full-screen windows, with the title, a close button, help, and the player's currencies.</summary>
public class TopBarLogic : Component, INewBieGuide
{
    public enum ButtonId { CloseButton = 1 }

    /// <summary>
    /// NoHelp is the ID that clears the help text, and NotOpen is the dictionary ID of a notice.
    /// </summary>
    const int NoHelp = -1, NotOpen = 4974;

    public ObjectListener? CloseTrigger, HelpInfoUITrigger;
    public TopBarItemLogic[] StatusComponents = [];
    public Sprite? m_TopSp;
    public UIPathData? uiPath;
    public SceneObject? HelpBtn, CloseBtn;

    /// <summary>Returns the window's bar, or creates an empty one if it has none.</summary>
    public static TopBarLogic? Ensure(TopBarLogic? present, EngineObject? template, SceneObject window)
    {
        // Without a template the result is null, so callers must be ready to have no bar.
        if (present != null || template == null) return present;
        if (!GCGame.Utils.BindObjToParent(template, window, null).Lives(out var made) || !made.Get<TopBarLogic>().Lives(out var bar)) return null;
        made.SetLayer(window.Layer, true);
        bar.HideAll();
        return bar;
    }

    /// <summary>Registers the buttons. If this bar has a help button, the previous bar's help button is hidden.</summary>
    public override void OnWake()
    {
        if (CloseTrigger != null) CloseTrigger.Clicked = CloseHandler;
        if (HelpInfoUITrigger != null) HelpInfoUITrigger.Clicked = HelpInfoUIHandler;
        if (HelpBtn != null)
        {
            // The old button must be hidden before topBarBtn is overwritten, because the reference
            // to it is lost afterwards.
            HelpUILogic.topBarBtn.SetShown(false);
            HelpBtn.Active = HelpUILogic.GetHelpUIDictionaryID() >= 0;
            HelpUILogic.topBarBtn = HelpBtn;
        }
        this.UnRegisterNewBieGuide(NewBieGuideManager.TopBar);
        this.RegisterNewBieGuide(NewBieGuideManager.TopBar);
    }

    public override void OnDestroyed() => this.UnRegisterNewBieGuide(NewBieGuideManager.TopBar);

    public void CloseHandler(SceneObject obj)
    {
        // Without a path no window is closed, but the help ID is still reset, which also hides the
        // active help button.
        if (uiPath != null) UIManager.CloseUI(uiPath);
        HelpUILogic.SetHelpUIDictionaryID(NoHelp);
    }

    public void HelpInfoUIHandler(SceneObject obj) => HelpUILogic.ShowHelpUI();
    public void SetUIPathData(UIPathData data) => uiPath = data;

    /// <summary>
    /// Returns the first slot with this ID, or null. Empty array entries are skipped.
    /// </summary>
    TopBarItemLogic? Slot(StatusComponentID ID) => Array.Find(StatusComponents, slot => slot != null && slot.ID == ID);

    /// <summary>Shows a value in a slot, either as text or as an amount with its sprite.</summary>
    public void SetStatusValue(StatusComponentID ID, params object?[]? payload)
    {
        if (!Slot(ID).Lives(out var slot)) return;
        // Activation comes before Set because a currency setter switches the slot off again when
        // it gets no amount. Passing null to such a slot therefore hides it, while a text slot
        // stays visible with an empty label.
        slot.Object.Active = true;
        slot.Set(payload);
    }

    public void SetClickResponse(StatusComponentID ID, TopBarItemLogic.OnTopBarClickedDelegate cb)
    {
        // The assignment replaces an earlier callback instead of adding to it.
        if (Slot(ID).Lives(out var slot)) slot.OnComponentClicked = cb;
    }

    public void Hide(StatusComponentID ID)
    {
        // Unlike Slot, this reaches all slots that share the ID.
        foreach (var slot in StatusComponents)
            if (slot != null && slot.ID == ID) slot.Object.Active = false;
    }

    public void HideAll()
    {
        foreach (var slot in StatusComponents)
            slot.SetShown(false);
    }

    public SceneObject? GetGuideObj(int nIndex) => nIndex == (int)ButtonId.CloseButton ? CloseBtn : null;
    public void SkipPlayerGuide(object? guide) { }
    public void OnClickGold(int eid) { }
    public void OnClickSystem() => CentreNoticeLogic.AddNotice(NotOpen);
}

/// <summary>A value in the top bar. Its template names the method that displays it.</summary>
public class TopBarItemLogic : Component
{
    public delegate void OnTopBarClickedDelegate(StatusComponentID id);

    public StatusComponentID ID;
    public SceneObject? VisualComponent, ResorceSp;
    public string SetterFunctionName = "";
    public OnTopBarClickedDelegate? OnComponentClicked;
    /// <summary>
    /// Stays null until the first Set call, and remains null if the name matches no method.
    /// </summary>
    Action<object?[]?>? Setter;

    public override void OnStart()
    {
        // A missing visual component is only logged. LabelOf then returns null and the setters
        // leave the text alone.
        if (VisualComponent == null) Log.Error("TopStatusBarComponent should set the visual component property!");
        ObjectListener.On(Object).Clicked = OnClicked;
    }

    public void Set(object?[]? payload)
    {
        if (Setter is null) InitSetter();
        Setter?.Invoke(payload);
    }

    public void InitSetter()
    {
        // The template's string must equal one of these method names, so renaming a method also
        // requires changing the templates. An empty name selects nothing and logs nothing.
        Setter = SetterFunctionName switch
        {
            nameof(SetResource01Content) => SetResource01Content,
            nameof(SetResource02Content) => SetResource02Content,
            nameof(SetCenterTitle) => SetCenterTitle,
            nameof(SetItemContent) => SetItemContent,
            _ => null,
        };
        if (Setter is null && SetterFunctionName.Length > 0) Log.Error($"TopBarItemLogic: {SetterFunctionName} : there is no setter of this name");
    }

    public void OnClicked(SceneObject obj) => OnComponentClicked?.Invoke(ID);

    /// <summary>
    /// A null first entry counts as no arguments, even if more entries follow.
    /// </summary>
    public static bool IsNullArguments(object?[]? args) => args is null or [] or [null, ..];

    public void SetResource01Content(object?[]? payload) => SetResource(payload);
    public void SetResource02Content(object?[]? payload) => SetResource(payload);
    public void SetCenterTitle(object?[]? payload) => SetText(payload);
    public void SetItemContent(object?[]? payload) => SetText(payload);

    void SetResource(object?[]? payload)
    {
        if (IsNullArguments(payload))
        {
            Object.Active = false;
            return;
        }
        // The amount is shown as a whole number, with halves rounded to even, so 2.5 appears as 2.
        // A first entry that is not convertible leaves the label unchanged.
        if (LabelOf(VisualComponent).Lives(out var label) && payload![0] is IConvertible amount)
            label.Text = Convert.ToInt64(amount, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture);
        // The sprite name is an optional second entry. Without it the icon keeps its current
        // sprite.
        if (payload is [_, string sprite, ..] && ResorceSp != null && ResorceSp.Get<Sprite>().Lives(out var icon)) icon.SpriteName = sprite;
    }

    void SetText(object?[]? payload)
    {
        // Anything but a string in first place clears the label.
        if (LabelOf(VisualComponent).Lives(out var label)) label.Text = payload is [string text, ..] ? text : "";
    }

    static Label? LabelOf(SceneObject? place) => place != null ? place.Get<Label>() : null;
}
