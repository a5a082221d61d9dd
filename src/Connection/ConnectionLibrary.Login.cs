/*
 * Logs in by challenge and proof, so the password itself is not sent. The public login methods
 * build a LoginRequest for LogIn, which closes earlier links, connects and lets Converse exchange
 * the records. Converse answers the challenge, checks the server's signature and creates the
 * session. On success the link belongs to that session, when queued it is kept in queue, and
 * otherwise it is closed. A login returns when it has a result or when Patience has run out.
 */
using System.Security.Cryptography;
using System.Text;

namespace Connection;

public sealed partial class ConnectionLibrary
{
    /// <summary>The connection of a login that is waiting in the server's queue.</summary>
    ILink? queue;

    int queuePlace;

    /// <summary>
    /// Derived from the session key at each read, and empty while there is no session.
    /// </summary>
    public string AccessToken => session is null ? "" : Credentials.AccessToken(session.Key);

    public int Login(string? user, string? password, string? address, int port, int version, string? deviceId, int platform) =>
        LogIn(new LoginRequest(user, password, null, address, port, version, deviceId, platform), out _);

    public int LoginAll(
        string? user, string? password, string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform)
    {
        var request = new LoginRequest(user, password, channelId, address, port, version, deviceId, platform);
        // If either the name or the password is missing, both are dropped in favour of the token.
        if (string.IsNullOrEmpty(user) || string.IsNullOrEmpty(password))
            request = request.ByToken(token);

        var result = LogIn(request, out var welcome);
        // The buffers are written after a failure too, so no text of an earlier login remains in
        // them.
        WriteText(welcome.Account, gameUserId);
        WriteText(welcome.ChannelAccount, channelUserId);
        WriteText(welcome.ServerId, serverId);
        WriteText(welcome.AccessToken, accessToken);
        return result;
    }

    public int LoginByToken(
        string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform) =>
        LoginAll(null, null, token, opcode, channelId, eventLogChannelId, gameUserId, channelUserId, serverId, accessToken,
            address, port, version, deviceId, platform);

    public int GetConnectionPosition()
    {
        Pump();
        return queuePlace;
    }

    public int ReleaseConnection()
    {
        // The farewell marks a deliberate departure. LogIn closes a waiting link without it, as
        // that login is to keep its place.
        queue?.Send([(byte)RecordKind.Farewell]);
        queue?.Close();
        queue = null;
        queuePlace = 0;
        return LoginResult.Success;
    }

    /// <summary>The data of one login attempt. Passwords and tokens are never kept beyond the call.</summary>
    readonly record struct LoginRequest(
        string? Name, string? Secret, string? Channel, string? Address, int Port, int Version, string? Device, int Platform)
    {
        /// <summary>
        /// Only ByToken can set this. It chooses the flag in the Login record and the error for
        /// missing data.
        /// </summary>
        public bool IsToken { get; private init; }

        /// <summary>
        /// An empty token leaves the name null, which LogIn answers with TokenRefused before it
        /// connects.
        /// </summary>
        public LoginRequest ByToken(string? token) =>
            this with { Name = string.IsNullOrEmpty(token) ? null : Credentials.TokenName(token), Secret = token, IsToken = true };

        /// <summary>
        /// The text generated for a record would contain Secret; this one keeps it out of logs and
        /// messages.
        /// </summary>
        public override string ToString() => $"login at {Address}:{Port}";
    }

    readonly record struct Welcome(string? Account, string? ChannelAccount, string? ServerId, string? AccessToken);

    int LogIn(in LoginRequest request, out Welcome welcome)
    {
        welcome = default;
        // These checks come before anything is closed, so a request that cannot be sent leaves the
        // present session and the waiting link untouched.
        if (string.IsNullOrEmpty(request.Address) || request.Port is < 1 or > ushort.MaxValue)
            return LoginResult.NetworkError;
        if (string.IsNullOrEmpty(request.Name) || string.IsNullOrEmpty(request.Secret))
            return request.IsToken ? LoginResult.TokenRefused : LoginResult.WrongPassword;

        // A waiting login keeps its place in the server's queue even though its connection is replaced.
        queue?.Close();
        queue = null;
        ReleaseNetWork();

        var start = time.GetTimestamp();
        var link = transport.Connect(request.Address, request.Port);
        int result;
        try
        {
            result = Converse(link, start, request, out welcome);
        }
        catch (InvalidDataException)
        {
            // Await throws this when a record of the wrong kind arrives. It counts as a network
            // error, and the link is closed below like after other failures.
            result = LoginResult.NetworkError;
        }
        if (result == LoginResult.Queued)
            queue = link;
        else if (result != LoginResult.Success)
            link.Close();
        return result;
    }

