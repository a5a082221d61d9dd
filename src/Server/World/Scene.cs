using System.Numerics;
using Server.Combat;
using Server.Items;
using Server.Net;

namespace Server.World;

/// <summary>One running scene: who is in it, who sees whom, and the figures that belong to it.</summary>
public sealed class Scene
{
    const double View = 45;

    /// <summary>Who is in view stays so a little farther, or somebody on the edge would come and go.</summary>
    const double Farewell = 50;

    const double LookEvery = 0.2;

    /// <summary>Fights and walks go by short steps of their own, however long the server took for one.</summary>
    const double Slice = 0.04;

    readonly FigureIds ids;
    readonly Random random;
    readonly List<Player> players = [];
    readonly List<Figure> figures = [];
    readonly List<Wanderer> wanderers = [];
    readonly List<Crop> crops = [];
    double untilLook;

    public Scene(ScenePlan plan, FigureIds ids, Random random, GameContent? content = null)
    {
        (Plan, this.ids, this.random) = (plan, ids, random);
        Ground = new Ground(plan, content?.GridOf(plan.Id));
        Battle = content != null ? new Battle(this, content, random) : null;
        foreach (var wanderer in plan.Wanderers)
        {
            if (content?.Roles.GetValueOrDefault(wanderer.Role) is not { } role || Battle!.Settle(wanderer))
                continue;
            var figure = Figure.Of(role, ids.Take(), wanderer.X, wanderer.Z);
            figures.Add(figure);
            wanderers.Add(new Wanderer(wanderer, figure));
        }
        foreach (var crop in plan.Crops)
        {
            if (content?.Crops.TryGetValue(crop.Kind, out var kind) == true)
                crops.Add(new Crop(this, crop, kind, random));
        }
    }

    public ScenePlan Plan { get; }
    public IReadOnlyList<Figure> Figures => figures;

    public Ground Ground { get; }

    /// <summary>None where nobody knows how to fight.</summary>
    public Battle? Battle { get; }

    public bool Contains(float x, float z) => Ground.Contains(x, z);

    /// <summary>Where the fallen get up.</summary>
    public (float X, float Z) FreeEntry() => FreePlace(Plan.Entry[0], Plan.Entry[1]);

    /// <summary>
    /// There, or beside those who already stand there: to their left or right first, since players look north and would hide each other. And beside
    /// what leads away.
    /// </summary>
    public (float X, float Z) FreePlace(float atX, float atZ)
    {
        const int Around = 8, Circles = 4;
        const float Apart = 1.5f;
        Vector2 at = new(atX, atZ), free = at;
        for (var i = 0; i < Around * Circles && (LeadsAway(free) || figures.Exists(f => MathF.Abs(f.X - free.X) < Apart / 2 && MathF.Abs(f.Z - free.Y) < Apart / 2)); i++)
        {
            (var sin, var cos) = MathF.SinCos(i * MathF.Tau / Around);
            free = Ground.Reach(at, at + new Vector2(cos, sin) * (Apart * (1 + i / Around)));
        }
        return (free.X, free.Y);
    }

    /// <summary>Rings of the leap carry off whoever comes within 3 m, and gates do so a little nearer: also those who only arrive there.</summary>
    /// <param name="place">Where he stands.</param>
    /// <param name="slack">How far beside it that may be.</param>
    public bool LeadsAway(Vector2 place, float slack = 0)
    {
        const float Reach = 3.2f;
        return Plan.Teleports.Any(gate => IsNear(gate.AtX, gate.AtZ))
            || Battle?.Content.LeapPoints.Values.Any(point => point.PointSceneID == Plan.Id && IsNear(point.SrcPosX, point.SrcPosZ)) == true;

        bool IsNear(float x, float z) => Vector2.Distance(place, new Vector2(x, z)) < Reach + slack;
    }

    /// <summary>Somebody lives there, and would stand inside whoever waits there.</summary>
    public bool IsHome(Vector2 place, float slack)
    {
        const float Body = 1;
        return wanderers.Exists(wanderer => Vector2.Distance(place, new Vector2(wanderer.Plan.X, wanderer.Plan.Z)) < wanderer.Plan.Radius + Body + slack);
    }

    public void Enter(Player player, Figure figure)
    {
        players.Add(player);
        figures.Add(figure);
        untilLook = 0;
    }

    public void Leave(Player player, Figure figure)
    {
        players.Remove(player);
        if (figure.Fighter is { } fighter)
            Battle!.Leave(fighter);
        Remove(figure, Messages.Destroy(figure));
    }

    internal uint NewId() => ids.Take();
    internal void ReturnId(uint id) => ids.Return(id);

    /// <summary>Those who live here and never fight.</summary>
    internal Wanderer? FindWanderer(uint id) => wanderers.Find(wanderer => wanderer.Figure.Id == id);
    internal Crop? FindCrop(uint id) => crops.Find(crop => crop.Id == id);

