/*
 * Plays the test scene with key presses and its on-screen buttons, and checks a leap separately.
 * The scene is reloaded at the end of each round, so the second round must find the same starting
 * state and the same object IDs as the first. Player and Find look the characters up on each use,
 * because a reload can replace them.
 */
using Engine;

public class TestSceneTests
{
    static ClientCha? Player => ObjManager.Instance.PlayerCha;
    static ClientCha? Find(int id) => ObjManager.Instance.GetObj<ClientCha>(id);

    [Fact]
    public void The_test_scene_can_be_played_without_a_server()
    {
        using var world = new LaunchWorld(withServer: false);
        world.Start("TestScene1");
        for (var round = 0; round < 2; round++)
        {
            Assert.True(world.Until(static () => Player.Lives(out var cha) && cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed && Find(2) != null));
            Assert.Equal(3, Blocks());
            Assert.Equal((64, 64), (SceneMng.Instance.MapWidth, SceneMng.Instance.MapDepth));
            // One of the three blocks is gone after 150 steps and back after 160 more.
            world.Run.Step(150);
            Assert.Equal(2, Blocks());
            world.Run.Step(160);
            Assert.Equal(3, Blocks());

            var from = Player!.Transform.Position;
            InputFeed.KeyDown('d');
            world.Run.Step(30);
            InputFeed.KeyUp('d');
            Assert.InRange((Player.Transform.Position - from).Length, 2f, 8f);

            Click("Spawn enemy");
            Assert.Equal((769, 1000f), (Find(3)!.objAttrID, Find(3)!.hitPoint));
            Click("Use skill");
            Assert.True(Find(2)!.currMethod != null);
            InputFeed.KeyDown('j');
            Assert.True(world.Until(static () => Gui.Shown.Any(static shown => shown.Text.StartsWith("Skill step "))));
            InputFeed.KeyUp('j');
            world.Run.Step(60);
            Click("ChangeModel");
            Assert.Equal(12, Player.GetObjModelIDIncludeChangeModel());
            Click("ChangeModelBack");
            Assert.False(Player.IsModelChanged());
            Click("ReloadScene");
            // Lets the reload get under way before the next round looks for the player.
            world.Run.Step(3);
        }

        void Click(string button)
        {
            // Compares the whole text, because "ChangeModel" is also the beginning of
            // "ChangeModelBack".
            var place = Gui.Shown.First(shown => shown.Text == button).Place;
            world.Run.Tap(new Vector2(place.x + 3f, GameWindow.Height - place.Centre.y));
            world.Run.Step();
        }
    }

    /// <summary>
    /// Entries without a block are null and must not be counted.
    /// </summary>
    static int Blocks() => SceneMng.Instance.dynamicBlocks.Count(static block => block is not null);

    [Fact]
    public void A_jump_ends_at_its_target()
    {
        using var game = new GameFixture();
        var cha = new SceneObject("flyer").Add<ClientCha>();
        var flight = new TestUI.LightSkillManager(cha);
        flight.StartLightSkill(new Vector3(1f, 0f, 1f), new Vector3(9f, 0f, 5f), 2f, -10f);
        // Advances the leap directly, without stepping the game: 2000 updates of 0.001 s make 2 s,
        // by which time it must have ended.
        for (var i = 0; i < 2000; i++) flight.Update(0.001f);
        Assert.False(flight.isStarted);
        Assert.True((cha.Transform.Position - new Vector3(9f, 0f, 5f)).Length < 0.1f);
        game.TakeErrors();
    }
}
