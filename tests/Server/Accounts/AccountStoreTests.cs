/*
 * Checks that the account store keeps its data through conversion, damage, a second server, a full
 * disk and unreadable rows. Each test prepares a file in a temporary folder, opens an AccountStore
 * on it and compares what can still be read. Begin fills a database, Damage spoils its bytes, and
 * Change edits its rows through a separate connection. Several tests open the store twice, because
 * the first opening has to deal with the problem and the second has to find a file in order. A
 * store must be disposed before the same path is opened again, since a second store on a file in
 * use throws.
 */
using System.Diagnostics;
using System.Text;
using Connection;
using Microsoft.Data.Sqlite;
using Server.Accounts;

namespace Server.Tests.Accounts;

public sealed class AccountStoreTests : IDisposable
{
    /// <summary>
    /// The conversion test checks the numbers in this account, so both must change together: 5000
    /// rounds, level 3, skill 1 at level 2, X 4.5, seven items of kind 1 and one owed entry. The
    /// damage test lists the account twice to produce a duplicate.
    /// </summary>
    const string Ada = """
        { "Name": "ada", "Verifier": { "Salt": "AQ==", "Rounds": 5000, "StoredKey": "Ag==", "ServerKey": "Aw==" }, "Characters": [
            { "Id": 10007, "Name": "Moth", "Icon": 0, "Model": 2, "CreatedAt": 5, "Level": 3, "Skills": { "1": { "Level": 2, "Talent": 0 } }, "Scene": 101, "X": 4.5,
              "Goods": { "Items": [{ "Id": 8, "Kind": 1, "Place": 3, "Count": 7, "Binding": 1 }], "Owed": [{ "Kind": 2, "Count": 1 }], "LastId": 9 } }] }
        """;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so the cases do not share this
    /// folder, and a search for damaged copies finds only those of the current case.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    string Database => Path.Combine(folder, "accounts.db");

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Some servers are started with the path of the old file. This path must still work after the conversion.</summary>
    [Theory]
    [InlineData("accounts.json", "accounts.db")]
    [InlineData("accounts.json", "accounts.json")]
    [InlineData("mine", "mine")]
    public void Accounts_from_earlier_versions_are_converted(string former, string name)
    {
        // With two dollar signs, only double braces insert a value, so the single braces remain
        // part of the JSON.
        var text = $$"""{ "NextCharacter": 10008, "Accounts": [{{Ada}}] }""";
        File.WriteAllText(Path.Combine(folder, former), text);
        // The first pass converts the old file. The second opens the result, which shows that the
        // converted data was really stored and that the same path still works.
        for (var i = 0; i < 2; i++)
        {
            using var store = new AccountStore(Path.Combine(folder, name));
            var account = store.Find("ada")!;
            Assert.Equal((5000, 3), (account.Verifier.Rounds, account.Verifier.ServerKey[0]));
            var moth = account.Characters.Single();
            Assert.Equal((10007, 3, 2, 4.5f, 7, 1), (moth.Id, moth.Level, moth.Skills[1].Level, moth.X, moth.Goods.Count(1), moth.Goods.Owed.Count));
            Assert.True(store.IsNameTaken("Moth"));
        }
        // The old file keeps its exact text under its former name plus .old, even if the new
        // database takes over that name, as in the last two cases.
        Assert.Equal(text, File.ReadAllText(Path.Combine(folder, former + ".old")));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("SQLite format 3\0 and then nothing that makes sense")]
    [InlineData("""{ "Accounts": null }""")]
    [InlineData("""{ "Accounts": [{ "Name": null }] }""")]
    [InlineData("""{ "Accounts": [{ "Name": "ada", "Verifier": {} }] }""")]
    [InlineData($$"""{ "Accounts": [{{Ada}}, {{Ada}}] }""")]
    public void A_damaged_file_is_kept_and_a_new_one_is_created(string text)
    {
        // The text goes where the database should be. The cases range from an empty file to valid
        // JSON with missing values, and in the last one the same account appears twice.
        File.WriteAllText(Database, text);
        using var store = new AccountStore(Database);
        Assert.Null(store.Find("ada"));
        Assert.Equal(text, File.ReadAllText(Directory.GetFiles(folder, "*.damaged-*").Single()));
    }

    /// <summary>
    /// Hero number i earns i money, so the name of an intact character can be worked out from its
    /// money: "hero 7" has 7. The damage tests count characters this way. At least one hero is
    /// needed, because the guild takes the ID of the first character.
    /// </summary>
    void Begin(int heroes)
    {
        using var store = new AccountStore(Database);
        for (var i = 0; i < heroes; i++)
            store.AddHero($"hero {i}", "secret", 1, 0, 0).Goods.Earn(i);
        store.AddGuild("Reed", 1, "", store.Characters.First().Id);
        store.Save();
    }

