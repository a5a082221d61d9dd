/*
 * Tests how MainUILogic opens the windows of the main screen, reopens missing ones, and offers the
 * daily reward. The windows are packed into a test world, and the running scene decides which of
 * them belong on the screen. Adding MainUILogic to an object starts the process, so the scene and
 * the packed windows have to be ready before that. The results are then read from the window
 * manager after a number of frames.
 */
using Engine;

public class MainScreenTests
{
    /// <summary>
    /// Only scene 102 has a ScnType. The daily reward test treats it as a dungeon, where the reward
    /// must not open.
    /// </summary>
    const string scenes = """[{"Id": 14, "FileName": "a"}, {"Id": 101, "FileName": "b"}, {"Id": 102, "FileName": "c", "ScnType": 102}]""";

    /// <summary>
    /// These windows open in both scenes of the first test, whereas those in mainScreen open in 101
    /// but not in 14.
    /// </summary>
    static readonly UIPathData[] everywhere =
        [UIInfo.BackGround, UIInfo.CentreNotice, UIInfo.SceneNotice, UIInfo.KRRollNotice, UIInfo.CastBar, UIInfo.PlayerFrameNotice, UIInfo.ServerReconnectsLabel];

    static readonly UIPathData[] mainScreen =
        [UIInfo.JoyStickRoot, UIInfo.SkillBarRoot, UIInfo.PlayerFrameRoot, UIInfo.GroupInMain, UIInfo.MiniMap, UIInfo.KRMenuBar, UIInfo.FunctionButtonRoot,
            UIInfo.ExpRoot, UIInfo.ChatMainUI, UIInfo.TargetFrameRoot];

    /// <summary>
    /// Sets the running scene last but before the caller adds MainUILogic, which depends on it.
    /// </summary>
    static WindowWorld World(int scene)
    {
        var world = new WindowWorld(new() { ["SceneInfo"] = scenes });
        world.Pack([.. everywhere, .. mainScreen, UIInfo.ChatInfoRoot]);
        GameManager.gameManager.RunningScene = scene;
        return world;
    }

    [Theory]
    [InlineData(14, false)]
    [InlineData(101, true)]
    public void The_main_screen_opens_with_the_scene(int scene, bool complete)
    {
        using var world = World(scene);
        var screen = new SceneObject("MainUI").Add<MainUILogic>();
        // The windows open one per frame, because opening all of them at once would delay the new scene.
        world.Step(4);
        // After four frames at least one window and at most four may have been started. More would
        // mean that several were opened in one frame.
        Assert.InRange(everywhere.Count(window => world.Manager.IsUILoading(window.name) || world.Manager.IsUIShow(window)), 1, 4);
        world.Step(60);
        Assert.Same(screen, MainUILogic.Instance());
        Assert.All(everywhere, window => Assert.True(world.Manager.IsUIShow(window), window.name));
        Assert.All(mainScreen, window => Assert.Equal(complete, world.Manager.IsUIShow(window)));
    }

