using System.Buffers.Binary;
using System.Globalization;
using System.IO.Compression;
using GCGame.Table;
using Pathfinding;
using Server.Combat;
using Server.Items;
using Server.Story;

namespace Server.World;

/// <summary>
/// The game's design tables and the walkable areas of its scenes. They come from the same files as in the client, but are read into an instance of
/// their own, because the game may run in the same process.
/// </summary>
/// <param name="open">Returns the content of a table or map by its file name, or null if the file does not exist.</param>
public sealed class GameContent(Func<string, byte[]?> open)
{
    public Dictionary<int, Tab_PlayerSkill> Skills { get; } = Read<Tab_PlayerSkill>(open);
    public Dictionary<int, Tab_PlayerLearnSkill> SkillsOfProfession { get; } = Read<Tab_PlayerLearnSkill>(open);

    /// <summary>The costs of learning and upgrading skills, keyed by the new skill level.</summary>
    public Dictionary<int, Tab_PlayerSkillCost> SkillCosts { get; } = Read<Tab_PlayerSkillCost>(open);

    public Dictionary<int, Tab_MethodGroup> Groups { get; } = Read<Tab_MethodGroup>(open);
    public Dictionary<int, Tab_MethodMain> Steps { get; } = Read<Tab_MethodMain>(open);
    public Dictionary<int, Trigger> Triggers { get; } = Read<Tab_MethodTrigger>(open).ToDictionary(static row => row.Key, static row => new Trigger(row.Value));
    public Dictionary<int, Tab_MethodUnit> Units { get; } = Read<Tab_MethodUnit>(open);
    public Dictionary<int, Tab_Combohit> Combos { get; } = Read<Tab_Combohit>(open);
    public Dictionary<int, Tab_RoleAttr> Roles { get; } = Read<Tab_RoleAttr>(open);
    public Dictionary<int, Tab_RoleModel> Bodies { get; } = Read<Tab_RoleModel>(open);
    public Dictionary<int, Tab_RoleMethodGroup> GroupsOfBody { get; } = Read<Tab_RoleMethodGroup>(open);

    /// <summary>The experience required at each level to reach the next one. The last key is the highest level.</summary>
    public Dictionary<int, long> Experience { get; } =
        Read<Tab_WLPLevelup>(open).ToDictionary(static row => row.Key, static row => long.Parse(row.Value.ExpNeed, CultureInfo.InvariantCulture));

    public Dictionary<int, BuffKind> Buffs { get; } = ReadBuffs(open);
    public Dictionary<int, Tab_CastType> Casts { get; } = Read<Tab_CastType>(open);
    public Dictionary<int, Tab_ItemBase> Items { get; } = Read<Tab_ItemBase>(open);
    public Dictionary<int, Tab_CollectAttr> Crops { get; } = Read<Tab_CollectAttr>(open);

    /// <summary>The effects of potions, keyed by the character's level.</summary>
    public Dictionary<int, Tab_Drugs> Drinks { get; } = Read<Tab_Drugs>(open);

    public Dictionary<int, Tab_ItemShop> Shop { get; } = Read<Tab_ItemShop>(open);

    /// <summary>The levels of enhancement.</summary>
    public Dictionary<int, Tab_ItemReinfoce> Strengths { get; } = Read<Tab_ItemReinfoce>(open);

    public Dictionary<int, Tab_ItemRefine> Finenesses { get; } = Read<Tab_ItemRefine>(open);

    /// <summary>Groups of professions that can use the same items.</summary>
    public Dictionary<int, string[]> Callings { get; } =
        Read<Tab_PlayerCombination>(open).ToDictionary(static row => row.Key, static row => row.Value.Combination.Split('*'));

    public Dictionary<int, Recipe> Recipes { get; } = Read<Tab_ItemCombine>(open).ToDictionary(static row => row.Key, static row => new Recipe(row.Value));

    /// <summary>The partners, keyed by the item that summons them.</summary>
    public Dictionary<int, Tab_HuoBanZong> Partners { get; } = By(static row => row.ItemId, Read<Tab_HuoBanZong>(open).Values);

    /// <summary>How much each point of an attribute adds to the combat power of an item.</summary>
    public Dictionary<int, float> Worth { get; } = ReadWorth(open, static row => row.IsEquipCount == 1);

    /// <summary>How much each point of an attribute adds to the combat power of a character.</summary>
    public Dictionary<int, float> WorthOfHeroes { get; } = ReadWorth(open, static row => row.IsRoleCount == 1);

    public Dictionary<int, Tab_WLPAchievement> Achievements { get; } = Read<Tab_WLPAchievement>(open);

    /// <summary>The achievement ranks, starting at 1.</summary>
    public Dictionary<int, Tab_WLPTitle> Ranks { get; } = Read<Tab_WLPTitle>(open);

    public Dictionary<int, Tab_HeadTitle> HeadTitles { get; } = Read<Tab_HeadTitle>(open);

    /// <summary>The rewards for daily logins, keyed by month.</summary>
    public Dictionary<int, Tab_WelfareSign> DayRewards { get; } = Read<Tab_WelfareSign>(open);

    public Dictionary<int, Tab_WelfareTime> TimeRewards { get; } = Read<Tab_WelfareTime>(open);
    public Dictionary<int, Tab_WelfareLevel> LevelRewards { get; } = Read<Tab_WelfareLevel>(open);
    public Dictionary<int, Tab_WorldBoss> WorldBosses { get; } = Read<Tab_WorldBoss>(open);
    public Dictionary<int, Tab_ActiveValue> Activities { get; } = Read<Tab_ActiveValue>(open);
    public Dictionary<int, Tab_SceneInfo> Scenes { get; } = Read<Tab_SceneInfo>(open);

