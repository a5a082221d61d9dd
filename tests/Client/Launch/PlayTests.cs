/*
 * Plays the village with simulated input and checks the result in the running game. Tests call
 * EnterVillage first, which starts the world, logs in and enters with one character. They then
 * feed keys, touches or clicks, step the world so that the game can react, and read the character,
 * the windows or the target. Self and At look the character up again at each use, so they stay
 * valid after a scene change.
 */
using Engine;

/// <summary>Tests for the first steps in the village, with the real character, windows and terrain.</summary>
public sealed class PlayTests : IDisposable
{
    // Use new(isDrawn: true) to save screenshots.
    readonly LaunchWorld world = new();

    public void Dispose() => world.Dispose();

    static ClientCha Self => ObjManager.Instance.PlayerCha;
    static Vector3 At => Self.Transform.Position;

    [Fact]
    public void The_player_moves_by_key_joystick_and_click()
    {
        EnterVillage();
        var start = At;
        // The key stays down while FeetToGround steps the world, because the feet can be measured
        // only during a walk.
        InputFeed.KeyDown('w');
        world.Run.Step(20);
        // The feet may slip by at most 5 percent of the distance walked.
        Assert.InRange(FeetToGround(), 0.95f, 1.05f);
        InputFeed.KeyUp('w');
        world.Run.Step(10);
        Assert.True(At.z > start.z + 5f);

        // The joystick belongs to the interface, so its screen position comes from the UI camera.
        // Clicks on the ground and on characters use the main camera instead.
        Vector2 stick = UIManager.Instance!.UICamera!.Camera.WorldToScreen(JoyStickLogic.Instance!.Transform.Position);
        start = At;
        InputFeed.TouchBegan(3, stick);
        world.Run.Step();
        // Dragging 40 to the left must move the character 4 to 6 units towards negative x. The
        // same touch number 3 is used from beginning to end, so the three calls form one gesture.
        InputFeed.TouchMoved(3, stick - new Vector2(40f, 0f));
        world.Run.Step(30);
        world.Shoot("play-stick");
        InputFeed.TouchEnded(3, stick);
        world.Run.Step(10);
        Assert.InRange(start.x - At.x, 4f, 6f);

        // An item's tooltip that closed itself must not block clicks.
        UIManager.ShowUI(UIInfo.ItemTipsCmpUI);
        Assert.True(world.Until(static () => UIManager.Instance.IsUIShow(UIInfo.ItemTipsCmpUI)));
        world.Run.Step(2);
        ItemTipsCmpManager.CloseUI();
        world.Run.Step(2);

        // The goal is away from the square, because a click on one of the villagers there would select them.
        var goal = At + new Vector3(3f, 0f, -3f);
        // The ray falls from 30 units above the goal to find the height of the ground there.
        // Without that height, the click would land beside the goal on uneven terrain.
        Assert.True(Physics.Ray(new Ray(goal + 30f * Vector3.Up, -Vector3.Up), out var ground, 100f, Layers.Mask("Ground")));
        world.Run.Tap(Camera.Main!.WorldToScreen(ground.Point));
        Assert.True(Self.PathFinderIns.IsAutoPath());
        Assert.True(world.Until(static () => !Self.PathFinderIns.IsAutoPath(), 120));
        Assert.InRange(GlobalFunction.GetDistance2D(goal, At), 0f, 0.3f);

        // A click on a character selects it as the target.
        var keeper = ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => !cha.IsPlayer())
            .MinBy(static cha => Vector3.Distance(cha.Transform.Position, At))!;
        // Aims one unit above the character's position, at the body instead of the ground at its
        // feet.
        world.Run.Tap(Camera.Main!.WorldToScreen(keeper.Transform.Position + Vector3.Up));
        Assert.Same(keeper, Self.GetTargetCha());
        world.Run.Step(20);
        world.Shoot("play-target");
        Assert.True(PlayerControl.Instance!.targetEffect!.Active);
    }

    /// <summary>
    /// The window must survive both losing the focus and getting it back.
    /// </summary>
    [Fact]
    public void The_news_window_stays_open_when_the_game_loses_focus()
    {
        EnterVillage();
        UIManager.ShowUI(UIInfo.HouGongGao);
        Assert.True(world.Until(static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao)));
        foreach (var focused in (bool[])[false, true])
        {
            world.Run.SetFocus(focused);
            world.Run.Step(20);
            Assert.True(UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        }
    }

    /// <summary>
    /// The hint must return when the chat closes, so it may be hidden but the tutorial must not
    /// end.
    /// </summary>
    [Fact]
    public void A_tutorial_hint_is_hidden_while_the_chat_is_open()
    {
        EnterVillage();
        var hint = UtilsForLua.GetUIPathData("Prefab/UI/Hint")!;
        LuaManager.GetInstance().DoString("NewbieGuideManager:StartGuideGroup(1)");
        Assert.True(world.Until(() => UIManager.Instance!.IsUIShow(hint)));
        UIManager.ShowUI(UIInfo.ChatInfoRoot);
        Assert.True(world.Until(() => !UIManager.Instance!.IsUIShow(hint)));
        UIManager.CloseUI(UIInfo.ChatInfoRoot);
        Assert.True(world.Until(() => UIManager.Instance!.IsUIShow(hint)));
    }

    [Fact]
    public void A_scene_change_keeps_the_main_screen_and_clears_the_target()
    {
        EnterVillage();
        var keeper = ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().First(static cha => !cha.IsPlayer());
        // Standing beside the villager keeps the target near while its frame and circle appear.
        Self.Transform.Position = keeper.Transform.Position;
        Self.SendTargetChaID(keeper.objID);
        GameManager.gameManager.ActiveScene!.ActiveSelectCircle(keeper.Object);
        Assert.True(world.Until(IsFrameShown));
        Assert.InRange(Vector3.Distance(Circle()!.Transform.Position, keeper.Transform.Position), 0f, 0.2f);
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, 102, 0, 0, true);
        // The scene number alone is not enough. The new character and the new target frame must
        // exist too, or the check for a hidden frame would pass just because there is no frame
        // yet.
        Assert.True(world.Until(static () => GameManager.gameManager.RunningScene == 102 && Self != null && OneBloodBarLogic.Instance() != null));
        world.Run.Step(30);
        Assert.Equal($"{Self.hitPoint}/{Self.maxHitPoint}", PlayerFrameLogic.Instance()!.m_PlayerHPText!.Text);
        Assert.False(IsFrameShown());
        Assert.True(Circle() == null);

        // Returns null if no particle object has a name that starts with SelectMark.
        static SceneObject? Circle() =>
            SceneObject.FindAll<Particles>().Select(static p => p.Object).FirstOrDefault(static o => o.Name.StartsWith("SelectMark", StringComparison.Ordinal));
        static bool IsFrameShown() => OneBloodBarLogic.Instance().Lives(out var frame) && frame.List_Object[0].Active;
    }

    void EnterVillage()
    {
        world.Start();
        world.LogIn("Willow");
        world.EnterVillage("Willow");
    }

    /// <summary>Returns how fast the feet move backwards relative to the character's movement. A value of 1 means that they do not slide.</summary>
    float FeetToGround()
    {
        const int Frames = 40;
        Transform[] toes = [.. new[] { "Toe_L", "Toe_R" }.Select(static name => GlobalFunction.FindChildByName(Self.Transform, name, true)!)];
        float pushed = 0f, walked = 0f;
        // The zero vector marks that no foot position is known yet, so the first frame is not
        // counted.
        var (foot, at, before) = (Lower(), Vector3.Zero, At);
        for (var i = 0; i < Frames; i++)
        {
            world.Run.Step(1f / 120f);
            var now = Lower();
            // Feet roll while they land or lift off, so these frames are ignored.
            if (now == foot && at != Vector3.Zero && now.Position.y - At.y < 0.03f)
            {
                walked += At.z - before.z;
                // Adds how far the foot moved back relative to the body. If the body advances 0.05
                // and the foot stays, this adds 0.05 and the ratio is 1. If the foot slides 0.01
                // forward, it adds 0.04 and the ratio is 0.8. Only z is measured, so the character
                // has to walk along z.
                pushed += At.z - before.z - (now.Position.z - at.z);
            }
            (foot, at, before) = (now, now.Position, At);
        }
        // If no frame was counted, this is 0/0, which gives NaN and fails the range check of the
        // caller.
        return pushed / walked;

        // The lower toe is taken as the one that stands on the ground.
        Transform Lower() => toes[0].Position.y < toes[1].Position.y ? toes[0] : toes[1];
    }
}