    /// <summary>
    /// The steps build on each other: each one changes a single obstacle, such as the news, a
    /// dungeon, a fight or another window, and checks whether the reward is open.
    /// </summary>
    [Fact]
    public void The_daily_reward_waits_until_the_player_is_not_busy()
    {
        using var world = new WindowWorld(new() { ["SceneInfo"] = scenes, ["GameFunctionOpenFlag"] = """[{"Id": 14, "ServerFlagIndex": 571}]""" });
        world.Pack(UIInfo.HouGongGao, UIInfo.RewardUIRoot, UIInfo.BackPackMenu, UIInfo.ChatInfoRoot);
        world.Game.ExpectedErrors = ["load single assetbundle none"]; // The windows of the main screen are not installed in this test.
        GameManager.gameManager.RunningScene = 102;
        var player = ClientNetMng.GetInstance().CreateMainClientCI();
        // The flag table links function 14 to server flag 571, so setting this flag unlocks the
        // function.
        player.SetFlag(571, 1);
        PlayerPreferenceData.ShowHouGongGaoOnceInDay = false;
        var screen = new SceneObject("MainUI").Add<MainUILogic>();
        // The news is not shown during a fight either.
        LuaManager.GetInstance().DoString("MissionManager = { SetMissionLoginState = function() offered = true end }");
        player.IsInBattleStatus = true;
        screen.RewardUIOpen();
        world.Step(60);
        LuaManager.GetInstance().DoString("assert(not offered)");
        player.IsInBattleStatus = false;
        // The mission offer no longer waits once the fight is over, but the open news window still
        // holds back the reward, as the next check shows.
        UIManager.ShowUI(UIInfo.HouGongGao);
        world.Step(60);
        LuaManager.GetInstance().DoString("assert(offered)");
        Assert.False(IsOpenAfter(() => { }));
        Assert.False(IsOpenAfter(() => UIManager.CloseUI(UIInfo.HouGongGao))); // The current scene is a dungeon.
        Assert.False(IsOpenAfter(() => (player.IsInBattleStatus, GameManager.gameManager.RunningScene) = (true, 101)));
        Assert.True(IsOpenAfter(() => player.IsInBattleStatus = false));
        // A fight that begins while the reward is open closes it again. This does not use it up
        // for the day, unlike closing it by hand further below.
        Assert.False(IsOpenAfter(() => player.IsInBattleStatus = true));
        UIManager.ShowUI(UIInfo.BackPackMenu);
        Assert.True(world.Game.StepUntil(() => world.Manager.IsUIShow(UIInfo.BackPackMenu)));
        Assert.False(IsOpenAfter(() => player.IsInBattleStatus = false));
        Assert.True(IsOpenAfter(() => UIManager.CloseUI(UIInfo.BackPackMenu)));
        // As soon as the window starts loading, nothing else may open.
        Assert.False(IsOpenAfter(() => player.IsInBattleStatus = true));
        player.IsInBattleStatus = false;
        // Stops in the middle of loading, because MayInterrupt must already be false before the
        // window is visible.
        Assert.True(world.Game.StepUntil(() => world.Manager.IsUILoading(UIInfo.RewardUIRoot.name)));
        Assert.False(MainUILogic.MayInterrupt);
        // If the player leaves during a fight, the reward is shown in the next scene.
        Assert.False(IsOpenAfter(() => player.IsInBattleStatus = true));
        Assert.True(IsOpenAfter(() =>
        {
            player.IsInBattleStatus = false;
            Arrive();
        }));
        Assert.False(IsOpenAfter(() => UIManager.CloseUI(UIInfo.RewardUIRoot))); // The player closes the window, so it does not open again today.
        Assert.False(IsOpenAfter(Arrive));
        UIManager.ShowUI(UIInfo.ChatInfoRoot);
        Assert.True(world.Game.StepUntil(() => world.Manager.IsUIShow(UIInfo.ChatInfoRoot)));
        Assert.False(IsOpenAfter(() =>
        {
            // Another character has not closed the reward today, so it is due again. Only the open
            // chat still delays it.
            player.nCharID = 77;
            Arrive();
        }));
        Assert.True(IsOpenAfter(() => UIManager.CloseUI(UIInfo.ChatInfoRoot)));

        // Imitates a change of scene: the old screen is destroyed at once, and a new one has to
        // ask for the reward again.
        void Arrive()
        {
            EngineObject.DestroyNow(screen.Object);
            screen = new SceneObject("MainUI").Add<MainUILogic>();
            screen.RewardUIOpen();
        }

        // Applies the change, gives the screen 60 frames to react, and then waits for a load in
        // progress, so that the answer is never taken halfway.
        bool IsOpenAfter(Action change)
        {
            change();
            world.Step(60);
            world.Game.StepUntil(() => !world.Manager.IsUILoading(UIInfo.RewardUIRoot.name));
            return world.Manager.IsUIShow(UIInfo.RewardUIRoot);
        }
    }

    /// <summary>
    /// Of the ten windows in mainScreen, nine are reopened in scene 101, but only six while the
    /// player is chatting. Scenes 102 and 14 reopen none.
    /// </summary>
    [Theory]
    [InlineData(101, false, 9)]
    [InlineData(101, true, 6)]
    [InlineData(102, false, 0)]
    [InlineData(14, false, 0)]
    public void Missing_parts_of_the_main_screen_are_reopened(int scene, bool chatting, int expected)
    {
        using var world = World(scene);
        if (chatting) UIManager.ShowUI(UIInfo.ChatInfoRoot);
        world.Step();
        var screen = new SceneObject("MainUI").Add<MainUILogic>();
        screen.CheckShowedUICollection();
        // The list only serves as a counter here, giving one frame per window. OnFrame is called
        // directly and the world does not step, so the requested windows are still loading when
        // they are counted.
        foreach (var _ in mainScreen) screen.OnFrame();
        Assert.Equal(expected, mainScreen.Count(window => world.Manager.IsUILoading(window.name)));
    }
}
