using GCGame.Table;
using Rules;
using Server.Combat;
using Server.Net;

namespace Server;

// What a player rides.
public sealed partial class Player
{
    /// <summary>A second press within this time is meant for the first one's wish.</summary>
    const double DoublePress = 0.4;

    const float OnFoot = 5;

    // Stand-in: mounts grow with their riders, until there are goods to develop them with.
    const int LevelsPerStage = 4, Stages = 12;

    double toggledAt = double.NegativeInfinity;

    /// <summary>He rides on after a way between scenes.</summary>
    bool wantsToRide;

    int MountStage => Math.Clamp(1 + character!.Level / LevelsPerStage, 1, Stages);

    void Answer(CG_Mount wish)
    {
        if (wish.Type != (int)CG_Mount.OPERATE_TYPE.UPDOWN || Fighter is not { } fighter || server.Now - toggledAt < DoublePress)
            return;
        toggledAt = server.Now;
        if (Figure!.Mount != 0)
            GetOff();
        else if (MayMount(fighter))
            GetOn(fighter);
    }

    bool MayMount(Fighter fighter) => !fighter.IsDead && scene!.Battle is { } battle && battle.Content.Scenes.GetValueOrDefault(scene.Plan.Id) is { CanMount: not 0 }
        && !battle.Fights(fighter) && !fighter.IsHelpless(battle.Now) && fighter is { Run: null, Cast: null, Leap: null } && fighter.Has(RoleFlag.Mount);

    void GetOn(Fighter fighter)
    {
        if (!scene!.Battle!.Content.Mounts.TryGetValue(MountStage, out var mount))
            return;
        (Figure!.Mount, wantsToRide) = (mount.MountID, true);
        fighter.Pace = mount.MovingSpeed / 100f;
        scene.Tell(Figure, Messages.Mount(Figure));
    }

    /// <summary>By his own wish, or because he does what nobody does in the saddle.</summary>
    internal void GetOff()
    {
        wantsToRide = false;
        if (Figure is not { Mount: not 0 })
            return;
        Figure.Mount = 0;
        Fighter!.Pace = OnFoot;
        scene!.Tell(Figure, Messages.Mount(Figure));
    }

    void RideOn()
    {
        Send(Messages.MountGrowth(MountStage));
        if (wantsToRide && Fighter is { } fighter && MayMount(fighter))
            GetOn(fighter);
    }
}
