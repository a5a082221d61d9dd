using System.Globalization;
using System.Text;
using Engine;

namespace KRCommon;

/// <summary>
/// Receives all messages that are logged on the main thread. They are written to a file, which is overwritten by the next run, and passed to
/// listeners such as the in-game console.
/// </summary>
public class LogManager : Component
{
    public delegate void OnReceiveLogCallback(LogNode logNode);

    public readonly struct LogNode(LogKind logType, string logMessage, string? stackTrack)
    {
        readonly DateTime m_LogTime = DateTime.Now;

        public DateTime LogTime { get => m_LogTime; internal init => m_LogTime = value; }
        public LogKind LogType => logType;
        public string LogMessage => logMessage;
        public string? StackTrace => stackTrack;
    }

    const string LogFilePrefix = "GameLog";
    const string LogFileExtension = ".txt";
    const string LogTimeFormat = "[HH:mm:ss.fff]";

    /// <summary>The number of messages to collect before writing them to the file. Errors are always written immediately.</summary>
    public int m_LogBufferSize = 4;

    string m_LogFileFullPath = "";
    IDisposable? claim;
    readonly List<OnReceiveLogCallback?> m_Callbacks = [];
    List<LogNode> m_LogBuffer = [];
    readonly StringBuilder text = new(512);
    bool failureNoted;

    public override void OnWake()
    {
        Try(ClaimFile);
        Try(() => File.Delete(m_LogFileFullPath));
        m_LogBuffer = new List<LogNode>(m_LogBufferSize);
        Log.Received += OnReceiveLog;
    }

    public override void OnDisabled() => DoWriteLogsAndClearBuffer();

    public override void OnDestroyed()
    {
        Log.Received -= OnReceiveLog;
        claim?.Dispose();
    }

    /// <summary>Claims the first of GameLog.txt, GameLog2.txt and so on that no other running game uses.</summary>
    void ClaimFile()
    {
        for (var number = 1; claim is null; number++)
        {
            m_LogFileFullPath = Path.Combine(Folders.Cache, $"{LogFilePrefix}{(number > 1 ? number : "")}{LogFileExtension}");
            claim = SafeFile.TryLock(m_LogFileFullPath);
        }
    }

    public void RegisterLogCallback(OnReceiveLogCallback callback) => m_Callbacks.Add(callback);
    public bool UnregisterLogCallback(OnReceiveLogCallback callback) => m_Callbacks.Remove(callback);

    /// <summary>
    /// Called for each message. The engine does not call it for messages that are logged during the call, so this code and the listeners can use the
    /// log.
    /// </summary>
    public void OnReceiveLog(string logString, string stackTrace, LogKind logType)
    {
        var node = new LogNode(logType == LogKind.Assert ? LogKind.Error : logType, logString, stackTrace);
        WriteLog(node);
        for (var i = 0; i < m_Callbacks.Count; i++)
        {
            try { m_Callbacks[i]?.Invoke(node); }
            catch (Exception e) { Console.Error.WriteLine($"A log listener failed: {e}"); }
        }
    }

    void WriteLog(LogNode logNode)
    {
        m_LogBuffer.Add(logNode);
        if (logNode.LogType is LogKind.Warning or LogKind.Log && m_LogBuffer.Count < m_LogBufferSize) return;
        DoWriteLogsAndClearBuffer();
    }

    void DoWriteLogsAndClearBuffer()
    {
        if (m_LogBuffer.Count == 0) return;
        text.Clear();
        foreach (var node in m_LogBuffer)
        {
            var time = node.LogTime.ToString(LogTimeFormat, CultureInfo.InvariantCulture);
            var type = node.LogType.ToString().ToUpperInvariant();
            text.Append(time).Append('[').Append(type).Append(']').Append(node.LogMessage);
            if (node.LogType != LogKind.Log && !string.IsNullOrEmpty(node.StackTrace)) text.Append('\n').Append(node.StackTrace);
            text.Append("\r\n");
        }
        m_LogBuffer.Clear();
        Try(() => File.AppendAllText(m_LogFileFullPath, text.ToString()));
    }

    /// <summary>Runs a file operation. The first failure is reported on the console, because it cannot be written to the log file.</summary>
    void Try(Action write)
    {
        try
        {
            write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            if (!failureNoted) Console.Error.WriteLine($"Cannot write {m_LogFileFullPath}: {e.Message}");
            failureNoted = true;
        }
    }
}
