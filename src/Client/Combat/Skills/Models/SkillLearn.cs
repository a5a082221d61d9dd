using System.Globalization;
using GCGame.Table;

/// <summary>The skills that a profession can learn.</summary>
public class SkillLearn(Tab_PlayerLearnSkill row)
{
    public readonly int[] skillsListCached = [.. row.LearnSkill];
    public readonly List<int> skillsList = [.. row.LearnSkill];

    public int[] GetSkillsList() => skillsListCached;
    public bool IsSkillCouldOwn(int skillId) => skillsList.Contains(skillId);
}

/// <summary>The cost of a skill level, which is the same for all skills.</summary>
public class SkillLearnCost
{
    /// <summary>The number of professions in each row.</summary>
    public const int SKILL_COST_ID_CAREERS = 4;

    public readonly int skillLevel, moneyCost;

    /// <summary>The required items, keyed by profession.</summary>
    public readonly Dictionary<int, SkillLearnItemCost> modelPlayerSkillPool = [];

    public SkillLearnCost(Tab_PlayerSkillCost row)
    {
        (skillLevel, moneyCost) = (row.SkillLevel, row.MoneyCost);
        for (var i = 0; i < Math.Min(SKILL_COST_ID_CAREERS, row.CareerLength); i++)
            if (row.Career[i] >= 0) modelPlayerSkillPool.TryAdd(row.Career[i], new SkillLearnItemCost(row.GetItemCostbyIndex(i)));
    }

    public SkillLearnItemCost? GetSkillLearnItemCost(int careerId) => modelPlayerSkillPool.GetValueOrDefault(careerId);
}

public class SkillLearnItemCost
{
    public readonly int itemId, itemCount;

    /// <param name="text">An item ID and a count, such as "301*5". Any other text means no cost.</param>
    public SkillLearnItemCost(string text)
    {
        var star = text.IndexOf('*');
        if (star < 1) return;
        if (!Read(text.AsSpan(0, star), out itemId) || !Read(text.AsSpan(star + 1), out itemCount)) DebugLogger.LogError("parse int error ");
    }

    static bool Read(ReadOnlySpan<char> number, out int value) => int.TryParse(number, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
}
