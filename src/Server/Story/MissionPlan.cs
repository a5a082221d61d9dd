using System.Globalization;
using GCGame.Table;

namespace Server.Story;

/// <summary>The type of a mission's objective.</summary>
enum MissionKind { Talk = 1, Kill = 2, Collect = 3, Dungeon = 4, Explore = 5, Escort = 6 }

/// <summary>A mission as defined in the tables.</summary>
sealed class MissionPlan(Tab_MissionBaseNew row, Tab_MissionDictionary text)
{
    const int Daily = 2;

    public int Id => row.Id;
    public Tab_MissionBaseNew Row => row;
    public Tab_MissionDictionary Text => text;
    public MissionKind Kind => (MissionKind)text.MissionType;
    public bool IsDaily => row.Type == Daily;

    /// <summary>Whether the mission starts automatically.</summary>
    public bool ComesByItself => row.AutoAccept != 0;

    public int Goal => Math.Max(row.TarCount, 1);

    /// <summary>The missions that follow this one.</summary>
    public IEnumerable<int> Next => (row.PostMissionID ?? "").Split('*', StringSplitOptions.RemoveEmptyEntries)
        .Select(static id => int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var next) ? next : 0);

    public bool Suits(int level) => level >= row.MinLv && (row.MaxLv < 1 || level <= row.MaxLv);
}

/// <summary>All missions, and the features that they unlock.</summary>
sealed class MissionPlans
{
    readonly SortedDictionary<int, MissionPlan> plans;
    readonly ILookup<int, int> before;

    public MissionPlans(IEnumerable<MissionPlan> all)
    {
        plans = new(all.ToDictionary(static plan => plan.Id));
        before = plans.Values.SelectMany(static plan => plan.Next.Select(next => (next, plan.Id))).ToLookup(static way => way.next, static way => way.Id);
    }

    public IEnumerable<MissionPlan> All => plans.Values;
    public MissionPlan? Find(int id) => plans.GetValueOrDefault(id);

    /// <summary>Whether the character has finished a mission that leads to this one. Also true if there is no such mission.</summary>
    public bool IsReached(MissionPlan plan, MissionBook book) => !before.Contains(plan.Id) || before[plan.Id].Any(book.Done.Contains);

    /// <summary>Whether a feature is unlocked. Features that no mission unlocks are always available.</summary>
    public bool IsOpen(int function, MissionBook? book)
    {
        if (book == null)
            return true;
        var isClosed = false;
        foreach (var (id, plan) in plans)
        {
            if (plan.Row.FunctionOpenFlag != function)
                continue;
            if (book.Done.Contains(id))
                return true;
            isClosed = true;
        }
        return !isClosed || book.HadAll;
    }
}
