/*
 * Connects a client to a server in the same process through a memory transport, logs in, and then
 * measures batches of movement messages. Each round sends a full batch, times only how the client
 * receives it, and steps the server before the next round. The last batch is used to count
 * allocated bytes. The game manager must exist and the login must succeed before anything is sent.
 */
using Connection;
using Engine;
using KRCommon;
using Server;
using Server.Net;

namespace Benchmarks;

/// <summary>The cost of receiving the movement messages of a crowd, from the connection to the handler of each message.</summary>
public sealed class NetworkBenchmarks : IBenchmark
{
    const int Messages = 20_000;

    public string Group => "network";

    public void Run(Results results)
    {
        using var run = Headless.Create();
        CreateGameManager();
        // Uses the smallest permitted number of proof rounds, since the login is not part of the
        // measurement.
        var server = new GameServer(new ServerSettings { ProofRounds = Credentials.MinRounds }, seed: 1);
        var library = new ConnectionLibrary(new MemoryTransport(server));
        ConnectionLibrary.Current = library;
        if (library.Login("bench", "secret", "memory", 3100, 1, "", 0) != LoginResult.Success) throw new InvalidOperationException("The login failed.");

        // The list has this player only after the login above.
        var player = server.Players[0];
        var logic = ClientNetLogic.GetInstance();
        results.Report("20,000 movement messages received and handled", Results.Best(() =>
        {
            SendMovements(player);
            var time = Results.Once(() => Receive(logic));
            server.Step(0.02);
            return time;
        }, 15), "ms");

        // Sent before the counter is read, so the bytes allocated for sending are left out. The
        // counter covers this thread only, and the integer division rounds down to whole bytes.
        SendMovements(player);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Receive(logic);
        results.Report("bytes allocated per message", (GC.GetAllocatedBytesForCurrentThread() - before) / Messages, "bytes");
        library.ReleaseNetWork();
    }

    static void SendMovements(Player player)
    {
        for (uint i = 0; i < Messages; i++)
        {
            var move = GC_Server_Obj_Move.Take();
            // Spreads the batch over the ids 1 to 200, so each id gets 100 messages.
            move.SetWID(1 + i % 200);
            move.SetMoveType((uint)MoveType.Step);
            move.SetPosx(10_000 + i);
            move.SetPosz(12_000 + i);
            move.SetDx(7071);
            move.SetDy(-7071);
            move.SetFDirRad(i % 36_000);
            player.Send(Server.Net.Messages.Record(move));
        }
    }

    /// <summary>Handles all waiting messages. This can take several calls, because the receive buffer may not hold all of them at once.</summary>
    static void Receive(ClientNetLogic logic)
    {
        // The size is checked after the call, so a buffer that is empty at first does not end the
        // loop before Logic has run.
        do logic.Logic();
        while (ClientNetRecvBuf.GetInstance().CurDataSize > 0);
    }

    /// <summary>
    /// The root stays inactive until all four components are added, so none of them becomes active
    /// before the others exist.
    /// </summary>
    static void CreateGameManager()
    {
        var root = new SceneObject("GameManagerObject") { Active = false };
        root.Add<DebuggerManager>();
        root.Add<LogManager>();
        root.Add<AppVersionManager>();
        root.Add<GameManager>();
        root.Active = true;
    }
}
