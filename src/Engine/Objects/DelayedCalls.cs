namespace Engine;

/// <summary>Calls methods by name after a delay in game time, once or repeatedly.</summary>
static class DelayedCalls
{
    sealed class Call(Component target, string method, double due, float every)
    {
        public readonly Component Target = target;
        public readonly string Method = method;
        public readonly float Every = every;
        public double Due = due;
        public bool Cancelled;
    }

    static readonly List<Call> calls = [];

    public static void Add(Component target, string method, float seconds, float every)
    {
        if (NamedMethods.Find(target.GetType(), method) is null)
        {
            Log.Error($"{target.GetType().Name} has no method {method} for a delayed call.");
            return;
        }
        // Clamp both values. With a tiny interval or a start in the past, the calls would never catch up.
        calls.Add(new Call(target, method, Clock.Exact + MathF.Max(seconds, 0f), every > 0f ? MathF.Max(every, 0.0001f) : 0f));
    }

    public static void Cancel(Component target, string? method)
    {
        foreach (var call in calls)
            if (ReferenceEquals(call.Target, target) && (method is null || call.Method == method)) call.Cancelled = true;
    }

    public static bool Pending(Component target, string? method)
    {
        foreach (var call in calls)
            if (!call.Cancelled && ReferenceEquals(call.Target, target) && (method is null || call.Method == method)) return true;
        return false;
    }

    public static void Run()
    {
        for (int i = 0, n = calls.Count; i < n; i++)
        {
            var call = calls[i];
            while (!call.Cancelled && call.Due <= Clock.Exact)
            {
                // Update the call first, because the method may cancel it and schedule a new one.
                if (call.Every > 0f) call.Due += call.Every;
                else call.Cancelled = true;
                NamedMethods.Call(call.Target, call.Method);
            }
        }
        calls.RemoveAll(static c => c.Cancelled);
    }

    public static void Clear() => calls.Clear();
}
