using Microsoft.Data.Sqlite;

namespace Server.Accounts;

// How a new file takes the place of a damaged or a former one.
sealed partial class AccountFile
{
    /// <summary>
    /// What a file says of itself (user_version) until somebody has heard that it was damaged.
    /// Later it is how many unreadable characters and guilds he has heard of, below 0.
    /// </summary>
    const long NewsOfDamage = 1;

    /// <summary>No check finds a name that is damaged in the description of a table. It shows when somebody means to use it.</summary>
    const string Uses = """
        EXPLAIN INSERT INTO accounts SELECT name, salt, rounds, stored_key, server_key, is_banned FROM accounts;
        EXPLAIN INSERT INTO characters SELECT id, account, name, data FROM characters;
        EXPLAIN INSERT INTO guilds SELECT id, data FROM guilds;
        EXPLAIN SELECT name, seq FROM sqlite_sequence;
        """;

    static bool IsSound(string path)
    {
        if (IsForLaterVersions(path))
            return false;
        try
        {
            using var file = new AccountFile(path);
            file.Run(Uses);
            using var check = file.Command("PRAGMA integrity_check(1)");
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Unknown or Corrupt or TooBig or NoDatabase)
        {
            return false;
        }
    }

    /// <summary>SQLite only reads a file that says so of itself, and never tells it from one that nobody may write.</summary>
    static bool IsForLaterVersions(string path)
    {
        const int versionForWriting = 18, latest = 2;
        using var file = File.OpenRead(path);
        file.Position = versionForWriting;
        return file.ReadByte() > latest;
    }

    /// <summary>Writes a new file beside an accounts' file: as a whole, or nothing is left of it.</summary>
    /// <returns>Where it waits to be put in its place.</returns>
    public static string Create(string path, Action<AccountFile> fill)
    {
        var fresh = path + ".new";
        Delete(fresh);
        try
        {
            using var file = new AccountFile(fresh);
            // It will be moved as one file.
            file.Run("PRAGMA journal_mode = DELETE");
            fill(file);
            return fresh;
        }
        catch
        {
            Delete(fresh);
            throw;
        }
    }

    static void Delete(string path)
    {
        foreach (var part in Parts)
            File.Delete(path + part);
    }

    /// <summary>Puts all that can still be read of a damaged file into a new one, and keeps the old one. Without room for both, all stays as it is.</summary>
    /// <param name="damaged">The accounts' file, or one that an earlier server has left.</param>
    /// <param name="path">Where the accounts belong.</param>
    /// <param name="why">For the log.</param>
    public static void Rescue(string damaged, string path, string why)
    {
        var fresh = Create(path, file => file.CopyFrom(damaged));
        var kept = $"{damaged}.damaged-{DateTime.UtcNow:yyyyMMddHHmmssfff}";
        foreach (var part in Parts.Skip(1).Where(part => File.Exists(damaged + part)))
            File.Move(damaged + part, kept + part);
        PutInPlace(fresh, path, damaged, kept);
        ServerLog.Error($"The accounts in {damaged} are damaged ({why}). What could be read is in {path}; the old file is kept as {kept}.");
    }

    /// <summary>Nobody who is interrupted here loses a file.</summary>
    public static void PutInPlace(string fresh, string path, string former, string kept)
    {
        if (former == path)
        {
            File.Replace(fresh, path, kept);
        }
        else
        {
            File.Move(fresh, path);
            File.Move(former, kept, true);
        }
    }

    void CopyFrom(string damaged)
    {
        var copy = path + ".copy";
        Delete(copy);
        try
        {
            CopyWithNewFirstPage(damaged, copy);
            // Heroes may have lost their accounts.
            Run($"PRAGMA foreign_keys = OFF; PRAGMA user_version = {NewsOfDamage}; BEGIN");
            CopyTables(damaged);
            CopyTables(copy);
            // Both tell which number was given last.
            Run("DELETE FROM sqlite_sequence WHERE rowid NOT IN (SELECT rowid FROM sqlite_sequence ORDER BY seq DESC LIMIT 1); COMMIT");
        }
        finally
        {
            Delete(copy);
        }
    }

    /// <summary>
    /// The first page says where all tables begin. In a new file they begin at the same places, so its first page serves one that has lost its own.
    /// </summary>
    void CopyWithNewFirstPage(string damaged, string copy)
    {
        const int pageSize = 4096, pageCount = 28;
        File.Copy(path, copy);
        using var from = File.OpenRead(damaged);
        using var to = File.OpenWrite(copy);
        from.Position = to.Position = pageSize;
        from.CopyTo(to);
        // Without a number of pages the file's length counts.
        to.Position = pageCount;
        to.Write(new byte[sizeof(int)]);
        if (File.Exists(damaged + Parts[1]))
            File.Copy(damaged + Parts[1], copy + Parts[1]);
    }

    void CopyTables(string damaged)
    {
        using var from = new SqliteConnection(Source(damaged));
        try
        {
            from.Open();
            // So files that were cut off can be read, too, and tables beside one that is described wrongly.
            using var tolerance = Command(from, "PRAGMA writable_schema = ON");
            tolerance.ExecuteNonQuery();
            foreach (var table in (string[])["sqlite_sequence", "accounts", "characters", "guilds"])
                CopyRows(from, table);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
        }
    }

    /// <summary>Row by row: what can't be read is left out.</summary>
    void CopyRows(SqliteConnection from, string table)
    {
        // The first character has the number 10,001.
        const int longestGap = 20_000;
        var lost = 0;
        for (var id = 0L; lost < longestGap; id++)
        {
            try
            {
                // Whoever asked anew for each row would be led past many by one damaged number.
                using var rest = Command(from, $"SELECT rowid, * FROM {table} WHERE rowid >= $1 ORDER BY rowid", id);
                using var row = rest.ExecuteReader();
                while (lost < longestGap && row.Read())
                {
                    // Damaged pages can lead back to where one was, or far beyond all others.
                    var found = row.GetInt64(0);
                    (id, lost) = found >= id && found - id < longestGap ? (found, 0) : (id, lost + 1);
                    CopyRow(row, table);
                }
                return;
            }
            catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or TooBig)
            {
                lost++;
            }
            catch (SqliteException e) when (e.SqliteErrorCode == Unknown)
            {
                return;
            }
        }
    }

    void CopyRow(SqliteDataReader row, string table)
    {
        var values = Enumerable.Range(1, row.FieldCount - 1).Select(row.GetValue).ToArray();
        try
        {
            Run($"INSERT OR IGNORE INTO {table} VALUES ({string.Join(", ", values.Select(static (_, i) => $"${i + 1}"))})", values);
        }
        catch (SqliteException e) when (e.SqliteErrorCode == Constraint)
        {
        }
    }

    /// <summary>Whether something may have been lost, and nobody has heard of it.</summary>
    public bool HasNewsOfDamage
    {
        get
        {
            using var version = Command("PRAGMA user_version");
            return version.ExecuteScalar() is long told && told + unreadable > 0;
        }
    }

    public void ForgetNewsOfDamage()
    {
        try
        {
            Run($"PRAGMA user_version = {-unreadable}");
        }
        catch (SqliteException e)
        {
            ServerLog.Info($"The next start will tell of the damage again: {e.Message}");
        }
    }
}
