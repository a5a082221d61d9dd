namespace Rules;

/// <summary>Hits in a row.</summary>
public static class Combo
{
    const int Highest = 98;

    /// <summary>A count that has run too high begins anew.</summary>
    public static int After(int count, int hits) => count <= Highest ? count + hits : 0;
}
