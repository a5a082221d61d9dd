using ContentBuilder.Tables;
using Engine;

/// <summary>Tests that open the scenes of the demo content in the same way as the game. The content must be packed.</summary>
public sealed class DemoScenesTests
{
    [Theory]
    [InlineData(101, "LanternLake", 108, 50)]
    [InlineData(102, "MaplePass", 80, 18)]
    public void A_demo_scene_opens_and_the_player_can_walk_in_it(int id, string root, int x, int z)
    {
        using var game = new GameFixture(new() { ["SceneInfo"] = TableSources.ReadRows($"{ScriptFiles.Folder}/../tables/SceneInfo.json").ToJsonString() });
        game.LoadingScene = static () => new SceneObject("loading").Add<LoadingWindow>();
        ClientNetMng.EnterScene(id);
        Assert.True(game.StepUntil(() => SceneObject.Find(root) != null), "The scene did not open.");
        game.Step(3);

        Assert.Equal(160, SceneMng.Instance.MapWidth);
        Assert.True(SceneMng.Instance.IsPass(x, z, EMU.NoOwner));
        Assert.True(Camera.Main != null && SceneObject.Find("mainlight")!.Get<Light>() != null);
        // A ray from above hits the ground at the height stored in the grid.
        Assert.True(Physics.Ray(new Ray(new Vector3(x, 80, z), -Vector3.Up), out var hit, 200, 1 << Layers.Number("Ground")));
        Assert.Equal(SceneMng.Instance.GetNodePosition(x, z).y, hit.Point.y, 0.25f);
        Assert.DoesNotContain(game.TakeErrors(), static e => e.Contains("/Scene/", StringComparison.Ordinal));
    }
}
