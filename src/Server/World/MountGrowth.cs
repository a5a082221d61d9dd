using GCGame.Table;

namespace Server.World;

/// <summary>The growth of a mount, consisting of its stage, its stars in this stage and the experience towards the next star.</summary>
public sealed record MountGrowth(int Stage = 1, int Stars = 0, int Experience = 0)
{
    const int MaxStars = 10;

    public bool IsGrown(IReadOnlyDictionary<int, Tab_MountDevelop> stages) =>
        !stages.ContainsKey(Stage) || (Stars >= MaxStars && !stages.ContainsKey(Stage + 1));

    public MountGrowth After(int experience, IReadOnlyDictionary<int, Tab_MountDevelop> stages)
    {
        var (growth, has) = (this, Experience + experience);
        while (!growth.IsGrown(stages))
        {
            var needed = stages[growth.Stage].GetEXPbyIndex(growth.Stars);
            if (has < needed)
                return growth with { Experience = has };
            has -= needed;
            growth = growth.Stars < MaxStars ? growth with { Stars = growth.Stars + 1 } : new MountGrowth(growth.Stage + 1);
        }
        return growth with { Experience = 0 };
    }
}
