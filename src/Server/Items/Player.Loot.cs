using Server.Items;
using Server.Net;
using Server.World;

namespace Server;

// Items that the player wins. They belong to the player from the moment they drop, and the client only shows how they are picked up.
public sealed partial class Player
{
    /// <summary>Seconds until items on the ground are picked up automatically. Clients remove them after eight seconds.</summary>
    const double LiesFor = 10;

    const double MakesRoomEvery = 10;

    readonly Dictionary<uint, (Loot Thing, double Since)> onTheGround = [];
    double untilRoom = MakesRoomEvery;

    /// <summary>Drops the items of a monster. This is called for each player who took part in the fight.</summary>
    internal void DropLoot(Figure fallen, Random dice)
    {
        foreach (var plan in server.World.Loot)
        {
            if (plan.Role == fallen.Role && dice.NextDouble() < plan.Chance)
                Drop(plan.Item, 1 + dice.Next(plan.Max), fallen.X, fallen.Z);
        }
        character!.Goods.Earn(0, server.World.Ingots.GetValueOrDefault(fallen.Role));
    }

    internal void Drop(int kind, int count, float x, float z)
    {
        if (Owe(kind, count) is not { } thing)
            return;
        var id = scene!.NewId();
        onTheGround.Add(id, (thing, server.Now));
        Send(Messages.Drop(id, thing, x, z));
    }

    /// <summary>Puts items into the bag, or keeps them until there is space.</summary>
    internal void Win(int kind, int count)
    {
        if (Owe(kind, count) is { } thing)
            TakeOrNotify(thing);
    }

    /// <summary>Gives the player the items in a table row. Empty entries are 0 or -1.</summary>
    internal void Win(int[] things, int[] counts)
    {
        for (var i = 0; i < things.Length; i++)
        {
            if (things[i] > 0)
                Win(things[i], counts.ElementAtOrDefault(i));
        }
    }

    Loot? Owe(int kind, int count)
    {
        if (count < 1 || server.Content?.Items.ContainsKey(kind) != true)
        {
            ServerLog.Error($"Cannot give a player {count} of the item {kind}. The item does not exist, or the number is less than 1.");
            return null;
        }
        var thing = new Loot { Kind = kind, Count = count };
        character!.Goods.Owed.Add(thing);
        server.Accounts.MarkChanged(character!);
        return thing;
    }

    /// <summary>Picks up items that dropped for this player. All other requests are ignored.</summary>
    void PickUp(uint id)
    {
        if (!onTheGround.Remove(id, out var loot))
            return;
        scene!.ReturnId(id);
        TakeOrNotify(loot.Thing);
    }

    void StepLoot(double seconds)
    {
        foreach (var (id, (_, since)) in onTheGround)
        {
            if (server.Now - since >= LiesFor)
                PickUp(id);
        }
        if (character == null || (untilRoom -= seconds) > 0)
            return;
        untilRoom = MakesRoomEvery;
        TakeWaiting();
    }

    void TakeAllLoot()
    {
        foreach (var id in onTheGround.Keys)
            PickUp(id);
    }

    /// <summary>Tries again to deliver items that did not fit earlier, or that were still on the ground when the server stopped.</summary>
    void TakeWaiting()
    {
        foreach (var thing in Waiting.ToArray())
            Take(thing);
        Letters.SendAfter(Waiting.ToArray());
    }

    IEnumerable<Loot> Waiting => character!.Goods.Owed.Except(onTheGround.Values.Select(static loot => loot.Thing));

    void TakeOrNotify(Loot thing)
    {
        if (!Take(thing))
            Notify(Notice.BagIsFull);
    }

    /// <summary>Returns false if some of the items did not fit and have to wait.</summary>
    bool Take(Loot thing)
    {
        var goods = character!.Goods;
        if (!goods.Owed.Contains(thing) || server.Content?.Items.GetValueOrDefault(thing.Kind) is not { } kind)
            return true;
        var left = goods.Add(kind, thing.Count);
        SendGain(thing.Kind, thing.Count - left);
        var alike = left > 0 ? Waiting.FirstOrDefault(other => other != thing && other.Kind == thing.Kind) : null;
        if (left == thing.Count && alike == null)
            return false;
        goods.Owed.Remove(thing);
        // Keep only one waiting stack of each kind, however many items are won.
        if (alike != null)
            goods.Owed.Remove(alike);
        if (left > 0)
            goods.Owed.Add(new Loot { Kind = thing.Kind, Count = left + (alike?.Count ?? 0) });
        return left == 0;
    }
}
