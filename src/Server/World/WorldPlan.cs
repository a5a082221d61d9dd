using System.Text.Json;
using System.Text.Json.Serialization;
using GCGame.Table;
using Server.Activities;

namespace Server.World;

/// <summary>The content of the world file, which defines the scenes.</summary>
public sealed record WorldPlan
{
    /// <summary>The scene where new characters start.</summary>
    public int Start { get; init; }

    public ScenePlan[] Scenes { get; init; } = [];

    /// <summary>The items that monsters drop.</summary>
    public LootPlan[] Loot { get; init; } = [];

    /// <summary>The ingots that players get for killing a monster, keyed by the monster's role.</summary>
    public Dictionary<int, int> Ingots { get; init; } = [];

    /// <summary>The equipment of new characters. Each one gets the items that suit their profession.</summary>
    public int[] Outfit { get; init; } = [];

    /// <summary>The letter that welcomes every new character.</summary>
    public LetterPlan? Welcome { get; init; }

    /// <summary>The letter that delivers items which do not fit in the bag. If null, they are kept until there is space.</summary>
    public LetterPlan? LeftBehind { get; init; }

    /// <summary>Refuses unknown names, because a misspelled one would otherwise be ignored.</summary>
    static readonly JsonSerializerOptions format = new(JsonSerializerDefaults.Web) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };

    public static WorldPlan Load(string? file)
    {
        file ??= Path.Combine(AppContext.BaseDirectory, "world.json");
        using var stream = File.OpenRead(file);
        var plan = JsonSerializer.Deserialize<WorldPlan>(stream, format);
        if (plan == null || plan.Scenes.All(scene => scene.Id != plan.Start))
            throw new InvalidDataException($"{file} does not contain the start scene {plan?.Start}.");
        return plan;
    }

    /// <summary>Returns the plan with sizes, entrances and gates from the game's tables. Values that are missing there stay the same.</summary>
    internal WorldPlan WithPlaces(GameContent? content) =>
        content == null ? this : this with { Scenes = [.. Scenes.Select(scene => scene.WithPlace(content).WithGates(content.Gates))] };
}

public sealed record ScenePlan
{
    public int Id { get; init; }

    /// <summary>The width in metres. Size and entrance are only used for scenes that are missing from the game's table.</summary>
    public int Width { get; init; } = 160;

    public int Depth { get; init; } = 160;

    /// <summary>The x and z coordinates of the entrance.</summary>
    public float[] Entry { get; init; } = [80, 80];

    public TeleportPlan[] Teleports { get; init; } = [];
    public WandererPlan[] Wanderers { get; init; } = [];
    public CropPlan[] Crops { get; init; } = [];

    /// <summary>Null if the scene is not a dungeon.</summary>
    public DungeonPlan? Dungeon { get; init; }

    /// <summary>The scene whose players come here to watch a cutscene, or 0 if there is none.</summary>
    public int StageOf { get; init; }

    /// <summary>The mission that the cutscene in this scene completes.</summary>
    public int Ends { get; init; }

    /// <summary>Whether each player gets a separate copy of the scene. The position in the last shared scene is kept while the player is here.</summary>
    public bool IsPrivate => Dungeon != null || StageOf != 0;

    internal ScenePlan WithPlace(GameContent content) =>
        content.Scenes.GetValueOrDefault(Id) is { MapSizeX: > 0 and var width, MapSizeY: > 0 and var depth, InitX: [var x, ..], InitZ: [var z, ..] }
            ? this with { Width = (int)width, Depth = (int)depth, Entry = [x, z] }
            : this;

    internal ScenePlan WithGates(Dictionary<int, Tab_Teleport> gates) =>
        gates.Count == 0 ? this : this with { Teleports = [.. gates.Values.Where(gate => gate.SrcSceneID == Id).Select(TeleportPlan.Of)] };
}

/// <summary>
/// A dungeon. Each player gets a separate copy. The client controls the monsters. The server decides who can enter, when players have to leave and
/// what they win.
/// </summary>
/// <param name="Level">The minimum level to enter.</param>
/// <param name="MinSeconds">The minimum time before a victory counts, in seconds.</param>
/// <param name="MaxSeconds">The time after which players have to leave, in seconds.</param>
/// <param name="Experience">The experience for the victory, once per visit.</param>
/// <param name="Things">The items for the victory.</param>
/// <param name="Deed">The achievement that the victory counts towards, if any.</param>
public sealed record DungeonPlan(int Level, double MinSeconds, double MaxSeconds, int Experience, PrizePlan[] Things, Deed? Deed = null);

/// <param name="Money">The attached money.</param>
/// <param name="Things">The attached items, at most five kinds.</param>
public sealed record LetterPlan(string Title, string Text, int Money, PrizePlan[] Things);

public sealed record PrizePlan(int Kind, int Count);

/// <summary>A gate with its ID in the client's table, its position and its destination.</summary>
public sealed record TeleportPlan(int Id, float AtX, float AtZ, int To, float X, float Z)
{
    internal static TeleportPlan Of(Tab_Teleport row) => new(row.Id, row.SrcPosX, row.SrcPosZ, row.DstSceneID, row.DstPosX, row.DstPosZ);
}

/// <summary>A figure that moves around its home.</summary>
/// <param name="Role">The row in the client's table, which defines the figure's name, side and speed.</param>
/// <param name="Heals">Whether the figure heals players who ask for it.</param>
/// <param name="LeadsTo">The ID of a gate that the figure can take players through, or 0.</param>
public sealed record WandererPlan(int Role, float X, float Z, float Radius, bool Heals = false, int LeadsTo = 0);

/// <summary>A resource to gather, with its ID in the client's table. It grows at a random place around its home.</summary>
public sealed record CropPlan(int Kind, float X, float Z, float Radius);

/// <param name="Role">The role of the monster.</param>
/// <param name="Item">The row in the item table.</param>
/// <param name="Chance">The probability of a drop, from 0 to 1.</param>
/// <param name="Max">The maximum number of items.</param>
public sealed record LootPlan(int Role, int Item, float Chance, int Max = 1);