    /// <summary>The mount at each stage of its growth.</summary>
    public Dictionary<int, Tab_MountDevelop> Mounts { get; } = Read<Tab_MountDevelop>(open);

    /// <summary>The gates of all scenes.</summary>
    public Dictionary<int, Tab_Teleport> Gates { get; } = Read<Tab_Teleport>(open);

    public Dictionary<int, Tab_QingGongPoint> LeapPoints { get; } = Read<Tab_QingGongPoint>(open);
    internal MissionPlans Missions { get; } = ReadMissions(open);

    public Dictionary<int, Tab_CardMain> Cards { get; } = Read<Tab_CardMain>(open);
    public Dictionary<int, Tab_CardLevel> CardLevels { get; } = Read<Tab_CardLevel>(open);
    public Dictionary<int, Tab_CardAttr> CardAttributes { get; } = Read<Tab_CardAttr>(open);

    /// <summary>Sets of cards that give a bonus when they are active together.</summary>
    public Dictionary<int, Tab_CardYoke> CardSets { get; } = Read<Tab_CardYoke>(open);

    static Dictionary<int, BuffKind> ReadBuffs(Func<string, byte[]?> open)
    {
        var values = Read<Tab_BuffValue>(open);
        return Read<Tab_BuffTable>(open).ToDictionary(static row => row.Key, row => new BuffKind(row.Value, values));
    }

    static Dictionary<int, float> ReadWorth(Func<string, byte[]?> open, Func<Tab_CombatStrength, bool> counts) =>
        By(static row => row.AtbId, Read<Tab_CombatStrength>(open).Values.Where(counts)).ToDictionary(static row => row.Key, static row => row.Value.ConverRatio);

    static MissionPlans ReadMissions(Func<string, byte[]?> open)
    {
        var texts = Read<Tab_MissionDictionary>(open);
        return new MissionPlans(Read<Tab_MissionBaseNew>(open).Values.Where(row => texts.ContainsKey(row.Id)).Select(row => new MissionPlan(row, texts[row.Id])));
    }

    static Dictionary<int, TRow> Read<TRow>(Func<string, byte[]?> open) where TRow : class, ITableRow<TRow>
    {
        var name = TRow.Table + ".bin.bytes";
        return open(name) is { } bytes ? By(static row => row.Key ?? 0, new TableFile(name, bytes).Rows<TRow>()) : [];
    }

    /// <summary>If several rows have the same key, the first one is used.</summary>
    static Dictionary<int, TRow> By<TRow>(Func<TRow, int> keyOf, IEnumerable<TRow> rows)
    {
        var byKey = new Dictionary<int, TRow>();
        foreach (var row in rows)
            byKey.TryAdd(keyOf(row), row);
        return byKey;
    }

    /// <summary>Reads the packed content. Returns null if that fails, and the server then runs without fights and items.</summary>
    public static GameContent? Load(string? folder)
    {
        folder ??= DefaultFolder();
        try
        {
            using var tables = ZipFile.OpenRead(Path.Combine(folder, "Server", "tables.zip"));
            var files = tables.Entries.ToDictionary(static entry => entry.Name, Bytes);
            return new GameContent(name => files.GetValueOrDefault(name) ?? MapIn(folder, name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or IndexOutOfRangeException)
        {
            ServerLog.Info($"Cannot read the game's content in {folder}, so the server runs without fights and items: {e.Message}");
            return null;
        }
    }

    /// <summary>Returns the folder next to a published program, or the output folder of the content builder in a source tree.</summary>
    static string DefaultFolder()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null && !Directory.Exists(beside); at = at.Parent)
        {
            if (at.EnumerateFiles("*.slnx").Any())
                return Path.Combine(at.FullName, ".cache", "content");
        }
        return beside;
    }

    static byte[] Bytes(ZipArchiveEntry entry)
    {
        using var content = entry.Open();
        var bytes = new byte[entry.Length];
        content.ReadExactly(bytes);
        return bytes;
    }

    static byte[]? MapIn(string folder, string name)
    {
        var file = Path.Combine(folder, "Server", Path.GetFileName(name));
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    /// <summary>Returns the walkable area of a scene, or null if it is unknown or damaged.</summary>
    public WalkGrid? GridOf(int scene)
    {
        const int width = 12, depth = 14, header = 40, cellSize = 20, marks = 16, taken = 1;
        if (!Scenes.TryGetValue(scene, out var info) || open(info.FileName + ".scn.txt") is not { Length: >= header } map)
            return null;
        int across = BinaryPrimitives.ReadUInt16LittleEndian(map.AsSpan(width)), along = BinaryPrimitives.ReadUInt16LittleEndian(map.AsSpan(depth));
        if (across is < 1 or > WalkGrid.MaxSide || along is < 1 or > WalkGrid.MaxSide || map.Length < header + across * along * cellSize)
        {
            ServerLog.Error($"The map of {info.FileName} is damaged, so players can walk through its walls.");
            return null;
        }
        var cells = new byte[across * along];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = (map[header + i * cellSize + marks] & taken) == 0 ? (byte)1 : (byte)0;
        return new WalkGrid(across, along, cells);
    }
}
