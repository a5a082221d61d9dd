namespace Rules;

/// <summary>How values of a skill grow with its level, which counts from 1.</summary>
public static class Growth
{
    /// <summary>Costs and cooldowns, also of a skill that isn't learned.</summary>
    public static float Cost(float first, float step, int level) => first + step * (level - 1);

    /// <summary>Damage. A skill that isn't learned strikes like one of the first level.</summary>
    public static float Power(float first, float step, int level) => first + step * Math.Max(level - 1, 0);

    /// <summary>The level a character needs for that level of a skill. The first one has a rule of its own, which may well ask for more.</summary>
    public static int NeededLevel(int first, int step, int level) => level == 1 ? first : (level - 1) * step + 1;
}
