using System.Text.Json;
using Connection;

namespace Server.Accounts;

/// <summary>All accounts, in memory and in one file that is never half written.</summary>
public sealed class AccountStore
{
    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true };

    private readonly string? file;
    private readonly Data data;
    private readonly Dictionary<string, Account> byName;
    private readonly HashSet<string> characterNames;

    private sealed class Data
    {
        public long NextCharacter { get; set; } = 10_001;
        public List<Account> Accounts { get; init; } = [];
    }

    public AccountStore(string? file)
    {
        this.file = file;
        data = file != null && File.Exists(file) ? Load(file) : new Data();
        byName = data.Accounts.ToDictionary(account => account.Name);
        characterNames = data.Accounts.SelectMany(account => account.Characters).Select(character => character.Name).ToHashSet();
    }

    public Account? Find(string name) => byName.GetValueOrDefault(name);

    public Account Add(string name, Verifier verifier)
    {
        var account = new Account { Name = name, Verifier = verifier };
        byName.Add(name, account);
        data.Accounts.Add(account);
        Save();
        return account;
    }

    public bool IsNameTaken(string name) => characterNames.Contains(name);

    public Character AddCharacter(Account account, string name, int icon, int model, uint createdAt)
    {
        var character = new Character { Id = data.NextCharacter++, Name = name, Icon = icon, Model = model, CreatedAt = createdAt };
        account.Characters.Add(character);
        characterNames.Add(name);
        Save();
        return character;
    }

    public void RemoveCharacter(Account account, Character character)
    {
        account.Characters.Remove(character);
        characterNames.Remove(character.Name);
        Save();
    }

    /// <summary>Writes beside the old file and then takes its place, so that a crash leaves one of the two.</summary>
    public void Save()
    {
        if (file == null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            string fresh = file + ".new";
            using (FileStream stream = File.Create(fresh))
            {
                JsonSerializer.Serialize(stream, data, Format);
                stream.Flush(true);
            }
            File.Move(fresh, file, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ServerLog.Error($"The accounts could not be saved in {file}: {e.Message}");
        }
    }

    private static Data Load(string file)
    {
        try
        {
            using FileStream stream = File.OpenRead(file);
            return JsonSerializer.Deserialize<Data>(stream) ?? new Data();
        }
        catch (JsonException e)
        {
            string kept = $"{file}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}";
            File.Move(file, kept);
            ServerLog.Error($"The accounts cannot be read ({e.Message}). The file is kept as {kept}, and a new one begun.");
            return new Data();
        }
    }
}
