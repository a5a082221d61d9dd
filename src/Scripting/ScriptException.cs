namespace Scripting;

/// <summary>An error raised by a script, or by a game function that a script has called.</summary>
public sealed class ScriptException : Exception
{
    /// <summary>Gets the error message with file and line, but without the stack trace.</summary>
    public string Text { get; }

    public ScriptException(string text, string trace = "", Exception? cause = null)
        : base(trace.Length == 0 ? text : text + "\n" + trace, cause) => Text = text;
}
