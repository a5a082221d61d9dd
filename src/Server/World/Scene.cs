using System.Numerics;
using Server.Combat;
using Server.Items;
using Server.Net;

namespace Server.World;

/// <summary>A running scene with its figures and players. It also controls which figures each player can see.</summary>
public sealed class Scene
{
    const double View = 45;

    /// <summary>The distance at which visible figures disappear. It is larger than <see cref="View"/> so that figures at the edge do not flicker.</summary>
    const double Farewell = 50;

    const double LookEvery = 0.2;

    /// <summary>The maximum time step for fights and movement, in seconds. Longer steps of the server are split.</summary>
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

    /// <summary>Null if the game's tables are missing.</summary>
    public Battle? Battle { get; }

    public bool Contains(float x, float z) => Ground.Contains(x, z);

    /// <summary>Returns a free place at the entrance, where players can revive.</summary>
    public (float X, float Z) FreeEntry() => FreePlace(Plan.Entry[0], Plan.Entry[1]);

    /// <summary>
    /// Returns the given place or a free one next to it. Places to the left and right are preferred, because the camera faces north and players would
    /// hide each other. Places that trigger a gate or a leap are avoided.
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

    /// <summary>
    /// Whether a player at this place would trigger a gate or a leap. Leaps start within 3 m and gates within slightly less, even if the player has
    /// only just arrived there.
    /// </summary>
    /// <param name="slack">An additional distance, in metres.</param>
    public bool LeadsAway(Vector2 place, float slack = 0)
    {
        const float Reach = 3.2f;
        return Plan.Teleports.Any(gate => IsNear(gate.AtX, gate.AtZ))
            || Battle?.Content.LeapPoints.Values.Any(point => point.PointSceneID == Plan.Id && IsNear(point.SrcPosX, point.SrcPosZ)) == true;

        bool IsNear(float x, float z) => Vector2.Distance(place, new Vector2(x, z)) < Reach + slack;
    }

    /// <summary>Whether the place is in the area where a villager stands or walks around.</summary>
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

    /// <summary>Returns the villager with this ID, or null if there is none. Villagers never fight.</summary>
    internal Wanderer? FindWanderer(uint id) => wanderers.Find(wanderer => wanderer.Figure.Id == id);
    internal Crop? FindCrop(uint id) => crops.Find(crop => crop.Id == id);

    /// <summary>
    /// Returns a resource that somebody else gathered before the player arrived. The client leads players to a fixed place beside a resource, or to
    /// the resource itself if there is no space, so their position shows which one they came for.
    /// </summary>
    /// <param name="waits">Whether to include resources that have grown back.</param>
    internal Crop? FindMissed(Figure figure, bool waits)
    {
        var far = Rules.Sides.Of(figure.Id, Rules.Sides.AtHand).Length();
        return crops.Find(crop => (waits || crop.Id == 0) && figure.DistanceTo(crop.X, crop.Z) is var away && (away < 0.3 || Math.Abs(away - far) < 0.1));
    }

    /// <summary>Removes a gathered resource for all players.</summary>
    internal void Vanish(Crop crop)
    {
        foreach (var player in players)
            player.LoseSight(crop);
    }

    /// <summary>Adds one of the scene's own figures. Players see it at the next check of what is in view.</summary>
    public void Add(Figure figure) => figures.Add(figure);

    /// <param name="farewell">The message for players who see the figure, which says how it disappears.</param>
    public void Remove(Figure figure, ReadOnlySpan<byte> farewell)
    {
        figures.Remove(figure);
        figure.HasLeft = true;
        ids.Return(figure.Id);
        foreach (var other in players)
            other.LoseSight(figure, farewell);
    }

    /// <summary>Returns all players who see the figure.</summary>
    public IEnumerable<Player> Witnesses(Figure about) => players.Where(player => player.Sees(about));

    /// <summary>Sends a record to all players who see the figure, except one.</summary>
    public void Broadcast(Figure about, ReadOnlySpan<byte> record, Player? except = null)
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
        for (var i = 0; i < players.Count; i++) // An error can remove players from the list.
            LookAround(players[i]);
    }

    /// <summary>Removes a figure that caused an exception so that the scene continues for everyone else. Monsters respawn as usual.</summary>
    internal void LetGo(Figure? figure, Exception why)
    {
        if (figure != null && players.Find(player => player.Figure == figure) is { } player)
        {
            player.LetGo(why);
            return;
        }
        ServerLog.Error($"{figure?.Name ?? "A figure"} was removed from scene {Plan.Id} because of an error: {why}");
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
                Broadcast(wanderer.Figure, Messages.Move(wanderer.Figure, MoveType.NpcRun, wanderer.Figure.Target!.Value));
        }
        foreach (var crop in crops)
            crop.Step(seconds);
        Battle?.Step((float)seconds);
    }

    void LookAround(Player player)
    {
        var eye = player.Figure!;
        Look(player, eye, eye); // This has to come first, because the client needs its own figure before all others.
        for (var i = 0; i < figures.Count && !eye.HasLeft; i++)
            Look(player, eye, figures[i]);
        if (eye.HasLeft)
            return;
        foreach (var wanderer in wanderers)
        {
            if (wanderer.Notice(eye))
                Broadcast(wanderer.Figure, Messages.Move(wanderer.Figure, MoveType.Stop, (wanderer.Figure.X, wanderer.Figure.Z)));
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
            LetGo(figure, e); // The figure cannot be shown to anybody, so remove it.
        }
    }
}

/// <summary>Assigns IDs to figures, below the range that clients use for their own.</summary>
public sealed class FigureIds
{
    readonly Queue<uint> returned = new();
    uint next = 1;

    /// <summary>Returns a free ID. Used ones are only assigned again after a while, because clients may still show the body of the last owner.</summary>
    public uint Take() => returned.Count > 1000 ? returned.Dequeue() : next++;

    public void Return(uint id) => returned.Enqueue(id);
}
