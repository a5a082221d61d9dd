using System.Globalization;
using GCGame.Table;

namespace Server.Story;

/// <summary>What a mission asks for.</summary>
enum MissionKind { Talk = 1, Kill = 2, Collect = 3, Dungeon = 4, Explore = 5, Escort = 6 }

/// <summary>A mission as the tables describe it.</summary>
sealed class MissionPlan(Tab_MissionBaseNew row, Tab_MissionDictionary text)
{
    const int Daily = 2;

    public int Id => row.Id;
    public Tab_MissionBaseNew Row => row;
    public Tab_MissionDictionary Text => text;
    public MissionKind Kind => (MissionKind)text.MissionType;
    public bool IsDaily => row.Type == Daily;

    /// <summary>Nobody has to be asked for it.</summary>
    public bool ComesByItself => row.AutoAccept != 0;

    public int Goal => Math.Max(row.TarCount, 1);

    /// <summary>The missions that can be had after this one.</summary>
    public IEnumerable<int> Next => (row.PostMissionID ?? "").Split('*', StringSplitOptions.RemoveEmptyEntries)
        .Select(static id => int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var next) ? next : 0);

    public bool Suits(int level) => level >= row.MinLv && (row.MaxLv < 1 || level <= row.MaxLv);
}

/// <summary>All missions, and what opens with them.</summary>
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

    /// <summary>Whether a hero has come so far in the story.</summary>
    public bool IsReached(MissionPlan plan, MissionBook book) => !before.Contains(plan.Id) || before[plan.Id].Any(book.Done.Contains);

    /// <summary>What no mission opens is open to everybody.</summary>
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
