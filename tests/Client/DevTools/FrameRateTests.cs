/*
 * Checks the frame rate display, the suggestion to lower the quality and the creation of the debug
 * helper. The first two tests step the game with a fixed frame length, so that "rate" frames of
 * 1/rate seconds make one second. They also change Clock.Scale, which applies to the steps that
 * follow it.
 */
using Engine;

public class FrameRateTests
{
    [Theory]
    [InlineData(60, "60.0")]
    [InlineData(25, "25.0")]
    public void The_frame_rate_is_logged_once_a_second(int rate, string text)
    {
        using var game = new GameFixture();
        // Two seconds pass before the listener is added, so the three seconds counted below start
        // from a settled rate.
        game.Step(rate * 2, 1f / rate);
        var lines = new List<string>();
        Log.Received += Listen;
        game.Step(rate * 3, 1f / rate);
        Log.Received -= Listen;
        Assert.Equal(3, lines.Count(line => line == "CTCFPS:" + text));
        Assert.Equal(rate >= 30 ? Colour.Green : Colour.Yellow, NcDrawFpsRect.Instance!.Color);

        // There is no frame rate while the clock is paused. The pause must not distort the next values.
        Clock.Scale = 0f;
        game.Step(rate, 1f / rate);
        Clock.Scale = 0.5f;
        // The same text is expected at half speed, so the value must not depend on the clock's
        // scale.
        game.Step(rate * 4, 1f / rate);
        Assert.Equal(text, NcDrawFpsRect.Instance.Text);

        void Listen(string line, string trace, LogKind kind) => lines.Add(line);
    }

    /// <summary>
    /// Only the first row leads to a suggestion. Each other row changes one of its values: the rate
    /// to 30, the quality to VeryLow or the scene to 14.
    /// </summary>
    [Theory]
    [InlineData(15, 101, QualityLevel.Low, true)]
    [InlineData(30, 101, QualityLevel.Low, false)]
    [InlineData(15, 101, QualityLevel.VeryLow, false)]
    [InlineData(15, 14, QualityLevel.Low, false)]
    public void A_slow_game_suggests_lower_quality_once(int rate, int scene, QualityLevel quality, bool told)
    {
        using var game = new GameFixture();
        var windows = new SceneObject("UI Root").Add<UIManager>();
        GameManager.gameManager.RunningScene = scene;
        EngineEffectsInterface.SetQualityLevelRunTimeData(quality);
        Clock.Scale = 0f;
        game.Step(3);
        Clock.Scale = 1f;
        game.Step(rate * 9, 1f / rate);
        Assert.Equal(0, Asked());
        // The suggestion to lower the quality level waits while the tutorial is active.
        LuaManager.GetInstance().DoString("hint = true  NewbieGuideManager = { HasGuideLogic = function() return hint end }");
        game.Step(rate * 30, 1f / rate);
        Assert.Equal(0, Asked());
        // It also waits while a window is open.
        LuaManager.GetInstance().DoString("hint = false");
        var pages = windows.GetLayer(UIPathData.UIType.TYPE_POP)!.addedUIs;
        pages["page"] = new SceneObject("page");
        game.Step(rate * 2, 1f / rate);
        Assert.Equal(0, Asked());
        pages.Clear();
        // With nothing in the way, the suggestion must now come within two seconds, although the
        // first nine seconds of play were too few.
        game.Step(rate * 2, 1f / rate);
        Assert.Equal(told ? 1 : 0, Asked());
        game.TakeErrors();

        static int Asked() => GameManager.gameManager.Object.Get<FPSWatcher>()!.HasNotified ? 1 : 0;
    }

    [Fact]
    public void Every_scene_has_its_debug_helper()
    {
        using var game = new GameFixture();
        DebugHelper.CreateDebugHelper();
        game.Step();
        var first = DebugHelper.helperInstance;
        DebugHelper.CreateDebugHelper();
        Assert.Same(first, DebugHelper.helperInstance);
        Assert.Equal(new Vector2(128f, 57.6f), first!.Get<DebugHelper>()!.ControlSize);
        // A destroyed helper must be replaced, whereas an existing one is kept.
        EngineObject.DestroyNow(first);
        DebugHelper.CreateDebugHelper();
        Assert.True(DebugHelper.helperInstance != null);
    }
}
