/*
 * Frames error reports with a rule and a timestamp and hands them to DebugLogger. Reports arrive
 * as log entries in MyLogCallback, which keeps only exceptions and asserts, or as a native pointer
 * in CallBackFunc; both go through FormatLogInfo.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Engine;

/// <summary>Writes crash reports to the log, framed so that they are easy to find.</summary>
public static class StandaloneCrashReport
{
    public struct Parameter
    {
        [MarshalAs(UnmanagedType.LPStr)] public string Info;
    }

    public delegate void CallBack(nint param);

    public const string kExceptionLogFile = "exception_log.txt";
    static readonly string rule = new('*', 63);

    public static void Init() { }

    public static void MyLogCallback(string condition, string stackTrace, LogKind type)
    {
        if (type is LogKind.Exception or LogKind.Assert) FormatLogInfo($"LogType : {type}\nCondition : {condition}\nStackTrace : {stackTrace}\n");
    }

    public static void CallBackFunc(nint param)
    {
        // The pointer must refer to an unmanaged Parameter; its text is copied into a managed
        // string here.
        var info = Marshal.PtrToStructure<Parameter>(param).Info;
        FormatLogInfo((string.IsNullOrEmpty(info) ? "" : $"Parameter Info : {info}\n") + Environment.StackTrace);
    }

    public static void FormatLogInfo(string logContent)
    {
        // The invariant culture keeps the slashes and colons of the date, which other cultures may
        // replace with their own separators.
        if (!string.IsNullOrEmpty(logContent))
            WriteStackTraceInfoToFile(string.Create(CultureInfo.InvariantCulture, $"{rule}\n{DateTime.Now:yyyy/MM/dd HH:mm:ss}\n{logContent}\n{rule}\n"));
    }

    public static void WriteStackTraceInfoToFile(string text)
    {
        if (!string.IsNullOrEmpty(text)) DebugLogger.Log(text);
    }
}
