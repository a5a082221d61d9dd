using Engine;
using GCGame;
using WidgetKit;

/// <summary>The window of the cards: four tabs, and one card in detail.</summary>
public class CardMainUILogic : Component
{
    const int Title = 42, HelpText = 5655, HandBook = 0, Formation = 1, TenDraw = 2, Shop = 3;
    const string FightSoul = "wuhun";

    static CardMainUILogic? m_Instance;

    /// <summary>The tabs, the detail.</summary>
    public CardContainer[] cardContainers = [];
    public EngineObject? m_TopBarPrefab;
    public CardItemDetail? cardItemDetail;
    public Sprite?[] tabRedPointSprite = [];
    TopBarLogic? m_TopBar;
    long? shownSouls;

    static CardMainUILogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static CardMainUILogic? Instance() => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
        HelpUILogic.SetHelpUIDictionaryID(HelpText);
        foreach (var container in cardContainers) container.Init();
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
        // Opened again in the same frame, it has brought its help along.
        if (!ReferenceEquals(m_Instance, this)) return;
        m_Instance = null;
        HelpUILogic.ForgetHelp(HelpText);
    }

    void UpdateTopBar()
    {
        if (m_TopBar == null)
        {
            m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
            if (m_TopBar == null) return;
            m_TopBar.SetUIPathData(UIInfo.CardMainUI);
            m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, Utils.GetDicByID(Title));
        }
        if (CardManager.Mine is not { } cards || cards.card.fightSoulNum == shownSouls) return;
        shownSouls = cards.card.fightSoulNum;
        m_TopBar.SetStatusValue(StatusComponentID.SC_Resource02, shownSouls, FightSoul);
    }

    /// <summary>Shows one container with one of its tabs; -1 for the tab that was there.</summary>
    public void ShowContaniner(int containerIndex, int tabIndex)
    {
        if ((uint)containerIndex >= (uint)cardContainers.Length) return;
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

    /// <summary>One card in detail.</summary>
    internal static void ShowDetail(int cardID)
    {
        if (!Instance().Lives(out var window) || !window.cardItemDetail.Lives(out var detail)) return;
        window.ShowContaniner(1, -1);
        detail.Init(cardID, CardTipsGenerater.NeedShowAttr.SHOWATTR_ALL);
    }

    /// <summary>Where cards come from.</summary>
    internal static void ShowDraw()
    {
        if (Instance().Lives(out var window)) window.OnTenDrawButtonClick();
    }
}

/// <summary>Tabs of which one is in sight. A hidden one lives on, moved out of view.</summary>
public class CardContainer : Component
{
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

    public void Show(bool isShow, int tabIndex)
    {
        if (isShow && (uint)tabIndex < (uint)cardTabs.Length)
        {
            for (var i = 0; i < cardTabs.Length; i++) cardTabs[i].Show(i == tabIndex);
            if (tabIndex < cardTabToggles.Length && cardTabToggles[tabIndex].Lives(out var toggle)) toggle.Value = true;
        }
        Place(Object, isShow);
    }

    internal static void Place(SceneObject part, bool isShow)
    {
        part.Active = true;
        part.Transform.LocalPosition = isShow ? Vector3.Zero : outOfView;
    }
}

public abstract class CardTab : Component
{
    /// <summary>The one that was opened last.</summary>
    public bool isShow;

    public virtual void Init() { }

    public virtual void Show(bool isShow)
    {
        CardContainer.Place(Object, isShow);
        this.isShow = isShow;
    }

    public virtual void Refresh() { }

    /// <summary>A cell out of its template, under its grid; null when the template makes no such cell.</summary>
    protected static T? MakeCell<T>(EngineObject? template, SceneObject grid, string name) where T : Component
    {
        if (!Utils.BindObjToParent(template, grid, name).Lives(out var made)) return null;
        made.SetLayer(grid.Layer, true);
        if (made.Get<T>().Lives(out var cell)) return cell;
        Destroy(made);
        return null;
    }
}

/// <summary>Draws for ingots, and now and then a free one.</summary>
public class CardTabTenDraw : CardTab
{
    const int PaidDraw = 28, FreeDraw = 29, Countdown = 31;

    public Label? freeGetLeftTimeLabel, getOneButtonLabel;
    int? shownTime;

    public override void OnFrame() => UpdateFreeGetTime();

    public void UpdateFreeGetTime()
    {
        if (freeGetLeftTimeLabel == null || CardManager.Mine is not { } cards || cards.card.freeGetTime == shownTime) return;
        shownTime = cards.card.freeGetTime;
        var left = TimeSpan.FromSeconds(cards.card.freeGetTime);
        freeGetLeftTimeLabel.Text = Utils.GetDicByID(Countdown, left.Hours, left.Minutes, left.Seconds);
        freeGetLeftTimeLabel.SetShown(!cards.CanGetFree());
        getOneButtonLabel.SetText(Utils.GetDicByID(cards.CanGetFree() ? FreeDraw : PaidDraw));
    }

    public void OnGetOneClick()
    {
        if (CardManager.Mine?.DrawOne() == false) ShowTooFewIngots();
    }

    public void OnGetMultiClick()
    {
        if (CardManager.Mine?.DrawTen() == false) ShowTooFewIngots();
    }

    internal static void ShowTooFewIngots() => ShowMessageBoxUtil.Instance.ShowMessageBox(MessageBoxMessageType.YuanBaoNotEnough);
}

/// <summary>The page of a single card.</summary>
public class CardTabCardDetail : CardTab
{
    public CardItemDetail? cardItem;

    public override void Refresh()
    {
        if (cardItem != null) cardItem.Refresh();
    }

    public void OnCloseClick()
    {
        if (CardMainUILogic.Instance().Lives(out var window)) window.ShowContaniner(0, -1);
    }
}
