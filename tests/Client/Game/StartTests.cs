/*
 * Drives the start of the game by hand and checks what exists before and after it. Most tests
 * create a GameFixture with start: false, so that only the engine runs. They then create the game
 * manager, step one frame and, for a whole start, add the scripts and let Start run InitGameThread
 * to its end. The game manager is reached through static members, so static settings are changed
 * after the fixture exists and before the frame that uses them.
 */
using Engine;
using Games.GlobeDefine;
using GCGame.Table;
using KRCommon;

public class StartTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_start_runs_once_and_creates_the_services(bool inThread)
    {
        using var world = new GameFixture(start: false);
        GameManager.IsLoadInThread = inThread;
        var game = GameFixture.CreateGameManager();
        Assert.Same(game, GameManager.gameManager);
        Assert.NotNull(GameManager.ObjPool.GetBareObjectPool("CG_PING"));
        Assert.True(game.SoundManager == null);
        world.Step();
        GameFixture.AddScripts();

        Start(world, game);
        Assert.Null(game.StartError);
        Assert.False(GlobeVar.s_FirstInitGame);
        Assert.NotNull(game.MissionManager);
        Assert.True(game.ClientNetMng != null && game.ClientNetMngForLua != null && game.SearchManager != null && game.PowerSavingWatcher != null);

        // A repeated InitGameThread is done as soon as it is started and keeps the tables that
        // were loaded.
        var tables = game.TableManager;
        Assert.True(game.StartTask(game.InitGameThread()).Done);
        Assert.Same(tables, game.TableManager);
    }

    [Fact]
    public void The_game_can_start_and_end_twice_in_one_process()
    {
        // The fixture is disposed at the end of each pass. The second pass therefore fails if the
        // first one left saved files behind, or the server ID "5" that it sets below.
        for (var run = 0; run < 2; run++)
        {
            using var world = new GameFixture(start: false);
            GameManager.IsLoadInThread = true;
            Assert.Empty(Directory.GetFiles(Folders.Persistent, "*", SearchOption.AllDirectories));
            var game = GameFixture.CreateGameManager();
            world.Step();
            GameFixture.AddScripts();
            Start(world, game);
            var parts = new List<Component>();
            game.Object.GetAll(parts);
            Assert.Equal(
                ["Transform", "GameManager", "LuaManager", "SoundManager", "EffectManager", "ClientNetMng", "AutoSearchManager",
                 "ClientNetMngForLua", "FPSWatcher", "PowerSavingWatcher", "Photographer", "ShareManager"], parts.Select(part => part.GetType().Name));

            Assert.Equal("-1", game.PlayerDataPool.GetCurrentServerID());
            game.PlayerDataPool.SetCurrentServerID("5");
            game.ReLogin();
            world.Step(3);
            game.ReChooseRole();
            world.Step(3);
            Assert.Equal(0, game.RunningScene);
            Assert.True(game.StartTask(game.InitGameThread()).Done);
        }
        Assert.True(GameManager.gameManager == null);
        Assert.Equal("Game manager instance doesn't exist.", Assert.Throws<InvalidOperationException>(() => GameManager.Log).Message);
    }

    /// <summary>Advances the game until the first start-up is complete. Worker threads need real time for this.</summary>
    static void Start(GameFixture world, GameManager game)
    {
        var start = game.StartTask(game.InitGameThread());
        // At most 2000 frames are tried. With worker threads each one waits 5 ms, which allows at
        // least 10 seconds. A start that stops at a bad table is also done, so callers check
        // StartError themselves.
        for (var i = 0; i < 2000 && !start.Done; i++)
        {
            if (GameManager.IsLoadInThread) Thread.Sleep(5);
            world.Step();
        }
        Assert.True(start.Done);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_missing_or_damaged_table_stops_the_start_and_is_named(bool missing)
    {
        using var world = new GameFixture(start: false);
        // The fixture's constructor installs its own loader, so it can only be wrapped afterwards.
        // Every table except SceneInfo still comes from it.
        var load = TableManager.LoadFunc;
        TableManager.LoadFunc = file => !file.StartsWith("SceneInfo.") ? load(file) : missing ? null : [8, 0, 0, 0, 9, 9, 9, 9, 9, 9, 9, 9];
        var game = GameFixture.CreateGameManager();
        world.Step();
        Start(world, game);
        Assert.Contains("SceneInfo", game.StartError);
        // The failure is logged exactly once, with the text of StartError. Taking it here also
        // keeps Dispose from failing the test.
        Assert.Equal([game.StartError!], world.TakeErrors());
        Assert.True(GlobeVar.s_FirstInitGame);
        Assert.True(game.SoundManager == null);
    }

    [Fact]
    public void A_second_game_manager_is_removed_without_side_effects()
    {
        using var world = new GameFixture();
        var first = GameManager.gameManager;
        var pools = GameManager.ObjPool;
        var second = GameFixture.CreateGameManager();
        second.m_loadErrorNum = 7;
        world.Step();
        // The variable still holds the object, but a destroyed object compares equal to null.
        Assert.True(second == null);
        // If the second game manager had run for a frame, it would have reset this value and created a second script state.
        Assert.Equal(7, second!.m_loadErrorNum);
        Assert.Same(first, GameManager.gameManager);
        Assert.Same(pools, GameManager.ObjPool);
        Assert.NotNull(pools.GetBareObjectPool("CG_PING"));
        Assert.NotNull(PacketDistributed.CreatePacket(MessageID.PACKET_CG_PING));
    }

    [Theory]
    [InlineData("a debugger component")]
    [InlineData("a log component", typeof(DebuggerManager))]
    [InlineData("a AppVersionManager", typeof(DebuggerManager), typeof(LogManager))]
    public void An_incomplete_template_is_reported(string missing, params Type[] parts)
    {
        // Each case adds one more part, and the report names the first that is missing. No frame
        // is stepped, so the check runs while the game manager is added.
        using var world = new GameFixture(start: false);
        var root = new SceneObject("broken");
        foreach (var part in parts) root.Add(part);
        root.Add<GameManager>();
        Assert.Contains($"You don't have {missing} along with the game manager.", Assert.Single(world.TakeErrors()));
        Assert.True(GameManager.gameManager == null);
    }

    /// <summary>
    /// A device is weak with less than 768 of memory or fewer than 2 processors. Each weak case
    /// misses just one limit.
    /// </summary>
    [Theory]
    [InlineData(768, 2, false)]
    [InlineData(767, 2, true)]
    [InlineData(768, 1, true)]
    public void Weak_devices_are_detected(int memory, int processors, bool weak)
    {
        using var world = new GameFixture(start: false);
        (var formerMemory, var formerProcessors) = (Device.Memory, Device.Processors);
        (Device.Memory, Device.Processors) = (memory, processors);
        var game = GameFixture.CreateGameManager();
        // The first frame still sees the replaced device values. They are put back before the
        // assertion, so a failed comparison does not pass them on to other tests.
        world.Step();
        (Device.Memory, Device.Processors) = (formerMemory, formerProcessors);
        Assert.Equal((weak, weak, weak ? 0.09f : 0.05f), (game.IsLow, game.IsLowAndroid, game.m_NPCRefreshTime));
    }
}
