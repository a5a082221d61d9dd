using Engine;
using WidgetKit;

/// <summary>A row of tabs. The selected tab is highlighted, and its page is shown.</summary>
public class TabController : Component
{
    public delegate void TabChangedDelegate(TabButton tab);

    /// <summary>The index of the tab that is selected initially.</summary>
    public int startSelectTab;
    public TabButton? curHighLightTab;

    /// <summary>The parent of the tabs, which is found in <see cref="OnWake"/>.</summary>
    public SceneObject? m_grid;
    public bool m_bEnableClick;
    public TabChangedDelegate? delTabChanged;

    public override void OnWake() => InitData();

    public void InitData()
    {
        if (m_grid != null) return;
        m_grid = Get<GridLayout>() != null || Transform.ChildCount == 0 ? Object : Transform.Child(0).Object;
        for (var i = 0; i < m_grid.Transform.ChildCount; i++)
        {
            if (!m_grid.Transform.Child(i).Get<TabButton>().Lives(out var tab)) continue;
            tab.HighLightTab(i == startSelectTab);
            if (i == startSelectTab) curHighLightTab = tab;
        }
        m_bEnableClick = true;
    }

    public void OnTabClicked(TabButton tab)
    {
        if (m_bEnableClick && tab != curHighLightTab) DoChangeTab(tab);
    }

    /// <summary>Selects a tab, even if clicks are disabled. Returns the page that is shown afterwards, or null if there is no tab with this name.</summary>
    public SceneObject? ChangeTab(string name)
    {
        InitData();
        if (m_grid == null) DebugLogger.LogError("tabcontroller can not find grid");
        return GetTabButton(name).Lives(out var tab) ? DoChangeTab(tab) : null;
    }

    SceneObject? DoChangeTab(TabButton tab)
    {
        if (curHighLightTab != null) curHighLightTab.HighLightTab(false);
        tab.HighLightTab(true);
        curHighLightTab = tab;
        delTabChanged?.Invoke(tab);
        // The callback may have selected another tab.
        return curHighLightTab != null ? curHighLightTab.targetObject : null;
    }

    public TabButton? GetTabButton(string name)
    {
        if (m_grid == null) return null;
        for (var i = 0; i < m_grid.Transform.ChildCount; i++)
            if (m_grid.Transform.Child(i) is var child && child.Name == name && child.Get<TabButton>().Lives(out var tab)) return tab;
        DebugLogger.LogError("can not find tabButton" + name);
        return null;
    }

    public TabButton? GetHighlightTab() => curHighLightTab;
    public void EnableClick(bool on) => m_bEnableClick = on;

    public void SortTabGrid()
    {
        if (m_grid == null) return;
        if (m_grid.Get<GridLayout>().Lives(out var grid)) grid.Reposition();
        if (m_grid.Get<UITopGrid>().Lives(out var top)) top.Recenter();
    }
}

/// <summary>A tab and its page.</summary>
public class TabButton : Component
{
    public SceneObject? objHighLight, objNormal;

    public SceneObject? targetObject;
    public TabController? m_curController;

    public void HighLightTab(bool lit)
    {
        objHighLight.SetShown(lit);
        objNormal.SetShown(!lit);
        targetObject.SetShown(lit);
    }

    public void OnTabClick()
    {
        if (m_curController == null) m_curController = GetInParents<TabController>();
        if (m_curController != null) m_curController.OnTabClicked(this);
    }
}

/// <summary>A page that is moved out of sight instead of being deactivated.</summary>
public class TabPanel : Component
{
    public static Vector3 HidePos = new(0f, 2000f, 0f);

    public Vector3 ShowPos;

    public virtual void ShowPanel() => Transform.LocalPosition = ShowPos;
    public virtual void HidePanel() => Transform.LocalPosition = HidePos;
}