    int Converse(ILink link, long start, in LoginRequest request, out Welcome welcome)
    {
        welcome = default;
        // The start time was taken before connecting, so one Patience covers the connection, the
        // challenge and the result together.
        for (var round = 0; link.State == LinkState.Connecting; round++)
        {
            if (!transport.Wait(link, round) || time.GetElapsedTime(start) > Patience)
                return LoginResult.TimedOut;
        }

        byte[] name = Encoding.UTF8.GetBytes(request.Name!), clientNonce = Credentials.NewNonce();
        link.Send(writer.Start(RecordKind.Login).Int32(request.Version).Byte(request.IsToken ? (byte)1 : (byte)0)
            .Text(request.Name).Bytes(clientNonce).Text(request.Channel).Text(request.Device).Int32(request.Platform).Record);

        var failure = Await(link, start, RecordKind.Challenge, out var challenge);
        if (failure != LoginResult.Success)
            return failure;
        // The fields must be read in the order of the record: flag, salt, rounds, server nonce.
        // The nonce is read last, in the call of Exchange.
        var isNew = challenge.Byte() == 1;
        var salt = challenge.Bytes(Credentials.NonceSize).ToArray();
        var rounds = challenge.Int32();
        // The server names the rounds, so they are checked before Derive uses them: too few would
        // protect the password badly, too many would hold up the client.
        if (rounds is < Credentials.MinRounds or > Credentials.MaxRounds)
            return LoginResult.NetworkError;
        // Joins the name, both nonces and the salt. The proof, the server's signature and the
        // session key all depend on it, so they hold for this attempt alone.
        var exchange = Credentials.Exchange(name, clientNonce, salt, challenge.Bytes(Credentials.NonceSize));

        (var clientKey, var serverKey) = Credentials.Derive(request.Secret!, salt, rounds);
        writer.Start(RecordKind.Proof).Bytes(Credentials.Prove(clientKey, exchange));
        // For a new account the server has no keys yet, so they travel with the proof.
        if (isNew)
            writer.Bytes(Credentials.StoredKey(clientKey)).Bytes(serverKey);
        link.Send(writer.Record);

        failure = Await(link, start, RecordKind.LoginResult, out var answer);
        if (failure != LoginResult.Success)
            return failure;
        var id = answer.Int64();
        var key = Credentials.SessionKey(clientKey, exchange);
        // Arguments are evaluated from left to right, so the three texts are read in record order
        // and the signature follows them. The session is created after that signature has matched.
        welcome = new Welcome(answer.Text(), answer.Text(), answer.Text(), Credentials.AccessToken(key));
        if (!CryptographicOperations.FixedTimeEquals(answer.Bytes(Credentials.KeySize), Credentials.Sign(serverKey, exchange)))
            return LoginResult.NetworkError; // The server does not know this account's keys, so it cannot be the real one.

        session = new Session(id, key);
        session.Attach(link, 0);
        (lastAddress, lastPort) = (request.Address, request.Port);
        lastPing = time.GetTimestamp();
        receivedAtPing = -1;
        return LoginResult.Success;
    }

    /// <summary>
    /// Waits for a record of the given kind. Returns <see cref="LoginResult.Success"/> when it arrives, <see cref="LoginResult.Queued"/> if the login
    /// has to wait in the server's queue, or the reason why it failed.
    /// </summary>
    int Await(ILink link, long start, RecordKind kind, out RecordReader answer)
    {
        answer = default;
        for (var round = 0; ; round++)
        {
            if (link.TryReceive(out var record))
            {
                answer = new RecordReader(record);
                var got = (RecordKind)answer.Byte();
                // A LoginResult may arrive in place of the challenge, for instance Queued followed
                // by the place, and ends the wait. If the result itself was awaited and is
                // Success, the reader stands just behind the code, where Converse reads the
                // session id.
                if (got == RecordKind.LoginResult)
                {
                    var result = answer.Int32();
                    if (result == LoginResult.Queued)
                        queuePlace = answer.Int32();
                    if (result != LoginResult.Success || kind == got)
                        return result;
                }
                if (got != kind)
                    throw new InvalidDataException($"Expected {kind} during the login, but received {got}.");
                return LoginResult.Success;
            }
            // Tested after TryReceive, so a refusal that arrived just before the link closed is
            // still read.
            if (link.State == LinkState.Closed)
                return LoginResult.NetworkError;
            if (!transport.Wait(link, round) || time.GetElapsedTime(start) > Patience)
                return LoginResult.TimedOut;
        }
    }

    /// <summary>
    /// Needs a waiting link. It takes all records that have arrived, so the last place wins, and
    /// ignores other kinds. A malformed record closes the link, but queue still refers to it.
    /// </summary>
    void ReadQueuePlace()
    {
        try
        {
            while (queue!.TryReceive(out var record))
            {
                var reader = new RecordReader(record);
                if ((RecordKind)reader.Byte() == RecordKind.QueuePlace)
                    queuePlace = reader.Int32();
            }
        }
        catch (InvalidDataException)
        {
            queue!.Close();
        }
    }

    static void WriteText(string? text, byte[] buffer)
    {
        // The buffer needs room for one character and the final 0. A longer text is cut after the
        // last whole character that fits: 8 bytes hold "abcdefg" of "abcdefghij".
        Array.Clear(buffer);
        // Leave the last byte at 0 so that the text is always terminated.
        Encoding.UTF8.GetEncoder().Convert(text ?? "", buffer.AsSpan(0, buffer.Length - 1), true, out _, out _, out _);
    }
}
