/*
 * Draws names from the name tables and decorates them according to a table row chosen by name
 * length. DrawName only builds the plain name; callers pass a name to PrepareSpecialCha, which
 * decides whether to decorate it, draws a count for each position and lets CombineChar assemble
 * the result. The counts depend on realStrCount, which PrepareSpecialCha sets first.
 */
using System.Text;
using Engine;
using GCGame.Table;

/// <summary>Generates random names for new characters, and adds special characters to some of them.</summary>
public class PlayerNameRandomUtils
{
    public enum SpecialCharPosition { First = 0, Second = 1, Third = 2, Count = 3 }
    public enum RandomStrategy { NoPosition = 0, TwoPosition = 1, ThreePosition = 2 }

    const int Surnames = 1, MaleNames = 2, FemaleNames = 3;

    /// <summary>The probabilities of special characters, keyed by the length of the name.</summary>
    readonly Dictionary<int, Tab_PlayerNameSpecialCharRandom> lenght2Table = [];
    int realStrCount;

    public PlayerNameRandomUtils()
    {
        // Only the first row of each group is used. If two groups share a length, the later one
        // wins.
        foreach (var rows in TableManager.GetPlayerNameSpecialCharRandom().Values) lenght2Table[rows[0].Length] = rows[0];
    }

    /// <summary>Returns a surname followed by a given name. The last row of each kind is only used if it is the only one.</summary>
    public static string DrawName(bool isMale) => Draw(Surnames) + Draw(isMale ? MaleNames : FemaleNames);

    static string Draw(int kind) => TableManager.GetRoleNameByID(kind) is { Count: > 0 } rows ? rows[Dice.Range(0, rows.Count - 1)].FirstName : "";

    public RandomStrategy JugeRandomStrategy(int length) =>
        length <= 1 ? RandomStrategy.NoPosition : length <= 3 ? RandomStrategy.TwoPosition : RandomStrategy.ThreePosition;

    public string PrepareSpecialCha(string name)
    {
        realStrCount = name.Length;
        // Rate is a percentage: at 30, a draw of 30 or more returns the name unchanged, as does a
        // length without a row.
        if (!lenght2Table.TryGetValue(realStrCount, out var row) || Dice.Range(0, 100) >= row.Rate) return name;
        int first = 0, second = 0, third = 0;
        switch (JugeRandomStrategy(realStrCount))
        {
            case RandomStrategy.TwoPosition:
                first = RandomCharCount(SpecialCharPosition.First, row.Max);
                second = RandomCharCount(SpecialCharPosition.Second, row.Max - first);
                break;
            case RandomStrategy.ThreePosition:
                // Special characters at an earlier position can count twice towards the limit.
                first = RandomCharCount(SpecialCharPosition.First, row.Max);
                // The limit can drop below 0, as with Max 3 and first 2, which gives -1.
                // RandomCharCount raises it to 0.
                second = RandomCharCount(SpecialCharPosition.Second, row.Max - 2 * first);
                third = RandomCharCount(SpecialCharPosition.Third, row.Max - first - 2 * second);
                break;
        }
        return CombineChar(name, first, second, third);
    }

    /// <summary>
    /// Subtracts each chance from the draw until one covers it. With chances 50 and 30, a draw of
    /// 60 becomes 10 and gives 2, or 1 if maxCount is 1. A draw beyond the sum gives 0.
    /// </summary>
    public int RandomCharCount(SpecialCharPosition position, int maxCount)
    {
        if (!lenght2Table.TryGetValue(realStrCount, out var row)) return 0;
        var chances = position switch
        {
            SpecialCharPosition.First => row.First,
            SpecialCharPosition.Second => row.Second,
            _ => row.Third,
        };
        var drawn = Dice.Range(0, 100);
        for (var i = 0; i < chances.Length; i++)
        {
            if (drawn < chances[i]) return Math.Max(0, Math.Min(i + 1, maxCount));
            drawn -= chances[i];
        }
        return 0;
    }

    internal static string CombineChar(string name, int first, int second, int third)
    {
        string before = Ornaments(first), between = Ornaments(second), after = Ornaments(third);
        var left = name.Length > 3 ? name[..2] : "";
        // The first count goes to the end of the name and the third to the front. "ABCD" is split
        // after "AB", but names of up to 3 characters stay whole, with the second count in front.
        return after + left + between + name[left.Length..] + before;
    }

    static string Ornaments(int count)
    {
        var text = new StringBuilder();
        var known = TableManager.GetSpecialNameChar().Count;
        for (; count > 0; count--) text.Append(TableManager.GetSpecialNameCharByID(Dice.Range(1, known), 0)?.Desc);
        return text.ToString();
    }
}
