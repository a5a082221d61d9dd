namespace Rules;

/// <summary>Calculates how a skill's values grow with its level, starting at level 1.</summary>
public static class Growth
{
    /// <summary>Returns a cost or cooldown. Level 0 is valid for skills that have not been learned.</summary>
    public static float Cost(float first, float step, int level) => first + step * (level - 1);

    /// <summary>Returns a damage value. Skills that have not been learned deal the damage of level 1.</summary>
    public static float Power(float first, float step, int level) => first + step * Math.Max(level - 1, 0);

    /// <summary>
    /// Returns the character level required for a skill level. Level 1 has its own requirement, which can be higher than that of later levels.
    /// </summary>
    public static int NeededLevel(int first, int step, int level) => level == 1 ? first : (level - 1) * step + 1;
}
