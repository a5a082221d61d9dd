using GCGame.Table;
using Server.World;

namespace Server.Items;

/// <summary>One thing that an item does for whoever wears it.</summary>
/// <param name="Kind">Where it comes from, as clients know it: 1 from birth, 2 refined.</param>
/// <param name="Atb">The attribute that it adds to.</param>
/// <param name="Value">At first.</param>
/// <param name="Growth">What the forge has added.</param>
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
