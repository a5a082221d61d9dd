/*
 * Runs whole scene changes against small packed scenes, from the request through the loading scene
 * to the opened scene or back to the login. Each test packs the bundles it needs, requests a scene
 * by ID or by a server message, and steps the game until the object "place" or the expected scene
 * ID appears. RunningScene is -1 during a change and 0 at the login. Tests with a cutscene also
 * watch IsLoadingScene, which stays set until the player may start.
 */
using System.Text;
using Engine;

/// <summary>Tests for scene changes, and for the return to the login screen if a change fails.</summary>
public sealed class SceneChangeTests : IDisposable
{
    /// <summary>
    /// Five IDs share the file name "story", so packing that one scene is enough for each test of
    /// special behaviour by ID.
    /// </summary>
    static readonly string Rows =
        $"[{Row(101, "village")}, {Row(102, "pass")}, {Row(13, "story")}, {Row(14, "story")}, {Row(28, "story")}, {Row(64, "story")}, {Row(198, "story")}]";

    static string Row(int id, string name) => $$"""{ "Id": {{id}}, "ScnName": "{{name}}", "FileName": "{{name}}", "BGMFileId": -1 }""";

    /// <summary>
    /// The only object of a packed scene. The tests wait for its name to learn that the scene has
    /// opened.
    /// </summary>
    const string Scene = """{ "name": "place", "components": [ { "type": "Games.Scene.SceneLogic" } ] }""";

    readonly GameFixture game = new(new()
    {
        ["SceneInfo"] = Rows,
        ["DramaAnimation"] = """[{ "Id": 3, "CameraAnimation": "flight" }, { "Id": 4, "CameraAnimation": "flight" }]""",
    })
    {
        // These scenes have no camera, cutscenes or characters.
        ExpectedErrors =
        [
            "can not find the MainCamera", "Cannot play the camera animation", "There is no cutscene", "GetProfessionID", "Profession is not exist", "tutorial",
            "load scene fail", "Cannot read the map file",
        ],
    };

    public SceneChangeTests() => game.LoadingScene = static () => new SceneObject("loading").Add<LoadingWindow>();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Writes the two bundles that a scene change reads: the scene template and the walk grid. The
    /// grid's bundle must be named after the scene with ".scn.txt" added, and the asset inside each
    /// bundle has the same name as the bundle.
    /// </summary>
    internal static void Pack(string scene, byte[] map, string template = Scene)
    {
        InstalledBundle.Write(BundleManager.PathSceneData, scene, PackedAsset.Pack(scene, "scene", Encoding.UTF8.GetBytes(template)));
        InstalledBundle.Write(BundleManager.PathMapData, scene + ".scn.txt", PackedAsset.Pack(scene + ".scn.txt", "text", map));
    }

    static int Running => GameManager.gameManager.RunningScene;

    [Fact]
    public void A_scene_opens_with_its_map_after_a_loading_scene()
    {
        Pack("village", SceneMngTests.Map(8, 4));
        ClientNetMng.EnterScene(101);
        // The old scene stops counting as running as soon as the request is made, before any frame
        // has passed.
        Assert.Equal(-1, Running);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        Assert.Equal((101, 8), (Running, SceneMng.Instance.MapWidth));
        Assert.True(SceneObject.Find("loading") == null);
    }

    [Fact]
    public void The_last_requested_scene_change_wins_whenever_it_is_requested()
    {
        Pack("village", SceneMngTests.Map(8, 4));
        Pack("pass", SceneMngTests.Map(4, 4));
        // Each round interrupts the first change at a different stage, from 1 to 16 frames after
        // its request. The grids differ in width, 8 for "village" and 4 for "pass", so a grid left
        // over from the abandoned change would be noticed.
        for (var frames = 1; frames <= 16; frames++)
        {
            ClientNetMng.EnterScene(101);
            game.Step(frames);
            ClientNetMng.EnterScene(102);
            Assert.True(game.StepUntil(static () => (Running, Scenes.Active.Name) == (102, "pass")), $"The scene does not open after {frames} frames.");
            // Leaves time for late results of the abandoned change to arrive. They must neither
            // replace the scene or its grid nor keep the bundle of "village" loaded.
            game.Step(20);
            Assert.Equal((102, 4, "pass"), (Running, SceneMng.Instance.MapWidth, Scenes.Active.Name));
            Assert.True(Bundle.Find("village") == null);
        }
    }

    [Fact]
    public void A_missing_scene_leads_back_to_the_login()
    {
        // The ID is in the table but nothing has been packed, so the change starts and fails only
        // while loading.
        ClientNetMng.EnterScene(101);
        Assert.True(game.StepUntil(static () => Running == 0));
        game.Step(4);
        Assert.Equal("Login", Scenes.Active.Name);
        Assert.Contains("load scene fail", game.TakeErrors());
    }

