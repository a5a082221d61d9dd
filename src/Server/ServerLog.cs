namespace Server;

/// <summary>The server's log. Tests replace <see cref="Write"/> to read it.</summary>
public static class ServerLog
{
    public static Action<string> Write { get; set; } = line => Console.WriteLine($"{DateTime.Now:HH:mm:ss} {line}");

    public static void Info(string text) => Write(text);
    public static void Error(string text) => Write("Error: " + text);
}
