using System.Numerics;
using Server.Activities;
using Server.Story;
using Server.World;

namespace Server;

// Achievement counters and fights against world bosses.
public sealed partial class Player
{
    /// <summary>
    /// Where players arrive, relative to the boss. The boss does not notice them there, no other monsters are near, and no gate blocks the view.
    /// </summary>
    static readonly Vector2 SafeWay = new(8, -11);

    /// <inheritdoc cref="DeedTopic.Note"/>
    internal void Note(Deed deed) => Deeds.Note(deed);

    /// <inheritdoc cref="DeedTopic.Reach"/>
    internal void Reach(Deed deed, long count) => Deeds.Reach(deed, count);

    internal void CountFallen(int role) => Missions.CountFor(MissionKind.Kill, plan => plan.Text.TargetNpcDataID == role);

    internal void NoteVictory(Figure fallen, Player[] hunters)
    {
        Note(Deed.Foe);
        if (team != null && hunters.Any(other => other != this && other.team == team))
            Note(Deed.FoeTogether);
        if (Array.Exists(server.WorldBosses, boss => boss.Row.MonsterId == fallen.Role))
            Note(Deed.WorldBoss);
    }

    /// <summary>Whether the player is alive, not in a fight and not in a dungeon.</summary>
    internal bool IsAtLeisure => Fighter is { IsDead: false } && !fights && Dungeon == null;

    void Join(int activity)
    {
        if (Array.Find(server.WorldBosses, boss => boss.Row.ActivityId == activity) is not { } boss)
        {
            LogInvalidRequest($"requested to join the activity {activity}, which does not exist");
            return;
        }
        var level = server.Content!.Activities.GetValueOrDefault(activity)?.InvolveLevel ?? 0;
        if (!boss.IsHere)
            Notify(Notice.WorldBossIsGone);
        else if (character!.Level < level)
            Notify(Notice.GateClosed, $"{level}");
        else if (fights)
            Notify(Notice.NotInFight);
        else if (Fighter is { IsDead: false } && Dungeon == null)
        {
            StopFollowing();
            GoNear(boss.Scene!, new Vector2(boss.Row.Xpos, boss.Row.Ypos));
        }
    }

    void GoNear(Scene place, Vector2 goal)
    {
        var beside = (int)(Figure!.Id % 5) - 2;
        var at = place.Ground.Reach(goal, goal + SafeWay + new Vector2(beside * 0.7f, 0));
        GoTo(place, at.X, at.Y);
    }
}
