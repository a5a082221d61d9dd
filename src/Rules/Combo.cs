namespace Rules;

/// <summary>Hits in a row.</summary>
public static class Combo
{
    /// <summary>A count that is higher begins anew with the next hit.</summary>
    public const int Longest = 98;

    public static int After(int count, int hits) => count <= Longest ? count + hits : 0;
}
