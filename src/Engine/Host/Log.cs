namespace Engine;

public enum LogKind { Error, Assert, Warning, Log, Exception }

/// <summary>
/// The engine's log. All messages are written to the console. Those from the main thread are also passed to <see cref="Received"/>, except messages
/// that a handler of this event logs itself, which would otherwise trigger it again.
/// </summary>
public static class Log
{
    static bool telling;

    /// <summary>Raised for each message with its text, stack trace (which may be empty) and kind.</summary>
    public static event Action<string, string, LogKind>? Received;

    public static void Info(string text) => Write(text, "", LogKind.Log);
    public static void Warning(string text) => Write(text, "", LogKind.Warning);
    public static void Error(string text) => Write(text, Environment.StackTrace, LogKind.Error);
    public static void Exception(Exception e) => Write($"{e.GetType().Name}: {e.Message}", e.StackTrace ?? "", LogKind.Exception);

    /// <summary>Logs an exception that ended a callback, with the object and the method.</summary>
    internal static void Exception(Exception e, EngineObject? source, string method)
    {
        var where = source is null ? method : $"{source.GetType().Name}.{method} on \"{source.Name}\"";
        Write($"{e.GetType().Name}: {e.Message} ({where})", e.StackTrace ?? "", LogKind.Exception);
    }

    /// <summary>Returns the first method in the stack trace that is not part of the engine, for the console.</summary>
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
