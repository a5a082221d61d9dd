using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Net;
using Server.World;

namespace Server.Combat;

/// <summary>Lives about its home, goes for players who come near, and begins anew some time after its death.</summary>
/// <param name="battle">Its world.</param>
/// <param name="plan">What it is, and where it lives.</param>
/// <param name="caller">Whose skill has called it. Such a one doesn't return, and leaves when there is nothing to fight.</param>
/// <param name="isGuest">Lives here no longer than once.</param>
sealed class Monster(Battle battle, WandererPlan plan, Fighter? caller = null, bool isGuest = false)
{
    const float Notices = 10, Strays = 25, Shifted = 1, DefaultReach = 2;
    const double Returns = 20, ThinksEvery = 0.2, LeastWait = 1;

    readonly Queue<Vector2> route = new();
    readonly HashSet<Player> hunters = [];
    Fighter? foe;
    Tab_MethodGroup? intent;
    Vector2 goal;
    double rest, untilThought, readyAt;
    double idleFrom = battle.Now;
    bool goesHome;

    /// <summary>None while it is dead.</summary>
    public Fighter? Fighter { get; private set; }

    public Fighter? Caller => caller;
    public bool IsGuest => isGuest;
    public bool IsIdle => foe == null && battle.Now - idleFrom > Returns;

    Vector2 Home => new(plan.X, plan.Z);

    public void Step(double seconds)
    {
        if (Fighter == null)
        {
            if ((rest -= seconds) <= 0)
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
        var figure = new Figure
        {
            Id = battle.Scene.NewId(), Role = plan.Role, Name = plan.Name, Group = plan.Group, Level = Math.Max((int)role.Level, 1),
            X = plan.X, Z = plan.Z, Speed = plan.Speed
        };
        Fighter = figure.Fighter = battle.Enter(figure, 0, null, isSummoned: caller != null);
        battle.Scene.Add(figure);
        (foe, intent, goesHome, rest) = (null, null, false, 1);
        hunters.Clear();
        route.Clear();
    }

    /// <returns>The players who had a part in it.</returns>
    public IEnumerable<Player> Die()
    {
        (Fighter, rest) = (null, Returns);
        return hunters;
    }

    /// <summary>Whoever strikes it becomes its foe, unless it has one.</summary>
    public void TurnOn(Fighter striker)
    {
        if (striker.Player is { } player)
            hunters.Add(player);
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
            self.Pace = plan.Speed;
        }
        foe ??= Nearest(self);
        if (foe == null)
            Roam(self);
        else if (Vector2.Distance(self.Place, Home) > Strays || !CanFight(self, foe) && (foe = NextHunter(self)) == null)
            GiveUp(self);
        else
            Fight(self, foe);
    }

    bool CanFight(Fighter self, Fighter other) => battle.Fighters.Contains(other) && battle.AreEnemies(self, other);

    /// <summary>Its foe has fallen, and others go on.</summary>
    Fighter? NextHunter(Fighter self) => hunters.Select(static player => player.Figure?.Fighter).OfType<Fighter>().Where(other => CanFight(self, other))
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
        if (Vector2.Distance(self.Place, other.Place) > reach)
        {
            if (!self.Has(RoleFlag.Move))
                return;
            self.Pace = self.Role.RunSpeed > 0 ? self.Role.RunSpeed / 100f : 2 * plan.Speed;
            var isOnTheWay = Vector2.Distance(goal, other.Place) <= Shifted && (self.Figure.Target != null || route.Count > 0);
            if (!isOnTheWay && !GoTo(self, other.Place))
                GiveUp(self);
            return;
        }
        Stand(self);
        if (intent == null || battle.Now < readyAt)
            return;
        battle.Use(self, intent, 1, Heading.Of(other.Place - self.Place), other);
        readyAt = battle.Now + (self.Run?.Length ?? 0) + Math.Max(self.Role.AttackWaitTime / Timetable.FramesPerSecond, LeastWait) + battle.Dice.NextDouble();
        intent = null;
    }

    /// <summary>By the weights that the tables give to its skills.</summary>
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
        battle.Scene.Tell(figure, Messages.Move(figure, MoveType.NpcRun, figure.Target.Value));
    }

    void Stand(Fighter self)
    {
        route.Clear();
        if (self.Figure.Target == null)
            return;
        self.Figure.Target = null;
        battle.Scene.Tell(self.Figure, Messages.Move(self.Figure, MoveType.Stop, (self.Figure.X, self.Figure.Z)));
    }
}
