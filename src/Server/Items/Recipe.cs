using System.Globalization;
using GCGame.Table;

namespace Server.Items;

/// <summary>What can be made out of several things of a kind.</summary>
public sealed class Recipe(Tab_ItemCombine row)
{
    public int Takes { get; } = int.Parse(row.Combination, CultureInfo.InvariantCulture);
    public int Count { get; } = int.Parse(row.CombinationNum, CultureInfo.InvariantCulture);
    public int Price { get; } = row.Cost;
    public int Makes { get; } = int.Parse(row.Result, CultureInfo.InvariantCulture);
}
