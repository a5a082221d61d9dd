/*
 * Sets up the little that ClientNetMng needs to run and restores the process-wide state
 * afterwards. The constructor replaces the table loader and the connection library, creates a
 * GameManager and then adds the network manager to its object. A test queues packets with
 * Library.Deliver, calls Step to let the client read them, and inspects Errors, Warnings and the
 * library's records. Because tables, log and connection library are static, a world must be
 * disposed before the next one is created.
 */
using System.Text;
using Connection;
using ContentBuilder.Tables;
using Engine;
using GCGame.Table;
using KRCommon;

namespace ClientTests.Net;

/// <summary>A network manager without the rest of the game. By default, its connection library only records calls and delivers prepared packets.</summary>
sealed class NetWorld : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so these fields hold the values from
    /// before the world replaced them.
    /// </summary>
    readonly INativeLibrary former = ConnectionLibrary.Current;
    readonly Func<string, byte[]?> formerTables = TableManager.LoadFunc;
    readonly Headless run = Headless.Create(new HeadlessOptions { ErrorsFail = false });

    /// <summary>
    /// The order counts: the log listener comes first to catch errors during the setup, and the
    /// library is in place before the network manager exists. The beforeNet callback runs between
    /// the two managers, for parts such as scripts that have to be ready earlier.
    /// </summary>
    public NetWorld(INativeLibrary? library = null, Action<GameManager>? beforeNet = null)
    {
        Log.Received += Listen;
        TableManager.Reset();
        // The table's name is the part of the file name before the first dot, so the name must
        // contain one. Tables is looked up when a table is loaded, so a test can still add rows
        // after the constructor, until that table is first used.
        TableManager.LoadFunc = file => TableWriter.Write(file[..file.IndexOf('.')], Tables.GetValueOrDefault(file[..file.IndexOf('.')], "[]"));
        ConnectionLibrary.Current = library ?? Library;
        GameStatics.Forget();
        Game = NewGame();
        beforeNet?.Invoke(Game);
        Net = Game.Object.Add<ClientNetMng>();
    }

    /// <summary>Rows as JSON, keyed by table name. Tables that are not listed are empty.</summary>
    public Dictionary<string, string> Tables { get; } = [];

    /// <summary>
    /// Exists even if another library was passed to the constructor, but then it records nothing.
    /// </summary>
    public RecordedLibrary Library { get; } = new();
    public GameManager Game { get; }
    public ClientNetMng Net { get; }
    public List<string> Errors { get; } = [];
    public List<string> Warnings { get; } = [];

    /// <summary>Creates the game manager without starting the game, which would need tables, scripts and windows.</summary>
    static GameManager NewGame()
    {
        // The object stays inactive until all four components are attached, so that none is
        // activated while the others are missing.
        var root = new SceneObject("GameManagerObject") { Active = false };
        root.Add<DebuggerManager>();
        root.Add<LogManager>();
        root.Add<AppVersionManager>();
        var game = root.Add<GameManager>();
        root.Active = true;
        return game;
    }

    /// <summary>Runs one fixed step of the network manager, as the frame loop does. Exceptions are added to <see cref="Errors"/>.</summary>
    public void Step()
    {
        try
        {
            // A failing step does not end the test, so a test that depends on its steps has to
            // check Errors.
            Net.OnFixedStep();
        }
        catch (Exception e)
        {
            Errors.Add(e.Message);
        }
    }

    /// <summary>
    /// Drops what the setup left behind. Packets that are queued but not yet read stay in the
    /// library.
    /// </summary>
    public void ClearRecords()
    {
        Errors.Clear();
        Warnings.Clear();
        Library.Calls.Clear();
        Library.Frames.Clear();
        run.TakeErrors();
    }

    public void Dispose()
    {
        Log.Received -= Listen;
        TableManager.LoadFunc = formerTables;
        TableManager.Reset();
        // The run ends while this world's library is still installed, so calls made during the
        // shutdown do not reach the former one.
        run.Dispose();
        GameStatics.Forget();
        ConnectionLibrary.Current = former;
    }

    void Listen(string text, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception) Errors.Add(text);
        else if (kind == LogKind.Warning) Warnings.Add(text);
    }
}

