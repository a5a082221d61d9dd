/*
 * Keeps a list of components for each kind of callback, so that a phase visits just the components
 * that take part in it. Lifecycle calls Join once a component is on and has started, and Leave
 * when it is switched off. Each component stores its own index in each list, so neither call has
 * to search. Removal leaves a gap, which the next run closes before its first callback.
 */
namespace Engine;

/// <summary>The components that take part in each phase of a frame. Components can be added and removed while a phase runs.</summary>
static class Phases
{
    /// <summary>
    /// Returns the component's index field by reference, so one class can read and write a
    /// different field per list. A negative value means the component is not in that list.
    /// </summary>
    internal delegate ref int SlotOf(Component c);

    internal sealed class Members(SlotOf slot)
    {
        Component?[] items = new Component?[256];
        int count, holes;

        /// <summary>
        /// Counts the gaps too, so the indexer can return null below this number.
        /// </summary>
        public int Count => count;
        public Component? this[int i] => items[i];

        public void Add(Component c)
        {
            if (slot(c) >= 0) return;
            if (count == items.Length) Array.Resize(ref items, count * 2);
            slot(c) = count;
            items[count++] = c;
        }

        public void Remove(Component c)
        {
            ref var at = ref slot(c);
            if (at < 0) return;
            // Shifting the later members here would make a loop that is in progress skip one.
            items[at] = null;
            at = -1;
            holes++;
        }

        /// <summary>
        /// Calls all members. Members that are added during a run are first called in the next one. Members that are removed during a run are
        /// skipped.
        /// </summary>
        public void Run(Action<Component> callback, string method)
        {
            Compact();
            // The end is fixed up front: with 3 members, one added by a callback lands at index 3
            // and waits.
            for (int i = 0, n = count; i < n; i++)
            {
                if (items[i] is not { } c) continue;
                try { callback(c); }
                catch (Exception e) { Log.Exception(e, c, method); }
            }
        }

        void Compact()
        {
            if (holes == 0) return;
            var to = 0;
            for (var i = 0; i < count; i++)
            {
                if (items[i] is not { } c) continue;
                // With A, null, C, the last moves from index 2 to 1 and the count becomes 2. Order
                // is preserved.
                slot(c) = to;
                items[to++] = c;
            }
            Array.Clear(items, to, count - to);
            count = to;
            holes = 0;
        }

        public void Clear()
        {
            Array.Clear(items);
            count = holes = 0;
        }
    }

    static readonly Members frame = new(static c => ref c.FrameSlot), fixedStep = new(static c => ref c.FixedSlot),
        frameEnd = new(static c => ref c.FrameEndSlot), devPage = new(static c => ref c.DevPageSlot);

    /// <summary>The components that receive trigger events.</summary>
    internal static readonly Members TriggerListeners = new(static c => ref c.TriggerSlot);

    public static void Join(Component c)
    {
        if ((c.Callbacks & CallbackSet.Frame) != 0) frame.Add(c);
        if ((c.Callbacks & CallbackSet.FixedStep) != 0) fixedStep.Add(c);
        if ((c.Callbacks & CallbackSet.FrameEnd) != 0) frameEnd.Add(c);
        if ((c.Callbacks & CallbackSet.DevPage) != 0) devPage.Add(c);
        if ((c.Callbacks & CallbackSet.Triggers) != 0) TriggerListeners.Add(c);
    }

    public static void Leave(Component c)
    {
        // No flags are checked, because Remove ignores components that are not in the list.
        frame.Remove(c);
        fixedStep.Remove(c);
        frameEnd.Remove(c);
        devPage.Remove(c);
        TriggerListeners.Remove(c);
    }

    public static bool HasDevPages => devPage.Count > 0;

    public static void RunFrame() => frame.Run(static c => c.OnFrame(), nameof(Component.OnFrame));
    public static void RunFixedStep() => fixedStep.Run(static c => c.OnFixedStep(), nameof(Component.OnFixedStep));
    public static void RunFrameEnd() => frameEnd.Run(static c => c.OnFrameEnd(), nameof(Component.OnFrameEnd));
    public static void RunDevPage() => devPage.Run(static c => c.OnDevPage(), nameof(Component.OnDevPage));

    public static void Clear()
    {
        frame.Clear();
        fixedStep.Clear();
        frameEnd.Clear();
        devPage.Clear();
        TriggerListeners.Clear();
    }
}
