using System.Text.Json;

namespace Server.Accounts;

/// <summary>Converts accounts from earlier versions of the server, which stored them in a single JSON file.</summary>
static class FormerAccounts
{
    static ReadOnlySpan<byte> DatabaseMark => "SQLite format 3\0"u8;

    sealed class Data
    {
        public List<Account> Accounts { get; init; } = [];
    }

    /// <summary>Replaces the JSON file with a database and keeps the old file next to it.</summary>
    /// <param name="path">The path of the database. The JSON file is either at the same path or next to it with the extension .json.</param>
    public static void TakeOver(string path)
    {
        var beside = Path.ChangeExtension(path, ".json");
        var former = File.Exists(path) ? path : beside;
        if (!File.Exists(former) || IsDatabase(former))
            return;
        try
        {
            var accounts = Read(former);
            var kept = former + ".old";
            AccountFile.PutInPlace(AccountFile.Create(path, file => file.Write(accounts)), path, former, kept);
            ServerLog.Info($"The accounts from {former} are now in {path}. The old file is kept as {kept}.");
        }
        catch (JsonException e)
        {
            AccountFile.Rescue(former, path, e.Message);
        }
    }

    static bool IsDatabase(string path)
    {
        var head = new byte[DatabaseMark.Length];
        using var stream = File.OpenRead(path);
        return stream.ReadAtLeast(head, head.Length, false) == head.Length && head.AsSpan().SequenceEqual(DatabaseMark);
    }

    static AccountChanges Read(string former)
    {
        using var stream = File.OpenRead(former);
        var data = JsonSerializer.Deserialize<Data>(stream, AccountFile.Format) ?? throw new JsonException("The file is empty.");
        if (data.Accounts.DistinctBy(static account => account.Name).Count() < data.Accounts.Count)
            throw new JsonException("Two accounts have the same name.");
        var changes = new AccountChanges();
        foreach (var account in data.Accounts)
        {
            changes.Accounts.Add(account);
            foreach (var character in account.Characters)
                changes.NewCharacters.Add(character, account);
        }
        return changes;
    }
}
