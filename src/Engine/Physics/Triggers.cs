namespace Engine;

/// <summary>Notifies components of what enters and leaves their triggers, after each fixed step. Only characters and physical bodies are detected.</summary>
static class Triggers
{
    static readonly HashSet<(Collider Trigger, Collider Other)> inside = [], now = [];
    static readonly List<Collider> triggers = [], around = [];

    public static void Run()
    {
        now.Clear();
        // Only check the triggers of components that handle these events, because there are few of them.
        for (var i = 0; i < Phases.TriggerListeners.Count; i++)
        {
            triggers.Clear();
            if (Phases.TriggerListeners[i] is { } c) c.Object.GetAll(triggers);
            foreach (var trigger in triggers)
            {
                if (!trigger.IsTrigger || !trigger.ActiveAndEnabled) continue;
                around.Clear();
                ColliderTree.Around(trigger.Bounds, around);
                foreach (var other in around)
                    if (!other.IsTrigger && Moves(other) && Touch(trigger, other)) now.Add((trigger, other));
            }
        }
        if (now.Count == 0 && inside.Count == 0) return;
        var entered = now.Except(inside).ToArray();
        var left = inside.Except(now).ToArray();
        inside.Clear();
        inside.UnionWith(now);
        foreach (var (trigger, other) in entered) Notify(trigger, other, static (c, by) => c.OnTriggerEnter(by), nameof(Component.OnTriggerEnter));
        foreach (var (trigger, other) in left) Notify(trigger, other, static (c, by) => c.OnTriggerExit(by), nameof(Component.OnTriggerExit));
    }

    public static void Clear()
    {
        inside.Clear();
        now.Clear();
    }

    static bool Moves(Collider c) => c is Mover || c.Object.Get<Body>() != null;

    static bool Touch(Collider trigger, Collider other)
    {
        // Find the trigger's closest point to the mover, then the mover's closest point to that. This is exact for spheres and upright capsules, and
        // accurate enough for other shapes.
        var on = trigger.Nearest(other.Bounds.Centre);
        return (other.Nearest(on) - on).LengthSquared < 1e-6f;
    }

    static void Notify(Collider trigger, Collider other, Action<Component, Collider> callback, string method)
    {
        if (trigger.Destroyed) return;
        var o = trigger.Object;
        for (var i = 0; i < o.ComponentCount && !o.Destroyed; i++)
            if ((o.ComponentAt(i).Callbacks & CallbackSet.Triggers) != 0) Lifecycle.Guard(o.ComponentAt(i), c => callback(c, other), method);
    }
}
