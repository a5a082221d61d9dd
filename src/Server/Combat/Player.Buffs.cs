using Rules;
using Server.Accounts;
using Server.Combat;
using Server.Net;

namespace Server;

// Buffs that the player keeps between scenes or sees on others, and actions with a progress bar.
public sealed partial class Player
{
    /// <summary>Rows of the cast table.</summary>
    const int Meditation = 1, WayHome = 2;

    /// <summary>The action type that scripts send to start a cast, or to cancel it if it is running.</summary>
    const int CastAction = 1;

    const float MeditationTurn = 2, MeditationShare = 0.2f, WayHomeTakes = 3;

    internal void Learn(Fighter bearer, Buff buff) =>
        Send(Messages.BuffBegins(bearer.Figure, buff, Sees(buff.Source.Figure) ? buff.Source.Figure : bearer.Figure));

    /// <summary>Sends the buffs and the cast of a figure that comes into view, because the message that creates the figure does not contain them.</summary>
    void LearnState(Fighter other)
    {
        foreach (var buff in other.Buffs)
            Learn(other, buff);
        if (other.Cast is { } cast)
            Send(Messages.StartCast(other.Figure, cast));
    }

    /// <summary>
    /// Resends the buffs and casts that began while the connection was lost. The client received them late, so it shows the wrong remaining time.
    /// </summary>
    void ResendTimes(double brokenFor)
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

    /// <summary>Stores the buffs that continue in the next scene. Their timers are paused between scenes.</summary>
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

    void Act(CG_NormalAction request)
    {
        if (request.ActionType != CastAction || Fighter is not { } fighter || scene?.Battle is not { } battle)
            return;
        if (fighter.Cast?.Kind.CastTypeID == request.ActionValue)
        {
            battle.BreakCast(fighter);
            return;
        }
        // Ignore requests from running players. A cast is only interrupted by the start of a run, so it would continue while they run. Unmodified
        // clients stop before they request a cast.
        if (fighter.Figure.Target != null)
            return;
        switch (request.ActionValue)
        {
            case Meditation when Dungeon != null:
                Notify(Notice.NoRestHere); // In dungeons, the client controls the player's health.
                break;
            case Meditation:
                battle.BeginCast(fighter, Meditation, MeditationTurn, () => Gather(fighter), loops: true);
                break;
            case WayHome:
                battle.BeginCast(fighter, WayHome, WayHomeTakes, GoHome);
                break;
            default:
                LogInvalidRequest($"requested the cast {request.ActionValue}, which does not exist");
                break;
        }
    }

    /// <summary>Restores some health and mana. Returns false when both are full.</summary>
    bool Gather(Fighter fighter)
    {
        Refresh(fighter, MeditationShare);
        return fighter.Atbs[Atb.Health] < fighter.Atbs[Atb.MaxHealth] || fighter.Atbs[Atb.Mana] < fighter.Atbs[Atb.MaxMana];
    }

    /// <summary>Restores a share of the maximum health and mana, and shows the amounts.</summary>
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
        StopFollowing();
        if (server.FindScene(server.World.Start) is { } village && village != scene)
            GoTo(village);
        else
        {
            StandAtEntry();
            scene!.Broadcast(Figure!, Messages.Move(Figure!, MoveType.PullBack, (Figure!.X, Figure.Z)));
        }
        return false;
    }

    void StandAtEntry()
    {
        (Figure!.X, Figure.Z) = scene!.FreeEntry();
        KeepPlace();
    }
}
