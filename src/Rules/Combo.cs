namespace Rules;

/// <summary>Counts consecutive hits.</summary>
public static class Combo
{
    /// <summary>The highest count that the next hit still increases. Above it, the next hit resets the count to 0.</summary>
    public const int Longest = 98;

    public static int After(int count, int hits) => count <= Longest ? count + hits : 0;
}
