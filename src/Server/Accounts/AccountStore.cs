using System.Text.Json;
using Connection;

namespace Server.Accounts;

/// <summary>All accounts, in memory and in one file that is never half written.</summary>
public sealed class AccountStore
{
    static readonly JsonSerializerOptions Format = new() { WriteIndented = true, RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    readonly string? file;
    readonly Data data;
    readonly Dictionary<string, Account> byName;
    readonly HashSet<string> characterNames;
    bool isChanged;

    sealed class Data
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
        MarkChanged();
        return account;
    }

    public bool IsNameTaken(string name) => characterNames.Contains(name);

    public Character AddCharacter(Account account, string name, int icon, int model, uint createdAt)
    {
        var character = new Character { Id = data.NextCharacter++, Name = name, Icon = icon, Model = model, CreatedAt = createdAt };
        account.Characters.Add(character);
        characterNames.Add(name);
        MarkChanged();
        return character;
    }

    /// <summary>
    /// An account with a hero of the same name who was last seen at the given place. Save it, and a server that opens the file lets him
    /// go on from there.
    /// </summary>
    public Character AddHero(string name, string password, int scene, float x, float z, int level = 1)
    {
        var salt = Credentials.NewNonce();
        var (clientKey, serverKey) = Credentials.Derive(password, salt, Credentials.MinRounds);
        var account = Add(name, new Verifier(salt, Credentials.MinRounds, Credentials.StoredKey(clientKey), serverKey));
        var hero = AddCharacter(account, name, icon: 1, model: 2, (uint)DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        (hero.Scene, hero.X, hero.Z, hero.Level) = (scene, x, z, level);
        return hero;
    }

    public void RemoveCharacter(Account account, Character character)
    {
        account.Characters.Remove(character);
        characterNames.Remove(character.Name);
        MarkChanged();
    }

    public void MarkChanged() => isChanged = true;

    /// <summary>To be called once a step: a crowd that arrives together is written once, not each time anew.</summary>
    public bool SaveChanges() => !isChanged || Save();

    /// <summary>Writes beside the old file and then takes its place, so that a crash leaves one of the two. False when that fails.</summary>
    public bool Save()
    {
        isChanged = false;
        if (file == null)
            return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            var fresh = file + ".new";
            using (var stream = File.Create(fresh))
            {
                JsonSerializer.Serialize(stream, data, Format);
                stream.Flush(true);
            }
            File.Move(fresh, file, true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ServerLog.Error($"The accounts could not be saved in {file}: {e.Message}");
            return false;
        }
    }

    static Data Load(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            var data = JsonSerializer.Deserialize<Data>(stream, Format) ?? throw new JsonException("It is empty.");
            return data.Accounts.DistinctBy(account => account.Name).Count() == data.Accounts.Count
                ? data
                : throw new JsonException("It has two accounts of one name.");
        }
        catch (JsonException e)
        {
            var kept = $"{file}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}";
            File.Move(file, kept);
            ServerLog.Error($"The accounts cannot be read ({e.Message}). The file is kept as {kept}, and a new one begun.");
            return new Data();
        }
    }
}