    /// <summary>Late messages from the last session must not take the player out of the login scene again.</summary>
    [Fact]
    public void After_an_unknown_scene_the_next_scene_message_is_ignored()
    {
        var library = new ClientTests.Net.RecordedLibrary();
        Connection.ConnectionLibrary.Current = library;
        ClientNetMng.GetInstance().CreateMainClientCI();
        Pack("village", SceneMngTests.Map(8, 4));
        // Scene 999 is not in the table, but 101 is and its bundles exist. If the second message
        // got through, the village would open and the final check would fail.
        library.Deliver(Server.Net.LegacyPackets.EnterScene(999, 7, 0, 999, 2f, 2f), Server.Net.LegacyPackets.EnterScene(101, 7, 0, 101, 2f, 2f));
        Assert.True(game.StepUntil(static () => Running == -1));
        Assert.True(game.StepUntil(static () => Running == 0));
        ClientNetMng.GetInstance().SetLoadingScn(false); // In the real game, the login windows reset this flag.
        game.Step(100);
        Assert.Equal((0, "Login"), (Running, Scenes.Active.Name));
    }

    /// <param name="canFly">Whether the camera has the clip for the flight. If not, the scene opens without a flight.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_visit_starts_with_a_camera_flight(bool canFly)
    {
        var stories = new SceneObject("stories").Add<DramaAnimManager>();
        // The manager and its camera are created before the scene change, so they have to survive
        // it.
        stories.Object.Survive();
        stories.DramaCamera = new SceneObject("eye").Add<Camera>();
        stories.DramaCamera.Object.Survive();
        var flight = new Clip();
        // Clip.Rate + 1 samples enclose Clip.Rate intervals, which makes the flight one second
        // long. It is therefore still running after 10 steps and over after 30 more.
        flight.SetTrack("", [.. Enumerable.Repeat(Vector3.One, (int)Clip.Rate + 1)], [], []);
        if (canFly) stories.DramaCamera.Object.Add<ClipPlayer>().Add(flight, "flight");
        ClientNetMng.GetInstance().CreateMainClientCI();
        Pack("story", SceneMngTests.Map(8, 4));
        ClientNetMng.EnterScene(28);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        game.Step(10);
        // The loading flag stays set during the flight. Without the clip, both flags are already
        // false here.
        Assert.Equal((canFly, canFly), (ClientNetMng.IsLoadingScene, DramaAnimManager.isPlayingCutscene));
        game.Step(30);
        Assert.Equal((false, false), (ClientNetMng.IsLoadingScene, DramaAnimManager.isPlayingCutscene));
    }

    [Fact]
    public void Some_scenes_show_an_image_when_they_open()
    {
        // The stub stores its second argument in a global variable, because the first is the table
        // itself. The expected 13 is the picture passed for scene 198, not a scene ID.
        LuaManager.GetInstance().DoString("StoryPicShowUILogic = { ShowPic = function(_, picture) shown = picture end }");
        Pack("story", SceneMngTests.Map(8, 4));
        ClientNetMng.EnterScene(198);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        Assert.Equal((13, false), (LuaManager.GetInstance().DoString<int>("return shown"), ClientNetMng.IsLoadingScene));
    }

    [Theory]
    [InlineData(13, "ZhuYaoYingDiLogic", typeof(ZhuYaoYingDiLogic))]
    [InlineData(14, "NewBieCopySceneLogic", typeof(NewBieCopySceneLogic))]
    [InlineData(64, "CSLWCopySceneLogic", typeof(FBCSLWAnimationTrigger))]
    public void Some_scenes_have_their_own_logic(int scene, string name, Type logic)
    {
        Pack("story", SceneMngTests.Map(8, 4));
        ClientNetMng.EnterScene(scene);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        // The logic is found by the name of its object, which need not match the component: scene
        // 64 has an FBCSLWAnimationTrigger on "CSLWCopySceneLogic".
        Assert.True(SceneObject.Find(name)!.Get(logic) != null);
        // The missing cutscene of the tutorial is reported one frame later.
        game.Step();
    }

    [Fact]
    public void A_scene_opens_at_once_if_its_first_cutscene_cannot_start()
    {
        // This manager gets no camera, so the flight of scene 28 cannot start. The loading flag,
        // set by the request, must then be cleared without a flight to wait for.
        new SceneObject("stories").Add<DramaAnimManager>().Object.Survive();
        ClientNetMng.GetInstance().CreateMainClientCI();
        Pack("story", SceneMngTests.Map(8, 4));
        ClientNetMng.EnterScene(28);
        Assert.True(ClientNetMng.IsLoadingScene);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        game.Step(2);
        Assert.False(ClientNetMng.IsLoadingScene);
    }

    [Fact]
    public void A_damaged_map_results_in_an_empty_grid()
    {
        // Three bytes are too short even for the header of a map. The scene itself still opens,
        // but with a grid of width 0.
        Pack("village", [1, 2, 3]);
        ClientNetMng.EnterScene(101);
        Assert.True(game.StepUntil(static () => SceneObject.Find("place") != null));
        Assert.Equal(0, SceneMng.Instance.MapWidth);
    }
}
