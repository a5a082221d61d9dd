using Server.Net;

namespace Server;

// How low health and mana may fall before the player wants to drink.
public sealed partial class Player
{
    const int DrinkHealthFlag = 543, DrinkManaFlag = 544, Lowest = 1, Highest = 99;

    void DrinkBelow(int health, int mana)
    {
        (character!.DrinkHealth, character.DrinkMana) = (Math.Clamp(health, Lowest, Highest), Math.Clamp(mana, Lowest, Highest));
        server.Accounts.MarkChanged(character);
        TellDrinks();
    }

    void TellDrinks()
    {
        Send(Messages.OwnFlag(DrinkHealthFlag, character!.DrinkHealth));
        Send(Messages.OwnFlag(DrinkManaFlag, character.DrinkMana));
    }
}
