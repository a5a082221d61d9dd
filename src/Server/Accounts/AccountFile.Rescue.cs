using Microsoft.Data.Sqlite;

namespace Server.Accounts;

// How a new file takes the place of a damaged or a former one.
sealed partial class AccountFile
{
    /// <summary>What a file says of itself (user_version) until somebody has heard that it was damaged.</summary>
    const long NewsOfDamage = 1;

    static bool IsSound(string path)
    {
        try
        {
            using var file = new AccountFile(path);
            using var check = file.Command("PRAGMA integrity_check(1)");
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
            return false;
        }
    }

    /// <summary>Writes a new file beside an accounts' file: as a whole, or nothing is left of it.</summary>
    /// <returns>Where it waits to be put in its place.</returns>
    public static string Create(string path, Action<AccountFile> fill)
    {
        var fresh = path + ".new";
        Delete();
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
            Delete();
            throw;
        }

        void Delete()
        {
            foreach (var part in Parts)
                File.Delete(fresh + part);
        }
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
        using var from = new SqliteConnection(Source(damaged));
        // Heroes may have lost their accounts.
        Run($"PRAGMA foreign_keys = OFF; PRAGMA user_version = {NewsOfDamage}; BEGIN");
        try
        {
            from.Open();
            // With the pragma, files that were cut off can be read, too.
            using var tables = Command(from, "PRAGMA writable_schema = ON; SELECT count(*) FROM sqlite_master WHERE name = 'guilds'");
            if (tables.ExecuteScalar() is 1L)
                foreach (var table in (string[])["sqlite_sequence", "accounts", "characters", "guilds"])
                    CopyRows(from, table);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or NoDatabase)
        {
        }
        Run("COMMIT");
    }

    /// <summary>Row by row: what can't be read is left out.</summary>
    void CopyRows(SqliteConnection from, string table)
    {
        const int longestGap = 100_000;
        var lost = 0;
        for (var id = 0L; lost < longestGap; id++)
        {
            try
            {
                using var next = Command(from, $"SELECT rowid, * FROM {table} WHERE rowid >= $1 ORDER BY rowid LIMIT 1", id);
                using var row = next.ExecuteReader();
                if (!row.Read())
                    return;
                id = row.GetInt64(0);
                var values = Enumerable.Range(1, row.FieldCount - 1).Select(row.GetValue).ToArray();
                Run($"INSERT INTO {table} VALUES ({string.Join(", ", values.Select(static (_, i) => $"${i + 1}"))})", values);
                lost = 0;
            }
            catch (SqliteException e) when (e.SqliteErrorCode is Corrupt or Constraint)
            {
                lost++;
            }
        }
    }

    /// <summary>Whether something may have been lost, and nobody has heard of it.</summary>
    public bool HasNewsOfDamage
    {
        get
        {
            using var version = Command("PRAGMA user_version");
            return version.ExecuteScalar() is NewsOfDamage;
        }
    }

    public void ForgetNewsOfDamage()
    {
        try
        {
            Run("PRAGMA user_version = 0");
        }
        catch (SqliteException e)
        {
            ServerLog.Info($"The next start will tell of the damage again: {e.Message}");
        }
    }
}
