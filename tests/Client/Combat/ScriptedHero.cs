/*
 * Plays the game like a person would, with a full client connected to its own server or to that of
 * another hero. A test calls Fight, GoTo or Rest once per frame. The first two begin with Rest,
 * which selects this hero's connection library and advances its game, and then act only on some
 * frames, using a shared turn counter. Differences compares what this client shows with the state
 * of the battle on the server, and GetUsage helps to find objects that pile up.
 */
using System.Text.Json.Nodes;
using Connection;
using ContentBuilder.Tables;
using Engine;
using Rules;
using Server;
using Server.Combat;
using static GlobalDefine;
using Flat = System.Numerics.Vector2;

/// <summary>An automated player with a complete client, who fights with all skills of the skill bar.</summary>
public sealed class ScriptedHero : IDisposable
{
    /// <summary>
    /// Skill is used as the level of the hero. Slots is the size of the skill bar, so its indices
    /// run from 0 to 12.
    /// </summary>
    const int Skill = 36, Slots = 13, ReviveHere = 1;
    /// <summary>
    /// Within this distance the hero uses a skill, and beyond it he walks up to the enemy.
    /// </summary>
    const float Near = 2.2f;

    static readonly string[] tables =
    [
        "MethodAnimation", "MethodGroup", "MethodMain", "MethodTrigger", "MethodUnit", "PlayerSkill", "PlayerLearnSkill", "PlayerSkillCost", "RoleMethodGroup", "WLPLevelup",
        "Effects", "BuffTable", "BuffEffect", "BuffValue",
    ];

    readonly VillageWorld world;
    readonly INativeLibrary library;
    readonly Random dice;
    int turn;

    /// <param name="host">The server of another player. If it is null, a new server is started.</param>
    public ScriptedHero(string name, GameServer? host)
    {
        var rows = TableSources.Read($"{Path.GetDirectoryName(ScriptFiles.Folder)}/tables");
        // The rows are edited as a tree and passed on separately from the other tables. Only roles
        // with an Id above 200 are changed, and a role without one of the two values is left as it
        // is. A value of 100 becomes 1200.
        var roles = JsonNode.Parse(rows["RoleAttr"])!.AsArray();
        // Make the monsters as strong as the players.
        foreach (var role in roles.Where(static role => (int)role!["Id"]! > 200))
            foreach (var atb in (string[])["HP", "AttackMin"])
                if (role![atb] is { } value) role[atb] = (int)value * 12;
        // Tables without a source are skipped instead of causing an error.
        world = new VillageWorld(host, null, [.. tables.Where(rows.ContainsKey).Select(t => (t, rows[t])), ("RoleAttr", roles.ToJsonString())]);
        world.Game.Settings = world.Game.Settings with { HeroLevel = Skill };
        // The first letter of the name is the seed, so a hero with the same name draws the same
        // skills in each run. Heroes whose names start with the same letter draw the same ones
        // too, and an empty name fails here.
        dice = new Random(name[0]);
        // Kept so that Rest can select it again after another hero has had a turn.
        library = ConnectionLibrary.Current;
        world.Enter(name);
        // The hero is ready once the last slot of the bar is filled.
        Assert.True(world.Game.StepUntil(static () => ClientCI.GetClientCI()!.SkillManager.IsSkillIndexConfig(Slots - 1)), $"{name} has no skills.");
        // Only the hero who started the server advances it. If guests did so too, it would run
        // faster than the clients.
        world.Game.StepsServer = host == null;
    }

    public int Deaths { get; private set; }

    public GameServer Server => world.Game.Server;
    static ClientCha Self => VillageWorld.Self;

    /// <summary>Advances this player's game by one frame. The games in one process take turns.</summary>
    public void Rest()
    {
        // This must come before the step, or the game would run with the library of the hero who
        // moved last.
        ConnectionLibrary.Current = library;
        world.Game.Step();
    }

    /// <summary>Advances the game by one frame. Every fifth frame, the player attacks, moves or revives.</summary>
    public void Fight()
    {
        Rest();
        // Acts on turns 0, 5, 10 and so on. GoTo uses the same counter, so switching between the
        // two does not restart it.
        if (turn++ % 5 != 0) return;
        // The order matters: a dead hero can only ask for revival, without an enemy he walks to a
        // fixed place, and he uses a random skill only when the enemy is close enough.
        if (Self.IsDie()) Revive();
        else if (!NearestEnemy().Lives(out var enemy)) Walk(new Vector3(103f, 0f, 114f));
        else if (Vector3.Distance(enemy.Transform.Position, Self.Transform.Position) > Near) Walk(enemy.Transform.Position);
        else PlayerControl.Instance!.OnSkillButton(dice.Next(Slots), true, false, Vector3.Zero);
    }

