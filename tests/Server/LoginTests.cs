/*
 * Covers the way into the game: passwords and tokens, refusals, the queue of a full server,
 * character management and what remains after a restart. GameClient wraps the client's
 * ConnectionLibrary and talks to a GameServer in the same process. Most tests use the shared
 * server field, while those that need other settings build their own from a changed copy of
 * Settings. Two small hosts at the end replace or wrap the server, one to stay silent and one to
 * record what clients send.
 */
using Connection;
using Server.Net;

namespace Server.Tests;

public class LoginTests
{
    /// <summary>
    /// Uses the fewest rounds permitted for password proofs, which keeps the many logins short.
    /// </summary>
    static readonly ServerSettings Settings = new() { ProofRounds = Credentials.MinRounds };

    readonly GameServer server = new(Settings, seed: 1);

    [Fact]
    public void The_first_login_with_a_name_sets_its_password()
    {
        Assert.Equal(LoginResult.Success, new GameClient(server).Login("ada", "right"));
        // Every attempt uses a new client, so the refusal comes from the account on the server and
        // not from anything a client remembers.
        Assert.Equal(LoginResult.WrongPassword, new GameClient(server).Login("ada", "wrong"));
        Assert.Equal(LoginResult.Success, new GameClient(server).Login("ada", "right"));
        Assert.Equal(LoginResult.WrongPassword, new GameClient(server).Login("ada", ""));
    }

    [Fact]
    public void A_token_logs_in_and_fills_the_four_buffers()
    {
        var client = new GameClient(server);
        // The library fills these buffers of fixed size, as a caller outside .NET would expect.
        // The text in them is shorter and padded with zeros.
        byte[] account = new byte[64], channel = new byte[64], serverId = new byte[16], access = new byte[1024];
        int LogIn(string token) => client.Library.LoginByToken(token, "", "", "", account, channel, serverId, access, "memory", 3100, 1, "", 8);

        Assert.Equal(LoginResult.Success, LogIn("{\"validateInfo\":\"abc\"}"));
        Assert.Equal("1", Text(serverId));
        // The name in the buffer must lead to the very account that is now playing.
        Assert.Same(server.Players[0].Account, server.Accounts.Find(Text(account)));
        Assert.Equal(64, Text(access).Length);

        Assert.Equal(LoginResult.TokenRefused, LogIn(""));
        // The failed login must also clear the name left by the successful one, or the caller
        // could take it for valid.
        Assert.Equal("", Text(account));
    }

    [Theory]
    [InlineData(true, 0, "ada", LoginResult.Success)]
    [InlineData(false, 0, "ada", LoginResult.NoNewAccounts)]
    [InlineData(true, 7, "ada", LoginResult.WrongVersion)]
    public void A_server_can_refuse_new_accounts_and_other_versions(bool newAccounts, int version, string name, int result)
    {
        // The copy leaves the shared settings unchanged for other tests.
        var choosy = new GameServer(Settings with { NewAccounts = newAccounts, Version = version }, seed: 1);
        Assert.Equal(result, new GameClient(choosy).Login(name));
    }

    [Fact]
    public void A_second_login_replaces_the_first()
    {
        GameClient first = new(server), second = new(server);
        first.Login("ada");
        Assert.Equal(SlotStatus.Connected, first.Library.RequestSlotStatus());
        second.Login("ada");
        // The first client learns that it was replaced, which differs from a lost connection. The
        // server keeps one player, not two.
        Assert.Equal(SlotStatus.Replaced, first.Library.RequestSlotStatus());
        Assert.Equal(SlotStatus.Connected, second.Library.RequestSlotStatus());
        Assert.Single(server.Players);
    }

    [Fact]
    public void A_full_server_has_a_queue()
    {
        var small = new GameServer(Settings with { MaxPlayers = 1 }, seed: 1);
        GameClient inside = new(small), first = new(small), second = new(small), third = new(small);
        inside.Login("ada");
        Assert.Equal(LoginResult.Queued, first.Login("bea"));
        Assert.Equal(LoginResult.Queued, second.Login("cyd"));
        Assert.Equal(LoginResult.Queued, third.Login("dot"));
        // Positions count the clients ahead, so the first in the queue gets 0.
        Assert.Equal((0, 1, 2), (first.Library.GetConnectionPosition(), second.Library.GetConnectionPosition(), third.Library.GetConnectionPosition()));

        second.Library.ReleaseConnection();
        // The server notices the departure only in its next step, and then the third client moves
        // up from 2 to 1.
        small.Step(0.1);
        Assert.Equal(1, third.Library.GetConnectionPosition());

        inside.Library.ReleaseNetWork();
        small.Step(0.1);
        // A place is free now, but it belongs to the first in the queue. The third client asks
        // earlier and must still wait.
        Assert.Equal(LoginResult.Queued, third.Login("dot"));
        Assert.Equal(LoginResult.Success, first.Login("bea"));
        Assert.Equal(0, third.Library.GetConnectionPosition());
    }

    [Fact]
    public void A_login_fails_when_the_server_does_not_answer()
    {
        // A stopped server turns the connection down, which is a network error. The silent host
        // below accepts it and never answers, which ends in a timeout instead.
        server.Stop();
        Assert.Equal(LoginResult.NetworkError, new GameClient(server).Login("ada"));

        var silent = new ConnectionLibrary(new MemoryTransport(new SilentHost()));
        Assert.Equal(LoginResult.TimedOut, silent.Login("ada", "secret", "memory", 3100, 1, "", 8));
    }

