namespace Scripting;

/// <summary>An error that a script raised, or that the game raised below a script.</summary>
public sealed class ScriptException : Exception
{
    /// <summary>The error's own text, with file and line but without the trace.</summary>
    public string Text { get; }

    public ScriptException(string text, string trace = "", Exception? cause = null)
        : base(trace.Length == 0 ? text : text + "\n" + trace, cause) => Text = text;
}
