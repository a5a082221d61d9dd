using System.Text.Json;
using Connection;
using Microsoft.Data.Sqlite;
using Server.Social;

namespace Server.Accounts;

/// <summary>The database that stores accounts, characters and guilds.</summary>
sealed partial class AccountFile : IDisposable
{
    const int Unknown = 1, ReadOnly = 8, DiskFails = 10, Corrupt = 11, Full = 13, CannotOpen = 14, TooBig = 18, Constraint = 19, NoDatabase = 26;

    const string Tables = """
        CREATE TABLE IF NOT EXISTS accounts (
            name TEXT PRIMARY KEY, salt BLOB NOT NULL, rounds INTEGER NOT NULL, stored_key BLOB NOT NULL, server_key BLOB NOT NULL,
            is_banned INTEGER NOT NULL) STRICT;
        CREATE TABLE IF NOT EXISTS characters (
            id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES accounts, name TEXT NOT NULL, data TEXT NOT NULL) STRICT;
        CREATE TABLE IF NOT EXISTS guilds (id INTEGER PRIMARY KEY, data TEXT NOT NULL) STRICT;
        """;

    /// <summary>Creates missing tables, and ensures that committed changes are on disk even if the machine crashes.</summary>
    const string Start = "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; " + Tables;

    public static readonly JsonSerializerOptions Format = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    /// <summary>The suffixes of a database's files. There is more than one file if the database was not closed.</summary>
    static readonly string[] Parts = ["", "-wal", "-shm"];

    readonly string path;
    readonly SqliteConnection connection;

    /// <summary>The number of characters and guilds with damaged data.</summary>
    int unreadable;

    AccountFile(string path)
    {
        this.path = path;
        connection = new SqliteConnection(Source(path));
        try
        {
            connection.Open();
            try
            {
                Run(Start);
            }
            catch (SqliteException e) when (e.SqliteErrorCode == DiskFails)
            {
                // SQLite shares databases through an additional file, which does not fit on a full disk. Exclusive access works without it.
                connection.Close();
                connection.Open();
                Run("PRAGMA locking_mode = EXCLUSIVE; " + Start);
            }
        }
        catch
        {
            connection.Dispose();
            // An empty file would be mistaken for a damaged database at the next start.
            if (new FileInfo(path) is { Exists: true, Length: 0 })
                File.Delete(path);
            throw;
        }
    }

