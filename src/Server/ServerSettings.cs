namespace Server;

/// <summary>How a server is run. Every value can be given on the command line as --Name value.</summary>
public sealed record ServerSettings
{
    /// <summary>The address to listen on. The default can be reached from this machine only.</summary>
    public string Address { get; init; } = "127.0.0.1";

    public int GamePort { get; init; } = 3100;

    /// <summary>Logins here only prove who one is, as the request for one's roles on all servers needs it.</summary>
    public int LoginPort { get; init; } = 3101;

    public int HttpPort { get; init; } = 3180;

    public string ServerName { get; init; } = "Lantern Quay";
    public int ServerId { get; init; } = 1;

    /// <summary>Accounts and characters. Without a file they last as long as the process.</summary>
    public string? DataFile { get; init; }

    /// <summary>Scenes, figures, and ways between them only where the content has no gates; by default the file beside the program.</summary>
    public string? WorldFile { get; init; }

    /// <summary>The packed content of the game, which decides fights; by default where the game itself looks for it.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Patches and version files for the HTTP side.</summary>
    public string? PatchFolder { get; init; }

    public int MaxPlayers { get; init; } = 500;

    /// <summary>Whether a name that nobody has yet opens an account.</summary>
    public bool NewAccounts { get; init; } = true;

    /// <summary>For trying things out: whoever enters a scene is at least of this level, and from 2 on he has every skill that he can have by then.</summary>
    public int HeroLevel { get; init; } = 1;

    /// <summary>Seconds from one visit of the great beast to the next, by the clock.</summary>
    public int BeastEvery { get; init; } = 900;

    /// <summary>Whether there are missions, and functions of the game that open with them. Else everything is open from the start.</summary>
    public bool HasStory { get; init; } = true;

    /// <summary>The client version to insist on, or 0.</summary>
    public int Version { get; init; }

    /// <summary>The work behind one guess at a password.</summary>
    public int ProofRounds { get; init; } = 100_000;

    /// <summary>Where a server keeps its accounts when nobody says otherwise.</summary>
    public static string DefaultDataFile { get; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "lanternlake-server", "accounts.db");

    public static ServerSettings FromArguments(string[] arguments)
    {
        var settings = new ServerSettings { DataFile = DefaultDataFile };
        for (var i = 0; i < arguments.Length; i += 2)
        {
            var name = arguments[i].TrimStart('-');
            var property = typeof(ServerSettings).GetProperty(name);
            if (property is not { CanWrite: true } || i + 1 == arguments.Length)
                throw new FormatException($"{arguments[i]} is not a server setting, or its value is missing. Settings: "
                    + string.Join(", ", typeof(ServerSettings).GetProperties().Where(p => p.CanWrite).Select(p => p.Name)));
            try
            {
                property.SetValue(settings, Convert.ChangeType(arguments[i + 1], property.PropertyType));
            }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                throw new FormatException($"The server setting {name} cannot be \"{arguments[i + 1]}\".", e);
            }
        }
        return settings;
    }
}
