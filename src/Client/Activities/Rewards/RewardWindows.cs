/*
 * Connects the reward window and its pages to the tutorial system and to the shared top bar.
 * RewardLogic sets up the bar and its instance when it wakes, while the pages set their instance
 * each time they are enabled and release it when disabled. The level and sign-in pages also
 * register for tutorials over the same period. A tutorial step then finds its target through
 * GetGuideObj, which turns an index into an object or null.
 */
using Engine;
using LuaFramework;
using WidgetKit;

namespace Games.KRReward;

/// <summary>The reward window. Scripts fill its pages, and this class provides the objects for tutorial hints.</summary>
public class RewardLogic : UIControllerBase<RewardLogic>, INewBieGuide
{
    /// <summary>
    /// These values differ from the page numbers that the packet handlers send to the scripts:
    /// signing in is 0 here and 1 there, so the two must not be mixed.
    /// </summary>
    public enum RewardIndex { EVERYDAY_SIGN_IN = 0, ONLINE_REWARD = 1, DISCOUNT_REWARD = 2, LEVEL_REWARD = 3, OTHER_REWARD = 4 }

    const int Title = 5356;

    /// <summary>The tabs. <see cref="m_ButtonTips"/> contains the red dots on them.</summary>
    public List<SceneObject> m_Buttons = [];
    public List<RewardTipItem> m_ButtonTips = [];
    public EngineObject? m_TopBarPrefab;
    TopBarLogic? m_TopBar;

    public override void OnWake()
    {
        UpdateTopBar();
        SetInstance(this);
    }

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
    }

    public void UpdateTopBar()
    {
        m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
        // Ensure can return null, and then the path and the title are left unset.
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.RewardUIRoot);
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, GCGame.Utils.GetDicByID(Title));
    }

    /// <summary>
    /// The index is a position in m_Buttons, and one outside the list gives null.
    /// </summary>
    public SceneObject? GetGuideObj(int nIndex) => m_Buttons.ElementAtOrDefault(nIndex);
    public void SkipPlayerGuide(object? guide) { }
}

public class RewardLevelUI : UIControllerBase<RewardLevelUI>, INewBieGuide
{
    public List<RewardOnlineLevelItemUI> itemsList = [];
    /// <summary>
    /// Opening or closing the page leaves this flag alone, so a value set through IsRefresh
    /// outlasts both.
    /// </summary>
    bool m_IsRefresh = true;

    public bool IsRefresh { get => m_IsRefresh; set => m_IsRefresh = value; }

    public override void OnEnabled()
    {
        this.RegisterNewBieGuide(NewBieGuideManager.RewardLevelUI);
        SetInstance(this);
    }

    public override void OnDisabled()
    {
        this.UnRegisterNewBieGuide(NewBieGuideManager.RewardLevelUI);
        Release();
    }

    /// <summary>
    /// The index selects a row, and the result is that row's claim button. A missing row or button
    /// gives null.
    /// </summary>
    public SceneObject? GetGuideObj(int nIndex) => itemsList.ElementAtOrDefault(nIndex).Lives(out var row) && row.m_btnLevelCanReward.Lives(out var button) ? button.Object : null;
    public void SkipPlayerGuide(object? guide) { }
}

public class RewardOnlineUI : UIControllerBase<RewardOnlineUI>
{
    bool m_IsRefresh = true;

    public bool IsRefresh { get => m_IsRefresh; set => m_IsRefresh = value; }

    public override void OnEnabled() => SetInstance(this);
    public override void OnDisabled() => Release();
}

public class RewardSignUI : UIControllerBase<RewardSignUI>, INewBieGuide
{
    const int SignButton = 1;

    public Button? m_signButton;
    bool m_IsRefresh = true;

    public bool IsRefresh { get => m_IsRefresh; set => m_IsRefresh = value; }

    /// <summary>Starts a tutorial when the player opens this page for the first time.</summary>
    public override void OnEnabled()
    {
        this.RegisterNewBieGuide(NewBieGuideManager.SignIn);
        SetInstance(this);
        var guides = NewBieGuideManager.Instance;
        // While HasGuideLogic is true the tutorial is neither started nor marked as seen, so a
        // later opening of the page tries again.
        if (guides.HasGuideLogic() || guides.HasGuided(NewBieGuideManager.SignIn)) return;
        // Marking comes before starting, so the tutorial counts as seen even if the player leaves
        // it halfway.
        guides.SetHasGuided(NewBieGuideManager.SignIn);
        guides.StartGuideGroup(NewBieGuideManager.SignIn);
    }

    public override void OnDisabled()
    {
        this.UnRegisterNewBieGuide(NewBieGuideManager.SignIn);
        Release();
    }

    /// <summary>
    /// Index 1 is the only step with a target on this page.
    /// </summary>
    public SceneObject? GetGuideObj(int nIndex) => nIndex == SignButton && m_signButton != null ? m_signButton.Object : null;
    public void SkipPlayerGuide(object? guide) { }
}

/// <summary>A row on the pages for online time and level rewards.</summary>
public class RewardOnlineLevelItemUI : Component
{
    public enum STATUS { TIME_REWARD = 0, CAN_REWARD = 1, HAVE_REWARD = 2, LEVEL_CAN_REWARD = 3, LEVEL_CANNOT_REWARD = 4 }

    public Button? m_btnLevelCanReward;
}

/// <summary>The red dot on a tab with unclaimed rewards.</summary>
public class RewardTipItem : Component
{
    public SceneObject? m_tipSprite;

    public void SetTips() => Show(true);
    public void RemoveTips() => Show(false);

    void Show(bool on)
    {
        m_tipSprite.SetShown(on);
    }
}

public class RewardUIItem : Component
{
    public SceneObject? Item, ItemParent;
}
