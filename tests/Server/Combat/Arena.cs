/*
 * Builds a complete game server in memory for tests, from JSON tables, a generated map and a plan
 * with small scenes. The server is created when it is first used, so a test sets its tables, clock
 * and other options before that. Enter then brings in a client with a finished character, Put and
 * Use place fighters and send skills, and Pass lets the game run so that the server can act on
 * them. Told reads the results from the client's packets.
 */
using Connection;
using ContentBuilder.Tables;
using Server.Accounts;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server.Tests.Combat;

/// <summary>
/// A server with a simple scene, small tables and players who are ready to fight. Time only passes when a test calls <see cref="Pass"/> or steps the
/// server itself.
/// </summary>
sealed class Arena
{
    /// <summary>
    /// Seconds per skill frame, or 25 frames per second. A method with 20 frames takes 0.8 seconds.
    /// </summary>
    const float Frame = 0.04f;

    /// <summary>
    /// The rows refer to each other by ID. Mossback, for example, is role 201 with model 3. The
    /// RoleMethodGroup row for 3 lists group 201, which contains method 201, and that uses trigger
    /// 1. A test that replaces one table must keep the IDs that the others need.
    /// </summary>
    readonly Dictionary<string, string> tables = new()
    {
        ["RoleAttr"] = """
            [{"Id": 2, "ModelId": 1, "Profession": 1, "HP": 600, "MP": 100, "PZ": 100, "AttackMin": 40, "RunSpeed": 500},
             {"Id": 201, "Name": "Mossback", "Group": 2, "ModelId": 3, "Level": 3, "HP": 100, "PZ": 50, "AttackMin": 30, "Exp": 120, "WalkSpeed": 100, "RunSpeed": 400}]
            """,
        ["RoleModel"] = """[{"Id": 1, "Radius": 0.5, "CollisionRadius": 0.5}, {"Id": 3, "Radius": 0.5, "CollisionRadius": 0.5}]""",
        ["RoleMethodGroup"] = """[{"RoleID": 1, "MethodGroupIDList": [1, 2, 3, 4, 5, 6, 7]}, {"RoleID": 3, "MethodGroupIDList": [201]}]""",
        ["PlayerLearnSkill"] = """[{"SkillId": 1, "LearnSkill": [1, 2]}]""",
        ["PlayerSkillCost"] = """[{"SkillLevel": 1}, {"SkillLevel": 2}]""",
        ["PlayerSkill"] = """
            [{"SkillId": 1, "SkillGroupID": 1, "SkillType": 1, "SkillLevelReq": 1, "SkillLevelReqStep": 1, "SkillLevelNum": 5, "IsAutoLearn": 1},
             {"SkillId": 2, "SkillGroupID": 2, "SkillType": 2, "SkillLevelReq": 1, "SkillLevelReqStep": 5, "SkillLevelNum": 5, "SkillTalentGroupIDs": [3]}]
            """,
        ["WLPLevelup"] = """[{"Id": 1, "ExpNeed": "100"}, {"Id": 2, "ExpNeed": "300"}, {"Id": 3, "ExpNeed": "600"}]""",
        ["SceneInfo"] = """[{"Id": 1, "ScenePkMode": 4, "FileName": "arena"}]""",
        ["MethodGroup"] = """
            [{"GroupId": 1, "SkillId": 1, "Methods": [1, 2]},
             {"GroupId": 2, "SkillId": 2, "Methods": [3], "CoolDownIdx": 2, "CoolDown": 5, "ManaPointCost": 60},
             {"GroupId": 3, "SkillId": 2, "Methods": [4]},
             {"GroupId": 201, "Methods": [201], "AIUseSkillProbability": 1, "AIUseSkillDistance": 1}]
            """,
        ["MethodMain"] = """
            [{"MethodId": 1, "GroupId": 1, "MethodFrame": 20, "HitFrame": 20, "HitNumLimit": 3, "HitComboNum": 1, "HitPhysicDamage": 20, "TriggerIDList": [1, 2]},
             {"MethodId": 2, "GroupId": 1, "MethodFrame": 20, "HitFrame": 20, "HitNumLimit": 3, "HitComboNum": 1, "HitPhysicDamage": 30, "TriggerIDList": [1]},
             {"MethodId": 3, "GroupId": 2, "MethodFrame": 25, "HitNumLimit": 3, "TriggerIDList": [3]},
             {"MethodId": 4, "GroupId": 3, "MethodFrame": 25, "HitNumLimit": 3, "TriggerIDList": [3]},
             {"MethodId": 201, "GroupId": 201, "MethodFrame": 25, "HitNumLimit": 1, "HitPhysicDamage": 150, "TriggerIDList": [1]}]
            """,
        ["MethodTrigger"] = """
            [{"TriggerId": 1, "TriggerType": 1, "TriggerCondition": [10, 10], "ShortData": [2], "FloatData": [0, 0, 0, 2, 120]},
             {"TriggerId": 2, "TriggerType": 1, "TriggerCondition": [12, 12], "TriggerMethod": 4, "ByteData": [1]}]
            """,
    };

