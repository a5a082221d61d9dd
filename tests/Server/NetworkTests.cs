using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Connection;
using Server.Http;
using Server.Net;

namespace Server.Tests;

/// <summary>The server as a player reaches it: over real sockets, with the server on a thread of its own.</summary>
public sealed class NetworkTests : IDisposable
{
    private readonly string patches = Directory.CreateTempSubdirectory().FullName;
    private readonly ManualResetEventSlim stopping = new();
    private readonly ServerSettings settings;
    private readonly GameServer server;
    private readonly ServerLinks links = new();
    private readonly WebSite site;
    private readonly Thread loop;

    public NetworkTests()
    {
        int[] ports = FreePorts(3);
        settings = new ServerSettings
        {
            GamePort = ports[0], LoginPort = ports[1], HttpPort = ports[2], PatchFolder = patches, ProofRounds = Credentials.MinRounds
        };
        server = new GameServer(settings, seed: 1);
        links.Listen(settings.Address, settings.GamePort);
        links.Listen(settings.Address, settings.LoginPort);
        site = new WebSite(server);
        loop = new Thread(Run) { IsBackground = true };
        loop.Start();
    }

    public void Dispose()
    {
        stopping.Set();
        loop.Join();
        links.Dispose();
        site.Dispose();
        Directory.Delete(patches, true);
    }

    [Fact]
    public void A_client_plays_over_tcp()
    {
        var library = new ConnectionLibrary(new TcpTransport());
        Assert.Equal(LoginResult.Success, library.Login("ada", "secret", "localhost", settings.GamePort, 1, "", 8));
        Assert.Equal(LoginResult.WrongPassword, new ConnectionLibrary(new TcpTransport()).Login("ada", "other", "127.0.0.1", settings.GamePort, 1, "", 8));
        library.CreateReq(0, 1, 2, "ada"u8.ToArray(), 3);
        library.SelectReq(0);
        Assert.Equal(0, library.EnterGame());

        // Frames of every size come through whole, however the wire cuts them.
        var frame = new byte[200_000];
        Assert.Equal(0, library.SendCmd(frame, frame.Length));
        Assert.Equal(0, library.SendCmd([11, 23, 0], 3));
        var buffer = new byte[1 << 20];
        Assert.True(SpinWait.SpinUntil(() => library.RecvAllCmds(buffer, buffer.Length) > 0 && server.Players[0].Figure != null, 20_000));

        library.ReleaseNetWork();
        Assert.True(SpinWait.SpinUntil(() => server.Players.Count == 0, 20_000));
    }

    [Fact]
    public void Nobody_at_home_is_told_within_seconds()
    {
        var library = new ConnectionLibrary(new TcpTransport());
        Assert.Equal(LoginResult.NetworkError, library.Login("ada", "secret", "127.0.0.1", FreePorts(1)[0], 1, "", 8));

        // Somebody who listens and never answers.
        using var mute = new TcpListener(IPAddress.Loopback, 0);
        mute.Start();
        Assert.Equal(LoginResult.TimedOut, library.Login("ada", "secret", "127.0.0.1", ((IPEndPoint)mute.LocalEndpoint).Port, 1, "", 8));
    }

    [Fact]
    public async Task The_pages_lead_a_client_to_its_server()
    {
        using var http = new HttpClient { BaseAddress = new Uri(site.Address) };
        using JsonDocument host = JsonDocument.Parse(await http.GetStringAsync("/host"));
        using JsonDocument servers = JsonDocument.Parse(await http.GetStringAsync(host.RootElement.GetProperty("serverlist_url").GetString()));
        Assert.Equal(["100", "1"], servers.RootElement.EnumerateArray().Select(entry => entry.GetProperty("serverId").GetString()!));
        Assert.Equal(settings.GamePort.ToString(), servers.RootElement[1].GetProperty("port1").GetString());
        Assert.False(JsonDocument.Parse(await http.GetStringAsync("/notice")).RootElement.GetProperty("flag").GetBoolean());
        Assert.Equal("[]", await http.GetStringAsync("/roles?accountID=nobody"));

        string resources = host.RootElement.GetProperty("resource_url").GetString()!;
        Assert.Equal("1.0.0\n1.1\n", await http.GetStringAsync(resources + "/lantern_android/ResVersion.txt"));
        Directory.CreateDirectory(Path.Combine(patches, "lantern_android"));
        File.WriteAllText(Path.Combine(patches, "lantern_android", "a.txt"), "news");
        File.WriteAllText(patches + ".secret", "secret");
        Assert.Equal("news", await http.GetStringAsync(resources + "/lantern_android/a.txt"));
        Assert.Equal(HttpStatusCode.NotFound, (await http.GetAsync(resources + "/%2e%2e/" + Path.GetFileName(patches) + ".secret")).StatusCode);
        File.Delete(patches + ".secret");
    }

    private void Run()
    {
        while (!stopping.Wait(2))
        {
            links.PassOn(server);
            site.Step();
            server.Step(0.002);
        }
        server.Stop();
    }

    private static int[] FreePorts(int count)
    {
        TcpListener[] probes = [.. Enumerable.Range(0, count).Select(_ => new TcpListener(IPAddress.Loopback, 0))];
        foreach (TcpListener probe in probes)
            probe.Start();
        int[] ports = [.. probes.Select(probe => ((IPEndPoint)probe.LocalEndpoint).Port)];
        foreach (TcpListener probe in probes)
            probe.Dispose();
        return ports;
    }
}
