using System.Diagnostics;
using System.Net.Sockets;
using Server.Http;
using Server.Net;

namespace Server;

/// <summary>A server with its sockets and pages, driven by the clock.</summary>
public sealed class ServerHost : IDisposable
{
    static readonly TimeSpan StepTime = TimeSpan.FromMilliseconds(10);

    /// <summary>After so many failures in a row there is nothing left to hope for.</summary>
    const int MaxFailures = 10;

    /// <summary>In seconds. A machine that stood still must not make everybody look long gone.</summary>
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
            // A server keeps its ports until its accounts are saved, so only whoever holds them reads the latest.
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

    /// <summary>To be touched only while nothing runs.</summary>
    public GameServer Game { get; }

    public string SiteAddress => site.Address;

    public static ServerHost? TryStart(ServerSettings settings) => TryStart(settings, out _);

    /// <summary>
    /// Runs a server beside the caller. None when it cannot start, mostly because the ports are taken: then one is open
    /// already, and a second client can join it.
    /// </summary>
    /// <param name="why">For the player, if it is something else.</param>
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
            ServerLog.Info($"No server was started: {(IsRefusal(e) ? e.Message : e)}");
            return null;
        }
    }

    /// <summary>Returns after <see cref="Stop"/>, with everyone sent home and everything saved.</summary>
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

    /// <summary>Whether the machine or the settings keep a server from starting, rather than a fault of its own.</summary>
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
