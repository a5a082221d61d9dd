using System.Numerics;
using GCGame.Table;
using Rules;
using Server.Accounts;
using Server.Net;
using Server.World;

namespace Server.Combat;

/// <summary>What a figure needs to take part in fights: attributes, skills, and what it is doing or suffering.</summary>
public sealed partial class Fighter
{
    const int PlayersRage = 3000;

    /// <summary>What each level of a player adds to the first one's attributes.</summary>
    const float GrowthOfLevel = 0.1f;

    /// <summary>Seconds after which a walker would have told again.</summary>
    const float LongestStride = 0.6f;

    /// <summary>Seconds that a report may take to come.</summary>
    const double LongestDelay = 0.15;

    readonly HashSet<int> changed = [];
    Vector2 stride, ahead;
    float strode;
    Drive? lastDrive;
    double carriedUntil = double.NegativeInfinity;

    /// <param name="figure">Whose it is.</param>
    /// <param name="role">What it is by birth.</param>
    /// <param name="body">Its size; none means the usual one.</param>
    /// <param name="groups">The skills of such a body.</param>
    /// <param name="player">Who plays it, if anybody does.</param>
    public Fighter(Figure figure, Tab_RoleAttr role, Tab_RoleModel? body, int[] groups, Player? player)
    {
        (Figure, Role, Groups, Player) = (figure, role, groups, player);
        Radius = body?.Radius ?? 0.5f;
        Thickness = body?.CollisionRadius ?? 1;
        pace = figure.Speed;
        if (player != null)
            this[Atb.Profession] = Professions.OfRole(figure.Role);
        Grow();
        Recover();
    }

    public Figure Figure { get; }
    public Tab_RoleAttr Role { get; }
    public Player? Player { get; }
    public int[] Groups { get; }

    /// <summary>A skill has called it.</summary>
    public bool IsSummoned { get; init; }

    /// <summary>How near others can stand.</summary>
    public float Radius { get; }

    /// <summary>How wide blows find it.</summary>
    public float Thickness { get; }

    public int[] Atbs { get; } = new int[Atb.Count];

    /// <summary>What he has grown to, without his buffs.</summary>
    public int[] Lasting { get; } = new int[Atb.Count];

    /// <summary>The skill that runs.</summary>
    internal StepRun? Run { get; set; }

    /// <summary>What he does that takes its time.</summary>
    internal Cast? Cast { get; set; }

    /// <summary>A dash or a push that carries the figure.</summary>
    internal Drive? Drive { get; set; }

    /// <summary>While he flies from point to point he does nothing else, and nobody strikes him.</summary>
    public Leap? Leap { get; internal set; }

    internal void EndDrive(double now) => (lastDrive, carriedUntil, Drive) = (Drive, now, null);

    /// <summary>Whether somebody who reports such a place is still on a way that has ended here already.</summary>
    internal bool IsCarriedPast(Vector2 place, double now) => Drive != null || now - carriedUntil < LongestDelay && lastDrive!.Passes(place);

    /// <summary>When each timer of skills is free again.</summary>
    public double[] ReadyAt { get; } = new double[16];

    /// <summary>Hits in a row, and when the next one no longer counts among them.</summary>
    public int Combo { get; set; }

    public double ComboUntil { get; set; }

    /// <summary>It can do nothing before this, and nobody strikes it while it lies.</summary>
    public double HelplessUntil { get; set; }

    public double LiesFrom { get; set; }
    public double OffBalanceUntil { get; set; }
    public double FoughtAt { get; set; } = double.NegativeInfinity;

    /// <summary>Whom it fights while a fight lasts, and who strikes it.</summary>
    internal Fighter? Foe { get; set; }

    internal Fighter? Attacker { get; set; }

    /// <summary>Players report their steps only now and then; between two of them they go on.</summary>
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

    /// <summary>Takes the attributes that the role has at the figure's level, with those of its buffs.</summary>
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
        Pace = pace;

        void Set(int atb, int value) =>
            this[atb] = Buffed(atb, Lasting[atb] = Player == null ? value : value + value * Player.ShareFor(atb) / 100 + Player.GearFor(atb));
        int Grown(int value) => (int)(value * growth);
    }

    /// <param name="speed">Of the walk that begins at the place just reported; zero for one who stands there.</param>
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

    /// <summary>Goes on with what somebody had left.</summary>
    public void TakeUp(KeptPoints points)
    {
        this[Atb.Health] = Math.Clamp(points.Health, 1, Atbs[Atb.MaxHealth]);
        this[Atb.Mana] = Math.Clamp(points.Mana, 0, Atbs[Atb.MaxMana]);
        this[Atb.Rage] = Math.Clamp(points.Rage, 0, Atbs[Atb.MaxRage]);
    }

    public KeptPoints Points => new(Atbs[Atb.Health], Atbs[Atb.Mana], Atbs[Atb.Rage]);

    /// <summary>Adds to a value that has its highest one beside it, and ends there.</summary>
    public void Change(int atb, int most, float by) => this[atb] = (int)Math.Clamp(Atbs[atb] + by, 0, Atbs[most]);

    /// <summary>Tells what has changed: the player everything, all others what they can see.</summary>
    internal void TellChanges(Scene scene)
    {
        if (changed.Count == 0)
            return;
        var pairs = changed.ToDictionary(static atb => atb, atb => Atbs[atb]);
        changed.Clear();
        Player?.Send(Messages.Attributes(Figure, pairs, isOwn: true));
        var seen = pairs.Where(static pair => pair.Key is Atb.Level or Atb.Health or Atb.MaxHealth or Atb.Poise or Atb.MaxPoise or Atb.Speed).ToList();
        if (seen.Count > 0)
            scene.Tell(Figure, Messages.Attributes(Figure, seen, isOwn: false), Player);
    }
}
