using Engine;
using GCGame.Table;

// The ranks that players can buy with achievement points, and the titles above characters' heads.
public partial class AchievementDataManager
{
    const int NoTitle = -1, FirstTitle = 1, WornByPlayer = 2;
    const int TooFewPoints = 5456, NoticeTitle = 1000;

    /// <summary>Used until the server has sent the player's title.</summary>
    internal const int UnknownTitle = -2;

    /// <summary>All ranks, starting with the lowest.</summary>
    public readonly List<Tab_WLPTitle> AllAchievementTitle = [];
    readonly Dictionary<int, long> AllAchievementTitlePower = [];

    /// <summary>The player's rank, or a value below 1 if the player has none.</summary>
    public int CurrentAchievementTitleId = NoTitle;
    int currentTitleId = UnknownTitle;

    /// <summary>The titles that the player can choose from.</summary>
    public List<int> CurrentTitles = [];

    /// <summary>The title above the player's head.</summary>
    public int CurrentTitleId { get => currentTitleId; set => currentTitleId = value; }

    void BuildTitles()
    {
        HashSet<int> seen = [];
        for (var row = Rank(FirstTitle); row != null && seen.Add(row.Id); row = Rank(row.NextID)) AllAchievementTitle.Add(row);
    }

    static Tab_WLPTitle? Rank(int id) => TableManager.GetWLPTitleByID(id, 0);

    public int GetAchievementTitleCount() => AllAchievementTitle.Count;
    public Tab_WLPTitle? GetAchievementTitle(int index) => (uint)index < (uint)AllAchievementTitle.Count ? AllAchievementTitle[index] : null;
    public Tab_WLPTitle? GetCurrentAchievementTitleTableData() => CurrentAchievementTitleId < FirstTitle ? null : Rank(CurrentAchievementTitleId);
    public int GetCurrentAchievementTitleIndex() => CurrentAchievementTitleId < FirstTitle ? -1 : AllAchievementTitle.FindIndex(row => row.Id == CurrentAchievementTitleId);
    public Tab_HeadTitle? GetTitle(int titleId) => TableManager.GetHeadTitleByID(titleId, 0);

    /// <summary>The ID of the next rank, or a value below 1 if there is none.</summary>
    int NextTitle => CurrentAchievementTitleId < FirstTitle ? FirstTitle : Rank(CurrentAchievementTitleId)?.NextID ?? 0;

    /// <summary>Returns the price of the next rank in points, or -1 if there is none.</summary>
    public int GetUpgrateAchievementTitleNeedPoint() => Rank(GetCurrentAchievementTitleTableData()?.NextID ?? FirstTitle)?.Point ?? -1;

    /// <summary>Returns the combat power that a rank gives.</summary>
    public long GetAchievementTitlePower(int titleId)
    {
        if (AllAchievementTitlePower.TryGetValue(titleId, out var power)) return power;
        if (Rank(titleId) is not { } row) return 0;
        for (var i = 0; i < row.Attr.Length; i++)
            if (row.Num.ElementAtOrDefault(i) is >= 0 and var value) ClientCI.CalcComBatStrengthByAtbChange(row.Attr[i], value, ref power, false);
        return AllAchievementTitlePower[titleId] = power;
    }

    public long GetCurrentAchievementTitlePower() => GetAchievementTitlePower(CurrentAchievementTitleId);

    public void RequestAchievementTitleInfo(int ntype)
    {
        var request = CG_AskTitle.Take();
        request.Type = ntype;
        request.SendPacket();
    }

    public void RequestAllHeadTitle() => CG_AskAllHeadTitle.Take().SendPacket();

    /// <summary>Requests a change to the player's title. 0 removes it.</summary>
    public void SendChangeTitle(int titleId)
    {
        var request = CG_ChangeTitle.Take();
        (request.TitleID, request.Ntype) = (titleId, WornByPlayer);
        request.SendPacket();
    }

    public void RequestUpgradeAchievementTitle()
    {
        if (Rank(NextTitle) is not { } next) return;
        if (CurrentAchievementPoint < next.Point)
        {
            MessageBoxLogic.OpenOKCancelBox(TooFewPoints, NoticeTitle, CentreNoticeLogic.AddFunctionNotOpenNotice);
            return;
        }
        var request = CG_Levelup_Title_ByID.Take();
        request.NID = next.Id;
        request.SendPacket();
    }

    public void ReciveAchievementTitleInfoRst(int currentTitleId, long achievementPoint)
    {
        (CurrentAchievementTitleId, CurrentAchievementPoint) = (currentTitleId, achievementPoint);
        if (!UIAchievementTitleLogic.Instance.Lives(out var page)) return;
        page.RefreshAllData();
        page.UpdateAchievementInfo();
    }

    public void ReciveUpgradeAchievementTitleRes(int id, int nState, long achievementPoint)
    {
        const int tooFewPoints = -2, badTable = -3, rankIsHigher = -6;
        switch (nState)
        {
            case 0: RaiseRank(id, achievementPoint); break;
            case tooFewPoints: CentreNoticeLogic.AddNotice(TooFewPoints); break;
            case badTable: Refused("配表錯誤"); break;
            case rankIsHigher: Refused("當前級別比較高"); break;
        }
    }

    static void Refused(string reason) => CentreNoticeLogic.AddNotice(Captions.Of("升級成就稱號失敗，{0}"), Captions.Of(reason));

    void RaiseRank(int id, long achievementPoint)
    {
        var before = GetCurrentAchievementTitleTableData();
        (CurrentAchievementPoint, CurrentAchievementTitleId) = (achievementPoint, id);
        // If the player's title is that of the old rank, replace it with the new one.
        if (before != null && before.HeadTitle == currentTitleId && Rank(id) is { } now) SendChangeTitle(now.HeadTitle);
        if (UIAchievementTitleLogic.Instance.Lives(out var page)) page.UpdateAchievementInfo();
    }

    public void ReciveAllTitle(int currentTitleId, List<int> allTitleId)
    {
        CurrentTitles = [.. allTitleId];
        this.currentTitleId = currentTitleId;
        if (UITitleSelectItem.Instance.Lives(out var picker)) picker.Init(currentTitleId);
    }

    public void ReciveChangeTitleRst(int titleId, int nState)
    {
        if (nState != 0)
        {
            CentreNoticeLogic.AddNotice(Captions.Of("切換稱號失敗,失敗id為{0}"), $"{nState}");
            return;
        }
        if (titleId == currentTitleId) return;
        currentTitleId = titleId;
        if (UITitleSelectItem.Instance.Lives(out var picker)) picker.Init(titleId);
    }
}
