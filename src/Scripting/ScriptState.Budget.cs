namespace Scripting;

/// <summary>
/// Limits the time and memory of each call from the game into scripts. A call that exceeds them ends with a <see cref="ScriptException"/>, even if
/// the script catches errors.
/// </summary>
public sealed unsafe partial class ScriptState
{
    /// <summary>The default limits of a call.</summary>
    public static readonly TimeSpan DefaultTime = TimeSpan.FromSeconds(3);
    public const long DefaultMemory = 256 << 20;

    static bool watched;

    /// <summary>
    /// Sets the CPU time that a call can use and the memory that all scripts together can use. Game functions called by the script have ten times as
    /// long. The defaults are 3 seconds and 256 MB. After a call has run out of time, later calls get less time.
    /// </summary>
    public void SetBudget(TimeSpan time, long memory)
    {
        Open();
        Native.gate_set_budget(gate, (int)time.TotalMilliseconds, (nuint)memory);
    }

    /// <summary>Starts the thread that monitors all states.</summary>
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
