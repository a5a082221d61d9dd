using GCGame.Table;
using Server.World;

namespace Server.Items;

/// <summary>A bonus that an item gives to its wearer.</summary>
/// <param name="Kind">The type in the client's numbering, which is 1 for basic and 2 for refined bonuses.</param>
/// <param name="Atb">The attribute that the bonus adds to.</param>
/// <param name="Value">The initial value.</param>
/// <param name="Growth">The increase through enhancement or refinement.</param>
public readonly record struct Trait(int Kind, int Atb, int Value, int Growth)
{
    const int MaxBasic = 3, MaxRefined = 4;

    public int Sum => Value + Growth;

    public static IEnumerable<Trait> Of(Item item, Tab_ItemBase kind, GameContent content)
    {
        var strength = content.Strengths.GetValueOrDefault(item.Strength)?.Percentage ?? 0;
        var fineness = content.Finenesses.GetValueOrDefault(item.Fineness)?.Percentage ?? 0;
        return Read(1, MaxBasic, kind.Basis, kind.Initial, kind.Total, strength).Concat(Read(2, MaxRefined, kind.Refine, kind.Refineinitial, kind.Refinetotal, fineness));
    }

    static IEnumerable<Trait> Read(int kind, int most, int[]? atbs, int[]? values, int[]? growths, float share)
    {
        for (var i = 0; i < Math.Min(most, atbs?.Length ?? 0); i++)
        {
            var trait = new Trait(kind, atbs![i], values?.ElementAtOrDefault(i) ?? 0, (int)(share * (growths?.ElementAtOrDefault(i) ?? 0)));
            if (trait.Atb != 0 && trait.Sum != 0)
                yield return trait;
        }
    }
}
