/*
 * Drives a client and a server in one process through scene 103, from the login to the return to
 * scene 102. Each test calls Enter first, then acts through packets, auto-combat or a forced
 * death, and steps the game until a condition holds. The server's side is read and changed
 * directly through Player, while Self, Scene and the managers are static state, so each test
 * relies on Dispose to end its play.
 */
using Benchmarks;
using Engine;

/// <summary>Plays the dungeon with all its content. The player uses auto-combat, and a server applies the rules.</summary>
public sealed class HollowTests : IDisposable
{
    const int Pass = 102, Hollow = 103, Gate = 3, Experience = 600;
    /// <summary>
    /// Limit bounds the fight loop and is also the value that the exit countdown is compared with.
    /// At 1/30 second a frame, 480 seconds are 14,400 frames.
    /// </summary>
    const float Frame = 1f / 30f, MaxIdleSeconds = 5f, Limit = 480f;

    readonly Play play = new(draws: false, level: 5);

    /// <summary>
    /// Can be null while scenes change, so the conditions that wait for a character test Play.Self
    /// instead.
    /// </summary>
    static ClientCha Self => Play.Self!;
    static int Scene => GameManager.gameManager.RunningScene;
    Server.Player Player => play.Server.Players[0];

    public void Dispose() => play.Dispose();