    /// <summary>
    /// Pages count from 1 and have 4096 bytes. For page 8, the random bytes fill 28672 to 32767, or
    /// only the end of that range if last is smaller. With endsThere, the file is cut before the
    /// page, so page 14 leaves 13 pages. The page number is the seed, which makes the damage the
    /// same in each run. The returned bytes are compared with the kept copy.
    /// </summary>
    byte[] Damage(int page, bool endsThere = false, int last = 4096)
    {
        var bytes = File.ReadAllBytes(Database);
        if (endsThere)
            bytes = bytes[..((page - 1) * 4096)];
        else
            new Random(page).NextBytes(bytes.AsSpan(page * 4096 - last, last));
        File.WriteAllBytes(Database, bytes);
        return bytes;
    }

    [Theory]
    [InlineData(3, false, 40)] // The index of account names.
    [InlineData(8, false, 35)] // Some of the characters.
    [InlineData(14, true, 35)]
    [InlineData(4, false, 40, 2)] // The boundary between the first two pages of characters.
    public void A_damaged_page_only_affects_the_characters_on_it(int page, bool endsThere, int left, int last = 4096)
    {
        Begin(40);
        var damaged = Damage(page, endsThere, last);
        for (var i = 0; i < 2; i++)
        {
            using var store = new AccountStore(Database);
            // Accounts that were lost are added again under their old names. This shows that the
            // names are free to use, and it makes sure that "hero 0" exists for the new character
            // below.
            for (var hero = 0; hero < 40; hero++)
                _ = store.Find($"hero {hero}") ?? store.Add($"hero {hero}", new Verifier([1], 5000, [2], [3]));
            // A character counts only if its name and money still agree. The upper limit of 40
            // would reveal characters that were recovered twice. "Moth 0" has no influence, as its
            // name does not match the pattern.
            Assert.InRange(store.Characters.Count(static hero => $"hero {hero.Goods.Money}" == hero.Name), left, 40);
            // The tuple is evaluated from left to right. The first call reports the damage and
            // clears the report, so the second returns false. After the second opening there is
            // nothing to report.
            Assert.Equal((i == 0, false), (store.TakeUnreportedDamage(), store.TakeUnreportedDamage()));
            // The 40 heroes have the IDs 10001 to 10040. A new ID must be higher even if some of
            // them were lost, or it could belong to a lost character.
            Assert.True(store.AddCharacter(store.Find("hero 0")!, $"Moth {i}", 1, 2, 5).Id > 10_040);
            Assert.True(store.Save());
        }
        // Single also shows that the second opening made no further copy.
        Assert.Equal(damaged, File.ReadAllBytes(Directory.GetFiles(folder, "*.damaged-*").Single()));
    }

    /// <summary>The first page contains the table definitions and the positions of the tables.</summary>
    [Theory]
    [InlineData("SQLite format", 512)]
    [InlineData("CREATE TABLE guilds", 512)]
    [InlineData("CREATE TABLE accounts", 12)]
    [InlineData("stored_key", 1)]
    [InlineData("\u0002\u0002\0@  ", 1, 3)] // This value means that only later versions of SQLite can write to the file.
    public void A_damaged_first_page_loses_no_characters(string from, int length, byte by = 0)
    {
        Begin(40);
        var damaged = File.ReadAllBytes(Database);
        // Finds the first place where the text occurs and overwrites it from there with one
        // repeated byte. If the text were not in the file, the index would be -1 and AsSpan would
        // throw, so a case cannot pass without doing damage.
        damaged.AsSpan(damaged.AsSpan().IndexOf(Encoding.ASCII.GetBytes(from)), length).Fill(by);
        File.WriteAllBytes(Database, damaged);
        using (var store = new AccountStore(Database))
        {
            Assert.Equal(40, store.Characters.Count(static hero => $"hero {hero.Goods.Money}" == hero.Name));
            Assert.Equal("Reed", store.Guilds.Single().Name);
            Assert.True(store.TakeUnreportedDamage());
        }
        Assert.Equal(damaged, File.ReadAllBytes(Directory.GetFiles(folder, "*.damaged-*").Single()));
        // Only the database and the damaged copy may remain, with no temporary files from the
        // recovery.
        Assert.Equal(2, Directory.GetFiles(folder).Length);
    }

    [Fact]
    public void Two_servers_cannot_use_the_same_file()
    {
        using (var first = new AccountStore(Database))
        {
            Assert.Contains("another server", Assert.Throws<IOException>(() => new AccountStore(Database)).Message);
            first.AddHero("ada", "secret", 1, 0, 0);
            Assert.True(first.Save());
            // The store keeps out other stores, but not other SQLite connections, so an account
            // can be banned while the server runs. Closing the first store must not overwrite this
            // change.
            Change("UPDATE accounts SET is_banned = 1");
        }
        using var next = new AccountStore(Database);
        Assert.True(next.Find("ada")!.IsBanned);
    }

