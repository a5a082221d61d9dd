/*
 * Runs the combat of one scene in time steps. Step advances the clock Now, then the fighters, the
 * missiles and the monsters, lets fighters recover at intervals, and sends the resulting state
 * last. Enter and Settle add participants, while Leave, Kill and Lose take them out, often in the
 * middle of a step, so the loops here must cope with lists that change. Times such as FoughtAt and
 * ReadyAt are measured against Now, which only Step changes.
 */
using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;
using Server.World;

namespace Server.Combat;

/// <summary>All fights in a scene. The server decides their results, and clients run the same skills to show them without delay.</summary>
public sealed partial class Battle(Scene scene, GameContent content, Random dice)
{
    /// <summary>
    /// Both in seconds: how long a fighter still counts as fighting after FoughtAt, and the
    /// interval between two calls of Rest.
    /// </summary>
    const double StandsAlone = 5, LooksEvery = 1;
    /// <summary>
    /// Shares of the maximum that one call of Rest changes. With 0.2, five calls take off a whole
    /// MaxPoise.
    /// </summary>
    const float HealthShare = 0.05f, ManaShare = 0.02f, PoiseShare = 0.2f;

    readonly List<Fighter> fighters = [];
    readonly List<Missile> missiles = [];
    readonly List<Monster> monsters = [];
    double untilRest = LooksEvery;
    /// <summary>
    /// Starts that are still in progress. Each successful MayStart needs one HasStarted, or the
    /// count creeps up to the limit.
    /// </summary>
    int nestedStarts;
    bool hasLoggedNesting;

    public GameContent Content => content;
    public Scene Scene => scene;
    public double Now { get; private set; }
    public IReadOnlyList<Fighter> Fighters => fighters;
    internal Random Dice => dice;

    /// <summary>Returns null if the tables do not contain the figure's role.</summary>
    public Fighter? Enter(Figure figure, Player? player, bool isSummoned = false)
    {
        if (!content.Roles.TryGetValue(figure.Role, out var role))
            return null;
        var fighter = new Fighter(figure, role, content.Bodies.GetValueOrDefault(role.ModelId),
            content.GroupsOfBody.GetValueOrDefault(role.ModelId)?.MethodGroupIDList ?? [], player)
        { IsSummoned = isSummoned };
        fighters.Add(fighter);
        return fighter;
    }

    /// <summary>
    /// Takes a fighter out of the fight but leaves the figure in the scene, so Kill and Dismiss
    /// remove that themselves. The cast is cleared without a message to clients. Missiles are only
    /// dropped here, because removing them would break a running loop; Step clears out those that
    /// are over.
    /// </summary>
    public void Leave(Fighter fighter)
    {
        Break(fighter);
        fighter.Cast = null;
        foreach (var missile in missiles)
        {
            if (missile.Caster == fighter)
                missile.Drop();
        }
        fighters.Remove(fighter);
    }

    /// <summary>Adds a monster that stays near a place and respawns there. Returns false if the figure is not a monster.</summary>
    public bool Settle(WandererPlan plan)
    {
        if (!content.Roles.TryGetValue(plan.Role, out var role) || Hostility.IsNeutral(role.Group))
            return false;
        monsters.Add(new Monster(this, plan));
        return true;
    }

    public void Step(float seconds)
    {
        Now += seconds;
        // Fighters come first, so a missile launched by a skill in this loop already advances in
        // the same step.
        Each(fighters, static fighter => fighter, (fighter, seconds) => Step(fighter, seconds), seconds);
        Each(missiles, static missile => missile.Caster, static (missile, seconds) => missile.Advance(seconds), seconds);
        missiles.RemoveAll(static missile => missile.IsOver);
        Each(monsters, static monster => monster.Fighter, static (monster, seconds) => monster.Step(seconds), seconds);
        DismissSummons();
        // The timer is reset, not topped up, so a long step of 2.5 seconds still causes only one
        // Rest.
        if ((untilRest -= seconds) <= 0)
        {
            untilRest = LooksEvery;
            foreach (var fighter in fighters)
                Rest(fighter);
        }
        // Comes last so that changes made by missiles, monsters and Rest go out in the same step.
        Each(fighters, static fighter => fighter, (fighter, _) => SendState(fighter), seconds);
    }

    /// <summary>Updates all elements, starting with the newest. If one throws an exception, its fighter is removed, and the fight continues.</summary>
    void Each<T>(List<T> all, Func<T, Fighter?> whose, Action<T, float> step, float seconds)
    {
        for (var i = all.Count - 1; i >= 0; i--)
        {
            // Deaths and new arrivals change the list during the loop.
            if (i >= all.Count)
                continue;
            var one = all[i];
            try
            {
                step(one, seconds);
            }
            catch (Exception e)
            {
                // A monster may have no fighter at the moment, in which case the figure is null.
                scene.LetGo(whose(one)?.Figure, e);
            }
        }
    }