sealed class RecordedLibrary : INativeLibrary
{
    readonly Queue<byte[]> incoming = new();

    public List<string> Calls { get; } = [];
    public List<string> Frames { get; } = [];
    /// <summary>
    /// Returned by SendCmd and by every request that goes through Call. The default of 0 stands
    /// until a test changes it.
    /// </summary>
    public int Answer { get; set; }
    public int Status { get; set; }

    /// <summary>The server ID returned by a login.</summary>
    public string ServerId { get; set; } = "";

    /// <summary>Delivers packets as the records of one batch.</summary>
    public void Deliver(params byte[][] packets) =>
        incoming.Enqueue([.. packets.SelectMany(packet => BitConverter.GetBytes(packet.Length).Concat(packet))]);

    /// <summary>
    /// Queues the bytes as they are, whereas Deliver puts a four-byte length before each packet.
    /// This allows batches with wrong lengths.
    /// </summary>
    public void DeliverRaw(byte[] records) => incoming.Enqueue(records);

    /// <summary>
    /// Returns one queued batch per call, or 0 if none is left. The capacity is not checked, so
    /// CopyTo throws if a batch is larger than the buffer.
    /// </summary>
    public int RecvAllCmds(byte[] buffer, int capacity)
    {
        if (!incoming.TryDequeue(out var records)) return 0;
        records.CopyTo(buffer, 0);
        return records.Length;
    }

    /// <summary>
    /// Keeps only the first size bytes, as hexadecimal text. Frames are listed apart from Calls, so
    /// tests of requests do not see them.
    /// </summary>
    public int SendCmd(byte[] frame, int size)
    {
        Frames.Add(Convert.ToHexString(frame, 0, size));
        return Answer;
    }

    public string AccessToken => "";

    public int Login(string? user, string? password, string? address, int port, int version, string? deviceId, int platform) =>
        Call($"Login {user} {password} {address} {port} {version}");

    public int LoginAll(string? user, string? password, string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform)
    {
        // Fills the caller's array as a login would. The ID must fit, or GetBytes throws.
        Encoding.UTF8.GetBytes(ServerId, serverId);
        return Call($"LoginAll {user} {password} {token} {address} {port}");
    }

    public int LoginByToken(string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform) => Call($"LoginByToken {token} {address} {port}");

    public int EnterGame() => Call("EnterGame");
    public int LeaveGame() => Call("LeaveGame");
    public void ReleaseNetWork() => Call("ReleaseNetWork");
    public int CharListReq() => Call("CharListReq");
    public int SelectReq(int slot) => Call($"SelectReq {slot}");
    public int DeleteReq(int slot) => Call($"DeleteReq {slot}");
    public int CreateReq(int slot, int headIcon, int model, byte[] name, int nameLength) =>
        Call($"CreateReq {slot} {headIcon} {model} {Convert.ToHexString(name, 0, nameLength)}");
    /// <summary>
    /// The status and the queue position are returned without being recorded, so polling them does
    /// not add entries to Calls.
    /// </summary>
    public int RequestSlotStatus() => Status;
    public int SetClientToBack(int flag, int dropTime) => Call($"SetClientToBack {flag} {dropTime}");
    public int GetConnectionPosition() => 4;
    public int ReleaseConnection() => Call("ReleaseConnection");
    public int Talk_CharID(byte[] text, int length) => Call($"Talk_CharID {Convert.ToHexString(text)} {length}");
    public int conver(byte[] destination, byte[] source, int sourceLength, string targetCode, string sourceCode) => 0;
    public int SetProxyAddr(string? address, int port) => -1;

    int Call(string call)
    {
        Calls.Add(call);
        return Answer;
    }
}
