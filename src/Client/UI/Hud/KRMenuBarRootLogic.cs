/*
 * Runs the menu bar that takes the place of the main screen. OnStart hides its contents and
 * applies the unlocked functions to the buttons through OpenFunction. Hide and Show are named
 * after the main screen: Hide slides this bar in, and Show slides it out. ItemClickHandler opens a
 * window according to the name of the clicked object, and GetGuideObj finds the button that a
 * tutorial points at.
 */
using Engine;
using WidgetKit;
using static GlobalDefine;

/// <summary>The menu bar with the buttons of the game's windows. It appears when the player hides the main screen.</summary>
public class KRMenuBarRootLogic : Component, INewBieGuide
{
    /// <summary>
    /// The groups have the same numbers as in HudSlide but the opposite meaning: group 10 moves the
    /// main screen out and this bar in.
    /// </summary>
    const int SlideIn = 10, SlideOut = 11;

    static KRMenuBarRootLogic? m_Instance;

    /// <summary>
    /// OpenFunction shows or hides six of these. BackPack, GameSetting and Achievement are not
    /// controlled by it.
    /// </summary>
    public SceneObject? Tong, BackPack, GameSetting, Achievement, Forge, NineTripod, Card, Mount, LearnSkill;

    /// <summary>Whether the main screen is shown, and the menu bar hidden.</summary>
    public bool HasShowUIInMainUI = true;
    public SceneObject? m_FirstChild, go_grid;
    public Sprite? sp_bg, sp_leftBg, sp_rightBg, sp_cardRedPoint, sp_tripodRedPoint;
    public Panel? pl_Panel;
    public GridLayout? gridLogic;
    /// <summary>
    /// The last valid index passed to GetGuideObj, kept even if no button belongs to it.
    /// </summary>
    public int currentGuideType;

    public static KRMenuBarRootLogic? Instance() => m_Instance.Lives(out var bar) ? bar : null;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public override void OnStart()
    {
        m_FirstChild.SetShown(false);
        go_grid.SetShown(false);
        HandleButtonShowOrHide();
    }

    public void HandleButtonShowOrHide()
    {
        foreach (var (function, isOpen) in FunctionOpenManager.Instance.GetAllOpenFunctionState()) OpenFunction(function, isOpen);
        Arrange();
    }

    public void OpenFunction(int buttonType, bool isOpen)
    {
        var button = (FunctionType)buttonType switch
        {
            FunctionType.Tong => Tong,
            FunctionType.Forge => Forge,
            FunctionType.NineTripod => NineTripod,
            FunctionType.Card => Card,
            FunctionType.Mount => Mount,
            FunctionType.Skill => LearnSkill,
            _ => null,
        };
        button.SetShown(isOpen);
        // The mount has a second button in another menu, which has to follow the same state.
        if (buttonType == (int)FunctionType.Mount && MenuGroupInMainLogic.instance.Lives(out var beside)) beside.SetMountButtonActive(isOpen);
        Arrange();
    }

    void Arrange()
    {
        if (gridLogic != null) gridLogic.Reposition();
    }

    /// <summary>Slides the menu bar in. The name refers to the main screen, which is hidden.</summary>
    public void Hide()
    {
        // OnStart left both parts inactive, so they are activated before the slide. Show leaves
        // them active.
        foreach (var part in (ReadOnlySpan<SceneObject?>)[m_FirstChild, go_grid])
        {
            if (part == null) continue;
            part.Active = true;
            if (part.Get<ScreenAnchor>().Lives(out var anchor)) anchor.Enabled = false;
        }
        foreach (var background in (ReadOnlySpan<Sprite?>)[sp_bg, sp_leftBg, sp_rightBg])
            if (background != null && pl_Panel != null) background.AnchorTo(pl_Panel.Transform);
        // The flag changes when the slide ends. If Show interrupts it, HudSlide discards this
        // callback, and the flag keeps its value.
        HudSlide.Play(Object, SlideIn, () => HasShowUIInMainUI = false);
    }

    /// <summary>Slides the menu bar out again, when the main screen is shown.</summary>
    public void Show()
    {
        // Removes the anchors to the panel that Hide has set, before the bar slides out.
        foreach (var background in (ReadOnlySpan<Sprite?>)[sp_bg, sp_leftBg, sp_rightBg])
            if (background != null) background.ClearAnchors();
        HudSlide.Play(Object, SlideOut, () => HasShowUIInMainUI = true);
    }

    public override void OnFrame() => UpdateCardRedPoint();

    /// <summary>
    /// Runs in every frame. Without character data, the red point keeps its last state.
    /// </summary>
    void UpdateCardRedPoint()
    {
        if (sp_cardRedPoint != null && ClientCI.GetClientCI() is { } player) sp_cardRedPoint.Enabled = player.cardManager.IconNeedShowRedPoint();
    }

    /// <summary>
    /// The names have to match those of the button objects exactly, including upper and lower case.
    /// Any other name opens nothing.
    /// </summary>
    public void ItemClickHandler(SceneObject obj)
    {
        var window = obj.Name switch
        {
            "btn_tong" => UIInfo.UETongMian,
            "btn_backPack" => UIInfo.BackPackMenu,
            "btn_gameSetting" => UIInfo.SystemSetting,
            "btn_Achievement" => UIInfo.Archievement,
            "btn_Card" => UIInfo.CardMainUI,
            "btn_Mount" => UIInfo.MountUI,
            "btn_Skill" => UIInfo.SkillLearnUIRoot,
            _ => null,
        };
        if (window != null) UIManager.ShowUI(window);
    }

    public SceneObject? GetGuideObj(int nIndex)
    {
        if (!Enum.IsDefined((FunctionType)nIndex)) return null;
        currentGuideType = nIndex;
        // The position in this array is the number of the FunctionType, so the order must not
        // change: 1 gives Tong and 3 gives BackPack. Index 0 and numbers past the end give null.
        SceneObject?[] buttons = [null, Tong, GameSetting, BackPack, Achievement, Forge, NineTripod, Card, Mount, LearnSkill];
        return nIndex < buttons.Length ? buttons[nIndex] : null;
    }

    public void SkipPlayerGuide(object? guide) { }
    public void UpdateNineTripdRedPoint() { }
}
