using Engine;
using static GlobalDefine;

/// <summary>However a cutscene ends, whoever asked for it hears so exactly once and finds everything as it was.</summary>
public sealed class CutsceneTests : IDisposable
{
    readonly GameFixture game = new(new()
    {
        ["SceneInfo"] = """[{ "Id": 101, "ScnNum": 5, "BGMFileId": -1 }]""",
        ["CutScenePath"] = """
            [{ "Id": 1, "Path": "story", "SceneID": 101, "BlackScreenType": 1 }, { "Id": 2, "Path": "lost", "SceneID": 101, "BlackScreenType": 1 },
            { "Id": 3, "Path": "hollow", "SceneID": 101 }, { "Id": 4, "Path": "long", "SceneID": 101, "BlackScreenType": 3 }]
            """,
    });
    readonly DramaAnimManager stories;
    int ends;

    public CutsceneTests()
    {
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "story", InstalledBundle.Template("story",
            """{ "name": "story", "components": [ { "type": "Cutscene", "duration": 0.5 }, "CutsceneInit" ] }"""));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "long", InstalledBundle.Template("long",
            """{ "name": "long", "components": [ { "type": "Cutscene", "duration": 12 }, "CutsceneInit" ] }"""));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "hollow", InstalledBundle.Template("hollow", """{ "name": "hollow" }"""));
        ClientNetMng.GetInstance().CreateMainClientCI();
        GameManager.gameManager.RunningScene = 101;
        stories = new SceneObject("stories").Add<DramaAnimManager>();
    }

    public void Dispose()
    {
        game.TakeErrors();
        game.Dispose();
    }

    void Ask(int cutscene)
    {
        stories.StartPlayCutScene(cutscene, -1);
        stories.OnCutSceneEnded = () => ends++;
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    [InlineData(3, true)]
    [InlineData(4, false)]
    [InlineData(9, true)]
    public void Every_cutscene_ends_once(int cutscene, bool fails)
    {
        Ask(cutscene);
        Assert.True(game.StepUntil(() => ends > 0));
        game.Step(60);
        Assert.Equal((1, false, DramaAnimManager.DramaType.None), (ends, DramaAnimManager.isPlayingCutscene, stories.cutSceneType));
        Assert.Equal(ClientNetConnectType.OnLine, GameManager.gameManager.ClientNetType);
        Assert.Equal(fails, game.TakeErrors().Length > 0);
    }

    [Fact]
    public void One_that_is_skipped_ends_at_once()
    {
        Ask(1);
        Assert.True(game.StepUntil(static () => GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local));
        stories.StopCurCutScene();
        game.Step(2);
        Assert.Equal((1, ClientNetConnectType.OnLine), (ends, GameManager.gameManager.ClientNetType));
    }

    [Fact]
    public void The_next_one_takes_the_place_of_the_last()
    {
        Ask(1);
        game.Step(3);
        Ask(1);
        Assert.True(game.StepUntil(() => ends > 0));
        game.Step(60);
        Assert.False(DramaAnimManager.isPlayingCutscene);
    }
}
