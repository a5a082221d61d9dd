using Server.Net;
using Server.World;

namespace Server;

// Conversations with villagers.
public sealed partial class Player
{
    /// <summary>The maximum distance for a conversation, in metres. It is generous because a figure may have walked on before the request arrives.</summary>
    internal const double Earshot = 8;

    const int Service = 1;

    void Approach(uint id)
    {
        if (Fighter is { IsDead: true })
            return;
        if (scene!.FindCrop(id) is { } crop)
            Gather(crop);
        else if (FindTalker(id) is { } talker)
        {
            talker.Attend(Figure!);
            scene.Broadcast(talker.Figure, Messages.Move(talker.Figure, MoveType.Stop, (talker.Figure.X, talker.Figure.Z)));
            Send(Messages.Talk(talker.Figure));
        }
    }

    /// <summary>Returns null if the figure has nothing to say or is too far away.</summary>
    Wanderer? FindTalker(uint id) =>
        scene!.FindWanderer(id) is { } other && Sees(other.Figure) && Figure!.DistanceTo(other.Figure.X, other.Figure.Z) <= Earshot
        && server.Content!.Roles.GetValueOrDefault(other.Figure.Role) is { DialogID: not -1 } ? other : null;

    /// <summary>
    /// Provides the service that a figure offers, which is always the first answer in a conversation. Clients handle all other answers by themselves.
    /// </summary>
    void Ask(uint id, int answer)
    {
        if (Fighter is not { IsDead: false } fighter || answer != Service || FindTalker(id) is not { Plan: var talker, Figure: var figure })
            return;
        if (talker is { Heals: false, LeadsTo: 0 })
            LogInvalidRequest($"requested a service from {figure.Name}, but the role {talker.Role} has neither \"heals\" nor \"leadsTo\" in world.json");
        if (talker.Heals)
        {
            Refresh(fighter, share: 1);
            Note(Activities.Deed.Lamp);
        }
        if (scene!.Plan.Teleports.FirstOrDefault(way => way.Id == talker.LeadsTo) is { } way && server.FindScene(way.To) is { } next)
        {
            StopFollowing();
            GoTo(next, way.X, way.Z);
        }
    }
}
