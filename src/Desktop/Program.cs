using Engine;
using Server;

ServerHost? server = null;
ServerSettings settings;
try
{
    var options = RunOptions.Parse(args);
    settings = ServerSettings.FromArguments((Environment.GetEnvironmentVariable("LANTERNLAKE_SERVER") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries));
    GameNames.Register();
    GameBindings.Load();
    EarlyCompiler.Start(GameBindings.Assemblies);
    return DesktopRun.Run(options, () => GameStart.Begin(options.Scene, OpenServer, options.Others.Contains("--developer"), options.Others.Contains("--first-night")));
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
finally
{
    server?.Dispose();
}

// Starts the game's own server. If one is running already, for example for another window, the game connects to that one and takes over when it
// closes. The environment variable LANTERNLAKE_SERVER can contain server settings, such as "--HeroLevel 35".
string OpenServer()
{
    // If the home folder is not writable, nothing can be saved. Players have been warned about that by now.
    var why = "";
    server ??= ServerHost.TryStart(Folders.AreLasting ? settings : settings with { DataFile = null }, out why);
    return why;
}
