namespace Engine;

public enum LogKind { Error, Assert, Warning, Log, Exception }

/// <summary>
/// The engine's log. Records of the main thread reach the listeners one by one. Records written inside a listener and those
/// of worker threads go to the console only: a listener that forwards to a logger must not hear itself.
/// </summary>
public static class Log
{
    static bool telling;

    /// <summary>Text, stack trace (may be empty) and kind.</summary>
    public static event Action<string, string, LogKind>? Received;

    public static void Info(string text) => Write(text, "", LogKind.Log);
    public static void Warning(string text) => Write(text, "", LogKind.Warning);
    public static void Error(string text) => Write(text, Environment.StackTrace, LogKind.Error);
    public static void Exception(Exception e) => Write($"{e.GetType().Name}: {e.Message}", e.StackTrace ?? "", LogKind.Exception);

    /// <summary>An error that ended one callback: says whose and which.</summary>
    internal static void Exception(Exception e, EngineObject? source, string method)
    {
        var where = source is null ? method : $"{source.GetType().Name}.{method} on \"{source.Name}\"";
        Write($"{e.GetType().Name}: {e.Message} ({where})", e.StackTrace ?? "", LogKind.Exception);
    }

    /// <summary>The first place outside the engine: whoever reads the console looks there.</summary>
    static string CallerIn(string trace)
    {
        foreach (var line in trace.AsSpan().EnumerateLines())
        {
            var place = line.TrimStart();
            if (!place.StartsWith("at ") || place.StartsWith("at Engine.") || place.StartsWith("at System.") || place.StartsWith("at Program.")) continue;
            var end = place.IndexOf('(');
            return end < 0 ? "" : $" [{place[3..end]}]";
        }
        return "";
    }

    static void Write(string text, string trace, LogKind kind)
    {
        Console.Error.WriteLine(kind == LogKind.Log ? text : kind == LogKind.Error ? $"{kind}: {text}{CallerIn(trace)}" : $"{kind}: {text}");
        if (kind == LogKind.Exception && trace.Length > 0) Console.Error.WriteLine(trace);
        if (telling || !MainThread.IsCurrent || Received is not { } listeners) return;
        telling = true;
        try
        {
            foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            {
                try { listener(text, trace, kind); }
                catch (Exception e) { Console.Error.WriteLine($"A log listener failed: {e}"); }
            }
        }
        finally
        {
            telling = false;
        }
    }
}
