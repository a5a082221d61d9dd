using System.Text.Json;
using GCGame.Table;
using Server.Activities;

namespace Server.World;

/// <summary>What the server knows of the scenes, as written in the world file.</summary>
public sealed record WorldPlan
{
    /// <summary>The scene of a character's first steps.</summary>
    public int Start { get; init; }

    public ScenePlan[] Scenes { get; init; } = [];

    /// <summary>What the fallen leave.</summary>
    public BootyPlan[] Booty { get; init; } = [];

    /// <summary>What they are worth in ingots, by their role.</summary>
    public Dictionary<int, int> Ingots { get; init; } = [];

    /// <summary>What a new hero wears: of these items, those that suit him.</summary>
    public int[] Outfit { get; init; } = [];

    /// <summary>The first letter to each hero.</summary>
    public LetterPlan? Welcome { get; init; }

    /// <summary>Brings what a full bag had no room for. Without it that waits for room.</summary>
    public LetterPlan? LeftBehind { get; init; }

    public static WorldPlan Load(string? file)
    {
        file ??= Path.Combine(AppContext.BaseDirectory, "world.json");
        using var stream = File.OpenRead(file);
        var plan = JsonSerializer.Deserialize<WorldPlan>(stream, JsonSerializerOptions.Web);
        if (plan == null || plan.Scenes.All(scene => scene.Id != plan.Start))
            throw new InvalidDataException($"{file} has no scene {plan?.Start} to start in.");
        return plan;
    }

    /// <summary>With the places and gates that the game has. What its tables lack stays as it is here.</summary>
    internal WorldPlan WithPlaces(GameContent? content) =>
        content == null ? this : this with { Scenes = [.. Scenes.Select(scene => scene.WithPlace(content).WithGates(content.Gates))] };
}

public sealed record ScenePlan
{
    public int Id { get; init; }

    /// <summary>Size and entry come from the game's table of scenes. These are for a scene that it lacks.</summary>
    public int Width { get; init; } = 160;

    public int Depth { get; init; } = 160;

    /// <summary>Where players appear who come for the first time.</summary>
    public float[] Entry { get; init; } = [80, 80];

    public TeleportPlan[] Teleports { get; init; } = [];
    public WandererPlan[] Wanderers { get; init; } = [];
    public CropPlan[] Crops { get; init; } = [];

    /// <summary>None where everybody meets.</summary>
    public DungeonPlan? Dungeon { get; init; }

    /// <summary>The scene from which it takes those who watch a cutscene; 0 for all others.</summary>
    public int StageOf { get; init; }

    /// <summary>The mission that ends with the cutscene here.</summary>
    public int Ends { get; init; }

    /// <summary>Each player has it for himself, and his place outside is kept.</summary>
    public bool IsPrivate => Dungeon != null || StageOf != 0;

    internal ScenePlan WithPlace(GameContent content) =>
        content.Scenes.GetValueOrDefault(Id) is { MapSizeX: > 0 and var width, MapSizeY: > 0 and var depth, InitX: [var x, ..], InitZ: [var z, ..] }
            ? this with { Width = (int)width, Depth = (int)depth, Entry = [x, z] }
            : this;

    internal ScenePlan WithGates(Dictionary<int, Tab_Teleport> gates) =>
        gates.Count == 0 ? this : this with { Teleports = [.. gates.Values.Where(gate => gate.SrcSceneID == Id).Select(TeleportPlan.Of)] };
}

/// <summary>
/// A scene that each player has for himself. His client plays the monsters; the server decides who comes in, when he must leave, and what he wins.
/// </summary>
/// <param name="Level">Who is below it finds the gate closed.</param>
/// <param name="MinSeconds">Seconds in which nobody can win.</param>
/// <param name="MaxSeconds">Seconds after which everybody is led out.</param>
/// <param name="Experience">For the victory, once in each visit.</param>
/// <param name="Things">What he wins besides.</param>
/// <param name="Deed">That the victory counts for, if any.</param>
public sealed record DungeonPlan(int Level, double MinSeconds, double MaxSeconds, int Experience, PrizePlan[] Things, Deed? Deed = null);

/// <param name="Title">Of the letter.</param>
/// <param name="Text">What it says.</param>
/// <param name="Money">In it.</param>
/// <param name="Things">In it, at most five kinds.</param>
public sealed record LetterPlan(string Title, string Text, int Money, PrizePlan[] Things);

public sealed record PrizePlan(int Kind, int Count);

/// <summary>A way out of a scene, by the id of its row in the client's table: where its gate stands, and where it leads.</summary>
public sealed record TeleportPlan(int Id, float AtX, float AtZ, int To, float X, float Z)
{
    internal static TeleportPlan Of(Tab_Teleport row) => new(row.Id, row.SrcPosX, row.SrcPosZ, row.DstSceneID, row.DstPosX, row.DstPosZ);
}

/// <summary>A figure that walks about its home.</summary>
/// <param name="Role">Its row in the client's table, which says what it is called, whose side it takes and how fast it walks.</param>
/// <param name="Heals">Those who ask it.</param>
/// <param name="LeadsTo">The way out of the scene that it takes people, by its id.</param>
public sealed record WandererPlan(int Role, float X, float Z, float Radius, bool Heals = false, int LeadsTo = 0);

/// <summary>Something to gather, by the id of its kind in the client's table: it stands somewhere about its home.</summary>
public sealed record CropPlan(int Kind, float X, float Z, float Radius);

/// <param name="Role">Of the fallen.</param>
/// <param name="Item">Its row in the item table.</param>
/// <param name="Chance">From 0 to 1.</param>
/// <param name="Most">How many there are at most.</param>
public sealed record BootyPlan(int Role, int Item, float Chance, int Most = 1);
