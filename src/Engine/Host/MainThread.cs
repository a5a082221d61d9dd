using System.Collections.Concurrent;

namespace Engine;

/// <summary>The thread that owns all scene objects.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<(int Frame, Action Action)> posted = new();
    static int id = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>Runs an action at the beginning of the next frame. Can be called on any thread.</summary>
    public static void Post(Action action) => posted.Enqueue((Clock.Frame, action));

    /// <summary>In debug builds, throws if called on another thread. Scene objects may only be used on the main thread.</summary>
    [System.Diagnostics.Conditional("DEBUG")]
    internal static void Assert(string what)
    {
        if (!IsCurrent) throw new InvalidOperationException($"{what} can only be used on the main thread. Use MainThread.Post.");
    }

    internal static void Claim() => id = Environment.CurrentManagedThreadId;

    internal static void RunPosted()
    {
        while (posted.TryPeek(out var next) && next.Frame != Clock.Frame && posted.TryDequeue(out next))
        {
            try { next.Action(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    internal static void Clear() => posted.Clear();
}