    void SendState(Fighter fighter)
    {
        fighter.SendChanges(scene);
        if (!Fights(fighter))
            (fighter.Foe, fighter.Attacker) = (null, null);
        fighter.Player?.NoteFight(fighter.IsDead || Fights(fighter)); // For dead players, the fight continues until they have been revived.
    }

    /// <summary>Removes a fighter without rewarding anybody.</summary>
    internal void Lose(Fighter fighter)
    {
        // Die returns the hunters, who are ignored here, so nobody gains anything. Players have no
        // entry in this list.
        monsters.Find(monster => monster.Fighter == fighter)?.Die();
        Leave(fighter);
    }

    void Step(Fighter fighter, float seconds)
    {
        if (fighter.Drive is { } drive)
        {
            Put(fighter, drive.Step(seconds));
            if (drive.IsOver)
                fighter.EndDrive(Now);
        }
        if (fighter.Leap is { } leap)
            Fly(fighter, leap, seconds);
        fighter.Step(seconds, scene.Ground);
        fighter.Run?.Advance(seconds);
        // Run is read again because a skill may have been replaced by its next step while it
        // advanced.
        if (fighter.Run is { IsOver: true })
            fighter.Run = null;
        if (Now < fighter.OffBalanceUntil && fighter.Lies(Now))
            FindBalance(fighter);
        StepBuffs(fighter, seconds);
        StepCast(fighter, seconds);
    }

    static void Fly(Fighter fighter, Leap leap, float seconds)
    {
        if (!leap.Step(seconds))
        {
            fighter.Leap = null;
            if (leap.Legs > 1)
                fighter.Player?.Note(Activities.Deed.Lake);
        }
        // Also runs after the last step of a leap, so the fighter ends up at its final place.
        Put(fighter, new Vector2(leap.Place.X, leap.Place.Z));
    }

    /// <summary>
    /// The limit is included: with FoughtAt at 10, the fighter still fights when Now is 15.
    /// </summary>
    internal bool Fights(Fighter fighter) => Now - fighter.FoughtAt <= StandsAlone;

    /// <summary>Restores mana. Outside fights, it also restores health and balance.</summary>
    void Rest(Fighter fighter)
    {
        if (fighter.IsDead)
            return;
        fighter.Change(Atb.Mana, Atb.MaxMana, fighter.Atbs[Atb.MaxMana] * ManaShare);
        if (Fights(fighter))
            return;
        // Rounded up so that small maximums recover too: 5% of 10 is 0.5, which becomes 1.
        fighter.Change(Atb.Health, Atb.MaxHealth, MathF.Ceiling(fighter.Atbs[Atb.MaxHealth] * HealthShare));
        // Negative, because Poise counts lost balance and recovers towards 0.
        fighter.Change(Atb.Poise, Atb.MaxPoise, -fighter.Atbs[Atb.MaxPoise] * PoiseShare);
    }

    /// <summary>
    /// Sends nothing, so callers must inform clients where needed, as HoldFeet does. The Y of a
    /// place is the figure's Z.
    /// </summary>
    static void Put(Fighter fighter, Vector2 place)
    {
        fighter.Walk(Vector2.Zero);
        (fighter.Figure.X, fighter.Figure.Z) = (place.X, place.Y);
    }

    internal void Face(Fighter fighter, Vector2 way)
    {
        if (way == Vector2.Zero)
            return;
        fighter.Figure.Yaw = Heading.Of(way);
        // The angle is sent in thousandths of a radian, cut to a whole number: 90 degrees become
        // 1570.
        scene.Broadcast(fighter.Figure, Messages.Turn(fighter.Figure, (int)(float.DegreesToRadians(fighter.Figure.Yaw) * 1000)));
    }

    public bool AreEnemies(Fighter one, Fighter other)
    {
        // Only the other fighter is checked for death and leaps, so the result can differ when the
        // two are swapped.
        if (one == other || other.IsDead || other.Leap != null)
            return false;
        return one.Player != null && other.Player != null
            ? Hostility.AreEnemies(PlayersMode, one.Player.Duellist, other.Player.Duellist, one.Player.Hates(other.Player))
            : Hostility.AreEnemies(one.Figure.Group, other.Figure.Group);
    }

    /// <summary>
    /// A skill may hold on to a target that has already left the fight, hence the search in the
    /// list.
    /// </summary>
    internal bool CanFight(Fighter self, Fighter other) => fighters.Contains(other) && AreEnemies(self, other);

    internal bool AllowsDuels => PlayersMode != 0;
    int PlayersMode => content.Scenes.GetValueOrDefault(scene.Plan.Id)?.ScenePkMode ?? 0;

    /// <summary>Returns false if too many skills have started each other, and logs this once.</summary>
    internal bool MayStart(int most)
    {
        if (++nestedStarts <= most)
            return true;
        // A refused start is taken off the count again, so HasStarted must not be called for it.
        // With a limit of 10, the eleventh nested start fails and the count stays at 10.
        if (!hasLoggedNesting)
            ServerLog.Error("Skill steps or units start each other without end.");
        (hasLoggedNesting, nestedStarts) = (true, nestedStarts - 1);
        return false;
    }

    internal void HasStarted() => nestedStarts--;
}