    /// <summary>What somebody has come for too late. His game leads him to his own side of it, or right to it where there is no room.</summary>
    /// <param name="figure">Stands there.</param>
    /// <param name="waits">For it to grow again, or for more of it.</param>
    internal Crop? FindMissed(Figure figure, bool waits)
    {
        var far = Rules.Sides.Of(figure.Id, Rules.Sides.AtHand).Length();
        return crops.Find(crop => (waits || crop.Id == 0) && figure.DistanceTo(crop.X, crop.Z) is var away && (away < 0.3 || Math.Abs(away - far) < 0.1));
    }

    /// <summary>It is gone for everybody.</summary>
    internal void Vanish(Crop crop)
    {
        foreach (var player in players)
            player.LoseSight(crop);
    }

    /// <summary>One of the scene's own. Players see it when they next look around.</summary>
    public void Add(Figure figure) => figures.Add(figure);

    /// <param name="figure">Goes.</param>
    /// <param name="farewell">Tells those who see it how.</param>
    public void Remove(Figure figure, ReadOnlySpan<byte> farewell)
    {
        figures.Remove(figure);
        figure.HasLeft = true;
        ids.Return(figure.Id);
        foreach (var other in players)
            other.LoseSight(figure, farewell);
    }

    /// <summary>Everyone who sees the figure.</summary>
    public IEnumerable<Player> Witnesses(Figure about) => players.Where(player => player.Sees(about));

    /// <summary>Tells everyone who sees the figure, except one.</summary>
    public void Tell(Figure about, ReadOnlySpan<byte> record, Player? except = null)
    {
        foreach (var player in players)
        {
            if (player != except && player.Sees(about))
                player.Send(record);
        }
    }

    public void Step(double seconds)
    {
        for (var left = seconds; left > 0; left -= Slice)
            Advance(Math.Min(left, Slice));

        untilLook -= seconds;
        if (untilLook > 0 || players.Count == 0)
            return;
        untilLook = LookEvery;
        for (var i = 0; i < players.Count; i++) // Somebody may have to leave.
            LookAround(players[i]);
    }

    /// <summary>Something about it fails, and must not end the scene for the others. A monster comes back as after its death.</summary>
    internal void LetGo(Figure? figure, Exception why)
    {
        if (figure != null && players.Find(player => player.Figure == figure) is { } player)
        {
            player.LetGo(why);
            return;
        }
        ServerLog.Error($"{figure?.Name ?? "Somebody"} has to leave the scene {Plan.Id}: {why}");
        if (figure is null or { HasLeft: true })
            return;
        wanderers.RemoveAll(wanderer => wanderer.Figure == figure);
        if (figure.Fighter is { } fighter)
            Battle!.Lose(fighter);
        Remove(figure, Messages.Destroy(figure));
    }

    void Advance(double seconds)
    {
        foreach (var figure in figures)
            figure.Walk(seconds);
        foreach (var wanderer in wanderers)
        {
            if (wanderer.Step(seconds, random))
                Tell(wanderer.Figure, Messages.Move(wanderer.Figure, MoveType.NpcRun, wanderer.Figure.Target!.Value));
        }
        foreach (var crop in crops)
            crop.Step(seconds);
        Battle?.Step((float)seconds);
    }

    void LookAround(Player player)
    {
        var eye = player.Figure!;
        Look(player, eye, eye); // First of all: the client hangs its world on its own figure.
        for (var i = 0; i < figures.Count && !eye.HasLeft; i++)
            Look(player, eye, figures[i]);
        if (eye.HasLeft)
            return;
        foreach (var wanderer in wanderers)
        {
            if (wanderer.Notice(eye))
                Tell(wanderer.Figure, Messages.Move(wanderer.Figure, MoveType.Stop, (wanderer.Figure.X, wanderer.Figure.Z)));
        }
        foreach (var crop in crops)
        {
            var distance = eye.DistanceTo(crop.X, crop.Z);
            if (crop.Id != 0 && distance <= View)
                player.See(crop);
            else if (distance > Farewell)
                player.LoseSight(crop);
        }
    }

    void Look(Player player, Figure eye, Figure figure)
    {
        var distance = eye.DistanceTo(figure.X, figure.Z);
        try
        {
            if (distance <= View)
                player.See(figure);
            else if (distance > Farewell)
                player.LoseSight(figure);
        }
        catch (Exception e)
        {
            LetGo(figure, e); // It can't be shown to anybody.
        }
    }
}

/// <summary>Numbers for figures, below the range that clients use for their own.</summary>
public sealed class FigureIds
{
    readonly Queue<uint> returned = new();
    uint next = 1;

    /// <summary>A number rests for a while after use, since clients may still show the body of its last owner.</summary>
    public uint Take() => returned.Count > 1000 ? returned.Dequeue() : next++;

    public void Return(uint id) => returned.Enqueue(id);
}
