using Benchmarks;
using Engine;
using WidgetKit;

/// <summary>
/// A simulated player with a complete client and a friend nearby. The player performs the actions that a test requests. <see cref="ComeToRest"/> also
/// closes or completes everything that is still open, as a real player would. Client and server only advance through this class.
/// </summary>
sealed class BusyHero : IDisposable
{
    const float Frame = 1f / 30f, ReactionTime = 0.7f, NewsDelay = 2f;
    const string Name = "ada";

    readonly Play play = new(draws: false, level: 30) { FrameLasts = Frame };

    public BusyHero()
    {
        Dice.Seed(1);
        play.Enter(Name);
        Arrive();
        Friend = new Friend(play);
        Wait(NewsDelay);
        Answer();
        Wait(NewsDelay);
        Screen = DefaultScreen.Now();
    }

    /// <summary>Gets the state of the idle player's screen at the start of the test.</summary>
    public string[] Screen { get; }

    public Friend Friend { get; }
    public Headless Run => play.Run;
    public Server.GameServer Server => play.Server;

    /// <summary>Gets the elapsed game time in seconds.</summary>
    public double Time { get; private set; }

    /// <summary>Gets the player on the server.</summary>
    public Server.Player? Player => play.Server.Players.FirstOrDefault(static player => player.Character?.Name == Name);
    public long Id => Player!.Character!.Id;

    /// <summary>Gets a position near some villagers and away from monsters.</summary>
    public static Vector3 Square => Acts.IsAtThePass ? new Vector3(82f, 0f, 22f) : new Vector3(101f, 0f, 57f);

    static bool IsNear(Vector3 place) => GlobalFunction.GetDistance2D(place, Play.Self!.Transform.Position) < 4f;

    public IEnumerable<string> TakeErrors() => play.Run.TakeErrors().Distinct();

    public void Wait(float seconds)
    {
        for (var frames = (int)MathF.Round(seconds / Frame); frames > 0; frames--) play.Step(Frame);
        Time += seconds;
    }

    public void Press(int key, float seconds = 0f)
    {
        InputFeed.KeyDown(key);
        Wait(MathF.Max(seconds, Frame));
        InputFeed.KeyUp(key);
        Wait(Frame);
    }

    /// <summary>Makes the player run to the given position. Idle players are first moved close to it, on the client and on the server.</summary>
    public void GoTo(Vector3 place)
    {
        const float Steps = 4f;
        if (!Play.Self.Lives(out var self) || Player?.Figure is not { } figure) return;
        if (self.GetCurrStateType() == GlobalDefine.RoleState.STATE_IDLE)
        {
            var (x, z) = (figure.X, figure.Z) = (place.x + Steps, place.z);
            self.SetPositionWLP(x, z);
        }
        self.RunTo(place);
    }

    /// <summary>Leaves the world with the given action and enters it again.</summary>
    public void LogInAgain(Action leave)
    {
        leave();
        play.Return(Name);
        Arrive();
    }

    void Arrive() => play.Until("the world", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());

    /// <summary>Waits until everything is back to normal. If this takes too long, returns the remaining problems.</summary>
    public string[] ComeToRest(float patience)
    {
        const float MinRest = 1.5f;
        var since = Time;
        string[] problems = [];
        for (var end = Time + patience; Time < end;)
        {
            Wait(ReactionTime);
            problems = [.. Invariants.Violations(this)];
            if (problems.Length == 0 && !IsNear(Square)) problems = ["The player does not come back."];
            if (problems.Length > 0) since = Time;
            else if (Time - since > MinRest) return [];
            Answer();
        }
        return problems;
    }

    /// <summary>Tries to walk and to attack. Returns an error message for each action that fails.</summary>
    public IEnumerable<string> Try()
    {
        if (!"wasd".Any(CanWalk)) yield return "The player cannot walk.";
        if (!CanAttack()) yield return "The player cannot attack.";
    }

    bool CanWalk(char key)
    {
        var from = Play.Self!.Transform.Position;
        Press(key, 0.5f);
        return Vector3.Distance(from, Play.Self!.Transform.Position) > 1f;
    }

    bool CanAttack()
    {
        Wait(ReactionTime);
        InputFeed.KeyDown('j');
        Wait(0.1f);
        InputFeed.KeyUp('j');
        return Play.Self!.currMethod != null;
    }

    /// <summary>Closes or ends the next window, cutscene or activity that is still open or running.</summary>
    void Answer()
    {
        if (!Play.Self.Lives(out var self) || !UIManager.Instance.Lives(out var windows)) return;
        if (Acts.Sleep.bHasInPowerSavingModel) Press(Keys.Escape);
        else if (windows.IsUIShow(UIInfo.MessageBox) || windows.IsUIShow(UIInfo.ChatInfoRoot)) Press(Keys.Escape);
        else if (windows.IsUIShow(UIInfo.RestartRoot)) Tap("ClearingdefeatUI(Clone)/Here");
        else if (DramaAnimManager.isPlayingCutscene) Tap("StoryUI(Clone)/Side/Skip");
        else if (windows.SubUIShow()) Press(Keys.Escape);
        else if (GameManager.gameManager.RunningScene == Acts.Hollow) FunctionRootLogic.OnExitFBClick();
        else if (ClientCI.GetClientCI() is { isDoingAI: true } or { isAutoSearching: true }) Press('s');
        else if (self.IsOnMount()) Press('m');
        else if (!IsNear(Square) && self.GetCurrStateType() == GlobalDefine.RoleState.STATE_IDLE)
        {
            self.RunTo(Square);
            Wait(2f * Frame);
            // No path leads down from the lookout, so use the teleport home.
            if (!self.IsMoving) Press('h');
        }
    }

    void Tap(string path)
    {
        if (!SceneObject.Find(path).Lives(out var target) || !target.ActiveInTree) return;
        var widget = target.Get<Widget>()!;
        var at = KitCamera.ForLayer(target.Layer)!.Camera.WorldToScreen(widget.Transform.ToWorld(widget.LocalCentre));
        InputFeed.PointerDown(at);
        Wait(2f * Frame);
        InputFeed.PointerUp(at);
        Wait(2f * Frame);
    }

    public void Dispose() => play.Dispose();
}
