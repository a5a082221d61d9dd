using Microsoft.Data.Sqlite;

namespace Server.Accounts;

// Repairs damaged databases and converts older files.
sealed partial class AccountFile
{
    /// <summary>
    /// The database's <c>user_version</c> until a player has been notified of the damage. It then becomes the number of unreadable characters and
    /// guilds that was reported, as a negative number.
    /// </summary>
    const long UnreportedDamage = 1;

    /// <summary>
    /// Statements that use every table and column. They fail if a name in a table definition is damaged, which the integrity check does not detect.
    /// </summary>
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

    /// <summary>
    /// Whether the file requires a later version of SQLite. SQLite opens such files as read-only, and its error is the same as for a write-protected
    /// file.
    /// </summary>
    static bool IsForLaterVersions(string path)
    {
        const int versionForWriting = 18, latest = 2;
        using var file = File.OpenRead(path);
        file.Position = versionForWriting;
        return file.ReadByte() > latest;
    }

    /// <summary>Creates a new database next to the given one. If that fails, no incomplete file is left behind.</summary>
    /// <returns>The path of the new file, which still has to be moved into place.</returns>
    public static string Create(string path, Action<AccountFile> fill)
    {
        var fresh = path + ".new";
        Delete(fresh);
        try
        {
            using var file = new AccountFile(fresh);
            // The database will be moved, so it has to be a single file.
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

    /// <summary>
    /// Copies everything that is readable in a damaged file to a new database and keeps the old file. If the disk is too full for both, nothing
    /// changes.
    /// </summary>
    /// <param name="damaged">The current database, or a file from an earlier version of the server.</param>
    /// <param name="path">The path of the new database.</param>
    /// <param name="why">The reason, for the log.</param>
    public static void Rescue(string damaged, string path, string why)
    {
        var fresh = Create(path, file => file.CopyFrom(damaged));
        var kept = $"{damaged}.damaged-{DateTime.UtcNow:yyyyMMddHHmmssfff}";
        foreach (var part in Parts.Skip(1).Where(part => File.Exists(damaged + part)))
            File.Move(damaged + part, kept + part);
        PutInPlace(fresh, path, damaged, kept);
        ServerLog.Error($"The accounts in {damaged} are damaged ({why}). Everything that could be read is in {path}, and the old file is kept as {kept}.");
    }

    /// <summary>Moves the new file into place and renames the old one. If this is interrupted, both files still exist.</summary>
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
            // Some characters may have lost their account, so foreign keys cannot be enforced.
            Run($"PRAGMA foreign_keys = OFF; PRAGMA user_version = {UnreportedDamage}; BEGIN");
            CopyTables(damaged);
            CopyTables(copy);
            // The last ID assigned has been copied from both files. Keep the higher value.
            Run("DELETE FROM sqlite_sequence WHERE rowid NOT IN (SELECT rowid FROM sqlite_sequence ORDER BY seq DESC LIMIT 1); COMMIT");
        }
        finally
        {
            Delete(copy);
        }
    }

    /// <summary>
    /// Copies the damaged file, but with the first page of a new database. This page stores where the tables begin, which is the same in all of these
    /// databases, so the tables can be read even if the original page is lost.
    /// </summary>
    void CopyWithNewFirstPage(string damaged, string copy)
    {
        const int pageSize = 4096, pageCount = 28;
        File.Copy(path, copy);
        using var from = File.OpenRead(damaged);
        using var to = File.OpenWrite(copy);
        from.Position = to.Position = pageSize;
        from.CopyTo(to);
        // If the page count is 0, SQLite uses the length of the file.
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
            // Allows reading truncated files, and tables in a file where another table has a damaged definition.
            using var tolerance = Command(from, "PRAGMA writable_schema = ON");
            tolerance.ExecuteNonQuery();
            foreach (var table in (string[])["sqlite_sequence", "accounts", "characters", "guilds"])
                CopyRows(from, table);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
        }
    }

    /// <summary>Copies a table row by row, skipping those that cannot be read.</summary>
    void CopyRows(SqliteConnection from, string table)
    {
        // The search has to get past the unused IDs at the start, because the first character has the ID 10,001.
        const int longestGap = 20_000;
        var lost = 0;
        for (var id = 0L; lost < longestGap; id++)
        {
            try
            {
                // Read all remaining rows with one query. With a query for each row, one damaged ID could make the search skip many rows.
                using var rest = Command(from, $"SELECT rowid, * FROM {table} WHERE rowid >= $1 ORDER BY rowid", id);
                using var row = rest.ExecuteReader();
                while (lost < longestGap && row.Read())
                {
                    // Damaged pages can lead back to earlier rows, or to IDs far beyond all others. The search must not continue from there.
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

    /// <summary>Whether data may have been lost and no player has been notified of it.</summary>
    public bool HasUnreportedDamage
    {
        get
        {
            using var version = Command("PRAGMA user_version");
            return version.ExecuteScalar() is long told && told + unreadable > 0;
        }
    }

    public void ClearUnreportedDamage()
    {
        try
        {
            Run($"PRAGMA user_version = {-unreadable}");
        }
        catch (SqliteException e)
        {
            ServerLog.Info($"Players will be notified of the damage again after the next start: {e.Message}");
        }
    }
}
