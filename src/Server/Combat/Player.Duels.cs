using Rules;
using Server.Accounts;
using Server.Net;

namespace Server;

// Whom the player may strike, and when he is in the middle of a fight.
public sealed partial class Player
{
    const int Peace = 0;

    /// <summary>Above 30 this number of the world lets beginners choose, too; otherwise duels would have to wait for level 30.</summary>
    const int EarlyDuels = 404, ForAll = 31;

    /// <summary>Characters who struck him while he kept the peace. He may strike back until the fight is over.</summary>
    readonly HashSet<long> wrongs = [];

    int fightMode;
    bool fights;

    /// <summary>The player as rules about duels see him.</summary>
    internal Duellist Duellist => new(fightMode, Figure!.Level, Figure.Group, team?.Id ?? 0, guild?.Id ?? 0, DuelsEarly: true);

    void AllowDuels() => Send(Messages.WorldFlag(EarlyDuels, ForAll));

    internal bool Hates(Player other) => wrongs.Contains(other.character!.Id);

    /// <summary>Nobody slips out of a fight by declaring peace.</summary>
    void ChooseMode(int mode)
    {
        if (mode == Peace && fights)
        {
            Send(Messages.FightMode(Figure!, fightMode));
            return;
        }
        if (mode != Peace && scene!.Battle is { AllowsDuels: false })
            Tell(Notice.NoDuelsHere);
        fightMode = mode;
        scene!.Tell(Figure!, Messages.FightMode(Figure!, mode));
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

    /// <summary>Health, mana and rage go along to the next scene. The fallen are at the entry and fresh when they come back.</summary>
    void KeepPoints()
    {
        if (Fighter is not { } fighter)
            return;
        character!.Points = fighter.IsDead ? null : fighter.Points;
        if (fighter.IsDead)
            (character.X, character.Z) = scene!.FreeEntry();
    }
}
