/*
 * Runs a server until SIGINT or SIGTERM, and returns 0, or 1 after a refusal.
 */
using System.Runtime.InteropServices;
using Server;

try
{
    using var host = new ServerHost(ServerSettings.FromArguments(args));
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    host.Run();
    ServerLog.Info("Closed.");
    return 0;

    void Stop(PosixSignalContext context)
    {
        // Otherwise the process would end before Run could disconnect the players and save.
        context.Cancel = true;
        host.Stop();
    }
}
catch (Exception e) when (ServerHost.IsRefusal(e))
{
    ServerLog.Error($"The server cannot start: {e.Message}");
    return 1;
}
