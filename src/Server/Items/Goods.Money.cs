namespace Server.Items;

// What a hero can pay.
public sealed partial class Goods
{
    public event Action? MoneyChanged;

    public long Money { get; set; }

    public void Earn(long money)
    {
        if (money <= 0)
            return;
        Money = Money > long.MaxValue - money ? long.MaxValue : Money + money;
        MoneyChanged?.Invoke();
    }

    /// <summary>False, and nothing paid, when there is less or the price makes no sense.</summary>
    public bool Pay(long price)
    {
        if (price < 0 || price > Money)
            return false;
        Money -= price;
        if (price > 0)
            MoneyChanged?.Invoke();
        return true;
    }
}
