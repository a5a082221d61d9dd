using System.Numerics;
using Rules;
using Server.World;

namespace Server.Combat;

// Monsters summoned by skills, and monsters that appear only once.
public sealed partial class Battle
{
    /// <summary>A limit in case the tables summon monsters endlessly.</summary>
    const int MaxSummons = 30;

    bool hasLoggedSummons;

    /// <param name="caller">The fighter who summons the monster and whose side it takes.</param>
    /// <param name="role">The row of the monster in the table of roles.</param>
    /// <param name="place">Where it appears. If this is out of reach, it appears as close as possible.</param>
    internal void Summon(Fighter caller, int role, Vector2 place)
    {
        const float roams = 3;
        if (!content.Roles.ContainsKey(role) || monsters.Count(static monster => monster.Caller != null) >= MaxSummons)
        {
            if (!hasLoggedSummons)
                ServerLog.Error($"{caller.Figure.Name} cannot summon the role {role}. It does not exist, or there are too many summoned monsters.");
            hasLoggedSummons = true;
            return;
        }
        place = scene.Ground.Reach(caller.Place, place);
        monsters.Add(new Monster(this, new WandererPlan(role, place.X, place.Y, roams), caller));
    }

    /// <summary>
    /// Whether a monster attacks another fighter. Monsters attack players and summoned monsters. Those that were summoned themselves attack every
    /// enemy.
    /// </summary>
    internal bool IsPrey(Fighter monster, Fighter other) => (other.Player != null || monster.IsSummoned || other.IsSummoned) && AreEnemies(monster, other);

    void DismissSummons()
    {
        for (var i = monsters.Count - 1; i >= 0; i--)
        {
            var monster = monsters[i];
            if (monster.Caller is not { } caller || monster.Fighter != null && !monster.IsIdle && (caller.Player == null || fighters.Contains(caller)))
                continue;
            Dismiss(monster);
        }
    }

    /// <summary>Adds a monster that does not respawn.</summary>
    internal Monster Invite(WandererPlan plan)
    {
        var guest = new Monster(this, plan, isGuest: true);
        monsters.Add(guest);
        return guest;
    }

    internal void Dismiss(Monster monster)
    {
        if (!monsters.Remove(monster) || monster.Fighter is not { } last)
            return;
        Leave(last);
        scene.Remove(last.Figure, Net.Messages.Destroy(last.Figure));
    }
}
