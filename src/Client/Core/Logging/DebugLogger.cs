/*
 * Passes messages to the engine's log at three levels, each behind its own static switch. The
 * switch is tested before the text is formatted, so a disabled level skips that work, although the
 * caller's arguments have still been evaluated. Each level has the same set of overloads: plain
 * text, one to three typed arguments, and an array for longer lists. The compiler picks among them
 * by the number and types of the arguments, so keep the sets alike when changing one.
 */
using Engine;
using static GCGame.Utils;

/// <summary>Writes to the game's log. Messages are only formatted if their level is enabled.</summary>
public partial class DebugLogger
{
    /// <summary>Enables information messages and the outlines of skill scans.</summary>
    public static bool isDebug = false;
    /// <summary>
    /// Errors and warnings start enabled, unlike information messages, and each switch works
    /// independently of the other two.
    /// </summary>
    public static bool isErrorLogOutput = true;
    public static bool isWarningLogOutput = true;

    /// <summary>
    /// A call with only a string binds here and skips formatting, so braces in the message are kept
    /// as they are.
    /// </summary>
    public static void Log(string message)
    {
        // The Engine prefix is needed, because a bare Log inside this class means its own methods.
        if (isDebug) Engine.Log.Info(message);
    }

    /// <summary>
    /// Four or more arguments end up here. The caller builds the array and boxes value types before
    /// the switch is tested, even if nothing is logged.
    /// </summary>
    public static void Log(string format, params object?[] args)
    {
        if (isDebug) Engine.Log.Info(Text.Format(format, args));
    }

    /// <summary>
    /// Preferred over the array overload for a single argument such as an int, so the call itself
    /// needs no array and no boxing.
    /// </summary>
    public static void Log<T>(string format, T arg)
    {
        if (isDebug) Engine.Log.Info(Text.Format(format, arg));
    }

    public static void Log<T1, T2>(string format, T1 arg1, T2 arg2)
    {
        if (isDebug) Engine.Log.Info(Text.Format(format, arg1, arg2));
    }

    public static void Log<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3)
    {
        if (isDebug) Engine.Log.Info(Text.Format(format, arg1, arg2, arg3));
    }

    /// <summary>
    /// Text that may contain braces, such as an exception message, belongs in this overload because
    /// it is not treated as a format.
    /// </summary>
    public static void LogWaring(string message)
    {
        if (isWarningLogOutput) Engine.Log.Warning(message);
    }

    /// <summary>
    /// Handles argument lists that are too long for the typed overloads, at the cost of an array
    /// for each call.
    /// </summary>
    public static void LogWaring(string format, params object?[] args)
    {
        if (isWarningLogOutput) Engine.Log.Warning(Text.Format(format, args));
    }

    public static void LogWaring<T>(string format, T arg)
    {
        if (isWarningLogOutput) Engine.Log.Warning(Text.Format(format, arg));
    }

    public static void LogWaring<T1, T2>(string format, T1 arg1, T2 arg2)
    {
        if (isWarningLogOutput) Engine.Log.Warning(Text.Format(format, arg1, arg2));
    }

    public static void LogWaring<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3)
    {
        if (isWarningLogOutput) Engine.Log.Warning(Text.Format(format, arg1, arg2, arg3));
    }

    /// <summary>
    /// LogManager writes its collected messages to the file as soon as it receives an error, while
    /// a warning can wait until the buffer is full.
    /// </summary>
    public static void LogError(string message)
    {
        if (isErrorLogOutput) Engine.Log.Error(message);
    }

    public static void LogError(string format, params object?[] args)
    {
        if (isErrorLogOutput) Engine.Log.Error(Text.Format(format, args));
    }

    public static void LogError<T>(string format, T arg)
    {
        if (isErrorLogOutput) Engine.Log.Error(Text.Format(format, arg));
    }

    public static void LogError<T1, T2>(string format, T1 arg1, T2 arg2)
    {
        if (isErrorLogOutput) Engine.Log.Error(Text.Format(format, arg1, arg2));
    }

    /// <summary>
    /// Three is the limit of the typed overloads. Adding a fourth argument to a call moves it to
    /// the array overload without any compiler message.
    /// </summary>
    public static void LogError<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3)
    {
        if (isErrorLogOutput) Engine.Log.Error(Text.Format(format, arg1, arg2, arg3));
    }
}
