using Rules;
using Server.Accounts;
using Server.Net;

namespace Server;

// Fights between players.
public sealed partial class Player
{
    const int Peace = 0;

    /// <summary>
    /// The world flag that controls the level protection in PvP, and a value that switches it off. Any value above 30 lets players below level 30
    /// fight.
    /// </summary>
    const int EarlyDuels = 404, ForAll = 31;

    /// <summary>The characters who attacked the player while the player was in peace mode. The player can strike back until the fight is over.</summary>
    readonly HashSet<long> wrongs = [];

    int fightMode;
    bool fights;

    /// <summary>The player data that determines who can fight whom.</summary>
    internal Duellist Duellist => new(fightMode, Figure!.Level, Figure.Group, team?.Id ?? 0, guild?.Id ?? 0, DuelsEarly: true);

    void AllowDuels() => Send(Messages.WorldFlag(EarlyDuels, ForAll));

    internal bool Hates(Player other) => wrongs.Contains(other.character!.Id);

    /// <summary>Changes the PvP mode. Players cannot switch to peace mode during a fight.</summary>
    void ChooseMode(int mode)
    {
        if (mode == Peace && fights)
        {
            Send(Messages.FightMode(Figure!, fightMode));
            return;
        }
        if (mode != Peace && scene!.Battle is { AllowsDuels: false })
            Notify(Notice.NoDuelsHere);
        fightMode = mode;
        scene!.Broadcast(Figure!, Messages.FightMode(Figure!, mode));
    }

    internal void Remember(Player culprit)
    {
        if (fightMode == Peace && wrongs.Add(culprit.character!.Id))
            Send(Messages.Hates(Figure!, culprit.character.Id));
    }

    internal void NoteFight(bool isFighting)
    {
        if (fights == isFighting)
            return;
        fights = isFighting;
        Send(Messages.Fights(Figure!, fights));
        if (fights)
            return;
        foreach (var character in wrongs)
            Send(Messages.Forgives(Figure!, character));
        wrongs.Clear();
    }

    /// <summary>Stores health, mana and rage for the next scene. Dead players return at the entrance with full health.</summary>
    void KeepPoints()
    {
        if (Fighter is not { } fighter)
            return;
        character!.Points = fighter.IsDead ? null : fighter.Points;
        if (fighter.IsDead)
            (character.X, character.Z) = scene!.FreeEntry();
    }
}
