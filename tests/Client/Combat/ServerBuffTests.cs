/*
 * Checks that random buffs given and ended in a server battle reach the client with the same
 * numbers, kinds and order, and with nearly the same time left. One village world holds both
 * sides, so the test changes the server's fighters directly, steps the game and compares the two
 * lists after each round. The state of the player's own character is recorded before the first
 * buff and must be back once the last one has ended.
 */
using ContentBuilder.Tables;
using Engine;
using Rules;
using Server.Combat;
using static GlobalDefine;

/// <summary>Tests for the demo's buffs, which are added by the server and shown by the client.</summary>
public sealed class ServerBuffTests : IDisposable
{
    static readonly string[] tables = ["BuffTable", "BuffEffect", "BuffValue", "CastType", "Effects", "MethodAnimation", "MethodGroup", "MethodMain", "MethodTrigger", "MethodUnit",
        "RoleMethodGroup"];

    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{Path.GetDirectoryName(ScriptFiles.Folder)}/tables");

    readonly VillageWorld world = new(more: [.. tables.Select(static t => (t, rows[t]))]);

    public void Dispose() => world.Dispose();

    Battle Battle => world.Game.Server.FindScene(VillageWorld.Village)!.Battle!;
    Fighter FighterOf(string name) => world.Game.Server.Players.First(player => player.Character!.Name == name).Figure!.Fighter!;

    /// <summary>Adds and removes random buffs on two players, who also die, transform and change scenes.</summary>
    [Fact]
    public void Client_and_server_have_the_same_buffs_and_no_traces_remain()
    {
        world.Enter();
        var other = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea").Lives(out var bea) && bea.GetIsModelShow() && VillageWorld.Self.GetIsModelShow()));
        var before = StateOf(VillageWorld.Self);
        var kinds = Battle.Content.Buffs.Keys.ToArray();
        // The fixed seed repeats the same choices on each run, so a failing round can be
        // reproduced.
        var dice = new Random(3);
        for (var round = 0; round < 300; round++)
        {
            foreach (var name in (string[])["ada", "bea"])
            {
                var (bearer, kind) = (FighterOf(name), kinds[dice.Next(kinds.Length)]);
                if (dice.Next(3) == 0) Battle.EndBuffs(bearer, buff => buff.Kind.Id == kind, BuffEnd.Ended);
                else Battle.Give(bearer, kind, FighterOf("bea"), dice.Next(5) == 0 ? -1f : 4f * dice.NextSingle());
                if (bearer.IsDead) bearer.Recover();
            }
            if (round == 150) ChangeScene();
            if (round % 100 == 0) other.Walk(FighterOf("bea").Figure.X, FighterOf("bea").Figure.Z, stands: true); // Keeps Bea logged in. Players who send nothing for a minute are logged out.
            // The upper bound is exclusive, so between 1 and 11 steps pass before the lists are
            // compared.
            world.Game.Step(dice.Next(1, 12));
            Compare(round);
        }
        foreach (var name in (string[])["ada", "bea"]) Battle.EndBuffs(FighterOf(name), static _ => true, BuffEnd.Ended);
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Self.GetIsModelShow()));
        world.Game.Step(60);
        Assert.Equal(before, StateOf(VillageWorld.Self));
    }

    void ChangeScene()
    {
        // The old character is kept for comparison, because a mere null check could pass at once,
        // before the scene has been left.
        var former = VillageWorld.Self;
        var request = CG_ChangeScene.Take();
        request.NSceneID = VillageWorld.Village;
        request.SendPacket();
        Assert.True(world.Game.StepUntil(() => VillageWorld.Self != null && VillageWorld.Self != former && VillageWorld.Find("bea") != null), "The village is not loaded again.");
    }

    void Compare(int round)
    {
        foreach (var name in (string[])["ada", "bea"])
        {
            var (there, here) = (FighterOf(name).Buffs, VillageWorld.Find(name)!.buffManager!.allCurrentBuffSortByTime);
            Assert.True(there.Select(static buff => (buff.Number, buff.Kind.Id)).SequenceEqual(here.Select(static buff => (buff.guid, buff.buffType))),
                $"{name} in round {round}: {string.Join(' ', there.Select(static buff => buff.Kind.Id))}, but {string.Join(' ', here.Select(static buff => buff.buffType))}");
            // The lists have equal length here, so the pairs cover each buff. The client may show
            // up to 1.05 more than the server has left, but hardly less: 3.0 on the server allows
            // 2.9 to 4.05.
            Assert.All(there.Zip(here), static pair => Assert.InRange(pair.Second.time - pair.First.Left, -0.1f, 1.05f));
        }
    }

    /// <summary>
    /// Joins state, speed, model and the 29 flags after the start marker into one text, so that a
    /// single comparison finds a leftover of a buff.
    /// </summary>
    static string StateOf(ClientCha cha) => $"{cha.GetCurrStateType()} {cha.chaSpeed} {cha.objModelID} "
        + string.Join(' ', Enumerable.Range((int)RoleFlagType.RoleFlagTypeStart + 1, 29).Select(flag => cha.GetFlagStateValue((RoleFlagType)flag)));
}
