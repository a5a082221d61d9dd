/*
 * Takes a new connection through login or resumption by challenge and proof. Step is called
 * repeatedly and passes one record at a time to Take, which picks the method for it. Greet answers
 * a login with a challenge and leaves the account, salt and exchange in fields for Check; a resume
 * request leaves its nonce for Resume in the same way. On success the link goes to a session or to
 * the queue, and IsDone tells the caller to stop stepping.
 */
using System.Security.Cryptography;
using System.Text;
using Connection;
using Server.Accounts;

namespace Server.Net;

/// <summary>Handles a new connection until it belongs to a session, either through a login or by resuming a session that lost its connection.</summary>
sealed class Handshake(GameServer server, ILink link, int port)
{
    /// <summary>
    /// Seconds for the whole handshake, since the waiting time is not reset by a record.
    /// </summary>
    const double Patience = 15;
    const int LongestName = 64;

    readonly RecordWriter writer = new();
    double waited;
    string name = "";
    bool isToken;
    Account? account;
    /// <summary>
    /// Empty until Greet has sent a challenge, which is how Take recognises a proof that comes too
    /// early.
    /// </summary>
    byte[] exchange = [];
    byte[] salt = [];
    long returning;
    /// <summary>
    /// The number of records that the client says it has received from the session.
    /// </summary>
    long receivedThere;
    byte[] nonce = [];

    /// <summary>Whether the connection has been handed over or closed.</summary>
    public bool IsDone { get; private set; }

    public ILink Link => link;

    public void Step(double seconds)
    {
        waited += seconds;
        try
        {
            // Each message of the handshake needs a reply, so one per step is enough.
            if (link.TryReceive(out var record))
                Take(record);
        }
        catch (Exception e)
        {
            // Malformed or unexpected records throw, and catching that here ends only this
            // connection.
            ServerLog.Info($"A new connection was closed: {e.Message}");
            link.Close();
        }
        // IsDone is tested first, because a link that was handed over in this step must not be
        // closed for lateness.
        if (!IsDone && waited > Patience)
            link.Close();
        link.Flush();
        if (link.State == LinkState.Closed)
            IsDone = true;
    }

    void Take(ReadOnlySpan<byte> record)
    {
        var reader = new RecordReader(record);
        var kind = (RecordKind)reader.Byte();
        switch (kind)
        {
            case RecordKind.Login:
                Greet(reader);
                break;
            // A proof without a challenge fails this guard and falls through to the default, which
            // ends the connection.
            case RecordKind.Proof when exchange.Length > 0:
                Check(reader);
                break;
            case RecordKind.Resume:
                returning = reader.Int64();
                receivedThere = reader.Int64();
                nonce = Credentials.NewNonce();
                link.Send(writer.Start(RecordKind.ResumeChallenge).Bytes(nonce).Record);
                break;
            case RecordKind.ResumeProof when nonce.Length > 0:
                Resume(reader);
                break;
            case RecordKind.Farewell:
                link.Close();
                break;
            default:
                throw new InvalidDataException($"Unexpected record {kind} during the login.");
        }
    }

    void Greet(RecordReader login)
    {
        var version = login.Int32();
        isToken = login.Byte() == 1;
        name = login.Text();
        var clientNonce = login.Bytes(Credentials.NonceSize).ToArray();
        // A version of 0 in the settings accepts all clients.
        if (server.Settings.Version != 0 && version != server.Settings.Version)
        {
            Refuse(RecordKind.LoginResult, LoginResult.WrongVersion);
            return;
        }
        if (name.Length is 0 or > LongestName || name.Any(char.IsControl)) // Names appear in the log, so control characters are not allowed.
        {
            Refuse(RecordKind.LoginResult, LoginResult.WrongPassword);
            return;
        }

        account = server.Accounts.Find(name);
        if (account == null && !server.Settings.NewAccounts)
        {
            Refuse(RecordKind.LoginResult, isToken ? LoginResult.TokenRefused : LoginResult.NoNewAccounts);
            return;
        }
        // An unknown name gets a fresh salt. It stays in the field because Check needs the same
        // one to build the new account's verifier.
        salt = account?.Verifier.Salt ?? Credentials.NewNonce();
        var rounds = account?.Verifier.Rounds ?? server.Settings.ProofRounds;
        var serverNonce = Credentials.NewNonce();
        // Mixing in new random numbers from both sides makes a proof valid for this login only.
        exchange = Credentials.Exchange(Encoding.UTF8.GetBytes(name), clientNonce, salt, serverNonce);
        // The leading 1 marks a new account, for which the client must send two keys along with
        // its proof.
        link.Send(writer.Start(RecordKind.Challenge).Byte(account == null ? (byte)1 : (byte)0)
            .Bytes(salt).Int32(rounds).Bytes(serverNonce).Record);
    }

