/*
 * Tests how GameManager restarts levels, picks the connection type, frees pools, asks for the
 * server time, returns to the login and saves power, and how KeyBoardManager maps keys. xUnit
 * creates a new instance for each test case, so each gets its own GameFixture with the small
 * tables below, and Dispose ends it. Tests act on the manager through Game, let time pass with
 * world.Step, and collect logged errors with world.TakeErrors.
 */
using Engine;
using Games.GlobeDefine;
using Games.Scene;

public sealed class GameManagerTests : IDisposable
{
    /// <summary>
    /// The tests depend on these rows: 102 has no LocalCopyScn, 103 has the value 2, and 999 is
    /// absent on purpose. The values 60 and 20 return in the power saving test as the waiting time
    /// and the screen brightness.
    /// </summary>
    readonly GameFixture world = new(new()
    {
        ["SceneInfo"] = """[{"Id":14,"LocalCopyScn":1},{"Id":101,"FileName":"a","LocalCopyScn":1},{"Id":102,"FileName":"a"},{"Id":103,"LocalCopyScn":2}]""",
        ["ConfigForClientAndServer"] = """[{"Type":14,"Value":60},{"Type":15,"Value":20}]""",
    });

    static GameManager Game => GameManager.gameManager;

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_level_can_be_restarted_without_reloading_its_scene()
    {
        // The presence of this component selects the restart without loading; the next test leaves
        // it out and gets a full reload.
        var logic = new SceneObject("logic").Add<SceneLogic>();
        Assert.Same(logic, Game.SceneLogic);
        var shadow = new SceneObject("MainPlayerShadowProjector");
        // Scene 999 is not in the table, so the request must leave the shadow alone.
        Game.ReloadLevelWithoutReloadScn(999);
        Assert.False(shadow.IsDoomed);

        // For a known scene the shadow is doomed at once, but the restart only completes during
        // the next step, hence the flags are checked on both sides of it.
        Game.ReloadLevelWithoutReloadScn(102);
        Assert.True(shadow.IsDoomed);
        Assert.True(Game.ClientNetMng.bLoadingScn);
        Assert.False(Game.m_isLevelRestartOk);
        world.Step();
        Assert.False(Game.ClientNetMng.bLoadingScn);
        Assert.True(Game.m_isLevelRestartOk);
        // Ignore errors about missing templates. They are part of the content, which might not be installed.
        world.TakeErrors();
    }

    [Fact]
    public void Without_scene_logic_the_scene_is_reloaded_completely()
    {
        Game.RunningScene = 102;
        Game.ReloadLevelWithoutReloadScn(102);
        // The scene changes after the request, and 101 is the one loaded next. So the reload goes
        // by RunningScene when the step runs, not by the argument 102.
        Game.RunningScene = 101;
        world.Step();
        // The loading scene opens first.
        Assert.Equal((-1, 101, true), (Game.RunningScene, LoadingWindow.NextSceneID, Game.m_isLevelRestartOk));
        Assert.Equal(["ReStartThisLevel sceneLogic is null, will not call resetinit function"], world.TakeErrors());
    }

    [Theory]
    [InlineData(14, GlobalDefine.ClientNetConnectType.Client_Local)]
    [InlineData(101, GlobalDefine.ClientNetConnectType.HalfOnLine)]
    [InlineData(103, GlobalDefine.ClientNetConnectType.OnLine)]
    [InlineData(999, GlobalDefine.ClientNetConnectType.HalfOnLine)]
    public void The_scene_determines_what_the_server_controls(int scene, GlobalDefine.ClientNetConnectType type)
    {
        // Starting from HalfOnLine shows that 14 and 103 really switch the type, while the unknown
        // scene 999 ends with the type it started with.
        Game.ClientNetType = GlobalDefine.ClientNetConnectType.HalfOnLine;
        Game.RunningScene = scene;
        Game.ValidClientNetType();
        Assert.Equal(type, Game.ClientNetType);
    }

    [Fact]
    public void Only_serious_memory_warnings_clear_the_pools()
    {
        ListPool.Instance.Get(out List<int> lent, 20);
        // The limit is inclusive: level 39 keeps the pool, and 40 empties it.
        Game.OnLowMemoryWarning(39);
        Assert.Equal(1, ListPool.Instance.Size());
        Game.OnLowMemoryWarning(40);
        Assert.Equal(0, ListPool.Instance.Size());
    }