    public void GoTo(float x, float z)
    {
        Rest();
        if (turn++ % 30 != 0) return;
        if (Self.IsDie()) Revive();
        else Walk(new Vector3(x, 0f, z));
    }

    static void Walk(Vector3 place)
    {
        // In other states, such as a flinch or a fall, the walk is skipped, and a later turn tries
        // again.
        if (Self.GetCurrStateType() is RoleState.STATE_IDLE or RoleState.STATE_RUN) Self.TryRunTo(place);
    }

    void Revive()
    {
        // Counts the requests sent. A hero who is still dead on his next active turn sends another
        // one, which counts again.
        Deaths++;
        var request = CG_Char_Revive_Req.Take();
        request.NType = ReviveHere;
        request.SendPacket();
    }

    /// <summary>
    /// The result is null when no living enemy is in the scene, and Fight then walks on.
    /// </summary>
    static ClientCha? NearestEnemy() => ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>()
        .Where(static cha => cha != null && !cha.IsDie() && Self.IsMyEnemy(cha)).MinBy(static cha => Vector3.Distance(cha.Transform.Position, Self.Transform.Position));

    /// <summary>Returns the differences between this game and the server as text, or an empty string if there are none.</summary>
    public string Differences()
    {
        var differences = new List<string>();
        var battle = Server.FindScene(VillageWorld.Village)!.Battle!;
        var own = new Flat(Self.Transform.Position.x, Self.Transform.Position.z);
        // Only fighters within 40 units of the hero are compared. Height is ignored, as the
        // server's places have just two coordinates.
        var around = battle.Fighters.Where(fighter => Flat.Distance(fighter.Place, own) < 40f).ToDictionary(static fighter => (int)fighter.Figure.Id);
        foreach (var (id, fighter) in around)
        {
            if (!ObjManager.Instance.GetObj(id).Lives(out var seen)) differences.Add($"{fighter.Figure.Name} is missing");
            else differences.AddRange(Compare(fighter, seen));
        }
        // The reverse check looks for living characters that the server does not know at all. One
        // that is merely further away than 40 units still has a figure in the scene and is no
        // error.
        differences.AddRange(ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>()
            .Where(cha => cha != null && !cha.IsDie() && !around.ContainsKey(cha.objID) && Server.FindScene(VillageWorld.Village)!.Figures.All(figure => figure.Id != cha.objID))
            .Select(static cha => $"{cha.Name} should not be there any more"));
        return string.Join("; ", differences);
    }

    /// <summary>
    /// Reports each mismatch on its own, so one fighter can add several entries.
    /// </summary>
    static IEnumerable<string> Compare(Fighter fighter, ClientCha seen)
    {
        var place = seen.Transform.Position;
        var off = Flat.Distance(new(place.x, place.z), fighter.Place);
        // Half a unit of distance is tolerated between the two positions.
        if (off > 0.5f) yield return $"{fighter.Figure.Name} is {off} off: {place} instead of {fighter.Place}, {seen.GetCurrStateType()}";
        if (fighter.IsDead != seen.IsDie()) yield return $"{fighter.Figure.Name} is dead only on one side";
        if (fighter.Atbs[Atb.Health] != (int)seen.hitPoint) yield return $"{fighter.Figure.Name} has {seen.hitPoint} of {fighter.Atbs[Atb.Health]}";
        var (there, here) = (fighter.Buffs, seen.buffManager!.allCurrentBuffSortByTime);
        // The buffs must have the same numbers in the same order. Only then are they compared in
        // pairs, since the durations of different buffs would mean nothing. The client may show
        // from 0.1 seconds less to 1.1 more than the server: with 4 seconds left there, 5 is
        // accepted and 5.2 is not.
        if (!there.Select(static buff => buff.Number).SequenceEqual(here.Select(static buff => buff.guid)))
            yield return $"{fighter.Figure.Name} carries {string.Join(' ', here.Select(static buff => buff.buffType))} instead of {string.Join(' ', there.Select(static buff => buff.Kind.Id))}";
        else if (there.Zip(here).Any(static pair => pair.Second.time - pair.First.Left is < -0.1f or > 1.1f)) yield return $"{fighter.Figure.Name} has buffs with other durations";
    }

    /// <summary>Returns the number of objects, effects and script objects, and the script memory in kilobytes.</summary>
    public int[] GetUsage()
    {
        var usage = ResourceUsage.Now();
        return [usage.Objects, GameManager.gameManager.EffectManager.GetEffectCount(), usage.ScriptObjects, (int)usage.ScriptKilobytes];
    }

    public void Dispose() => world.Dispose();
}
