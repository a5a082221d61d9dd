using System.Collections.Concurrent;

namespace Engine;

/// <summary>The one thread that owns the world.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<(int Frame, Action Action)> posted = new();
    static int id = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>Runs the action early in the next frame, never in this one. Callable from any thread.</summary>
    public static void Post(Action action) => posted.Enqueue((Clock.Frame, action));

    /// <summary>Scene objects belong to the main thread; other threads post what they want done.</summary>
    [System.Diagnostics.Conditional("DEBUG")]
    internal static void Assert(string what)
    {
        if (!IsCurrent) throw new InvalidOperationException($"{what} belongs to the main thread; use MainThread.Post.");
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
