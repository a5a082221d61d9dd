/*
 * Runs the card window: switches tabs, opens the detailed view of a card, and keeps the top bar
 * and the red marks current. Container 0 holds the four tabs and container 1 the detailed view. A
 * request to show something passes from ShowContaniner through CardContainer.Show to CardTab.Show,
 * and new server data passes down the same levels through Refresh. OnStart calls Init first, so
 * that tabs can create the cells that Refresh later fills. The soul count, the red marks and the
 * free draw countdown are polled in OnFrame instead.
 */
using Engine;
using GCGame;
using WidgetKit;

/// <summary>The card window, with four tabs and a detailed view of a single card.</summary>
public class CardMainUILogic : Component
{
    /// <summary>
    /// Title and HelpText are text IDs. HandBook to Shop are positions both in the cardTabs of
    /// container 0 and in tabRedPointSprite, so those two arrays must keep this order.
    /// </summary>
    const int Title = 42, HelpText = 5655, HandBook = 0, Formation = 1, TenDraw = 2, Shop = 3;
    const string FightSoul = "wuhun";

    static CardMainUILogic? m_Instance;

    /// <summary>The tabs and the detailed view.</summary>
    public CardContainer[] cardContainers = [];
    public EngineObject? m_TopBarPrefab;
    public CardItemDetail? cardItemDetail;
    public Sprite?[] tabRedPointSprite = [];
    TopBarLogic? m_TopBar;
    /// <summary>
    /// The soul count last written to the top bar. It starts as null, which equals no number, so
    /// even a count of 0 is written the first time.
    /// </summary>
    long? shownSouls;

    static CardMainUILogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static CardMainUILogic? Instance() => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
        HelpUILogic.SetHelpUIDictionaryID(HelpText);
        foreach (var container in cardContainers) container.Init();
        // UpdateRedPoint sets no mark for Formation, so that one stays off because of this call.
        ClearRedPoint();
    }

    public override void OnFrame()
    {
        UpdateTopBar();
        UpdateRedPoint();
    }

    public override void OnDestroyed()
    {
        if (UINumberCounter.Instance() != null) UIManager.CloseUI(UIInfo.CountUI);
        // If the window has been reopened in the same frame, the help text already belongs to the new one.
        if (!ReferenceEquals(m_Instance, this)) return;
        m_Instance = null;
        HelpUILogic.ForgetHelp(HelpText);
    }

    void UpdateTopBar()
    {
        // Ensure may not return a bar at once, so this is tried again in each frame until it does.
        // The path and the title are then set once.
        if (m_TopBar == null)
        {
            m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
            if (m_TopBar == null) return;
            m_TopBar.SetUIPathData(UIInfo.CardMainUI);
            m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, Utils.GetDicByID(Title));
        }
        // The text is written only when the count has changed, because this runs in each frame.
        if (CardManager.Mine is not { } cards || cards.card.fightSoulNum == shownSouls) return;
        shownSouls = cards.card.fightSoulNum;
        m_TopBar.SetStatusValue(StatusComponentID.SC_Resource02, shownSouls, FightSoul);
    }

    /// <summary>Shows a container and one of its tabs. If <paramref name="tabIndex"/> is -1, the tab does not change.</summary>
    public void ShowContaniner(int containerIndex, int tabIndex)
    {
        // The cast turns a negative index into a huge number, so one comparison rejects both ends
        // of the range.
        if ((uint)containerIndex >= (uint)cardContainers.Length) return;
        // The other containers are told to hide in the same pass, so just one container is in view
        // afterwards.
        for (var i = 0; i < cardContainers.Length; i++) cardContainers[i].Show(i == containerIndex, i == containerIndex ? tabIndex : -1);
    }

    public void Refresh()
    {
        foreach (var container in cardContainers) container.Refresh();
    }

    public void UpdateRedPoint()
    {
        if (CardManager.Mine is not { } cards) return;
        SetRedPoint(HandBook, cards.HasCanLevelUpCard());
        SetRedPoint(TenDraw, cards.CanGetFree());
        SetRedPoint(Shop, cards.IsSysRefreshShop());
    }

    public void SetRedPoint(int index, bool enable)
    {
        // Marks may be missing in the array or already destroyed. Both cases are ignored, so
        // callers need no checks.
        if ((uint)index < (uint)tabRedPointSprite.Length && tabRedPointSprite[index].Lives(out var point)) point.Enabled = enable;
    }

    public void ClearRedPoint()
    {
        for (var i = 0; i < tabRedPointSprite.Length; i++) SetRedPoint(i, false);
    }

    public void OnHandBookButtonClick() => ShowContaniner(0, HandBook);
    public void OnFormationButtonClick() => ShowContaniner(0, Formation);
    public void OnTenDrawButtonClick() => ShowContaniner(0, TenDraw);
    public void OnShopButtonClick() => ShowContaniner(0, Shop);

    /// <summary>
    /// Opens container 1 and fills it with the given card. The check comes first, so without a
    /// detailed view the current tab stays in place instead of giving way to an empty container.
    /// </summary>
    internal static void ShowDetail(int cardID)
    {
        if (!Instance().Lives(out var window) || !window.cardItemDetail.Lives(out var detail)) return;
        window.ShowContaniner(1, -1);
        detail.Init(cardID, CardTipsGenerater.NeedShowAttr.SHOWATTR_ALL);
    }

    /// <summary>Shows the tab for drawing cards.</summary>
    internal static void ShowDraw()
    {
        if (Instance().Lives(out var window)) window.OnTenDrawButtonClick();
    }
}

