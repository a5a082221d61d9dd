using GCGame.Table;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server.Activities;

/// <summary>A world boss. It appears at regular intervals and leaves if nobody fights it.</summary>
sealed class WorldBoss(GameServer server, Tab_WorldBoss row)
{
    public const float Roams = 2;
    const double Stays = 600;

    long visit = server.CalendarTime / server.Settings.WorldBossInterval;
    double since;
    Monster? monster;

    /// <summary>Characters who were in the game when the boss appeared and have not been invited to the fight yet.</summary>
    readonly HashSet<long> unasked = [];

    public Tab_WorldBoss Row => row;
    public bool IsHere => monster?.Fighter is { } fighter && Scene?.Battle?.Fighters.Contains(fighter) == true;
    public Scene? Scene => server.FindScene(row.SceneId);

    public void Step(bool isCalled)
    {
        var now = server.CalendarTime / server.Settings.WorldBossInterval;
        if (now != visit || isCalled)
        {
            visit = now;
            Come();
            return; // The boss only appears in the scene in the next step, so do not look for it yet.
        }
        if (monster is { IsIdle: true } && server.Now - since > Stays)
        {
            var gone = monster;
            monster = null;
            Scene!.Battle!.Dismiss(gone);
        }
        if (!IsHere)
            unasked.Clear();
        else if (unasked.Count > 0)
            Ask();
    }

    /// <summary>Invites players who have not been invited yet, unless they are dead, in a fight or in a dungeon.</summary>
    void Ask()
    {
        foreach (var player in server.Players)
        {
            if (player.IsAtLeisure && unasked.Remove(player.Character!.Id))
                player.Send(Messages.WorldBossAppears(row.Id));
        }
    }

    void Come()
    {
        if (Scene?.Battle is not { } battle)
            return;
        since = server.Now;
        if (!IsHere)
            monster = battle.Invite(new WandererPlan(row.MonsterId, row.Xpos, row.Ypos, Roams));
        unasked.UnionWith(server.Players.Where(static player => player.IsPlaying).Select(static player => player.Character!.Id));
    }
}
