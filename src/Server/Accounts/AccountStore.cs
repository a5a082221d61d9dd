using Connection;
using Server.Social;
using Server.Story;

namespace Server.Accounts;

/// <summary>All accounts. They are kept in memory and saved to a database with one row for each account and character.</summary>
public sealed partial class AccountStore : IDisposable
{
    readonly IDisposable? reservation;
    readonly AccountFile? file;
    readonly Dictionary<string, Account> byName = [];
    readonly Dictionary<string, List<Character>> ownerless = [];
    readonly HashSet<string> characterNames = [];
    readonly AccountChanges changes = new();
    long nextCharacter = 10_001;
    List<Character> faulty = [];
    bool isFailing, isDamaged;

    /// <exception cref="IOException">The file exists but cannot be used at the moment.</exception>
    public AccountStore(string? path)
    {
        if (path == null)
            return;
        reservation = AccountFile.Reserve(path);
        try
        {
            file = AccountFile.Open(path);
            file.Read(byName, ownerless, characterNames, ref nextCharacter);
            file.Read(guilds, ref nextGuild);
            isDamaged = file.HasUnreportedDamage;
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Returns true once after data may have been lost, so that a player can be notified.</summary>
    public bool TakeUnreportedDamage()
    {
        if (!isDamaged)
            return false;
        isDamaged = false;
        file!.ClearUnreportedDamage();
        return true;
    }

    public Account? Find(string name) => byName.GetValueOrDefault(name);

    public IEnumerable<Character> Characters => byName.Values.SelectMany(static account => account.Characters);

    public Account Add(string name, Verifier verifier)
    {
        var account = new Account { Name = name, Verifier = verifier };
        byName.Add(name, account);
        // If an account was lost, the next login with its name creates it again with the same characters.
        if (ownerless.Remove(name, out var characters))
            account.Characters.AddRange(characters);
        changes.Accounts.Add(account);
        return account;
    }

    public bool IsNameTaken(string name) => characterNames.Contains(name);

    public Character AddCharacter(Account account, string name, int icon, int model, uint createdAt)
    {
        var character = new Character { Id = nextCharacter++, Name = name, Icon = icon, Model = model, CreatedAt = createdAt, Missions = new MissionBook() };
        account.Characters.Add(character);
        characterNames.Add(name);
        changes.NewCharacters.Add(character, account);
        return character;
    }

    /// <summary>
    /// Creates an account with a character of the same name at the given position, with everything unlocked. Once saved, the account can be used on
    /// any server that opens the file.
    /// </summary>
    public Character AddHero(string name, string password, int scene, float x, float z, int level = 1, int model = 2)
    {
        var salt = Credentials.NewNonce();
        var (clientKey, serverKey) = Credentials.Derive(password, salt, Credentials.MinRounds);
        var account = Add(name, new Verifier(salt, Credentials.MinRounds, Credentials.StoredKey(clientKey), serverKey));
        var hero = AddCharacter(account, name, icon: 1, model, (uint)DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        (hero.Scene, hero.X, hero.Z, hero.Level, hero.Missions) = (scene, x, z, level, null);
        return hero;
    }

    public void RemoveCharacter(Account account, Character character)
    {
        account.Characters.Remove(character);
        characterNames.Remove(character.Name);
        changes.Forget(character);
    }

    public void MarkChanged(Character character)
    {
        ArgumentNullException.ThrowIfNull(character);
        changes.Characters.Add(character);
    }

    /// <summary>Whether the last save left the character out because its data could not be written. The file then still contains its previous state.</summary>
    public bool IsFaulty(Character character) => faulty.Contains(character);

    /// <summary>
    /// Saves all changes together. Call this once per step, before clients are notified of the changes. If saving fails, it returns false, and the
    /// next call tries again.
    /// </summary>
    public bool Save()
    {
        faulty = [];
        if (changes.IsEmpty)
            return true;
        try
        {
            faulty = file?.Write(changes) ?? [];
            changes.Clear();
            isFailing = false;
            return true;
        }
        catch (IOException e)
        {
            if (!isFailing)
                ServerLog.Error(e.Message);
            isFailing = true;
            return false;
        }
    }

    public void Dispose()
    {
        file?.Dispose();
        reservation?.Dispose();
    }
}

/// <summary>Changes that have not been saved yet.</summary>
sealed class AccountChanges
{
    public HashSet<Account> Accounts { get; } = [];
    public Dictionary<Character, Account> NewCharacters { get; } = [];
    public HashSet<Character> Characters { get; } = [];
    public HashSet<long> Deleted { get; } = [];
    public HashSet<Guild> Guilds { get; } = [];

    public bool IsEmpty => Accounts.Count + NewCharacters.Count + Characters.Count + Deleted.Count + Guilds.Count == 0;

    public void Forget(Character character)
    {
        Characters.Remove(character);
        if (!NewCharacters.Remove(character))
            Deleted.Add(character.Id);
    }

    public void Clear()
    {
        Accounts.Clear();
        NewCharacters.Clear();
        Characters.Clear();
        Deleted.Clear();
        Guilds.Clear();
    }
}
