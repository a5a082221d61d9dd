namespace Server.Items;

public sealed partial class Goods
{
    public event Action? MoneyChanged;

    public long Money { get; set; }

    /// <summary>The rarer currency. Players only get it for defeating certain monsters.</summary>
    public long Ingots { get; set; }

    public void Earn(long money, long ingots = 0)
    {
        if (money <= 0 && ingots <= 0)
            return;
        (Money, Ingots) = (Sum(Money, money), Sum(Ingots, ingots));
        MoneyChanged?.Invoke();

        static long Sum(long present, long more) => more <= 0 ? present : present > long.MaxValue - more ? long.MaxValue : present + more;
    }

    /// <summary>Returns false and takes nothing if there is not enough money or the price is negative.</summary>
    public bool Pay(long price)
    {
        if (price < 0 || price > Money)
            return false;
        Money -= price;
        if (price > 0)
            MoneyChanged?.Invoke();
        return true;
    }

    /// <inheritdoc cref="Pay"/>
    public bool PayIngots(long price)
    {
        if (price < 0 || price > Ingots)
            return false;
        Ingots -= price;
        if (price > 0)
            MoneyChanged?.Invoke();
        return true;
    }
}
