using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Server;
using Server.Http;
using Server.Net;

try
{
    Run(ServerSettings.FromArguments(args));
    return 0;
}
catch (Exception e) when (e is ArgumentException or FormatException or SocketException or HttpListenerException or IOException)
{
    ServerLog.Error($"The server cannot start: {e.Message}");
    return 1;
}

static void Run(ServerSettings settings)
{
    using var stopping = new ManualResetEventSlim();
    using PosixSignalRegistration interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using PosixSignalRegistration terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

    var server = new GameServer(settings);
    using var links = new ServerLinks();
    links.Listen(settings.Address, settings.GamePort);
    links.Listen(settings.Address, settings.LoginPort);
    using var site = new WebSite(server);
    ServerLog.Info($"{settings.ServerName} is open at {settings.Address}:{settings.GamePort}, its pages at {site.Address}");

    var clock = Stopwatch.StartNew();
    for (double last = 0; !stopping.Wait(10);)
    {
        links.PassOn(server);
        site.Step();
        double now = clock.Elapsed.TotalSeconds;
        server.Step(now - last);
        last = now;
    }
    server.Stop();
    ServerLog.Info("Closed.");

    void Stop(PosixSignalContext context)
    {
        context.Cancel = true;
        stopping.Set();
    }
}
