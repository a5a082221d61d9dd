/*
 * Supplies named settings as text. The first Get or Set builds a table from the defaults, the
 * packaged file and the player's file, in that order, so later sources win. The table is then kept
 * until the game ends.
 */
using Engine;

/// <summary>
/// Addresses and keys issued by the account platform. The packaged text file "Settings/Platform" contains one "name=value" per line. A file
/// "Platform.txt" in the player's folder overrides these values.
/// </summary>
public static class PlatformSettings
{
    const string Resource = "Settings/Platform", Override = "Platform.txt";

    static readonly Dictionary<string, string> defaults = new(StringComparer.Ordinal)
    {
        ["HostAddress"] = "http://127.0.0.1:3180/host",
        ["UpdateAppAddress"] = "http://127.0.0.1:3180/app",
        ["ServerListBase"] = "http://127.0.0.1:3180/",
        ["Servers"] = "Lantern Quay@127.0.0.1",
        ["ChannelId"] = "1000",
        ["LogChannel"] = "1000000001",
    };

    static Dictionary<string, string>? values;

    /// <summary>
    /// An unknown name gives an empty string, not null.
    /// </summary>
    public static string Get(string name) => (values ??= Read()).GetValueOrDefault(name, "");

    /// <summary>
    /// Changes only the table in memory, so the value is lost when the table is cleared.
    /// </summary>
    internal static void Set(string name, string value) => (values ??= Read())[name] = value;
    static PlatformSettings() => GameStatics.EndWithGame(static () => values = null);

    static Dictionary<string, string> Read()
    {
        // Works on a copy, so the defaults stay intact for the next read.
        var read = new Dictionary<string, string>(defaults, StringComparer.Ordinal);
        if (BuiltIn.Load<TextAsset>(Resource).Lives(out var packaged)) Take(packaged.Text, read);
        if (GCGame.Utils.GetFileString($"{Folders.Persistent}/{Override}", out var own, -1)) Take(own, read);
        return read;
    }

    static void Take(string text, Dictionary<string, string> into)
    {
        // Splits at the first equals sign only, so "Key = a=b" stores "a=b" under "Key". Lines
        // without one are skipped, a repeated name keeps its last value, and "Key=" stores an
        // empty value over an earlier one.
        foreach (var line in text.Split('\n', StringSplitOptions.TrimEntries))
            if (!line.StartsWith('#') && line.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var value]) into[name] = value;
    }
}
