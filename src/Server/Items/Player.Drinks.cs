/*
 * Keeps the health and mana percentages below which the player drinks, and on each step outside
 * dungeons tries one potion from the bag for each value that is too low.
 */
using Rules;
using Server.Net;

namespace Server;

// Automatic use of potions.
public sealed partial class Player
{
    const int Lowest = 1, Highest = 99;

    void DrinkBelow(int health, int mana)
    {
        (character!.DrinkHealth, character.DrinkMana) = (Math.Clamp(health, Lowest, Highest), Math.Clamp(mana, Lowest, Highest));
        server.Accounts.MarkChanged(character);
        SendDrinks();
    }

    void SendDrinks()
    {
        Send(Messages.OwnFlag(Potions.HealthFlag, character!.DrinkHealth));
        Send(Messages.OwnFlag(Potions.ManaFlag, character.DrinkMana));
    }

    /// <summary>Drinks a potion whenever needed and possible. In dungeons, the client does this.</summary>
    void StepDrinks()
    {
        // The pattern also fails when Fighter is null, so DrinkIfDue can rely on it.
        if (Fighter is not { IsDead: false } || Dungeon != null)
            return;
        DrinkIfDue(Potions.Health, character!.DrinkHealth, Atb.Health, Atb.MaxHealth);
        DrinkIfDue(Potions.Mana, character.DrinkMana, Atb.Mana, Atb.MaxMana);
    }

    void DrinkIfDue(int drink, int share, int atb, int most)
    {
        var atbs = Fighter!.Atbs;
        // Cross-multiplying avoids the rounding of a division: with a maximum of 2000 and a share
        // of 50, 999 is due (99,900 < 100,000) but 1000 is not.
        if (atbs[atb] * 100L < (long)atbs[most] * share && server.Content?.Items.GetValueOrDefault(drink) is { } kind
            && character!.Goods.In(Items.Storage.Bag).FirstOrDefault(item => item.Kind == drink) is { } flask)
        {
            Use(character.Goods, flask, kind, 1);
        }
    }
}
