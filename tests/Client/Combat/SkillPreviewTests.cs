using Engine;
using SkillPreview;
using static GlobalDefine;

/// <summary>The stage on which heroes try their skills.</summary>
public sealed class SkillPreviewTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose()
    {
        world.Game.TakeErrors();
        world.Dispose();
    }

    [Theory]
    [InlineData(Profession.PROFESSION_JIANKE, 2)]
    [InlineData(Profession.PROFESSION_LISHI, 1)]
    [InlineData((Profession)5, 6)]
    [InlineData((Profession)14, 14)]
    [InlineData(Profession.PROFESSION_INVALID, 0)]
    public void Every_calling_has_a_figure(Profession profession, int role) => Assert.Equal(role, SkillPreviewLogic.GetRoleAttrID(profession));

    [Fact]
    public void Whoever_leaves_is_online_again_and_leaves_nobody_behind()
    {
        var stage = new SceneObject("stage").Add<SkillPreviewLogic>();
        stage.CreateMainPlayer(Profession.PROFESSION_JIANKE);
        Assert.Equal((ClientNetConnectType.Client_Local, 2), (GameManager.gameManager.ClientNetType, VillageWorld.Self.objAttrID));
        for (var i = 0; i < 3; i++) stage.CreateNPC();
        Assert.Equal(new Vector3(2f, 2f, 2f), ObjManager.Instance.GetObj(4)!.Transform.Position);
        stage.Reset();
        stage.CleanUp();
        world.Game.Step(30);
        Assert.Equal((ClientNetConnectType.OnLine, true), (GameManager.gameManager.ClientNetType, VillageWorld.Self == null));
        Assert.Empty(ObjManager.Instance.allClientChaIdInScene);
    }
}
