using Benchmarks;
using Engine;

/// <summary>The dungeon with all its content. The player fights on auto-combat, and a server applies the rules.</summary>
public sealed class HollowTests : IDisposable
{
    const int Pass = 102, Hollow = 103, Gate = 3, Experience = 600;
    const float Frame = 1f / 30f, LongestStand = 5f, Limit = 480f;

    readonly Play play = new(draws: false, level: 5);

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
        AskForGate();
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
    /// <param name="seed">The seed of all random numbers.</param>
    [Theory, MemberData(nameof(Fights))]
    public void An_automatic_fight_wins_and_leads_out(int role, int seed)
    {
        Enter(role);
        Dice.Seed(seed);
        var before = Player.Character!.Experience;
        ClientCI.GetClientCI()!.BeginAutoFight(null);
        float time = 0f, stands = 0f, longest = 0f;
        var place = Self.Transform.Position;
        for (; Scene == Hollow && time < Limit; time += Frame)
        {
            play.Step();
            if (Scene != Hollow || !Play.Self.Lives(out var self) || !MonsterGenerator.Instance.Lives(out var waves)) continue;
            // Players who are stunned, knocked down or watching the boss cutscene are not idle.
            var isBusy = DramaAnimManager.isPlayingCutscene || self.GetCurrStateType() != GlobalDefine.RoleState.STATE_IDLE
                || self.Transform.Position != place || waves.GetNearestMonster(place) == null;
            stands = isBusy ? 0f : stands + Frame;
            longest = MathF.Max(longest, stands);
            place = self.Transform.Position;
        }
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        Assert.Equal(before + Experience, Player.Character.Experience);
        Assert.InRange(longest, 0f, LongestStand);
        Assert.InRange(time, 120f, Limit);
    }

    /// <summary>Monsters cannot kill the player here, but skills and scripts can.</summary>
    /// <param name="frames">The number of frames until the player revives.</param>
    /// <param name="lies">Whether the body is still there.</param>
    [Theory]
    [InlineData(300, false)]
    [InlineData(55, true)]
    public void Whoever_dies_there_gets_up_and_fights_on(int frames, bool lies)
    {
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        for (var i = 0; i < frames; i++) play.Step();
        Assert.Equal(lies, Play.Self.Lives(out _));
        var wish = CG_Char_Revive_Req.Take();
        wish.NType = 1;
        wish.SendPacket();
        play.Until("the player", static () => Play.Self is { isDie: false } self && self.GetIsModelShow());
        for (var i = 0; i < 60; i++) play.Step();
        Assert.True(Self.Lives(out _) && ObjManager.Instance.GetObj(Self.objID) == Self && PlayerControl.Instance!.clientCha == Self);
        play.Until("the time that is left", static () => FunctionRootLogic.Instance() is { ExitTime: > 400 and < (int)Limit });
        ClientCI.GetClientCI()!.BeginAutoFight(null);
        play.Until("a stroke", static () => Self.currMethod != null);
        Assert.Equal(0, MonsterGenerator.Instance!.currentActiveHeap);
    }

    [Fact]
    public void The_fallen_are_asked_as_long_as_they_lie_there()
    {
        static bool IsAsked() => UIManager.Instance!.IsUIShow(UIInfo.RestartRoot);
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        play.Until("no body", static () => !Play.Self.Lives(out _));
        Assert.True(IsAsked());
        UIManager.CloseUI(UIInfo.RestartRoot);
        play.Until("the question once more", IsAsked);
        LeadOut();
        Assert.False(IsAsked());
    }

    [Fact]
    public void Whoever_is_led_out_while_he_lies_there_stays_in_the_world()
    {
        Enter(1);
        Self.SetDeadWLP(null, GlobalDefine.ObjDestroyType.ObjDestroyType_DelayVanish);
        for (var i = 0; i < 30; i++) play.Step();
        Assert.True(Self.IsDie());
        // Shorten the frames, so that the player leaves before the body would vanish.
        play.FrameLasts = 0.001f;
        LeadOut();
        Assert.True(Play.Self.Lives(out var self) && !self.IsDie() && ObjManager.Instance.GetObj(self.objID) == self);
    }

    [Fact]
    public void The_time_that_is_left_runs_on_behind_hidden_buttons()
    {
        Enter(1);
        play.Until("the time that is left", static () => FunctionRootLogic.Instance() is { ExitTime: > 0 });
        var buttons = FunctionRootLogic.Instance()!;
        buttons.Object.Active = false;
        for (var i = 0; i < 40; i++) play.Step(0.5f);
        buttons.Object.Active = true;
        Assert.InRange(buttons.ExitTime, 400, (int)Limit - 18);
    }

    void LeadOut()
    {
        ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ExitFB, Pass, 0, -1, true);
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        for (var i = 0; i < 150; i++) play.Step();
    }

    [Fact]
    public void The_way_out_leads_back_to_the_gate()
    {
        Enter(1);
        static bool IsOffered() => FunctionRootLogic.Instance().Lives(out var buttons) && buttons.m_DynamicButtons[(int)FunctionRootLogic.DynamicButton.EXISTFB]!.Active;
        play.Until("the button that leads out", IsOffered);
        FunctionRootLogic.OnExitFBClick();
        play.Until("the pass", static () => Scene == Pass && Play.Self != null);
        play.Until("no way out where there is none", static () => !IsOffered());
        Assert.Equal(GlobalDefine.ClientNetConnectType.OnLine, GameManager.gameManager.ClientNetType);
        Assert.InRange(Vector3.Distance(Self.Transform.Position, new Vector3(106f, Self.Transform.Position.y, 53f)), 0f, 0.5f);
    }
}
