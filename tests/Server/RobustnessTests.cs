/*
 * Runs a GameServer in the test process and checks that trouble caused by one client, or by the
 * account file, stays contained. Requests come from GameClient, or as raw records written straight
 * to a link where the client would not send them in that form. Step advances the server by a
 * number of seconds, so a timeout of ten minutes needs no waiting. xUnit creates a new instance of
 * the class for each test, which gives each its own folder and server. The shared server has no
 * data file, so tests of saving start their own on AccountFile, and Change alters that database
 * from outside to make saves fail.
 */
using Connection;
using Microsoft.Data.Sqlite;
using Server.Net;

namespace Server.Tests;

/// <summary>Invalid requests, crashes, full disks and large numbers of connections.</summary>
public sealed class RobustnessTests : IDisposable
{
    /// <summary>
    /// Servers with another limit or a data file copy these settings with a "with" expression, so
    /// they keep the same number of proof rounds.
    /// </summary>
    static readonly ServerSettings Settings = new() { ProofRounds = Credentials.MinRounds };

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly GameServer server = new(Settings, seed: 1);

    string AccountFile => Path.Combine(folder, "accounts.db");

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// The step has to return normally although handling Ada's request throws. Ada's player is then
    /// gone and her client sees a lost connection, while Bea's connection has to survive the same
    /// step.
    /// </summary>
    [Fact]
    public void An_error_in_a_request_only_disconnects_its_sender()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        // Ada entered first, so index 0 is her player.
        server.Players[0].Character!.Equipment = null!; // Causes an error in the next request.
        ada.Library.LeaveGame();
        ada.Library.CharListReq();
        server.Step(0.1);
        Assert.Equal("bea", server.Players.Single().Account.Name);
        Assert.Equal((SlotStatus.Lost, SlotStatus.Connected), (ada.Library.RequestSlotStatus(), bea.Library.RequestSlotStatus()));
    }

    [Fact]
    public void A_double_click_enters_the_game_only_once()
    {
        var kept = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        var ada = new GameClient(kept);
        ada.Login("ada");
        // The last argument is the length of the name in bytes: 3 for "ada", 4 for "Moth" and 10
        // for "[00000000]" in the tests below.
        ada.Library.CreateReq(0, 1, 2, "ada"u8.ToArray(), 3);
        ada.Library.SelectReq(0);
        // Both calls report success to the caller, so a second entry can only be noticed by
        // counting the packets that the server sent.
        Assert.Equal((LoginResult.Success, LoginResult.Success), (ada.Library.EnterGame(), ada.Library.EnterGame()));
        ada.Receive();
        Assert.Single(ada.Packets, static packet => packet[0] == 34);

        // Nothing is asserted from here on. The test passes if entering again with another client,
        // changing the character's goods and stopping the server raise no exception.
        ada.Library.LeaveGame();
        new GameClient(kept).Enter(kept, "ada");
        kept.Accounts.Find("ada")!.Characters[0].Goods.Earn(1);
        kept.Step(0.1);
        kept.Stop();
    }

    [Fact]
    public void Messages_after_a_logout_are_ignored()
    {
        GameClient ada = new GameClient(server).Enter(server, "ada"), bea = new GameClient(server).Enter(server, "bea");
        // The link is fetched before leaving, so that the records below go through the connection
        // that Ada has been using.
        var link = ada.Transport.Newest!;
        ada.Library.LeaveGame();
        // All four records are waiting when the step begins. The three after the farewell
        // therefore arrive without any step in between, and must not bring Ada back.
        link.Send([(byte)RecordKind.Farewell]);
        link.Send(new RecordWriter().Start(RecordKind.SelectCharacter).Int32(0).Record);
        link.Send([(byte)RecordKind.EnterGame]);
        link.Send([(byte)RecordKind.Data, 11, 23, 0]);
        server.Step(0.1);
        Assert.Single(server.Players);
        // Bea is the only player left, so index 0 is now hers.
        Assert.DoesNotContain(server.Players[0].Scene!.Figures, figure => figure.Name == "ada");
        Assert.Equal(SlotStatus.Connected, bea.Library.RequestSlotStatus());
    }

    [Theory]
    [InlineData(RecordKind.Ping)]
    [InlineData(RecordKind.CharacterList)]
    public void A_flood_of_messages_is_throttled(RecordKind kind)
    {
        var ada = new GameClient(server).Enter(server, "ada");
        for (var i = 0; i < 50_000; i++)
            ada.Transport.Newest!.Send([(byte)kind]);
        // Read after the records are sent but before the step, so that the difference leaves out
        // what was received during login. It must be at least 1, because throttling may not stop
        // the client completely, and at most 1100 although 50,000 records are waiting.
        var before = server.Players[0].Session.TotalReceived;
        server.Step(0.01);
        Assert.InRange(server.Players[0].Session.TotalReceived - before, 1, 1100);
    }

    [Fact]
    public void Connections_that_never_log_in_do_not_lock_players_out()
    {
        var ada = new GameClient(server).Enter(server, "ada");
        // These links are accepted but never send a login. They must not count as players, or Bea
        // would be queued or refused.
        for (var i = 0; i < 1500; i++)
            Assert.True(server.Accept(MemoryLink.CreatePair().Item2, 3100));
        Assert.Equal(LoginResult.Success, new GameClient(server).Login("bea"));
        Assert.Equal(SlotStatus.Connected, ada.Library.RequestSlotStatus());
    }

    [Fact]
    public void A_silent_client_is_removed_from_the_game()
    {
        new GameClient(server).Enter(server, "ada");
        // Ada is still there after 55 seconds and gone after 65, so the limit for a character in
        // the game lies between the two.
        server.Step(55);
        Assert.Single(server.Players);
        server.Step(10);
        Assert.Empty(server.Players);
    }

    [Fact]
    public void Each_login_allows_only_one_attempt_at_the_password()
    {
        // The first login under an unused name creates the account, so "right" becomes Ada's
        // password.
        new GameClient(server).Login("ada", "right");
        (var thief, var end) = MemoryLink.CreatePair();
        server.Accept(end, 3100);
        var writer = new RecordWriter();
        var nonce = Credentials.NewNonce();
        thief.Send(writer.Start(RecordKind.Login).Int32(1).Byte(0).Text("ada").Bytes(nonce).Text("").Text("").Int32(8).Record);
        server.Step(0);
        Assert.True(thief.TryReceive(out var record));
        // The fields have to be read in the order they were written: the salt, the rounds and then
        // the server's nonce, which is read inside the call to Exchange. The first two bytes of
        // the record are skipped.
        var challenge = new RecordReader(record[2..]);
        var salt = challenge.Bytes(Credentials.NonceSize).ToArray();
        var rounds = challenge.Int32();
        var exchange = Credentials.Exchange("ada"u8, nonce, salt, challenge.Bytes(Credentials.NonceSize));
        var owner = server.Players.Single();
        // Both proofs answer the same challenge, and the wrong one goes first. The second would be
        // valid by itself, so only the rule of one attempt per login can stop it. Without that
        // rule, a single login could be used to try many passwords.
        foreach (var guess in new[] { "wrong", "right" })
            thief.Send(writer.Start(RecordKind.Proof).Bytes(Credentials.Prove(Credentials.Derive(guess, salt, rounds).ClientKey, exchange)).Record);
        // Two steps give the server a chance to handle the second proof even if it takes only one
        // per step. The player logged in before must still be the same object.
        server.Step(0);
        server.Step(0);
        Assert.Same(owner, server.Players.Single());
    }

    /// <summary>
    /// The only place is Ada's and Bea is already waiting for it. Ada's second login takes over her
    /// own place, so it must neither be queued behind Bea nor exceed the limit.
    /// </summary>
    [Fact]
    public void Players_in_the_game_can_log_in_again_on_a_full_server()
    {
        var small = new GameServer(Settings with { MaxPlayers = 1 }, seed: 1);
        new GameClient(small).Login("ada");
        Assert.Equal(LoginResult.Queued, new GameClient(small).Login("bea"));
        Assert.Equal(LoginResult.Success, new GameClient(small).Login("ada"));
    }

    /// <summary>The client may be in the tutorial, which runs without the server, so it can be silent for longer than usual.</summary>
    [Fact]
    public void Players_without_a_selected_character_time_out_after_ten_minutes()
    {
        var patient = new GameServer(Settings, seed: 1);
        new GameClient(patient).Login("ada");
        // Ada has logged in but not entered the game, so the limit of about a minute does not
        // apply. She is still there after 590 seconds and gone after 610.
        patient.Step(590);
        Assert.Single(patient.Players);
        patient.Step(20);
        Assert.Empty(patient.Players);
    }

    [Fact]
    public void A_silent_client_loses_its_place_in_the_queue()
    {
        var small = new GameServer(Settings with { MaxPlayers = 1 }, seed: 1);
        GameClient inside = new(small), silent = new(small), next = new(small);
        inside.Login("ada");
        silent.Login("bea");
        next.Login("cyd");
        // Ada's place becomes free, but Bea is ahead of Cyd. After 15 seconds of silence Bea still
        // keeps her place, so Cyd stays queued. Cyd's repeated login also shows that he is still
        // waiting. Six seconds later Bea has been silent for 21 seconds and Cyd for only 6, so Cyd
        // gets in.
        inside.Library.ReleaseNetWork();
        small.Step(15);
        Assert.Equal(LoginResult.Queued, next.Login("cyd"));
        small.Step(6);
        Assert.Equal(LoginResult.Success, next.Login("cyd"));
    }

    /// <summary>The server is not stopped properly, as in a power failure.</summary>
    [Fact]
    public void New_accounts_and_characters_are_saved_in_the_same_step()
    {
        var killed = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        var client = new GameClient(killed);
        client.Login("ada");
        client.Library.CreateReq(0, 1, 2, "Moth"u8.ToArray(), 4);
        // No time passes in this step, so the save cannot come from a timer. Stop is not called
        // either, as it could hide a missing save.
        killed.Step(0);
        killed.Accounts.Dispose();

        var next = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        Assert.Equal("Moth", next.Accounts.Find("ada")!.Characters.Single().Name);
        Assert.Equal(LoginResult.Success, new GameClient(next).Login("ada"));
    }

    [Fact]
    public void A_character_that_cannot_be_saved_is_not_created()
    {
        var full = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        var client = new GameClient(full);
        client.Login("ada");
        // Discards the answers to the login, so that the comparisons below see only the answers to
        // the create requests.
        client.TakeAnswers();
        // The trigger makes SQLite reject each new row in the characters table, while the account
        // itself is already stored. It can only be created once the server has set up that table.
        Change("CREATE TRIGGER full BEFORE INSERT ON characters BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END");
        client.Library.CreateReq(0, 1, 2, "Moth"u8.ToArray(), 4);
        full.Step(0);
        Assert.Equal((int)Notice.CannotSave, client.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Single().NNoticeID);
        Assert.Equal([(CharacterCommand.Create, CharacterResult.Failed)], client.TakeAnswers());
        Change("DROP TRIGGER full");
        // Repeats the request with the same slot and name. It succeeds only if the failed attempt
        // has left neither of them occupied.
        client.Library.CreateReq(0, 1, 2, "Moth"u8.ToArray(), 4);
        full.Step(0);
        Assert.Equal([(CharacterCommand.Create, CharacterResult.Success)], client.TakeAnswers());
    }

    [Fact]
    public void Players_are_told_once_when_saving_fails_and_once_when_it_works_again()
    {
        var full = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        var ada = new GameClient(full).Enter(full, "ada");
        new GameClient(full).Enter(full, "bea");
        // Both characters already have rows, so saving them means updating. A trigger on inserts
        // would not fail here.
        Change("CREATE TRIGGER full BEFORE UPDATE ON characters BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END");
        Assert.Equal([Notice.CannotSave], Told(ada));
        // Bea logs in again while saving fails.
        var bea = new GameClient(full).Enter(full, "bea");
        Assert.Equal([Notice.CannotSave], Told(bea));
        Change("DROP TRIGGER full");
        Assert.Equal([Notice.SavedAgain], Told(ada));
        Assert.Equal([Notice.SavedAgain], Told(bea));

        // Marks a character as changed before each of three steps, so that the server has
        // something to save every time. A notice repeated with each save would appear three times
        // in the result. Taking the notices also removes them, so the next call returns only newer
        // ones.
        IEnumerable<Notice> Told(GameClient client)
        {
            for (var i = 0; i < 3; i++)
            {
                full.Accounts.MarkChanged(full.Accounts.Characters.First());
                full.Step(0.1);
            }
            return client.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Select(static notice => (Notice)notice.NNoticeID);
        }
    }

    [Fact]
    public void The_next_player_is_told_of_damaged_accounts()
    {
        // The text is not an SQLite database. The server still has to start and let players in,
        // and the notice goes to the first of them only.
        File.WriteAllText(AccountFile, "noise");
        var next = new GameServer(Settings with { DataFile = AccountFile }, seed: 1);
        GameClient ada = new GameClient(next).Enter(next, "ada"), bea = new GameClient(next).Enter(next, "bea");
        Assert.Equal((int)Notice.WasDamaged, ada.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Single().NNoticeID);
        Assert.Empty(bea.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE));
    }

    /// <summary>Names appear in the server's log and above the characters' heads.</summary>
    [Fact]
    public void Names_cannot_contain_line_breaks_or_formatting_codes()
    {
        var client = new GameClient(server);
        // If the line break were accepted, the rest of the name would look like a separate entry
        // in the log.
        Assert.Equal(LoginResult.WrongPassword, client.Login("ada\n12:00:00 bea logs in again"));
        client.Login("ada");
        client.TakeAnswers();
        client.Library.CreateReq(0, 1, 2, "[00000000]"u8.ToArray(), 10);
        server.Step(0);
        Assert.Equal([(CharacterCommand.Create, CharacterResult.InvalidName)], client.TakeAnswers());
    }

    [Fact]
    public void A_client_that_reads_nothing_is_disconnected()
    {
        var ada = new GameClient(server).Enter(server, "ada");
        // Ada sends a request in each step, so she is not removed for being silent. She never
        // reads the answers, which pile up until the server gives up on her. The upper bound only
        // keeps a failing test from running forever.
        for (var i = 0; i < 50_000 && server.Players.Count > 0; i++)
        {
            ada.Transport.Newest!.Send([(byte)RecordKind.CharacterList]);
            server.Step(0.01);
        }
        Assert.Empty(server.Players);
    }

    /// <summary>
    /// Opens a second connection to the database while the server is using it. Pooling is off so
    /// that disposing the connection really closes the file. A pooled one would keep it open, which
    /// can prevent Dispose from deleting the folder.
    /// </summary>
    void Change(string command)
    {
        using var connection = new SqliteConnection($"Data Source={AccountFile};Pooling=False");
        connection.Open();
        new SqliteCommand(command, connection).ExecuteNonQuery();
    }
}
