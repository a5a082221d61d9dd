using Quorvel;

/// <summary>Keeps the behaviour trees' messages out of the log.</summary>
public class EngineLogListener : TILoggerListener
{
    public void log(string msg) { }
}
