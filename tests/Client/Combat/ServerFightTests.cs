using ContentBuilder.Tables;
using Engine;
using Rules;
using Server.Combat;
using static GlobalDefine;

/// <summary>Fights that the server decides, as the player's client lives through them.</summary>
public sealed class ServerFightTests : IDisposable
{
    static readonly string[] tables = ["MethodAnimation", "MethodGroup", "MethodMain", "MethodTrigger", "PlayerSkill", "PlayerLearnSkill", "PlayerSkillCost", "RoleMethodGroup"];

    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{Path.GetDirectoryName(ScriptFiles.Folder)}/tables");

    readonly VillageWorld world = new(more: [.. tables.Select(static t => (t, rows[t]))]);

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_stroke_hurts_a_mossback_and_both_sides_agree()
    {
        world.Enter();
        Assert.True(world.Game.StepUntil(static () => ClientCI.GetClientCI()!.SkillManager.IsSkillLearn(1)), "The skill book stays empty.");
        var server = world.Game.Server;
        var self = server.Players[0].Figure!.Fighter!;
        var monster = server.FindScene(VillageWorld.Village)!.Battle!.Fighters.First(static f => f.Player == null);
        MoveTo(self, monster);
        Assert.True(world.Game.StepUntil(() => Seen(monster) != null && VillageWorld.Self.GetIsModelShow()));

        Assert.True(VillageWorld.Self.SendSkill(1, Way(monster), (int)monster.Figure.Id, -1));
        Assert.True(world.Game.StepUntil(() => monster.Atbs[Atb.Health] < monster.Atbs[Atb.MostHealth], 60), "Nothing happens to the Mossback.");
        world.Game.Step();
        Assert.Equal(monster.Atbs[Atb.Health], (int)Seen(monster)!.hitPoint);
    }

    void MoveTo(Fighter self, Fighter monster)
    {
        (self.Figure.X, self.Figure.Z) = (monster.Figure.X, monster.Figure.Z - 1.5f);
        VillageWorld.Self.SetPositionWLP(self.Figure.X, self.Figure.Z);
    }

    static ClientCha? Seen(Fighter fighter) => ObjManager.Instance.GetObj((int)fighter.Figure.Id);

    static Vector3 Way(Fighter monster) => new Vector3(monster.Figure.X, 0f, monster.Figure.Z) - VillageWorld.Self.Transform.Position;
}
