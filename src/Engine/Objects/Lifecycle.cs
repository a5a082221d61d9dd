namespace Engine;

/// <summary>Calls the lifecycle callbacks of components: OnWake immediately, OnStart before the first frame, and OnDestroyed once.</summary>
static class Lifecycle
{
    static readonly List<Component> waiting = [];

    /// <summary>Called when the component's object becomes active, or when the component is added to an active object.</summary>
    public static void Wake(Component c)
    {
        if ((c.Life & (ComponentState.Woken | ComponentState.Ended)) == 0)
        {
            c.Life |= ComponentState.Woken;
            Guard(c, static x => x.OnWake(), nameof(Component.OnWake));
        }
        Refresh(c);
    }

    /// <summary>Enables or disables a component according to its own state and that of its object.</summary>
    public static void Refresh(Component c)
    {
        if ((c.Life & ComponentState.Woken) == 0 || (c.Life & ComponentState.Ended) != 0) return;
        var on = c.ActiveAndEnabled;
        if (on == ((c.Life & ComponentState.On) != 0)) return;
        if (on) SwitchOn(c);
        else SwitchOff(c);
    }

    public static void End(Component c)
    {
        if ((c.Life & ComponentState.Ended) != 0) return;
        if ((c.Life & ComponentState.On) != 0) SwitchOff(c);
        var woken = (c.Life & ComponentState.Woken) != 0;
        c.Life |= ComponentState.Ended;
        if (woken) Guard(c, static x => x.OnDestroyed(), nameof(Component.OnDestroyed));
        Tasks.StopAll(c);
        DelayedCalls.Cancel(c, null);
    }

    /// <summary>Starts the components that woke since the last call, in the same order. Components that wake during this call wait for the next one.</summary>
    public static void StartWaiting()
    {
        var count = waiting.Count;
        for (var i = 0; i < count; i++)
        {
            var c = waiting[i];
            c.Life &= ~ComponentState.Queued;
            if ((c.Life & (ComponentState.On | ComponentState.Started)) != ComponentState.On) continue;
            c.Life |= ComponentState.Started;
            Guard(c, static x => x.OnStart(), nameof(Component.OnStart));
            if ((c.Life & ComponentState.On) != 0) Phases.Join(c);
        }
        waiting.RemoveRange(0, count);
    }

    public static void Guard(Component c, Action<Component> callback, string method)
    {
        try
        {
            callback(c);
        }
        catch (Exception e)
        {
            Log.Exception(e, c, method);
        }
    }

    public static void Clear() => waiting.Clear();

    static void SwitchOn(Component c)
    {
        c.Life |= ComponentState.On;
        Guard(c, static x => x.OnEnabled(), nameof(Component.OnEnabled));
        if ((c.Life & ComponentState.On) == 0) return;
        if ((c.Life & ComponentState.Started) != 0)
        {
            Phases.Join(c);
        }
        else if ((c.Life & ComponentState.Queued) == 0)
        {
            c.Life |= ComponentState.Queued;
            waiting.Add(c);
        }
    }

    static void SwitchOff(Component c)
    {
        c.Life &= ~ComponentState.On;
        Phases.Leave(c);
        Guard(c, static x => x.OnDisabled(), nameof(Component.OnDisabled));
    }
}