    /// <summary>
    /// Created late because object initializers run after the constructor. By the first use of
    /// Server, the properties and tables of the test are in place.
    /// </summary>
    readonly Lazy<GameServer> server;

    /// <param name="monsters">The monsters in the scene. Players enter it at (50, 50).</param>
    public Arena(params WandererPlan[] monsters)
    {
        server = new(() =>
        {
            var arena = new ScenePlan { Id = 1, Width = 100, Depth = 100, Entry = [50, 50], Wanderers = monsters, Crops = Crops, Teleports = Teleports };
            // Scene 2 is a copy of the arena without monsters or crops, so tests can travel to a
            // quiet place. A dungeon is added only if the test provides one.
            var plan = new WorldPlan
            {
                Start = 1, Loot = Loot, Outfit = Outfit, Welcome = Welcome, LeftBehind = LeftBehind,
                Scenes = [arena, arena with { Id = 2, Wanderers = [], Crops = [] }, .. Dungeon is { } dungeon ? [dungeon] : Array.Empty<ScenePlan>()]
            };
            // The fixed seed makes random results repeatable, and the minimum number of rounds
            // keeps logins fast.
            return new GameServer(new ServerSettings { ProofRounds = Credentials.MinRounds, HeroLevel = HeroLevel, DataFile = DataFile },
                plan, seed: 1, new GameContent(Table), Clock);
        });
    }

    public CropPlan[] Crops { get; init; } = [];
    public LootPlan[] Loot { get; init; } = [];
    public int[] Outfit { get; set; } = [];
    public LetterPlan? Welcome { get; init; }
    public LetterPlan? LeftBehind { get; init; }
    public TeleportPlan[] Teleports { get; init; } = [];
    public ScenePlan? Dungeon { get; init; }
    public string? DataFile { get; init; }
    /// <summary>
    /// Like Outfit, this can be set after construction, but a change has no effect on a server that
    /// already exists, as the value is passed on only once.
    /// </summary>
    public TimeProvider? Clock { get; set; }

    /// <summary>The minimum level of characters, as in the server's settings.</summary>
    public int HeroLevel { get; init; } = 1;

    /// <summary>
    /// The first access creates the server, and if that fails, the exception appears here.
    /// </summary>
    public GameServer Server => server.Value;
    public Battle Battle => Server.FindScene(1)!.Battle!;

    /// <summary>Replaces the rows of a table with a JSON array.</summary>
    public string this[string table]
    {
        set => tables[table] = value;
    }

    /// <summary>
    /// Cuts the name at the first dot, so "RoleAttr.bin.bytes" finds the rows of RoleAttr. A table
    /// that is not defined here becomes an empty one instead of a missing file. Requests with any
    /// other ending get the map.
    /// </summary>
    byte[]? Table(string file) => file.EndsWith(".bin.bytes", StringComparison.Ordinal)
        ? TableWriter.Write(file[..file.IndexOf('.')], tables.GetValueOrDefault(file[..file.IndexOf('.')], "[]"))
        : Map();

