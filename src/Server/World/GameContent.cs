using System.Buffers.Binary;
using System.Globalization;
using System.IO.Compression;
using GCGame.Table;
using Google.FlatBuffers;
using Pathfinding;
using Server.Combat;
using Server.Items;
using Server.Story;

namespace Server.World;

/// <summary>
/// What the server knows of the game's content: the design tables that decide fights, and where one can walk. The files are the client's
/// own, read into an instance: the game in the same process has its tables for itself.
/// </summary>
public sealed class GameContent
{
    readonly Func<string, byte[]?> open;

    /// <param name="open">The bytes of a table or map by its file name; null without such a file.</param>
    public GameContent(Func<string, byte[]?> open)
    {
        this.open = open;
        Skills = Read("PlayerSkill", static file => Tabs_PlayerSkill.GetRootAsTabs_PlayerSkill(file).Data, static row => row.SkillId);
        SkillsOfProfession = Read("PlayerLearnSkill", static file => Tabs_PlayerLearnSkill.GetRootAsTabs_PlayerLearnSkill(file).Data, static row => row.SkillId);
        SkillCosts = Read("PlayerSkillCost", static file => Tabs_PlayerSkillCost.GetRootAsTabs_PlayerSkillCost(file).Data, static row => row.SkillLevel);
        Groups = Read("MethodGroup", static file => Tabs_MethodGroup.GetRootAsTabs_MethodGroup(file).Data, static row => row.GroupId);
        Steps = Read("MethodMain", static file => Tabs_MethodMain.GetRootAsTabs_MethodMain(file).Data, static row => row.MethodId);
        Triggers = Read("MethodTrigger", static file => Tabs_MethodTrigger.GetRootAsTabs_MethodTrigger(file).Data, static row => row.TriggerId)
            .ToDictionary(static row => row.Key, static row => new Trigger(row.Value));
        Units = Read("MethodUnit", static file => Tabs_MethodUnit.GetRootAsTabs_MethodUnit(file).Data, static row => row.MethodUnitID);
        Combos = Read("Combohit", static file => Tabs_Combohit.GetRootAsTabs_Combohit(file).Data, static row => row.Id);
        Roles = Read("RoleAttr", static file => Tabs_RoleAttr.GetRootAsTabs_RoleAttr(file).Data, static row => row.Id);
        Bodies = Read("RoleModel", static file => Tabs_RoleModel.GetRootAsTabs_RoleModel(file).Data, static row => row.Id);
        GroupsOfBody = Read("RoleMethodGroup", static file => Tabs_RoleMethodGroup.GetRootAsTabs_RoleMethodGroup(file).Data, static row => row.RoleID);
        Experience = Read("WLPLevelup", static file => Tabs_WLPLevelup.GetRootAsTabs_WLPLevelup(file).Data, static row => row.Id)
            .ToDictionary(static row => row.Key, static row => long.Parse(row.Value.ExpNeed, CultureInfo.InvariantCulture));
        var values = Read("BuffValue", static file => Tabs_BuffValue.GetRootAsTabs_BuffValue(file).Data, static row => row.Id);
        Buffs = Read("BuffTable", static file => Tabs_BuffTable.GetRootAsTabs_BuffTable(file).Data, static row => row.Id)
            .ToDictionary(static row => row.Key, row => new BuffKind(row.Value, values));
        Casts = Read("CastType", static file => Tabs_CastType.GetRootAsTabs_CastType(file).Data, static row => row.CastTypeID);
        Items = Read("ItemBase", static file => Tabs_ItemBase.GetRootAsTabs_ItemBase(file).Data, static row => row.Id);
        Growths = Read("CollectAttr", static file => Tabs_CollectAttr.GetRootAsTabs_CollectAttr(file).Data, static row => row.Id);
        Drinks = Read("Drugs", static file => Tabs_Drugs.GetRootAsTabs_Drugs(file).Data, static row => row.Id);
        Shop = Read("ItemShop", static file => Tabs_ItemShop.GetRootAsTabs_ItemShop(file).Data, static row => row.Id);
        Strengths = Read("ItemReinfoce", static file => Tabs_ItemReinfoce.GetRootAsTabs_ItemReinfoce(file).Data, static row => row.Id);
        Finenesses = Read("ItemRefine", static file => Tabs_ItemRefine.GetRootAsTabs_ItemRefine(file).Data, static row => row.Id);
        Callings = Read("PlayerCombination", static file => Tabs_PlayerCombination.GetRootAsTabs_PlayerCombination(file).Data, static row => row.Id)
            .ToDictionary(static row => row.Key, static row => row.Value.Combination.Split('*'));
        Recipes = Read("ItemCombine", static file => Tabs_ItemCombine.GetRootAsTabs_ItemCombine(file).Data, static row => row.Id)
            .ToDictionary(static row => row.Key, static row => new Recipe(row.Value));
        Partners = Read("HuoBanZong", static file => Tabs_HuoBanZong.GetRootAsTabs_HuoBanZong(file).Data, static row => row.ItemId);
        Worth = Read("CombatStrength", static file => Tabs_CombatStrength.GetRootAsTabs_CombatStrength(file).Data.Where(static row => row.IsEquipCount == 1).ToArray(),
            static row => row.AtbId)
            .ToDictionary(static row => row.Key, static row => row.Value.ConverRatio);
        Mounts = Read("MountDevelop", static file => Tabs_MountDevelop.GetRootAsTabs_MountDevelop(file).Data, static row => row.Id);
        Cards = Read("CardMain", static file => Tabs_CardMain.GetRootAsTabs_CardMain(file).Data, static row => row.Id);
        CardLevels = Read("CardLevel", static file => Tabs_CardLevel.GetRootAsTabs_CardLevel(file).Data, static row => row.Id);
        CardAttributes = Read("CardAttr", static file => Tabs_CardAttr.GetRootAsTabs_CardAttr(file).Data, static row => row.Id);
        CardSets = Read("CardYoke", static file => Tabs_CardYoke.GetRootAsTabs_CardYoke(file).Data, static row => row.Id);
        LeapPoints = Read("QingGongPoint", static file => Tabs_QingGongPoint.GetRootAsTabs_QingGongPoint(file).Data, static row => row.Id);
        WorthOfHeroes = Read("CombatStrength", static file => Tabs_CombatStrength.GetRootAsTabs_CombatStrength(file).Data.Where(static row => row.IsRoleCount == 1).ToArray(),
            static row => row.AtbId)
            .ToDictionary(static row => row.Key, static row => row.Value.ConverRatio);
        Achievements = Read("WLPAchievement", static file => Tabs_WLPAchievement.GetRootAsTabs_WLPAchievement(file).Data, static row => row.Id);
        Ranks = Read("WLPTitle", static file => Tabs_WLPTitle.GetRootAsTabs_WLPTitle(file).Data, static row => row.Id);
        HeadTitles = Read("HeadTitle", static file => Tabs_HeadTitle.GetRootAsTabs_HeadTitle(file).Data, static row => row.Id);
        DayRewards = Read("WelfareSign", static file => Tabs_WelfareSign.GetRootAsTabs_WelfareSign(file).Data, static row => row.Id);
        TimeRewards = Read("WelfareTime", static file => Tabs_WelfareTime.GetRootAsTabs_WelfareTime(file).Data, static row => row.Id);
        LevelRewards = Read("WelfareLevel", static file => Tabs_WelfareLevel.GetRootAsTabs_WelfareLevel(file).Data, static row => row.Id);
        Beasts = Read("WorldBoss", static file => Tabs_WorldBoss.GetRootAsTabs_WorldBoss(file).Data, static row => row.Id);
        Activities = Read("ActiveValue", static file => Tabs_ActiveValue.GetRootAsTabs_ActiveValue(file).Data, static row => row.Id);
        Scenes = Read("SceneInfo", static file => Tabs_SceneInfo.GetRootAsTabs_SceneInfo(file).Data, static row => row.Id);
        var texts = Read("MissionDictionary", static file => Tabs_MissionDictionary.GetRootAsTabs_MissionDictionary(file).Data, static row => row.Id);
        Missions = new MissionPlans(Read("MissionBaseNew", static file => Tabs_MissionBaseNew.GetRootAsTabs_MissionBaseNew(file).Data, static row => row.Id)
            .Values.Where(row => texts.ContainsKey(row.Id)).Select(row => new MissionPlan(row, texts[row.Id])));
    }

