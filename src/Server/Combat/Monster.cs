using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;
using Server.World;

namespace Server.Combat;

/// <summary>A monster that stays near its home, attacks players who come close, and respawns a while after its death.</summary>
/// <param name="caller">The fighter who summoned it, or null. Summoned monsters do not respawn, and leave when there is nothing to fight.</param>
/// <param name="isGuest">Whether it appears only once.</param>
sealed class Monster(Battle battle, WandererPlan plan, Fighter? caller = null, bool isGuest = false)
{
    const float Notices = 10, Strays = 25, DefaultReach = 2;
    const double Returns = 20, ThinksEvery = 0.2, MinWait = 1;

    readonly Queue<Vector2> route = new();

    /// <summary>The characters who took part in the fight. They are stored by ID so that players who log in again still count.</summary>
    readonly HashSet<long> hunters = [];

    Fighter? foe;
    Tab_MethodGroup? intent;
    Vector2 goal;
    double rest, untilThought, readyAt;
    double idleFrom = battle.Now;
    bool goesHome;

    /// <summary>Null while the monster is dead.</summary>
    public Fighter? Fighter { get; private set; }

    public Fighter? Caller => caller;
    public bool IsGuest => isGuest;
    public bool IsIdle => foe == null && battle.Now - idleFrom > Returns;

    Vector2 Home => new(plan.X, plan.Z);
    IEnumerable<Fighter> HuntersHere => battle.Fighters.Where(fighter => hunters.Contains(fighter.Figure.CharacterId));

    public void Step(double seconds)
    {
        if (Fighter == null)
        {
            if ((rest -= seconds) > 0)
                return;
            rest = Returns; // Try again later if the monster cannot appear now.
            BeBorn();
            return;
        }
        if (Fighter.IsHelpless(battle.Now) || Fighter.Run != null || Fighter.Drive != null)
            return;
        if (Fighter.Figure.Target == null && Fighter.Has(RoleFlag.Move) && route.TryDequeue(out var corner))
            Head(Fighter.Figure, corner);
        if ((untilThought -= seconds) > 0)
            return;
        untilThought = ThinksEvery;
        Think(Fighter);
    }

    void BeBorn()
    {
        var role = battle.Content.Roles[plan.Role];
        var figure = Figure.Of(role, battle.Scene.NewId(), plan.X, plan.Z);
        figure.Level = Math.Max((int)role.Level, 1);
        figure.Group = caller?.Figure.Group ?? role.Group;
        Fighter = figure.Fighter = battle.Enter(figure, null, isSummoned: caller != null);
        battle.Scene.Add(figure);
        (foe, intent, goesHome, rest) = (null, null, false, 1);
        hunters.Clear();
        route.Clear();
    }

    /// <returns>The players in this scene who took part in the fight.</returns>
    public Player[] Die()
    {
        (Fighter, rest) = (null, Returns);
        return [.. HuntersHere.Select(static hunter => hunter.Player!)];
    }

    /// <summary>Adds an attacker, who becomes the monster's target if it has none.</summary>
    public void TurnOn(Fighter striker)
    {
        if (striker.Player is { } player)
            hunters.Add(player.Character!.Id);
        if (!goesHome)
            foe ??= striker;
    }

    void Think(Fighter self)
    {
        if (goesHome)
        {
            if (self.Figure.Target != null || route.Count > 0)
                return;
            goesHome = false;
            self.Recover();
            self.BaseSpeed = Figure.WalkingSpeedOf(self.Role);
        }
        foe ??= Nearest(self);
        if (foe == null)
            Roam(self);
        else if (Vector2.Distance(self.Place, Home) > Strays || !battle.CanFight(self, foe) && (foe = NextHunter(self)) == null)
            GiveUp(self);
        else
            Fight(self, foe);
    }

    /// <summary>Returns the nearest of the remaining attackers, or null if there is none.</summary>
    Fighter? NextHunter(Fighter self) => HuntersHere.Where(other => battle.CanFight(self, other))
        .MinBy(other => Vector2.DistanceSquared(other.Place, self.Place));

    Fighter? Nearest(Fighter self) => battle.Fighters
        .Where(other => Vector2.DistanceSquared(other.Place, self.Place) <= Notices * Notices && battle.IsPrey(self, other))
        .MinBy(other => Vector2.DistanceSquared(other.Place, self.Place));

