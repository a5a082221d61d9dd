/*
 * Checks how LogManager collects lines from Log and DebugLogger, writes them to a file in the
 * cache folder and passes them to listeners. Ordinary lines wait in memory until an error arrives
 * or the manager is disabled, and are then written in order. Each test gets a new manager, and
 * Text reads the file without its times so that whole contents can be compared.
 */
using System.Text.RegularExpressions;
using Engine;
using KRCommon;

public sealed partial class LogTests : IDisposable
{
    readonly GameFixture world = new(start: false);
    readonly LogManager log = new SceneObject("log").Add<LogManager>();
    readonly string file = Path.Combine(Folders.Cache, "GameLog.txt");

    public void Dispose()
    {
        // The flag is static and would otherwise stay on for the tests that follow.
        DebugLogger.isDebug = false;
        world.Dispose();
    }

    /// <summary>
    /// Multiline lets ^ match at the start of each line, so every entry loses its time, while lines
    /// of a stack trace stay as they are.
    /// </summary>
    [GeneratedRegex(@"^\[\d\d:\d\d:\d\d\.\d{3}\]", RegexOptions.Multiline)]
    static partial Regex Time { get; }

    /// <summary>
    /// A file that does not exist reads the same as one without text, so a test need not know when
    /// the file is created.
    /// </summary>
    string Text() => File.Exists(file) ? Time.Replace(File.ReadAllText(file), "") : "";

    [Fact]
    public void Errors_are_written_immediately_and_other_lines_in_batches()
    {
        DebugLogger.LogWaring("{0} and {1}", "a", 2);
        Log.Info("b");
        Log.Info("c");
        Assert.Equal("", Text());
        // An assertion is written as ERROR and takes the three waiting lines with it, ahead of its
        // own.
        log.OnReceiveLog("d", "", LogKind.Assert);
        Assert.Equal("[WARNING]a and 2\r\n[LOG]b\r\n[LOG]c\r\n[ERROR]d\r\n", Text());
        log.OnReceiveLog("e", "at x\nat y", LogKind.Exception);
        Assert.EndsWith("[EXCEPTION]e\nat x\nat y\r\n", Text());

        Log.Info("last");
        log.Enabled = false;
        Assert.EndsWith("[LOG]last\r\n", Text());
    }

    [Fact]
    public void Debug_lines_require_debug_mode_and_lines_from_other_threads_are_not_forwarded()
    {
        var heard = new List<string>();
        void Record(LogManager.LogNode node) => heard.Add(node.LogMessage);
        log.RegisterLogCallback(Record);
        // Registering the same callback twice makes it hear each line twice, and each removal
        // takes away one registration, so only the third removal fails.
        log.RegisterLogCallback(Record);
        DebugLogger.Log("silent {0}", 1);
        DebugLogger.isDebug = true;
        DebugLogger.Log("loud {0}", 1);
        var worker = new Thread(() => DebugLogger.LogError("from a worker"));
        worker.Start();
        // Waiting for the thread ensures that its line has been logged before the list is checked.
        worker.Join();
        Assert.Equal(["loud 1", "loud 1"], heard);
        Assert.True(log.UnregisterLogCallback(Record) && log.UnregisterLogCallback(Record));
        Assert.False(log.UnregisterLogCallback(Record));
    }

    [Fact]
    public void Errors_while_logging_are_not_logged_again()
    {
        var heard = 0;
        // This listener logs and throws on every line. The nested line must reach no listener, and
        // the exception must not keep the second listener from being called: two lines times two
        // listeners gives 4.
        log.RegisterLogCallback(_ =>
        {
            heard++;
            Log.Error("the listener logs too");
            throw new InvalidOperationException();
        });
        log.RegisterLogCallback(_ => heard++);
        // A folder in the place of the log file makes writing fail, and that failure must not be
        // logged either.
        Directory.CreateDirectory(file);
        Log.Error("once");
        Log.Error("twice");
        Assert.Equal(4, heard);
        Assert.Equal(["once", "twice"], world.TakeErrors());
        Directory.Delete(file);
    }

    [Fact]
    public void Each_start_replaces_the_log_unless_another_instance_is_writing_to_it()
    {
        log.OnReceiveLog("first", "", LogKind.Error);
        // The first manager still holds GameLog.txt, so this one falls back to GameLog2.txt.
        var second = new SceneObject("second game").Add<LogManager>();
        second.OnReceiveLog("second", "", LogKind.Error);
        Assert.Equal("[ERROR]first\r\n", Text());
        Assert.EndsWith("[ERROR]second\r\n", File.ReadAllText(Path.Combine(Folders.Cache, "GameLog2.txt")));

        // Destroying the first manager releases the file, so the next one can start it afresh
        // without the old line.
        EngineObject.DestroyNow(log);
        new SceneObject("next start").Add<LogManager>();
        Assert.Equal("", Text());
    }
}