    [Fact]
    public void Only_one_loop_requests_the_server_time()
    {
        world.Server.Step(0);
        var seen = new List<float>();
        Game.BeginReqServerTimeLoop();
        // The second call is the point of the test: a second loop running beside the first could
        // show up as extra requests.
        Game.BeginReqServerTimeLoop();
        for (var second = 1; second <= 30; second++)
        {
            // Four steps of a quarter second make one second per pass.
            world.Step(2, 0.5f / 2f);
            world.Step(2, 0.5f / 2f);
            if (Game.IsCallPending(nameof(GameManager.SetHaveLag)))
            {
                seen.Add(second);
                // Cancelling the pending call keeps one request from being counted again in the
                // next pass. Over 30 seconds this leaves 12 and 24.
                Game.CancelCalls(nameof(GameManager.SetHaveLag));
            }
        }
        Assert.Equal([12f, 24f], seen);
    }

    [Fact]
    public void A_script_error_does_not_prevent_the_return_to_the_login()
    {
        // Replaces the script table with one whose function fails, so ReLogin must get past the
        // error and still reset the slot from 3 to -1.
        LuaManager.GetInstance().DoString("MissionManager = { ClearUpMissionData = function() error('broken') end }");
        PlayerPreferenceData.LastServerIP = "";
        Game.PlayerDataPool.CreateRoleSlot = 3;
        Game.ReLogin();
        Assert.Equal((-1, LoginUILogic.LoginSelect.ReLogin), (Game.PlayerDataPool.CreateRoleSlot, LoginUILogic.LoginSelectType));
        Assert.Contains("broken", Assert.Single(world.TakeErrors()));
    }

    [Fact]
    public void An_idle_player_saves_power_until_the_next_input()
    {
        UIEventDefaultHandler.ConfigUIEventDefaultHandler(new SceneObject("windows"));
        var watcher = Game.PowerSavingWatcher;
        Assert.Equal((60f, 20), (watcher.WaitUserTouchEventTime, watcher.WillSetScreenBrightness));
        // These 65 seconds exceed the wait of 60, yet saving must not start, as the test has not
        // set a running scene so far.
        world.Step(130, 0.5f);
        Assert.False(watcher.bHasInPowerSavingModel);

        Game.RunningScene = 101;
        // Music is closed beforehand, so that waking must restore the earlier settings and not
        // simply open everything.
        PlayerPreferenceData.CloseBGMSound = true;
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        UIEventDefaultHandler.Instance!.ClearUserTouchTime();
        // 110 steps of 0.3 make 33 seconds, still under 60. The next 150 add 45, and the total of
        // 78 is past the limit.
        world.Step(110, 0.3f);
        Assert.False(watcher.bHasInPowerSavingModel);
        world.Step(150, 0.3f);
        Assert.True(watcher.bHasInPowerSavingModel && PlayerPreferenceData.CloseEffectSound && !PlayerPreferenceData.BShowNoticeUI);
        Assert.Equal((20, 0.2f, QualityLevel.VeryLow), (App.TargetFrameRate, GameWindow.Dim, EngineEffectsInterface.GetQualityLevel()));

        world.Run.PressKey(65);
        Assert.False(watcher.bHasInPowerSavingModel || PlayerPreferenceData.CloseEffectSound);
        Assert.True(PlayerPreferenceData.CloseBGMSound && PlayerPreferenceData.BShowNoticeUI);
        Assert.Equal((30, -1f, QualityLevel.High), (App.TargetFrameRate, GameWindow.Dim, EngineEffectsInterface.GetQualityLevel()));
    }

    [Fact]
    public void Keys_can_be_assigned_to_actions()
    {
        var keys = new KeyBoardManager();
        // Slots -1 and 15 must be refused, which is why looking up key 9 gives -1 below. Slot 1
        // stays unassigned, and code 0 must not match it.
        foreach (var (slot, code) in new[] { (-1, 9), (15, 9), (0, 'W'), (2, 'A'), (3, 'D') }) keys.SetKeyData(slot, code);
        Assert.Equal((-1, 2, -1), (keys.GetkeyIndex(0), keys.GetkeyIndex('A'), keys.GetkeyIndex(9)));
        float h = 0f, v = 0f;
        // With A and D held together the result is -1, so the two do not cancel out to 0.
        keys.GetPlayerMoveDirection(['D', 'W', 'A'], ref h, ref v);
        Assert.Equal((-1f, 1f), (h, v));
    }
}
