using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Net;
using Server.World;

namespace Server.Combat;

/// <summary>The combat state of a figure, including its attributes, its skills and its current action.</summary>
public sealed partial class Fighter
{
    const int PlayersRage = 3000;

    /// <summary>The fraction of their level 1 attributes that players gain with each further level.</summary>
    const float GrowthOfLevel = 0.1f;

    /// <summary>
    /// How long to extrapolate the movement of a walking player without a new report, in seconds. Clients report their position more often than this
    /// while walking.
    /// </summary>
    const float LongestStride = 0.6f;

    /// <summary>The longest delay to expect for a movement report, in seconds.</summary>
    const double LongestDelay = 0.15;

    readonly HashSet<int> changed = [];
    Vector2 stride, ahead;
    float strode;
    Drive? lastDrive;
    double carriedUntil = double.NegativeInfinity;

    /// <param name="role">The row with its basic attributes.</param>
    /// <param name="body">Its size, or null for the default size.</param>
    /// <param name="groups">The skills that this body can use.</param>
    /// <param name="player">The player, or null for the server's own figures.</param>
    public Fighter(Figure figure, Tab_RoleAttr role, Tab_RoleModel? body, int[] groups, Player? player)
    {
        (Figure, Role, Groups, Player) = (figure, role, groups, player);
        Radius = body?.Radius ?? 0.5f;
        Thickness = body?.CollisionRadius ?? 1;
        baseSpeed = figure.Speed;
        if (player != null)
            this[Atb.Profession] = Professions.OfRole(figure.Role);
        Grow();
        Recover();
    }

    public Figure Figure { get; }
    public Tab_RoleAttr Role { get; }
    public Player? Player { get; }
    public int[] Groups { get; }

    /// <summary>Whether this fighter was summoned by a skill.</summary>
    public bool IsSummoned { get; init; }

    /// <summary>The radius that others cannot enter, in metres.</summary>
    public float Radius { get; }

    /// <summary>The radius used to check whether the fighter is hit, in metres.</summary>
    public float Thickness { get; }

    public int[] Atbs { get; } = new int[Atb.Count];

    /// <summary>The attributes excluding buffs.</summary>
    public int[] Lasting { get; } = new int[Atb.Count];

    /// <summary>The skill in progress.</summary>
    internal StepRun? Run { get; set; }

    /// <summary>The action in progress that is shown with a progress bar.</summary>
    internal Cast? Cast { get; set; }

    /// <summary>The dash or push in progress.</summary>
    internal Drive? Drive { get; set; }

    /// <summary>The leap in progress. Until it ends, the fighter can do nothing else and cannot be hit.</summary>
    public Leap? Leap { get; internal set; }

    internal void EndDrive(double now) => (lastDrive, carriedUntil, Drive) = (Drive, now, null);

    /// <summary>
    /// Whether a reported position is out of date because of a dash or a push. The client may still report positions on the path after the movement
    /// has ended on the server.
    /// </summary>
    internal bool IsCarriedPast(Vector2 place, double now) => Drive != null || now - carriedUntil < LongestDelay && lastDrive!.Passes(place);

    /// <summary>When each cooldown timer ends. Several skills can share a timer.</summary>
    public double[] ReadyAt { get; } = new double[16];

    /// <summary>The number of hits in a row.</summary>
    public int Combo { get; set; }

    public double ComboUntil { get; set; }

    /// <summary>The fighter can do nothing until this time.</summary>
    public double HelplessUntil { get; set; }

    public double LiesFrom { get; set; }
    public double OffBalanceUntil { get; set; }
    public double FoughtAt { get; set; } = double.NegativeInfinity;

    /// <summary>The opponent in the current fight.</summary>
    internal Fighter? Foe { get; set; }

    internal Fighter? Attacker { get; set; }

    /// <summary>The current position. Players only report theirs from time to time, so it is estimated between two reports.</summary>
    public Vector2 Place => new Vector2(Figure.X, Figure.Z) + ahead;

    public Stand Stand => Stand.Upright(new Vector3(Place.X, 0, Place.Y), Figure.Yaw);

    public bool IsDead => Atbs[Atb.Health] <= 0;

    public int this[int atb]
    {
        get => Atbs[atb];
        set
        {
            if (Atbs[atb] == value)
                return;
            Atbs[atb] = value;
            changed.Add(atb);
        }
    }

