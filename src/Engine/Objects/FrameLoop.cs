namespace Engine;

/// <summary>Places in a frame where other modules and the layers above take part.</summary>
public enum FramePhase
{
    /// <summary>Window events and input; then the kit turns touches into widget events.</summary>
    Input, Widgets,
    /// <summary>Before the components' fixed steps.</summary>
    FixedBegin,
    /// <summary>After the components' fixed steps: trigger notifications.</summary>
    FixedEnd,
    /// <summary>After the components' frame callbacks: tweens, springs, scroll momentum.</summary>
    Motion,
    /// <summary>Clips pose the bones and their events run; then particles.</summary>
    Animation,
    Draw,
    /// <summary>After the tasks that wait for the end of the frame.</summary>
    Last,
}

/// <summary>One frame, always in the same order. The clock is whoever calls <see cref="Step"/>.</summary>
public static class FrameLoop
{
    static readonly List<(int Order, Action Action)>[] hooks = [.. Enum.GetValues<FramePhase>().Select(_ => new List<(int, Action)>())];

    /// <summary>Takes part in every frame from now on; smaller orders run first.</summary>
    public static void Hook(FramePhase phase, Action action, int order = 0)
    {
        var list = hooks[(int)phase];
        var at = list.FindIndex(h => h.Order > order);
        list.Insert(at < 0 ? list.Count : at, (order, action));
    }

    public static void Unhook(FramePhase phase, Action action) => hooks[(int)phase].RemoveAll(h => h.Action == action);

    public static void Step(float seconds)
    {
        Clock.Begin(seconds);
        Scenes.SwapPending();
        Run(FramePhase.Input);
        MainThread.RunPosted();
        Run(FramePhase.Widgets);
        Lifecycle.StartWaiting();
        while (Clock.TakeFixedStep())
        {
            Clock.InFixedStep = true;
            Run(FramePhase.FixedBegin);
            Phases.RunFixedStep();
            Run(FramePhase.FixedEnd);
            Clock.InFixedStep = false;
        }
        Phases.RunFrame();
        Run(FramePhase.Motion);
        Operations.Advance();
        Tasks.Run();
        DelayedCalls.Run();
        // What opened during this frame is drawn in it, and should not be seen before it has filled itself.
        Lifecycle.StartWaiting();
        Run(FramePhase.Animation);
        Phases.RunFrameEnd();
        Run(FramePhase.Draw);
        Tasks.RunFrameEnd();
        Run(FramePhase.Last);
        Graveyard.Bury();
    }

    /// <summary>
    /// Draws on while somebody in the middle of a frame waits for an answer. The game stands still meanwhile; figures, particles and water
    /// move.
    /// </summary>
    internal static void DrawAgain(float seconds)
    {
        var inFixedStep = Clock.InFixedStep;
        Clock.InFixedStep = false;
        Clock.PassForPicture(seconds);
        Run(FramePhase.Animation);
        Run(FramePhase.Draw);
        Clock.InFixedStep = inFixedStep;
    }

    /// <summary>Everything of this run is gone: modules drop what they kept beside the objects. Listeners stay for the next run.</summary>
    public static event Action? Ended;

    /// <summary>Ends everything: quit callbacks, then every object, then the loop's own memory.</summary>
    public static void End()
    {
        App.Tell(nameof(Component.OnQuit), static c => c.OnQuit());
        Scenes.Clear();
        Lifecycle.Clear();
        Phases.Clear();
        Tasks.Clear();
        DelayedCalls.Clear();
        Operations.Clear();
        Graveyard.Clear();
        foreach (var list in hooks) list.Clear();
        Clock.Reset();
        Ended?.Invoke();
    }

    static void Run(FramePhase phase)
    {
        var list = hooks[(int)phase];
        for (var i = 0; i < list.Count; i++)
        {
            try { list[i].Action(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
