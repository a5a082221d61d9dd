using System.Diagnostics;
using System.Net.Sockets;
using Server.Http;
using Server.Net;

namespace Server;

/// <summary>A game server with its sockets, web pages and clock.</summary>
public sealed class ServerHost : IDisposable
{
    static readonly TimeSpan StepTime = TimeSpan.FromMilliseconds(10);

    /// <summary>The server stops after this many failed steps in a row.</summary>
    const int MaxFailures = 10;

    /// <summary>The maximum length of a step, in seconds. Without it, all players would time out when a suspended machine resumes.</summary>
    const double LongestStep = 5;

    readonly ServerLinks links = new();
    readonly WebSite site;
    readonly ManualResetEventSlim stopping = new();
    Thread? thread;

    /// <exception cref="SocketException">An address or port cannot be used.</exception>
    public ServerHost(ServerSettings settings)
    {
        try
        {
            links.Listen(settings.Address, settings.GamePort);
            links.Listen(settings.Address, settings.LoginPort);
            // A server releases its ports only after saving its accounts. Taking the ports first ensures that this server reads the latest version.
            Game = new GameServer(settings);
            site = new WebSite(Game);
        }
        catch
        {
            Game?.Stop();
            links.Dispose();
            throw;
        }
        ServerLog.Info($"{settings.ServerName} is running at {settings.Address}:{settings.GamePort}. Web pages: {site.Address}");
    }

    /// <summary>The game server. It must not be accessed while the host is running.</summary>
    public GameServer Game { get; }

    public string SiteAddress => site.Address;

    public static ServerHost? TryStart(ServerSettings settings) => TryStart(settings, out _);

    /// <summary>
    /// Starts a server on a thread of its own. Returns null if that fails, usually because the ports are taken. In that case a server is already
    /// running, and a second client can join it.
    /// </summary>
    /// <param name="why">The reason to show to the player. Empty on success, or if the ports are taken.</param>
    public static ServerHost? TryStart(ServerSettings settings, out string why)
    {
        why = "";
        try
        {
            var host = new ServerHost(settings);
            host.thread = new Thread(host.Run) { IsBackground = true, Name = "Server" };
            host.thread.Start();
            return host;
        }
        catch (Exception e)
        {
            if (e is not (SocketException or System.Net.HttpListenerException))
                why = e.Message;
            ServerLog.Info($"Cannot start a server: {(IsRefusal(e) ? e.Message : e)}");
            return null;
        }
    }

    /// <summary>Runs the server until <see cref="Stop"/> is called, then disconnects all players and saves.</summary>
    public void Run()
    {
        var clock = Stopwatch.StartNew();
        double last = 0;
        for (var failures = 0; failures < MaxFailures && !stopping.Wait(StepTime);)
        {
            var now = clock.Elapsed.TotalSeconds;
            try
            {
                links.PassOn(Game);
                site.Step();
                Game.Step(Math.Min(now - last, LongestStep));
                failures = 0;
            }
            catch (Exception e)
            {
                failures++;
                ServerLog.Error($"A step of the server failed: {e}");
            }
            last = now;
        }
        Game.Stop();
    }

    public void Stop() => stopping.Set();

    /// <summary>Whether the server failed to start because of the machine or the settings, rather than a bug.</summary>
    public static bool IsRefusal(Exception e) => e is SocketException or System.Net.HttpListenerException or IOException
        or UnauthorizedAccessException or InvalidDataException or System.Text.Json.JsonException or ArgumentException or FormatException;

    public void Dispose()
    {
        Stop();
        thread?.Join();
        links.Dispose();
        site.Dispose();
    }
}
