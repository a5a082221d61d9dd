/*
 * Runs the server with its real sockets and its own thread, and approaches it as game clients,
 * browsers and downloads do. The constructor picks free ports and starts a host with a temporary
 * patch folder, and Dispose stops it and deletes the folder. Because the server works at the same
 * time as the test, its state is polled with a time limit instead of being stepped. Ask sends web
 * requests as raw text where a test needs control over the bytes or the connection.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Connection;

namespace Server.Tests;

/// <summary>Tests the server over real sockets, with the server on a thread of its own.</summary>
public sealed class NetworkTests : IDisposable
{
    readonly string patches = Directory.CreateTempSubdirectory().FullName;
    readonly ServerSettings settings;
    readonly ServerHost host;

    public NetworkTests()
    {
        // Ports chosen at run time let the tests run beside another server. Starting returns null
        // on failure, for instance if a port is taken.
        var ports = FreePorts(3);
        settings = new ServerSettings
        {
            GamePort = ports[0], LoginPort = ports[1], HttpPort = ports[2], PatchFolder = patches, ProofRounds = Credentials.MinRounds
        };
        host = ServerHost.TryStart(settings)!;
    }

    public void Dispose()
    {
        // The host serves files from the folder, so it has to stop before the folder is deleted.
        host.Dispose();
        Directory.Delete(patches, true);
    }

    [Fact]
    public void The_window_stays_responsive_while_a_server_does_not_answer()
    {
        // Port 0 lets the system choose. It completes the connection although no one accepts it
        // here, so the client connects and then waits for an answer.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var pictures = 0;
        // Called again and again while the client waits. The tenth call returns false, which ends
        // the wait as a timeout, so the count below must be exactly 10.
        TcpTransport.WhileWaiting = () => ++pictures < 10;
        try
        {
            var library = new ConnectionLibrary(new TcpTransport());
            Assert.Equal(LoginResult.TimedOut, library.Login("ada", "secret", "127.0.0.1", ((IPEndPoint)silent.LocalEndpoint).Port, 1, "", 8));
        }
        finally
        {
            // The callback is static and would otherwise affect the connections of later tests.
            TcpTransport.WhileWaiting = null;
        }
        Assert.Equal(10, pictures);
    }

    [Fact]
    public void A_client_can_play_over_TCP()
    {
        var library = new ConnectionLibrary(new TcpTransport());
        Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "localhost", settings.GamePort, 1, "", 8));
        Assert.Equal(LoginResult.WrongPassword, new ConnectionLibrary(new TcpTransport()).Login("ada", "other", "127.0.0.1", settings.GamePort, 1, "", 8));
        // These requests are sent without waiting for answers, and the server has to handle them
        // in this order before the player can enter.
        library.CreateReq(0, 1, 2, "ada"u8.ToArray(), 3);
        library.SelectReq(0);
        Assert.Equal(0, library.EnterGame());

        // Frames of every size must arrive complete, however TCP splits them.
        var frame = new byte[200_000];
        Assert.Equal(0, library.SendCmd(frame, frame.Length));
        Assert.Equal(0, library.SendCmd([11, 23, 0], 3));
        var buffer = new byte[1 << 20];
        // The server creates the figure on its own thread, so the test asks repeatedly for up to
        // 20 seconds.
        Assert.True(SpinWait.SpinUntil(() => library.RecvAllCmds(buffer, buffer.Length) > 0 && host.Game.Players[0].Figure != null, 20_000));

        library.ReleaseNetWork();
        Assert.True(SpinWait.SpinUntil(() => host.Game.Players.Count == 0, 20_000));
    }

    [Fact]
    public void A_server_continues_with_the_accounts_of_the_previous_one()
    {
        var ports = FreePorts(3);
        // Both servers use the same ports and accounts file. The host of the constructor keeps
        // running, so they need ports of their own.
        var shared = settings with { GamePort = ports[0], LoginPort = ports[1], HttpPort = ports[2], DataFile = Path.Combine(patches, "accounts.db") };
        var library = new ConnectionLibrary(new TcpTransport());
        using (ServerHost.TryStart(shared))
            Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "127.0.0.1", ports[0], 1, "", 8));
        // Waits until the client has noticed the shutdown before it logs in again with the same
        // library.
        Assert.True(SpinWait.SpinUntil(() => library.RequestSlotStatus() == SlotStatus.Lost, 20_000));

        using var next = ServerHost.TryStart(shared);
        // The wrong password comes first on purpose: a server without the old accounts would
        // accept it as the password of a new one.
        Assert.Equal(LoginResult.WrongPassword, library.Login("ada", "other", "127.0.0.1", ports[0], 1, "", 8));
        Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "127.0.0.1", ports[0], 1, "", 8));
    }

    [Fact]
    public void A_failed_connection_is_reported_within_seconds()
    {
        var library = new ConnectionLibrary(new TcpTransport());
        // No one listens on a port that was just released, so the connection is refused
        // immediately.
        Assert.Equal(LoginResult.NetworkError, library.Login("ada", "secret", "127.0.0.1", FreePorts(1)[0], 1, "", 8));

        // The running host occupies these ports. That gives null with an empty reason, while the
        // accounts that cannot be opened below are explained in words.
        Assert.Null(ServerHost.TryStart(settings, out var why));
        Assert.Equal("", why);
        var ports = FreePorts(3);
        // Names a folder as the accounts file, which cannot be opened as one.
        var closed = settings with { GamePort = ports[0], LoginPort = ports[1], HttpPort = ports[2], DataFile = patches };
        Assert.Null(ServerHost.TryStart(closed, out why));
        Assert.StartsWith($"Cannot open the accounts in {patches}: ", why);

        // A server that accepts connections but never answers.
        using var mute = new TcpListener(IPAddress.Loopback, 0);
        mute.Start();
        // Nothing interrupts the wait here, so the library's own time limit has to end it.
        Assert.Equal(LoginResult.TimedOut, library.Login("ada", "secret", "127.0.0.1", ((IPEndPoint)mute.LocalEndpoint).Port, 1, "", 8));
    }

    [Fact]
    public async Task The_web_pages_lead_a_client_to_its_server()
    {
        using var http = new HttpClient { BaseAddress = new Uri(host.SiteAddress) };
        using var entry = JsonDocument.Parse(await http.GetStringAsync("/host"));
        // Follows the address from the first page instead of a fixed one, as a client would.
        using var servers = JsonDocument.Parse(await http.GetStringAsync(entry.RootElement.GetProperty("serverlist_url").GetString()));
        Assert.Equal(["100", "1"], servers.RootElement.EnumerateArray().Select(server => server.GetProperty("serverId").GetString()!));
        // The second entry, with the ID 1, is the one that leads to this server's game port.
        Assert.Equal(settings.GamePort.ToString(), servers.RootElement[1].GetProperty("port1").GetString());
        Assert.False(JsonDocument.Parse(await http.GetStringAsync("/notice")).RootElement.GetProperty("flag").GetBoolean());
        Assert.Equal("[]", await http.GetStringAsync("/roles?accountID=nobody"));

        var resources = entry.RootElement.GetProperty("resource_url").GetString()!;
        // The patch folder is still empty, so the server makes up this answer itself.
        Assert.Equal("1.0.0\n1.1\n", await http.GetStringAsync(resources + "/lantern_android/ResVersion.txt"));
        Directory.CreateDirectory(Path.Combine(patches, "lantern_android"));
        File.WriteAllText(Path.Combine(patches, "lantern_android", "a.txt"), "news");
        // Lies beside the patch folder, and its name begins with the folder's full path. Comparing
        // only the start of the path would wrongly count it as inside.
        File.WriteAllText(patches + ".secret", "secret");
        Assert.Equal("news", await http.GetStringAsync(resources + "/lantern_android/a.txt"));
        Assert.Equal(HttpStatusCode.NotFound, (await http.GetAsync(resources + "/%2e%2e/" + Path.GetFileName(patches) + ".secret")).StatusCode);
        File.Delete(patches + ".secret");
        // A file name cannot contain a zero character. The answer must be a plain "not found" and
        // not a server error.
        Assert.Equal(HttpStatusCode.NotFound, (await http.GetAsync(resources + "/a%00b")).StatusCode);
    }

    /// <summary>Sends more invalid requests than the number of failed steps after which a server stops.</summary>
    [Theory]
    [InlineData("POST /feed", "Content-Length: 19", """{"action":"\ud800"}""")]
    [InlineData("GET /roles?accountID=x", "User-Agent: UP\r\nx-up-devcap-post-charset: utf-7", "")]
    public void An_invalid_web_request_does_not_affect_others(string request, string head, string body)
    {
        // Each round uses a new connection and must be answered with 400. The login afterwards
        // shows that the game is still running.
        for (var i = 0; i < 20; i++)
        {
            using var asker = Ask(request, head, body);
            Assert.StartsWith("HTTP/1.1 400 ", new StreamReader(asker.GetStream()).ReadLine());
        }
        Assert.Equal(LoginResult.Success, new ConnectionLibrary(new TcpTransport()).Login("ada", "secret", "localhost", settings.GamePort, 1, "", 8));
    }

    [Fact]
    public void A_cancelled_download_leaves_no_socket_open()
    {
        const int downloads = 50;
        // 16 MiB are meant to exceed what the sockets buffer, so the server is still sending when
        // the reader leaves.
        File.WriteAllBytes(Path.Combine(patches, "large"), new byte[16 << 20]);
        var before = OpenSockets();
        for (var i = 0; i < downloads; i++)
        {
            using var reader = Ask("GET /patch/large", "Accept: */*");
            // Waits for the first byte, so that the download has really begun before the
            // connection is closed.
            reader.GetStream().ReadByte();
        }
        // Sockets close with some delay and others may come and go, so fewer than 25 extra ones
        // are accepted. A leak in each download would leave about 50.
        Assert.True(SpinWait.SpinUntil(() => OpenSockets() < before + downloads / 2, TimeSpan.FromSeconds(20)));
    }

    /// <summary>
    /// Works on Linux, where each open descriptor of the process is a link and those of sockets
    /// point to "socket:". Both ends of a connection count, as client and server share the process.
    /// </summary>
    static int OpenSockets() => Directory.GetFiles("/proc/self/fd").Count(static file => new FileInfo(file).LinkTarget?.StartsWith("socket:", StringComparison.Ordinal) == true);

    TcpClient Ask(string request, string head, string body = "")
    {
        var client = new TcpClient("127.0.0.1", settings.HttpPort) { ReceiveTimeout = 20_000 };
        // The head must describe the body correctly: the JSON in the test data has 19 characters,
        // as its Content-Length says. The empty line ends the head.
        client.Client.Send(Encoding.ASCII.GetBytes($"{request} HTTP/1.1\r\nHost: 127.0.0.1:{settings.HttpPort}\r\n{head}\r\n\r\n{body}"));
        return client;
    }

    static int[] FreePorts(int count)
    {
        TcpListener[] probes = [.. Enumerable.Range(0, count).Select(_ => new TcpListener(IPAddress.Loopback, 0))];
        // All probes listen before any is released. Otherwise the system could hand out the same
        // port twice.
        foreach (var probe in probes)
            probe.Start();
        // The ports are known only after starting and must be read before the probes are disposed.
        int[] ports = [.. probes.Select(probe => ((IPEndPoint)probe.LocalEndpoint).Port)];
        foreach (var probe in probes)
            probe.Dispose();
        return ports;
    }
}