    public Dictionary<int, Tab_PlayerSkill> Skills { get; }
    public Dictionary<int, Tab_PlayerLearnSkill> SkillsOfProfession { get; }

    /// <summary>By the level that is bought.</summary>
    public Dictionary<int, Tab_PlayerSkillCost> SkillCosts { get; }

    public Dictionary<int, Tab_MethodGroup> Groups { get; }
    public Dictionary<int, Tab_MethodMain> Steps { get; }
    public Dictionary<int, Trigger> Triggers { get; }
    public Dictionary<int, Tab_MethodUnit> Units { get; }
    public Dictionary<int, Tab_Combohit> Combos { get; }
    public Dictionary<int, Tab_RoleAttr> Roles { get; }
    public Dictionary<int, Tab_RoleModel> Bodies { get; }
    public Dictionary<int, Tab_RoleMethodGroup> GroupsOfBody { get; }

    /// <summary>What each level takes to the next. Nobody gets beyond the last one.</summary>
    public Dictionary<int, long> Experience { get; }

    public Dictionary<int, BuffKind> Buffs { get; }
    public Dictionary<int, Tab_CastType> Casts { get; }
    public Dictionary<int, Tab_ItemBase> Items { get; }
    public Dictionary<int, Tab_CollectAttr> Growths { get; }