    [Fact]
    public void Passwords_are_never_stored_or_sent_in_plain_text()
    {
        var file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            var server = new GameServer(Settings with { DataFile = file }, seed: 1);
            // Stands between client and server, so the login works as usual while its bytes are
            // recorded.
            var host = new Eavesdropper(server);
            var library = new ConnectionLibrary(new MemoryTransport(host));
            Assert.Equal(LoginResult.Success, library.Login("ada", "open sesame", "memory", 3100, 1, "", 8));
            // Stopping writes the accounts, so the file is complete when it is read.
            server.Stop();
            var kept = File.ReadAllText(file);
            // Finding the name proves that the right data is searched. Without this, an empty file
            // or recording would pass the checks for the password.
            Assert.Contains("ada", kept, StringComparison.Ordinal);
            Assert.DoesNotContain("open sesame", kept, StringComparison.Ordinal);
            Assert.Contains("ada", host.Heard, StringComparison.Ordinal);
            Assert.DoesNotContain("sesame", host.Heard, StringComparison.Ordinal);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void Characters_can_be_created_selected_and_deleted()
    {
        var client = new GameClient(server);
        client.Login("ada");
        // Takes the list that follows a login, because Create below expects exactly one answer.
        Assert.Equal([(CharacterCommand.List, CharacterResult.Success)], client.TakeAnswers());

        int Create(string name, int model = 2)
        {
            // The client sends names as GBK bytes together with their length. Stepping by 0
            // handles the request without letting time pass.
            var bytes = LegacyPackets.Gbk.GetBytes(name);
            client.Library.CreateReq(0, 1, model, bytes, bytes.Length);
            server.Step(0);
            return (int)client.TakeAnswers().Single().Result;
        }

        Assert.Equal(0, Create("林夕"));
        Assert.Equal((int)CharacterResult.NameTaken, Create("林夕"));
        Assert.Equal((int)CharacterResult.InvalidName, Create(""));
        foreach (var name in (string[])["a b", "ab😀", "ab☕", "öööööööö"]) // The last name has too many bytes for its field.
            Assert.Equal((int)CharacterResult.InvalidName, Create(name));
        Assert.Equal((int)CharacterResult.InvalidName, Create("Moth", 99));
        // Letters with accents are not refused as such: this name fits its field.
        Assert.Equal(0, Create("Żółćęń"));
        // These five join the two characters created above, which makes seven and fills the
        // account. The refused attempts took no slot.
        for (var i = 2; i < 7; i++)
            Assert.Equal(0, Create("Moth" + i));
        Assert.Equal((int)CharacterResult.SlotsFull, Create("Moth7"));

        client.Library.SelectReq(7);
        // Deleting the second character moves the later ones up, so slot 1 then holds Moth2. The
        // deletion is answered with a new list as well, hence four answers to three requests.
        client.Library.DeleteReq(1);
        client.Library.SelectReq(1);
        server.Step(0);
        Assert.Equal(
            [
                (CharacterCommand.Select, CharacterResult.NoSuchCharacter), (CharacterCommand.Delete, CharacterResult.Success),
                (CharacterCommand.List, CharacterResult.Success), (CharacterCommand.Select, CharacterResult.Success)
            ],
            client.TakeAnswers());
        Assert.Equal(0, client.Library.EnterGame());
        Assert.Equal("Moth2", server.Players[0].Character!.Name);
    }

    [Fact]
    public void Accounts_and_positions_are_kept_after_a_restart()
    {
        string folder = Directory.CreateTempSubdirectory().FullName, file = Path.Combine(folder, "accounts.db");
        try
        {
            var before = new GameServer(Settings with { DataFile = file }, seed: 1);
            new GameClient(before).Enter(before, "ada");
            // A position unlike the starting one shows that the second server read it from the
            // file.
            before.Players[0].Figure!.X = 112;
            before.Stop();

            var after = new GameServer(Settings with { DataFile = file }, seed: 1);
            new GameClient(after).Enter(after, "ada");
            Assert.Equal(112, after.Players[0].Figure!.X);
            after.Stop();
            // Nothing but the accounts file may be left in the folder once the server has stopped.
            Assert.Equal([file], Directory.GetFiles(folder));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// Removes the zeros that fill the rest of a buffer, so a cleared buffer yields an empty text.
    /// </summary>
    static string Text(byte[] buffer) => System.Text.Encoding.UTF8.GetString(buffer).TrimEnd('\0');

    sealed class SilentHost : ILinkHost
    {
        /// <summary>
        /// Accepting without keeping the link leaves the client connected to something that never
        /// reads or writes.
        /// </summary>
        public bool Accept(ILink link, int port) => true;

        public void Step(double seconds)
        {
        }
    }

    /// <summary>Records everything that a client sends.</summary>
    sealed class Eavesdropper(GameServer server) : ILinkHost
    {
        public string Heard { get; private set; } = "";

        /// <summary>
        /// The server gets the wrapped link and uses it like any other.
        /// </summary>
        public bool Accept(ILink link, int port) => server.Accept(new Tap(this, link), port);

        public void Step(double seconds) => server.Step(seconds);

        /// <summary>
        /// Wraps the server's end of a link. What the server receives is what the client sent, so
        /// only TryReceive records, and the rest is passed on.
        /// </summary>
        sealed class Tap(Eavesdropper owner, ILink link) : ILink
        {
            public LinkState State => link.State;
            public void Send(ReadOnlySpan<byte> record) => link.Send(record);
            public void Flush() => link.Flush();
            public void Close() => link.Close();

            public bool TryReceive(out ReadOnlySpan<byte> record)
            {
                var received = link.TryReceive(out record);
                // Records are partly binary. Decoding replaces invalid bytes but keeps readable
                // text, which is enough to search for a name or a password.
                owner.Heard += System.Text.Encoding.UTF8.GetString(record);
                return received;
            }
        }
    }
}