    /// <summary>Creates a map with a wall along z = 60, which ends at x = 65.</summary>
    static byte[] Map()
    {
        const int side = 100, header = 40, cell = 20;
        var map = new byte[header + side * side * cell];
        (map[12], map[14]) = (side, side);
        // Cells are stored row by row, and the byte at offset 16 of a cell marks the wall. The
        // first wall cell, at x = 0 and z = 60, has its mark at 40 + 6000 * 20 + 16 = 120056. The
        // last one is at x = 64, so there is a way around from x = 65.
        for (var x = 0; x < 65; x++)
            map[header + (60 * side + x) * cell + 16] = 1;
        return map;
    }

    /// <summary>
    /// Creates an account and a character and takes it into the world. The name should be plain
    /// ASCII, because its number of characters is sent as the number of bytes.
    /// </summary>
    public GameClient Enter(string name, params int[] skills)
    {
        var client = new GameClient(Server);
        client.Login(name);
        client.Library.CreateReq(0, 1, 2, LegacyPackets.Gbk.GetBytes(name), name.Length);
        // Lets the server handle the login and the new character without any time passing. Without
        // this step, the account could not be found below.
        Server.Step(0);
        foreach (var skill in skills)
            Server.Accounts.Find(name)!.Characters[0].Skills[skill] = new LearnedSkill(1);
        return client.Enter(Server, name);
    }

    /// <summary>
    /// Throws if no player with this name is in the world.
    /// </summary>
    public Fighter FighterOf(string name) => Server.Players.First(player => player.Account.Name == name).Figure!.Fighter!;
    /// <summary>
    /// Null if scene 1 has no monster, for example after its death.
    /// </summary>
    public Fighter? Monster => Battle.Fighters.FirstOrDefault(fighter => fighter.Player == null);

    /// <summary>Advances the time by a number of skill frames. Half a frame is added so that everything due in the last one has happened.</summary>
    public void Pass(double frames)
    {
        // Pass(2) makes steps of 1, 1 and 0.5 frames, or 0.1 seconds in total. No step is longer
        // than a frame, so the server sees the time pass as gradually as in a real game. Even
        // Pass(0) advances half a frame.
        for (var left = frames + 0.5; left > 0; left--)
            Server.Step(Math.Min(left, 1) * Frame);
    }

    /// <summary>
    /// Sets the position directly, without a movement packet, so the distance does not matter.
    /// </summary>
    public static void Put(Fighter fighter, float x, float z, float yaw = 0) => (fighter.Figure.X, fighter.Figure.Z, fighter.Figure.Yaw) = (x, z, yaw);

    /// <summary>
    /// Only sends the request. The test has to call Pass before it can expect a result.
    /// </summary>
    public static void Use(GameClient client, int group, float yaw = 0, uint target = 0)
    {
        var request = new CG_Use_Skill();
        request.SetNSkillIndex((uint)group);
        request.SetNSkillDirection(Rules.Heading.ToMessage(yaw));
        request.SetWSkillTargetID(target);
        client.Send(request, MessageID.PACKET_CG_USE_SKILL);
    }

    /// <summary>Returns the last value of an attribute that the client has received since the previous call, or null if there is none.</summary>
    public static int? Told(GameClient client, Fighter about, int atb)
    {
        int? told = null;
        foreach (var change in client.Take<GC_CharAtbChange_Big>(MessageID.PACKET_GC_CHARATBCHANGE_BIG).Where(change => change.NID == about.Figure.Id))
        {
            // The array holds pairs of attribute and value. If it is 5, 10, 6, 20, 5, 30,
            // attribute 5 yields 30, because later values replace earlier ones.
            for (var i = 0; i < change.nAtbArrayCount; i += 2)
            {
                if (change.GetNAtbArray(i) == atb)
                    told = (int)change.GetNAtbArray(i + 1);
            }
        }
        return told;
    }
}