    /// <summary>Logs in, travels to the pass and enters the dungeon through the gate.</summary>
    void Enter(int role)
    {
        play.Enter("ada", role);
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, Pass, 0, -1, true);
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        (Player.Figure!.X, Player.Figure.Z) = (106, 58);
        // The server's figure is moved before the request goes out, so the server already has the
        // player at the gate when it handles the request.
        AskForGate();
        // The scene number alone is not enough. The character must also exist and show its model
        // before a test can act on it.
        play.Until("the hollow", static () => Scene == Hollow && Play.Self.Lives(out var self) && self.GetIsModelShow());
    }

    static void AskForGate()
    {
        var request = CG_Teleport_Trigger.Take();
        request.SetTeleportID(Gate);
        request.SendPacket();
    }

    /// <summary>The combinations of role and random seed. Set HOLLOW_SEEDS=20 to test 20 seeds instead of one.</summary>
    public static IEnumerable<object[]> Fights =>
        from seed in Enumerable.Range(1, int.Parse(Environment.GetEnvironmentVariable("HOLLOW_SEEDS") ?? "1"))
        from role in new[] { 1, 4 }
        select new object[] { role, seed };

    /// <param name="role">1 fights with a sword, 4 with a bow.</param>
    [Theory, MemberData(nameof(Fights))]
    public void Auto_combat_clears_the_dungeon_and_leaves_it(int role, int seed)
    {
        Enter(role);
        // Seeded after entering, so rolls made on the way in do not shift the sequence that the
        // fight starts with.
        Dice.Seed(seed);
        var before = Player.Character!.Experience;
        ClientCI.GetClientCI()!.BeginAutoFight(null);
        float time = 0f, idle = 0f, longestIdle = 0f;
        var place = Self.Transform.Position;
        for (; Scene == Hollow && time < Limit; time += Frame)
        {
            play.Step();
            // The step above can end the scene, so it is checked again. Skipped frames still count
            // towards the time, but leave the idle time as it was.
            if (Scene != Hollow || !Play.Self.Lives(out var self) || !MonsterGenerator.Instance.Lives(out var waves)) continue;
            // Players who are stunned, knocked down or watching the boss cutscene are not idle.
            var isBusy = DramaAnimManager.isPlayingCutscene || self.GetCurrStateType() != GlobalDefine.RoleState.STATE_IDLE
                || self.Transform.Position != place || waves.GetNearestMonster(place) == null;
            // One busy frame sets the idle time back to zero, so only an unbroken stretch counts.
            // About 150 idle frames in a row reach the limit of 5 seconds.
            idle = isBusy ? 0f : idle + Frame;
            longestIdle = MathF.Max(longestIdle, idle);
            place = self.Transform.Position;
        }
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        Assert.Equal(before + Experience, Player.Character.Experience);
        Assert.InRange(longestIdle, 0f, MaxIdleSeconds);
        // Leaving too early fails as well: a run that ended after 60 seconds would have short idle
        // times, but would not pass here.
        Assert.InRange(time, 120f, Limit);
    }

    /// <summary>Monsters cannot kill the player here, but skills and scripts can.</summary>
    /// <param name="frames">The number of frames until the player revives.</param>
    /// <param name="hasBody">Whether the body is still there when the player revives.</param>
    [Theory]
    [InlineData(300, false)]
    [InlineData(55, true)]
    public void A_player_who_dies_in_the_hollow_can_revive_and_continue(int frames, bool hasBody)
    {
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        for (var i = 0; i < frames; i++) play.Step();
        // Confirms the premise of each case: the body remains after 55 frames and is gone after
        // 300. Reviving must work both with the old body and without one.
        Assert.Equal(hasBody, Play.Self.Lives(out _));
        var request = CG_Char_Revive_Req.Take();
        request.NType = 1;
        request.SendPacket();
        play.Until("the player", static () => Play.Self is { isDie: false } self && self.GetIsModelShow());
        for (var i = 0; i < 60; i++) play.Step();
        // Three places refer to the character. A stale reference to the old body in one of them
        // would fail here.
        Assert.True(Self.Lives(out _) && ObjManager.Instance.GetObj(Self.objID) == Self && PlayerControl.Instance!.clientCha == Self);
        // Death must neither restart nor lose the countdown, so it has to be below 480 and still
        // above 400.
        play.Until("the time that is left", static () => FunctionRootLogic.Instance() is { ExitTime: > 400 and < (int)Limit });
        ClientCI.GetClientCI()!.BeginAutoFight(null);
        play.Until("an attack", static () => Self.currMethod != null);
        // The first wave has index 0 and must still be the active one after the revival.
        Assert.Equal(0, MonsterGenerator.Instance!.currentActiveHeap);
    }

    /// <summary>
    /// Closing the window while dead only hides it for a while. Leaving the dungeon has to end the
    /// reopening, which the steps at the end of LeaveDungeon give time to show.
    /// </summary>
    [Fact]
    public void The_revive_window_reopens_until_the_player_leaves()
    {
        static bool IsReviveOffered() => UIManager.Instance!.IsUIShow(UIInfo.RestartRoot);
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        play.Until("the body to vanish", static () => !Play.Self.Lives(out _));
        Assert.True(IsReviveOffered());
        UIManager.CloseUI(UIInfo.RestartRoot);
        play.Until("the revive window to reopen", IsReviveOffered);
        LeaveDungeon();
        Assert.False(IsReviveOffered());
    }

    [Fact]
    public void Leaving_the_dungeon_while_dead_does_not_remove_the_player()
    {
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        for (var i = 0; i < 30; i++) play.Step();
        Assert.True(Self.IsDie());
        // Shorten the frames so that the player leaves before the body disappears.
        play.FrameLasts = 0.001f;
        LeaveDungeon();
        // The character must be alive and still registered under its ID, so a removal left over
        // from the death would be noticed.
        Assert.True(Play.Self.Lives(out var self) && !self.IsDie() && ObjManager.Instance.GetObj(self.objID) == self);
    }

    [Fact]
    public void The_exit_countdown_continues_while_its_buttons_are_hidden()
    {
        Enter(1);
        play.Until("the time that is left", static () => FunctionRootLogic.Instance() is { ExitTime: > 0 });
        var buttons = FunctionRootLogic.Instance()!;
        buttons.Object.Active = false;
        // 40 steps of half a second make 20 seconds. Starting from at most 480, the countdown may
        // then show 462 at most, which leaves 2 seconds of tolerance.
        for (var i = 0; i < 40; i++) play.Step(0.5f);
        buttons.Object.Active = true;
        Assert.InRange(buttons.ExitTime, 400, (int)Limit - 18);
    }

    void LeaveDungeon()
    {
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ExitFB, Pass, 0, -1, true);
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        // Keeps running after the arrival, so that delayed effects of the old scene can still
        // appear before the caller checks the result.
        for (var i = 0; i < 150; i++) play.Step();
    }

    [Fact]
    public void The_exit_button_leads_back_to_the_gate()
    {
        Enter(1);
        // The window may not exist, so it is checked before its button is read. A missing window
        // counts as not offered.
        static bool IsOffered() => FunctionRootLogic.Instance().Lives(out var buttons) && buttons.m_DynamicButtons[(int)FunctionRootLogic.DynamicButton.EXISTFB]!.Active;
        play.Until("the exit button", IsOffered);
        FunctionRootLogic.OnExitFBClick();
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        play.Until("the exit button to disappear", static () => !IsOffered());
        Assert.Equal(GlobalDefine.ClientNetConnectType.OnLine, GameManager.gameManager.ClientNetType);
        // The player's own height is used for the expected point, so only the horizontal distance
        // counts. The exit leads to z = 53, not to z = 58, where Enter placed the figure.
        Assert.InRange(Vector3.Distance(Self.Transform.Position, new Vector3(106f, Self.Transform.Position.y, 53f)), 0f, 0.5f);
    }
}
