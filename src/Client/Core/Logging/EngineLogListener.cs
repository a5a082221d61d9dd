using Quorvel;

/// <summary>Discards the messages of the behaviour trees.</summary>
public class EngineLogListener : TILoggerListener
{
    public void log(string msg) { }
}
