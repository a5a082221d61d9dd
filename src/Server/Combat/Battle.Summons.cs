using System.Numerics;
using Rules;
using Server.World;

namespace Server.Combat;

// Monsters that skills call.
public sealed partial class Battle
{
    /// <summary>Tables may call ever more of them.</summary>
    const int MaxSummons = 30;

    bool hasToldOfSummons;

    /// <param name="caller">They take his side.</param>
    /// <param name="role">What they are.</param>
    /// <param name="place">Where they appear, as near as one can get there.</param>
    internal void Summon(Fighter caller, int role, Vector2 place)
    {
        const float roams = 3;
        if (!content.Roles.ContainsKey(role) || monsters.Count(static monster => monster.Caller != null) >= MaxSummons)
        {
            if (!hasToldOfSummons)
                ServerLog.Error($"{caller.Figure.Name} calls {role}, which is unknown or one too many.");
            hasToldOfSummons = true;
            return;
        }
        place = scene.Ground.Reach(caller.Place, place);
        monsters.Add(new Monster(this, new WandererPlan(role, place.X, place.Y, roams), caller));
    }

    /// <summary>Monsters fight players. Those that were called fight whoever isn't on their caller's side.</summary>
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

    /// <summary>Somebody who comes for a visit.</summary>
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