    public bool IsHelpless(double now) => now < HelplessUntil || !Has(RoleFlag.Move) && !Has(RoleFlag.UseSkills);
    public bool Lies(double now) => now >= LiesFrom && now < HelplessUntil;

    /// <summary>Recalculates the attributes from the role, the level, the equipment and the buffs.</summary>
    public void Grow()
    {
        var growth = Player != null ? 1 + GrowthOfLevel * (Figure.Level - 1) : 1;
        this[Atb.Level] = Figure.Level;
        Set(Atb.MaxHealth, Math.Max(Grown(Role.HP), 1));
        Set(Atb.MaxMana, Grown(Role.MP));
        Set(Atb.MaxRage, Player != null ? PlayersRage : Role.Dander);
        Set(Atb.MaxPoise, Role.PZ);
        Set(Atb.Attack, Grown(Role.AttackMin));
        Set(Atb.Magic, Grown(Role.MagicMin));
        Set(Atb.Defence, Grown(Role.Define));
        Set(Atb.MagicDefence, Grown(Role.MagicDefine));
        Set(Atb.Critical, Role.Crihit);
        Set(Atb.Toughness, Role.Toughness);
        Set(Atb.CriticalDamage, Role.CrihitAddDamageCent);
        Set(Atb.LessCriticalDamage, Role.CrihitDecrateDamageCent);
        Set(Atb.IgnoredDefence, Role.IgnoreDP);
        Set(Atb.IgnoredMagicDefence, Role.IgnoreFMDP);
        Set(Atb.LessDamageShare, Role.APDamageDecrateCent);
        Set(Atb.LessMagicDamageShare, Role.FMAPDamageDecrateCent);
        BaseSpeed = baseSpeed;

        void Set(int atb, int value) =>
            this[atb] = Buffed(atb, Lasting[atb] = Player == null ? value : value + value * Player.ShareFor(atb) / 100 + Player.GearFor(atb));
        int Grown(int value) => (int)(value * growth);
    }

    /// <param name="speed">The speed from the last reported position onwards, or zero if the fighter has stopped.</param>
    public void Walk(Vector2 speed) => (stride, ahead, strode) = (speed, Vector2.Zero, 0);

    internal void Step(float seconds, Ground ground)
    {
        if (stride == Vector2.Zero || strode >= LongestStride)
            return;
        strode += seconds;
        var reported = new Vector2(Figure.X, Figure.Z);
        ahead = ground.Reach(reported, reported + stride * strode) - reported;
    }

    public void Recover()
    {
        this[Atb.Health] = Atbs[Atb.MaxHealth];
        this[Atb.Mana] = Atbs[Atb.MaxMana];
    }

    /// <summary>Restores the values from an earlier scene.</summary>
    public void TakeUp(KeptPoints points)
    {
        this[Atb.Health] = Math.Clamp(points.Health, 1, Atbs[Atb.MaxHealth]);
        this[Atb.Mana] = Math.Clamp(points.Mana, 0, Atbs[Atb.MaxMana]);
        this[Atb.Rage] = Math.Clamp(points.Rage, 0, Atbs[Atb.MaxRage]);
    }

    public KeptPoints Points => new(Atbs[Atb.Health], Atbs[Atb.Mana], Atbs[Atb.Rage]);

    /// <summary>
    /// Adds to an attribute such as health, keeping it between 0 and its maximum. <paramref name="most"/> is the attribute that holds the maximum.
    /// </summary>
    public void Change(int atb, int most, float by) => this[atb] = (int)Math.Clamp(Atbs[atb] + by, 0, Atbs[most]);

    /// <summary>Sends all changed attributes to the player, and the visible ones to everyone else in view.</summary>
    internal void SendChanges(Scene scene)
    {
        if (changed.Count == 0)
            return;
        var pairs = changed.ToDictionary(static atb => atb, atb => Atbs[atb]);
        changed.Clear();
        Player?.Send(Messages.Attributes(Figure, pairs, isOwn: true));
        var seen = pairs.Where(static pair => pair.Key is Atb.Level or Atb.Health or Atb.MaxHealth or Atb.Poise or Atb.MaxPoise or Atb.Speed).ToList();
        if (seen.Count > 0)
            scene.Broadcast(Figure, Messages.Attributes(Figure, seen, isOwn: false), Player);
    }
}