/// <summary>A group of tabs, one of which is visible. Hidden tabs stay active, but are moved off the screen.</summary>
public class CardContainer : Component
{
    /// <summary>
    /// Far enough up that the part leaves the screen. A layout taller than this would need a larger
    /// offset.
    /// </summary>
    static readonly Vector3 outOfView = new(0f, 2000f, 0f);

    public CardTab[] cardTabs = [];
    public Toggle?[] cardTabToggles = [];

    public void Init()
    {
        foreach (var tab in cardTabs) tab.Init();
    }

    public void Refresh()
    {
        foreach (var tab in cardTabs) tab.Refresh();
    }

    /// <summary>
    /// Moves the whole container, and selects a tab if the index is valid. With -1 the tabs are not
    /// touched, so the one selected before reappears, as when the detailed view is closed.
    /// </summary>
    public void Show(bool isShow, int tabIndex)
    {
        if (isShow && (uint)tabIndex < (uint)cardTabs.Length)
        {
            for (var i = 0; i < cardTabs.Length; i++) cardTabs[i].Show(i == tabIndex);
            // Keeps the toggle in step when the tab was opened by code, as ShowDraw does, and not
            // by a click on the toggle.
            if (tabIndex < cardTabToggles.Length && cardTabToggles[tabIndex].Lives(out var toggle)) toggle.Value = true;
        }
        Place(Object, isShow);
    }

    /// <summary>
    /// Position, not Active, tells whether a part is in view. Any local position set elsewhere is
    /// overwritten, so parts must be laid out around the origin of their parent.
    /// </summary>
    internal static void Place(SceneObject part, bool isShow)
    {
        part.Active = true;
        part.Transform.LocalPosition = isShow ? Vector3.Zero : outOfView;
    }
}

/// <summary>
/// Base of the tabs in a CardContainer. Init runs once from OnStart, Refresh after new card data,
/// and Show whenever the container selects a tab. Overrides of Show must call the base, or the tab
/// is neither moved nor marked as selected.
/// </summary>
public abstract class CardTab : Component
{
    /// <summary>Whether this is the selected tab, even while the window is hidden.</summary>
    public bool isShow;

    public virtual void Init() { }

    public virtual void Show(bool isShow)
    {
        CardContainer.Place(Object, isShow);
        this.isShow = isShow;
    }

    public virtual void Refresh() { }

    /// <summary>Creates a cell in a grid. Returns null if the template does not have the required component.</summary>
    protected static T? MakeCell<T>(EngineObject? template, SceneObject grid, string name) where T : Component
    {
        if (!Utils.BindObjToParent(template, grid, name).Lives(out var made)) return null;
        // The copy takes the layer of the grid, including its children, so that it is drawn
        // together with the grid.
        made.SetLayer(grid.Layer, true);
        if (made.Get<T>().Lives(out var cell)) return cell;
        // Without the component nobody could fill or hide the copy, so it must not stay in the
        // grid.
        Destroy(made);
        return null;
    }
}

/// <summary>The tab for drawing cards. Draws cost ingots, except for a free one from time to time.</summary>
public class CardTabTenDraw : CardTab
{
    const int PaidDraw = 28, FreeDraw = 29, Countdown = 31;

    public Label? freeGetLeftTimeLabel, getOneButtonLabel;
    /// <summary>
    /// The countdown value last shown, or null before the first. It saves rebuilding the texts in
    /// each frame.
    /// </summary>
    int? shownTime;

    public override void OnFrame() => UpdateFreeGetTime();

    public void UpdateFreeGetTime()
    {
        // The free draw depends on the same number as the countdown, so this one comparison covers
        // the button text too.
        if (freeGetLeftTimeLabel == null || CardManager.Mine is not { } cards || cards.card.freeGetTime == shownTime) return;
        shownTime = cards.card.freeGetTime;
        // Splits the seconds into clock parts: 3725 seconds become 1 hour, 2 minutes and 5
        // seconds.
        var left = TimeSpan.FromSeconds(cards.card.freeGetTime);
        freeGetLeftTimeLabel.Text = Utils.GetDicByID(Countdown, left.Hours, left.Minutes, left.Seconds);
        // At 0 seconds the draw is free, so the countdown disappears and the button changes to the
        // free text.
        freeGetLeftTimeLabel.SetShown(!cards.CanGetFree());
        getOneButtonLabel.SetText(Utils.GetDicByID(cards.CanGetFree() ? FreeDraw : PaidDraw));
    }

    public void OnGetOneClick()
    {
        // Comparing with false matters: the result is null if nobody is logged in, and true if the
        // click was ignored because a draw is still pending. Neither should show the message.
        if (CardManager.Mine?.DrawOne() == false) ShowTooFewIngots();
    }

    public void OnGetMultiClick()
    {
        if (CardManager.Mine?.DrawTen() == false) ShowTooFewIngots();
    }

    internal static void ShowTooFewIngots() => ShowMessageBoxUtil.Instance.ShowMessageBox(MessageBoxMessageType.YuanBaoNotEnough);
}

/// <summary>The detailed view of a single card.</summary>
public class CardTabCardDetail : CardTab
{
    public CardItemDetail? cardItem;

    public override void Refresh()
    {
        if (cardItem != null) cardItem.Refresh();
    }

    public void OnCloseClick()
    {
        // The -1 returns to the tab from which the card was opened.
        if (CardMainUILogic.Instance().Lives(out var window)) window.ShowContaniner(0, -1);
    }
}
