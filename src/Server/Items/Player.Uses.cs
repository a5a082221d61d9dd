/*
 * Handles the use of a bag item: putting on a dress, calling a partner or drinking a potion. Use
 * checks the conditions and picks the action, and Rest starts the cooldown that the next Use
 * checks.
 */
using GCGame.Table;
using Rules;
using Server.Combat;
using Server.Items;
using Server.Net;

namespace Server;

public sealed partial class Player
{
    Outcome Use(Goods goods, Item item, Tab_ItemBase kind, int count)
    {
        // A group without an entry in Rests yields 0 and counts as ready.
        if (Fighter is not { IsDead: false } fighter || count < 1 || count > item.Count || !Suits(kind) || character!.Rests.GetValueOrDefault(kind.CdType) > server.Now)
            return Outcome.Refused;
        if (kind.Fishion is { Length: > 0 })
            goods.ChangeDress(item, kind);
        else if (server.Content!.Partners.ContainsKey(kind.Id))
            goods.CallPartner(item);
        else if (kind.Id is Potions.Health or Potions.Mana)
            return Drink(fighter, goods, item, kind, kind.CDTime > 0 ? 1 : count);
        else
            return Outcome.Refused;
        // Potions do not get here, because Drink starts the cooldown itself. A potion with a
        // cooldown is drunk one at a time, whatever count was asked.
        Rest(kind);
        server.Accounts.MarkChanged(character!);
        return Outcome.Done;
    }

    Outcome Drink(Fighter fighter, Goods goods, Item item, Tab_ItemBase kind, int count)
    {
        var isMana = kind.Id == Potions.Mana;
        var (atb, most) = isMana ? (Atb.Mana, Atb.MaxMana) : (Atb.Health, Atb.MaxHealth);
        // Kept so that the client is told the real gain. At full health or mana the potion is
        // refused and not consumed.
        var before = fighter.Atbs[atb];
        if (before >= fighter.Atbs[most] || server.Content!.Drinks.GetValueOrDefault(character!.Level) is not { } effect)
            return Outcome.Refused;
        fighter.Change(atb, most, (float)(isMana ? effect.Magic : effect.Blood) * count);
        Send(Messages.Gain(isMana, fighter.Atbs[atb] - before));
        Rest(kind);
        goods.Take(item, count);
        if (goods.Count(kind.Id) == 0)
            Send(Messages.Lack(kind.Id));
        return Outcome.Done;
    }

    /// <summary>Starts the cooldown, which applies to all items in the group.</summary>
    void Rest(Tab_ItemBase kind)
    {
        if (kind.CDTime <= 0)
            return;
        // The server stores the end, the client gets the duration: at time 1000, a cooldown of 30
        // is stored as 1030.
        character!.Rests[kind.CdType] = server.Now + kind.CDTime;
        Send(Messages.Rests((kind.CdType, kind.CDTime)));
    }
}