    void Check(RecordReader reader)
    {
        var proof = reader.Bytes(Credentials.KeySize);
        // Arguments are evaluated from left to right, so the two keys are read in the order in
        // which they follow the proof.
        var verifier = account?.Verifier ?? new Verifier(salt, server.Settings.ProofRounds,
            reader.Bytes(Credentials.KeySize).ToArray(), reader.Bytes(Credentials.KeySize).ToArray());
        var clientKey = Credentials.Check(verifier.StoredKey, exchange, proof);

        // Another client may have registered the name since the login began.
        if (clientKey == null || (account == null && server.Accounts.Find(name) != null))
        {
            Refuse(RecordKind.LoginResult, isToken ? LoginResult.TokenRefused : LoginResult.WrongPassword);
            return;
        }
        // An account is created only after the proof has matched the keys that came with it.
        account ??= server.Accounts.Add(name, verifier);
        // The ban is reported only to someone who has proved the password or token.
        if (account.IsBanned)
        {
            Refuse(RecordKind.LoginResult, LoginResult.Banned);
            return;
        }
        // Players who are still in the game keep their place, so they do not have to queue.
        if (server.FindPlayer(account) == null && server.Queue.Admit(account, link, server.FreePlaces) is int place)
        {
            // The queue now holds the link, so it stays open although this handshake is done.
            link.Send(writer.Start(RecordKind.LoginResult).Int32(LoginResult.Queued).Int32(place).Record);
            IsDone = true;
            return;
        }

        // The key is derived from the client key and the exchange and is not part of the reply
        // below; only the ID is sent.
        var session = new Session(BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)), Credentials.SessionKey(clientKey, exchange));
        // The signature lets the client check that the server knows the account's verifier.
        link.Send(writer.Start(RecordKind.LoginResult).Int32(LoginResult.Success).Int64(session.Id)
            .Text(account.Name).Text(account.Name).Text(server.Settings.ServerId.ToString())
            .Bytes(Credentials.Sign(verifier.ServerKey, exchange)).Record);
        // Attached after the reply has been sent, so the result precedes the session's own
        // records. The 0 says that the client has received none of them yet.
        session.Attach(link, 0);
        IsDone = true;
        server.Welcome(account, session, port);
    }

    void Resume(RecordReader reader)
    {
        var session = server.FindSession(returning)?.Session;
        // An unknown session and a wrong proof get the same answer, and the comparison takes the
        // same time wherever the bytes differ.
        if (session == null || !CryptographicOperations.FixedTimeEquals(reader.Bytes(Credentials.KeySize), Credentials.Sign(session.Key, nonce)))
        {
            Refuse(RecordKind.ResumeResult, LoginResult.Failed);
            return;
        }
        // This client would fail again after every reconnection, so it has to log in again.
        if (!session.HasSent(receivedThere))
        {
            ServerLog.Info("A session cannot be resumed: the client has counted more records than were sent.");
            Refuse(RecordKind.ResumeResult, LoginResult.Failed);
            return;
        }
        // Both sides learn the other's count of received records: the client from this reply, the
        // session through Attach.
        link.Send(writer.Start(RecordKind.ResumeResult).Int32(LoginResult.Success).Int64(session.Received).Record);
        session.Attach(link, receivedThere);
        IsDone = true;
    }

    /// <summary>
    /// IsDone is not set here; Step sets it once the link reports that it is closed.
    /// </summary>
    void Refuse(RecordKind answer, int result)
    {
        link.Send(writer.Start(answer).Int32(result).Record);
        link.Close();
    }
}
