using System.Collections.Concurrent;

namespace Engine;

/// <summary>The one thread that owns the world.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> posted = new();
    private static int id = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>Runs the action early in the next frame. Callable from any thread.</summary>
    public static void Post(Action action) => posted.Enqueue(action);

    internal static void Claim() => id = Environment.CurrentManagedThreadId;

    internal static void RunPosted()
    {
        for (var n = posted.Count; n > 0 && posted.TryDequeue(out var action); n--)
        {
            try { action(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    internal static void Clear() => posted.Clear();
}
