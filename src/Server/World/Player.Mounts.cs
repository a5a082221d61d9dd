using Rules;
using Server.Combat;
using Server.Net;
using Server.Story;

namespace Server;

// Riding and feeding mounts.
public sealed partial class Player
{
    /// <summary>The time in seconds within which a second key press is ignored, because it would undo the first one.</summary>
    const double DoublePress = 0.4;

    const float OnFoot = 5;

    double toggledAt = double.NegativeInfinity;

    /// <summary>Whether to mount again after changing scenes.</summary>
    bool wantsToRide;

    void Answer(CG_Mount request)
    {
        if (Fighter is not { } fighter)
            return;
        if (request.Type == (int)CG_Mount.OPERATE_TYPE.DEVELOP)
            Feed(fighter);
        else if (request.Type == (int)CG_Mount.OPERATE_TYPE.UPDOWN && server.Now - toggledAt >= DoublePress)
            CallOrLeave(fighter);
    }

    void CallOrLeave(Fighter fighter)
    {
        toggledAt = server.Now;
        if (Figure!.Mount != 0)
            GetOff();
        else if (MayMount(fighter))
            GetOn(fighter);
    }

    /// <summary>
    /// Pays for the growth of the mount, with one point of experience per coin. If the mount reaches a new stage while the player is riding, the
    /// change is visible immediately.
    /// </summary>
    void Feed(Fighter fighter)
    {
        if (server.Content?.Mounts is not { } stages || character!.Mount.IsGrown(stages))
            return;
        var (former, price) = (character.Mount, stages[character.Mount.Stage].Money);
        if (!character.Goods.Pay(price))
        {
            Notify(Notice.MissingItems);
            return;
        }
        character.Mount = former.After(price, stages);
        server.Accounts.MarkChanged(character);
        Send(Messages.MountGrowth(character.Mount));
        if (character.Mount.Stage != former.Stage && Figure!.Mount != 0)
            GetOn(fighter);
    }

    bool MayMount(Fighter fighter) =>
        Missions.IsOpen(MissionTopic.Mounts) && !fighter.IsDead && scene!.Battle is { } battle && battle.Content.Scenes.GetValueOrDefault(scene.Plan.Id) is { CanMount: not 0 }
        && !battle.Fights(fighter) && !fighter.IsHelpless(battle.Now) && fighter is { Run: null, Cast: null, Leap: null } && fighter.Has(RoleFlag.Mount);

    void GetOn(Fighter fighter)
    {
        if (!scene!.Battle!.Content.Mounts.TryGetValue(character!.Mount.Stage, out var mount))
            return;
        (Figure!.Mount, wantsToRide) = (mount.MountID, true);
        fighter.BaseSpeed = mount.MovingSpeed / 100f;
        scene.Broadcast(Figure, Messages.Mount(Figure));
    }

    /// <summary>Dismounts the player, either on request or because of an action that is impossible while riding.</summary>
    internal void GetOff()
    {
        wantsToRide = false;
        if (Figure is not { Mount: not 0 })
            return;
        Figure.Mount = 0;
        Fighter!.BaseSpeed = OnFoot;
        scene!.Broadcast(Figure, Messages.Mount(Figure));
    }

    void RideOn()
    {
        Send(Messages.MountGrowth(character!.Mount));
        if (wantsToRide && Fighter is { } fighter && MayMount(fighter))
            GetOn(fighter);
    }
}
