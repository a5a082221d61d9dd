using System.Text.Json;
using Connection;
using Microsoft.Data.Sqlite;
using Server.Social;

namespace Server.Accounts;

/// <summary>The database behind the accounts.</summary>
sealed class AccountFile : IDisposable
{
    const int Corrupt = 11, NoDatabase = 26;

    const string Tables = """
        CREATE TABLE IF NOT EXISTS accounts (
            name TEXT PRIMARY KEY, salt BLOB NOT NULL, rounds INTEGER NOT NULL, stored_key BLOB NOT NULL, server_key BLOB NOT NULL,
            is_banned INTEGER NOT NULL) STRICT;
        CREATE TABLE IF NOT EXISTS characters (
            id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES accounts, name TEXT NOT NULL, data TEXT NOT NULL) STRICT;
        CREATE TABLE IF NOT EXISTS guilds (id INTEGER PRIMARY KEY, data TEXT NOT NULL) STRICT;
        """;

    public static readonly JsonSerializerOptions Format = new() { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    /// <summary>A database that was not closed has more than one file.</summary>
    static readonly string[] Parts = ["", "-wal", "-shm"];

    readonly string path;
    readonly SqliteConnection connection;

    AccountFile(string path)
    {
        this.path = path;
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, DefaultTimeout = 1 }.ToString());
        try
        {
            connection.Open();
            // What is written is on the disk once a step is over, also when the machine stops.
            Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; " + Tables);
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>Opens a file or begins one. A damaged one is set aside, and what an earlier server has left is taken over.</summary>
    public static AccountFile Open(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            FormerAccounts.TakeOver(path);
            return OpenSound(path);
        }
        catch (SqliteException e)
        {
            throw new IOException($"The accounts in {path} cannot be opened: {e.Message}", e);
        }
    }

    /// <summary>A new one, where nothing is.</summary>
    public static AccountFile Begin(string path)
    {
        foreach (var part in Parts)
            File.Delete(path + part);
        return new AccountFile(path);
    }

    static AccountFile OpenSound(string path)
    {
        AccountFile? file = null;
        try
        {
            file = new AccountFile(path);
            using var check = file.Command("PRAGMA quick_check(1)");
            if (check.ExecuteScalar() is "ok")
                return file;
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
        }
        file?.Dispose();
        PutAside(path, "the database is damaged");
        return new AccountFile(path);
    }

    public static void PutAside(string path, string why)
    {
        var kept = $"{path}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}";
        foreach (var part in Parts)
        {
            if (File.Exists(path + part))
                File.Move(path + part, kept + part);
        }
        ServerLog.Error($"The accounts cannot be read ({why}). The file is kept as {kept}, and a new one begun.");
    }

    public void Read(Dictionary<string, Account> accounts, HashSet<string> characterNames, ref long nextCharacter)
    {
        foreach (var row in Rows("SELECT name, salt, rounds, stored_key, server_key, is_banned FROM accounts"))
        {
            var verifier = new Verifier(row.GetFieldValue<byte[]>(1), row.GetInt32(2), row.GetFieldValue<byte[]>(3), row.GetFieldValue<byte[]>(4));
            accounts.Add(row.GetString(0), new Account { Name = row.GetString(0), Verifier = verifier, IsBanned = row.GetBoolean(5) });
        }
        foreach (var row in Rows("SELECT account, name, data FROM characters ORDER BY id"))
        {
            characterNames.Add(row.GetString(1));
            if (Parse<Character>($"The character {row.GetString(1)}", row.GetString(2)) is { } character)
                accounts[row.GetString(0)].Characters.Add(character);
        }
        using var last = Command("SELECT seq FROM sqlite_sequence WHERE name = 'characters'");
        if (last.ExecuteScalar() is long id)
            nextCharacter = Math.Max(nextCharacter, id + 1);
    }

    public IEnumerable<Guild> ReadGuilds()
    {
        foreach (var row in Rows("SELECT id, data FROM guilds"))
        {
            if (Parse<Guild>($"The guild {row.GetInt32(0)}", row.GetString(1)) is { } guild)
                yield return guild;
        }
    }

    /// <summary>What cannot be read stays in the file; a character's name stays taken.</summary>
    static T? Parse<T>(string what, string data) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(data, Format);
        }
        catch (JsonException e)
        {
            ServerLog.Error($"{what} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <returns>Characters with a fault that no text can hold. Their rows stay as they were, and all others are written.</returns>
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
            throw new IOException($"The accounts could not be saved in {path}: {e.Message}", e);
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
                ServerLog.Error($"{character.Name} can't be saved: {e.Message}");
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
        command.ExecuteNonQuery();
    }

    SqliteCommand Command(string text, params object[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command;
    }

    public void Dispose() => connection.Dispose();
}