    /// <summary>A file size limit stands in for a full disk, because the server cannot tell them apart.</summary>
    [Theory]
    [InlineData(false, "is running at")]
    [InlineData(true, "the disk is full")]
    public void On_a_full_disk_a_server_starts_or_reports_the_reason(bool isDamaged, string answer)
    {
        if (!OperatingSystem.IsLinux())
            return;
        Begin(40);
        if (isDamaged)
            Damage(8);
        // Read after the damage, because a server without room to write must leave even a damaged
        // file as it is.
        var before = File.ReadAllBytes(Database);
        // A random loopback address keeps this server from colliding with others on the same
        // machine.
        var address = $"127.{Random.Shared.Next(1, 255)}.{Random.Shared.Next(256)}.{Random.Shared.Next(1, 255)}";
        // Bash counts the limit in units of 1024 bytes, so writes beyond 30 KiB fail, and the
        // database is larger than that. Ignoring XFSZ turns such a write into an error instead of
        // ending the process. The empty argument becomes $0, so "$@" starts with the assembly.
        // Because of exec, Kill reaches the server and not a shell. Write-xor-execute is switched
        // off because the runtime backs it with a shared memory file, to which the limit would
        // also apply.
        var start = new ProcessStartInfo("bash", ["-c", "ulimit -f 30; trap '' XFSZ; exec dotnet \"$@\"", "",
            typeof(GameServer).Assembly.Location, "--Address", address, "--DataFile", Database])
        {
            RedirectStandardOutput = true, Environment = { ["DOTNET_EnableWriteXorExecute"] = "0" }
        };
        using var server = Process.Start(start)!;
        var said = server.StandardOutput.ReadLine();
        server.Kill();
        server.WaitForExit();
        Assert.Contains(answer, said);
        Assert.Equal(before, File.ReadAllBytes(Database));
    }

    [Fact]
    public void An_unreadable_character_is_kept_and_does_not_affect_others()
    {
        using (var store = new AccountStore(Database))
        {
            store.AddHero("ada", "secret", 1, 0, 0);
            store.AddCharacter(store.Find("ada")!, "Moth", 1, 2, 5);
            store.AddCharacter(store.Find("ada")!, "Fern", 1, 2, 5);
            store.AddGuild("Reed", 1, "", 1);
            store.Save();
        }
        // One character has the ID of another, and the last ID stored is out of date.
        Change("""
            UPDATE characters SET data = '{' WHERE name = 'Moth';
            UPDATE characters SET data = replace(data, 10003, 10001) WHERE name = 'Fern';
            UPDATE guilds SET data = '{'; UPDATE sqlite_sequence SET seq = 10001
            """);
        for (var i = 0; i < 2; i++)
        {
            using var store = new AccountStore(Database);
            Assert.Equal((i == 0, false), (store.TakeUnreportedDamage(), store.TakeUnreportedDamage()));
            // Moth cannot be read and Fern shares an ID, so one character is left at first. The
            // second time, "Bee 0" from the first pass is there as well.
            Assert.Equal(1 + i, store.Find("ada")!.Characters.Count);
            // The name stays reserved although the character cannot be loaded, because its row is
            // still in the table.
            Assert.True(store.IsNameTaken("Moth"));
            // Forces an existing character to be written along with the new ones, so Save has to
            // work next to the unreadable rows and the outdated last ID.
            store.MarkChanged(store.Find("ada")!.Characters[0]);
            store.AddCharacter(store.Find("ada")!, $"Bee {i}", 1, 2, 5);
            store.AddGuild($"Sedge {i}", 1, "", 1);
            Assert.True(store.Save());
        }
        // Both rows still contain the single brace written above, so two passes of saving have
        // neither replaced nor removed them.
        Assert.Equal("{{", Change("SELECT characters.data || guilds.data FROM characters, guilds WHERE name = 'Moth' AND guilds.id = 1"));
    }

    /// <summary>
    /// Runs one or more statements and returns the first value of the first result, or null if
    /// there is none. Without pooling, the file is released as soon as the connection is disposed.
    /// </summary>
    object? Change(string command)
    {
        using var connection = new SqliteConnection($"Data Source={Database};Pooling=False");
        connection.Open();
        return new SqliteCommand(command, connection).ExecuteScalar();
    }

    /// <summary>If an ID were reused, friend lists could show a stranger.</summary>
    [Fact]
    public void The_ID_of_a_deleted_character_is_never_reused()
    {
        long last;
        using (var store = new AccountStore(Database))
        {
            var hero = store.AddHero("ada", "secret", 1, 0, 0);
            last = hero.Id;
            store.Save();
            // The character is saved before it is removed, so its row has existed in the file.
            // Afterwards the remaining rows no longer reveal its ID, and the next store must know
            // it from elsewhere.
            store.RemoveCharacter(store.Find("ada")!, hero);
            store.Save();
        }
        using var next = new AccountStore(Database);
        Assert.Empty(next.Find("ada")!.Characters);
        Assert.Equal(last + 1, next.AddCharacter(next.Find("ada")!, "Moth", 1, 2, 5).Id);
    }
}
