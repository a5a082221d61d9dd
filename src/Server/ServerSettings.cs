namespace Server;

/// <summary>The settings of a server. Each one can be set on the command line as <c>--Name value</c>.</summary>
public sealed record ServerSettings
{
    /// <summary>The address to listen on. By default, only this machine can connect.</summary>
    public string Address { get; init; } = "127.0.0.1";

    public int GamePort { get; init; } = 3100;

    /// <summary>The port for logins that only verify the account. Clients log in there before they request their characters on all servers.</summary>
    public int LoginPort { get; init; } = 3101;

    public int HttpPort { get; init; } = 3180;

    public string ServerName { get; init; } = "Lantern Quay";
    public int ServerId { get; init; } = 1;

    /// <summary>The database of accounts and characters. If null, they are only kept in memory.</summary>
    public string? DataFile { get; init; }

    /// <summary>
    /// The file that defines the figures in each scene. It also connects the scenes if the content has no gates. Defaults to the file next to the
    /// program.
    /// </summary>
    public string? WorldFile { get; init; }

    /// <summary>The folder with the game's packed content, which fights depend on. Defaults to the folder that the client uses.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>The folder with the patches and version files for the web pages.</summary>
    public string? PatchFolder { get; init; }

    public int MaxPlayers { get; init; } = 500;

    /// <summary>Whether logging in with an unknown name creates an account.</summary>
    public bool NewAccounts { get; init; } = true;

    /// <summary>
    /// The minimum level of characters that enter a scene, for testing. If it is 2 or higher, they also get every skill available at that level.
    /// </summary>
    public int HeroLevel { get; init; } = 1;

    /// <summary>The interval between visits of the world boss, in seconds.</summary>
    public int WorldBossInterval { get; init; } = 900;

    /// <summary>Whether there are missions, which unlock features of the game. If not, everything is unlocked from the start.</summary>
    public bool HasStory { get; init; } = true;

    /// <summary>The required client version, or 0 to accept any.</summary>
    public int Version { get; init; }

    /// <summary>The number of hashing rounds for new passwords. More rounds make it slower to guess a password.</summary>
    public int ProofRounds { get; init; } = 100_000;

    /// <summary>The default path of the account database.</summary>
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
