using Assets.KRMain.KRScript.RankingList;
using Engine;

/// <summary>The ranking window, with tabs on the left and the selected list on the right.</summary>
public class RankingListLogic : Component
{
    const int HelpText = 7995;

    static RankingListLogic? _Instance;

    static RankingListLogic() => GameStatics.EndWithGame(static () => _Instance = null);

    public static RankingListLogic? Instance => _Instance.Lives(out var window) ? window : null;
    public static RankingInfoList? GetInfoList() => Instance.Lives(out var window) ? window.GetInTree<RankingInfoList>(inactive: true) : null;

    /// <summary>Opens the window if necessary, and shows a list. -1 shows the first one.</summary>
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
        // If the window has been reopened in the meantime, the rankings belong to the new instance.
        if (!ReferenceEquals(_Instance, this)) return;
        _Instance = null;
        if (UIManager.moduleStack.PeekModule()?.uiPath == UIInfo.RankingList) UIManager.moduleStack.PopModule();
        RankingListManager.DeleteInstance();
    }

    /// <summary>Removes the help text, because it does not apply to windows that cover this one.</summary>
    public override void OnDisabled() => HelpUILogic.ForgetHelp(HelpText);

    public void Close(SceneObject button)
    {
        UIManager.CloseUI(UIInfo.RankingList);
        Scripts.Call("RankingListUICtl_Hide");
    }

    public void Help(SceneObject button)
    {
        HelpUILogic.SetHelpUIDictionaryID(HelpText);
        // Hide the shared help button, because this window has its own.
        HelpUILogic.topBarBtn.SetShown(false);
        HelpUILogic.ShowHelpUI();
    }
}

/// <summary>The ranking functions that scripts can call.</summary>
public class RankingListCtlForLua
{
    public static void ShowUI(int rankingListId) => RankingListLogic.Show(rankingListId);

    public static void SetFinishedAchievementsCount(int count)
    {
        if (RankingListLogic.GetInfoList().Lives(out var list) && list.mainPlayerInfoBar.Lives(out var bar)) bar.SetFinishedAchievementsCount(count);
    }
}
