using Connection;
using Server.Social;
using Server.Story;

namespace Server.Accounts;

/// <summary>All accounts, in memory and in a file that holds one row for each account and each character.</summary>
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

    /// <exception cref="IOException">The file is there, but cannot be used now.</exception>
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
            isDamaged = file.HasNewsOfDamage;
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>True once after something may have been lost, for whoever is there to hear it.</summary>
    public bool TakeNewsOfDamage()
    {
        if (!isDamaged)
            return false;
        isDamaged = false;
        file!.ForgetNewsOfDamage();
        return true;
    }

    public Account? Find(string name) => byName.GetValueOrDefault(name);

    public IEnumerable<Character> Characters => byName.Values.SelectMany(static account => account.Characters);

    public Account Add(string name, Verifier verifier)
    {
        var account = new Account { Name = name, Verifier = verifier };
        byName.Add(name, account);
        // The first password used with a lost name is its own again.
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
    /// An account with a hero of the same name who was last seen at the given place, and to whom nothing is closed. Save it, and a server
    /// that opens the file lets him go on from there.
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

    /// <summary>Something in him kept him from being saved last time. The file has him as he was before.</summary>
    public bool IsFaulty(Character character) => faulty.Contains(character);

    /// <summary>
    /// To be called once a step, before anybody hears of it. All that has changed is written as a whole or not at all; then it
    /// stays due, and the answer is false.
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

/// <summary>What the file doesn't know yet.</summary>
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
