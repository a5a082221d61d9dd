using GCGame.Table;
using Server.World;

namespace Server.Items;

/// <summary>The result of an operation on an item, such as enhancing it. Values above 0 are the client's codes for why it failed.</summary>
public enum Outcome
{
    Done = -1,
    Refused = 0,
    LacksMaterial = 1,
    IsStrongest = 2,
    LacksEssence = 11,
    IsFinest = 12,
    CannotBeRefined = 13
}

/// <summary>Enhances and refines equipment.</summary>
public sealed class Forge(GameContent content, Random dice)
{
    /// <summary>Tries to raise the enhancement level. Materials and money are used up even if this fails.</summary>
    public Outcome Strengthen(Goods goods, Item item, Tab_ItemBase kind)
    {
        if (kind.Total?.Any(static growth => growth > 0) != true)
            return Outcome.Refused;
        if (item.Strength >= kind.ReinforceLimit || !content.Strengths.TryGetValue(item.Strength + 1, out var next))
            return Outcome.IsStrongest;
        if (next.Num1 > 0 && goods.Count(next.Materials1) < next.Num1 || !goods.Pay(next.Price))
            return Outcome.LacksMaterial;
        if (next.Num1 > 0)
            goods.Remove(next.Materials1, next.Num1);
        if (dice.NextDouble() >= next.Probability)
            return Outcome.Refused;
        item.Strength++;
        goods.ReportChange(item, ItemChange.Strength);
        return Outcome.Done;
    }

    /// <summary>Refines an item by using up others.</summary>
    /// <param name="goods">The player's items.</param>
    /// <param name="item">The item to refine.</param>
    /// <param name="offered">The stacks to use up, with the number of items from each.</param>
    public Outcome Refine(Goods goods, Item item, Tab_ItemBase kind, IReadOnlyList<(uint Heap, uint Count)> offered)
    {
        if (kind.Refinetotal?.Any(static growth => growth > 0) != true)
            return Outcome.CannotBeRefined;
        if (item.Fineness >= kind.RefineLimit || !content.Finenesses.ContainsKey(item.Fineness + 1))
            return Outcome.IsFinest;
        var heaps = offered.Select(offer => (Heap: goods.Find(offer.Heap), offer.Count)).ToList();
        if (heaps.Count == 0 || heaps.DistinctBy(static offer => offer.Heap).Count() < heaps.Count
            || heaps.Exists(offer => offer.Heap == null || offer.Heap == item || offer.Count < 1 || offer.Count > offer.Heap.Count || EssenceOf(offer.Heap) <= 0))
            return Outcome.LacksEssence;
        var gained = heaps.Sum(offer => EssenceOf(offer.Heap!) * offer.Count);
        foreach (var (heap, count) in heaps)
            goods.Take(heap!, (int)count);
        item.Essence = (int)Math.Min(item.Essence + gained, int.MaxValue);
        var before = item.Fineness;
        while (item.Fineness < kind.RefineLimit && content.Finenesses.ContainsKey(item.Fineness + 1) && item.Essence >= EssenceFor(item.Fineness + 1))
            item.Fineness++;
        goods.ReportChange(item, item.Fineness > before ? ItemChange.Essence | ItemChange.Fineness : ItemChange.Essence);
        return Outcome.Done;
    }

    long EssenceFor(int fineness) => content.Finenesses.Values.Where(level => level.Id <= fineness).Sum(static level => (long)level.Materials1);

    /// <summary>Returns the refinement experience that one item provides, or 0 if the item is not in the bag and therefore cannot be used up.</summary>
    long EssenceOf(Item item) => Storage.Bag.Holds(item.Place) && content.Items.TryGetValue(item.Kind, out var kind) ? kind.RefineExp + (long)item.Essence : 0;
}
