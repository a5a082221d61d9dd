namespace Engine;

/// <summary>The points in a frame at which other modules can run code.</summary>
public enum FramePhase
{
    /// <summary>Input from the window, followed by widget events.</summary>
    Input, Widgets,
    /// <summary>In each fixed step, before the callbacks of components.</summary>
    FixedBegin,
    /// <summary>In each fixed step, after the callbacks of components. Triggers run here.</summary>
    FixedEnd,
    /// <summary>After the frame callbacks of components.</summary>
    Motion,
    /// <summary>Animation clips and their events, followed by particles.</summary>
    Animation,
    Draw,
    /// <summary>After the tasks that wait for the end of the frame.</summary>
    Last,
}

/// <summary>Runs frames, always in the same order. The caller of <see cref="Step"/> determines the time.</summary>
public static class FrameLoop
{
    static readonly List<(int Order, Action Action)>[] hooks = [.. Enum.GetValues<FramePhase>().Select(_ => new List<(int, Action)>())];

    /// <summary>Adds an action that runs each time the given phase is reached. Lower orders run first.</summary>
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
        // Start components that were created in this frame before they are drawn so that they never appear uninitialised.
        Lifecycle.StartWaiting();
        Run(FramePhase.Animation);
        Phases.RunFrameEnd();
        Run(FramePhase.Draw);
        Tasks.RunFrameEnd();
        Run(FramePhase.Last);
        DestructionQueue.DestroyMarked();
    }

    /// <summary>
    /// Draws a frame while the main thread is waiting within another one. Game time does not advance, but animations, particles and water do.
    /// </summary>
    internal static void DrawIntermediateFrame(float seconds)
    {
        var inFixedStep = Clock.InFixedStep;
        Clock.InFixedStep = false;
        Clock.AdvanceForRendering(seconds);
        Run(FramePhase.Animation);
        Run(FramePhase.Draw);
        Clock.InFixedStep = inFixedStep;
    }

    /// <summary>
    /// Raised at the end of a run, when all objects have been destroyed. Modules clear their own state here. Handlers stay registered for the next
    /// run.
    /// </summary>
    public static event Action? Ended;

    /// <summary>Ends the run: calls the quit callbacks, destroys all objects and clears the loop's state.</summary>
    public static void End()
    {
        App.Notify(nameof(Component.OnQuit), static c => c.OnQuit());
        Scenes.Clear();
        Lifecycle.Clear();
        Phases.Clear();
        Tasks.Clear();
        DelayedCalls.Clear();
        Operations.Clear();
        DestructionQueue.Clear();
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
