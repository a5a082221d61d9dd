/*
 * Keeps the player's progress in achievements and passes server messages on to the windows that
 * show it. The constructor reads the achievement table once and files the same AchievementData
 * objects by ID, by tab and by counter, so a change made through one dictionary is seen through
 * the others. The tables must therefore be loaded before Instance is first read. Methods named
 * Request only send a message; those named Recive store the answer and then refresh a window if it
 * is open.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Engine;
using GCGame.Table;

/// <summary>The tabs of the achievement window. The first one shows all achievements.</summary>
public enum AchievementCommand { Invalid = -1, All = 0, Role = 1, Equit = 2, Socail = 3, Activity = 4 }

/// <summary>The player's achievements, as counted by the server. Achievements of the same type share a counter.</summary>
public partial class AchievementDataManager
{
    static AchievementDataManager? _instance;

    /// <summary>
    /// Holds 1000 until a message from the server replaces it. The price of the next rank is
    /// checked against it before an upgrade is requested.
    /// </summary>
    public long CurrentAchievementPoint = 1000;
    readonly Dictionary<int, AchievementData> allAchieveTableData = [];

    /// <summary>The achievements, keyed by tab in the first dictionary and by type of counter in the second.</summary>
    readonly Dictionary<int, List<AchievementData>> allAchieveSortedData = [], allAchievementDataByType = [];

    static AchievementDataManager() => GameStatics.EndWithGame(static () => _instance = null);

    AchievementDataManager()
    {
        foreach (var id in TableManager.GetWLPAchievement().Keys)
        {
            if (TableManager.GetWLPAchievementByID(id, 0) is not { } row) continue;
            var achievement = new AchievementData(row);
            allAchieveTableData.Add(id, achievement);
            ListOf(allAchieveSortedData, row.ShowType).Add(achievement);
            ListOf(allAchievementDataByType, row.Type).Add(achievement);
        }
        BuildTitles();
    }

    /// <summary>Created when it is first used. It is discarded when the player logs out.</summary>
    [AllowNull]
    public static AchievementDataManager Instance
    {
        get => _instance ??= new AchievementDataManager();
        set => _instance = value;
    }

    /// <summary>
    /// Stores a new list as well as returning it, so that later achievements of the group join it.
    /// GetAchievementDataByType does not use this, because asking for an unknown tab would then add
    /// an empty group.
    /// </summary>
    static List<AchievementData> ListOf(Dictionary<int, List<AchievementData>> groups, int group) =>
        groups.TryGetValue(group, out var list) ? list : groups[group] = [];

    public AchievementData? GetAchievementData(int achievementId)
    {
        if (allAchieveTableData.TryGetValue(achievementId, out var achievement)) return achievement;
        DebugLogger.Log($"achievementtableData don't has achievementid {achievementId}");
        return null;
    }

    public int GetAchievementType(int achievementId) => GetAchievementData(achievementId)?.AchievementTableInfo?.Type ?? 0;

    /// <summary>Returns the achievements of a tab, or all achievements for 0.</summary>
    public List<AchievementData> GetAchievementDataByType(int achieveDataType) =>
        achieveDataType == (int)AchievementCommand.All ? GetAllAchievementDataType() : allAchieveSortedData.GetValueOrDefault(achieveDataType) ?? [];

    /// <summary>
    /// Builds a new list for each call, sorted by ID, which the caller may change. For a single
    /// tab, GetAchievementDataByType hands out the manager's own list instead, so changes to that
    /// one would stay.
    /// </summary>
    public List<AchievementData> GetAllAchievementDataType()
    {
        List<AchievementData> all = [.. allAchieveSortedData.Values.SelectMany(static group => group)];
        all.Sort(Comparison);
        return all;
    }

    public int Comparison(AchievementData left, AchievementData right) => left.GetDataSourceId().CompareTo(right.GetDataSourceId());

    public void SortAchivementData(int achivementType, bool sortAllData)
    {
        foreach (var (type, group) in allAchieveSortedData)
            if (sortAllData || type == achivementType) group.Sort(Comparison);
    }

    public void RequestAllAchievementInfo() => CG_AskallAchievementInfo.Take().SendPacket();

    /// <summary>Called when a counter has changed. Completed achievements are not affected.</summary>
    public void ReciveAchievementValueChanged(int achievementType, long currentValue)
    {
        if (!allAchievementDataByType.TryGetValue(achievementType, out var group))
        {
            Log.Warning($"There are no achievements of type {achievementType}.");
            return;
        }
        foreach (var achievement in group)
        {
            // Setting the value again would recompute hasComplete, and a lower count would undo
            // the completion.
            if (achievement.hasComplete) continue;
            // The setter limits the value to each achievement's own target. If a counter reaches
            // 30, an achievement with target 10 is completed at 10, while one with target 50
            // stands at 0.6.
            achievement.CurrentValue = currentValue;
            if (UIAchievementLogic.Instance.Lives(out var page)) page.UpdateAchievementState(achievement.GetDataSourceId());
        }
    }

    public void ReciveAchievementComplete(int achievementId, long currentValue, int completeTime)
    {
        if (GetAchievementData(achievementId) is not { AchievementTableInfo: { } row } achievement) return;
        // Set before the whole group is updated below, so that an achievement that has reached its
        // target is already complete and is skipped there. The others with the same counter still
        // receive the value.
        achievement.CurrentValue = currentValue;
        achievement.servetTime = completeTime;
        if (PlayerFrameUINotice.Instance.Lives(out var strip)) strip.ShowPlayerFrameNotice(UIInfo.AchievementCompleteNotice, row);
        ReciveAchievementValueChanged(row.Type, currentValue);
    }

    /// <summary>Updates all counters. Only the first entry for each counter is used.</summary>
    public void ReciveAllAchievementInfo(List<GC_AchievementInfo> allData)
    {
        HashSet<int> seen = [];
        // The type is marked as seen only after the row is found, so an entry with an unknown ID
        // does not block a later one.
        foreach (var entry in allData)
            if (GetAchievementData(entry.NID)?.AchievementTableInfo is { } row && seen.Add(row.Type)) ReciveAchievementValueChanged(row.Type, entry.NCurrentschedule);
        if (UIAchievementLogic.Instance.Lives(out var page)) page.SetSelectedType(page.CurrentSelectedButton);
    }

    public void UpdateAchievementFinshTime(int achievementId, long currentValue, int serverTime)
    {
        if (GetAchievementData(achievementId) is not { } achievement) return;
        // A completed achievement holds its target, not the full count. With target 10, a value of
        // 30 or 10 is accepted, but 9 is refused and the date stays as it was. Equal values must
        // pass, because the date may arrive after the progress.
        if (currentValue < achievement.CurrentValue)
        {
            DebugLogger.LogError(string.Create(CultureInfo.InvariantCulture,
                $"set achievement {achievementId} value error, client value {achievement.CurrentValue} bigger than server value {currentValue}"));
            return;
        }
        achievement.CurrentValue = currentValue;
        achievement.servetTime = serverTime;
    }

    public void ReciveAchievementPointChanged(long achievementPoint)
    {
        CurrentAchievementPoint = achievementPoint;
        if (UIAchievementTitleLogic.Instance.Lives(out var page)) page.UpdateAchievementPoint();
    }
}
