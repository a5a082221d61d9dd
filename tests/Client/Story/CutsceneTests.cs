/*
 * Plays cutscenes and camera flights from small tables and prefabs written for the tests, and
 * checks how DramaAnimManager ends them. Start begins a cutscene and counts its notifications,
 * while AddFlights and StartFlight do the groundwork for camera flights. Time passes only when a
 * test steps the game, so a check directly after a call shows what that call did by itself.
 * Further tests cover the music, the dark screen, hidden objects and a destroyed manager.
 */
using ClientTests.Net;
using Connection;
using Engine;
using static GlobalDefine;

/// <summary>Tests for the end of cutscenes. However a cutscene ends, its caller must be notified exactly once, and everything must be restored.</summary>
public sealed class CutsceneTests : IDisposable
{
    /// <summary>
    /// Each row of CutScenePath stands for a case: 1 is short, 2 names a prefab that the
    /// constructor does not write, 3 has no Cutscene component, 4 and 5 share the 12-second prefab,
    /// 6 contains an actor with the npcID 999, and 7 loops. There is no row 9, which a test uses as
    /// an unknown cutscene.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["SceneInfo"] = """[{ "Id": 101, "ScnNum": 5, "BGMFileId": -1 }]""",
        ["CutScenePath"] = """
            [{ "Id": 1, "Path": "story", "SceneID": 101, "BlackScreenType": 1 }, { "Id": 2, "Path": "lost", "SceneID": 101, "BlackScreenType": 1 },
            { "Id": 3, "Path": "hollow", "SceneID": 101 }, { "Id": 4, "Path": "long", "SceneID": 101, "BlackScreenType": 3 },
            { "Id": 5, "Path": "long", "SceneID": 101, "BlackScreenType": 2 },
            { "Id": 6, "Path": "alone", "SceneID": 101, "BlackScreenType": 1 }, { "Id": 7, "Path": "loop", "SceneID": 101, "BlackScreenType": 1 }]
            """,
        ["DramaAnimation"] = """[{ "Id": 5, "CameraAnimation": "Flights/over" }, { "Id": 6, "CameraAnimation": "Flights/under" }]""",
    });
    readonly DramaAnimManager stories;
    /// <summary>
    /// Counts two separate notifications: ends those of OnCutSceneEnded, latest those of the
    /// callback that is passed along with a time of 99.
    /// </summary>
    int ends, latest;

    public CutsceneTests()
    {
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "story", InstalledBundle.Template("story",
            """{ "name": "story", "components": [ { "type": "Cutscene", "duration": 0.5 }, "CutsceneInit" ] }"""));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "long", InstalledBundle.Template("long",
            """{ "name": "long", "components": [ { "type": "Cutscene", "duration": 12 }, "CutsceneInit" ] }"""));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "loop", InstalledBundle.Template("loop",
            """{ "name": "loop", "components": [ { "type": "Cutscene", "duration": 0.2, "isLooping": true }, "CutsceneInit" ] }"""));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "alone", InstalledBundle.Template("alone", """
            { "name": "alone", "components": [ { "type": "Cutscene", "duration": 0.5 }, "CutsceneInit" ],
              "children": [ { "name": "nobody", "components": [ { "type": "InitActor", "npcID": 999 }, "ActorTrackGroup" ] } ] }
            """));
        InstalledBundle.Write(BundleManager.PathCutscenePrefab, "hollow", InstalledBundle.Template("hollow", """{ "name": "hollow" }"""));
        ClientNetMng.GetInstance().CreateMainClientCI();
        GameManager.gameManager.RunningScene = 101;
        stories = new SceneObject("stories").Add<DramaAnimManager>();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Sets OnCutSceneEnded only after starting. A cutscene that is replaced thus reports to the
    /// handler from its own Start, and a cutscene that fails must report later than this call, or
    /// its end would not be counted.
    /// </summary>
    void Start(int cutscene)
    {
        stories.StartPlayCutSceneWithTimeCallBack(cutscene, new() { time = 99f, callback = () => latest++ });
        stories.OnCutSceneEnded = () => ends++;
    }

    /// <summary>
    /// The second value tells whether an error must be logged. Cutscenes that cannot be played
    /// properly must still end and notify, just like 1 and 4, which end without errors.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    [InlineData(3, true)]
    [InlineData(4, false)]
    [InlineData(6, true)]
    [InlineData(9, true)]
    public void Every_cutscene_ends_once(int cutscene, bool fails)
    {
        Start(cutscene);
        Assert.True(game.StepUntil(() => ends > 0));
        // A second notification may come late, so 60 more steps pass before both counters are
        // compared with 1.
        game.Step(60);
        Assert.Equal((1, 1, false, DramaAnimManager.DramaType.None), (ends, latest, DramaAnimManager.isPlayingCutscene, stories.cutSceneType));
        Assert.Equal(ClientNetConnectType.OnLine, GameManager.gameManager.ClientNetType);
        Assert.Equal(fails, game.TakeErrors().Length > 0);
    }

    [Fact]
    public void A_skipped_cutscene_ends_at_once()
    {
        var link = new RecordedLibrary();
        ConnectionLibrary.Current = link;
        ObjManager.Instance.PlayerCha = MovementWorld.Create(1, ClientChaType.ClientCha_MainPlayer, 50f, 50f);
        Start(1);
        // Skips only after the client has switched to Client_Local, so that OnLine below proves a
        // change back.
        Assert.True(game.StepUntil(static () => GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local));
        stories.StopCurCutScene();
        game.Step(2);
        Assert.Equal((1, ClientNetConnectType.OnLine), (ends, GameManager.gameManager.ClientNetType));
        // The server is notified of the cutscene that was watched.
        Assert.Equal(["FE00014908011001"], link.Frames);
    }

    /// <summary>
    /// The second value is the number of steps before the replacement. With 0, the cutscene is
    /// replaced before the game has taken a single step.
    /// </summary>
    [Theory]
    [InlineData(5, 0)]
    [InlineData(5, 3)]
    [InlineData(5, 10)]
    [InlineData(7, 30)]
    public void A_new_cutscene_replaces_the_current_one(int last, int later)
    {
        Start(last);
        game.Step(later);
        Start(1);
        // The replaced cutscene must report its end during the second Start, as no step has passed
        // since.
        Assert.Equal(1, ends);
        Assert.True(game.StepUntil(() => ends > 1));
        game.Step(60);
        Assert.Equal((2, false), (ends, DramaAnimManager.isPlayingCutscene));
    }

    [Fact]
    public void Music_that_has_ended_does_not_restart_after_a_cutscene()
    {
        SoundBox.Fill(game, 0.2f, [1], SoundBox.Row(1));
        GameManager.gameManager.SoundManager.PlayBGMusic(1, 0f, 0f);
        Assert.True(game.StepUntil(static () => SoundBox.Heard == "1"));
        // The music must first be heard and then stop by itself. Without both waits, the silence
        // below could also mean that it had never started.
        Assert.True(game.StepUntil(static () => SoundBox.Heard.Length == 0));
        Start(1);
        Assert.True(game.StepUntil(() => ends > 0));
        for (var i = 0; i < 10; i++)
        {
            // Checking after each step also catches music that restarts only for a moment.
            game.Step();
            Assert.Equal("", SoundBox.Heard);
        }
    }

    [Fact]
    public void The_screen_does_not_stay_dark()
    {
        new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        Start(5);
        var mask = stories.FadeEffect.Get<MeshRenderer>()!;
        // A child of the manager shows that the cutscene object exists. The mask must be on by
        // then, and go off within StopCurCutScene, without another step.
        Assert.True(game.StepUntil(() => stories.Transform.ChildCount > 0));
        Assert.True(mask.Enabled);
        stories.StopCurCutScene();
        Assert.False(mask.Enabled);

        Start(4);
        game.Step(10);
        stories.StopCurCutScene();
        EngineObject.DestroyNow(stories.Object);
        game.Step(2);
        // The variable still holds its reference, so this passes because a destroyed object
        // compares equal to null.
        Assert.True(mask == null);
        Assert.Equal(2, ends);
    }

    /// <summary>The gate was hidden by an earlier cutscene, so this one has to find it among the hidden objects.</summary>
    [Theory]
    [InlineData("gate")]
    [InlineData("yard/gate")]
    public void A_hidden_object_appears_for_its_animation(string name)
    {
        // The clip belongs to a child of the hidden gate, so the child is active in the tree only
        // if the gate has been activated too. Initialize must not do that yet; Trigger must.
        SceneObject gate = new("gate"), wings = new("wings");
        gate.Transform.SetParent(new SceneObject("yard").Transform, false);
        wings.Transform.SetParent(gate.Transform, false);
        wings.Add<ClipPlayer>().Add(new Clip(), "open");
        gate.Active = false;
        var opening = new SceneObject("event").Add<SceneObjectPlayAnimEvent>();
        (opening.SceneObjectName, opening.AnimationClipName) = (name, "open");
        opening.Initialize();
        Assert.False(gate.Active);
        opening.Trigger();
        Assert.True(wings.ActiveInTree);
    }

    [Fact]
    public void A_destroyed_cutscene_player_starts_nothing()
    {
        EngineObject.DestroyNow(stories.Object);
        // The field still refers to the destroyed manager, so the calls reach it and must throw
        // without leaving the playing state set.
        Assert.Throws<InvalidOperationException>(() => Start(1));
        Assert.Throws<InvalidOperationException>(() => stories.EnableBlackScreen(true));
        Assert.False(DramaAnimManager.isPlayingCutscene);
    }

    /// <summary>
    /// Gives the manager a new camera with an empty clip for each name, so a flight is found only
    /// if its name is among them.
    /// </summary>
    void AddFlights(params string[] names)
    {
        stories.DramaCamera = new SceneObject("flying").Add<Camera>();
        var flights = stories.DramaCamera.Object.Add<ClipPlayer>();
        foreach (var name in names) flights.Add(new Clip(), name);
    }

    /// <summary>
    /// Replaces the table by a single row. The reset is needed so that the new text is read instead
    /// of rows loaded before.
    /// </summary>
    void StartFlight(string name)
    {
        game.Tables["DramaAnimation"] = $$"""[{ "Id": 5, "CameraAnimation": "{{name}}" }]""";
        GCGame.Table.TableManager.Reset();
        stories.SetDramaAnimData(5, 0f);
    }

    /// <summary>
    /// In "/Flights/over" the last slash is at index 8, which leaves "over". In "/over" it is at
    /// index 0, so the clip must bear the whole name.
    /// </summary>
    [Theory]
    [InlineData("over", "over")]
    [InlineData("Flights/far/over", "over")]
    [InlineData("/Flights/over", "over")]
    [InlineData("/over", "/over")]
    public void The_name_of_a_camera_flight_follows_the_last_slash_unless_that_is_the_first_character(string name, string clip)
    {
        AddFlights(clip);
        StartFlight(name);
        Assert.Equal(DramaAnimManager.DramaType.Camera, stories.cutSceneType);
    }

    /// <summary>
    /// All rows log the error, but scripts are not called for an empty name, nor for "Flights/",
    /// where nothing follows the slash.
    /// </summary>
    [Theory]
    [InlineData("lost", DramaAnimManager.DramaType.None, 1)]
    [InlineData("lost", DramaAnimManager.DramaType.Camera, 1)]
    [InlineData("lost", DramaAnimManager.DramaType.Story, 0)]
    [InlineData("", DramaAnimManager.DramaType.None, 0)]
    [InlineData("Flights/", DramaAnimManager.DramaType.None, 0)]
    public void Scripts_are_notified_of_a_missing_flight_unless_a_cutscene_is_playing(string name, DramaAnimManager.DramaType playing, int calls)
    {
        AddFlights("over");
        if (playing == DramaAnimManager.DramaType.Camera) StartFlight("over");
        else if (playing == DramaAnimManager.DramaType.Story) Start(1);
        // The counter is installed after the first flight or cutscene has started, so it counts
        // only the calls caused by the missing flight.
        LuaManager.GetInstance().DoString("calls = 0  CutSceneSkipLogic = { SetStopPlayingCutscene = function() calls = calls + 1 end }");
        StartFlight(name);
        Assert.Contains("Cannot play the camera animation", Assert.Single(game.TakeErrors()));
        Assert.Equal((calls, playing == DramaAnimManager.DramaType.Story), (LuaManager.GetInstance().DoString<int>("return calls"), DramaAnimManager.isPlayingCutscene));
    }

    [Fact]
    public void A_camera_flight_releases_the_camera_for_whatever_plays_next()
    {
        var eye = new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        var sight = eye.CullingMask;
        AddFlights("over");
        var flights = 0;
        for (var i = 0; i < 2; i++)
        {
            stories.SetDramaAnimData(5, 0f);
            stories.OnSetDramaAnimEnded = () => flights++;
            // In the first round no flight has ended. In the second, starting a flight has ended
            // the first one, so the count equals i. The culling mask is 0 during a flight, so the
            // main camera draws no layer.
            Assert.Equal((i, 0), (flights, eye.CullingMask));
        }
        Start(1);
        Assert.Equal((2, sight), (flights, eye.CullingMask));
        // The roles are now reversed: the flight ends the running cutscene, whose handler raises
        // ends to 1.
        stories.SetDramaAnimData(5, 0f);
        Assert.Equal((1, DramaAnimManager.DramaType.Camera), (ends, stories.cutSceneType));
        stories.StopCurAnimition();
        Assert.Equal((sight, DramaAnimManager.DramaType.None), (eye.CullingMask, stories.cutSceneType));
    }
}
