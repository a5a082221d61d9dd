using System.Diagnostics;
using System.Net.Sockets;
using Server.Http;
using Server.Net;

namespace Server;

/// <summary>A server with its sockets and pages, driven by the clock.</summary>
public sealed class ServerHost : IDisposable
{
    private static readonly TimeSpan StepTime = TimeSpan.FromMilliseconds(10);

    private readonly ServerLinks links = new();
    private readonly WebSite site;
    private readonly ManualResetEventSlim stopping = new();
    private Thread? thread;

    /// <exception cref="SocketException">An address or port cannot be used.</exception>
    public ServerHost(ServerSettings settings)
    {
        Game = new GameServer(settings);
        try
        {
            links.Listen(settings.Address, settings.GamePort);
            links.Listen(settings.Address, settings.LoginPort);
            site = new WebSite(Game);
        }
        catch
        {
            links.Dispose();
            throw;
        }
        ServerLog.Info($"{settings.ServerName} is open at {settings.Address}:{settings.GamePort}, its pages at {site.Address}");
    }

    /// <summary>To be touched only while nothing runs.</summary>
    public GameServer Game { get; }

    public string SiteAddress => site.Address;

    /// <summary>
    /// Runs a server beside the caller. None when the ports are taken: then one is open already, and a second client can
    /// join it.
    /// </summary>
    public static ServerHost? TryStart(ServerSettings settings)
    {
        try
        {
            var host = new ServerHost(settings);
            host.thread = new Thread(host.Run) { IsBackground = true, Name = "Server" };
            host.thread.Start();
            return host;
        }
        catch (Exception e) when (e is SocketException or System.Net.HttpListenerException)
        {
            ServerLog.Info($"No server was started, another seems to be open: {e.Message}");
            return null;
        }
    }

    /// <summary>Returns after <see cref="Stop"/>, with everyone sent home and everything saved.</summary>
    public void Run()
    {
        var clock = Stopwatch.StartNew();
        for (double last = 0; !stopping.Wait(StepTime);)
        {
            links.PassOn(Game);
            site.Step();
            double now = clock.Elapsed.TotalSeconds;
            Game.Step(now - last);
            last = now;
        }
        Game.Stop();
    }

    public void Stop() => stopping.Set();

    public void Dispose()
    {
        Stop();
        thread?.Join();
        links.Dispose();
        site.Dispose();
    }
}