    void Roam(Fighter self)
    {
        if (self.Figure.Target != null || route.Count > 0 || (rest -= ThinksEvery) > 0)
            return;
        rest = 2 + 5 * battle.Dice.NextDouble();
        var far = plan.Radius * MathF.Sqrt(battle.Dice.NextSingle());
        GoTo(self, Home + Battle.Ahead(360 * battle.Dice.NextSingle()) * far);
    }

    void GiveUp(Fighter self)
    {
        (foe, intent, goesHome, idleFrom) = (null, null, true, battle.Now);
        hunters.Clear();
        if (!GoTo(self, Home))
            route.Clear();
    }

    void Fight(Fighter self, Fighter other)
    {
        intent ??= Choose(self);
        var reach = (intent is { AIUseSkillDistance: > 0 } ? intent.AIUseSkillDistance : DefaultReach) + self.Radius + other.Radius;
        if (battle.Fights(other))
            other.FoughtAt = battle.Now; // A player who is being chased is still in a fight.
        var isReady = intent != null && battle.Now >= readyAt;
        var isNear = Vector2.Distance(self.Place, other.Place) <= reach;
        if ((!isNear || !isReady && IsTaken(self, self.Place)) && Approach(self, other, reach, isNear))
            return;
        Stand(self, other);
        if (!isReady)
            return;
        battle.Use(self, intent!, 1, Heading.Of(other.Place - self.Place), other);
        readyAt = battle.Now + (self.Run?.Length ?? 0) + Math.Max(self.Role.AttackWaitTime / Timetable.FramesPerSecond, MinWait) + battle.Dice.NextDouble();
        intent = null;
    }

    /// <returns>False if the monster is close enough and there is no better position. It then stays where it is, even if it overlaps others.</returns>
    bool Approach(Fighter self, Fighter other, float reach, bool isNear)
    {
        if (!self.Has(RoleFlag.Move))
            return true;
        self.BaseSpeed = self.Role.RunSpeed > 0 ? self.Role.RunSpeed / 100f : 2 * Figure.WalkingSpeedOf(self.Role);
        var isOnTheWay = Vector2.Distance(goal, other.Place) <= reach && !IsTaken(self, goal) && (self.Figure.Target != null || route.Count > 0);
        if (isOnTheWay)
            return true;
        var room = Melee.FindPosition(self.Place, other.Place, self.Radius + other.Radius, reach * 0.8f, place => IsTaken(self, place));
        if (isNear && room == null)
            return false;
        if (!GoTo(self, room ?? other.Place) && !GoTo(self, other.Place))
            GiveUp(self);
        return true;
    }

    bool IsTaken(Fighter self, Vector2 place) => battle.Fighters.Any(other => other.Player != null
        ? Melee.Hides(place, self.Radius, other.Place, other.Radius)
        : other != self && other.Figure.Group == self.Figure.Group
            && Melee.Crowds(place, self.Radius, other.Figure.Target is { } next ? new Vector2(next.X, next.Z) : other.Place, other.Radius));

    /// <summary>Chooses a skill at random, using the weights from the tables.</summary>
    Tab_MethodGroup? Choose(Fighter self)
    {
        var able = self.Groups.Select(id => battle.Content.Groups.GetValueOrDefault(id)).OfType<Tab_MethodGroup>()
            .Where(group => group.AIUseSkillProbability > 0 && group.AIUseSkillType == 0 && battle.CanUse(self, group, 1)).ToList();
        var draw = battle.Dice.Next(Math.Max(able.Sum(static group => group.AIUseSkillProbability), 1));
        return able.Find(group => (draw -= group.AIUseSkillProbability) < 0);
    }

    bool GoTo(Fighter self, Vector2 place)
    {
        goal = place;
        if (!battle.Scene.Ground.FindRoute(self.Place, place, route))
            return false;
        if (self.Has(RoleFlag.Move) && route.TryDequeue(out var corner))
            Head(self.Figure, corner);
        return true;
    }

    void Head(Figure figure, Vector2 corner)
    {
        figure.Target = (corner.X, corner.Y);
        battle.Scene.Broadcast(figure, Messages.Move(figure, MoveType.NpcRun, figure.Target.Value));
    }

    void Stand(Fighter self, Fighter other)
    {
        const float sideways = 0.7f;
        route.Clear();
        if (self.Figure.Target != null)
        {
            self.Figure.Target = null;
            battle.Scene.Broadcast(self.Figure, Messages.Move(self.Figure, MoveType.Stop, (self.Figure.X, self.Figure.Z)));
        }
        var way = other.Place - self.Place;
        if (Vector2.Dot(Battle.Ahead(self.Figure.Yaw), way) < sideways * way.Length())
            battle.Face(self, way);
    }
}
