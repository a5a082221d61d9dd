namespace Scripting;

/// <summary>
/// What one call of the game into its scripts may use. A call beyond that ends with a <see cref="ScriptException"/>, whatever the script
/// catches itself.
/// </summary>
public sealed unsafe partial class ScriptState
{
    /// <summary>What a call may use when nobody says otherwise.</summary>
    public static readonly TimeSpan DefaultTime = TimeSpan.FromSeconds(3);
    public const long DefaultMemory = 256 << 20;

    static bool watched;

    /// <summary>
    /// Sets the time of the processor that a call may take, and the memory that scripts may hold. What the game does below the call may take
    /// ten times as long.
    /// The first ones are 3 seconds and 256 MB. When a call has run out of time, the next ones get less.
    /// </summary>
    public void SetBudget(TimeSpan time, long memory)
    {
        Open();
        Native.gate_set_budget(gate, (int)time.TotalMilliseconds, (nuint)memory);
    }

    /// <summary>One thread looks after all states.</summary>
    static void StartWatch()
    {
        lock (StatesGate)
        {
            if (watched)
                return;
            watched = true;
        }
        new Thread(Watch) { Name = "Script budgets", IsBackground = true }.Start();
    }

    static void Watch()
    {
        const int interval = 50;
        while (true)
        {
            Thread.Sleep(interval);
            lock (StatesGate)
                foreach (var state in states)
                    if (state != null && state.gate != null)
                        Native.gate_watch(state.gate);
        }
    }
}
