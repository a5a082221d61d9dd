using System.Globalization;
using GCGame.Table;

namespace Server.Items;

/// <summary>A recipe that combines several items of one kind into another item.</summary>
public sealed class Recipe(Tab_ItemCombine row)
{
    public int Takes { get; } = int.Parse(row.Combination, CultureInfo.InvariantCulture);
    public int Count { get; } = int.Parse(row.CombinationNum, CultureInfo.InvariantCulture);
    public int Price { get; } = row.Cost;
    public int Makes { get; } = int.Parse(row.Result, CultureInfo.InvariantCulture);
}
