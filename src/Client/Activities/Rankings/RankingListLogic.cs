using Assets.KRMain.KRScript.RankingList;
using Engine;

/// <summary>The rankings: tabs on the left, the chosen list on the right.</summary>
public class RankingListLogic : Component
{
    const int HelpText = 7995;

    static RankingListLogic? _Instance;

    static RankingListLogic() => GameStatics.EndWithGame(static () => _Instance = null);

    public static RankingListLogic? Instance => _Instance.Lives(out var window) ? window : null;
    public static RankingInfoList? GetInfoList() => Instance.Lives(out var window) ? window.GetInTree<RankingInfoList>(inactive: true) : null;

    /// <summary>Opens the window on a list, or turns the open one to it. -1 is the first.</summary>
    public static void Show(int rankingListId)
    {
        if (Instance != null) RankNavigationBar.NavigateTo(rankingListId);
        else UIManager.ShowUI(UIInfo.RankingList, static (_, id) => RankNavigationBar.NavigateTo((int)id!), rankingListId);
    }

    public override void OnWake()
    {
        _Instance = this;
        RankingListManager.NewInstance().Init();
    }

    public override void OnDestroyed()
    {
        // A window that opened since then has taken the rankings over.
        if (!ReferenceEquals(_Instance, this)) return;
        _Instance = null;
        if (UIManager.moduleStack.PeekModule()?.uiPath == UIInfo.RankingList) UIManager.moduleStack.PopModule();
        RankingListManager.DeleteInstance();
    }

    /// <summary>What opens over the rankings has help of its own, or none.</summary>
    public override void OnDisabled() => HelpUILogic.ForgetHelp(HelpText);

    public void Close(SceneObject button)
    {
        UIManager.CloseUI(UIInfo.RankingList);
        Scripts.Call("RankingListUICtl_Hide");
    }

    public void Help(SceneObject button)
    {
        HelpUILogic.SetHelpUIDictionaryID(HelpText);
        // The one beside full windows would stand there a second time.
        HelpUILogic.topBarBtn.SetShown(false);
        HelpUILogic.ShowHelpUI();
    }
}

/// <summary>What scripts may do with the rankings.</summary>
public class RankingListCtlForLua
{
    public static void ShowUI(int rankingListId) => RankingListLogic.Show(rankingListId);

    public static void SetFinishedAchievementsCount(int count)
    {
        if (RankingListLogic.GetInfoList().Lives(out var list) && list.mainPlayerInfoBar.Lives(out var bar)) bar.SetFinishedAchievementsCount(count);
    }
}