    /// <summary>What a drink gives back, by the level of who drinks it.</summary>
    public Dictionary<int, Tab_Drugs> Drinks { get; }

    public Dictionary<int, Tab_ItemShop> Shop { get; }

    /// <summary>The steps of the forge.</summary>
    public Dictionary<int, Tab_ItemReinfoce> Strengths { get; }

    public Dictionary<int, Tab_ItemRefine> Finenesses { get; }

    /// <summary>The professions that share something.</summary>
    public Dictionary<int, string[]> Callings { get; }

    /// <summary>By the item that calls them.</summary>
    public Dictionary<int, Recipe> Recipes { get; }

    public Dictionary<int, Tab_HuoBanZong> Partners { get; }

    /// <summary>What a point of an attribute adds to an item's strength in fights.</summary>
    public Dictionary<int, float> Worth { get; }

    /// <summary>The same for a hero himself.</summary>
    public Dictionary<int, float> WorthOfHeroes { get; }

    public Dictionary<int, Tab_WLPAchievement> Achievements { get; }

    /// <summary>Of honour, from 1 to the highest.</summary>
    public Dictionary<int, Tab_WLPTitle> Ranks { get; }

    public Dictionary<int, Tab_HeadTitle> HeadTitles { get; }

    /// <summary>For each day, by month; for time in the game; for levels.</summary>
    public Dictionary<int, Tab_WelfareSign> DayRewards { get; }

    public Dictionary<int, Tab_WelfareTime> TimeRewards { get; }
    public Dictionary<int, Tab_WelfareLevel> LevelRewards { get; }
    public Dictionary<int, Tab_WorldBoss> Beasts { get; }
    public Dictionary<int, Tab_ActiveValue> Activities { get; }
    public Dictionary<int, Tab_SceneInfo> Scenes { get; }

    /// <summary>What one rides at each stage that a mount grows through.</summary>
    public Dictionary<int, Tab_MountDevelop> Mounts { get; }

    public Dictionary<int, Tab_QingGongPoint> LeapPoints { get; }
    internal MissionPlans Missions { get; }

    public Dictionary<int, Tab_CardMain> Cards { get; }
    public Dictionary<int, Tab_CardLevel> CardLevels { get; }
    public Dictionary<int, Tab_CardAttr> CardAttributes { get; }

    /// <summary>Cards that give more when they stand together in battle.</summary>
    public Dictionary<int, Tab_CardYoke> CardSets { get; }

    /// <summary>Reads the packed content. Without it there is a world, but nobody fights in it.</summary>
    public static GameContent? Load(string? folder)
    {
        folder ??= UsualFolder();
        try
        {
            using var tables = ZipFile.OpenRead(Path.Combine(folder, "Server", "tables.zip"));
            var files = tables.Entries.ToDictionary(static entry => entry.Name, Bytes);
            return new GameContent(name => files.GetValueOrDefault(name) ?? MapIn(folder, name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or IndexOutOfRangeException)
        {
            ServerLog.Info($"Nobody fights here, for there is no sound content in {folder}: {e.Message}");
            return null;
        }
    }

    /// <summary>Beside the program once it is published; in a source tree, where the content builder packs.</summary>
    static string UsualFolder()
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

    Dictionary<int, TRow> Read<TRow>(string table, Func<ByteBuffer, TRow[]> rowsOf, Func<TRow, int> keyOf)
    {
        var name = table + ".bin.bytes";
        var rows = new Dictionary<int, TRow>();
        if (open(name) is { } bytes)
        {
            foreach (var row in rowsOf(new TableFile(name, bytes)))
                rows.TryAdd(keyOf(row), row);
        }
        return rows;
    }

    /// <summary>Where one can walk in a scene; null when nothing is known of it.</summary>
    public WalkGrid? GridOf(int scene)
    {
        const int width = 12, depth = 14, header = 40, cellSize = 20, marks = 16, taken = 1;
        if (!Scenes.TryGetValue(scene, out var info) || open(info.FileName + ".scn.txt") is not { Length: >= header } map)
            return null;
        int across = BinaryPrimitives.ReadUInt16LittleEndian(map.AsSpan(width)), along = BinaryPrimitives.ReadUInt16LittleEndian(map.AsSpan(depth));
        if (across is < 1 or > WalkGrid.MaxSide || along is < 1 or > WalkGrid.MaxSide || map.Length < header + across * along * cellSize)
        {
            ServerLog.Error($"The map of {info.FileName} is damaged: everybody walks through its walls.");
            return null;
        }
        var cells = new byte[across * along];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = (map[header + i * cellSize + marks] & taken) == 0 ? (byte)1 : (byte)0;
        return new WalkGrid(across, along, cells);
    }
}