    static string Source(string path) => new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = 1 }.ToString();

    /// <summary>
    /// Locks a database for this server until the returned object is disposed. SQLite's own lock would also keep out programs that only read the
    /// file.
    /// </summary>
    /// <returns>
    /// The lock, or null if no file can be created next to the database. The database cannot be opened then either, and that error explains why.
    /// </returns>
    /// <exception cref="IOException">Another server is using the database.</exception>
    public static IDisposable? Reserve(string path)
    {
        // The error codes for a locked file on Linux, macOS and Windows.
        const int held = 11, heldOnMac = 35, heldOnWindows = unchecked((int)0x80070020);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        try
        {
            var beside = path + ".lock";
            return new FileStream(beside, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 0, FileOptions.DeleteOnClose);
        }
        catch (IOException e) when (e.HResult is held or heldOnMac or heldOnWindows)
        {
            throw new IOException($"Cannot open the accounts in {path}: another server is using them.", e);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Opens a database or creates it. A damaged one is repaired as far as possible, and accounts from earlier versions are converted.</summary>
    /// <exception cref="IOException">The database cannot be used. The message can be shown to players.</exception>
    public static AccountFile Open(string path)
    {
        try
        {
            FormerAccounts.TakeOver(path);
            if (File.Exists(path) && !IsSound(path))
                Rescue(path, path, "the database is damaged");
            return new AccountFile(path);
        }
        catch (Exception e) when (e is SqliteException or IOException)
        {
            var why = (e as SqliteException)?.SqliteErrorCode switch
            {
                DiskFails or Full => "the disk is full or failing.",
                ReadOnly or CannotOpen => "it is not a file that you can read and write.",
                _ => e.Message
            };
            throw new IOException($"Cannot open the accounts in {path}: {why}", e);
        }
    }

    /// <param name="ownerless">The characters whose account was lost, keyed by the name of that account.</param>
    public void Read(Dictionary<string, Account> accounts, Dictionary<string, List<Character>> ownerless, HashSet<string> characterNames, ref long nextCharacter)
    {
        foreach (var row in Rows("SELECT name, salt, rounds, stored_key, server_key, is_banned FROM accounts"))
        {
            var verifier = new Verifier(row.GetFieldValue<byte[]>(1), row.GetInt32(2), row.GetFieldValue<byte[]>(3), row.GetFieldValue<byte[]>(4));
            accounts.Add(row.GetString(0), new Account { Name = row.GetString(0), Verifier = verifier, IsBanned = row.GetBoolean(5) });
        }
        foreach (var row in Rows("SELECT account, name, data, id FROM characters ORDER BY id"))
        {
            var name = row.GetString(1);
            characterNames.Add(name);
            if (Parse<Character>($"The character {name}", row.GetString(2), row.GetInt64(3), static character => character.Id) is not { } character)
                continue;
            if (accounts.TryGetValue(row.GetString(0), out var account))
                account.Characters.Add(character);
            else if (!ownerless.TryAdd(row.GetString(0), [character]))
                ownerless[row.GetString(0)].Add(character);
        }
        // In a damaged database, the last number stored can be lower than those of existing characters.
        using var last = Command("""
            SELECT max(id) FROM (SELECT seq AS id FROM sqlite_sequence WHERE name = 'characters' UNION ALL SELECT id FROM characters)
            """);
        if (last.ExecuteScalar() is long id)
            nextCharacter = Math.Max(nextCharacter, id + 1);
    }

    public void Read(Dictionary<int, Guild> guilds, ref int nextGuild)
    {
        foreach (var row in Rows("SELECT id, data FROM guilds ORDER BY id"))
        {
            nextGuild = row.GetInt32(0) + 1;
            if (Parse<Guild>($"The guild {row.GetInt32(0)}", row.GetString(1), row.GetInt64(0), static guild => guild.Id) is { } guild)
                guilds.Add(guild.Id, guild);
        }
    }

    /// <summary>Returns the object, or null if its data cannot be read. The row stays in the database, and its ID and character name stay reserved.</summary>
    T? Parse<T>(string what, string data, long id, Func<T, long> idOf) where T : class
    {
        try
        {
            // An object with the wrong ID would overwrite another row when saved.
            if (JsonSerializer.Deserialize<T>(data, Format) is { } read && idOf(read) == id)
                return read;
            throw new JsonException("The ID does not match that of the row.");
        }
        catch (JsonException e)
        {
            ServerLog.Error($"{what} cannot be read: {e.Message}");
            unreadable++;
            return null;
        }
    }

    /// <returns>The characters that could not be serialised. Their rows keep the previous data, and all others are written.</returns>
    /// <exception cref="IOException">Nothing was written.</exception>
    public List<Character> Write(AccountChanges changes)
    {
        var (texts, faulty) = Describe(changes.NewCharacters.Keys.Union(changes.Characters));
        try
        {
            using var transaction = connection.BeginTransaction();
            foreach (var account in changes.Accounts)
                Write(account);
            foreach (var id in changes.Deleted)
                Run("DELETE FROM characters WHERE id = $1", id);
            foreach (var (character, text) in texts)
            {
                if (changes.NewCharacters.TryGetValue(character, out var account))
                    Run("INSERT INTO characters (id, account, name, data) VALUES ($1, $2, $3, $4)", character.Id, account.Name, character.Name, text);
                else
                    Run("UPDATE characters SET name = $2, data = $3 WHERE id = $1", character.Id, character.Name, text);
            }
            foreach (var guild in changes.Guilds)
                Write(guild);
            transaction.Commit();
            return faulty;
        }
        catch (SqliteException e)
        {
            throw new IOException($"Cannot save the accounts in {path}: {e.Message}", e);
        }
    }

    static (Dictionary<Character, string> Texts, List<Character> Faulty) Describe(IEnumerable<Character> characters)
    {
        var (texts, faulty) = (new Dictionary<Character, string>(), new List<Character>());
        foreach (var character in characters)
        {
            try
            {
                texts.Add(character, JsonSerializer.Serialize(character, Format));
            }
            catch (Exception e)
            {
                ServerLog.Error($"Cannot save the character {character.Name}: {e.Message}");
                faulty.Add(character);
            }
        }
        return (texts, faulty);
    }

    void Write(Account account)
    {
        var (salt, rounds, storedKey, serverKey) = account.Verifier;
        Run("""
            INSERT INTO accounts (name, salt, rounds, stored_key, server_key, is_banned) VALUES ($1, $2, $3, $4, $5, $6)
            ON CONFLICT DO UPDATE SET salt = $2, rounds = $3, stored_key = $4, server_key = $5, is_banned = $6
            """, account.Name, salt, rounds, storedKey, serverKey, account.IsBanned);
    }

    void Write(Guild guild)
    {
        if (guild.Members.Count == 0)
            Run("DELETE FROM guilds WHERE id = $1", guild.Id);
        else
            Run("INSERT INTO guilds (id, data) VALUES ($1, $2) ON CONFLICT DO UPDATE SET data = $2", guild.Id, JsonSerializer.Serialize(guild, Format));
    }

    IEnumerable<SqliteDataReader> Rows(string text)
    {
        using var command = Command(text);
        using var row = command.ExecuteReader();
        while (row.Read())
            yield return row;
    }

    void Run(string text, params object[] values)
    {
        using var command = Command(text, values);
        // SQLite only reports an error in a later statement when its results are requested.
        using var answers = command.ExecuteReader();
        while (answers.NextResult())
            continue;
    }

    SqliteCommand Command(string text, params object[] values) => Command(connection, text, values);

    static SqliteCommand Command(SqliteConnection connection, string text, params object[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command;
    }

    public void Dispose() => connection.Dispose();
}
