using Rules;
using Server.Accounts;
using Server.Combat;
using Server.Net;

namespace Server;

// What a player carries from scene to scene, sees of others' buffs, and does that takes its time.
public sealed partial class Player
{
    /// <summary>Kinds of casts, as the table numbers them.</summary>
    const int Meditation = 1, WayHome = 2;

    /// <summary>An action of the game's scripts: begins a cast, or ends it when it runs.</summary>
    const int CastAction = 1;

    const float MeditationTurn = 2, MeditationShare = 0.2f, WayHomeTakes = 3;

    internal void Learn(Fighter bearer, Buff buff) =>
        Send(Messages.BuffBegins(bearer.Figure, buff, Sees(buff.Source.Figure) ? buff.Source.Figure : bearer.Figure));

    /// <summary>The message that creates a figure says nothing of what it carries and does.</summary>
    void LearnState(Fighter other)
    {
        foreach (var buff in other.Buffs)
            Learn(other, buff);
        if (other.Cast is { } cast)
            Send(Messages.StartCast(other.Figure, cast));
    }

    /// <summary>What began while the link was broken was told late, and with the times of then.</summary>
    void TellTimesAgain(double brokenFor)
    {
        foreach (var fighter in seen.Select(static figure => figure.Fighter).OfType<Fighter>())
        {
            foreach (var buff in fighter.Buffs.Where(buff => buff.Left > 0 && buff.Age <= brokenFor))
            {
                Send(Messages.BuffEnds(fighter.Figure, buff, BuffEnd.Replaced));
                Learn(fighter, buff);
            }
            if (fighter.Cast is not { } cast || cast.Age > brokenFor)
                continue;
            Send(Messages.EndCast(fighter.Figure, isBroken: true));
            Send(Messages.StartCast(fighter.Figure, cast));
        }
    }

    /// <summary>Buffs wait while their bearer is in no scene.</summary>
    void KeepBuffs(Fighter fighter, bool leavesGame) => character!.Buffs =
    [
        .. fighter.Buffs.Where(buff => !(leavesGame ? buff.Kind.Row.LineOff : buff.Kind.Row.ChangeSceneOff))
            .Select(static buff => new KeptBuff(buff.Kind.Id, buff.Left, buff.Shield))
    ];

    void TakeUpBuffs(Battle battle, Fighter fighter)
    {
        foreach (var kept in character!.Buffs)
            battle.GoOnWith(fighter, kept);
        character.Buffs = [];
    }

    void Act(CG_NormalAction wish)
    {
        if (wish.ActionType != CastAction || Fighter is not { } fighter || scene?.Battle is not { } battle)
            return;
        if (fighter.Cast?.Kind.CastTypeID == wish.ActionValue)
        {
            battle.BreakCast(fighter);
            return;
        }
        // Clients stop running first. A run only breaks casts when it begins.
        if (fighter.Figure.Target != null)
            return;
        switch (wish.ActionValue)
        {
            case Meditation when Dungeon != null:
                Tell(Notice.NoRestHere); // In dungeons, the client controls the player's health.
                break;
            case Meditation:
                battle.BeginCast(fighter, Meditation, MeditationTurn, () => Gather(fighter), loops: true);
                break;
            case WayHome:
                battle.BeginCast(fighter, WayHome, WayHomeTakes, GoHome);
                break;
            default:
                NoteOddity($"wants to begin the cast {wish.ActionValue}");
                break;
        }
    }

    /// <summary>False once there is nothing more to gather.</summary>
    bool Gather(Fighter fighter)
    {
        Refresh(fighter, MeditationShare);
        return fighter.Atbs[Atb.Health] < fighter.Atbs[Atb.MaxHealth] || fighter.Atbs[Atb.Mana] < fighter.Atbs[Atb.MaxMana];
    }

    /// <summary>Gives back a share of all health and mana, and shows how much that is.</summary>
    void Refresh(Fighter fighter, float share)
    {
        foreach (var (atb, most) in (ReadOnlySpan<(int, int)>)[(Atb.Health, Atb.MaxHealth), (Atb.Mana, Atb.MaxMana)])
        {
            var before = fighter.Atbs[atb];
            fighter.Change(atb, most, MathF.Ceiling(fighter.Atbs[most] * share));
            if (fighter.Atbs[atb] > before)
                Send(Messages.Gain(isMana: atb == Atb.Mana, fighter.Atbs[atb] - before));
        }
    }

    bool GoHome()
    {
        GoOwnWay();
        if (server.FindScene(server.World.Start) is { } village && village != scene)
            GoTo(village);
        else
        {
            StandAtEntry();
            scene!.Tell(Figure!, Messages.Move(Figure!, MoveType.PullBack, (Figure!.X, Figure.Z)));
        }
        return false;
    }

    void StandAtEntry()
    {
        (Figure!.X, Figure.Z) = scene!.FreeEntry();
        KeepPlace();
    }
}
